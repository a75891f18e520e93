/** Images of the popup "How to play", which explains the controls. */
import { enemyBody, enemyFace } from '../battle/creatures';
import { starBurst } from '../battle/effects';
import { groundTile } from '../battle/ground';
import { hero } from '../battle/hero';
import { knife } from '../battle/knives';
import { sceneries } from '../battle/places';
import { shadow } from '../battle/shadows';
import { clipped, filled, place, stroke, tint } from '../kit/draw';
import { animationFrames, croppedFrame, type Frames, frame } from '../kit/frames';
import { box } from '../kit/outline';
import { ink, palette } from '../kit/palette';
import { text } from '../kit/type';
import { pointingHand } from '../screens/guide';
import { popupBackground } from '../screens/parts';

export const density = 1.5;

/** Size of the window in the popup that shows a battle; its middle lies 24 above that of the popup. */
const [WIDTH, HEIGHT] = [420, 420];
/**
 * The outline is centred on the origin and runs from -210 to 210 both ways. The card clips the
 * ground to it and `slow` fills it, so the blue veil covers the battle when it stands 24 up. In
 * drawings y grows downwards, hence the -24 in the card.
 */
const windowShape = box(-WIDTH / 2, -HEIGHT / 2, WIDTH, HEIGHT, 30);
/**
 * The tint covers the body but not the face, which is added after it and keeps its own colours.
 */
const enemyFrame = (red: number, green: number, blue: number) =>
  frame(96, 96, place(0, 0, tint(enemyBody('1'), [red, green, blue]) + enemyFace('1'), { scale: 0.52 }));
/**
 * Both captions share one frame size, so that `drag` can replace `lift` at the same spot.
 */
const caption = (words: string) => frame(400, 60, text(words, { size: 36, fill: palette.night, lineWidth: 0 }));

/**
 * The keys are the frame names that the figure in `guide.ts` asks for. Its hand part is offset by
 * half of the hand's size, 63 and 65.5, so a new size needs a new offset.
 */
export const frames = (): Frames => ({
  card: frame(
    520,
    694,
    popupBackground(520, 694, { title: 'HOW TO PLAY' }) +
      place(
        0,
        -24,
        clipped(windowShape, place(-WIDTH / 2, -HEIGHT / 2, groundTile(sceneries[1]!))) + stroke(windowShape, ink, 6),
      ),
  ),
  slow: croppedFrame(WIDTH, HEIGHT, filled(windowShape, palette.sky, 'opacity=".34"') + stroke(windowShape, ink, 6)),
  drag: caption('DRAG TO MOVE'),
  lift: caption('LIFT TO SLOW TIME'),
  hero: frame(86, 95, hero()),
  knife: frame(65, 31, knife(1)),
  shadow: frame(70, 30, shadow(34, 14)),
  red: enemyFrame(255, 92, 84),
  green: enemyFrame(98, 222, 92),
  hand: frame(126, 131, place(6, 5, pointingHand(), { turn: -38, scale: 0.97 }), { corner: true }),
  press: frame(80, 80, stroke('M-32 0a32 32 0 1 1 64 0a32 32 0 1 1 -64 0Z', '#ffffff', 7)),
  ...animationFrames('splash', 5, 150, 150, (t) => tint(starBurst(0.1 + t * 0.85, 74, 11, 0.54), [255, 92, 84])),
});

/** The loading screen. Its file must be small, so that it appears early. */
import { hero } from '../battle/hero';
import { type Art, filled, gradientDisc, gradientFilled, place, repeat, seededRandom } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { box, ellipse } from '../kit/outline';
import { darker, ink, palette, shadowColor } from '../kit/palette';

export const density = 1.5;
/** High, since the game enlarges the background, and every compression error with it. */
export const quality = 95;

const SIZE = 500;
/** A blurred garden with light behind the hero; the game stretches it to 2000 x 2000 units. */
function background(): Art {
  const random = seededRandom(5);
  const blurredLeaf = () => {
    const [x, y, radius] = [(random() - 0.5) * SIZE, (random() - 0.5) * SIZE, 10 + random() * 26];
    const disc = gradientDisc(radius, [
      [0.5, '#7a6bb0', 0.13],
      [1, '#7a6bb0', 0],
    ]);
    return place(x, y, disc);
  };
  const ground = filled(box(-SIZE / 2, -SIZE / 2, SIZE, SIZE), '#3b2d63');
  const lightInMiddle = gradientDisc(170, [
    [0, '#8272b4', 0.6],
    [1, '#5a4f86', 0],
  ]);
  return ground + repeat(34, blurredLeaf) + lightInMiddle;
}
const BAR = { width: 246, height: 14 };
const barFrame = (fill: Art) => frame(BAR.width, BAR.height, fill);
const [w, h] = [BAR.width, BAR.height];

export const frames = (): Frames => ({
  bg: frame(SIZE, SIZE, background()),
  pro0: barFrame(
    filled(box(-w / 2, -h / 2, w, h, h / 2), ink) + filled(box(3 - w / 2, 3 - h / 2, w - 6, h - 6, h / 2), '#4b3a73'),
  ),
  pro1: barFrame(
    gradientFilled(box(3 - w / 2, 3 - h / 2, w - 6, h - 6, h / 2), [
      [0, '#a9e89a'],
      [0.5, palette.leaf],
      [1, darker(palette.leaf, 0.3)],
    ]),
  ),
  hero: frame(62, 69, place(0, 0, hero(0), { scale: 0.72 })),
  shadow: frame(57, 8, filled(ellipse(0, 0, 27, 3.6), shadowColor, 'opacity=".45"')),
});

/** The loading screen. Its file must be small, so that it appears early. */
import { hero } from '../battle/hero';
import { sceneryFrames } from '../battle/walls';
import { type Art, filled, gradientFilled, place } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { box, ellipse } from '../kit/outline';
import { darker, ink, palette, shadowColor } from '../kit/palette';

export const density = 1.5;
const BAR = { width: 246, height: 14 };
const barFrame = (fill: Art) => frame(BAR.width, BAR.height, fill);
const [w, h] = [BAR.width, BAR.height];

export const frames = (): Frames => ({
  // The ground of the first stage, as on the home screen.
  bg: sceneryFrames(1).bg1!,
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

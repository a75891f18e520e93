/** Eggs of the bird boss in three colours, and the strip that warns of the bird's rush. */
import { type Art, faded, filled, mirrorPair, outlined, repeat, stroke } from '../kit/draw';
import { type Frame, type Frames, frame } from '../kit/frames';
import { litFromPoint } from '../kit/light';
import { box, curve, ellipse, symmetricCurve } from '../kit/outline';
import { darker, ink, lighter, palette, shadowColor } from '../kit/palette';

const colors = ['#4f8ef5', '#f0668e', '#63c8f2'];

/** 92 x 104 units; the middle is free for the blood number. */
const egg = (color: string): Art =>
  litFromPoint(symmetricCurve('0,-48 -25,-40 -41,-4 -37,26 -18,45 0,48'), {
    base: palette.cream,
    shade: '#c9b4d8',
    light: '#ffffff',
    lineWidth: 7,
    darkEdge: 5,
    lightAt: [-6, -8],
    lightRadius: 58,
    inside:
      filled(curve('-50,20! -30,12 -14,26 0,14 14,26 30,12 50,20! 50,60! -50,60!', 0.3), color) +
      filled(ellipse(-24, -20, 6), color) +
      filled(ellipse(25, -4, 5), color),
  }) +
  mirrorPair(
    outlined(ellipse(13, -27, 7.5, 8.5), '#fffdf2', 3) +
      filled(ellipse(12, -25, 3.6, 4.6), ink) +
      stroke('M5 -38L20 -35', ink, 4),
  );

/** The strip that warns of the bird's rush, as wide as the game shows it, since stretched arrows would look wrong. The
 *  arrows say that the bird comes from above, even to players who can't tell red from the ground's colour. */
const rushWarning = (): Frame => {
  const [width, height, apart] = [1000, 132, 100];
  const arrows = (y: number) =>
    repeat(width / apart, (i) => {
      const x = (i + 0.5) * apart - width / 2;
      return outlined(`M${x - 21} ${y}H${x + 21}L${x} ${y + 23}Z`, palette.cream, 7, palette.cream);
    });
  return frame(
    width,
    height,
    filled(box(-width / 2, -height / 2, width, height), palette.danger, 'opacity=".5"') +
      faded(arrows(-30), 0.45) +
      arrows(14) +
      filled(box(-width / 2, height / 2 - 8, width, 8), palette.cream),
    { borders: { left: 490, right: 490, top: 4, bottom: 124 } },
  );
};

export const eggAndWarningFrames = (): Frames => ({
  warning_red: rushWarning(),
  bird_egg_dd_s: frame(120, 44, filled(ellipse(0, 0, 54, 18), shadowColor, 'opacity=".4"')),
  ...Object.fromEntries(
    colors.flatMap((color, i) => [
      [`bird_egg_${i + 1}`, frame(92, 104, egg(color))],
      // feet of the egg
      [`bird_egg_d_${i + 1}`, frame(74, 30, mirrorPair(outlined(ellipse(17, -2, 13, 9), darker(color, 0.3), 5)))],
      // splinters and dust where the egg lands
      [
        `bird_egg_dd_${i + 1}`,
        frame(
          140,
          56,
          filled(ellipse(0, 0, 62, 20), lighter(color, 0.2), 'opacity=".35"') +
            repeat(6, (k) => outlined(`M${-67 + k * 24} ${k % 2 ? 10 : -6}l9 -9l5 11Z`, palette.cream, 3)),
        ),
      ],
    ]),
  ),
});

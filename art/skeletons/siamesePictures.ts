/** Images of the siamese boss's eggs: speckled shells with eyes, and a red rim, since the eggs are deadly. */
import { filled, mirrorPair, outlined } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { litFromPoint } from '../kit/light';
import { ellipse, symmetricCurve } from '../kit/outline';
import { darker, ink, lighter, palette } from '../kit/palette';

/**
 * Draws one rim and one pair of eyes for use with every skin, and one egg per entry of `colors`.
 * The eggs share a single outline and the same cream shading; only the spots take the skin's
 * colour. The eyes are a separate picture, so they can move and blink on the shell.
 */
export const density = 1.25;

/**
 * The keys become the frame names `egg_1` to `egg_3`, which the skins of the egg figure ask for,
 * so both lists have to cover the same numbers.
 */
const colors: Readonly<Record<string, string>> = { 1: '#ff6aa8', 2: '#ffd23c', 3: '#a4e03c' };
const shell = symmetricCurve('0,-60 -30,-50 -50,-8 -46,30 -24,54 0,58');

/**
 * Sizes leave room around the drawing: the rim's filled ellipse reaches down to 2 + 70 = 72,
 * within the 75 of half the height.
 */
export const frames = (): Frames => ({
  rim: frame(
    140,
    150,
    filled(ellipse(0, 2, 66, 70), palette.danger, 'opacity=".28"') +
      outlined(ellipse(0, 2, 60, 64), 'none', 4, palette.danger),
  ),
  eyes: frame(70, 34, mirrorPair(outlined(ellipse(16, 0, 10, 12), '#fffdf2', 5) + filled(ellipse(15, 3, 4.6, 6), ink))),
  ...Object.fromEntries(
    Object.entries(colors).map(([skin, color]) => [
      `egg_${skin}`,
      frame(
        116,
        132,
        litFromPoint(shell, {
          base: '#fff1dc',
          shade: '#d3b2cf',
          light: '#ffffff',
          lineWidth: 8,
          darkEdge: 6,
          lightRadius: 66,
          inside: (
            [
              [-26, -22, 9],
              [22, -34, 7],
              [30, 4, 10],
              [-34, 20, 8],
              [6, 38, 11],
              [-8, -46, 6],
            ] as const
          )
            .map(([x, y, r]) => filled(ellipse(x, y, r), darker(lighter(color, 0.1), 0.05)))
            .join(''),
        }),
      ),
    ]),
  ),
});

/** The tree of second weapons: round portraits, and the lines between them. */
import { accentColors, heroHead, lastWeapon } from '../battle/hero';
import {
  type Art,
  filled,
  gradientDisc,
  gradientFilled,
  mirrorPair,
  outlined,
  place,
  silhouette,
  stroke,
} from '../kit/draw';
import { type Frame, type Frames, frame, numberedFrames } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, curve, ellipse, star } from '../kit/outline';
import { ink, mix, palette } from '../kit/palette';
import { softLight } from './parts';
import { levelDigitFrames } from './upgrades';

export const density = 1.5;

const portrait = (weapon: number): Art => {
  const color = mix(accentColors[weapon]!, '#ffffff', 0.25);
  return (
    litFromCorner(ellipse(0, -0.5, 43.5), { base: color, shadowWidth: 7, lightEdge: 4, lineWidth: 6 }) +
    filled(ellipse(0, 4, 34), '#ffffff', 'opacity=".3"') +
    place(0, 5, heroHead(weapon), { scale: 0.86 })
  );
};
/** Portrait of a locked second weapon: only the shape of the hero's head. The game adds a padlock. */
const lockedPortrait = (weapon: number): Art =>
  outlined(ellipse(0, 0, 43), ink, 9) +
  outlined(ellipse(0, 0, 42), '#6a54b4', 5, accentColors[weapon]!) +
  gradientDisc(38, [
    [0, '#a68ff0', 0.9],
    [1, '#a68ff0', 0],
  ]) +
  place(0, 4, silhouette(heroHead(weapon), '#35235f'), { scale: 0.7 });

/** Background of the tree, wider than any view, so that the game stretches only its height. */
const treeBackground = (): Art =>
  gradientFilled(box(-500, -8, 1000, 16), [
    [0.75, '#281b56'],
    [1, '#281b56', 0],
  ]) +
  gradientDisc(
    440,
    [
      [0, '#5b43ac'],
      [1, '#5b43ac', 0],
    ],
    8,
  );
/** The tree's upper border: a cord with a bow. Below it lies a shadow, in which the scrolled tree disappears. */
const treeBorder = (): Art => {
  const loop = mirrorPair(
    litFromCorner(curve('4,0! 16,-13 31,-10 33,0 31,10 16,13'), {
      base: palette.gold,
      lineWidth: 4.5,
      shadowWidth: 4,
      lightEdge: 2,
    }),
  );
  const shadow = gradientFilled(box(-500, 0, 1000, 17), [
    [0.65, '#2b1d5a'],
    [1, '#2b1d5a', 0],
  ]);
  const cord = filled(box(-500, -6, 1000, 12), ink) + filled(box(-500, -3.5, 1000, 7), palette.gold);
  return (
    shadow +
    cord +
    loop +
    litFromCorner(ellipse(0, 0, 9.5), { base: palette.orange, lineWidth: 4.5, shadowWidth: 3, lightEdge: 2 })
  );
};

/** A line that is lit, as a nine-slice. */
const litLine = (): Frame =>
  frame(24, 10, filled(box(-12, -5, 24, 10, 5), ink) + filled(box(-10, -3, 20, 6, 3), palette.gold), {
    borders: { left: 8, right: 8, top: 4, bottom: 4 },
  });

export const frames = (): Frames => ({
  as_bg: frame(1000, 16, treeBackground()),
  as_line: frame(1000, 34, treeBorder()),
  ...numberedFrames('as_head_', 1, lastWeapon, (weapon) => frame(97, 97, portrait(weapon))),
  ...numberedFrames('as_head_gray_', 1, lastWeapon, (weapon) => frame(97, 97, lockedPortrait(weapon))),
  as_star: frame(
    22,
    22,
    litFromCorner(star(5, 9, 4.6, 0.2), { base: palette.gold, lineWidth: 3.6, shadowWidth: 2, lightEdge: 1.4 }),
  ),
  as_select: frame(118, 118, stroke(ellipse(0, 0, 52), ink, 11) + stroke(ellipse(0, 0, 52), palette.lemon, 6)),
  as_shine: frame(118, 118, filled(ellipse(0, 0, 48), '#ffffff', 'opacity=".85"') + softLight(58, '#fff3a0', 0.9)),
  // A shade behind an upgrade level, so that no line of the tree runs through the number.
  as_shade: frame(
    40,
    40,
    gradientDisc(20, [
      [0.5, '#35256e', 1],
      [1, '#35256e', 0],
    ]),
  ),
  as_line_white: frame(14, 6, filled(box(-7, -3, 14, 6, 3), '#8f86b0')),
  as_line_yellow_s_1: litLine(),
  as_line_yellow_s_2: litLine(),
  as_circle: frame(
    18,
    18,
    gradientDisc(9, [
      [0.3, '#ffffff', 1],
      [1, '#fff3a0', 0],
    ]),
  ),
  as_arrow: frame(
    26,
    14,
    gradientFilled(
      curve('-13,0! 4,-6 12,0! 4,6', 0.3),
      [
        [0, '#ffffff', 0],
        [1, '#ffffff', 1],
      ],
      true,
    ),
  ),
  ...levelDigitFrames('n_12_'),
});

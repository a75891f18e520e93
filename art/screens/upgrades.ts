/** The pages of upgrades: the paper behind an upgrade, its buttons and icons, and knives with two edges. */
import { digitFrames } from '../battle/digits';
import { knife } from '../battle/knives';
import { coin } from '../battle/props';
import { filled, gradientDisc, outlined, place, stroke } from '../kit/draw';
import { equalBorders, type Frames, frame, numberedFrames } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, curve, ellipse } from '../kit/outline';
import { darker, ink, palette, shadowColor } from '../kit/palette';
import { golden } from '../kit/type';
import { chest } from './home';
import { button, buttonFrame, plainFrame, rays, secondaryColor, shineBand, titleFrame } from './parts';

/**
 * Makes the images for the upgrade pages: the card with its labels, icons and buttons, 31 knives,
 * and the plate, ring, lines and shines for the row of knife looks. Helpers here draw the card's
 * paper and the grey coin; most other art comes from the battle and popup modules. The level
 * digits are also used by the tree of second weapons, which imports their helper from here.
 */
export const density = 1.5;

/**
 * Only the prefix differs between the sets made here, so a change of size or line width affects
 * the tree's numbers as well as those of these pages.
 */
export const levelDigitFrames = (prefix: string): Frames => digitFrames(prefix, 26, 'l m', { lineWidth: 6 });

/**
 * The shadow reaches y = 66 and the cream sheet 58, so a dark edge shows below it; the frame ends
 * at 68. The inner paper is inset by 11 units on all four sides, which leaves an even rim of
 * cream.
 */
const upgradePaper = () =>
  filled(box(-326, -60, 652, 126, 30), shadowColor, 'opacity=".32"') +
  outlined(box(-325, -64, 650, 122, 28), palette.cream, 6) +
  filled(box(-314, -53, 628, 100, 20), palette.paper);

/**
 * The ordinary and grey buttons have the same size and no words, while the one for the highest
 * level has its word in the image. `main_plate` can stretch only in its middle: borders of 39
 * leave 80 - 78 = 2 units, and the rounded corners, which end 31 units from the frame's edge, keep
 * their shape. The keys of the lines don't tell their colors: `main_line_gray` uses
 * `palette.leaf`.
 */
export const frames = (): Frames => ({
  card: frame(660, 136, upgradePaper()),
  font_attack: titleFrame(130, 34, 'ATTACK', { size: 32 }),
  font_goldkill: titleFrame(230, 34, 'GOLD PER KILL', { size: 30 }),
  font_goldoffline: titleFrame(230, 34, 'OFFLINE GOLD', { size: 30 }),
  icon_goldkill: frame(84, 84, place(-8, 6, coin(), { scale: 1.1 }) + place(10, -8, knife(3), { turn: -40 })),
  icon_goldoffline: frame(84, 84, place(0, 10, chest(), { scale: 1.2 })),
  max_attack: titleFrame(90, 40, 'MAX', { size: 38, ...golden }),
  board_btn: frame(230, 96, button(230, 96, { color: palette.leaf })),
  board_btn_gray: frame(230, 96, button(230, 96, { color: '#8f8a9e' })),
  board_btn_max: buttonFrame(230, 96, { color: secondaryColor, words: 'MAX', size: 42 }),
  icon_gold: frame(44, 44, place(0, 0, coin(), { scale: 0.69 })),
  icon_gold_gray: frame(44, 44, place(0, 0, greyCoin(), { scale: 0.69 })),
  shine_line: frame(120, 30, shineBand(120, 28)),
  ...numberedFrames('k', 1, 31, (look) => frame(65, 31, knife(look, true))),

  // Points at the row of knife looks. It is pale and flat, so that it doesn't look like a button.
  arrow: frame(56, 56, filled(curve('-11,-17! 13,0! -11,17! -3,0!', 0.2), darker(palette.paper, 0.25))),
  node_arm1_arrowdown: frame(
    48,
    30,
    litFromCorner(curve('-19,-11! 19,-11! 0,10!', 0.2), { base: palette.cream, shadowWidth: 4 }),
  ),
  // The plate behind the row of knife looks, and the ring around the current look.
  main_plate: frame(
    80,
    80,
    outlined(box(-37, -37, 74, 74, 28), palette.cream, 6) + filled(box(-27, -27, 54, 54, 20), palette.paper),
    equalBorders(39),
  ),
  main_ring: frame(
    90,
    90,
    filled(ellipse(0, 0, 38), '#fff2b8') + stroke(ellipse(0, 0, 38), ink, 11) + stroke(ellipse(0, 0, 38), palette.gold),
  ),
  main_line_white: plainFrame('#b9adc9'),
  main_line_gray: plainFrame(palette.leaf),
  main_shine_line: frame(
    60,
    20,
    gradientDisc(
      30,
      [
        [0, '#ffffff', 1],
        [0.5, '#fff3a0', 0.8],
        [1, '#fff3a0', 0],
      ],
      10,
    ),
  ),
  main_shine_1: frame(64, 64, rays(31, 8, '#fff3a0', 1)),
  main_shine_2: frame(64, 64, filled(ellipse(0, 0, 12), '#ffffff') + rays(31, 5, '#ffffff', 0.8)),
  // The number styles 11 and 12 of `Enum_Num` look the same here.
  ...levelDigitFrames('n_11_'),
  ...levelDigitFrames('n_12_'),
});
function greyCoin() {
  return (
    litFromCorner(ellipse(0, 0, 27), { base: '#b9b3c6', lineWidth: 5.5, shadowWidth: 6, lightEdge: 3 }) +
    filled(ellipse(0, 0, 15), '#d3cede') +
    filled(curve('0,-11! 4.5,-3.5 11,0! 4.5,3.5 0,11! -4.5,3.5 -11,0! -4.5,-3.5', 0.3), ink, 'opacity=".25"')
  );
}

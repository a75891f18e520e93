/** The result of a stage. */
import { coin } from '../battle/props';
import { clipped, filled, gradientFilled, place } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, ellipse } from '../kit/outline';
import { palette } from '../kit/palette';
import {
  bossFace,
  buttonFrame,
  coinHeap,
  goldenTitleFrame,
  icons,
  plainFrame,
  rays,
  secondaryColor,
  shineBand,
  softLight,
  staminaBolt,
  sticker,
  titleFrame,
} from './parts';

/**
 * Builds one table of images for this screen: titles, buttons, icons, light, and reward boxes in a
 * golden and a lost variant. Each call of `frames` draws them all again from the shared parts.
 * `LOST_COLOR` keeps the lost box's lower edge and the plain `bg2_lost` in the same colour.
 */
export const density = 1.5;
export const quality = 77;

/** Colour of the reward box's edges after a lost stage. */
const LOST_COLOR = '#7f9fd8';
/** The lower edge of the reward box. */
const rewardBoxLowerEdge = (width: number, color: string) => filled(box(-width / 2, 141, width, 4), color);

/**
 * `bg1_lost` can be 16 units wide because its gradient and edge look the same at every x, while
 * `bg1` needs its full width for the rays. Those reach 380 units, so without the clip they would
 * leave the box. Both boxes must stay 290 high: the edge covers y = 141 to 145, which is exactly
 * the bottom of that height. Sizes of titles are upper limits; in a frame 420 wide, words shrink
 * once they need more than 394.8 units. `b_get3` and `b_free3` share words, size and room, so
 * their letters match and only x differs, by 28 units.
 */
export const frames = (): Frames => ({
  icon10: frame(64, 64, place(0, 0, icons.video(), { scale: 0.75 })),
  gg2: goldenTitleFrame(420, 110, 'VICTORY', 96),
  over1: goldenTitleFrame(420, 110, 'GOLD STAGE', 72),
  // Rays that turn behind the title.
  rays: frame(640, 640, softLight(300, '#ff9d2e', 0.7) + rays(318, 14, palette.gold, 1), { detail: 0.4 }),
  fail: titleFrame(420, 110, 'TRY AGAIN!', { size: 76, fill: '#ffffff', lowerFill: '#9fc4ff' }),
  power: frame(60, 66, staminaBolt(64)),
  f4: goldenTitleFrame(340, 64, 'STAGE CLEAR', 56),
  // White, since the game tints this disc.
  lvBg: frame(
    60,
    60,
    litFromCorner(ellipse(0, 0, 26), {
      base: '#ffffff',
      shade: '#b9a0c6',
      light: '#ffffff',
      lineWidth: 5,
      lightEdge: 0,
    }),
  ),
  boss: frame(56, 56, place(0, 0, bossFace(), { scale: 1.15 })),
  // The game stretches this box.
  bg1: frame(
    600,
    290,
    gradientFilled(box(-300, -145, 600, 290), [
      [0, '#6b2f5c'],
      [1, '#33184a'],
    ]) +
      clipped(box(-300, -145, 600, 290), place(0, -72, rays(380, 14, '#ffd56a', 0.26))) +
      rewardBoxLowerEdge(600, palette.gold),
  ),
  bg1_lost: frame(
    16,
    290,
    gradientFilled(box(-8, -145, 16, 290), [
      [0, '#35406e'],
      [1, '#221c48'],
    ]) + rewardBoxLowerEdge(16, LOST_COLOR),
  ),
  bg2: plainFrame(palette.gold),
  bg2_lost: plainFrame(LOST_COLOR),
  f1: titleFrame(140, 40, 'REWARD', { size: 34 }),
  f2: titleFrame(100, 28, 'BONUS', { size: 24 }),
  gold1: frame(64, 64, coin()),
  gold2: frame(120, 88, place(0, 0, coinHeap(7), { scale: 0.77 })),
  goldlight2: frame(180, 180, softLight(88) + rays(88, 10)),
  b_get: buttonFrame(300, 104, { color: secondaryColor, words: 'COLLECT', size: 40 }),
  b_get0: buttonFrame(330, 120, { color: palette.orange, words: 'COLLECT', size: 44 }),
  b_get3: buttonFrame(350, 128, { color: palette.orange, words: 'COLLECT', size: 42, room: 156, x: -4 }),
  // this button has no video icon, so its word is further left
  b_free3: buttonFrame(350, 128, { color: palette.orange, words: 'COLLECT', size: 42, room: 156, x: -32 }),
  b_get10: buttonFrame(350, 128, { color: palette.orange, words: 'COLLECT', size: 42, room: 146, x: -4 }),
  light0: frame(60, 104, shineBand(60, 100)),
  times3: frame(90, 90, place(0, -1, sticker('x3'), { scale: 0.93 })),
  times10: frame(100, 100, place(0, 0, sticker('x10', palette.coral, 33), { scale: 1.1 })),
});

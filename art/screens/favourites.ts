/** Popup with the reward for starting the game from the player's own list of games. */
import { coin } from '../battle/props';
import { filled, outlined, place } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, curve } from '../kit/outline';
import { palette } from '../kit/palette';
import { buttonFrame, closeButtonFrame, popupBackground, staminaBolt } from './parts';

/**
 * Supplies the popup's background, with its title already drawn in, and the reward icons, buttons
 * and arrow as separate frames.
 */
export const density = 1.5;

/**
 * The divider in `bg` is centred at x = 0 and splits the plate into two halves; it ends 25 units
 * short of the plate's edges (y -95 to 45 within -120 to 70). Both large buttons have the same
 * size, so either fits the same place.
 */
export const frames = (): Frames => ({
  bg: frame(
    560,
    560,
    popupBackground(560, 560, { title: 'THANK YOU!' }) +
      outlined(box(-215, -120, 430, 190, 26), '#fffaf0', 5) +
      filled(box(-1.5, -95, 3, 140), '#e6d3b5'),
  ),
  node_gold: frame(84, 84, place(0, 0, coin(), { scale: 1.32 })),
  node_power: frame(84, 90, staminaBolt(86, 6)),
  btn_get: buttonFrame(300, 112, { color: palette.orange, words: 'COLLECT', size: 42 }),
  btn_unfinish: buttonFrame(300, 112, { color: '#8f8a9e', words: 'NOT YET', size: 42 }),
  node_arrow: frame(
    60,
    76,
    litFromCorner(curve('0,-34! 26,-6! 11,-6! 11,33! -11,33! -11,-6! -26,-6!', 0), {
      base: palette.orange,
      shadowWidth: 5,
      lightEdge: 3,
    }),
  ),
  btn_close: closeButtonFrame(92),
});

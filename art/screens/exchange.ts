/** Popup that exchanges diamonds for gold (upper list) or stamina (lower list), with a row every 85 units. */
import { digitFrames } from '../battle/digits';
import { filled, outlined, place, repeat } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, curve } from '../kit/outline';
import { lighter, palette, shadowColor } from '../kit/palette';
import { buttonFrame, closeButtonFrame, coinHeap, popupBackground, staminaBolt } from './parts';

/**
 * Draws the panel with both list backgrounds, and apart from it the row, icons, price button and
 * digits that go on top. The panel and the row have to agree on the 85-unit step: a row frame is
 * 78 high, which leaves 7 between neighbours.
 */
export const density = 1.25;

/**
 * The lighter area uses the same four upper corners as the outline, so it fills the top facet
 * exactly.
 */
const gem = () =>
  litFromCorner(curve('-20,-6! -11,-17! 11,-17! 20,-6! 0,17!', 0), {
    base: palette.sky,
    lineWidth: 4.5,
    shadowWidth: 4,
    lightEdge: 2,
    inside: filled('M-20 -6H20L11 -17H-11Z', lighter(palette.sky, 0.6)),
  });
/** Background for five rows, with lines between them. */
const listBackground = (y: number, color: string) => {
  // `y` is the middle of the list. Five rows need 425 of the 444 units.
  const at = box(-290, y - 222, 580, 444, 28);
  // Four lines part five rows: at `y` = 304 they start at 174, 259, 344 and 429.
  return (
    filled(at, color, 'opacity=".28"') + repeat(4, (i) => filled(box(-262, y - 130 + 85 * i, 524, 4, 2), '#fffaf0'))
  );
};

/**
 * The lists cover y from -422 to 22 and from 82 to 526.
 */
export const frames = (): Frames => ({
  panel: frame(
    660,
    1120,
    popupBackground(660, 1120, { title: 'EXCHANGE' }) +
      listBackground(-170 - 30, palette.gold) +
      listBackground(304, palette.lemon),
  ),
  row: frame(
    540,
    78,
    filled(box(-262, -28, 524, 66, 18), shadowColor, 'opacity=".2"') +
      outlined(box(-262, -33, 524, 64, 18), palette.cream, 4.5),
  ),
  g: frame(56, 48, place(0, 2, coinHeap(3), { scale: 0.52 })),
  p: frame(44, 58, staminaBolt(54, 5)),
  diamond: frame(46, 42, gem()),
  price: buttonFrame(150, 62, { color: palette.leaf }),
  close: closeButtonFrame(92),
  ...digitFrames('n_1_', 60),
});

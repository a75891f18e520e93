/** The shop. Other popups use its digits and icons, too. */
import { digitFrames } from '../battle/digits';
import { type Art, filled, gradientFilled, outlined, place, repeat } from '../kit/draw';
import { type Frames, frame, numberedFrames } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, curve } from '../kit/outline';
import { palette, shadowColor } from '../kit/palette';
import { golden, text } from '../kit/type';
import { packBackground, packs } from './packs';
import { buttonFrame, closeButtonFrame, coinHeap, fittingSize, goldenTitleFrame, pill, staminaBolt } from './parts';

/**
 * Builds the images of the shop: its sign, the papers and flags of offers, buttons, digits, and
 * the parts of two gift packs. Awning, paper and flag are drawn here. For a gift pack, background,
 * title and picture come from the same entry of `packs`, so frames with the same number belong
 * together.
 */
export const density = 1.5;

/** Striped awning of a shop, with a board below it. */
const awningWithSign = (width: number): Art => {
  const stripes = 10;
  // With a width of 540, each stripe is 54 wide: the first starts at x = -270 and the last ends at
  // 270. Stripes with an even index are coral, the others cream.
  const each = width / stripes;
  const strip = (i: number) => {
    const x = i * each - width / 2;
    const base = i % 2 ? palette.cream : palette.coral;
    // The arc's radius is half the stripe's width, so it is a half circle that hangs below y =
    // -16. For a stripe of 54 it reaches down to -16 + 27 = 11.
    return litFromCorner(`M${x} -90H${x + each}V-16A${each / 2} ${each / 2} 0 0 1 ${x} -16Z`, {
      base,
      lineWidth: 5,
      shadowWidth: 6,
      lightEdge: 3,
    });
  };
  // The board must come after the stripes: its top is at y = -4, so it covers the lower ends of
  // those in the middle.
  return (
    repeat(stripes, strip) +
    litFromCorner(box(-150, -4, 300, 76, 22), { base: palette.violet, lineWidth: 6, shadowWidth: 9, lightEdge: 4 }) +
    text('SHOP', { y: 32, size: 54, ...golden })
  );
};

/**
 * The shadow is as wide as the paper but for one unit on each side, and ends 6 units lower, at y =
 * 40. That is just inside the frame, which ends at 41.5.
 */
const offerPaper = (): Art =>
  filled(box(-317, -34, 634, 74, 20), shadowColor, 'opacity=".35"') +
  outlined(box(-316, -38, 632, 72, 20), palette.cream, 5) +
  filled(box(-306, -30, 612, 56, 14), palette.paper, 'opacity=".7"');

/**
 * The notch takes 8 units from the right edge, so the words are moved 3 units to the left to look
 * centered.
 */
const flag = (words: string, color: string): Art =>
  litFromCorner(curve('-58,-17! 58,-17! 50,0! 58,17! -58,17!', 0), {
    base: color,
    lineWidth: 4.5,
    shadowWidth: 4,
    lightEdge: 2,
  }) + text(words, { x: -3, y: 0, size: fittingSize(words, 20, 92), lineWidth: 4.5 });

/**
 * `packs` needs entries 1 and 2, since a missing one would throw here. The two countdown
 * backgrounds differ in width but share their right edge: 215 + 70 and 185 + 100 are both 285.
 */
export const frames = (): Frames => ({
  shop_gold: frame(76, 64, place(0, 1, coinHeap(3), { scale: 0.68 })),
  shop_power: frame(54, 72, staminaBolt(70, 6)),
  ...digitFrames('n_20_', 44, 'd pt', { spacing: 2 }),
  ...digitFrames('n_21_', 56, 'k m pt add', { spacing: 2, ...golden }),

  shop_title: frame(560, 190, awningWithSign(540)),
  shop_close: closeButtonFrame(80),
  shop_counter: frame(170, 52, pill(166, 48)),
  shop_line_shine: frame(
    720,
    40,
    gradientFilled(
      box(-350, -5, 700, 10, 5),
      [
        [0, '#fff0b8', 0],
        [0.5, '#fff0b8', 1],
        [1, '#fff0b8', 0],
      ],
      true,
    ),
  ),
  shop_item_bg: frame(640, 83, offerPaper()),
  shop_item_mark_1: frame(124, 44, flag('POPULAR', palette.orange)),
  shop_item_mark_2: frame(124, 44, flag('BEST VALUE', palette.coral)),
  shop_btn_buy: buttonFrame(176, 72, { color: palette.leaf }),
  shop_btn_gift: buttonFrame(230, 92, { color: palette.leaf }),
  shop_price_icon: frame(28, 46, text('$', { size: 36, fill: '#fffbe8', lineWidth: 7 })),
  ...numberedFrames('shop_gift_bg_', 1, 2, (look) => frame(665, 323, packBackground(665, 323, packs[look]!.color))),
  ...numberedFrames('shop_gift_title_', 1, 2, (look) => goldenTitleFrame(330, 66, packs[look]!.words)),
  ...numberedFrames('shop_gift_pic_', 1, 2, (look) =>
    frame(250, 230, place(0, 10, packs[look]!.art(), { scale: 1.08 })),
  ),
  // Dark backgrounds for a countdown. The space to the left is for the title.
  shop_gift_time_bg: frame(620, 48, place(215, 0, pill(140, 42))),
  shop_gift_later_bg: frame(620, 48, place(185, 0, pill(200, 42))),
});

/** Popup with the daily gifts of four weeks: small cards for gold and stamina, large ones for lasting gifts. */
import { coin } from '../battle/props';
import { type Art, clipped, filled, outlined, place, stroke } from '../kit/draw';
import { croppedFrame, equalBorders, type Frame, type Frames, frame } from '../kit/frames';
import { box } from '../kit/outline';
import { darker, ink, lighter, mix, palette } from '../kit/palette';
import { golden, text } from '../kit/type';
import {
  buttonFrame,
  closeButtonFrame,
  fittingSize,
  goldenTitleFrame,
  popupBackground,
  rays,
  softLight,
  staminaBolt,
  titleFrame,
} from './parts';

/**
 * Draws the popup as separate pieces, which `frames()` collects by key: background, week tabs,
 * cards, captions, gift icons and buttons. Small cards and tabs carry borders, so they can be
 * stretched without bending their corners, while `largeCard` draws each big card at the size it is
 * given. The names of the lasting gifts come from one table that feeds both the card titles and
 * the messages.
 */
export const density = 1.5;

/** A small card; the game writes its caption on the band at the top. */
const smallCard = (band: string): Frame =>
  frame(
    120,
    140,
    outlined(box(-57, -67, 114, 134, 20), '#fffaf0', 5) +
      clipped(box(-54.5, -64.5, 109, 129, 17.5), filled(box(-60, -70, 120, 42), band)) +
      filled(box(-57, -29, 114, 3), ink, 'opacity=".2"'),
    { borders: { left: 30, right: 30, top: 48, bottom: 30 } },
  );
/** A large card with light behind the gift, and a dark band at the top for its title. */
function largeCard(width: number, height: number, color: string): Frame {
  // The outline is 6 wide and half of it lies outside the box, so the box is 6 smaller than the
  // frame: 274 + 6 = 280.
  const [w, h] = [width - 6, height - 6];
  const card = outlined(box(-w / 2, -h / 2, w, h, 26), color, 6);
  // The rays reach past the card: for 280 x 383 they get 229.8, but half the height is only 191.5.
  // This is why they are clipped below.
  const light = softLight(width * 0.62, lighter(color, 0.75), 0.9) + rays(height * 0.6, 12, lighter(color, 0.8), 0.5);
  // The band takes the top 96 units and the dark line starts exactly where it ends. With `h` = 377
  // the band runs from -188.5 to -92.5.
  const titleBand =
    filled(box(-w / 2, -h / 2, w, 96), darker(color, 0.55), 'opacity=".85"') +
    filled(box(-w / 2, 96 - h / 2, w, 4), ink, 'opacity=".35"');

  // The border covers 3 units inside the box. Clipping at 2.5 lets the light and band overlap it
  // by half a unit, so no gap shows between them.
  const inside = box(-w / 2 + 2.5, -h / 2 + 2.5, w - 5, h - 5, 24);
  // The light moves down by 16 because the title band takes the top; the band is painted over it.
  return frame(width, height, card + clipped(inside, place(0, 16, light) + titleBand));
}
/** The tab of a week: its left part lies behind the popup. */
const weekTab = (height: number, color: string): Frame =>
  croppedFrame(
    44,
    height,
    outlined(
      `M-24 ${4 - height / 2}H2A16 16 0 0 1 18 ${20 - height / 2}V${height / 2 - 20}A16 16 0 0 1 2 ${height / 2 - 4}H-24Z`,
      color,
      6,
    ) + filled(box(-24, 10 - height / 2, 34, height - 20, 8), lighter(color, 0.35), 'opacity=".5"'),
    { borders: { left: 12, right: 18, top: 26, bottom: 26 } },
  );
/**
 * The words are turned by a quarter, so their length runs along the 120 units of height.
 */
const weekTitle = (words: string): Frame =>
  frame(36, 120, place(0, 0, text(words, { size: 26, lineWidth: 6 }), { turn: 90 }));

const giftTitle = (words: string) => goldenTitleFrame(244, 44, words, 34);
/**
 * The text gets 390 of the 420 units, which leaves 15 on each side for the outline. Spreading
 * `golden` sets both `fill` and `lowerFill`, and `text` draws a gradient only when it gets the
 * latter.
 */
const giftMessage = (words: string) => frame(420, 60, text(words, { size: fittingSize(words, 46, 390), ...golden }));

/**
 * A change here alters the title on the card and the message together. `ally` serves two titles,
 * those of days 7 and 21.
 */
const giftNames = { ring: 'SECOND RING', ally: 'A NEW ALLY', third: 'THIRD RING', suit: 'MECHA SUIT' };

/**
 * `goldedge` strokes one box twice, 10 wide in ink and 6 wide in gold, so 2 units of ink show on
 * both sides of the gold. The box of 70 plus the line of 10 fills the 80-unit frame.
 */
export const frames = (): Frames => ({
  bg: frame(630, 1020, popupBackground(630, 1020, { title: 'DAILY GIFTS' })),
  btn_close: closeButtonFrame(92),
  week: weekTab(145, '#7a6c9c'),
  week_on: weekTab(185, palette.orange),
  ...Object.fromEntries([2, 3, 4].map((week) => [`week${week}`, weekTitle(`WEEK ${week}`)])),

  bggray1: smallCard('#ffd9a0'),
  bggray2: smallCard('#d9ccf5'),
  bg3: largeCard(280, 383, palette.violet),
  bg7: largeCard(283, 470, '#2fa89a'),
  bg14: largeCard(302, 462, '#4a7fe0'),
  bg21: largeCard(302, 462, '#e0699c'),
  goldedge: frame(
    80,
    80,
    stroke(box(-35, -35, 70, 70, 24), ink, 10) + stroke(box(-35, -35, 70, 70, 24), palette.gold, 6),
    equalBorders(32),
  ),
  day3: titleFrame(120, 34, 'DAY 3', { size: 28 }),
  day7: titleFrame(120, 34, 'DAY 7', { size: 28 }),
  title3: giftTitle(giftNames.ring),
  title7: giftTitle(giftNames.ally),
  title14: giftTitle(giftNames.third),
  title21: giftTitle(giftNames.ally),
  title28: giftTitle(giftNames.suit),
  lastforever: titleFrame(240, 36, 'YOURS FOR GOOD', { size: 26 }),

  node_gold: frame(52, 52, place(0, 0, coin(), { scale: 0.82 })),
  node_energy: frame(52, 56, staminaBolt(54, 5)),
  get1: buttonFrame(180, 72, { color: palette.orange, words: 'GET', size: 36 }),
  get2: buttonFrame(150, 60, { color: palette.orange, words: 'GET', size: 30 }),
  node_gray: frame(
    60,
    60,
    filled(box(-30, -30, 60, 60, 24), mix(ink, '#75708f', 0.35), 'opacity=".62"'),
    equalBorders(28),
  ),
  got: frame(130, 84, tick()),

  getknife: giftMessage(giftNames.ring),
  getfriend: giftMessage(giftNames.ally),
  getknifethree: giftMessage(giftNames.third),
  getcharacter: giftMessage(giftNames.suit),
});
function tick(): Art {
  // Hides the function's own name inside it; both strokes below use this one path.
  const tick = 'M-26 2L-8 20L28 -18';
  // Widths of 26 and 14 leave an ink rim of 6 around the green.
  return place(0, 0, stroke(tick, ink, 26) + stroke(tick, palette.leaf, 14), { turn: -6 });
}

/** Popup with a daily gift during a season. On the dark plate below the title the game writes the month and day when
 *  the season starts (at x = -121 and -55), and those when it ends (at 55 and 121). */
import { digitFrames } from '../battle/digits';
import { coin } from '../battle/props';
import { type Art, filled, mirrorPair, outlined, place, stroke } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, symmetricCurve } from '../kit/outline';
import { ink, palette } from '../kit/palette';
import { text } from '../kit/type';
import {
  button,
  buttonFrame,
  closeButtonFrame,
  icons,
  popupBackground,
  rays,
  secondaryColor,
  staminaBolt,
  sticker,
} from './parts';

/**
 * Draws the popup for collecting a seasonal gift from back to front: background, a pair of
 * lanterns, the plate for the dates, then two trays with a stamina bolt and a coin. Dates and
 * amounts stay blank in the image. The stamp and the buttons are frames of their own.
 */
export const density = 1.5;
export const quality = 77;

/**
 * The cord leaves a gap from y = -30 to 30 for the body. The two gold caps come last and span 4
 * units to either side of those ends, so they cover the joints.
 */
const lantern = (): Art =>
  stroke('M0 -60V-30M0 30V48', ink, 6) +
  stroke('M0 -60V-30M0 30V48', palette.gold, 3) +
  litFromCorner(symmetricCurve('0,-30 -18,-28 -28,0 -18,28 0,30'), {
    base: palette.danger,
    lineWidth: 5,
    inside: stroke('M-12 -32Q-20 0 -12 32M12 -32Q20 0 12 32', '#b3173c', 4),
  }) +
  litFromCorner(box(-12, -34, 24, 8, 3), { base: palette.gold, lineWidth: 4, shadowWidth: 2, lightEdge: 1 }) +
  litFromCorner(box(-12, 26, 24, 8, 3), { base: palette.gold, lineWidth: 4, shadowWidth: 2, lightEdge: 1 });

/**
 * Each slash stands midway between a month and its day: (-121 - 55) / 2 = -88, and 88 on the other
 * side. If the game's positions move, these must move, too.
 */
const datePlate = (): Art =>
  filled(box(-165, -24, 330, 48, 24), '#7d1430') +
  text('/', { x: -88, size: 30 }) +
  text('/', { x: 88, size: 30 }) +
  text('-', { size: 34 });

/** Background of one gift: the icon above, and room for the amount below. */
const giftTray = (x: number, icon: Art): Art =>
  outlined(box(x - 108, -88, 216, 176, 26), '#fffaf0', 5) +
  place(x, -26, rays(62, 10, '#ffb52e', 0.6) + place(0, 0, icon, { scale: 1.35 }));

/**
 * Border and words are turned together. Turned by 8 degrees, the box of 276 x 76 needs about 284 x
 * 114, plus 7 for its line, which still fits the frame of 310 x 130.
 */
const stamp = (words: string): Art =>
  place(
    0,
    0,
    stroke(box(-138, -38, 276, 76, 16), palette.danger, 7) +
      text(words, { size: 32, fill: palette.danger, lineWidth: 0 }),
    { turn: -8 },
  );

export const frames = (): Frames => ({
  bg: frame(
    580,
    720,
    popupBackground(580, 720, { title: 'FESTIVAL GIFT', color: palette.danger }) +
      mirrorPair(place(222, -214, lantern(), { scale: 0.84 })) +
      place(0, -206, datePlate()) +
      place(0, -22, giftTray(-125, staminaBolt(64, 5)) + giftTray(125, coin())),
  ),
  btn_get: buttonFrame(220, 112, { color: secondaryColor, words: 'COLLECT', size: 36 }),
  btn_get3: frame(
    270,
    128,
    button(260, 112, { color: palette.orange, words: 'COLLECT', size: 34, room: 130, x: -2 }) +
      place(-96, -6, icons.video(), { scale: 0.7 }) +
      place(100, -24, sticker('x3'), { scale: 0.78 }),
  ),
  hideNode: frame(310, 130, stamp('CLAIMED TODAY')),
  btn_close: closeButtonFrame(92),
  ...digitFrames('n_1_', 68, undefined, { spacing: 4 }),
});

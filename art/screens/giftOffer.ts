/** Popup that offers a gift pack. */
import { place, stroke } from '../kit/draw';
import { type Frames, frame, numberedFrames } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { ellipse } from '../kit/outline';
import { ink, palette } from '../kit/palette';
import { packBackground, packs } from './packs';
import { buttonFrame, closeButtonFrame, goldenTitleFrame, pill, rays, softLight } from './parts';

/**
 * Draws the popup's parts; for each look, background colour, title words and picture come from the
 * same `packs` entry.
 */
export const density = 1.25;

/**
 * One stroke makes both hands: down to the middle, then out to the lower right.
 */
const clock = () =>
  litFromCorner(ellipse(0, 0, 17), { base: palette.cream, lineWidth: 5, shadowWidth: 4, lightEdge: 2 }) +
  stroke('M0 -9V0L6 4', ink, 4);

/**
 * Later art covers earlier art, so the pack stands in front of its rays. The clock spans x -109 to
 * -75, which keeps the pill's right part free.
 */
export const frames = (): Frames => ({
  ...numberedFrames('shopgift_bg_', 1, 2, (look) => frame(620, 800, packBackground(620, 800, packs[look]!.color))),
  ...numberedFrames('shopgift_title_', 1, 2, (look) => goldenTitleFrame(520, 120, packs[look]!.words, 56)),
  ...numberedFrames('shopgift_pic_', 1, 2, (look) =>
    frame(480, 330, rays(164, 12, '#ffe27a', 0.55) + softLight(150) + place(0, 8, packs[look]!.art(), { scale: 1.5 })),
  ),
  shopgift_time: frame(260, 56, pill(250, 50) + place(-92, 0, clock())),
  shopgift_buy: buttonFrame(330, 120, { color: palette.leaf }),
  shopgift_close: closeButtonFrame(92),
});

/** A gift pack as a small banner, for the revive offer and the result screen. */
import { place, silhouette } from '../kit/draw';
import { type Frames, frame, numberedFrames } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box } from '../kit/outline';
import { palette } from '../kit/palette';
import { packs } from './packs';
import { titleFrame } from './parts';

/**
 * Draws a banner, a picture and a white silhouette for each of two packs, and a label.
 */
export const density = 1.5;

const packIcon = (look: number) => place(0, 0, packs[look]!.art(), { scale: 0.44 });

/**
 * Looks 1 and 2 must exist in `packs`. Picture and silhouette both start from `packIcon`, so they
 * share one scale and middle. The 388 wide box leaves 4.5 units on each side of its frame.
 */
export const frames = (): Frames => ({
  shopgiftshow_bg: frame(
    397,
    82,
    litFromCorner(box(-194, -36, 388, 70, 30), { base: palette.violet, lineWidth: 6, shadowWidth: 8, lightEdge: 4 }),
  ),
  ...numberedFrames('shopgiftshow_icon_', 1, 2, (look) => frame(104, 104, packIcon(look))),
  ...numberedFrames('shopgiftshow_white_', 1, 2, (look) => frame(104, 104, silhouette(packIcon(look), '#ffffff'))),
  shopgiftshow_extra: titleFrame(96, 34, '+Extra', { size: 28 }),
});

/** Popup with invited friends; each row shows a hooded head, unless a friend's portrait has loaded. */
import { filled, outlined, place } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, curve, ellipse } from '../kit/outline';
import { ink, palette, shadowColor } from '../kit/palette';
import { text } from '../kit/type';
import { buttonFrame, closeButtonFrame, popupBackground } from './parts';

/**
 * Draws the popup's paper, the parts of a row and the buttons as separate frames; the friend's
 * name is in none of them.
 */
export const density = 1.5;

/** Image in place of a friend's portrait: a hood with a dark face. */
const hoodedHead = () =>
  outlined(box(-34, -34, 68, 68, 16), '#cfc2e6', 4) +
  litFromCorner(curve('0,-26 20,-16 24,12 14,28! -14,28! -24,12 -20,-16'), {
    base: palette.violet,
    lineWidth: 4,
    shadowWidth: 5,
    lightEdge: 2,
  }) +
  filled(ellipse(0, 6, 13, 14), ink) +
  filled(ellipse(-5, 4, 2.6, 3.4), '#ffffff') +
  filled(ellipse(5, 4, 2.6, 3.4), '#ffffff');

/**
 * In `row`, the shadow reaches down to y 44 and the plate only to 36, so 8 units of shadow show
 * below it. The plate must come second, or the shadow would darken it. `getted` has the fill
 * 'none', so what lies behind the tilted stamp shows through between its letters. `null` is an
 * empty frame of 8 x 8 units: it draws nothing but still has a size.
 */
export const frames = (): Frames => ({
  panel: frame(620, 900, popupBackground(620, 900, { title: 'YOUR FRIENDS' })),
  row: frame(
    500,
    92,
    filled(box(-244, -34, 488, 78, 20), shadowColor, 'opacity=".18"') +
      outlined(box(-244, -40, 488, 76, 20), palette.cream, 4.5),
  ),
  head: frame(72, 72, hoodedHead()),
  getted: frame(
    120,
    72,
    place(
      0,
      0,
      outlined(box(-52, -20, 104, 40, 10), 'none', 4.5, palette.leaf) +
        text('CLAIMED', { size: 23, fill: palette.leaf, lineWidth: 0 }),
      { turn: -9 },
    ),
  ),
  null: frame(8, 8, ''),
  claim: buttonFrame(128, 62, { color: palette.orange, words: 'CLAIM' }),
  invite: buttonFrame(330, 110, { color: palette.leaf, words: 'INVITE' }),
  close: closeButtonFrame(92),
});

/** Popup that presents a new second weapon. */
import { type Art, clipped, place } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { box } from '../kit/outline';
import { ink, palette } from '../kit/palette';
import { text } from '../kit/type';
import { popupBackground, rays, softLight } from './parts';

/**
 * Draws one 490 by 795 image by laying titled paper, clipped light and a line of text over each
 * other.
 */
export const density = 1.5;
export const quality = 77;

export const frames = (): Frames => ({
  t2: frame(490, 795, newWeaponPopup()),
});
function newWeaponPopup(): Art {
  // The clip box ends at y = 180 and x = 200 on either side, so the rays, which reach 260 units
  // from y = -68, can't run over the paper's border or behind the text at y = 253.
  return (
    place(0, 0, popupBackground(490, 795, { title: 'NEW WEAPON', color: palette.violet })) +
    clipped(
      box(-200, -320, 400, 500, 18),
      place(0, -68, softLight(200, '#ffc83a', 0.55) + rays(260, 12, '#ffb52e', 0.6)),
    ) +
    text('Make it stronger at home!', { y: 253, size: 30, font: 'text', fill: ink, lineWidth: 0 })
  );
}

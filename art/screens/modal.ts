/** Images of dialogs with one or two buttons. The stars are for the dialog that asks for a rating. */
import { filled } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, star } from '../kit/outline';
import { palette } from '../kit/palette';
import { buttonFrame, popupBackground, secondaryColor } from './parts';

export const density = 1.5;

export const overlayAndButtonFrames = (): Frames => ({
  // A dark overlay behind the dialog; the game stretches it, and makes it partly transparent.
  shield: frame(8, 8, filled(box(-4, -4, 8, 8), '#150c28')),
  n_btn_cancle: buttonFrame(210, 92, { color: secondaryColor, words: 'CANCEL', size: 36 }),
  n_btn_sure: buttonFrame(210, 92, { color: palette.orange, words: 'OK', size: 40 }),
});
const ratingStar = (filled: boolean) =>
  frame(
    84,
    84,
    litFromCorner(star(5, 37, 18, 0.22), {
      base: filled ? palette.gold : '#d9c6a4',
      shadowWidth: 6,
      lightEdge: filled ? 4 : 0,
    }),
  );

export const frames = (): Frames => ({
  bg: frame(510, 430, popupBackground(510, 430)),
  star0: ratingStar(false),
  star1: ratingStar(true),
  ...overlayAndButtonFrames(),
});

/** The dialog with a title and two answers. */
import type { Frames } from '../kit/frames';
import { frame } from '../kit/frames';
import { palette } from '../kit/palette';
import { buttonFrame, card, quiet } from './parts';

export const density = 1.5;

export const answers = (): Frames => ({
  n_btn_cancle: buttonFrame(210, 92, { color: quiet, words: 'CANCEL', size: 36 }),
  n_btn_sure: buttonFrame(210, 92, { color: palette.orange, words: 'OK', size: 40 }),
});
export const frames = (): Frames => ({ bg: frame(560, 430, card(560, 430)), ...answers() });

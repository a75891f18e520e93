/** The dialog for a stage that could not be loaded, and for a share that did not count. */
import { type Frames, frame } from '../kit/frames';
import { overlayAndButtonFrames } from './modal';
import { popupBackground } from './parts';

export const density = 1.5;

export const frames = (): Frames => ({
  bg: frame(560, 370, popupBackground(560, 370, { title: 'SORRY!' })),
  ...overlayAndButtonFrames(),
});

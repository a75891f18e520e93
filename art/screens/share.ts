/** The dialog for a stage that does not load and a share that does not count. */
import { type Frames, frame } from '../kit/frames';
import { answers } from './modal';
import { card } from './parts';

export const density = 1.5;

export const frames = (): Frames => ({ bg: frame(560, 370, card(560, 370, { title: 'SORRY!' })), ...answers() });

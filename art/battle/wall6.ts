import { wallFrames } from './walls';

export const density = 1.5;
export const quality = 78;
/** The home screen stands on the ground. */
export const first = /^bg/;
export const frames = () => wallFrames(6);

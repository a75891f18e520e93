import { wallFrames } from './walls';

export const density = 2;
/** The home screen stands on the ground. */
export const first = /^bg/;
export const frames = () => wallFrames(5);

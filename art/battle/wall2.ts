import { sceneryFrames } from './walls';

export { edge } from './walls';
export const density = 1.5;
export const quality = 77;
/** The home screen shows the ground, so the ground loads first. */
export const first = /^bg/;
export const frames = () => sceneryFrames(2);

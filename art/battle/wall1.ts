/*
 * Asks `wallFrames` for number 1, at two pixels per unit.
 */
import { wallFrames } from './walls';

export const density = 2;
export const quality = 78;
export const frames = () => wallFrames(1);

/** The logical view: read once at start, then frozen. */
import type { Vec2 } from '../types';

const HEIGHT = 1280;
const NARROWEST = 540;
const WIDEST = 960;
/** What a window wider than 3:4 shows in its middle. */
const FRAME = 720;

export function viewSize(css: Vec2): { width: number; height: number } {
  const width = (HEIGHT * css.x) / css.y;
  const framed = width > WIDEST || !(width > 0);
  return { width: framed ? FRAME : Math.max(NARROWEST, width), height: HEIGHT };
}

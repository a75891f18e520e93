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

/** The page's window. A phone that lies on its side is measured as it will stand: the game is held upright. */
export function windowSize(): Vec2 {
  const [x, y] = [innerWidth, innerHeight];
  if (x <= y || !matchMedia('(pointer: coarse)').matches) return { x, y };
  const width = Math.min(screen.width, screen.height);
  // what the browser's own bars take from the height now, they take then, too
  return { x: width, y: x - (width - y) };
}

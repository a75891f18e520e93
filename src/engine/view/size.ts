/** Size of the view, the visible part of the world: set at the start from the window's shape, and never changed. */
import { isPageThere } from '../resources/release';
import type { Vec2 } from '../types';

const HEIGHT = 1280;
const NARROWEST = 540;
const WIDEST = 960;
/** Width of the view in windows wider than 3:4. The view then stands in the middle of the window. */
const FRAME = 720;

export function viewSize(css: Vec2): { width: number; height: number } {
  const width = (HEIGHT * css.x) / css.y;
  const framed = width > WIDEST || !(width > 0);
  return { width: framed ? FRAME : Math.max(NARROWEST, width), height: HEIGHT };
}

/** Milliseconds without a `resize` event after which the window's size counts as final. */
const SETTLED = 300;
/** Units by which the view may be wider or narrower than the window's shape requires. */
const TOLERANCE = 100;

/** The view can't change its size. So if the window gets another shape before the first touch (after a split screen, or
 *  in an app's sheet that was still opening), the page is reloaded: only once, not while a phone is held sideways, and
 *  only if the server can be reached. */
export function watchWindow({ width }: { width: number }): void {
  let settling: ReturnType<typeof setTimeout>;
  let isTouched = false;
  const isOff = () => !isTouched && !isOnItsSide() && Math.abs(viewSize(windowSize()).width - width) > TOLERANCE;
  const measure = async () => {
    const [load] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
    if (load && load.type !== 'reload' && isOff() && (await isPageThere()) && isOff()) location.reload();
  };
  addEventListener('resize', () => {
    clearTimeout(settling);
    settling = setTimeout(measure, SETTLED);
  });
  addEventListener('pointerdown', () => {
    isTouched = true;
  });
}

/** Whether this is a phone or tablet that is held sideways. The game is played upright. */
const isOnItsSide = (): boolean => innerWidth > innerHeight && matchMedia('(pointer: coarse)').matches;

/** Size of the window. For a phone that is held sideways: the size that it will have when held upright. */
export function windowSize(): Vec2 {
  if (!isOnItsSide()) return { x: innerWidth, y: innerHeight };
  const width = Math.min(screen.width, screen.height);
  // assumes that the browser's bars take as much of the height then as now
  return { x: width, y: innerWidth - (width - innerHeight) };
}

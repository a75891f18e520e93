/** The logical view: read once at start, then frozen. */
import { isPageThere } from '../resources/release';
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

/** Milliseconds without a change after which a window has its size. */
const SETTLED = 300;
/** Units by which the view may be wider or narrower than the window asks for. */
const TOLERANCE = 100;

/** A page may open in half a screen, or in an app's sheet that still grows. Until the first touch it is loaded anew when
 *  the window has got another shape; but never twice, whatever the window does, nor while its size is a guess or the
 *  server out of reach. */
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

/** A phone, that is: the game is held upright. */
const isOnItsSide = (): boolean => innerWidth > innerHeight && matchMedia('(pointer: coarse)').matches;

/** The page's window. A phone that lies on its side is measured as it will stand. */
export function windowSize(): Vec2 {
  if (!isOnItsSide()) return { x: innerWidth, y: innerHeight };
  const width = Math.min(screen.width, screen.height);
  // what the browser's own bars take from the height now, they take then, too
  return { x: width, y: innerWidth - (width - innerHeight) };
}

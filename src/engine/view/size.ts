/** Size of the view, the visible part of the world: set at the start, and never changed. */
import { isPageAvailable } from '../resources/release';
import type { Vec2 } from '../types';

const HEIGHT = 1280;
const NARROWEST = 540;
const WIDEST = 960;
/** Width that `viewSize` returns for windows wider than 3:4, where the view stands in the middle. */
const WIDTH_IN_WIDE_WINDOW = 720;

export function viewSize(window: Vec2): { width: number; height: number } {
  const width = (HEIGHT * window.x) / window.y;
  const isTooWide = width > WIDEST || !(width > 0);
  return { width: isTooWide ? WIDTH_IN_WIDE_WINDOW : Math.max(NARROWEST, width), height: HEIGHT };
}

/** Milliseconds without a `resize` event after which the window's size counts as final. */
const RESIZE_PAUSE_MS = 300;
/** Units by which the view may be too wide or too narrow for the window's new shape without a reload of the page. */
const TOLERANCE = 100;

/** May reload the page once, if the window needs a view of another shape before the first touch: for example after a
 *  split screen, or in an app's sheet that was still opening. The view itself can't change its size. */
export function reloadIfWindowChangesShape({ width }: { width: number }): void {
  let resizeTimer: ReturnType<typeof setTimeout>;
  let isTouched = false;
  const needsReload = () =>
    !isTouched && !isHeldSideways() && Math.abs(viewSize(windowSizeHeldUpright()).width - width) > TOLERANCE;
  const reloadIfWrongShape = async () => {
    const [navigation] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
    const mayReload = navigation !== undefined && navigation.type !== 'reload'; // so never twice in a row
    if (!mayReload || !needsReload() || !(await isPageAvailable())) return;
    // the player may have touched or resized the window meanwhile, so this is checked again
    if (needsReload()) location.reload();
  };

  addEventListener('resize', () => {
    clearTimeout(resizeTimer);
    resizeTimer = setTimeout(reloadIfWrongShape, RESIZE_PAUSE_MS);
  });
  addEventListener('pointerdown', () => {
    isTouched = true;
  });
}

/** Whether this seems to be a phone or tablet that is held sideways. The game is made for upright ones. */
const isHeldSideways = (): boolean => innerWidth > innerHeight && matchMedia('(pointer: coarse)').matches;

/** Size of the window. If `isHeldSideways`: the size that it probably has when the phone or tablet is held upright. */
export function windowSizeHeldUpright(): Vec2 {
  if (!isHeldSideways()) return { x: innerWidth, y: innerHeight };
  const width = Math.min(screen.width, screen.height);
  // assumes that the browser's bars are as high on an upright phone as they are now
  return { x: width, y: innerWidth - (width - innerHeight) };
}

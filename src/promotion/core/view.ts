/** Lists of promoted games on the screen: which games are visible, and how lists scroll by themselves. A window is the
 *  area in which the cells of a list count as visible, in world coordinates. */
import { warn } from '../../common/log';
import { act, type Node, type ScrollView } from '../../engine';
import { _getDataByAppid } from './lists';
import { sendExposureLog } from './logs';
import { type RecommendItem, ScrollTween_Type } from './records';

/** Tolerance for rounding errors, because the first cell may lie exactly on the window's edge. */
const EDGE = 0.01;
/** In lists with fewer cells than this, no cell is hidden. */
const LEAST_CELLS_TO_HIDE = 5;
/** Seconds from the call of `scrollviewAction` until the list begins to scroll, unless a finger holds it. */
const START_DELAY = 1;

type Window = readonly [minX: number, maxX: number, minY: number, maxY: number];

/** Whether the cell's upper left corner is inside the window, on the axis on which the list scrolls. */
function isCornerInside(cell: Node, vertical: boolean, [minX, maxX, minY, maxY]: Window): boolean {
  const { x, y } = cell.toWorld({ x: -cell.width / 2, y: cell.height / 2 });
  if (vertical) return y >= minY - EDGE && y <= maxY + EDGE;
  return x >= minX - EDGE && x <= maxX + EDGE;
}

/** Logs the games whose cells count as inside the window, even if they were logged before. Returns their number. */
export function _checkExposureInview1(
  cells: readonly Node[],
  vertical: boolean,
  items: readonly RecommendItem[],
  location: number,
  ...window: Window
): number {
  let seen = 0;
  for (const cell of cells) {
    const item = _getDataByAppid(items, cell.name);
    if (!item) {
      warn('数据丢失 appid:', cell.name);
      continue;
    }
    if (!isCornerInside(cell, vertical, window)) continue;
    sendExposureLog(item, location);
    seen++;
  }
  return seen;
}

/** If the list has many cells, hides content that is outside the window (see `isCornerInside`), and shows the rest. */
export function _hideShowChild(
  cells: readonly Node[],
  vertical: boolean,
  minX: number,
  maxX: number,
  minY: number,
  maxY: number,
  hideOutside = true,
): void {
  if (cells.length < LEAST_CELLS_TO_HIDE) return;
  for (const cell of cells) {
    const [content] = cell.children;
    if (!content) continue;
    if (isCornerInside(content, vertical, [minX, maxX, minY, maxY])) content.active = true;
    else if (hideOutside) content.active = false;
  }
}

/** Lets a list with more than `minimum` cells scroll by itself. From end to end it takes `fixed` seconds; if `fixed` is
 *  0, it takes `secondsPerItem` for each cell after the first. */
export function scrollviewAction(
  view: ScrollView | null | undefined,
  secondsPerItem: number,
  minimum: number,
  fixed = 0,
  kind: number = ScrollTween_Type.Type_Zero,
): void {
  const count = view?.content.isValid ? view.content.children.length : 0;
  if (!view || count <= minimum) return;
  const scroll = kind === ScrollTween_Type.Type_One ? scrollToEndForever : scrollToAndBottom;
  scroll(view, view.axis === 'y', fixed || secondsPerItem * (count - 1));
}

/** Scrolls back and forth, each time to the end that is farther away. */
export const scrollToAndBottom = (view: ScrollView, vertical: boolean, seconds: number): void =>
  repeatScrolling(view, seconds, () => {
    const axis = vertical ? 'y' : 'x';
    const end = view.maxOffset[axis];
    scrollAlong(view, axis, view.offset[axis] > end / 2 ? 0 : end, seconds);
  });

/** Scrolls to the end again and again. If the list is past its middle, it first jumps back to the start. */
export const scrollToEndForever = (view: ScrollView, vertical: boolean, seconds: number): void =>
  repeatScrolling(view, seconds, () => {
    const axis = vertical ? 'y' : 'x';
    const end = view.maxOffset[axis];
    if (view.offset[axis] > end / 2) scrollAlong(view, axis, 0);
    scrollAlong(view, axis, end, seconds);
  });

const scrollAlong = (view: ScrollView, axis: 'x' | 'y', to: number, seconds = 0) =>
  view.scrollTo({ x: 0, y: 0, [axis]: to }, seconds);

/** Calls `start` again and again, except while a finger holds the list. Ends all earlier actions of the view. */
function repeatScrolling(view: ScrollView, seconds: number, start: () => void): void {
  const startUnlessHeld = () => {
    if (view.isValid && view.content.isValid && !view.isHeld) start();
  };
  view.node.stop();
  view.node.run(act.forever(act.wait(START_DELAY), startUnlessHeld, act.wait(Math.max(0, seconds - START_DELAY))));
}

/** Removes all decimal places after the first `digits`, without rounding. */
export function getSubFloatNumber(number: number, digits: number): number {
  const text = `${number}`;
  const point = text.indexOf('.');
  return point < 0 ? number : Number(text.slice(0, point + 1 + digits));
}

/** What lists of promoted games have in common on the screen: what of them is seen, and how they scroll by themselves.
 *  A cell is named after its game's app id. Windows are given in world coordinates. */
import { warn } from '../../common/log';
import { act, type Node, type ScrollView } from '../../engine';
import { _getDataByAppid } from './lists';
import { sendExposureLog } from './logs';
import { type RecommendItem, ScrollTween_Type } from './records';

/** A first cell lies exactly on its window's edge; no scale may lose it there. */
const EDGE = 0.01;
/** Fewer cells than this never leave the window. */
const MANY = 5;
/** Seconds before each sweep. */
const PAUSE = 1;

type Window = readonly [minX: number, maxX: number, minY: number, maxY: number];

/** Whether the cell's upper left corner lies within the window, along the way in which the list scrolls. */
function isInside(cell: Node, vertical: boolean, [minX, maxX, minY, maxY]: Window): boolean {
  const { x, y } = cell.toWorld({ x: -cell.width / 2, y: cell.height / 2 });
  return vertical ? y >= minY - EDGE && y <= maxY + EDGE : x >= minX - EDGE && x <= maxX + EDGE;
}

/** Counts the games of the cells inside as seen, each time it is asked, and tells how many they are. */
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
    if (!isInside(cell, vertical, window)) continue;
    sendExposureLog(item, location);
    seen++;
  }
  return seen;
}

/** Shows what a cell holds while that is inside. The cell itself stays: the row keeps its room. */
export function _hideShowChild(
  cells: readonly Node[],
  vertical: boolean,
  minX: number,
  maxX: number,
  minY: number,
  maxY: number,
  hideOutside = true,
): void {
  if (cells.length < MANY) return;
  for (const [child] of cells.map((cell) => cell.children)) {
    if (!child) continue;
    if (isInside(child, vertical, [minX, maxX, minY, maxY])) child.active = true;
    else if (hideOutside) child.active = false;
  }
}

// --- Scrolling by itself

/** With more than `minimum` cells. A sweep lasts `fixed` seconds, or so many for each cell after the first. */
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

/** Back and forth, each time to the farther end. */
export const scrollToAndBottom = (view: ScrollView, vertical: boolean, seconds: number): void =>
  sweep(view, seconds, () => {
    const axis = vertical ? 'y' : 'x';
    const end = view.maxOffset[axis];
    scrollAlong(view, axis, view.offset[axis] > end / 2 ? 0 : end, seconds);
  });

/** To the end, from the start again once it is past the middle. */
export const scrollToEndForever = (view: ScrollView, vertical: boolean, seconds: number): void =>
  sweep(view, seconds, () => {
    const axis = vertical ? 'y' : 'x';
    const end = view.maxOffset[axis];
    if (view.offset[axis] > end / 2) scrollAlong(view, axis, 0);
    scrollAlong(view, axis, end, seconds);
  });

const scrollAlong = (view: ScrollView, axis: 'x' | 'y', to: number, seconds = 0) =>
  view.scrollTo({ x: 0, y: 0, [axis]: to }, seconds);

/** Takes the place of whatever ran on the view. While a finger holds the list, it belongs to the finger. */
function sweep(view: ScrollView, seconds: number, start: () => void): void {
  const begin = () => {
    if (view.isValid && view.content.isValid && !view.held) start();
  };
  view.node.stop();
  view.node.run(act.forever(act.wait(PAUSE), begin, act.wait(Math.max(0, seconds - PAUSE))));
}

/** Cuts the digits behind the point, never rounds. */
export function getSubFloatNumber(number: number, digits: number): number {
  const text = `${number}`;
  const point = text.indexOf('.');
  return point < 0 ? number : Number(text.slice(0, point + 1 + digits));
}

/** The view's path over the map: directions, length, and what lies on it. A leg is a straight part of it. */
import type { Vec2 } from '../../engine';
import { distance, subtract } from '../motion/headings';

/** Direction in which the view travels, or side of the view from which something comes. */
export const Direction = {
  None: 0,
  Up: 1,
  Down: 2,
  Left: 3,
  Right: 4,
  LeftUp: 5,
  LeftDown: 6,
  RightDown: 7,
  RightUp: 8,
};

export const isDiagonal = (direction: number): boolean => direction > Direction.Right;

/** A vector that is less than half a unit off the vertical or horizontal counts as straight, not as diagonal. */
export function eightWayDirection({ x, y }: Vec2): number {
  if (Math.abs(x) < 0.5) return y > 0 ? Direction.Up : Direction.Down;
  if (Math.abs(y) < 0.5) return x > 0 ? Direction.Right : Direction.Left;
  if (x <= 0) return y > 0 ? Direction.LeftUp : Direction.LeftDown;
  return y > 0 ? Direction.RightUp : Direction.RightDown;
}

export const directionSigns: Readonly<Record<number, Vec2>> = {
  [Direction.Up]: { x: 0, y: 1 },
  [Direction.Down]: { x: 0, y: -1 },
  [Direction.Left]: { x: -1, y: 0 },
  [Direction.Right]: { x: 1, y: 0 },
  [Direction.LeftUp]: { x: -1, y: 1 },
  [Direction.LeftDown]: { x: -1, y: -1 },
  [Direction.RightDown]: { x: 1, y: -1 },
  [Direction.RightUp]: { x: 1, y: 1 },
};

/** What is computed about the path before the map moves. `length`: how far it has to scroll, in map units. */
export interface Route {
  length: number;
  /** Marks on the progress bar: `x` is about how far the map scrolls until then, `y` is 0 for a wave, 1 for a boss. */
  progressBarMarks: Vec2[];
  /** For stops and the boss: the index of the straight part of the path on which the point was found, if it was. */
  legs: Map<Vec2, number>;
}

const WAVE_MARK = 0;
const BOSS_MARK = 1;

/** Whether a point is on a straight part of the path: up to 50 units beside it, or 4 past its upper or right end. */
function isOnLeg(from: Vec2, to: Vec2, { x, y }: Vec2): boolean {
  const left = Math.min(from.x, to.x);
  const bottom = Math.min(from.y, to.y);
  const width = Math.abs(from.x - to.x);
  const height = Math.abs(from.y - to.y);
  const isVertical = width <= 10;
  if (isVertical) return x >= left - 50 && x <= left + 50 && y >= bottom && y <= bottom + height + 4;
  return x >= left && x <= left + width + 4 && y >= bottom - 50 && y <= bottom + 50;
}

/** How far the view scrolls from the start of a stage to a point on the first part of the path. The path starts at an
 *  edge of the view, so the view's centre is half a view ahead. `x`, `y`: the point, seen from the start of the path. */
function distanceFromFirstView({ x, y }: Vec2, halfView: Vec2): number {
  const isAlongPath = (part: number) => Math.abs(part) > 5;
  const restX = isAlongPath(x) ? Math.abs(x) - halfView.x : x;
  const restY = isAlongPath(y) ? Math.abs(y) - halfView.y : y;
  return Math.hypot(restX, restY);
}

/** Measures the path, and finds out where on it each stop and the boss are. The boss gets no mark on the progress bar
 *  if there is a stop on the same part of the path. */
export function measureRoute(path: readonly Vec2[], pauses: readonly Vec2[], boss: Vec2 | null, halfView: Vec2): Route {
  const route: Route = { length: 0, progressBarMarks: [], legs: new Map() };
  const pausesToFind = [...pauses];

  for (let leg = 0; leg + 1 < path.length; leg++) {
    const from = path[leg]!;
    const to = path[leg + 1]!;
    const isFirstLeg = leg === 0; // the view already shows the beginning of this leg, so the map scrolls less
    const distanceOnLeg = (point: Vec2) =>
      isFirstLeg ? distanceFromFirstView(subtract(point, from), halfView) : distance(from, point);
    const addMark = (point: Vec2, kind: number) => {
      const distanceFromStart = route.length + distanceOnLeg(point);
      route.progressBarMarks.push({ x: distanceFromStart, y: kind });
    };

    // only the next stop of the list is searched: if it is on no part of the path, no later stop is found either
    let hasWaveMark = false;
    while (pausesToFind[0] && isOnLeg(from, to, pausesToFind[0])) {
      const pause = pausesToFind.shift()!;
      addMark(pause, WAVE_MARK);
      route.legs.set(pause, leg);
      hasWaveMark = true;
    }

    if (boss && isOnLeg(from, to, boss)) {
      route.legs.set(boss, leg);
      if (!hasWaveMark) addMark(boss, BOSS_MARK);
    }

    route.length += distanceOnLeg(to);
  }
  return route;
}

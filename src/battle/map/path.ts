/** The view's path over the map: directions, length, and what lies on it. A leg is a straight part of it. */
import type { Vec2 } from '../../engine';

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

/** Moves the x or y part of a vector by `by` towards 0, or past it, unless the part is nearly 0. */
function shiftTowardsOrPastZero(part: number, by: number): number {
  if (part > 5) return part - by;
  if (part < -5) return part + by;
  return part;
}

/** Measures the path, and finds out where on it each stop and the boss are. The boss gets no mark on the progress bar
 *  if there is a stop on the same part of the path. */
export function measureRoute(path: readonly Vec2[], pauses: readonly Vec2[], boss: Vec2 | null, halfView: Vec2): Route {
  const route: Route = { length: 0, progressBarMarks: [], legs: new Map() };
  const pausesAhead = [...pauses];

  for (let leg = 0; leg + 1 < path.length; leg++) {
    const from = path[leg]!;
    const to = path[leg + 1]!;
    const isFirstLeg = leg === 0;
    const distanceOnLeg = (point: Vec2) => {
      const x = point.x - from.x;
      const y = point.y - from.y;
      if (!isFirstLeg) return Math.hypot(x, y);
      // a stage starts with the view's centre about half a view past `from`: the distance from that centre counts
      return Math.hypot(shiftTowardsOrPastZero(x, halfView.x), shiftTowardsOrPastZero(y, halfView.y));
    };
    const addMark = (point: Vec2, kind: number) =>
      route.progressBarMarks.push({ x: route.length + distanceOnLeg(point), y: kind });

    // stops are found in the order of the list: one that is not on this part of the path holds back all after it
    let hasWaveMark = false;
    while (pausesAhead[0] && isOnLeg(from, to, pausesAhead[0])) {
      const pause = pausesAhead.shift()!;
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

/** The view's path over the map: directions, length, and what lies on it. A leg is the part between two points. */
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

/** A vector that is less than half a unit off the vertical or horizontal counts as straight, not as diagonal. */
export function directionOf({ x, y }: Vec2): number {
  if (Math.abs(x) < 0.5) return y > 0 ? Direction.Up : Direction.Down;
  if (Math.abs(y) < 0.5) return x > 0 ? Direction.Right : Direction.Left;
  if (x <= 0) return y > 0 ? Direction.LeftUp : Direction.LeftDown;
  return y > 0 ? Direction.RightUp : Direction.RightDown;
}

/** Signs of `x` and `y` for each direction: (0, 1) for up, (-1, 1) for up and left. */
export const headings: Readonly<Record<number, Vec2>> = {
  [Direction.Up]: { x: 0, y: 1 },
  [Direction.Down]: { x: 0, y: -1 },
  [Direction.Left]: { x: -1, y: 0 },
  [Direction.Right]: { x: 1, y: 0 },
  [Direction.LeftUp]: { x: -1, y: 1 },
  [Direction.LeftDown]: { x: -1, y: -1 },
  [Direction.RightDown]: { x: 1, y: -1 },
  [Direction.RightUp]: { x: 1, y: 1 },
};

/** What is computed about the path before the map moves. Distances are in map units along the path. */
export interface Route {
  length: number;
  /** Marks on the progress bar: `x` is the distance along the path, `y` is 0 for a wave and 1 for the boss. */
  marks: Vec2[];
  /** For each pause point the index of its leg; infinite if no leg was found for the point. */
  pauseLegs: number[];
  bossLeg: number;
}

/** Whether a point lies on a leg: at most 50 units beside it, and at most 4 past its upper or right end. */
function isOnLeg(from: Vec2, to: Vec2, { x, y }: Vec2): boolean {
  const left = Math.min(from.x, to.x);
  const bottom = Math.min(from.y, to.y);
  const [width, height] = [Math.abs(from.x - to.x), Math.abs(from.y - to.y)];
  return width <= 10
    ? x >= left - 50 && x <= left + 50 && y >= bottom && y <= bottom + height + 4
    : x >= left && x <= left + width + 4 && y >= bottom - 50 && y <= bottom + 50;
}

/** `half`: half the size of the view. The path begins at the view's edge, so the first leg is shorter by `half`. */
export function measureRoute(path: readonly Vec2[], pauses: readonly Vec2[], boss: Vec2 | null, half: Vec2): Route {
  const route: Route = { length: 0, marks: [], pauseLegs: [], bossLeg: Number.POSITIVE_INFINITY };
  const shorten = (part: number, by: number) => (part > 5 ? part - by : part < -5 ? part + by : part);
  for (let leg = 0; leg + 1 < path.length; leg++) {
    const [from, to] = [path[leg]!, path[leg + 1]!];
    const along = (point: Vec2) => {
      const [x, y] = [point.x - from.x, point.y - from.y];
      return leg === 0 ? Math.hypot(shorten(x, half.x), shorten(y, half.y)) : Math.hypot(x, y);
    };
    const before = route.pauseLegs.length;
    // points are taken in the order of the list: one that is not on this leg holds back all that follow it
    while (route.pauseLegs.length < pauses.length && isOnLeg(from, to, pauses[route.pauseLegs.length]!)) {
      route.marks.push({ x: route.length + along(pauses[route.pauseLegs.length]!), y: 0 });
      route.pauseLegs.push(leg);
    }
    if (boss && isOnLeg(from, to, boss)) {
      route.bossLeg = leg;
      if (route.pauseLegs.length === before) route.marks.push({ x: route.length + along(boss), y: 1 });
    }
    route.length += along(to);
  }
  while (route.pauseLegs.length < pauses.length) route.pauseLegs.push(Number.POSITIVE_INFINITY);
  return route;
}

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

/** What is computed about the path before the map moves. Distances are in map units along the path. */
export interface Route {
  length: number;
  /** Marks on the progress bar: `x` is the distance along the path, `y` is 0 for a wave and 1 for the boss. */
  marks: Vec2[];
  /** For each pause point the index of its leg; infinite if no leg was found for the point. */
  pauseLegs: number[];
  bossLeg: number;
}

const WAVE_MARK = 0;
const BOSS_MARK = 1;

/** Whether a point lies on a leg: at most 50 units beside it, and at most 4 past its upper or right end. */
function isOnLeg(from: Vec2, to: Vec2, { x, y }: Vec2): boolean {
  const left = Math.min(from.x, to.x);
  const bottom = Math.min(from.y, to.y);
  const width = Math.abs(from.x - to.x);
  const height = Math.abs(from.y - to.y);
  const isVertical = width <= 10;
  if (isVertical) return x >= left - 50 && x <= left + 50 && y >= bottom && y <= bottom + height + 4;
  return x >= left && x <= left + width + 4 && y >= bottom - 50 && y <= bottom + 50;
}

/** Shortens the x or y part of a vector, unless the part is nearly 0. */
function shortenPart(part: number, by: number): number {
  if (part > 5) return part - by;
  if (part < -5) return part + by;
  return part;
}

/** The path begins at the view's edge, so the part scrolled on the first leg is shorter by half the view. */
export function measureRoute(path: readonly Vec2[], pauses: readonly Vec2[], boss: Vec2 | null, halfView: Vec2): Route {
  const route: Route = { length: 0, marks: [], pauseLegs: [], bossLeg: Number.POSITIVE_INFINITY };
  const nextPause = () => pauses[route.pauseLegs.length];

  for (let leg = 0; leg + 1 < path.length; leg++) {
    const from = path[leg]!;
    const to = path[leg + 1]!;
    const distanceOnLeg = (point: Vec2) => {
      const x = point.x - from.x;
      const y = point.y - from.y;
      return leg === 0 ? Math.hypot(shortenPart(x, halfView.x), shortenPart(y, halfView.y)) : Math.hypot(x, y);
    };

    // points are taken in the order of the list: one that is not on this leg holds back all that follow it
    let hasPause = false;
    for (let pause = nextPause(); pause && isOnLeg(from, to, pause); pause = nextPause()) {
      route.marks.push({ x: route.length + distanceOnLeg(pause), y: WAVE_MARK });
      route.pauseLegs.push(leg);
      hasPause = true;
    }

    if (boss && isOnLeg(from, to, boss)) {
      route.bossLeg = leg;
      if (!hasPause) route.marks.push({ x: route.length + distanceOnLeg(boss), y: BOSS_MARK });
    }

    route.length += distanceOnLeg(to);
  }

  while (route.pauseLegs.length < pauses.length) route.pauseLegs.push(Number.POSITIVE_INFINITY);
  return route;
}

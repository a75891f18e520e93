/** Finds the path of an enemy that chases the hero around the blocks of a stage. */
import { KVTools } from '../../common/KVTools';
import type { Rect, Vec2 } from '../../engine';
import { distance, subtract } from '../motion/headings';

/** Most corner searches for one path. Further searches ignore blocks in front of the corner. */
const MAX_SEARCHES = 10;
/** A path with more points is cut off, and an error is logged. */
const MAX_POINTS = 20;
/** With more blocks in the way, only the first corner of each path is searched. */
const MAX_BLOCKS = 22;
/** A block to one side of both enemy and target is not in the way. For this quick test both count as squares. These are
 *  half their sides: the target's in map units, the enemy's as a fraction of its radius. */
const TARGET_HALF = 14;
const START_HALF = 0.75;
/** Distance that the straight line to a corner must keep from other blocks. */
const LINE_MARGIN = 10;

type Sense = 'clockwise' | 'counter';

const grown = ({ x, y, width, height }: Rect, by: number): Rect => ({
  x: x - by,
  y: y - by,
  width: width + 2 * by,
  height: height + 2 * by,
});

const holds = ({ x, y, width, height }: Rect, point: Vec2) =>
  point.x > x && point.x < x + width && point.y > y && point.y < y + height;

/** Whether the line from a to b crosses an edge of the rectangle. False for a line that is completely inside. */
function crossesEdges({ x, y, width, height }: Rect, a: Vec2, b: Vec2): boolean {
  const meets = (
    edge: number,
    from: number,
    to: number,
    sideFrom: number,
    sideTo: number,
    low: number,
    high: number,
  ) => {
    if (from === to) return false;
    const part = (edge - from) / (to - from);
    if (part < 0 || part > 1) return false;
    const at = sideFrom + part * (sideTo - sideFrom);
    return at >= low && at <= high;
  };
  return (
    meets(x, a.x, b.x, a.y, b.y, y, y + height) ||
    meets(x + width, a.x, b.x, a.y, b.y, y, y + height) ||
    meets(y, a.y, b.y, a.x, b.x, x, x + width) ||
    meets(y + height, a.y, b.y, a.x, b.x, x, x + width)
  );
}

/** The direction in which an enemy must go to get around the blocks to `target`. Its length means nothing. */
export function findWay(from: Vec2, target: Vec2, radius: number, blocks: readonly Rect[]): Vec2 {
  let searches = 0;

  function inTheWay(start: Vec2): Rect[] {
    const half = START_HALF * radius;
    return blocks.filter((block) => {
      const right = block.x + block.width;
      const top = block.y + block.height;
      if (start.y + half <= block.y && target.y + TARGET_HALF <= block.y) return false;
      if (start.y - half >= top && target.y - TARGET_HALF >= top) return false;
      if (start.x - half >= right && target.x - TARGET_HALF >= right) return false;
      if (start.x + half <= block.x && target.x + TARGET_HALF <= block.x) return false;
      // the target may lean on a block, within its `rim`, or be a holy sword in a block: it must still be reachable
      if (holds(block, target)) return false;
      const rim = grown(block, radius / 2);
      return crossesEdges(holds(rim, target) ? block : rim, start, target);
    });
  }

  function onTheLine(start: Vec2, end: Vec2): Rect[] {
    return blocks.filter((block) => {
      const { x, y, width, height } = grown(block, LINE_MARGIN);
      if (start.y < y && end.y < y) return false;
      if (start.y > y + height && end.y > y + height) return false;
      if (start.x < x && end.x < x) return false;
      if (start.x > x + width && end.x > x + width) return false;
      return crossesEdges({ x, y, width, height }, start, end);
    });
  }

  /** The corner to go to next: the nearest corner of the blocks in `list`, or of blocks in front of it. */
  function nextCorner(start: Vec2, list: readonly Rect[], sense: Sense): Vec2 {
    searches++;
    let best: Vec2 = { x: 0, y: 0 };
    let shortest = Number.POSITIVE_INFINITY;
    for (const block of list) {
      let corner = cornerOf(block, start, radius, sense);
      if (searches < MAX_SEARCHES) {
        const hiding = onTheLine(start, corner).filter((other) => other !== block);
        if (hiding.length > 0) corner = nextCorner(start, hiding, sense);
      }
      const length = distance(start, corner);
      if (length >= shortest) continue;
      shortest = length;
      best = corner;
    }
    return best;
  }

  function wholeWay(sense: Sense, name: string): { first: Vec2; length: number } {
    const points: Vec2[] = [];
    let at = from;
    let length = 0;
    searches = 0;
    for (let before = first; before.length > 0; before = inTheWay(at)) {
      const next = nextCorner(at, before, sense);
      length += distance(at, next);
      if (points.some(({ x, y }) => x === next.x && y === next.y)) break;
      points.push(next);
      at = next;
      if (points.length <= MAX_POINTS) continue;
      KVTools.error(`${name}:error`);
      break;
    }
    return { first: points[0] ?? target, length };
  }

  const first = inTheWay(from);
  if (first.length === 0) return subtract(target, from);
  if (first.length > MAX_BLOCKS) {
    const clockwise = nextCorner(from, first, 'clockwise');
    searches = 0;
    const counter = nextCorner(from, first, 'counter');
    return subtract(distance(clockwise, target) < distance(counter, target) ? clockwise : counter, from);
  }
  const clockwise = wholeWay('clockwise', 'way0');
  const counter = wholeWay('counter', 'way1');
  if (clockwise.length > counter.length && counter.length > 0) return subtract(counter.first, from);
  return subtract(clockwise.length > 0 ? clockwise.first : target, from);
}

/** The corner at which to pass a block, seen from (`px`, `py`), with room for the body's radius less 5. */
function cornerOf({ x, y, width, height }: Rect, { x: px, y: py }: Vec2, radius: number, sense: Sense): Vec2 {
  const room = radius - 5;
  const left = x - room;
  const right = x + width + room;
  const bottom = y - room;
  const top = y + height + room;
  const centreX = x + width / 2;
  const centreY = y + height / 2;
  const corners = [
    { x: left, y: bottom },
    { x: left, y: top },
    { x: right, y: top },
    { x: right, y: bottom },
  ] as const;
  const pick = (clockwise: 0 | 1 | 2 | 3, counter: 0 | 1 | 2 | 3) =>
    corners[sense === 'clockwise' ? clockwise : counter];
  // the point is to one side of the block, or up to 2 units further in
  if (px > right - 2 && py > bottom && py < top) return pick(3, 2);
  if (px < left + 2 && py > bottom && py < top) return pick(1, 0);
  if (py > top - 2 && px > left && px < right) return pick(2, 1);
  if (py < bottom + 2 && px > left && px < right) return pick(0, 3);
  // the point is off a corner, or inside
  if (px <= centreX && py <= centreY) return pick(1, 3);
  if (px <= centreX && py >= centreY) return pick(2, 0);
  if (px >= centreX && py >= centreY) return pick(3, 1);
  if (px >= centreX && py <= centreY) return pick(0, 2);
  KVTools.error('没有方向');
  return corners[0];
}

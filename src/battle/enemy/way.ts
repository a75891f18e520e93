/** Finds a path for an enemy around the blocks of a stage. */
import { KVTools } from '../../common/KVTools';
import type { Rect, Vec2 } from '../../engine';
import { distance, subtract } from '../motion/headings';

/** When a path has needed this many corner searches, blocks in front of a corner are ignored, to end the search. */
const MAX_SEARCHES = 10;
/** A path with more corners is cut off, and an error is logged. */
const MAX_CORNERS = 20;
/** If more blocks than this are in the way, only the next corner is searched in each direction, not a whole path. */
const MAX_BLOCKS = 22;
/** A quick test rules out blocks that are not in the way. In this test, target and enemy are squares. Half the side of
 *  these squares: for the target in map units, for the enemy as a fraction of its radius. */
const TARGET_HALF_SIDE = 14;
const ENEMY_HALF_SIDE_PER_RADIUS = 0.75;
/** A block counts as being on the straight line to a corner if it is within about this many map units of the line. */
const FREE_LINE_MARGIN = 10;

type Rotation = 'clockwise' | 'counter';

/** A search for a path that passes all blocks in the same direction. `cornerSearches`: calls of `nextCorner` so far. */
interface PathSearch {
  readonly rotation: Rotation;
  cornerSearches: number;
}

const enlarged = ({ x, y, width, height }: Rect, by: number): Rect => ({
  x: x - by,
  y: y - by,
  width: width + 2 * by,
  height: height + 2 * by,
});

const contains = ({ x, y, width, height }: Rect, point: Vec2) =>
  point.x > x && point.x < x + width && point.y > y && point.y < y + height;

/** Whether the line from a to b crosses an edge of the rectangle. False for a line that is completely inside. */
function crossesEdges({ x, y, width, height }: Rect, a: Vec2, b: Vec2): boolean {
  const right = x + width;
  const top = y + height;

  const crossesUprightEdge = (edgeX: number) => {
    if (a.x === b.x) return false;
    const shareOfLine = (edgeX - a.x) / (b.x - a.x);
    const crossingY = a.y + shareOfLine * (b.y - a.y);
    return shareOfLine >= 0 && shareOfLine <= 1 && crossingY >= y && crossingY <= top;
  };
  const crossesLevelEdge = (edgeY: number) => {
    if (a.y === b.y) return false;
    const shareOfLine = (edgeY - a.y) / (b.y - a.y);
    const crossingX = a.x + shareOfLine * (b.x - a.x);
    return shareOfLine >= 0 && shareOfLine <= 1 && crossingX >= x && crossingX <= right;
  };
  return crossesUprightEdge(x) || crossesUprightEdge(right) || crossesLevelEdge(y) || crossesLevelEdge(top);
}

/** The direction in which an enemy must go to get around the blocks to `target`. Its length means nothing. */
export function directionAroundBlocks(enemyAt: Vec2, target: Vec2, radius: number, blocks: readonly Rect[]): Vec2 {
  const blocksBetween = blocksInTheWay(enemyAt);
  if (blocksBetween.length === 0) return subtract(target, enemyAt);

  /** The blocks around which an enemy must go to get from `start` to `target`. */
  function blocksInTheWay(start: Vec2): Rect[] {
    const enemyHalfSide = ENEMY_HALF_SIDE_PER_RADIUS * radius;
    return blocks.filter((block) => {
      const right = block.x + block.width;
      const top = block.y + block.height;

      // enemy and target are both below the block, or both above it, to its right or to its left
      if (start.y + enemyHalfSide <= block.y && target.y + TARGET_HALF_SIDE <= block.y) return false;
      if (start.y - enemyHalfSide >= top && target.y - TARGET_HALF_SIDE >= top) return false;
      if (start.x - enemyHalfSide >= right && target.x - TARGET_HALF_SIDE >= right) return false;
      if (start.x + enemyHalfSide <= block.x && target.x + TARGET_HALF_SIDE <= block.x) return false;

      // a target in a block, or so near that it is within the block's `rim`, must still be reachable
      if (contains(block, target)) return false;
      const rim = enlarged(block, radius / 2);
      const outline = contains(rim, target) ? block : rim;
      return crossesEdges(outline, start, target);
    });
  }

  function blocksOnLine(start: Vec2, end: Vec2): Rect[] {
    return blocks.filter((block) => {
      const { x, y, width, height } = enlarged(block, FREE_LINE_MARGIN);
      if (start.y < y && end.y < y) return false;
      if (start.y > y + height && end.y > y + height) return false;
      if (start.x < x && end.x < x) return false;
      if (start.x > x + width && end.x > x + width) return false;
      return crossesEdges({ x, y, width, height }, start, end);
    });
  }

  /** For each of `blocksToPass`, finds the corner at which to pass it. Returns the nearest of these corners. */
  function nextCorner(start: Vec2, blocksToPass: readonly Rect[], search: PathSearch): Vec2 {
    search.cornerSearches++;
    let best: Vec2 = { x: 0, y: 0 };
    let shortest = Number.POSITIVE_INFINITY;

    for (const block of blocksToPass) {
      let corner = cornerToPass(block, start, radius, search.rotation);
      if (search.cornerSearches < MAX_SEARCHES) {
        const blocksInFront = blocksOnLine(start, corner).filter((other) => other !== block);
        // these blocks must be passed first
        if (blocksInFront.length > 0) corner = nextCorner(start, blocksInFront, search);
      }

      const length = distance(start, corner);
      if (length >= shortest) continue;
      shortest = length;
      best = corner;
    }
    return best;
  }

  /** Goes from corner to corner, from the enemy towards the target, always the same way around the blocks. The enemy
   *  only needs the first corner, so a path that is cut off, or leads back to one of its corners, is good enough. */
  function findPath(rotation: Rotation): { firstCorner: Vec2; lengthToLastCorner: number } {
    const search: PathSearch = { rotation, cornerSearches: 0 };
    const corners: Vec2[] = [];
    let lengthToLastCorner = 0;
    let at = enemyAt;
    let blocksAhead = blocksBetween;

    while (blocksAhead.length > 0) {
      const next = nextCorner(at, blocksAhead, search);
      lengthToLastCorner += distance(at, next);
      const leadsBack = corners.some(({ x, y }) => x === next.x && y === next.y);
      if (leadsBack) break;

      corners.push(next);
      if (corners.length > MAX_CORNERS) {
        KVTools.error(`${rotation === 'clockwise' ? 'way0' : 'way1'}:error`);
        break;
      }
      at = next;
      blocksAhead = blocksInTheWay(at);
    }
    return { firstCorner: corners[0] ?? target, lengthToLastCorner };
  }

  if (blocksBetween.length > MAX_BLOCKS) {
    const clockwise = nextCorner(enemyAt, blocksBetween, { rotation: 'clockwise', cornerSearches: 0 });
    const counter = nextCorner(enemyAt, blocksBetween, { rotation: 'counter', cornerSearches: 0 });
    const nearer = distance(clockwise, target) < distance(counter, target) ? clockwise : counter;
    return subtract(nearer, enemyAt);
  }

  const clockwise = findPath('clockwise');
  const counter = findPath('counter');
  const isCounterShorter = clockwise.lengthToLastCorner > counter.lengthToLastCorner;
  if (isCounterShorter && counter.lengthToLastCorner > 0) return subtract(counter.firstCorner, enemyAt);
  return subtract(clockwise.lengthToLastCorner > 0 ? clockwise.firstCorner : target, enemyAt);
}

/** The next corner on the way around a block, for a body at (`px`, `py`). Clockwise, the corners come in this order:
 *  top left, top right, bottom right, bottom left. They are moved out to leave room for the body. */
function cornerToPass({ x, y, width, height }: Rect, { x: px, y: py }: Vec2, radius: number, rotation: Rotation): Vec2 {
  const room = radius - 5; // the body may overlap a corner a little
  const left = x - room;
  const right = x + width + room;
  const bottom = y - room;
  const top = y + height + room;
  const centreX = x + width / 2;
  const centreY = y + height / 2;
  const bottomLeft = { x: left, y: bottom };
  const topLeft = { x: left, y: top };
  const topRight = { x: right, y: top };
  const bottomRight = { x: right, y: bottom };
  const pick = (clockwise: Vec2, counter: Vec2) => (rotation === 'clockwise' ? clockwise : counter);

  // beside, above or below the rectangle of these corners, or up to `overlap` inside it: the next corner on that side
  const overlap = 2;
  const isWithinHeight = py > bottom && py < top;
  const isWithinWidth = px > left && px < right;
  if (isWithinHeight && px > right - overlap) return pick(bottomRight, topRight);
  if (isWithinHeight && px < left + overlap) return pick(topLeft, bottomLeft);
  if (isWithinWidth && py > top - overlap) return pick(topRight, topLeft);
  if (isWithinWidth && py < bottom + overlap) return pick(bottomLeft, bottomRight);

  // any other body skips the nearest corner, and goes to the next corner in the direction of `rotation`
  const isLeft = px <= centreX;
  const isRight = px >= centreX;
  const isLow = py <= centreY;
  const isHigh = py >= centreY;
  if (isLeft && isLow) return pick(topLeft, bottomRight);
  if (isLeft && isHigh) return pick(topRight, bottomLeft);
  if (isRight && isHigh) return pick(bottomRight, topLeft);
  if (isRight && isLow) return pick(bottomLeft, topRight);

  KVTools.error('没有方向');
  return bottomLeft;
}

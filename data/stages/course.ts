/** The ground of a stage: the path along which the view moves, the walls beside it, and the stone at its end. */
import { ROCK_IMAGE_SCALE } from '../../src/config/walls';
import type { StageMap } from './stage';

export type Heading = 'up' | 'right' | 'left' | 'down';
/** A straight part of the path: heading and length in map units. */
export type Leg = readonly [heading: Heading, length: number];

interface Point {
  x: number;
  y: number;
}
interface Box {
  left: number;
  right: number;
  bottom: number;
  top: number;
}

export const manhattanDistance = (a: Point, b: Point): number => Math.abs(a.x - b.x) + Math.abs(a.y - b.y);

/** Half the least width and height that a view can have, and half the greatest ones, in map units. */
export const halfViews = { least: { x: 360, y: 640 }, most: { x: 480, y: 854 } } as const;
const largestView = halfViews.most;
/** How far the ground goes on beyond the edges of the largest view, except on the side where the path starts. */
const groundMargin = { x: 120, y: 6 };
/** Usual distance from the path to the walls: `x` beside a vertical path, `y` beside a horizontal one. */
const wallDistance = { x: 305, y: 620 };
/** Distance from the position of a straight wall beside the path to its front, which stops the hero. */
const wallFront = 214;
/** At an inner corner, like that of a room, two walls overlap: each goes on this far beyond the corner. */
const wallOverlap = 380;
const postRadius = 240;
/** The four walls that make up a round post. The image shows the upper left quarter, and is mirrored for the others. */
export const roundPost = ({ x, y }: Point): object[] =>
  [1, -1].flatMap((sx) => [1, -1].map((sy) => ({ dr: 4, x: Math.round(x), y: Math.round(y), sx, sy })));
/** A round rock of any size. The image shows the left half, and is mirrored for the right one. */
export function rock({ x, y }: Point, radius: number): object {
  const imageRadius = Math.round(ROCK_IMAGE_SCALE * radius);
  const half = { y: 0, wt: imageRadius, ht: 2 * imageRadius };
  const cL = [1, -1].map((sx) => ({ ...half, x: (-sx * imageRadius) / 2, sx, sy: 1 }));
  return { dr: 5, x: Math.round(x), y: Math.round(y), wt: radius, cL };
}
/** Blocks at square corners: radius of the rounded tip, and offset (x and y) from the tip's middle to the block's. */
const cornerBlock = { radius: 50, off: 197 };
/** Shape of the corners that stand out into free space: a round post, or a block that is nearly square. */
export type Corner = 'round' | 'square';

export const headingVectors: Readonly<Record<Heading, Point>> = {
  up: { x: 0, y: 1 },
  right: { x: 1, y: 0 },
  left: { x: -1, y: 0 },
  down: { x: 0, y: -1 },
};
const isHorizontal = (heading: Heading) => heading === 'left' || heading === 'right';

/** The smallest box around all points, extended by `x` to the left and right, and by `y` upwards and downwards. */
const boxAround = (points: readonly Point[], { x, y }: Point): Box => ({
  left: Math.min(...points.map((point) => point.x)) - x,
  right: Math.max(...points.map((point) => point.x)) + x,
  bottom: Math.min(...points.map((point) => point.y)) - y,
  top: Math.max(...points.map((point) => point.y)) + y,
});

/** `dr` and rotation of a straight wall, by the side of the free space on which it stands. */
const wallSides = {
  above: { dr: 0, rt: 180 },
  below: { dr: 1, rt: 0 },
  left: { dr: 2, rt: 90 },
  right: { dr: 3, rt: 270 },
} as const;

/** The stone at the end of the path, and the two walls beside it. All three lie near the edge of the last view. */
function wallsAtEnd(heading: Heading, { x, y }: Point): object[] {
  const stone = { wt: 398, ht: 289, ty: 2 };
  const besideStone = { ax: 0, wt: 709, ht: 323, ty: 1 };
  const near = stone.wt / 2;
  const far = near + besideStone.wt;

  if (heading === 'up') {
    // the position of a wall beside the stone is the wall's right end
    const wall = { ...wallSides.above, y: y + 700 };
    return [
      { ...wall, ...besideStone, x: x - near },
      { ...wall, ...besideStone, x: x + far },
      { ...wall, ...stone, x },
    ];
  }

  // the position of a wall beside the stone is the wall's lower end (heading right) or upper end (heading left)
  const wall = heading === 'right' ? { ...wallSides.right, x: x + 400 } : { ...wallSides.left, x: x - 400 };
  const upOrDown = heading === 'right' ? 1 : -1;
  return [
    { ...wall, ...besideStone, y: y + upOrDown * near },
    { ...wall, ...besideStone, y: y - upOrDown * far },
    { ...wall, ...stone, y },
  ];
}

/** 1 is to the right or upwards, -1 to the left or downwards. */
type Side = 1 | -1;
/** A straight line on which the fronts of walls may lie. `along`: a position on this line. */
interface WallLine {
  /** Positions on this line where the free space beside it may begin or end, in ascending order. */
  positions: readonly number[];
  groundEnds: readonly [number, number];
  isOpen(along: number, side: Side): boolean;
  makeWall(openSide: Side, from: number, to: number): object;
  makeOuterCorner?(openSide: Side, along: number, end: Side): readonly object[];
  makeInnerCorner?(along: number): readonly object[];
}

/** Makes the walls around the free space, which consists of all `boxes`. The border of the ground needs no walls. */
function wallsAround(
  boxes: readonly Box[],
  ground: Box,
  { corners: corner = 'round', posts = false }: Shape,
): object[] {
  const cornerRadius = corner === 'round' ? postRadius : cornerBlock.radius;
  const straightWalls: object[] = [];
  const corners: object[] = [];

  const isFree = (x: number, y: number) =>
    boxes.some(({ left, right, bottom, top }) => x > left && x < right && y > bottom && y < top);

  /** Adds a wall wherever only one side of the line is free. At an inner corner, like those of a room, walls overlap.
   *  At a corner that sticks out into the free space, both walls end early, and a post or block fills the gap. */
  const addWalls = ({ positions, groundEnds, isOpen, makeWall, makeOuterCorner, makeInnerCorner }: WallLine) => {
    const openSideAfter = (index: number): Side | null => {
      const middle = (positions[index]! + positions[index + 1]!) / 2;
      const [over, under] = [isOpen(middle, 1), isOpen(middle, -1)];
      if (over === under) return null;
      return over ? 1 : -1;
    };

    const isGroundEnd = (end: Side, along: number) => along === groundEnds[end === -1 ? 0 : 1];
    const isInnerCorner = (openSide: Side, end: Side, along: number) => !isOpen(along + end, -openSide as Side);

    const endOfWall = (openSide: Side, end: Side, along: number): number => {
      if (isGroundEnd(end, along)) return along;
      return isInnerCorner(openSide, end, along) ? along + end * wallOverlap : along - end * cornerRadius;
    };
    // only the vertical wall of a corner adds the post or block there, or the corner would get two
    const addCorner = (openSide: Side, end: Side, along: number) => {
      if (isGroundEnd(end, along)) return;
      if (!isInnerCorner(openSide, end, along)) corners.push(...(makeOuterCorner?.(openSide, along, end) ?? []));
      else if (posts) corners.push(...(makeInnerCorner?.(along) ?? []));
    };

    for (let i = 0; i < positions.length - 1; i++) {
      const openSide = openSideAfter(i);
      if (openSide === null) continue;

      const start = positions[i]!;
      while (i < positions.length - 2 && openSideAfter(i + 1) === openSide) i++;
      const end = positions[i + 1]!;

      addCorner(openSide, -1, start);
      addCorner(openSide, 1, end);

      // near the border of the ground, a corner's post or block may leave no gap for a wall
      const [from, to] = [endOfWall(openSide, -1, start), endOfWall(openSide, 1, end)];
      if (from < to) straightWalls.push(makeWall(openSide, from, to));
    }
  };

  const sorted = (values: number[]) => [...new Set(values)].sort((a, b) => a - b);
  const xs = sorted(boxes.flatMap(({ left, right }) => [left, right]));
  const ys = sorted(boxes.flatMap(({ bottom, top }) => [bottom, top]));
  const wall = { ax: 0, ht: 500 };

  for (const x of xs) {
    if (x === ground.left || x === ground.right) continue;
    addWalls({
      positions: ys,
      groundEnds: [ground.bottom, ground.top],
      isOpen: (y, side) => isFree(x + side, y),
      makeWall: (openSide, from, to) =>
        openSide === 1
          ? { ...wallSides.left, ...wall, x: x - wallFront, y: to, wt: to - from }
          : { ...wallSides.right, ...wall, x: x + wallFront, y: from, wt: to - from },
      makeOuterCorner(openSide, y, end) {
        const middle = { x: x - openSide * cornerRadius, y: y - end * cornerRadius };
        if (corner === 'round') return roundPost(middle);

        const { off } = cornerBlock;
        return [{ dr: 6, x: middle.x - openSide * off, y: middle.y - end * off, sx: openSide, sy: -end }];
      },
      makeInnerCorner: (y) => roundPost({ x, y }),
    });
  }

  for (const y of ys) {
    if (y === ground.bottom || y === ground.top) continue;
    addWalls({
      positions: xs,
      groundEnds: [ground.left, ground.right],
      isOpen: (x, side) => isFree(x, y + side),
      makeWall: (openSide, from, to) =>
        openSide === 1
          ? { ...wallSides.below, ...wall, x: from, y: y - wallFront, wt: to - from }
          : { ...wallSides.above, ...wall, x: to, y: y + wallFront, wt: to - from },
    });
  }
  return [...straightWalls, ...corners];
}

export type Course = Pick<StageMap, 'bgW' | 'bgH' | 'vL' | 'wL' | 'eL' | 'aL'>;

/** A part of a straight path: its length, and how far to the right of the path the free space begins and ends (below 0:
 *  to the left). The last part goes on to the border of the ground. */
export type Stretch = readonly [length: number, from: number, to: number];
export interface Shape {
  corners?: Corner | undefined;
  /** Whether round posts stand in the inner corners, which are like the corners of a room. */
  posts?: boolean | undefined;
  /** Parts of a straight path, if its walls are not everywhere equally far from it. */
  stretches?: readonly Stretch[] | undefined;
  /** If set, the whole path lies in one hall; these are the distances from the path to the hall's walls. */
  hall?: Point | undefined;
}

/** Makes a map with ground, path and walls, but without blocks and enemies. */
export function makeCourse(legs: readonly Leg[], shape: Shape = {}): Course {
  const points: Point[] = [{ x: 0, y: 0 }];
  for (const [heading, length] of legs) {
    const { x, y } = points.at(-1)!;
    const direction = headingVectors[heading];
    points.push({ x: x + direction.x * length, y: y + direction.y * length });
  }
  const [firstHeading] = legs[0]!;
  const [lastHeading] = legs.at(-1)!;

  // the stage begins with the edge of the view on the first point, not with its middle there
  const halfView = isHorizontal(firstHeading) ? largestView.x : largestView.y;
  const direction = headingVectors[firstHeading];
  const firstMiddle = { x: direction.x * halfView, y: direction.y * halfView };
  const margin = { x: largestView.x + groundMargin.x, y: largestView.y + groundMargin.y };
  const edges = boxAround([firstMiddle, ...points.slice(1)], margin);

  // the ground has no `groundMargin` on the side where the path starts
  if (firstHeading === 'up') edges.bottom = Math.min(0, edges.bottom + groundMargin.y);
  if (firstHeading === 'right') edges.left = Math.min(0, edges.left + groundMargin.x);
  if (firstHeading === 'left') edges.right = Math.max(0, edges.right - groundMargin.x);

  // all positions so far count from the start of the path; on the map they count from the ground's lower left corner
  const ground = { left: 0, bottom: 0, right: edges.right - edges.left, top: edges.top - edges.bottom };
  const path = points.map(({ x, y }): Point => ({ x: x - edges.left, y: y - edges.bottom }));

  const walls = wallsAround(walkableBoxes(legs, path, ground, shape), ground, shape);
  return {
    bgW: ground.right,
    bgH: ground.top,
    vL: path,
    wL: [...walls, ...wallsAtEnd(lastHeading, path.at(-1)!)],
    eL: [],
    aL: [],
  };
}

const boxSides: Readonly<Record<Heading, { behind: keyof Box; ahead: keyof Box }>> = {
  up: { behind: 'bottom', ahead: 'top' },
  right: { behind: 'left', ahead: 'right' },
  left: { behind: 'right', ahead: 'left' },
  down: { behind: 'top', ahead: 'bottom' },
};

/** The free space along a path, as boxes. The first and the last box go on to the border of the ground. */
function walkableBoxes(legs: readonly Leg[], path: readonly Point[], ground: Box, { stretches, hall }: Shape): Box[] {
  const [firstHeading] = legs[0]!;
  const [lastHeading] = legs.at(-1)!;
  const { behind } = boxSides[firstHeading];
  const { ahead } = boxSides[lastHeading];

  if (hall) return [{ ...boxAround(path, hall), [behind]: ground[behind], [ahead]: ground[ahead] }];
  if (stretches) return boxesOfStretches(stretches, firstHeading, path[0]!, ground);

  return legs.map(([heading], i) => {
    const isFirst = i === 0;
    const isLast = i === legs.length - 1;
    const ends = [path[i]!, path[i + 1]!];
    const beside = isHorizontal(heading) ? { x: 0, y: wallDistance.y } : { x: wallDistance.x, y: 0 };
    // a horizontal part of the path includes the corners where it meets vertical ones
    const box = boxAround(ends, isHorizontal(heading) && !isFirst ? wallDistance : beside);

    if (isFirst) box[behind] = ground[behind];
    if (isFirst && !isLast && isHorizontal(heading))
      box[boxSides[heading].ahead] += headingVectors[heading].x * wallDistance.x;
    if (isLast) box[ahead] = ground[ahead];
    return box;
  });
}

function boxesOfStretches(stretches: readonly Stretch[], heading: Heading, start: Point, ground: Box): Box[] {
  const direction = headingVectors[heading];
  const { behind, ahead } = boxSides[heading];
  const pointAt = (along: number, right: number): Point => ({
    x: start.x + direction.x * along + direction.y * right,
    y: start.y + direction.y * along - direction.x * right,
  });

  let along = 0;
  return stretches.map(([length, from, to], i) => {
    const corners = [pointAt(along, from), pointAt(along + length, to)];
    along += length;

    const box = boxAround(corners, { x: 0, y: 0 });
    if (i === 0) box[behind] = ground[behind];
    if (i === stretches.length - 1) box[ahead] = ground[ahead];
    return {
      left: Math.max(box.left, ground.left),
      right: Math.min(box.right, ground.right),
      bottom: Math.max(box.bottom, ground.bottom),
      top: Math.min(box.top, ground.top),
    };
  });
}

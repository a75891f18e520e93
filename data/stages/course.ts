/** The ground of a stage: the path along which the view moves, the walls beside it, and the stone at its end. */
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

/** Half the width and height of the smallest view, and of the largest one, in map units. */
export const views = { least: { x: 360, y: 640 }, most: { x: 480, y: 854 } } as const;
const largestView = views.most;
/** How far the ground goes on beyond the edges of the largest view. */
const groundMargin = { x: 120, y: 6 };
/** Distance from the path to the walls: `x` beside a vertical path, `y` beside a horizontal one. */
const wallDistance = { x: 305, y: 620 };
/** Distance from a wall's position to its front, which stops hero and enemies. */
const wallFront = 214;
/** How far a wall goes on behind an inner corner: two walls must meet behind a part that stands out between them. */
const wallOverlap = 380;
/** Radius of a round post. */
const postRadius = 240;
/** The four walls that make up a round post. The image shows the upper left quarter, and is mirrored for the others. */
export const roundPost = ({ x, y }: Point): object[] =>
  [1, -1].flatMap((sx) => [1, -1].map((sy) => ({ dr: 4, x: Math.round(x), y: Math.round(y), sx, sy })));
/** A round rock of any size. The image shows the left half, and is mirrored for the right one. */
export function rock({ x, y }: Point, radius: number): object {
  const half = { y: 0, wt: radius, ht: 2 * radius };
  const cL = [1, -1].map((sx) => ({ ...half, x: (-sx * radius) / 2, sx, sy: 1 }));
  return { dr: 5, x: Math.round(x), y: Math.round(y), wt: radius, cL };
}
/** Blocks at square corners: radius of the rounded tip, and offset from its middle to the middle of the block. */
const cornerBlock = { radius: 50, off: 197 };
/** Shape of the outer corners: a round post, or a block that is nearly square. */
export type Corner = 'round' | 'square';

export const headingVectors: Readonly<Record<Heading, Point>> = {
  up: { x: 0, y: 1 },
  right: { x: 1, y: 0 },
  left: { x: -1, y: 0 },
  down: { x: 0, y: -1 },
};
const isHorizontal = (heading: Heading) => heading === 'left' || heading === 'right';

const boxAround = (points: readonly Point[], { x, y }: Point): Box => ({
  left: Math.min(...points.map((point) => point.x)) - x,
  right: Math.max(...points.map((point) => point.x)) + x,
  bottom: Math.min(...points.map((point) => point.y)) - y,
  top: Math.max(...points.map((point) => point.y)) + y,
});

/** The stone at the end of the path, between two walls that frame it. They lie at the edge of the last view. */
function endStone(heading: Heading, { x, y }: Point): object[] {
  const stone = { wt: 398, ht: 289, ty: 2 };
  const frame = { ax: 0, wt: 709, ht: 323, ty: 1 };
  if (heading === 'up') {
    const wall = { dr: 0, rt: 180, y: y + 700 };
    return [
      { ...wall, ...frame, x: x - 199 },
      { ...wall, ...frame, x: x + 908 },
      { ...wall, ...stone, x },
    ];
  }
  const wall = heading === 'right' ? { dr: 3, rt: 270, x: x + 400 } : { dr: 2, rt: 90, x: x - 400 };
  // walls on the right extend upwards from their position, walls on the left downwards
  const [near, far] = heading === 'right' ? [199, -908] : [-199, 908];
  return [
    { ...wall, ...frame, y: y + near },
    { ...wall, ...frame, y: y + far },
    { ...wall, ...stone, y },
  ];
}

/** The walls around the free space, which consists of all `boxes`. The border of the ground needs no walls. */
function wallsAround(boxes: readonly Box[], ground: Box, { corners: kind = 'round', posts = false }: Shape): object[] {
  const cornerRadius = kind === 'round' ? postRadius : cornerBlock.radius;
  const isFree = (x: number, y: number) =>
    boxes.some(({ left, right, bottom, top }) => x > left && x < right && y > bottom && y < top);
  const sorted = (values: number[]) => [...new Set(values)].sort((a, b) => a - b);
  const xs = sorted(boxes.flatMap(({ left, right }) => [left, right]));
  const ys = sorted(boxes.flatMap(({ bottom, top }) => [bottom, top]));
  const straight: object[] = [];
  const corners: object[] = [];

  /** Adds the walls along one straight line: they stand where only one side of the line is free, which
   *  `open(along, side)` tells. This is how a wall ends (dots are free space):
   *
   *      . . . . . | #            . . . . . . . .
   *      . . . . . | #            . . . . . . . .
   *      ----------+--            ------(o) . . .
   *      # # # # # | #            # # # # | . . .
   *
   *      inner corner: the        outer corner: the wall ends
   *      wall goes on behind      earlier, and a round post
   *      the other wall           fills the gap
   */
  const addWalls = (
    stops: readonly number[],
    ends: readonly [number, number],
    open: (along: number, side: 1 | -1) => boolean,
    makeWall: (side: 1 | -1, from: number, to: number) => object,
    makeOuterCorner?: (side: 1 | -1, at: number, end: 1 | -1) => readonly object[],
    makeInnerCorner?: (at: number) => readonly object[],
  ) => {
    const sideAt = (i: number) => {
      const middle = (stops[i]! + stops[i + 1]!) / 2;
      const [over, under] = [open(middle, 1), open(middle, -1)];
      return over === under ? 0 : over ? 1 : -1;
    };
    for (let i = 0; i < stops.length - 1; i++) {
      const side = sideAt(i);
      if (side === 0) continue;
      const start = i;
      while (i < stops.length - 2 && sideAt(i + 1) === side) i++;
      const [from, to] = [stops[start]!, stops[i + 1]!];
      const reaches = ([from, to] as const).map((end, k) => {
        const out = k === 0 ? -1 : 1;
        if (end === ends[k]) return end;
        if (!open(end + out, -side as 1 | -1)) {
          if (makeInnerCorner && posts) corners.push(...makeInnerCorner(end));
          return end + out * wallOverlap;
        }
        // two walls meet in each corner: only the vertical one adds the post, along which the hero can slide
        if (makeOuterCorner) corners.push(...makeOuterCorner(side, end, out));
        return end - out * cornerRadius;
      });
      straight.push(makeWall(side, reaches[0]!, reaches[1]!));
    }
  };

  const wall = { ax: 0, ht: 500 };
  for (const x of xs) {
    if (x === ground.left || x === ground.right) continue;
    addWalls(
      ys,
      [ground.bottom, ground.top],
      (y, side) => isFree(x + side, y),
      (side, from, to) =>
        side === 1
          ? { dr: 2, rt: 90, ...wall, x: x - wallFront, y: to, wt: to - from }
          : { dr: 3, rt: 270, ...wall, x: x + wallFront, y: from, wt: to - from },
      (side, y, end) => {
        const middle = { x: x - side * cornerRadius, y: y - end * cornerRadius };
        if (kind === 'round') return roundPost(middle);
        return [
          { dr: 6, x: middle.x - side * cornerBlock.off, y: middle.y - end * cornerBlock.off, sx: side, sy: -end },
        ];
      },
      (y) => roundPost({ x, y }),
    );
  }
  for (const y of ys) {
    if (y === ground.bottom || y === ground.top) continue;
    addWalls(
      xs,
      [ground.left, ground.right],
      (x, side) => isFree(x, y + side),
      (side, from, to) =>
        side === 1
          ? { dr: 1, rt: 0, ...wall, x: from, y: y - wallFront, wt: to - from }
          : { dr: 0, rt: 180, ...wall, x: to, y: y + wallFront, wt: to - from },
    );
  }
  return [...straight, ...corners];
}

export type Course = Pick<StageMap, 'bgW' | 'bgH' | 'vL' | 'wL' | 'eL' | 'aL'>;

/** A part of a straight path: its length, and how far to the right of the path the free space begins and ends
 *  (negative: to the left). The last part goes on to the end of the path. */
export type Stretch = readonly [length: number, from: number, to: number];
export interface Shape {
  corners?: Corner | undefined;
  /** Whether posts stand in the inner corners, too. */
  posts?: boolean | undefined;
  /** For a straight path that is wider in some parts than in others. */
  stretches?: readonly Stretch[] | undefined;
  /** If set, the whole path lies in one hall; these are the distances from the path to the hall's walls. */
  hall?: Point | undefined;
}

/** A map with ground, path and walls, but without blocks and enemies. */
export function makeCourse(legs: readonly Leg[], shape: Shape = {}): Course {
  const points: Point[] = [{ x: 0, y: 0 }];
  for (const [heading, length] of legs) {
    const { x, y } = points.at(-1)!;
    points.push({ x: x + headingVectors[heading].x * length, y: y + headingVectors[heading].y * length });
  }
  const [first, last] = [legs[0]![0], legs.at(-1)![0]];
  // at the start not the middle of the view lies on the first point, but its edge
  const half = isHorizontal(first) ? largestView.x : largestView.y;
  const begin = { x: headingVectors[first].x * half, y: headingVectors[first].y * half };
  const all = boxAround([begin, ...points.slice(1)], {
    x: largestView.x + groundMargin.x,
    y: largestView.y + groundMargin.y,
  });
  // the view never shows what is behind the start
  if (first === 'up') all.bottom = Math.min(0, all.bottom + groundMargin.y);
  if (first === 'right') all.left = Math.min(0, all.left + groundMargin.x);
  if (first === 'left') all.right = Math.max(0, all.right - groundMargin.x);
  const move = ({ x, y }: Point): Point => ({ x: x - all.left, y: y - all.bottom });
  const ground = { left: 0, bottom: 0, right: all.right - all.left, top: all.top - all.bottom };

  const way = points.map(move);
  return {
    bgW: ground.right,
    bgH: ground.top,
    vL: way,
    wL: [...wallsAround(free(legs, way, ground, shape), ground, shape), ...endStone(last, way.at(-1)!)],
    eL: [],
    aL: [],
  };
}

/** The free space along a path, as boxes. The first and the last box go on to the border of the ground. */
function free(legs: readonly Leg[], way: readonly Point[], ground: Box, { stretches, hall }: Shape): Box[] {
  const sides = { up: ['bottom', 'top'], right: ['left', 'right'], left: ['right', 'left'], down: ['top', 'bottom'] };
  const [first, last] = [legs[0]![0], legs.at(-1)![0]];
  const [back] = sides[first] as [keyof Box, keyof Box];
  const [, ahead] = sides[last] as [keyof Box, keyof Box];
  if (hall) return [{ ...boxAround(way, hall), [back]: ground[back], [ahead]: ground[ahead] }];
  if (stretches) {
    let gone = 0;
    return stretches.map(([length, from, to], i) => {
      const [start, end] = [gone, gone + length];
      gone = end;
      const [{ x, y }, step] = [way[0]!, headingVectors[first]];
      const corners = [
        [start, from],
        [end, to],
      ] as const;
      const places = corners.map(([along, across]) => ({
        x: x + step.x * along + step.y * across,
        y: y + step.y * along - step.x * across,
      }));
      const box = boxAround(places, { x: 0, y: 0 });
      if (i === 0) box[back] = ground[back];
      if (i === stretches.length - 1) box[ahead] = ground[ahead];
      return {
        left: Math.max(box.left, ground.left),
        right: Math.min(box.right, ground.right),
        bottom: Math.max(box.bottom, ground.bottom),
        top: Math.min(box.top, ground.top),
      };
    });
  }
  return legs.map(([heading], i) => {
    const ends = [way[i]!, way[i + 1]!];
    const box = boxAround(
      ends,
      isHorizontal(heading) ? (i === 0 ? { x: 0, y: wallDistance.y } : wallDistance) : { x: wallDistance.x, y: 0 },
    );
    if (i === 0) box[back] = ground[back];
    if (i === 0 && isHorizontal(heading) && legs.length > 1)
      box[sides[heading][1] as keyof Box] += headingVectors[heading].x * wallDistance.x;
    if (i === legs.length - 1) box[ahead] = ground[ahead];
    return box;
  });
}

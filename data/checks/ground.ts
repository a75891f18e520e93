/** Checks whether the hero can walk through a map, and whether it could get caught while the view moves. */

import { blocks } from '../../src/config/blocks';
import type { MapData, MapWallData } from '../../src/config/mapRecords';
import { straightWalls, wallForms } from '../../src/config/walls';
import type { Vec2 } from '../../src/engine';
import { halfViews, manhattanDistance } from '../stages/course';
import type { Fault } from './index';

/** Kinds of walls in `MapWallData`: `END_STONE` is a value of `ty`, the other three are values of `dr`. */
export const END_STONE = 2;
export const LAST_STRAIGHT_WALL = 3;
const ROUND_POST = 4;
export const ROUND_ROCK = 5;

const halfView = halfViews.most;
/** Half the width of the passage that must stay free from start to end. */
const HALF_PASSAGE = 80;
const HERO_RADIUS = 10;
/** Least distance between the walls on both sides of the path. */
const LEAST_WIDTH = 400;
const CELL_SIZE = 20;
/** How far the hero may get round the end of a wall, in map units behind the wall's front. */
const MOST_DEPTH_AT_CORNER = 30;

interface Box {
  left: number;
  right: number;
  bottom: number;
  top: number;
}
interface Obstacle {
  box: Box;
  /** Distance from the obstacle's edge to a point; 0 if the point is inside the obstacle. */
  distanceTo(x: number, y: number): number;
  /** Only for straight walls: how far a point lies behind the wall's front. */
  depthOf?(x: number, y: number): number;
  /** True for blocks and round rocks: `checkWidth` doesn't count them as walls. */
  standsAlone?: true;
}

const pointBox = ({ x, y }: Vec2): Box => ({ left: x, right: x, bottom: y, top: y });

const boxObstacle = (box: Box): Obstacle => ({
  box,
  distanceTo: (x, y) => Math.hypot(Math.max(box.left - x, x - box.right, 0), Math.max(box.bottom - y, y - box.top, 0)),
});
const roundObstacle = (x: number, y: number, radius: number): Obstacle => ({
  box: { left: x - radius, right: x + radius, bottom: y - radius, top: y + radius },
  distanceTo: (pointX, pointY) => Math.max(0, Math.hypot(pointX - x, pointY - y) - radius),
});

/** `side`: where the wall is, seen from the free space (0: above, 1: below, 2: left, 3: right). */
function straightWall({ dr: side, x, y, wt: length, ax: anchor, ty: kind }: MapWallData): Obstacle {
  const { width, height, up } = wallForms[straightWalls[kind]!].box;
  const toFront = height / 2 + up;
  const toBack = height - toFront;
  const isEndStone = kind === END_STONE;
  const toStart = isEndStone ? width / 2 : anchor * length;
  const toEnd = isEndStone ? width / 2 : (1 - anchor) * length;

  const box = [
    { left: x - toEnd, right: x + toStart, bottom: y - toFront, top: y + toBack },
    { left: x - toStart, right: x + toEnd, bottom: y - toBack, top: y + toFront },
    { left: x - toBack, right: x + toFront, bottom: y - toEnd, top: y + toStart },
    { left: x - toFront, right: x + toBack, bottom: y - toStart, top: y + toEnd },
  ][side]!;
  const depthOf = [
    (_x: number, pointY: number) => pointY - box.bottom,
    (_x: number, pointY: number) => box.top - pointY,
    (pointX: number) => box.right - pointX,
    (pointX: number) => pointX - box.left,
  ][side]!;
  return { ...boxObstacle(box), depthOf };
}

function obstaclesOn({ wL, bL }: MapData): Obstacle[] {
  const walls = wL.map((wall): Obstacle => {
    if (wall.dr <= LAST_STRAIGHT_WALL) return straightWall(wall);
    if (wall.dr === ROUND_POST) return roundObstacle(wall.x, wall.y, wallForms.Wall1.circle);
    if (wall.dr === ROUND_ROCK) return { ...roundObstacle(wall.x, wall.y, wall.wt), standsAlone: true };

    // the last kind is a corner block: only its tip has a collider, which stops the hero like a circle
    const { at: tip, box } = wallForms.Wall2;
    return roundObstacle(wall.x + tip[0] * wall.sx, wall.y + tip[1] * wall.sy, box.width / 2);
  });

  const blocksOnMap = bL.map(({ id, x, y }): Obstacle => {
    const { width, height, ...offset } = blocks[id]!;
    const middle = { x: x + offset.x, y: y + offset.y };
    const box = {
      left: middle.x - width / 2,
      right: middle.x + width / 2,
      bottom: middle.y - height / 2,
      top: middle.y + height / 2,
    };
    return { ...boxObstacle(box), standsAlone: true };
  });
  return [...walls, ...blocksOnMap];
}

interface ViewMiddle {
  at: Vec2;
  direction: Vec2;
}
/** Yields the middle of the view every `step` units along the path, with the direction in which the view moves. */
function* viewMiddles({ vL }: MapData, step: number): Generator<ViewMiddle> {
  let along = vL[0]!.x === vL[1]!.x ? halfView.y : halfView.x;
  for (const [i, to] of vL.entries()) {
    const from = vL[i - 1];
    if (!from) continue;
    const length = manhattanDistance(from, to);
    const direction = { x: (to.x - from.x) / length, y: (to.y - from.y) / length };
    for (; along <= length; along += step)
      yield { at: { x: from.x + direction.x * along, y: from.y + direction.y * along }, direction };
    along -= length;
  }
}

/** A map that is divided into square cells. Cells are numbered row by row, from the lower left corner. */
export class Ground {
  private readonly columns: number;
  private readonly rows: number;
  /** For each cell the distance from its middle to the nearest obstacle; exact up to `HALF_PASSAGE`. */
  private readonly clearance: Float32Array;
  private readonly obstacles: Obstacle[];

  constructor(private readonly map: MapData) {
    this.obstacles = obstaclesOn(map);
    this.columns = Math.ceil(map.bgW / CELL_SIZE);
    this.rows = Math.ceil(map.bgH / CELL_SIZE);
    this.clearance = new Float32Array(this.columns * this.rows).fill(HALF_PASSAGE + CELL_SIZE);
    for (const obstacle of this.obstacles)
      this.findCell(obstacle.box, HALF_PASSAGE, (cell, x, y) => {
        this.clearance[cell] = Math.min(this.clearance[cell]!, obstacle.distanceTo(x, y));
        return false; // so that all cells are visited
      });
  }

  /** Returns the first cell in the box, or up to `margin` around it, for which `isWanted` returns true; or else -1. */
  private findCell(box: Box, margin: number, isWanted: (cell: number, x: number, y: number) => boolean): number {
    const toCells = (position: number, count: number) => Math.max(0, Math.min(count, Math.round(position / CELL_SIZE)));
    const left = toCells(box.left - margin, this.columns);
    const right = toCells(box.right + margin, this.columns);
    const bottom = toCells(box.bottom - margin, this.rows);
    const top = toCells(box.top + margin, this.rows);

    for (let row = bottom; row < top; row++)
      for (let column = left; column < right; column++) {
        const cell = row * this.columns + column;
        if (isWanted(cell, (column + 0.5) * CELL_SIZE, (row + 0.5) * CELL_SIZE)) return cell;
      }
    return -1;
  }

  private positionOf(cell: number): string {
    const x = ((cell % this.columns) + 0.5) * CELL_SIZE;
    const y = (Math.floor(cell / this.columns) + 0.5) * CELL_SIZE;
    return `${x}, ${y}`;
  }

  /** Returns an array with a 1 for each cell that a body of this radius can reach from a point without leaving the
   *  window. `reusedMarks`: an old array that may be overwritten. */
  private markReachableCells(
    from: Vec2,
    radius: number,
    window: Box,
    reusedMarks = new Uint8Array(this.clearance.length),
  ) {
    reusedMarks.fill(0);
    const left = Math.max(0, Math.ceil(window.left / CELL_SIZE));
    const bottom = Math.max(0, Math.ceil(window.bottom / CELL_SIZE));
    const right = Math.min(this.columns, Math.floor(window.right / CELL_SIZE));
    const top = Math.min(this.rows, Math.floor(window.top / CELL_SIZE));

    const cellsToExpand: number[] = [];
    const visit = (column: number, row: number) => {
      const cell = row * this.columns + column;
      const isInWindow = column >= left && column < right && row >= bottom && row < top;
      if (!isInWindow || reusedMarks[cell] || this.clearance[cell]! < radius) return;
      reusedMarks[cell] = 1;
      cellsToExpand.push(cell);
    };

    // if the point itself is blocked, start from the nearest free cells beside, above or below it
    const column = Math.floor(from.x / CELL_SIZE);
    const row = Math.floor(from.y / CELL_SIZE);
    for (let distance = 0; cellsToExpand.length === 0 && distance < 20; distance++) {
      visit(column + distance, row);
      visit(column - distance, row);
      visit(column, row + distance);
      visit(column, row - distance);
    }

    for (let cell = cellsToExpand.pop(); cell !== undefined; cell = cellsToExpand.pop()) {
      const x = cell % this.columns;
      const y = (cell - x) / this.columns;
      visit(x + 1, y);
      visit(x - 1, y);
      visit(x, y + 1);
      visit(x, y - 1);
    }
    return reusedMarks;
  }

  canStandNear(point: Vec2, reach: number): boolean {
    const isFreeAndInReach = (cell: number, x: number, y: number) =>
      this.clearance[cell]! >= HERO_RADIUS && Math.hypot(x - point.x, y - point.y) <= reach;
    return this.findCell(pointBox(point), reach, isFreeAndInReach) >= 0;
  }

  *findFaults(): Generator<Fault> {
    const middles = [...viewMiddles(this.map, 90)];
    yield* this.checkPassage(middles[0]!.at, middles.at(-1)!.at);
    yield* this.checkWidth(middles);

    const visited = new Uint8Array(this.clearance.length);
    yield* this.checkTraps(middles, visited);
    yield* this.checkWallEnds(visited);
  }

  private *checkPassage(start: Vec2, end: Vec2): Generator<Fault> {
    const wholeMap = { left: 0, right: this.map.bgW, bottom: 0, top: this.map.bgH };
    const reachable = this.markReachableCells(start, HALF_PASSAGE, wholeMap);
    const cellAtEnd = this.findCell(pointBox(end), HALF_PASSAGE + 150, (cell) => reachable[cell] === 1);
    if (cellAtEnd < 0) yield `there must be a free passage from start to end, ${2 * HALF_PASSAGE} wide`;
  }

  private *checkWidth(middles: readonly ViewMiddle[]): Generator<Fault> {
    const walls = this.obstacles.filter(({ standsAlone }) => !standsAlone);
    for (const { at, direction } of middles) {
      const distanceToWall = (side: 1 | -1) => {
        let distance = 0;
        for (let toNearestWall = 1; toNearestWall >= 1 && distance < halfView.y; distance += toNearestWall) {
          const x = at.x + side * distance * direction.y;
          const y = at.y + side * distance * direction.x;
          toNearestWall = Math.min(...walls.map((wall) => wall.distanceTo(x, y)));
        }
        return distance;
      };

      const width = Math.round(distanceToWall(1) + distanceToWall(-1));
      if (width >= LEAST_WIDTH) continue;
      yield `only ${width} between the walls at ${at.x}, ${at.y}; there must be ${LEAST_WIDTH}`;
      return;
    }
  }

  /** Finds a cell in view that was reachable a moment ago, but is cut off now. Marks reachable cells in `visited`. */
  private *checkTraps(middles: readonly ViewMiddle[], visited: Uint8Array): Generator<Fault> {
    let before: Uint8Array<ArrayBuffer> | undefined;
    let unused: Uint8Array<ArrayBuffer> | undefined;
    for (const { at } of middles) {
      const window = {
        left: at.x - halfView.x,
        right: at.x + halfView.x,
        bottom: at.y - halfView.y,
        top: at.y + halfView.y,
      };
      const now = this.markReachableCells(at, HERO_RADIUS, window, unused);
      const trap = this.findCell(window, -CELL_SIZE, (cell) => {
        if (now[cell]) visited[cell] = 1;
        return before?.[cell] === 1 && !now[cell];
      });
      if (trap >= 0) {
        yield `the hero could get caught at ${this.positionOf(trap)}; fill that space, or make it wider`;
        return;
      }
      unused = before;
      before = now;
    }
  }

  private *checkWallEnds(visited: Uint8Array): Generator<Fault> {
    const touchDistance = HERO_RADIUS + CELL_SIZE;
    for (const { box, distanceTo, depthOf } of this.obstacles) {
      if (!depthOf) continue;
      const isReachableBehindWall = (cell: number, x: number, y: number) =>
        visited[cell] === 1 && distanceTo(x, y) < touchDistance && depthOf(x, y) > MOST_DEPTH_AT_CORNER;
      const cell = this.findCell(box, touchDistance, isReachableBehindWall);
      if (cell >= 0) yield `the hero can get round the end of a wall at ${this.positionOf(cell)}; make the wall longer`;
    }
  }
}

export function viewLeavesGround(map: MapData): boolean {
  return [...viewMiddles(map, 40)].some(
    ({ at: { x, y } }) => x < halfView.x || y < halfView.y || x > map.bgW - halfView.x || y > map.bgH - halfView.y,
  );
}

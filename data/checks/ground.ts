/** Finds out where the hero can stand on a map while the view moves along its path. */

import { blocks } from '../../src/config/blocks';
import type { MapData, MapWallData } from '../../src/config/mapRecords';
import { straightWalls, wallForms } from '../../src/config/walls';
import type { Vec2 } from '../../src/engine';
import { views } from '../stages/course';
import type { Fault } from './index';

const view = views.most;
/** Half the width of the passage that must stay free from start to end, and radius of the hero's body. */
const passage = 80;
const body = 10;
/** Least distance between the walls on both sides of the path. */
const between = 400;
/** Side of a cell, in map units. */
const cell = 20;
/** At a corner the hero may touch a wall up to this far behind its front. */
const corner = 30;

interface Box {
  left: number;
  right: number;
  bottom: number;
  top: number;
}
interface Solid {
  box: Box;
  /** Distance from its edge to a point; 0 if the point is inside. */
  distance(x: number, y: number): number;
  /** Only for straight walls: how far a point lies behind the wall's front. */
  behind?(x: number, y: number): number;
  /** Set for blocks and round rocks, which are no walls. */
  block?: true;
}

const boxSolid = (box: Box, { left, right, bottom, top } = box): Solid => ({
  box,
  distance: (x, y) => Math.hypot(Math.max(left - x, x - right, 0), Math.max(bottom - y, y - top, 0)),
});
const roundSolid = (x: number, y: number, radius: number): Solid => ({
  box: { left: x - radius, right: x + radius, bottom: y - radius, top: y + radius },
  distance: (px, py) => Math.max(0, Math.hypot(px - x, py - y) - radius),
});

/** A straight wall: `dr` says on which side of the free space it stands. */
function wallSolid({ dr, x, y, wt, ax, ty }: MapWallData): Solid {
  const { width, height, up } = wallForms[straightWalls[ty]!].box;
  const inset = height / 2 + up;
  const isEnd = ty === 2;
  const [before, after] = isEnd ? [width / 2, width / 2] : [ax * wt, (1 - ax) * wt];
  const box = [
    { left: x - after, right: x + before, bottom: y - inset, top: y - inset + height },
    { left: x - before, right: x + after, bottom: y + inset - height, top: y + inset },
    { left: x + inset - height, right: x + inset, bottom: y - after, top: y + before },
    { left: x - inset, right: x - inset + height, bottom: y - before, top: y + after },
  ][dr]!;
  const behind = [
    (_x: number, py: number) => py - box.bottom,
    (_x: number, py: number) => box.top - py,
    (px: number) => box.right - px,
    (px: number) => px - box.left,
  ][dr]!;
  return { ...boxSolid(box), behind };
}

function solids({ wL, bL }: MapData): Solid[] {
  const walls = wL.map((wall) => {
    if (wall.dr <= 3) return wallSolid(wall);
    if (wall.dr === 4) return roundSolid(wall.x, wall.y, wallForms.Wall1.circle);
    if (wall.dr === 5) return { ...roundSolid(wall.x, wall.y, wall.wt), block: true as const };
    const { at, box } = wallForms.Wall2;
    return roundSolid(wall.x + at[0] * wall.sx, wall.y + at[1] * wall.sy, box.width / 2);
  });
  const standing = bL.map(({ id, x, y }): Solid => {
    const { width, height, ...off } = blocks[id]!;
    const [cx, cy] = [x + off.x, y + off.y];
    const box = { left: cx - width / 2, right: cx + width / 2, bottom: cy - height / 2, top: cy + height / 2 };
    return { ...boxSolid(box), block: true };
  });
  return [...walls, ...standing];
}

/** Yields the middle of the view every `step` units along the path, with the direction in which the view moves. */
function* middles({ vL }: MapData, step: number): Generator<{ at: Vec2; ahead: Vec2 }> {
  let skip = vL[0]!.x === vL[1]!.x ? view.y : view.x;
  for (const [i, to] of vL.entries()) {
    const from = vL[i - 1];
    if (!from) continue;
    const length = Math.abs(to.x - from.x) + Math.abs(to.y - from.y);
    const ahead = { x: (to.x - from.x) / length, y: (to.y - from.y) / length };
    for (; skip <= length; skip += step)
      yield { at: { x: from.x + ahead.x * skip, y: from.y + ahead.y * skip }, ahead };
    skip -= length;
  }
}

/** A map, divided into cells. For each cell, `room` is the distance to the nearest wall or block. */
export class Ground {
  private readonly columns: number;
  private readonly rows: number;
  private readonly room: Float32Array;
  private readonly all: Solid[];

  constructor(private readonly map: MapData) {
    this.all = solids(map);
    this.columns = Math.ceil(map.bgW / cell);
    this.rows = Math.ceil(map.bgH / cell);
    this.room = new Float32Array(this.columns * this.rows).fill(passage + cell);
    for (const solid of this.all)
      this.find(solid.box, passage, (i, x, y) => {
        this.room[i] = Math.min(this.room[i]!, solid.distance(x, y));
        return false;
      });
  }

  /** Returns the first cell in a box, widened by `beside`, for which `asked` returns true; -1 if there is none. */
  private find(box: Box, beside: number, asked: (i: number, x: number, y: number) => boolean): number {
    const at = (value: number, count: number) => Math.max(0, Math.min(count, Math.round(value / cell)));
    const [left, right] = [at(box.left - beside, this.columns), at(box.right + beside, this.columns)];
    const [bottom, top] = [at(box.bottom - beside, this.rows), at(box.top + beside, this.rows)];
    for (let row = bottom; row < top; row++)
      for (let column = left; column < right; column++) {
        const i = row * this.columns + column;
        if (asked(i, (column + 0.5) * cell, (row + 0.5) * cell)) return i;
      }
    return -1;
  }

  private place(i: number): Vec2 {
    return { x: ((i % this.columns) + 0.5) * cell, y: (Math.floor(i / this.columns) + 0.5) * cell };
  }

  /** Marks all cells that a body of radius `clearance` can reach from a point without leaving the window. `seen` is an
   *  old result that may be overwritten. */
  private reached(from: Vec2, clearance: number, window: Box, seen = new Uint8Array(this.room.length)) {
    seen.fill(0);
    const low = { x: Math.max(0, Math.ceil(window.left / cell)), y: Math.max(0, Math.ceil(window.bottom / cell)) };
    const high = {
      x: Math.min(this.columns, Math.floor(window.right / cell)),
      y: Math.min(this.rows, Math.floor(window.top / cell)),
    };
    const next: number[] = [];
    const visit = (x: number, y: number) => {
      const i = y * this.columns + x;
      if (x < low.x || x >= high.x || y < low.y || y >= high.y || seen[i] || this.room[i]! < clearance) return;
      seen[i] = 1;
      next.push(i);
    };
    // if the point itself is blocked, start from the nearest free cells
    for (let off = 0; next.length === 0 && off < 20; off++)
      for (const [x, y] of [
        [off, 0],
        [-off, 0],
        [0, off],
        [0, -off],
      ] as const)
        visit(Math.floor(from.x / cell) + x, Math.floor(from.y / cell) + y);
    for (let i = next.pop(); i !== undefined; i = next.pop()) {
      const x = i % this.columns;
      const y = (i - x) / this.columns;
      visit(x + 1, y);
      visit(x - 1, y);
      visit(x, y + 1);
      visit(x, y - 1);
    }
    return seen;
  }

  /** Whether the hero can stand at most `reach` away from a point. */
  near({ x, y }: Vec2, reach: number): boolean {
    const open = (i: number, px: number, py: number) => this.room[i]! >= body && Math.hypot(px - x, py - y) <= reach;
    return this.find({ left: x, right: x, bottom: y, top: y }, reach, open) >= 0;
  }

  *faults(): Generator<Fault> {
    const { map } = this;
    const whole = { left: 0, right: map.bgW, bottom: 0, top: map.bgH };
    const places = [...middles(map, 90)];
    const [first, last] = [places[0]!.at, places.at(-1)!.at];

    const open = this.reached(first, passage, whole);
    const arrived = this.find(
      { left: last.x, right: last.x, bottom: last.y, top: last.y },
      passage + 150,
      (i) => open[i] === 1,
    );
    if (arrived < 0) yield 'no way 160 wide from start to end';

    const walls = this.all.filter(({ block }) => !block);
    for (const { at, ahead } of places) {
      const side = (sign: 1 | -1) => {
        let off = 0;
        for (let free = 1; free >= 1 && off < view.y; off += free) {
          const [x, y] = [at.x + sign * off * ahead.y, at.y + sign * off * ahead.x];
          free = Math.min(...walls.map((solid) => solid.distance(x, y)));
        }
        return off;
      };
      const width = Math.round(side(1) + side(-1));
      if (width < between) {
        yield `only ${width} between the walls at ${at.x}, ${at.y}`;
        break;
      }
    }

    // A cell that is still in view, and that the hero could reach a moment ago but can't now, is a trap.
    let before: Uint8Array<ArrayBuffer> | undefined;
    let spare: Uint8Array<ArrayBuffer> | undefined;
    const stood = new Uint8Array(this.room.length);
    for (const { at } of places) {
      const window = { left: at.x - view.x, right: at.x + view.x, bottom: at.y - view.y, top: at.y + view.y };
      const now = this.reached(at, body, window, spare);
      const lost = this.find(window, -cell, (i) => {
        if (now[i]) stood[i] = 1;
        return before?.[i] === 1 && !now[i];
      });
      if (lost >= 0) {
        yield `a pocket at ${Object.values(this.place(lost)).join()}`;
        break;
      }
      spare = before;
      before = now;
    }

    for (const solid of this.all) {
      const { behind } = solid;
      if (!behind) continue;
      const near = body + cell;
      const touched = this.find(
        solid.box,
        near,
        (i, x, y) => stood[i] === 1 && solid.distance(x, y) < near && behind(x, y) > corner,
      );
      if (touched >= 0) yield `the end of a wall at ${Object.values(this.place(touched)).join()}`;
    }
  }
}

/** Whether the largest view shows anything beyond the ground on its path. */
export function uncovered(map: MapData): boolean {
  return [...middles(map, 40)].some(
    ({ at: { x, y } }) => x < view.x || y < view.y || x > map.bgW - view.x || y > map.bgH - view.y,
  );
}

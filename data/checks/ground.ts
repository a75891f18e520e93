/** Where a hero can stand on a map, found by walking it with the moving view. */
import type { MapData, MapWallData } from '../../src/config/mapRecords';
import type { Vec2 } from '../../src/engine';
import { blockSizes } from '../stages/ways';
import type { Fault } from './index';

/** Half the widest and highest view. */
export const view = { x: 480, y: 854 };
/** Half the width of the way that must stay open, and the hero's body. */
const passage = 80;
const body = 10;
/** Least room between side walls. */
const between = 400;
/** Side of a cell, in map units. */
const cell = 20;
/** A wall may be touched so far behind its face, round a corner. */
const corner = 30;

interface Box {
  left: number;
  right: number;
  bottom: number;
  top: number;
}
interface Solid {
  /** Shortest way to a point, 0 inside. */
  distance(x: number, y: number): number;
  /** How far a point lies behind the face of a straight wall. */
  behind?(x: number, y: number): number;
  block?: true;
}

const boxSolid = ({ left, right, bottom, top }: Box): Solid => ({
  distance: (x, y) => Math.hypot(Math.max(left - x, x - right, 0), Math.max(bottom - y, y - top, 0)),
});
const roundSolid = (x: number, y: number, radius: number): Solid => ({
  distance: (px, py) => Math.max(0, Math.hypot(px - x, py - y) - radius),
});

/** The box of a straight wall by the side on which it stands; it is 500 thick and begins a little behind its skin. */
function wallSolid({ dr, x, y, wt, ax, ty }: MapWallData): Solid {
  const inset = ty === 0 ? 214 : 120;
  const length = ty === 2 ? 400 : wt;
  const [before, after] = ty === 2 ? [200, 200] : [ax * length, (1 - ax) * length];
  const box = [
    { left: x - after, right: x + before, bottom: y - inset, top: y - inset + 500 },
    { left: x - before, right: x + after, bottom: y + inset - 500, top: y + inset },
    { left: x + inset - 500, right: x + inset, bottom: y - after, top: y + before },
    { left: x - inset, right: x - inset + 500, bottom: y - before, top: y + after },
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
    if (wall.dr === 4) return roundSolid(wall.x, wall.y, 240);
    if (wall.dr === 5) return roundSolid(wall.x, wall.y, wall.wt);
    return roundSolid(wall.x + 197 * wall.sx, wall.y - 197 * wall.sy, 50);
  });
  const blocks = bL.map(({ id, x, y }): Solid => {
    const { width, height, off } = blockSizes(id);
    const [cx, cy] = [x + off.x, y + off.y];
    const box = { left: cx - width / 2, right: cx + width / 2, bottom: cy - height / 2, top: cy + height / 2 };
    return { ...boxSolid(box), block: true };
  });
  return [...walls, ...blocks];
}

/** The middles of the view from its first to its last place. */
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

/** The cells of a map, each with its distance to what stands there. */
export class Ground {
  private readonly columns: number;
  private readonly rows: number;
  private readonly room: Float32Array;
  private readonly all: Solid[];

  constructor(private readonly map: MapData) {
    this.all = solids(map);
    this.columns = Math.ceil(map.bgW / cell);
    this.rows = Math.ceil(map.bgH / cell);
    this.room = Float32Array.from({ length: this.columns * this.rows }, (_cell, i) => {
      const { x, y } = this.place(i);
      return this.all.reduce((least, solid) => Math.min(least, solid.distance(x, y)), Number.POSITIVE_INFINITY);
    });
  }

  private place(i: number): Vec2 {
    return { x: ((i % this.columns) + 0.5) * cell, y: (Math.floor(i / this.columns) + 0.5) * cell };
  }

  /** All cells with so much room that can be reached from around a point without leaving the window. */
  private reached(from: Vec2, clearance: number, window: Box): Uint8Array {
    const seen = new Uint8Array(this.room.length);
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
    // The way itself may lead through a block.
    for (let off = 0; next.length === 0 && off < 20; off++)
      for (const [x, y] of [
        [off, 0],
        [-off, 0],
        [0, off],
        [0, -off],
      ] as const)
        visit(Math.floor(from.x / cell) + x, Math.floor(from.y / cell) + y);
    for (let i = next.pop(); i !== undefined; i = next.pop()) {
      const [x, y] = [i % this.columns, Math.floor(i / this.columns)];
      visit(x + 1, y);
      visit(x - 1, y);
      visit(x, y + 1);
      visit(x, y - 1);
    }
    return seen;
  }

  /** Whether someone can stand within so many map units of a point. */
  near({ x, y }: Vec2, reach: number): boolean {
    for (let row = Math.max(0, Math.floor((y - reach) / cell)); row < this.rows && row * cell <= y + reach; row++)
      for (let column = Math.max(0, Math.floor((x - reach) / cell)); column < this.columns; column++) {
        const i = row * this.columns + column;
        const at = this.place(i);
        if (at.x > x + reach) break;
        if (this.room[i]! >= body && Math.hypot(at.x - x, at.y - y) <= reach) return true;
      }
    return false;
  }

  *faults(): Generator<Fault> {
    const { map } = this;
    const whole = { left: 0, right: map.bgW, bottom: 0, top: map.bgH };
    const places = [...middles(map, 60)];
    const [first, last] = [places[0]!.at, places.at(-1)!.at];

    const open = this.reached(first, passage, whole);
    const end = this.reached(last, passage, whole);
    if (!open.some((seen, i) => seen && end[i])) yield 'no way 160 wide from start to end';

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

    // The view takes the hero along: wherever it could stand a moment ago, it must still be able to get away from.
    let before: Uint8Array | null = null;
    const stood = new Uint8Array(this.room.length);
    for (const { at } of places) {
      const window = { left: at.x - view.x, right: at.x + view.x, bottom: at.y - view.y, top: at.y + view.y };
      const now = this.reached(at, body, window);
      const lost = before?.findIndex((seen, i) => {
        if (!seen || now[i]) return false;
        const { x, y } = this.place(i);
        return x > window.left + cell && x < window.right - cell && y > window.bottom + cell && y < window.top - cell;
      });
      if (lost !== undefined && lost >= 0) {
        yield `a pocket at ${Object.values(this.place(lost)).join()}`;
        break;
      }
      now.forEach((seen, i) => {
        if (seen) stood[i] = 1;
      });
      before = now;
    }

    for (const solid of this.all) {
      const { behind } = solid;
      if (!behind) continue;
      const touched = stood.findIndex((seen, i) => {
        if (!seen) return false;
        const { x, y } = this.place(i);
        return solid.distance(x, y) < body + cell / 2 && behind(x, y) > corner;
      });
      if (touched >= 0) yield `the end of a wall at ${Object.values(this.place(touched)).join()}`;
    }
  }
}

/** What the widest view shows on its way, beyond the ground. */
export function uncovered(map: MapData): boolean {
  return [...middles(map, 40)].some(
    ({ at: { x, y } }) => x < view.x || y < view.y || x > map.bgW - view.x || y > map.bgH - view.y,
  );
}

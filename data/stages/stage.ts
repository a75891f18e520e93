/** What one stage brings: rows of its own for each table, and its map. */
import type { Cells } from '../rows';

interface Point {
  x: number;
  y: number;
}

/** A stage map as its file holds it, in map units; `src/config/mapRecords.ts` reads it. */
export interface StageMap {
  bgW: number;
  bgH: number;
  vL: Point[];
  wL: object[];
  bL?: (Point & { id: number })[];
  iL?: object[];
  eL: never[];
  cL: (Point & { id: number; oId: number; wt: number; ht: number })[];
  pL: (Point & { id: number; dir: number[]; oId: number[] })[];
  aL: never[];
  boss?: Point & { oId: number };
  bP?: { dir: number[]; oId: number[] };
}

export interface Stage {
  /** Cells of the level row that differ from the rules. */
  level?: Cells;
  monsters: Cells[];
  skills?: Cells[];
  /** Waves that keep coming while the map scrolls, and those that come while it stands. */
  waves: Cells[];
  pauses: Cells[];
  map: StageMap;
}

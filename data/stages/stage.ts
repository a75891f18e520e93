/** The data of one stage: its rows for each table, and its map. */
import type { Cells } from '../rows';

interface Point {
  x: number;
  y: number;
}

/** Content of a map file, in map units; `src/config/mapRecords.ts` explains the fields. */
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
  /** Cells of the stage's row in the level table that replace the calculated ones. */
  level?: Cells;
  monsters: Cells[];
  skills?: Cells[];
  /** Rows of the streams, which come while the view moves. */
  waves: Cells[];
  /** Rows of the waves that come while the view stands still. */
  pauses: Cells[];
  map: StageMap;
}

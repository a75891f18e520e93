/** The data of one stage: rows of several tables, and its map. */
import type { Cells } from '../rows';

interface Point {
  x: number;
  y: number;
}

/** Content of a map file, as `src/config/mapRecords.ts` reads it. Positions and sizes are in map units. */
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
  /** Cells of the stage's row in the level table that replace the usual ones. */
  level?: Cells;
  monsters: Cells[];
  skills?: Cells[];
  /** Rows of the streams, whose enemies come also while the view moves. */
  waves: Cells[];
  /** Rows of the waves that come at a stop or during a boss fight. */
  pauses: Cells[];
  map: StageMap;
}

/** Shared by all benchmarks: the rows of the printed table, and medians. */

export interface Row {
  what: string;
  /** Median in `unit`. */
  ours: number;
  unit: string;
  /** The best alternative, measured in the same run. */
  other?: { name: string; value: number };
  /** The goal for this figure, as text. */
  aim?: string;
}

/** The ordinary stage and the gold stage with the most work per tick. */
export const busiest = { ordinary: 104, gold: 385 };

export const middle = (values: readonly number[]): number =>
  [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]!;

/** How many times each function runs before it is the next one's turn. */
const TURN = 50;

/** Median time of each function in ms. The functions run in turns, so that a busy machine slows all of them alike.
 *  `prepare` runs before each call, and is not measured. */
export function compare(ways: readonly (() => void)[], turns: number, prepare: () => void = () => {}): number[] {
  const times: number[][] = ways.map(() => []);
  for (let turn = -Math.ceil(turns / 4); turn < turns; turn++)
    for (const [i, way] of ways.entries())
      for (let n = 0; n < TURN; n++) {
        prepare();
        const start = performance.now();
        way();
        const time = performance.now() - start;
        if (turn >= 0) times[i]!.push(time); // turns before 0 only warm up the compiler
      }
  return times.map(middle);
}

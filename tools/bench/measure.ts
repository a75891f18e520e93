/** Shared by the benchmarks: the rows of the printed table, two busy stages, and medians. */

export interface Row {
  what: string;
  /** The measured value, in `unit`. */
  ours: number;
  unit: string;
  /** A figure to compare `ours` with, measured in the same run. */
  other?: { name: string; value: number };
  aim?: string;
}

/** An ordinary stage and a gold stage in which a tick is much work. */
export const busiestStages = { ordinary: 318, gold: 385 };

export const median = (values: readonly number[]): number =>
  [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]!;

/** How many times each function runs before it is the next one's turn. */
const CALLS_PER_TURN = 50;

/** Median time of each function in ms. The functions run in turns, so that a busy machine slows all of them alike.
 *  `prepare` runs before each call, and is not measured. */
export function medianTimes(functions: readonly (() => void)[], turns: number, prepare = () => {}): number[] {
  const times: number[][] = functions.map(() => []);
  for (let turn = -Math.ceil(turns / 4); turn < turns; turn++)
    for (const [i, run] of functions.entries())
      for (let n = 0; n < CALLS_PER_TURN; n++) {
        prepare();
        const start = performance.now();
        run();
        const time = performance.now() - start;
        if (turn >= 0) times[i]!.push(time); // turns before 0 warm up the compiler
      }
  return times.map(median);
}

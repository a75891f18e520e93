/** What the bench files share: the rows of the table, and medians. */

export interface Row {
  what: string;
  /** Median in `unit`. */
  ours: number;
  unit: string;
  /** The best alternative, measured in the same run. */
  other?: { name: string; value: number };
  /** What the figure should stay under. */
  aim?: string;
}

/** The stages with most to do, by their kind. */
export const busiest = { ordinary: 104, gold: 385 };

export const middle = (values: readonly number[]): number =>
  [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]!;

/** How often one way runs before the next has its turn. */
const TURN = 50;

/** Medians in ms of several ways to do the same, taken in turns so that a busy machine slows all of them alike.
 *  `prepare` runs untimed before each time. */
export function compare(ways: readonly (() => void)[], turns: number, prepare: () => void = () => {}): number[] {
  const times: number[][] = ways.map(() => []);
  for (let turn = -Math.ceil(turns / 4); turn < turns; turn++)
    for (const [i, way] of ways.entries())
      for (let n = 0; n < TURN; n++) {
        prepare();
        const start = performance.now();
        way();
        const time = performance.now() - start;
        if (turn >= 0) times[i]!.push(time); // what comes before is for the compiler
      }
  return times.map(middle);
}

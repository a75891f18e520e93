/** Values that change over time by keyframes, for skeletons and clips. */
import { EPSILON } from '../time/timers';

/** Seconds that an animation lasts if its data are missing, so that code that waits for its end goes on. */
export const MISSING_DATA_SECONDS = 1;

/** How a value gets from one key to the next: along a cubic curve like CSS's `cubic-bezier(x1, y1, x2, y2)`, or by a
 *  "step" when the next key is reached. Without a curve it changes evenly. */
export type Curve = 'step' | [x1: number, y1: number, x2: number, y2: number];

/** A keyframe at the time `at`. Keys are sorted by time; before the first one, its value already holds. */
export interface Key {
  at: number;
  curve?: Curve;
}

/** A number that changes over time. */
export interface Channel<Target> {
  /** What the number belongs to: a field of a node, or an index in the pose of a skeleton. */
  readonly target: Target;
  readonly times: readonly number[];
  readonly values: readonly number[];
  /** For each key, the curve to the next one, as points at even intervals; empty: a straight line; null: a step. */
  readonly curves: readonly (readonly number[] | null)[];
}

export function channel<Target, K extends Key>(
  target: Target,
  keys: readonly K[],
  value: (key: K) => number,
): Channel<Target> {
  return {
    target,
    times: keys.map((key) => key.at),
    values: keys.map(value),
    curves: keys.map((key) => (key.curve === 'step' ? null : key.curve ? sampleCurve(key.curve) : [])),
  };
}

/** Number of straight pieces that make up a stored curve: so many that it looks smooth. */
const CURVE_PIECES = 32;

/** Number of steps in which a cubic curve is followed to compute its stored points. */
const CURVE_STEPS = 64;

/** The curve's values at even intervals: computed once, as files have thousands of curves. */
function sampleCurve([x1, y1, x2, y2]: readonly [number, number, number, number]): number[] {
  const along = (t: number, p: number, q: number) => t * (3 * p + t * (3 * (q - 2 * p) + t * (1 + 3 * (p - q))));
  const shares = [0];
  let [x, y] = [0, 0];
  for (let step = 1; step <= CURVE_STEPS; step++) {
    const [nextX, nextY] = [along(step / CURVE_STEPS, x1, x2), along(step / CURVE_STEPS, y1, y2)];
    for (; shares.length < CURVE_PIECES && shares.length / CURVE_PIECES <= nextX; )
      shares.push(y + ((nextY - y) * (shares.length / CURVE_PIECES - x)) / (nextX - x));
    [x, y] = [nextX, nextY];
  }
  shares.push(1);
  return shares;
}

export function valueAt({ times, values, curves }: Channel<unknown>, time: number): number {
  let k = times.length - 1;
  while (k > 0 && times[k]! > time + EPSILON) k--;
  const value = values[k]!;
  const curve = curves[k]!;
  if (curve === null || k === times.length - 1 || time <= times[k]!) return value;
  let share = (time - times[k]!) / (times[k + 1]! - times[k]!);
  if (curve.length > 0) {
    const place = share * CURVE_PIECES;
    const i = Math.min(CURVE_PIECES - 1, Math.floor(place));
    share = curve[i]! + (curve[i + 1]! - curve[i]!) * (place - i);
  }
  return value + (values[k + 1]! - value) * share;
}

/** The last key at or before `time`; null before the first key. */
export function lastKeyAt<K extends { at: number }>(keys: readonly K[], time: number): K | null {
  let k = keys.length - 1;
  while (k >= 0 && keys[k]!.at > time + EPSILON) k--;
  return keys[k] ?? null;
}

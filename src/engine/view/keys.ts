/** Values that change over time by keys, as skeletons and clips have them. */
import { EPSILON } from '../time/timers';

/** Seconds after which whoever waits for the end of a skeleton's animation or a clip gets it when the data are missing. */
export const BLIND_SECONDS = 1;

/** From one key to the next: the value's share over the time's share as a cubic curve x1, y1, x2, y2 (x within 0 to 1),
 *  as in CSS; "step" keeps the value until the next key; straight when left out. */
export type Curve = 'step' | [x1: number, y1: number, x2: number, y2: number];

/** `at` rises from key to key. Before the first key its value holds. */
export interface Key {
  at: number;
  curve?: Curve;
}

/** One number over time. */
export interface Channel<Target> {
  /** What it is the value of. */
  readonly target: Target;
  readonly times: readonly number[];
  readonly values: readonly number[];
  /** Shares at evenly spaced times from each key to the next; empty: straight; null: the value stays. */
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
    curves: keys.map((key) => (key.curve === 'step' ? null : key.curve ? sharesOf(key.curve) : [])),
  };
}

/** How finely a curve is kept: straight lines between so many points are no longer seen. */
const POINTS = 32;

/** Places along a curve from which its points are taken, straight in between. */
const STEPS = 64;

/** The curve's height at evenly spaced times from 0 to 1. Files have thousands of curves: they are walked once. */
function sharesOf([x1, y1, x2, y2]: readonly [number, number, number, number]): number[] {
  const along = (t: number, p: number, q: number) => t * (3 * p + t * (3 * (q - 2 * p) + t * (1 + 3 * (p - q))));
  const shares = [0];
  let [x, y] = [0, 0];
  for (let step = 1; step <= STEPS; step++) {
    const [nextX, nextY] = [along(step / STEPS, x1, x2), along(step / STEPS, y1, y2)];
    for (; shares.length < POINTS && shares.length / POINTS <= nextX; )
      shares.push(y + ((nextY - y) * (shares.length / POINTS - x)) / (nextX - x));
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
    const place = share * POINTS;
    const i = Math.min(POINTS - 1, Math.floor(place));
    share = curve[i]! + (curve[i + 1]! - curve[i]!) * (place - i);
  }
  return value + (values[k + 1]! - value) * share;
}

/** The last key that the time has reached. */
export function lastAt<K extends { at: number }>(keys: readonly K[], time: number): K | null {
  let k = keys.length - 1;
  while (k >= 0 && keys[k]!.at > time + EPSILON) k--;
  return keys[k] ?? null;
}

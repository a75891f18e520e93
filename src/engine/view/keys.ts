/** Values that change over time by keyframes, for skeletons and clips. */
import { EPSILON } from '../time/timers';

/** Seconds that an animation lasts if it starts without its data, so that code that waits for its end goes on. */
export const MISSING_DATA_SECONDS = 1;

/** How a value gets from one key to the next: along a cubic curve like CSS's `cubic-bezier(x1, y1, x2, y2)`. Without a
 *  curve it changes evenly. */
export type Curve = [x1: number, y1: number, x2: number, y2: number];

/** A keyframe at the time `at`. Keys are sorted by time; before the first key, its value applies, too. */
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
  /** For each key, the curve to the next one, as points at even intervals; empty: a straight line. */
  readonly curves: readonly (readonly number[])[];
}

export function makeChannel<Target, K extends Key>(
  target: Target,
  keys: readonly K[],
  value: (key: K) => number,
): Channel<Target> {
  return {
    target,
    times: keys.map((key) => key.at),
    values: keys.map(value),
    curves: keys.map(({ curve }) => (curve ? sampleCurve(curve) : [])),
  };
}

/** Number of straight pieces that make up a stored curve: so many that it looks smooth. */
const CURVE_PIECES = 32;

/** Number of steps in which a cubic curve is followed to compute its stored points. */
const CURVE_STEPS = 64;

/** Returns the curve's y at even intervals of x, from 0 to 1. */
function sampleCurve([x1, y1, x2, y2]: Curve): number[] {
  /** A coordinate of the cubic curve from 0 to 1 with the control points `p` and `q`; `t` goes from 0 to 1. */
  const bezier = (t: number, p: number, q: number) => t * (3 * p + t * (3 * (q - 2 * p) + t * (1 + 3 * (p - q))));
  const points = [0]; // `points[i]` is the y at x = i / CURVE_PIECES
  let [x, y] = [0, 0];

  for (let step = 1; step <= CURVE_STEPS; step++) {
    const nextX = bezier(step / CURVE_STEPS, x1, x2);
    const nextY = bezier(step / CURVE_STEPS, y1, y2);

    // Adds the next points as far as nextX, on a straight line from (x, y) to (nextX, nextY).
    while (points.length < CURVE_PIECES && points.length / CURVE_PIECES <= nextX) {
      const pointX = points.length / CURVE_PIECES;
      points.push(y + ((nextY - y) * (pointX - x)) / (nextX - x));
    }
    [x, y] = [nextX, nextY];
  }
  points.push(1);
  return points;
}

/** The channel's value at `time`: on the curve between two keys; before the first and after the last, that key's. */
export function valueAt({ times, values, curves }: Channel<unknown>, time: number): number {
  let index = times.length - 1;
  while (index > 0 && times[index]! > time + EPSILON) index--;
  const value = values[index]!;

  const isLast = index === times.length - 1;
  if (isLast || time <= times[index]!) return value;

  let share = (time - times[index]!) / (times[index + 1]! - times[index]!);
  const curve = curves[index]!;
  const isStraight = curve.length === 0;
  if (!isStraight) {
    const position = share * CURVE_PIECES;
    const piece = Math.min(CURVE_PIECES - 1, Math.floor(position));
    share = curve[piece]! + (curve[piece + 1]! - curve[piece]!) * (position - piece);
  }
  return value + (values[index + 1]! - value) * share;
}

/** The last key at or before `time`; null if there is none. */
export function lastKeyAt<K extends { at: number }>(keys: readonly K[], time: number): K | null {
  let index = keys.length - 1;
  while (index >= 0 && keys[index]!.at > time + EPSILON) index--;
  return keys[index] ?? null;
}

/** Reduces a movement from many samples to a few keyframes. */
import type { Curve } from '../../src/engine/view/keys';

export interface Sample {
  /** Seconds. */
  at: number;
  values: readonly number[];
}
/** The curve describes the change until the next key; without a curve, the values change evenly. */
export interface Key extends Sample {
  curve?: Curve;
}

/** Finds keys that miss no sample by more than `tolerance`, or 1.5 % of the movement's range if that is more. */
export function keysFrom(samples: readonly Sample[], tolerance: number): Key[] {
  const first = samples[0]!;
  const ranges = first.values.map((_, i) => {
    const values = samples.map((sample) => sample.values[i]!);
    return Math.max(...values) - Math.min(...values);
  });
  const range = Math.max(...ranges);
  if (range <= tolerance / 2) return [first];
  const allowed = Math.max(tolerance, 0.015 * range);
  const keys: Key[] = [];
  let from = 0;
  while (from < samples.length - 1) {
    // Find the longest stretch that one curve fits. A stretch to the very next sample always fits.
    let to = samples.length - 1;
    let curve = fitCurve(samples.slice(from, to + 1), allowed);
    while (!curve) curve = fitCurve(samples.slice(from, --to + 1), allowed);
    keys.push(curve === 'straight' ? samples[from]! : { ...samples[from]!, curve: curve });
    from = to;
  }
  return [...keys, samples.at(-1)!];
}

/** Returns a line or cubic curve from the first sample to the last that all others lie near; null if none is found. */
function fitCurve(samples: readonly Sample[], allowed: number): 'straight' | Exclude<Curve, string> | null {
  const [a, b] = [samples[0]!, samples.at(-1)!];
  const between = samples.slice(1, -1).map(({ at, values }) => ({ time: (at - a.at) / (b.at - a.at), values }));
  const isClose = (share: (time: number) => number) =>
    between.every(({ time, values }) =>
      values.every(
        (value, i) => Math.abs(a.values[i]! + (b.values[i]! - a.values[i]!) * share(time) - value) <= allowed,
      ),
    );
  if (isClose((time) => time)) return 'straight';

  // Least squares give the two control points' heights, computed for the value that changes most.
  const changes = b.values.map((value, i) => Math.abs(value - a.values[i]!));
  const widest = changes.indexOf(Math.max(...changes));
  if (changes[widest]! <= allowed) return null;
  let [aa, ab, bb, ay, by] = [0, 0, 0, 0, 0];
  for (const { time, values } of between) {
    const [first, second] = [3 * (1 - time) ** 2 * time, 3 * (1 - time) * time ** 2];
    const rest = (values[widest]! - a.values[widest]!) / (b.values[widest]! - a.values[widest]!) - time ** 3;
    aa += first * first;
    ab += first * second;
    bb += second * second;
    ay += first * rest;
    by += second * rest;
  }
  const determinant = aa * bb - ab * ab;
  if (Math.abs(determinant) < 1e-9) return null;
  const rounded = (value: number) => Math.round(value * 100) / 100;
  const [y1, y2] = [rounded((ay * bb - by * ab) / determinant), rounded((by * aa - ay * ab) / determinant)];
  const curveAt = (time: number) => 3 * (1 - time) ** 2 * time * y1 + 3 * (1 - time) * time ** 2 * y2 + time ** 3;
  return isClose(curveAt) ? [0.333, y1, 0.667, y2] : null;
}

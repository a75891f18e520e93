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

/** Returns keys whose curves stay within `tolerance` of all samples, or 1.5 % of the movement's range if it is more. */
export function reduceToKeys(samples: readonly Sample[], tolerance: number): Key[] {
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
    while (!curve) {
      to--;
      curve = fitCurve(samples.slice(from, to + 1), allowed);
    }
    keys.push(curve === 'straight' ? samples[from]! : { ...samples[from]!, curve });
    from = to;
  }

  return [...keys, samples.at(-1)!];
}

/** Joins the first and last sample with a line or a cubic curve close to all others. Returns null if it finds none. */
function fitCurve(samples: readonly Sample[], allowed: number): 'straight' | Curve | null {
  const [start, end] = [samples[0]!, samples.at(-1)!];
  const between = samples
    .slice(1, -1)
    .map(({ at, values }) => ({ time: (at - start.at) / (end.at - start.at), values }));
  const isClose = (share: (time: number) => number) =>
    between.every(({ time, values }) =>
      values.every((value, i) => {
        const [from, to] = [start.values[i]!, end.values[i]!];
        return Math.abs(from + (to - from) * share(time) - value) <= allowed;
      }),
    );
  if (isClose((time) => time)) return 'straight';

  const changes = end.values.map((value, i) => Math.abs(value - start.values[i]!));
  const widest = changes.indexOf(Math.max(...changes));
  if (changes[widest]! <= allowed) return null;

  // Least squares give the heights y1 and y2 of the curve's control points, for the value that changes most.
  const [from, to] = [start.values[widest]!, end.values[widest]!];
  const weight1 = (time: number) => 3 * (1 - time) ** 2 * time;
  const weight2 = (time: number) => 3 * (1 - time) * time ** 2;
  let [aa, ab, bb, ay, by] = [0, 0, 0, 0, 0];
  for (const { time, values } of between) {
    const [a, b] = [weight1(time), weight2(time)];
    const y = (values[widest]! - from) / (to - from) - time ** 3;
    aa += a * a;
    ab += a * b;
    bb += b * b;
    ay += a * y;
    by += b * y;
  }

  const determinant = aa * bb - ab * ab;
  if (Math.abs(determinant) < 1e-9) return null;

  const rounded = (value: number) => Math.round(value * 100) / 100;
  const y1 = rounded((ay * bb - by * ab) / determinant);
  const y2 = rounded((by * aa - ay * ab) / determinant);
  const curveAt = (time: number) => weight1(time) * y1 + weight2(time) * y2 + time ** 3;

  return isClose(curveAt) ? [0.333, y1, 0.667, y2] : null;
}

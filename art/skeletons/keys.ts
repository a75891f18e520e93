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

/** Finds keys that miss no sample by more than `least`, or 1.5 % of the movement's range if that is more. */
export function keysFrom(samples: readonly Sample[], least: number): Key[] {
  const first = samples[0]!;
  const ranges = first.values.map((_, i) => {
    const values = samples.map((sample) => sample.values[i]!);
    return Math.max(...values) - Math.min(...values);
  });
  const range = Math.max(...ranges);
  if (range <= least / 2) return [first];
  const slack = Math.max(least, 0.015 * range);
  const keys: Key[] = [];
  let from = 0;
  while (from < samples.length - 1) {
    // Find the longest stretch that one curve fits. A stretch to the very next sample always fits.
    let to = samples.length - 1;
    let way = wayBetween(samples.slice(from, to + 1), slack);
    while (!way) way = wayBetween(samples.slice(from, --to + 1), slack);
    keys.push(way === 'straight' ? samples[from]! : { ...samples[from]!, curve: way });
    from = to;
  }
  return [...keys, samples.at(-1)!];
}

/** Returns a line or cubic curve from the first sample to the last that all others lie near; null if none is found. */
function wayBetween(samples: readonly Sample[], slack: number): 'straight' | Exclude<Curve, string> | null {
  const [a, b] = [samples[0]!, samples.at(-1)!];
  const between = samples.slice(1, -1).map(({ at, values }) => ({ time: (at - a.at) / (b.at - a.at), values }));
  const fits = (share: (time: number) => number) =>
    between.every(({ time, values }) =>
      values.every((value, i) => Math.abs(a.values[i]! + (b.values[i]! - a.values[i]!) * share(time) - value) <= slack),
    );
  if (fits((time) => time)) return 'straight';

  // Least squares give the two control points' heights, computed for the value that changes most.
  const widths = b.values.map((value, i) => Math.abs(value - a.values[i]!));
  const main = widths.indexOf(Math.max(...widths));
  if (widths[main]! <= slack) return null;
  let [aa, ab, bb, ay, by] = [0, 0, 0, 0, 0];
  for (const { time, values } of between) {
    const [first, second] = [3 * (1 - time) ** 2 * time, 3 * (1 - time) * time ** 2];
    const rest = (values[main]! - a.values[main]!) / (b.values[main]! - a.values[main]!) - time ** 3;
    aa += first * first;
    ab += first * second;
    bb += second * second;
    ay += first * rest;
    by += second * rest;
  }
  const area = aa * bb - ab * ab;
  if (Math.abs(area) < 1e-9) return null;
  const height = (value: number) => Math.round(value * 100) / 100;
  const [y1, y2] = [height((ay * bb - by * ab) / area), height((by * aa - ay * ab) / area)];
  const bent = (time: number) => 3 * (1 - time) ** 2 * time * y1 + 3 * (1 - time) * time ** 2 * y2 + time ** 3;
  return fits(bent) ? [0.333, y1, 0.667, y2] : null;
}

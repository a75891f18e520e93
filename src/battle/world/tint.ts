/** Plain enemies whose skin has no colour of its own are tinted by their blood: six colours, with gradual changes. */
import type { Color } from '../../engine';

type LinearFunction = readonly [slope: number, offset: number];
interface Step {
  /** The colour changes gradually from blood `start` to `blendEnd`, then stays the same until `end`. */
  start: number;
  blendEnd: number;
  end: number;
  /** Red, green and blue as functions of the blood, between `start` and `blendEnd`. */
  channels: readonly [LinearFunction, LinearFunction, LinearFunction];
}
export interface Tints {
  colors: readonly Color[];
  steps: readonly Step[];
}

/** Numbers between -0.1 and 0.1 are not rounded, because they would lose too much. */
const to3DecimalsUnlessSmall = (value: number) => (Math.abs(value) < 0.1 ? value : Math.round(value * 1000) / 1000);

/** `thresholds`: blood at which each step begins, and the last one ends. With too few of them, there is one colour.
 *  `blendShare`: part of a step, from 0 to 1, in which the colour changes. */
export function makeTints(thresholds: readonly number[], blendShare: number, colors: readonly Color[]): Tints {
  if (thresholds.length < colors.length) return { colors, steps: [] };

  const steps = colors.slice(1).map((endColor, i): Step => {
    const startColor = colors[i]!;
    const start = thresholds[i]!;
    const end = thresholds[i + 1]!;
    const blendEnd = start + (end - start) * blendShare;

    const functionFor = (channel: keyof Color): LinearFunction => {
      const slope = blendEnd > start ? (endColor[channel] - startColor[channel]) / (blendEnd - start) : 0;
      const offset = endColor[channel] - blendEnd * slope;
      // the channel's value is slope * blood + offset
      return [to3DecimalsUnlessSmall(slope), to3DecimalsUnlessSmall(offset)];
    };
    return { start, blendEnd, end, channels: [functionFor('r'), functionFor('g'), functionFor('b')] };
  });
  return { colors, steps };
}

export function tintOf({ colors, steps }: Tints, blood: number): Color {
  if (steps.length === 0 || blood <= steps[0]!.start) return colors[0]!;

  const found = steps.findIndex(({ end }) => blood <= end);
  const index = found < 0 ? steps.length - 1 : found;
  const { blendEnd, channels } = steps[index]!;
  if (blood > blendEnd) return colors[index + 1]!;

  const [r, g, b] = channels.map(([slope, offset]) => Math.min(Math.max(slope * blood + offset, 0), 255));
  return { r: r!, g: g!, b: b! };
}

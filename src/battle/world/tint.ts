/** The colour of a plain enemy depends on its blood. There are six colours, which change gradually into each other. */
import type { Color } from '../../engine';

type LinearFunction = readonly [slope: number, offset: number];
interface Step {
  /** The colour changes gradually while the blood is between `from` and `full`, then stays the same until `to`. */
  from: number;
  full: number;
  to: number;
  /** Red, green and blue as functions of the blood, between `from` and `full`. */
  channels: readonly [LinearFunction, LinearFunction, LinearFunction];
}
export interface Tints {
  colors: readonly Color[];
  steps: readonly Step[];
}

/** Rounds to three decimals. Small numbers are not rounded, because they would lose too much. */
const round = (value: number) => (Math.abs(value) < 0.1 ? value : Math.round(value * 1000) / 1000);

/** `thresholds`: blood at which each step begins. `share`: part of a step, from 0 to 1, in which the colour changes. */
export function makeTints(thresholds: readonly number[], share: number, colors: readonly Color[]): Tints {
  if (thresholds.length < colors.length) return { colors, steps: [] };

  const steps = colors.slice(1).map((newColor, i): Step => {
    const oldColor = colors[i]!;
    const from = thresholds[i]!;
    const to = thresholds[i + 1]!;
    const full = from + (to - from) * share;

    const changeOf = (channel: keyof Color): LinearFunction => {
      const slope = full > from ? (newColor[channel] - oldColor[channel]) / (full - from) : 0;
      return [round(slope), round(newColor[channel] - full * slope)];
    };
    return { from, full, to, channels: [changeOf('r'), changeOf('g'), changeOf('b')] };
  });
  return { colors, steps };
}

export function tintOf({ colors, steps }: Tints, blood: number): Color {
  if (steps.length === 0 || blood <= steps[0]!.from) return colors[0]!;

  const found = steps.findIndex(({ to }) => blood <= to);
  const index = found < 0 ? steps.length - 1 : found;
  const { full, channels } = steps[index]!;
  if (blood > full) return colors[index + 1]!;

  const [r, g, b] = channels.map(([slope, offset]) => Math.min(Math.max(slope * blood + offset, 0), 255));
  return { r: r!, g: g!, b: b! };
}

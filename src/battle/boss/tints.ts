/** Tints of a boss that is hit; they depend on `image` in its row. */
import type { Color } from '../../engine';

export interface Tints {
  /** Tint of the blood number on the part that is hit. */
  readonly attack: Color;
  /** Tint of the splashes. */
  readonly effect: Color;
}
const DEFAULT_TINT: Color = { r: 17, g: 69, b: 125 };

export const tintsOf = (looks: Readonly<Record<number, Tints>>, look: number): Tints =>
  looks[look] ?? { attack: DEFAULT_TINT, effect: DEFAULT_TINT };

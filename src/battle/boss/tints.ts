/** The colours of a boss, by the look that its row gives it. */
import type { Color } from '../../engine';

export interface Tints {
  /** Of a number that is hit. */
  readonly attack: Color;
  /** Of its splashes. */
  readonly effect: Color;
}
const OTHER: Color = { r: 17, g: 69, b: 125 };

export const tintsOf = (looks: Readonly<Record<number, Tints>>, look: number): Tints =>
  looks[look] ?? { attack: OTHER, effect: OTHER };

/** Tints for hits on some bosses, and for their death. They depend on `image` in the boss's row. */
import type { Color } from '../../engine';

export interface Tints {
  /** Tint in which blood numbers flash. */
  readonly attack: Color;
  /** Tint of the splashes. */
  readonly effect: Color;
}
const DEFAULT_TINT: Color = { r: 17, g: 69, b: 125 };

export const tintsOf = (tintsByImage: Readonly<Record<number, Tints>>, image: number): Tints =>
  tintsByImage[image] ?? { attack: DEFAULT_TINT, effect: DEFAULT_TINT };

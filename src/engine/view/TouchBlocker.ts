/** Keeps touches from what lies behind its node. */
import { TouchTaker } from '../input/TouchTaker';
import type { Node } from '../node/Node';

export class TouchBlocker extends TouchTaker {
  /** The button that its node covers and does the work of: a quick second tap may press that one. */
  standsFor: Node | null = null;
}

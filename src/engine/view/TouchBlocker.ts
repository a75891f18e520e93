/** Takes the touches on its node, so that nothing behind it can be tapped. */
import { TouchTaker } from '../input/TouchTaker';
import type { Node } from '../node/Node';

export class TouchBlocker extends TouchTaker {
  /** The button that this node covers and acts for. If a tap uncovers it, a quick second tap may press it. */
  coveredButton: Node | null = null;
}

/** Takes the touches on its node, so that nothing behind it can be tapped. */
import { TouchTaker } from '../input/TouchTaker';
import type { Node } from '../node/Node';

export class TouchBlocker extends TouchTaker {
  /** The button behind this node, if any. A quick second tap may press it after the first one has hidden this node. */
  coveredButton: Node | null = null;
}

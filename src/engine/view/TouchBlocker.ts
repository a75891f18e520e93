/** Takes the touches on its node, so that nothing behind it can be tapped. */
import { TouchTaker } from '../input/TouchTaker';
import type { Node } from '../node/Node';

export class TouchBlocker extends TouchTaker {
  /** A button behind this node that a quick second tap may press after the first one has hidden this node. */
  coveredButton: Node | null = null;
}

/** Records which nodes have changed since the last frame, so that the renderer needn't check all the others. */
import type { Node } from './Node';

export const Changed = {
  Transform: 1,
  /** Opacity or colour. */
  Color: 2,
  /** Size or anchor. */
  Size: 4,
  /** Number or order of the children. */
  Children: 8,
  /** The node became active or inactive, or none of its components waits for `start` any more. */
  Active: 16,
  /** What a component draws, such as its image, text or pose. */
  Content: 32,
  /** The node was destroyed, so the renderer must destroy its objects for this node, too. */
  Destroyed: 64,
} as const;

let changedNodes: Node[] = [];

export function markChanged(node: Node, bits: number): void {
  if (node.changes === 0) changedNodes.push(node);
  node.changes |= bits;
}

/** Calls `fn` once for each changed node with the bits of what has changed, and forgets these. Also sets `hasStarted`
 *  of changed nodes that are ready to be drawn. */
export function takeChanges(fn?: (node: Node, bits: number) => void): void {
  const nodes = changedNodes;
  changedNodes = [];
  for (const node of nodes) {
    const bits = node.changes;
    node.changes = 0;
    if (node.isActive && node.unstartedCount === 0) node.hasStarted = true;
    fn?.(node, bits);
  }
}

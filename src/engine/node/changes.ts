/** Which nodes look different since the last picture, so that drawing touches only those. */
import type { Node } from './Node';

export const Changed = {
  /** Position, turn, scale, skew. */
  Place: 1,
  /** Opacity or colour. */
  Shade: 2,
  /** Size or anchor. */
  Size: 4,
  /** Number or order of the children. */
  Children: 8,
  /** Became active or inactive, or its components have started. */
  Shown: 16,
  /** What a component draws: frame, text, pose. */
  Picture: 32,
  /** Destroyed: free what was made for it. */
  Gone: 64,
} as const;

let queue: Node[] = [];

export function mark(node: Node, bits: number): void {
  if (node.changes === 0) queue.push(node);
  node.changes |= bits;
}

/** Hands every changed node over once, with its bits, and forgets them. */
export function takeChanges(fn?: (node: Node, bits: number) => void): void {
  const nodes = queue;
  queue = [];
  for (const node of nodes) {
    const bits = node.changes;
    node.changes = 0;
    if (node.isActive && node.unstarted === 0) node.ready = true;
    fn?.(node, bits);
  }
}

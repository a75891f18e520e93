/** A pool of nodes to be used again. It takes them out of the tree, but doesn't reset their values. */
import { logWarning } from '../log';
import type { Node } from './Node';

export class NodePool {
  private readonly nodes: Node[] = [];

  get size(): number {
    return this.nodes.length;
  }

  put(node: Node): void {
    if (!node.isValid || this.nodes.includes(node)) {
      const reason = node.isValid ? 'it is already in there' : 'it is destroyed';
      logWarning(`"${node.name}" was not put into a pool: ${reason}`);
      return;
    }
    node.detach();
    this.nodes.push(node);
  }

  /** Takes out the last node that is not destroyed. Returns null if there is none. */
  get(): Node | null {
    for (let node = this.nodes.pop(); node; node = this.nodes.pop()) if (node.isValid) return node;
    return null;
  }
}

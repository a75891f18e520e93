/** Nodes that wait, as they are, for their next use. */
import { logMisuse } from '../log';
import type { Node } from './Node';

export class NodePool {
  private readonly nodes: Node[] = [];

  get size(): number {
    return this.nodes.length;
  }

  put(node: Node): void {
    if (!node.isValid || this.nodes.includes(node)) {
      logMisuse(`a pool takes no ${node.isValid ? 'node twice' : 'destroyed node'} ("${node.name}")`);
      return;
    }
    node.detach();
    this.nodes.push(node);
  }

  /** The last one put; one that was destroyed while it waited is passed over. */
  get(): Node | null {
    for (let node = this.nodes.pop(); node; node = this.nodes.pop()) if (node.isValid) return node;
    return null;
  }
}

/** A collider on a node of its own: harmful parts of bosses, what they throw, what weapons leave behind. */
import type { Group } from '../../config/collision';
import { Collider, Node } from '../../engine';

export function addCollider(parent: Node, group: Group, shape: Collider['shape'], tag: number, name = ''): Collider {
  const node = new Node('collider');
  node.group = group;
  const collider = node.getOrAdd(Collider);
  Object.assign(collider, { shape, tag, name });
  parent.add(node);
  return collider;
}

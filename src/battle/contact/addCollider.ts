/** A collider on a node of its own: harmful parts of bosses, what they throw, what weapons leave behind. */
import type { Group } from '../../config/collision';
import { Collider, Node, type Vec2 } from '../../engine';

type Shape = Collider['shape'];

export const circle = (radius: number, offset: Vec2 = { x: 0, y: 0 }): Shape => ({ kind: 'circle', offset, radius });
export const box = (width: number, height: number, offset: Vec2 = { x: 0, y: 0 }): Shape => ({
  kind: 'box',
  offset,
  width,
  height,
});

export function addCollider(parent: Node, group: Group, shape: Shape, tag: number, name = ''): Collider {
  const node = new Node('collider');
  node.group = group;
  const collider = node.getOrAdd(Collider);
  Object.assign(collider, { shape, tag, name });
  parent.add(node);
  return collider;
}

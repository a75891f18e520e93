/** Adds colliders, each on a new child node. */
import { addNode, type NodeLook } from '../../common/widgets/parts';
import type { Group } from '../../config/collision';
import { Collider, type Node, type Vec2 } from '../../engine';

type Shape = Collider['shape'];

export const circle = (radius: number, offset: Vec2 = { x: 0, y: 0 }): Shape => ({ kind: 'circle', offset, radius });
export const box = (width: number, height: number, offset: Vec2 = { x: 0, y: 0 }): Shape => ({
  kind: 'box',
  offset,
  width,
  height,
});

export function addBody(parent: Node, name: string, group: Group, shape: Shape, look: NodeLook = {}): Collider {
  const collider = addNode(parent, name, look).getOrAdd(Collider);
  collider.node.group = group;
  collider.shape = shape;
  return collider;
}

/** Like `addBody`, with a tag and a name for the collider, by which `bossOfCollider` can find its boss. */
export const addCollider = (parent: Node, group: Group, shape: Shape, tag: number, name = ''): Collider =>
  Object.assign(addBody(parent, 'collider', group, shape), { tag, name });

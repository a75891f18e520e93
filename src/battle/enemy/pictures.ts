/** Pictures of the enemy atlas. A missing one shows nothing; no rule may depend on it. */
import { GValue } from '../../common/GValue';
import { type Frame, type Look, Node, Sprite } from '../../engine';

export const enemyFrame = (name: string): Frame | null => GValue.Atlas_Enemy?.frame(name) ?? null;

export function show(node: Node, picture: string): void {
  node.getOrAdd(Sprite).frame = enemyFrame(picture);
}

/** A new child, with or without a picture. */
export function addEnemyPicture(parent: Node, name: string, look: Partial<Look> = {}, picture?: string): Node {
  const node = new Node(name);
  if (picture) show(node, picture);
  parent.add(Object.assign(node, look));
  return node;
}

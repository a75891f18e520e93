/** Images of the enemy atlas. A missing image just shows nothing, so the game's rules must not depend on images. */
import { GValue } from '../../common/GValue';
import { addImage, type NodeLook } from '../../common/widgets/parts';
import { type Frame, type Node, Sprite } from '../../engine';

export const enemyFrame = (name: string): Frame | null => GValue.Atlas_Enemy?.frame(name) ?? null;

export function setEnemyImage(node: Node, picture: string): void {
  node.getOrAdd(Sprite).frame = enemyFrame(picture);
}

export const addEnemyImage = (parent: Node, frame: string, look: NodeLook & { name?: string } = {}): Node =>
  addImage(parent, frame, look, GValue.Atlas_Enemy ?? null);

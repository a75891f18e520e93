/** Pictures of the enemy atlas. A missing one shows nothing; no rule may depend on it. */
import { GValue } from '../../common/GValue';
import { addPicture, type Place } from '../../common/widgets/parts';
import { type Frame, type Node, Sprite } from '../../engine';

export const enemyFrame = (name: string): Frame | null => GValue.Atlas_Enemy?.frame(name) ?? null;

export function show(node: Node, picture: string): void {
  node.getOrAdd(Sprite).frame = enemyFrame(picture);
}

export const addEnemyPicture = (parent: Node, frame: string, look: Place & { name?: string } = {}): Node =>
  addPicture(parent, frame, look, GValue.Atlas_Enemy ?? null);

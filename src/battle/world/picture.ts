/** Small pictures that come and go: auras, trails, captions, shines. */
import { GValue } from '../../common/GValue';
import { type Atlas, Node, Sprite } from '../../engine';
import { GFunc } from '../../services/GFunc';

/** A new child that shows a frame, as a rule of the game's atlas. */
export function addPicture(
  parent: Node,
  frame: string,
  z = 0,
  name = frame,
  atlas: Atlas | null = GValue.Atlas_Game,
): Node {
  const node = new Node(name);
  GFunc.changeAtlasSprite(atlas, node.getOrAdd(Sprite), frame);
  parent.add(node, z);
  return node;
}

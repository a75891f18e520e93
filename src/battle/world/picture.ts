/** Small pictures that come and go: auras, trails, captions, shines. */
import { GValue } from '../../common/GValue';
import { Node, Sprite } from '../../engine';
import { GFunc } from '../../services/GFunc';

/** A new child that shows a frame of the game's atlas. */
export function addPicture(parent: Node, frame: string, z = 0, name = frame): Node {
  const node = new Node(name);
  GFunc.changeAtlasSprite(GValue.Atlas_Game, node.getOrAdd(Sprite), frame);
  parent.add(node, z);
  return node;
}

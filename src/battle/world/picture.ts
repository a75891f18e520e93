/** Small pictures and animations that come and go: auras, trails, captions, shines. */
import { GValue } from '../../common/GValue';
import { group, type Place } from '../../common/widgets/parts';
import { type Atlas, Node, type Skeleton, Sprite } from '../../engine';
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

/** A new child that plays an animation. */
export function addSkeleton(
  parent: Node,
  name: string,
  animation: string,
  loops = false,
  look: Place = {},
  skin = '',
): Skeleton {
  return GFunc.create_skel(group(parent, name, look), name, animation, loops, skin);
}

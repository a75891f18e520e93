/** Small pictures and animations that come and go: auras, trails, captions, shines. */
import { GValue } from '../../common/GValue';
import { group, type Place, place } from '../../common/widgets/parts';
import { type Atlas, Node, type Skeleton, Sprite } from '../../engine';
import { GFunc } from '../../services/GFunc';

/** A new child that shows a frame, and is called like it unless `look` says otherwise. */
export function addPicture(
  parent: Node,
  frame: string,
  look: Place & { name?: string } = {},
  atlas: Atlas | null = GValue.Atlas_Game,
): Node {
  const node = new Node(frame);
  GFunc.changeAtlasSprite(atlas, node.getOrAdd(Sprite), frame);
  parent.add(place(node, look));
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

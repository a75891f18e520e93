import { addNode, type NodeLook } from '../../common/widgets/parts';
import type { Node, Skeleton } from '../../engine';
import { GFunc } from '../../services/GFunc';

/** Adds a child node with a skeleton that plays an animation. */
export function addSkeleton(
  parent: Node,
  name: string,
  animation: string,
  loops = false,
  look: NodeLook = {},
  skin = '',
): Skeleton {
  return GFunc.create_skel(addNode(parent, name, look), name, animation, loops, skin);
}

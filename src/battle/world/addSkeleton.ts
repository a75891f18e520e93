import { addNode, type NodeLook } from '../../common/widgets/parts';
import type { Node, Skeleton } from '../../engine';
import { GFunc } from '../../services/GFunc';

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

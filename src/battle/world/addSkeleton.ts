import { addNode, type NodeLook } from '../../common/widgets/parts';
import type { Node, Skeleton } from '../../engine';
import { GFunc } from '../../services/GFunc';

interface SkeletonLook extends NodeLook {
  loop?: boolean;
  skin?: string;
}

export function addSkeleton(
  parent: Node,
  name: string,
  animation: string,
  { loop = false, skin = '', ...look }: SkeletonLook = {},
): Skeleton {
  return GFunc.create_skel(addNode(parent, name, look), name, animation, { loop, skin });
}

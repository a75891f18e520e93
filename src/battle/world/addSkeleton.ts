import { group, type Place } from '../../common/widgets/parts';
import type { Node, Skeleton } from '../../engine';
import { GFunc } from '../../services/GFunc';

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

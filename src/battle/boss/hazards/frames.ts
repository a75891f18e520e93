/** Frame animations for bosses: beams, blasts, dust. */
import { actionFrameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { PfFrameAnim } from '../../../common/widgets/PfFrameAnim';
import { type NodeLook, setLook } from '../../../common/widgets/parts';
import type { Atlas, Node } from '../../../engine';

interface AnimationLook extends NodeLook {
  /** Number of images. */
  count: number;
  /** How many times the animation plays before it hides, by default without end. */
  loops?: number;
  /** Least time from one image to the next. */
  secondsPerImage?: number;
  /** Height to which each image is stretched. */
  height?: number;
}

export function addFrameAnimation(
  parent: Node,
  atlas: Atlas,
  prefix: string,
  { count, loops = Number.POSITIVE_INFINITY, secondsPerImage = 1.5 * actionFrameTime, ...look }: AnimationLook,
): Node {
  const node = GValue.pf_anim.instantiate();
  const anim = node.get(PfFrameAnim)!;
  if (look.height !== undefined) anim.sHeight = look.height;
  parent.add(setLook(node, look));
  anim.init(atlas, prefix, count, secondsPerImage);
  anim.reset();
  anim.setMaxPlayTimes(loops);
  return node;
}

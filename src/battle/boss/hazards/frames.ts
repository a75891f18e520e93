/** Frame animations for bosses: beams, blasts, dust. */
import { actionFrameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { PfFrameAnim } from '../../../common/widgets/PfFrameAnim';
import { type NodeLook, setLook } from '../../../common/widgets/parts';
import type { Atlas, Node } from '../../../engine';

export const ONCE = 1;
export const ENDLESSLY = Number.POSITIVE_INFINITY;

/** `loops`: how many times the animation plays before it hides, by default without end. `look.height`: height to which
 *  each image is stretched. `seconds`: least time from one image to the next. */
export function addFrameAnimation(
  parent: Node,
  atlas: Atlas,
  prefix: string,
  count: number,
  loops = ENDLESSLY,
  look: NodeLook = {},
  seconds = 1.5 * actionFrameTime,
): Node {
  const node = GValue.pf_anim.instantiate();
  const anim = node.get(PfFrameAnim)!;
  if (look.height !== undefined) anim.sHeight = look.height;
  parent.add(setLook(node, look));
  anim.init(atlas, prefix, count, seconds);
  anim.reset();
  anim.setMaxPlayTimes(loops);
  return node;
}

/** Gives players time to see a danger: marks that announce an attack, and colliders that are harmless for a moment. */
import { addImage } from '../../common/widgets/parts';
import { type Atlas, act, type Collider, type Node } from '../../engine';

/** Seconds that players need to notice a danger that has just appeared. */
export const DEADLY_DELAY = 0.4;

/** Makes the collider harmless; an action of its node calls `makeDeadly` after `seconds`. Until then the node is named
 *  "arming", which warns the automatic player of the danger (`tools/autoplay/marks.ts`). */
export function makeHarmlessFor(collider: Collider, seconds = DEADLY_DELAY): void {
  const { node } = collider;
  node.stop();
  node.name = 'arming';
  collider.enabled = false;
  node.run(act.wait(seconds), () => makeDeadly(collider));
}

export function makeDeadly(collider: Collider): void {
  collider.node.stop();
  collider.node.name = 'collider';
  collider.enabled = true;
}

/** `wait` to `fadeOut`: how many seconds each step lasts, in this order. `opacity`: of the image during `hold`. */
export interface WarningOptions {
  wait?: number;
  fadeIn?: number;
  hold: number;
  fadeOut?: number;
  opacity?: number;
  z?: number;
}

/** Adds an image that can fade in and out, and is destroyed at the end. */
export function addWarning(
  parent: Node,
  atlas: Atlas,
  frame: string,
  { wait = 0, fadeIn = 0, hold, fadeOut = 0, opacity = 255, z = 0 }: WarningOptions,
): Node {
  const node = addImage(parent, frame, { opacity: wait + fadeIn > 0 ? 0 : opacity, z }, atlas);
  const steps = [act.wait(wait), act.fadeTo(fadeIn, opacity), act.wait(hold), act.fadeTo(fadeOut, 0), act.destroySelf];
  node.run(...steps);
  return node;
}

/** Nobody dies of what could not be seen coming: marks that announce an attack, and harm that waits until it was seen. */
import { addImage } from '../../common/widgets/parts';
import { type Atlas, act, type Collider, type Node } from '../../engine';

/** Seconds for which whatever appears can be seen before its touch kills. */
export const SEEN = 0.4;

/** By its name until then somebody who looks knows that it will kill. */
export function armLater(harm: Collider, seconds = SEEN): void {
  const { node } = harm;
  node.stop();
  node.name = 'arming';
  harm.enabled = false;
  node.run(act.wait(seconds), () => armNow(harm));
}

/** At once, whatever it waited for. */
export function armNow(harm: Collider): void {
  harm.node.stop();
  harm.node.name = 'collider';
  harm.enabled = true;
}

/** Seconds; what is left out is 0. `opacity`: when it is seen best. */
export interface WarningTimes {
  wait?: number;
  fadeIn?: number;
  hold: number;
  fadeOut?: number;
  opacity?: number;
}

/** It fades in, stays, fades out and goes. */
export function addWarning(
  parent: Node,
  atlas: Atlas,
  frame: string,
  { wait = 0, fadeIn = 0, hold, fadeOut = 0, opacity = 255 }: WarningTimes,
  z = 0,
): Node {
  const node = addImage(parent, frame, { opacity: wait + fadeIn > 0 ? 0 : opacity, z }, atlas);
  const steps = [act.wait(wait), act.fadeTo(fadeIn, opacity), act.wait(hold), act.fadeTo(fadeOut, 0), act.destroySelf];
  node.run(...steps);
  return node;
}

/** The mark that announces an attack: it fades in, stays, fades out and goes. */
import { type Atlas, act, Node, Sprite } from '../../engine';

/** Seconds; what is left out is 0. `opacity`: when it is seen best. */
export interface WarningTimes {
  wait?: number;
  fadeIn?: number;
  hold: number;
  fadeOut?: number;
  opacity?: number;
}

export function addWarning(
  parent: Node,
  atlas: Atlas,
  frame: string,
  { wait = 0, fadeIn = 0, hold, fadeOut = 0, opacity = 255 }: WarningTimes,
  z = 0,
): Node {
  const node = new Node(frame);
  node.getOrAdd(Sprite).frame = atlas.frame(frame);
  node.opacity = wait + fadeIn > 0 ? 0 : opacity;
  parent.add(node, z);
  const steps = [
    act.wait(wait),
    act.fadeTo(fadeIn, opacity),
    act.wait(hold),
    act.fadeTo(fadeOut, 0),
    act.destroySelf(),
  ];
  node.run(act.sequence(...steps));
  return node;
}

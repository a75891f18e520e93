/** What the player touches: handlers with a press animation, and the pulse of a button that calls. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { act, type Node, type Skeleton, TouchBlocker, type TouchEvents } from '../../engine';
import { play_skel } from './loading';

/** Reacts when the touch begins, or with `onRelease` when it ends. Without a callback the node is a shield:
 *  touches stop at it. A second binding of the same event replaces the first. */
export function set_click(
  node: Node,
  callback: (() => void) | null,
  target: object,
  pressAnimation = false,
  onRelease = false,
): void {
  clear_click(node, onRelease);
  if (!callback && !pressAnimation) {
    node.getOrAdd(TouchBlocker);
    return;
  }
  node.events<TouchEvents>().on(
    onRelease ? 'touchEnd' : 'touchStart',
    () => {
      callback?.call(target);
      // Relative, so that overlapping presses end at the node's own scale.
      if (pressAnimation) node.run(act.scaleBy(5 * frameTime, 0.8), act.scaleBy(5 * frameTime, 1.25));
    },
    target,
  );
}

export function clear_click(node: Node, onRelease = false): void {
  node.events<TouchEvents>().off(onRelease ? 'touchEnd' : 'touchStart');
}

export function set_action_btn(node: Node, skeleton?: Skeleton | null): void {
  node.run(
    act.forever(
      act.scaleTo(3 * frameTime, 1.15),
      act.scaleTo(3 * frameTime, 0.9),
      () => play_skel(skeleton, 'play'),
      act.scaleTo(4 * frameTime, 1.05),
      act.scaleTo(4 * frameTime, 1),
      act.wait(15 * frameTime),
    ),
  );
}

/** Touch handlers, with or without a press animation, and a pulse that draws attention to a button. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { act, type Node, type Skeleton, TouchBlocker, type TouchEvents } from '../../engine';
import { play_skel } from './loading';

interface ClickOptions {
  pressAnimation?: boolean;
  onRelease?: boolean;
}

/** Calls `callback` when a finger touches the node, or with `onRelease` when it is lifted there, unless it scrolled.
 *  Replaces an earlier callback for the same event. Nothing behind the node can be tapped, even without a callback.
 *  `pressAnimation` and `onRelease` can be given in one object or as two arguments. */
export function set_click(
  node: Node,
  callback: (() => void) | null,
  target: object,
  options: ClickOptions | boolean = {},
  onReleaseArgument = false,
): void {
  const optionsObject = typeof options === 'object' ? options : { pressAnimation: options };
  const { pressAnimation = false, onRelease = onReleaseArgument } = optionsObject;

  clear_click(node, onRelease);
  if (!callback && !pressAnimation) {
    node.getOrAdd(TouchBlocker);
    return;
  }

  node.events<TouchEvents>().on(
    onRelease ? 'touchEnd' : 'touchStart',
    () => {
      callback?.call(target);
      // scaleBy, not scaleTo: so the node returns to its own scale even if presses overlap
      if (pressAnimation) node.run(act.scaleBy(5 * frameTime, 0.8), act.scaleBy(5 * frameTime, 1.25));
    },
    target,
  );
}

export function clear_click(node: Node, onRelease = false): void {
  node.events<TouchEvents>().off(onRelease ? 'touchEnd' : 'touchStart');
}

/** Makes a button pulse again and again. At each pulse, `skeleton` plays its animation once. */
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

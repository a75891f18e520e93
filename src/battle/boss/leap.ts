/** The leap of a boss or enemy that is thrown out, for example by a dying boss. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { type Action, act, type Node, type Vec2 } from '../../engine';
import { GFunc } from '../../services/GFunc';

/** The four steps of a leap. Each lasts for `frames` animation frames, in which the body's scale changes to `scale`
 *  times its `size`. In the first two frames of a step, the body moves a quarter of the way. */
const leapSteps: readonly { scale: readonly [x: number, y: number]; frames: number }[] = [
  { scale: [0.94, 1.03], frames: 2 },
  { scale: [1.04, 1.25], frames: 3 },
  { scale: [0.9, 0.88], frames: 3 },
  { scale: [1, 1], frames: 4 },
];

interface LeapOptions {
  /** Scale of the body at rest. */
  size: number;
  distanceFactor: number;
  /** Radius of a body that must land inside the view, because it would never come back; null for all others. */
  keepInsideRadius: number | null;
}

/** Squeezes the body at once, and returns the action that moves it. */
export function prepareLeap(
  node: Node,
  angle: number,
  { size, distanceFactor, keepInsideRadius }: LeapOptions,
  onLanded: () => void,
): Action {
  const stepLength = distanceFactor * (50 + KVTools.random_int(0, 100));
  const wholeLeap = GFunc.get_speedXY_by_rotate(angle, leapSteps.length * stepLength);
  const { x, y } = node;
  let end = { x: x + wholeLeap.x, y: y + wholeLeap.y };
  if (keepInsideRadius !== null) end = nearestPointInView(node.parent!, end, keepInsideRadius);

  Object.assign(node, { scaleX: 0.8 * size, scaleY: 0.6 * size });

  const steps = leapSteps.map(({ scale, frames }, i) => {
    const share = (i + 1) / leapSteps.length;
    return act.together(
      act.scaleTo(frames * frameTime, scale[0] * size, scale[1] * size),
      act.moveTo(2 * frameTime, x + (end.x - x) * share, y + (end.y - y) * share),
    );
  });
  return act.sequence(...steps, onLanded);
}

/** The point of the view nearest to `at` where a body of this radius is fully visible. */
function nearestPointInView(layer: Node, at: Vec2, radius: number): Vec2 {
  const { width, height } = GValue.Size_View;
  const margin = radius * GValue.MapScale;
  const { x, y } = layer.toWorld(at);
  const clamp = (value: number, size: number) => Math.min(Math.max(value, margin), size - margin);
  return layer.toLocal({ x: clamp(x, width), y: clamp(y, height) });
}

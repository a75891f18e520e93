/** The leap of a boss or enemy that a dying boss throws out. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { type Action, act, type Node, type Vec2 } from '../../engine';
import { GFunc } from '../../services/GFunc';

/** The four steps of a leap. Each scales the body for `frames` frames, and moves it a quarter of the distance in the
 *  first two of them. */
const leaps: readonly { scale: readonly [x: number, y: number]; frames: number }[] = [
  { scale: [0.94, 1.03], frames: 2 },
  { scale: [1.04, 1.25], frames: 3 },
  { scale: [0.9, 0.88], frames: 3 },
  { scale: [1, 1], frames: 4 },
];

interface Throw {
  /** Scale of the body at rest. */
  size: number;
  /** Factor on the distance. */
  far: number;
  /** Radius of a body that must land inside the view, because it would never come back; null for all others. */
  inside: number | null;
}

/** Squeezes the body at once, and returns the action that moves it 200 to 600 units (times `far`) along `angle`. */
export function leap(node: Node, angle: number, { size, far, inside }: Throw, land: () => void): Action {
  const way = GFunc.get_speedXY_by_rotate(angle, leaps.length * far * (50 + KVTools.random_int(0, 100)));
  const { x, y } = node;
  let end = { x: x + way.x, y: y + way.y };
  if (inside !== null) end = insideView(node.parent!, end, inside);
  Object.assign(node, { scaleX: 0.8 * size, scaleY: 0.6 * size });
  const steps = leaps.map(({ scale, frames }, i) => {
    const share = (i + 1) / leaps.length;
    return act.together(
      act.scaleTo(frames * frameTime, scale[0] * size, scale[1] * size),
      act.moveTo(2 * frameTime, x + (end.x - x) * share, y + (end.y - y) * share),
    );
  });
  return act.sequence(...steps, land);
}

function insideView(layer: Node, at: Vec2, radius: number): Vec2 {
  const { width, height } = GValue.Size_View;
  const margin = radius * GValue.MapScale;
  const { x, y } = layer.toWorld(at);
  const hold = (value: number, size: number) => Math.min(Math.max(value, margin), size - margin);
  return layer.toLocal({ x: hold(x, width), y: hold(y, height) });
}

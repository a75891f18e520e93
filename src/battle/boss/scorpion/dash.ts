import type { Vec2 } from '../../../engine';

/** View units that its middle keeps from the edges. */
const EDGE = 50;
const TOP = 100;

/** `way`, shortened along its own direction so that it ends inside the view. An axis on which it already stands past
 *  the limit gets no way; the other one keeps its own. */
export function insideView(from: Vec2, way: Vec2, view: { width: number; height: number }): Vec2 {
  const x = room(from.x, way.x, EDGE, view.width - EDGE);
  const y = room(from.y, way.y, EDGE, view.height - TOP);
  const share = Math.min(x || 1, y || 1);
  return { x: x && way.x * share, y: y && way.y * share };
}

/** The share of the way until the limit, 0 to 1. */
function room(from: number, way: number, least: number, most: number): number {
  if (way === 0) return 1;
  return Math.min(1, Math.max(0, ((way > 0 ? most : least) - from) / way));
}

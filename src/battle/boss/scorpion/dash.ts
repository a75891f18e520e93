import type { Vec2 } from '../../../engine';

/** Distance that the scorpion's middle keeps from the sides and the bottom of the view, and from the top. */
const EDGE = 50;
const TOP = 100;

/** Shortens `way` without changing its direction, so that a dash ends inside the view. If the scorpion is already too
 *  close to the edge that it heads for, it moves only along that edge. */
export function insideView(from: Vec2, way: Vec2, view: { width: number; height: number }): Vec2 {
  const x = room(from.x, way.x, EDGE, view.width - EDGE);
  const y = room(from.y, way.y, EDGE, view.height - TOP);
  const share = Math.min(x || 1, y || 1);
  return { x: x && way.x * share, y: y && way.y * share };
}

/** How much of the way fits before the limit, as a share from 0 to 1. */
function room(from: number, way: number, least: number, most: number): number {
  if (way === 0) return 1;
  return Math.min(1, Math.max(0, ((way > 0 ? most : least) - from) / way));
}

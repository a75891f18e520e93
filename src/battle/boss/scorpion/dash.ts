import type { Vec2 } from '../../../engine';

/** How near a dash may bring the scorpion's middle to the edges of the view. The top edge has a distance of its own. */
const EDGE_DISTANCE = 50;
const TOP_DISTANCE = 100;

/** Shortens `way`, so that a dash does not leave the view. The direction changes only if the scorpion is already too
 *  close to the edge that it heads for: then it moves along that edge, or not at all. */
export function shortenToView(from: Vec2, way: Vec2, view: { width: number; height: number }): Vec2 {
  const x = shareInside(from.x, way.x, EDGE_DISTANCE, view.width - EDGE_DISTANCE);
  const y = shareInside(from.y, way.y, EDGE_DISTANCE, view.height - TOP_DISTANCE);
  // an axis with share 0 is blocked, and must not stop the other one
  const share = Math.min(x || 1, y || 1);
  return { x: x && way.x * share, y: y && way.y * share };
}

/** Returns which share of the way on one axis can be done before the limit ahead is reached, from 0 to 1. */
function shareInside(from: number, way: number, least: number, most: number): number {
  if (way === 0) return 1;
  const limit = way > 0 ? most : least;
  return Math.min(1, Math.max(0, (limit - from) / way));
}

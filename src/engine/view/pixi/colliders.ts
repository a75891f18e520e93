/** Draws the outlines of all active colliders over the game, for developers. */
import type { Graphics } from 'pixi.js';
import { Body } from '../../collision/body';
import { Collider } from '../../collision/Collider';
import { lifecycle } from '../../node/life';

export function drawColliders(pen: Graphics): void {
  pen.clear();
  for (const collider of lifecycle.root?.getAllInSubtree(Collider) ?? []) {
    const body = new Body(collider);
    if (!collider.enabled || !collider.node.isActive) continue;
    const hasArea = body.updateShape();
    if (!hasArea) continue;

    const { x, y, ux, uy, vx, vy, radius } = body; // u and v lead from a box's centre to the middles of two edges
    if (radius > 0) {
      pen.circle(x, y, radius);
      continue;
    }
    const corners = [
      [x - ux - vx, y - uy - vy],
      [x + ux - vx, y + uy - vy],
      [x + ux + vx, y + uy + vy],
      [x - ux + vx, y - uy + vy],
    ];
    pen.poly(corners.flat());
  }
  pen.stroke({ width: 2, color: 0xffe668, alpha: 0.9 });
}

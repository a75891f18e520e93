import type { Node, Vec2 } from '../../engine';
import { positionOnLayerOf } from '../contact/limits';
import { angleBetween, pointAlong, rotateVector, subtract, unitVector } from '../motion/headings';
import type { EntityEnemy } from './EntityEnemy';

/** Degrees counterclockwise from the enemy's heading to the direction of `source`. */
export const angleTo = (enemy: EntityEnemy, source: Node): number =>
  angleBetween(enemy.moveCom.curDir, subtract(positionOnLayerOf(enemy.node, source), enemy.node));

/** The point `reach` away from `source` towards the enemy, relative to the enemy and its rotation. */
export function pointOfHit({ node }: EntityEnemy, source: Node, reach: number): Vec2 {
  const from = positionOnLayerOf(node, source);
  const towardsEnemy = unitVector(subtract(node, from));
  const point = pointAlong(from, towardsEnemy, reach);
  return rotateVector(subtract(point, node), node.rotation);
}

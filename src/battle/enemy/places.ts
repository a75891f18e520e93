import { GValue } from '../../common/GValue';
import type { Node, Vec2 } from '../../engine';

/** Converts a position on the enemy layer to one in the view. */
export function positionInView({ x, y }: Vec2): Vec2 {
  const { mapTop } = GValue.EntityWorld.mapMgr;
  return { x: (x + mapTop.x) * GValue.MapScale, y: (y + mapTop.y) * GValue.MapScale };
}

/** Position of an enemy on the enemy layer, even if its node has another parent, like members of the boss Circle. */
export function positionOnEnemyLayer(enemy: Node): Vec2 {
  const { enemyNode } = GValue.EntityWorld.addEntitySys;
  return !enemy.parent || enemy.parent === enemyNode ? enemy : enemyNode.toLocal(enemy.toWorld());
}

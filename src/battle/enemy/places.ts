/** Where things of the map show on the screen. */
import { GValue } from '../../common/GValue';
import type { Node, Vec2 } from '../../engine';

/** A place of the enemy layer in view units. */
export function viewPlace({ x, y }: Vec2): Vec2 {
  const { mapTop } = GValue.EntityWorld.mapMgr;
  return { x: (x + mapTop.x) * GValue.MapScale, y: (y + mapTop.y) * GValue.MapScale };
}

/** An enemy's place on the enemy layer, also while it hangs on the ring boss. */
export function layerPlace(enemy: Node): Vec2 {
  const { enemyNode } = GValue.EntityWorld.addEntitySys;
  return !enemy.parent || enemy.parent === enemyNode ? enemy : enemyNode.toLocal(enemy.toWorld());
}

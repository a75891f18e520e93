/** The ice that breaks out of the ground when the giant stamps. Each stab may leave an enemy behind. */
import { GValue } from '../../../common/GValue';
import type { Vec2 } from '../../../engine';

interface Stab {
  /** In the view. */
  at: Vec2;
  scale: number;
  warn: number;
  active: number;
  enemy: number;
  heading: Vec2;
}

/** "x*y*scale*warning*active", places as shares of the view from its lower left corner; then perhaps "*enemy*x*y", what it
 *  leaves and where that heads for. */
function read(text: string): Stab {
  const cells = text.split('*').map(Number);
  const [x = 0, y = 0, scale = 0, warn = 0, active = 0] = cells.length < 5 ? [] : cells;
  const [enemy = 0, towardsX = 0, towardsY = 0] = cells.length < 8 ? [] : cells.slice(5);
  const { width, height } = GValue.Size_View;
  return {
    at: { x: x * width, y: y * height },
    scale,
    warn,
    active,
    enemy,
    heading: { x: towardsX, y: towardsY },
  };
}

/** `later` runs what a stab leaves, unless the giant is dead by then. */
export function stamp(params: string, skin: string, later: (seconds: number, leave: () => void) => void): void {
  const { addEntitySys: sys } = GValue.EntityWorld;
  for (const text of params.split('&')) {
    const { at, scale, warn, active, enemy, heading } = read(text);
    sys.addIceStab(skin, at, scale, warn, active);
    if (enemy > 0) later(warn + active, () => sys.addBossFireEnemys(enemy, heading, sys.enemyNode.toLocal(at)));
  }
}

/** Stabs of ice that the ice giant stamps out of the ground. A stab may leave an enemy behind. */
import { GValue } from '../../../common/GValue';
import type { Vec2 } from '../../../engine';

interface Stab {
  /** Position in the view. */
  at: Vec2;
  scale: number;
  warn: number;
  active: number;
  enemy: number;
  heading: Vec2;
}

/** Reads "x*y*scale*warn*active": x and y are shares (0 to 1) of the view, from its lower left corner; `warn` and
 *  `active` are seconds. "*enemy*x*y" may follow: an enemy that the stab leaves behind, and the enemy's direction. */
function readStab(text: string): Stab {
  const cells = text.split('*').map(Number);
  const hasStab = cells.length >= 5; // otherwise the stab has size 0
  const hasEnemy = cells.length >= 8;
  const [x = 0, y = 0, scale = 0, warn = 0, active = 0] = hasStab ? cells : [];
  const [enemy = 0, headingX = 0, headingY = 0] = hasEnemy ? cells.slice(5) : [];

  const { width, height } = GValue.Size_View;
  return {
    at: { x: x * width, y: y * height },
    scale,
    warn,
    active,
    enemy,
    heading: { x: headingX, y: headingY },
  };
}

/** `leaveEnemy` adds the enemy of a stab: `later` must call it after `seconds`, unless the giant is dead by then. */
export function addStabs(params: string, skin: string, later: (seconds: number, leaveEnemy: () => void) => void): void {
  const { addEntitySys: sys } = GValue.EntityWorld;
  for (const text of params.split('&')) {
    const { at, scale, warn, active, enemy, heading } = readStab(text);
    sys.addIceStab(skin, at, scale, warn, active);
    if (enemy > 0) later(warn + active, () => sys.addBossFireEnemys(enemy, heading, sys.enemyNode.toLocal(at)));
  }
}

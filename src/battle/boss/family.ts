/** What a dying boss throws out, and the count of its family. When the last of them is gone, the stage's new weapon may
 *  appear. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { type BossType, EnemyMoveType } from '../../common/Types';
import type { Vec2 } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { leap } from './leap';

/** Degrees to either side of the line away from the hero, and units around the parent. */
const SPREAD = 90;
const AROUND = { x: -50, y: 50 };

/** Counts a member out, once, however it ends. Answers whether nobody is left; then the place is where it was. */
export type Leave = (world: Vec2) => boolean;

/** Counts one more member in. */
export function joinFamily(): Leave {
  GValue.BossSpiderEnemyCount++;
  let left = false;
  return (world) => {
    if (left) return false;
    left = true;
    GValue.BossSpiderEnemyCount--;
    if (GValue.BossSpiderEnemyCount > 0) return false;
    GValue.EntityWorld.bossDropDW(world);
    return true;
  };
}

/** Where a child starts, and the angle at which it flies and the one at which it looks back. */
function draw(angle: number, from: Vec2): { at: Vec2; flight: number; look: number } {
  const spread = KVTools.random_int(-SPREAD, SPREAD);
  const { x, y } = KVTools.getRandomVec2(AROUND, AROUND);
  return { at: { x: from.x + x, y: from.y + y }, flight: angle + spread, look: angle + spread / 2 + 180 };
}

/** Whether such texts name anybody. */
export const throwsAny = (entries: readonly string[]) => pairs(entries).some(([, count]) => count > 0);

/** "kind*row" each. A child fights from its landing on. */
export function throwBosses(entries: readonly string[], angle: number, from: Vec2): void {
  for (const [kind, id] of pairs(entries)) {
    if (id <= 0) continue;
    const { at, flight, look } = draw(angle, from);
    const child = GValue.EntityWorld.addEntitySys.addBoss(kind as BossType, id, undefined, undefined, false, look, at);
    child?.leap?.(flight);
  }
}

/** "monster*count" each. `counted`: they belong to the family. `far`: factor on the way that they fly. */
export function throwEnemies(entries: readonly string[], angle: number, from: Vec2, counted: boolean, far = 1): void {
  const { addEntitySys } = GValue.EntityWorld;
  for (const [id, count] of pairs(entries))
    for (let i = 0; i < count; i++) {
      const { at, flight, look } = draw(angle, from);
      const enemy = addEntitySys.addBossFireEnemys(id, GFunc.get_speedXY_by_rotate(look, 1), at);
      if (!enemy) continue;
      enemy.actionAble = false;
      if (counted) {
        const leave = joinFamily();
        enemy.alive.whenEnded(() => leave(enemy.node.toWorld()));
      }
      const land = () => {
        enemy.actionAble = true;
      };
      const comesBack = enemy.getMoveType() !== EnemyMoveType.Static;
      enemy.alive.run(
        enemy.node,
        leap(enemy.node, flight, { size: enemy.data.scale, far, inside: comesBack ? null : enemy.radius }, land),
      );
    }
}

const pairs = (entries: readonly string[]) =>
  entries
    .map((entry) => entry.split('*').map((cell) => Number.parseInt(cell, 10)))
    .filter((entry): entry is [number, number] => entry.length === 2);

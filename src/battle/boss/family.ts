/** The bosses and enemies that a dying boss throws out. Together with it they are a family. When the last member has
 *  died, the stage's new weapon may appear. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { type BossType, EnemyMoveType } from '../../common/Types';
import type { Vec2 } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { leap } from './leap';

/** The flight's direction differs from "away from the hero" by up to this many degrees. */
const SPREAD = 90;
/** Range of the random distance from the parent at the start, on each axis. */
const AROUND = { x: -50, y: 50 };

/** Takes a member that died at `world` off the family's count. Returns true if it was the last one; further calls do
 *  nothing and return false. */
export type Leave = (world: Vec2) => boolean;

/** Adds a member to the family's count. */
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

/** Picks at random where a thrown-out boss or enemy starts, the angle at which it flies, and the one that it faces. */
function draw(angle: number, from: Vec2): { at: Vec2; flight: number; look: number } {
  const spread = KVTools.random_int(-SPREAD, SPREAD);
  const { x, y } = KVTools.getRandomVec2(AROUND, AROUND);
  return { at: { x: from.x + x, y: from.y + y }, flight: angle + spread, look: angle + spread / 2 + 180 };
}

/** Whether a boss's row names any boss or enemy to throw out. */
export const throwsAny = (entries: readonly string[]) => pairs(entries).some(([, count]) => count > 0);

/** Throws out bosses, given as "kind*row". Each begins to fight when it lands. */
export function throwBosses(entries: readonly string[], angle: number, from: Vec2): void {
  for (const [kind, id] of pairs(entries)) {
    if (id <= 0) continue;
    const { at, flight, look } = draw(angle, from);
    const child = GValue.EntityWorld.addEntitySys.addBoss(kind as BossType, id, undefined, undefined, false, look, at);
    child?.leap?.(flight);
  }
}

/** Throws out enemies, given as "monster*count". `counted`: whether they belong to the family. `far`: factor on the
 *  distance that they fly. */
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

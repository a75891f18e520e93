/** The registry of the battle's bosses except knife bosses: `GValue.DicBossEnemy`. Most stay in it while they die. */
import { GValue } from '../../common/GValue';
import type { BossType } from '../../common/Types';
import { type Boss, bossKinds } from './kinds';

/** Added to a boss's key, as often as needed, until no other boss of its kind has the same key. */
const KEY_STEP = 100000;

const bossesOf = (type: BossType) => GValue.DicBossEnemy.get(type);

/** Registers a boss and returns its key: the row's id, or a higher number if another boss of its kind has that key. */
export function registerBoss(type: BossType, rowId: number, boss: Boss): number {
  const bosses = bossesOf(type) ?? new Map<number, Boss>();
  GValue.DicBossEnemy.set(type, bosses);

  let key = rowId;
  while (bosses.has(key)) key += KEY_STEP;
  bosses.set(key, boss);
  return key;
}

export function unregisterBoss(type: BossType, key: number): void {
  bossesOf(type)?.delete(key);
}

export const findBoss = (type: BossType, key: number): Boss | undefined => bossesOf(type)?.get(key);

/** All bosses in the registry, in the order in which they are updated: by kind, then by key. */
export function registeredBosses(): Boss[] {
  return bossKinds.flatMap(({ type }) => {
    const bosses = bossesOf(type);
    if (!bosses?.size) return [];
    return [...bosses].sort(([a], [b]) => a - b).map(([, boss]) => boss);
  });
}

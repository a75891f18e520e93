/** The bosses of the battle, dying ones included, in the registry `GValue.DicBossEnemy`: by kind, then by key. */
import { GValue } from '../../common/GValue';
import type { BossType } from '../../common/Types';
import { type Boss, bossKinds } from './kinds';

/** Added to the key for each further boss from the same row. */
const NEXT = 100000;

const of = (type: BossType) => GValue.DicBossEnemy.get(type);

/** Registers a boss and returns its key, which is also the name of its colliders: the row's id, if that is free. */
export function enterBoss(type: BossType, rowId: number, boss: Boss): number {
  const bosses = of(type) ?? new Map<number, Boss>();
  GValue.DicBossEnemy.set(type, bosses);
  let key = rowId;
  while (bosses.has(key)) key += NEXT;
  bosses.set(key, boss);
  return key;
}

export function leaveBoss(type: BossType, key: number): void {
  of(type)?.delete(key);
}

export const findBoss = (type: BossType, key: number): Boss | undefined => of(type)?.get(key);

/** All bosses of the battle, dying ones included, in the order in which they are updated: by kind, then by key. */
export function liveBosses(): Boss[] {
  return bossKinds.flatMap(({ type }) => {
    const bosses = of(type);
    return bosses?.size ? [...bosses].sort(([a], [b]) => a - b).map(([, boss]) => boss) : [];
  });
}

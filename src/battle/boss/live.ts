/** The bosses alive now, in the registry `DicBossEnemy`. Two of one kind and row have keys of their own. */
import { GValue } from '../../common/GValue';
import type { BossType } from '../../common/Types';
import { type Boss, bossKinds } from './kinds';

/** Added to the row id for every further boss of the same row. */
const NEXT = 100000;

const of = (type: BossType) => GValue.DicBossEnemy.get(type);

/** Enters a boss and answers its key, which is also the name of its colliders. The first of a row keeps the row's id. */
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

/** All bosses alive, in the order in which a tick steps them: by kind, then by key. */
export function liveBosses(): Boss[] {
  return bossKinds.flatMap(({ type }) => {
    const bosses = of(type);
    return bosses?.size ? [...bosses].sort(([a], [b]) => a - b).map(([, boss]) => boss) : [];
  });
}

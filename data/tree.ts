/** Tells which second weapons a player on schedule has unlocked. */
import { ConfigUnlockArmsSub } from '../src/config/records/upgrades';
import { planFor } from './balance';
import merged from './given/merged.json';

const tree = new ConfigUnlockArmsSub();
tree.loadData(merged.unlockSub);

/** Ids of the second weapons that a player on schedule owns at the start of a stage. */
export function weaponsOwnedAt(stage: number): number[] {
  const { level: reached } = planFor(stage);
  const isOwned = (weapon: number): boolean => {
    if (stage <= tree.dic_fun_level[weapon]!) return false;
    const needs = Object.entries(tree.dic_funsLv[weapon] ?? {});
    return needs.every(([other, level]) => isOwned(Number(other)) && reached >= level);
  };
  return Object.keys(tree.dic_fun_level).map(Number).filter(isOwned);
}

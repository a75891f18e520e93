import { ConfigUnlockArmsSub } from '../src/config/records/upgrades';
import { planFor } from './balance';
import merged from './given/merged.json';

const tree = new ConfigUnlockArmsSub();
tree.loadData(merged.unlockSub);

/** Ids of the second weapons that players should own when a stage starts, without Mecha, which is a login reward. */
export function weaponsOwnedAt(stage: number): number[] {
  const { level: plannedLevel } = planFor(stage);
  const isOwned = (weapon: number): boolean => {
    if (stage <= tree.dic_fun_level[weapon]!) return false;
    const needs = Object.entries(tree.dic_funsLv[weapon] ?? {});
    return needs.every(([other, level]) => isOwned(Number(other)) && plannedLevel >= level);
  };
  return Object.keys(tree.dic_fun_level).map(Number).filter(isOwned);
}

/** The second weapons that the tree has given to a player on schedule. */
import { ConfigUnlockArmsSub } from '../src/config/records/upgrades';
import { expected } from './balance';
import merged from './given/merged.json';

const tree = new ConfigUnlockArmsSub();
tree.loadData(merged.unlockSub);

/** Those that are there when a stage begins: for a stage passed, or for the levels of others. */
export function ownedAt(stage: number): number[] {
  const { level: reached } = expected(stage);
  const isThere = (weapon: number): boolean => {
    if (stage <= tree.dic_fun_level[weapon]!) return false;
    const needs = Object.entries(tree.dic_funsLv[weapon] ?? {});
    return needs.every(([other, level]) => isThere(Number(other)) && reached >= level);
  };
  return Object.keys(tree.dic_fun_level).map(Number).filter(isThere);
}

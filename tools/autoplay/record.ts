/** What a player on schedule has stored when a stage comes up. */
import { costOfBothUpgrades, expected } from '../../data/balance';
import { weaponsOwnedAt } from '../../data/tree';
import { upgradePrice } from '../../data/upgrades';
import { DWType } from '../../src/common/Types';
import { LastData } from '../../src/save/record';

export interface Choice {
  /** Share of the knives' level at which the second weapon is kept. */
  buy: number;
  /** A `DWType` to wear, whether it is there by then or not. */
  weapon?: number;
  /** Those who always come along: 2, 3 or both. */
  allies?: readonly number[];
  /** Rings of knives: 1 to 3. */
  rings?: number;
}

/** "" for none. */
export const weaponName = (type: number) => Object.entries(DWType).find(([, one]) => one === type)?.[0] ?? '';

/** Levels of knives and second weapon for the gold of a player on schedule, who raises both alike. */
function levelsAt(stage: number, share: number): [level: number, second: number] {
  let gold = 0;
  for (let level = 1; level < expected(stage).level; level++) gold += costOfBothUpgrades(level);
  const levels: [number, number] = [1, 1];
  for (;;) {
    const next = levels[1] < share * levels[0] ? 1 : 0;
    gold -= upgradePrice(levels[next]);
    if (gold < 0) return levels;
    levels[next]++;
  }
}

export function recordOf(stage: number, { buy, weapon, allies = [], rings = 1 }: Choice = { buy: 1 }): LastData {
  const [level, second] = levelsAt(stage, buy);
  const owned = [...new Set([...weaponsOwnedAt(stage), weapon ?? 0])].filter((one) => one > 0).sort((a, b) => a - b);
  return Object.assign(new LastData(), {
    stage,
    passStage: stage - 1,
    power: 100,
    guideStep: 100,
    list_guide: Array.from({ length: 20 }, (_, i) => i),
    propertys: { 1: level },
    propertys_sub: Object.fromEntries(owned.map((one) => [one, second])),
    list_sub: owned,
    cur_sub: weapon ?? owned.at(-1) ?? 0,
    edgeKnife: Number(rings > 1),
    sideKnife: Number(rings > 2),
    friend: Number(allies.includes(2)),
    friend3: Number(allies.includes(3)),
  });
}

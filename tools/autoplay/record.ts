/** What a player on schedule has stored when a stage comes up. */
import { expected } from '../../data/balance';
import { ownedAt } from '../../data/tree';
import { DWType } from '../../src/common/Types';
import { LastData } from '../../src/save/record';

export interface Choice {
  /** A `DWType` to wear, whether it is there by then or not. */
  weapon?: number;
  /** Those who always come along: 2, 3 or both. */
  allies?: readonly number[];
}

/** "" for none. */
export const weaponName = (type: number) => Object.entries(DWType).find(([, one]) => one === type)?.[0] ?? '';

export function recordOf(stage: number, { weapon, allies = [] }: Choice = {}): LastData {
  const { level, second } = expected(stage);
  const owned = [...new Set([...ownedAt(stage), weapon ?? 0])].filter((one) => one > 0).sort((a, b) => a - b);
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
    friend: Number(allies.includes(2)),
    friend3: Number(allies.includes(3)),
  });
}

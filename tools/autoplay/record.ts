/** What a player on schedule has stored when a stage comes up. */
import { expected } from '../../data/balance';
import { weapons } from '../../src/battle/deputy/weapons';
import { DWType } from '../../src/common/Types';
import { LastData } from '../../src/save/record';

/** After which stage each second weapon is there. */
const unlocked: readonly (readonly [stage: number, weapon: DWType])[] = [
  [2, DWType.Knife],
  [10, DWType.Laser],
  [30, DWType.Fire],
  [60, DWType.Electricity],
  [90, DWType.Ice],
  [150, DWType.Saw],
  [180, DWType.Wing],
];

const ownedAt = (stage: number) => unlocked.filter(([after]) => stage > after).map(([, weapon]) => weapon);

/** Names of the second weapons that a player has by then and cannot wear yet. */
export function missingWeapons(stage: number): string[] {
  const missing = ownedAt(stage).filter((weapon) => !weapons[weapon]);
  return Object.entries(DWType).flatMap(([name, weapon]) => (missing.includes(weapon) ? [`the weapon ${name}`] : []));
}

export function recordOf(stage: number): LastData {
  const { level, second } = expected(stage);
  const owned = ownedAt(stage).filter((weapon) => weapons[weapon]);
  return Object.assign(new LastData(), {
    stage,
    passStage: stage - 1,
    power: 100,
    guideStep: 100,
    list_guide: Array.from({ length: 20 }, (_, i) => i),
    propertys: { 1: level },
    propertys_sub: Object.fromEntries(owned.map((weapon) => [weapon, second])),
    list_sub: owned,
    cur_sub: owned.at(-1) ?? 0,
  });
}

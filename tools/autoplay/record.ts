/** Makes the saved record of a player who begins a stage. The planned gold pays the upgrades of the weapons in use. */
import { costOfBothUpgrades, planFor } from '../../data/balance';
import { weaponsOwnedAt } from '../../data/tree';
import { upgradePrice } from '../../data/upgrades';
import { Enum_PropertyId } from '../../src/common/CommonEnum';
import { DWType } from '../../src/common/Types';
import { LastData } from '../../src/save/record';

export interface Choice {
  /** Wanted level of the second weapon, as a share of the knives' level. */
  buy: number;
  /** The second weapon to use, a `DWType`. Players who begin at stage 2 or later have it even if it is still locked. */
  weapon?: number;
  /** Which of the allies 2 and 3 come along in every stage. If left out, those of the usual player (see `giftsAt`). */
  allies?: readonly number[];
  /** Number of knife rings: 1 to 3. If left out, that of the usual player. */
  rings?: number;
  /** Stages that the player wins a day. If left out, as many as the usual player. */
  daily?: number;
}

export const USUAL_STAGES_PER_DAY = 20;

/** The knife rings and allies that the login calendar has given to a player before a stage. */
function giftsAt(stage: number, stagesPerDay: number): Required<Pick<Choice, 'allies' | 'rings'>> {
  const day = Math.ceil(stage / stagesPerDay);
  const allies = [...(day >= 7 ? [2] : []), ...(day >= 21 ? [3] : [])];
  return { allies, rings: 1 + Number(day >= 3) + Number(day >= 14) };
}

/** Name of a second weapon; "" if there is none with this number. */
export const weaponName = (type: number) => Object.entries(DWType).find(([, one]) => one === type)?.[0] ?? '';

/** Upgrade levels of knives and second weapon that can be paid with the planned gold, if the second weapon is raised to
 *  the given share of the knives' level. */
function affordableLevels(stage: number, secondShare: number): { knives: number; second: number } {
  let gold = 0;
  for (let level = 1; level < planFor(stage).level; level++) gold += costOfBothUpgrades(level);
  const levels = { knives: 1, second: 1 };

  for (;;) {
    const next = levels.second < secondShare * levels.knives ? 'second' : 'knives';
    gold -= upgradePrice(levels[next]);
    if (gold < 0) return levels;
    levels[next]++;
  }
}

export function recordForStage(stage: number, choice: Choice = { buy: 1 }): LastData {
  const { buy, weapon, daily = USUAL_STAGES_PER_DAY, ...chosen } = choice;
  const { allies, rings } = { ...giftsAt(stage, daily), ...chosen };
  const levels = affordableLevels(stage, buy);
  const owned = [...new Set([...weaponsOwnedAt(stage), weapon ?? 0])].filter((one) => one > 0).sort((a, b) => a - b);

  return Object.assign(new LastData(), {
    stage,
    passStage: stage - 1,
    power: 100,
    // the tutorial is over
    guideStep: 100,
    list_guide: Array.from({ length: 20 }, (_, i) => i),
    propertys: { [Enum_PropertyId.ArmsMain]: levels.knives },
    propertys_sub: Object.fromEntries(owned.map((one) => [one, levels.second])),
    list_sub: owned,
    cur_sub: weapon ?? owned.at(-1) ?? 0,
    edgeKnife: Number(rings > 1),
    sideKnife: Number(rings > 2),
    friend: Number(allies.includes(2)),
    friend3: Number(allies.includes(3)),
  });
}

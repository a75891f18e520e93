/** The content of every configuration and map file, by its path below `resources/`.
 *
 *  Which table to change for something new. The code behind it: see the head of `src/battle/world/CEntityWorld.ts`.
 *  - Stage: its line in `stages/score.ts`, whose head explains the words. The first five stand in `stages/first.ts`.
 *  - Wave, that is a way to arrive: `stages/patterns.ts`. Ground and walls: `stages/ways.ts`. Path of a purse:
 *    `stages/flights.ts`.
 *  - Enemy: a kind in `stages/enemies.ts`; a skin: `src/config/skins.ts` and `art/battle/creatures.ts`.
 *  - Behaviour of an enemy: its rows in `stages/skills.ts`, which the kinds name as `fun`.
 *  - Boss: its rows in a file of `bosses/`, which `bosses/index.ts` names; what its attacks hold in `checks/bosses.ts`; its
 *    portrait in `art/screens/bosses.ts`; its figure in `art/skeletons/`, whose `index.ts` names it. A new boss stage, past
 *    204 since those before are given: who comes, in `given/bosses.json`; "boss 2", that row, at the end of its line in
 *    `stages/score.ts`; and how tough it is, `bossHits` in `balance.ts`.
 *  - Second weapon: attack, price and what it reads in `upgrades.ts`. `given/merged.json`, unlockSub, says when it unlocks
 *    (level, funs), where it stands in the tree at home (star) and how many tiers a player then sees (show_star);
 *    `src/config/records/upgrades.ts` explains the cells. What the booster does for it stands under global, 100 + its
 *    number. Gold spent on it is missing for the knives: `debts` in `balance.ts`.
 *  - Ally: its row in `given/merged.json` (friend). Prop: who leaves it in `stages/enemies.ts`.
 *  - How strong enemies are and what they pay, for all stages: `balance.ts`.
 *
 *  `checks/` reads everything as the game does and names what would break or spoil a stage; `npm test data` runs it.
 *  `given/` holds tables that are written out row by row. */
import type { Row } from '../src/config/records/table';
import { bosses } from './bosses';
import { ringRows } from './bosses/circles';
import { servantRows } from './bosses/parts';
import merged from './given/merged.json';
import sign from './given/sign.json';
import { levelRow } from './levels';
import { embeddedOffers, embeddedShares, shares } from './offers';
import { type Cells, row } from './rows';
import { catalogue } from './shop';
import { stages } from './stages';
import { skills } from './stages/skills';
import { main, sub } from './upgrades';

export type Files = Readonly<Record<string, unknown>>;

/** The rows of one table, from all stages in order. */
const collect = (rows: readonly Cells[]): Row[] => rows.map(row);

export function files(): Files {
  const all = Object.values(stages);
  const level = Object.entries(stages).map(([id, stage]) => levelRow(Number(id), stage.level));
  const skill = collect([...skills, ...all.flatMap((stage) => stage.skills ?? [])]);
  const suc = collect(all.flatMap((stage) => stage.waves));
  const { global, advershare, ...others } = merged;

  return {
    'config/level': level,
    'config/main': main,
    'config/sub': sub,
    'config/moster': collect([...all.flatMap((stage) => stage.monsters), ...servantRows, ...ringRows]),
    'config/skill': skill,
    'config/suc': suc,
    'config/pause': collect(all.flatMap((stage) => stage.pauses)),
    'config/boss_merge': bosses,
    'config/sign': sign,
    'config/global_advershare_share_guide_merge': { global, advershare, share: shares, ...others },
    ...Object.fromEntries(Object.entries(stages).map(([id, stage]) => [`map/map_${id}`, stage.map])),
    ...unread,
    // The second copy, which goes into the program of the channel that loads no tables.
    '.embedded': {
      monster: '',
      pause: '',
      sub,
      suc,
      level,
      skill,
      main,
      boss_merge: bosses,
      merge1: {
        global: [...global, ...embeddedParameters],
        advershare: embeddedOffers,
        share: embeddedShares,
        ...others,
      },
      rescue: '',
      loginReward: sign,
    },
  };
}

const embeddedParameters = [
  [1033, '2'],
  [1034, '2*7'],
  [1035, '5'],
  [1036, '3'],
].map(([id, ver]) => row({ id: id!, ver: ver!, '': '', Remark: '' }));

/** Files that belong to the set and that nothing reads: small and valid. */
const unread: Files = {
  'config/rescue': [
    row({
      id: 1,
      st: 900,
      cou: 6,
      val: 300,
      mid: '10101*10102',
      que: '1*2#3*4#5*6',
      cage: '1*50*1*100*0.2*100#2*50*1*100*0.8*100',
    }),
  ],
  'config/shop': catalogue,
  'config/showupspot': [row({ id: 1, typ: 1, com: '10101*20#10102*5' })],
  'config/push': [row({ id: 1, tx: 'Your stamina is full again. Tolvane is waiting for you!', ti: 'Tolvane' })],
  'map/map_test': stages[1]!.map,
};

/** The content of every configuration and map file, by its path below `resources/`, without ".json".
 *
 *  What to change for something new (the head of `src/battle/world/CEntityWorld.ts` does the same for the code):
 *  - Stage: its line in `stages/score.ts`, whose head explains its parts. Stages 1 to 5 are in `stages/first.ts`. More
 *    than 449 stages also need parameter 8 in `given/merged.json`, and longer tables in `balance.ts` and `levels.ts`.
 *  - Pattern of a wave: `stages/patterns.ts`. Ground and walls: `stages/ways.ts`. Path of a purse: `stages/flights.ts`.
 *  - Enemy: an entry in `stages/enemies.ts`. Skin: `src/config/skins.ts` and `art/battle/creatures.ts`.
 *  - Skill of enemies: its rows in `stages/skills.ts`. Entries in `stages/enemies.ts` name them as `fun`.
 *  - Boss: its rows in a file of `bosses/`, listed in `bosses/index.ts`; the form of its attacks in `checks/bosses/`,
 *    listed in `index.ts` there; its portrait in `art/screens/bosses.ts`; its skeleton in `art/skeletons/`, listed in
 *    `index.ts` there.
 *  - Boss stage (only after stage 204: earlier boss stages must not change): a row in `given/bosses.json` that names
 *    the bosses; "boss" with the id of that row in the stage's line in `stages/score.ts`; `bossHits` in `balance.ts`.
 *  - Second weapon: attack, price and other numbers in `upgrades.ts`. In `given/merged.json`, "unlockSub" says when it
 *    unlocks (level, funs), its tier in the weapon tree (star), and how many tiers it can reveal (show_star);
 *    `src/config/records/upgrades.ts` explains these cells. A parameter under "global" (111 for weapon 11) can say what
 *    the booster does for it. Players who upgrade the weapon have less gold for knives: adjust `levelsBehind` in
 *    `balance.ts`.
 *  - Ally: its row in `given/merged.json` (friend, friend2 …). Prop: the enemies that drop it, in `stages/enemies.ts`.
 *  - Blood of enemies, from stage 6 on: "hits" in the stage's line in `stages/score.ts`, and for the servants of bosses
 *    `hits` in `bosses/parts.ts`. Gold and speed of enemies: `balance.ts`.
 *
 *  `npm test data` runs `checks/`, which reads tables and maps as the game does, and reports what is wrong with them.
 *  `given/` contains tables that are written by hand, row by row. */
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
import { mainRows, subRows } from './upgrades';

export type Files = Readonly<Record<string, unknown>>;

const toRows = (rows: readonly Cells[]): Row[] => rows.map(row);

// The next two functions move equal cells closer together, so that the gzipped files are smaller.
const sortByLevel = (rows: readonly Row[]): Row[] => [...rows].sort((a, b) => Number(a.lv) - Number(b.lv));
const moveVaryingCellsToEnd = ({ spd, asp, isp, dro, mon, id, bld, ...others }: Row): Row => ({
  ...others,
  spd,
  asp,
  isp,
  dro,
  mon,
  id,
  bld,
});

export function fileContents(): Files {
  const allStages = Object.values(stages);
  const levelRows = Object.entries(stages).map(([id, stage]) => levelRow(Number(id), stage.level));
  const skillRows = toRows([...skills, ...allStages.flatMap((stage) => stage.skills ?? [])]);
  const streamRows = toRows(allStages.flatMap((stage) => stage.waves));
  const { global, advershare, ...others } = merged;

  return {
    'config/level': levelRows,
    'config/main': mainRows,
    'config/sub': sortByLevel(subRows),
    'config/moster': toRows([...allStages.flatMap((stage) => stage.monsters), ...servantRows, ...ringRows]).map(
      moveVaryingCellsToEnd,
    ),
    'config/skill': skillRows,
    'config/suc': streamRows,
    'config/pause': toRows(allStages.flatMap((stage) => stage.pauses)),
    'config/boss_merge': bosses,
    'config/sign': sign,
    'config/global_advershare_share_guide_merge': { global, advershare, share: shares, ...others },
    ...Object.fromEntries(Object.entries(stages).map(([id, stage]) => [`map/map_${id}`, stage.map])),
    ...unreadFiles,
    // tables that some builds of the game contain in their code, see `src/config/JSData.ts`
    '.embedded': {
      monster: '',
      pause: '',
      sub: subRows,
      suc: streamRows,
      level: levelRows,
      skill: skillRows,
      main: mainRows,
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

/** Files that must exist, although the game doesn't read them. */
const unreadFiles: Files = {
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

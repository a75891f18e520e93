/** Stages 1 to 5, which teach the game step by step: hitting enemies (1), knives to pick up (2), gold (3), blocks (4),
 *  and the first boss (5). */

import { EnemyAttr, PropType } from '../../src/common/Types';
import given from '../given/enemies.json';
import { makeCourse, roundPost } from './course';
import { dropCell } from './enemies';
import { flights } from './flights';
import type { Stage } from './stage';

/** The cell for `count` enemies that come one by one; their kinds (`ids`) take turns. */
const singleEnemiesCell = (count: number, ...ids: number[]) =>
  Array.from({ length: count }, (_step, i) => `${ids[i % ids.length]},1`).join('#');
/**
 * The ground comes out 1200 wide with the path in its middle, so x = 600 in the maps below is a
 * point on the path. For 2240, the path runs from y = 0 to 2240 and the ground ends at 3100.
 */
const straightUp = (length: number) => makeCourse([['up', length]]);
/** Like `straightUp`, but with round posts that stand out of the left and the right wall in turns. */
const straightWithPosts = (length: number) => {
  // The posts have fixed heights, so the path must be long enough to pass them. A post at x = 125
  // with radius 240 reaches 365, which is 70 beyond the left wall's front at 295; 1075 mirrors
  // this.
  const ground = straightUp(length);
  return {
    ...ground,
    wL: [...ground.wL, ...[1250, 1800, 2350].flatMap((y, i) => roundPost({ x: i % 2 ? 1075 : 125, y }))],
  };
};
/**
 * Area for the pauses that stand beside direction 1 in `dir`. The wide range is in the first half
 * here, and in the second half of `fromSide`, which goes with directions 3 and 4.
 */
const fromAbove = '-400*400#0*10';
const fromSide = '0*10#-100*550';

/**
 * Cells shared by the rows below, which don't go through `monsterRow`, so blood and gold are final
 * numbers. A row must spread this before its own `mon` or `dro`, or these values would win.
 */
const runner = { asp: 0.5, isp: 0.5, dro: dropCell(0), mon: 2, fun: 400, mov: 1, img: 1, tre: '0*20' };

/**
 * Ids tie the parts together: `com` and `mo` name monster rows, `cL` names waves, and `pL` names
 * pauses. In each pause, `in` needs as many entries as `mo`, here 7 and 5. The stop at 1940 lies
 * 300 before the end of the path.
 */
const one: Stage = {
  monsters: [
    { id: 10101, sz: '50*50', spd: '190*200', bld: '1*1', ...runner, mon: 1 },
    { id: 10102, sz: '50*52', spd: '200*220', bld: '1*1', ...runner },
    { id: 10104, sz: '56*58', spd: '160*175', bld: '5*6', ...runner },
    { id: 10105, sz: '64*66', spd: '150*160', bld: '8*8', ...runner, mon: 3 },
  ],
  waves: [{ id: 10101, itv: 0.4, com: singleEnemiesCell(34, 10102, 10102, 10104, 10102, 10102, 10101) }],
  pauses: [
    {
      id: 10111,
      are: fromAbove,
      in: '0.1*0.6*0.6*0.6*0.6*0.6*0.5',
      mo: '10102,1#10102,1#10104,1#10105,1#10102,1#10102,1#10102,1',
    },
    { id: 10112, are: fromSide, in: '0.1*0.4*0.6*0.6*0.5', mo: '10102,1#10105,1#10102,1#10102,1#10102,1' },
  ],
  map: {
    ...straightUp(2240),
    cL: [{ id: 1, oId: 10101, x: 600, y: 700, wt: 600, ht: 10 }],
    pL: [{ id: 1, x: 600, y: 1940, dir: [1, 3, 4], oId: [10111, 10112, 10112] }],
  },
};

/**
 * Gold stays at 2 unless a row replaces it, but the knife chance rises from 0 to 30 percent.
 */
const bouncer = { ...runner, mov: 2, img: 2, dro: dropCell(30) };

/**
 * Row 10206 is sure to drop a knife. Being the last of seven ids in the first wave, it comes as
 * enemy 7, 14 and 21 of 22.
 */
const two: Stage = {
  level: { col: '1*2*4*5*6*9' },
  monsters: [
    { id: 10201, sz: '50*50', spd: '190*210', bld: '1*2', ...runner },
    { id: 10202, sz: '50*54', spd: '210*230', bld: '2*3', ...runner, dro: dropCell(15) },
    { id: 10205, sz: '54*56', spd: '180*200', bld: '4*6', ...bouncer },
    { id: 10206, sz: '66*70', spd: '150*160', bld: '7*8', ...bouncer, mon: 4, dro: dropCell(100) },
  ],
  waves: [
    { id: 10201, itv: 0.3, com: singleEnemiesCell(22, 10201, 10202, 10201, 10205, 10202, 10201, 10206) },
    { id: 10202, itv: 0.6, com: singleEnemiesCell(14, 10205, 10201, 10202) },
  ],
  pauses: [
    { id: 10211, are: fromAbove, in: '0.1*0.6*0.6*0.6*0.8', mo: '10202,1#10202,2#10205,1#10202,2#10206,1' },
    { id: 10212, are: fromSide, in: '0.5*0.5*0.5*0.5*1*0.5', mo: '10205,1#10201,1#10205,1#10201,1#10205,2#10206,1' },
  ],
  map: {
    ...straightWithPosts(2700),
    cL: [
      { id: 1, oId: 10201, x: 600, y: 700, wt: 600, ht: 10 },
      { id: 2, oId: 10202, x: 600, y: 1900, wt: 600, ht: 10 },
    ],
    pL: [{ id: 1, x: 600, y: 2400, dir: [1, 3, 4], oId: [10211, 10212, 10212] }],
  },
};

/** Paths of the ten kinds of purses in stage 3. The last two kinds (from index 8 on) are larger and have more blood. */
const purses = ['left', 'right', 'swing', 'sway', 'fall', 'drop', 'climb', 'soar', 'swing', 'sway'] as const;
/**
 * Kinds 8 and 9 fly like 2 and 3, so size and blood must depend on the index, not on the path's
 * name. `queuePairs` and the ids in the waves count on the same order.
 */
const FIRST_FAT = 8;
/** Pairs of purse queues whose paths cross or mirror each other: kinds of both queues, and number of purses in each. */
const queuePairs: readonly (readonly [one: number, other: number, length: number])[] = [
  [0, 1, 7],
  [4, 5, 7],
  [2, 3, 8],
  [6, 7, 8],
  [4, 5, 9],
  [0, 1, 9],
  [2, 3, 10],
  [6, 7, 10],
  [8, 9, 16],
];
/** The purses at the stop, in the order in which they come: from the two queues of a pair in turns. */
const arrivals = queuePairs.flatMap(([one, other, length]) =>
  Array.from({ length: 2 * length }, (_purse, i) => {
    // The pair [4, 5, 7] gives 14 purses with the ids 10305, 10306, 10305 and so on. All nine
    // pairs together give 168.
    const kind = i % 2 === 0 ? one : other;
    // The longer wait separates a pair from the one before it. The id must match the monster rows
    // of stage 3, which also count from 10301.
    return { wait: i === 0 ? 0.5 : 0.1, id: 10301 + kind };
  }),
);

/**
 * The rows have no gold or drops of their own; instead, each purse has skill 310, defined in
 * `skills` here, besides the skill for its path. Both ends of the speed range are equal, so the
 * purses of a queue don't differ in speed.
 */
const three: Stage = {
  monsters: purses.map((flight, i) => ({
    id: 10301 + i,
    sz: i < FIRST_FAT ? '48*48' : '64*64',
    spd: '358.02*358.02',
    asp: 0.5,
    isp: 0.5,
    bld: i < FIRST_FAT ? '3*3' : '9*9',
    dro: dropCell(0),
    mon: 0,
    fun: `${flights[flight][0]}*310`,
    mov: 0,
    img: 101,
    tre: '0*10',
  })),
  skills: [{ id: 310, fun: EnemyAttr.Gold, ver: 2 }],
  waves: [
    { id: 10301, itv: 0.75, com: '10302,1#10301,1#10301,1#10305,1#10302,2#10301,3#10303,1' },
    { id: 10302, itv: 0.3, com: singleEnemiesCell(16, 10303, 10304) },
  ],
  pauses: [
    {
      id: 10311,
      are: fromAbove,
      in: arrivals.map(({ wait }) => wait).join('*'),
      mo: arrivals.map(({ id }) => `${id},1`).join('#'),
    },
  ],
  map: {
    ...straightUp(2240),
    cL: [
      { id: 1, oId: 10301, x: 600, y: 700, wt: 600, ht: 10 },
      { id: 2, oId: 10302, x: 600, y: 1700, wt: 600, ht: 10 },
    ],
    pL: [{ id: 1, x: 600, y: 1940, dir: [1], oId: [10311] }],
  },
};

/**
 * In pause 10411, two entries come before the 11 single enemies, which makes 13, as many as the
 * waits. Row 10407, which drops both a knife and a prop, is the fourth of five ids there, so it
 * comes as entries 6 and 11.
 */
const four: Stage = {
  level: { col: '3*4*5*6*7*40' },
  monsters: [
    { id: 10401, sz: '52*56', spd: '190*210', bld: '6*7', ...runner, mon: 12, dro: dropCell(15) },
    { id: 10402, sz: '50*52', spd: '210*230', bld: '3*4', ...runner, mon: 10 },
    { id: 10406, sz: '54*58', spd: '190*210', bld: '5*6', ...bouncer, mon: 12 },
    { id: 10407, sz: '72*76', spd: '140*150', bld: '30*30', ...bouncer, mon: 60, dro: dropCell(100, PropType.Strong) },
  ],
  waves: [
    { id: 10401, itv: 0.5, com: singleEnemiesCell(18, 10402, 10401, 10402, 10406) },
    { id: 10402, itv: 0.7, com: singleEnemiesCell(14, 10406, 10401, 10402) },
  ],
  pauses: [
    {
      id: 10411,
      are: fromAbove,
      in: '0.1*0.8*0.8*0.8*0.8*0.8*1*0.8*0.8*0.8*0.8*0.8*0.8',
      mo: `10406,2#10401,1#${singleEnemiesCell(11, 10402, 10401, 10402, 10407, 10406)}`,
    },
    { id: 10412, are: fromSide, in: '1*1*1*1*1', mo: singleEnemiesCell(5, 10406, 10401) },
  ],
  map: {
    ...straightUp(2900),
    bL: [
      { id: 3, x: 330, y: 1150 },
      { id: 3, x: 870, y: 1410 },
      { id: 2, x: 600, y: 1680 },
    ],
    cL: [
      { id: 1, oId: 10401, x: 600, y: 700, wt: 600, ht: 10 },
      { id: 2, oId: 10402, x: 600, y: 1900, wt: 600, ht: 10 },
    ],
    pL: [{ id: 1, x: 600, y: 2600, dir: [1, 3, 4], oId: [10411, 10412, 10412] }],
  },
};

/**
 * The boss's row comes from the JSON file, where ids are strings, so the search must compare with
 * '10505' and the row must exist there. This stage has no stop: its pauses belong to the boss, who
 * stands 2 units before the end of the path.
 */
const five: Stage = {
  monsters: [
    { id: 10501, sz: '50*54', spd: '180*200', bld: '8*30', ...runner, mon: 25, dro: dropCell(15) },
    { id: 10502, sz: '50*52', spd: '200*220', bld: '7*8', ...bouncer, mon: 25 },
    // row 10503: enemies that come out of the boss, a spider, when it dies
    { id: 10503, sz: '48*50', spd: '170*190', bld: '16*16', ...bouncer, mon: 20, dro: dropCell(0) },
    given.moster.find(({ id }) => id === '10505')!,
  ],
  waves: [{ id: 10501, itv: 0.7, com: singleEnemiesCell(12, 10501, 10502) }],
  pauses: [
    { id: 10511, are: fromAbove, in: '1*0.5*0.5*0.5', mo: '10501,1#10501,1#10501,1#10501,1' },
    { id: 10512, are: fromSide, in: '6*1', mo: '10502,1#10502,1' },
    { id: 10513, are: fromSide, in: '8*1', mo: '10502,1#10501,1' },
  ],
  map: {
    ...straightUp(1900),
    cL: [{ id: 1, oId: 10501, x: 600, y: 700, wt: 600, ht: 10 }],
    pL: [],
    boss: { x: 600, y: 1898, oId: 15 },
    bP: { dir: [1, 3, 4], oId: [10511, 10512, 10513] },
  },
};

/**
 * The keys are the stage numbers. Enemies, waves and pauses of stage n have ids from 10000 + 100 *
 * n on, such as 10301 in stage 3; a wave may share its id with an enemy.
 */
export const first: Readonly<Record<number, Stage>> = { 1: one, 2: two, 3: three, 4: four, 5: five };

/** How strong players are at each stage, if they have won all stages before it and spent the gold on upgrades. The
 *  bosses are based on this, and from stage 6 on also the enemies and their gold.
 *
 *  After a change here, or of "hits" in `stages/score.ts`, run `npm run autoplay -- --stages 41-50 --seed 1-10`. It
 *  plays each stage ten times, and prints how each game ended and how long the boss fight took. */
import { HeroRaduis, HeroRotateSpeed, ringRadius } from '../src/common/rings';
import { pointsAround } from './points';
import { knifeAttack, upgradePrice } from './upgrades';

/** [stage, planned upgrade level of the knives and of one second weapon], if the player buys upgrades with all gold of
 *  the earlier stages, always the cheaper one. Between two entries the level grows evenly. */
const schedule = [
  [1, 1],
  [3, 3],
  [5, 7],
  [10, 17],
  [20, 27],
  [30, 35],
  [50, 50],
  [100, 87],
  [150, 135],
  [200, 195],
  [340, 330],
  [390, 440],
  [449, 535],
] as const;

function valueAt(points: readonly (readonly [stage: number, value: number])[], stage: number): number {
  const [[from, low], [to, high]] = pointsAround(points, stage, 'data/balance.ts');
  return low + ((high - low) * (stage - from)) / (to - from);
}

/** [stage, levels by which the knives are behind `schedule`, because a new second weapon takes much of the gold] */
const levelsBehind = [
  [1, 0],
  [10, 0],
  [14, 3],
  [20, 1],
  [30, 1],
  [40, 4],
  [52, 2],
  [60, 7],
  [86, 2],
  [100, 12],
  [120, 5],
  [146, 2],
  [160, 9],
  [200, 1],
  [218, 15],
  [250, 6],
  [270, 20],
  [282, 15],
  [300, 26],
  [340, 8],
  [370, 0],
  [449, 0],
] as const;

/** [stage, factor for the least pause between two groups of enemies] */
const paces = [
  [1, 1],
  [6, 0.8],
  [20, 0.5],
  [40, 0.46],
  [60, 0.5],
  [100, 0.52],
  [200, 0.62],
  [270, 0.62],
  [300, 0.52],
  [449, 0.5],
] as const;

/** [stage, factor for the speed of plain enemies] */
const speeds = [
  [1, 1],
  [12, 1],
  [17, 1.173],
  [19, 1.193],
  [20, 1.14],
  [30, 1.2],
  [44, 1.35],
  [46, 1.38],
  [60, 1.32],
  [100, 1.28],
  [130, 1.25],
  [170, 1.28],
  [300, 1.33],
  [380, 1.38],
  [449, 1.42],
] as const;

/** [stage, how well plain enemies resist being slowed down by knives]: from 0 (slowed as usual) to 1 (not at all). */
const resistances = [
  [1, 0],
  [12, 0],
  [30, 0.65],
  [50, 0.7],
  [100, 0.6],
  [200, 0.7],
  [449, 0.9],
] as const;

/** [stage, average size of a pack: so many weak enemies come in place of one, and share its hits, gold and knives]. The
 *  hero then kills more enemies a second, so players feel that the hero has grown stronger. Larger packs would slow down
 *  the game on old phones. */
const packSizes = [
  [1, 1],
  [50, 1],
  [100, 1.25],
  [175, 1.7],
  [449, 1.75],
] as const;

/** [stage, measured seconds of play without the fight against a boss] */
const playSeconds = [
  [1, 25],
  [10, 42],
  [50, 55],
  [150, 70],
  [449, 74],
] as const;
const goldPlaySeconds = 60;

/** Stage -> planned number of hits that win its boss fight, by knives of the expected level. That includes bosses that
 *  come before the main boss or out of it, but no small enemies, and no parts that may stay alive (arms, eggs, small
 *  flowers). The rows in `bosses/` give each part its share: 10 % more here make all of them 10 % tougher. But the
 *  blood of snakes must stay as it is: after a change here, correct their shares in `bosses/snakes.ts`. */
export const bossHits = {
  5: 400,
  10: 569,
  20: 539,
  30: 200,
  40: 185,
  50: 220,
  60: 540,
  70: 480,
  80: 325,
  90: 740,
  100: 550,
  110: 545,
  120: 630,
  130: 1873,
  140: 306,
  150: 230,
  160: 520,
  170: 300,
  180: 860,
  190: 510,
  200: 300,
  210: 1200,
  220: 230,
  230: 860,
  240: 280,
  250: 700,
  270: 420,
  290: 530,
  300: 502,
  320: 767,
  340: 914,
  350: 480,
  370: 336,
  390: 430,
  410: 2268,
  430: 900,
  449: 2350,
};
export type BossStage = keyof typeof bossHits;

/** How hard stages should be for the automatic player (`npm run autoplay`): the share of games that it wins without a
 *  revive, in plain stages and in those with a boss. Stages up to 19 are meant to be easy. Those from 201 to 209 and
 *  from 251 to 283 may be easier, too: people change to new second weapons there, whose levels are below the plan at
 *  first. */
export const goals = { plain: 0.5, boss: 0.45 } as const;
/** Planned seconds of a won boss fight: one number for stages 1 to 50, one for 51 to 100, and so on. */
const bossSeconds = [65, 120, 100, 75, 65, 130, 150, 135, 100] as const;
export const plannedBossSeconds = (stage: number) => bossSeconds[Math.ceil(stage / 50) - 1]!;

export const isGold = (stage: number) => stage === 3 || (stage >= 15 && stage % 10 === 5);

/** Hits per second on an enemy at the rim of the hero's main ring, if the ring turns at its usual speed. */
export const hitsPerSecond = (knives: number) =>
  (knives * HeroRotateSpeed * HeroRaduis) / (360 * ringRadius(HeroRaduis, knives));

export const costOfBothUpgrades = (level: number) => 2 * upgradePrice(level);

export interface StagePlan {
  /** Upgrade level of the knives, and usually of the second weapon in use. */
  level: number;
  attack: number;
  /** Knives in the ring at the start, in the middle and at the end. */
  knives: readonly [number, number, number];
  /** Seconds of play, without the fight against a boss. */
  seconds: number;
  /** Gold that the stage's enemies and bosses should pay. From stage 15 on, a gold stage pays about three times as much
   *  as the next stage. All stages together pay for the upgrades in `schedule`, and a little more, for new weapons. */
  gold: number;
  /** Factor for the least pause between two groups of enemies. */
  pace: number;
  /** Factor for the speed of plain enemies. */
  speed: number;
  /** How well plain enemies resist being slowed down by knives: from 0 (slowed as usual) to 1 (not slowed at all). */
  resistance: number;
  /** How many weak enemies come in place of one, on average. */
  packSize: number;
}

/** Returns how hard a stage is, and what a player has there who wins all stages and spends the gold on upgrades. */
export function planFor(stage: number): StagePlan {
  const isGoldStage = isGold(stage);
  const boughtLevel = valueAt(schedule, stage);
  const level = Math.round(boughtLevel - valueAt(levelsBehind, stage));

  // levels to buy until the next stage; the last stage has as many as the stage before it
  const from = Math.min(stage, schedule.at(-1)![0] - 1);
  const levelsToBuy = valueAt(schedule, from + 1) - valueAt(schedule, from);
  const shareOfCost = isGoldStage ? 2.6 : 0.87;
  const gold = levelsToBuy * costOfBothUpgrades(Math.round(boughtLevel)) * shareOfCost;

  return {
    level,
    attack: knifeAttack(level),
    knives: [6, 9, 13],
    seconds: isGoldStage ? goldPlaySeconds : Math.round(valueAt(playSeconds, stage)),
    gold: Math.round(gold),
    pace: valueAt(paces, stage),
    speed: valueAt(speeds, stage),
    resistance: valueAt(resistances, stage),
    packSize: isGoldStage || stage in bossHits ? 1 : valueAt(packSizes, stage),
  };
}

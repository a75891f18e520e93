/** What a player on schedule has when a stage begins; blood, gold and gifts follow from it. */
import { HeroRaduis, HeroRotateSpeed } from '../src/common/rings';
import { mainAttack, upgradePrice } from './upgrades';

/** Level of the main weapon at some stages; between them it grows evenly. */
const schedule = [
  [1, 1],
  [3, 3],
  [5, 8],
  [10, 20],
  [20, 31],
  [30, 41],
  [50, 58],
  [100, 100],
  [125, 123],
  [150, 150],
  [175, 184],
  [200, 220],
  [300, 320],
  [449, 469],
] as const;

/** The value at a stage between two of the points. */
function between(points: readonly (readonly [stage: number, value: number])[], stage: number): number {
  const next = Math.max(
    1,
    points.findIndex(([at]) => at >= stage),
  );
  const [[from, low], [to, high]] = [points[next - 1]!, points[next]!];
  return low + ((high - low) * (stage - from)) / (to - from);
}
const weaponLevel = (stage: number) => between(schedule, stage);

/** Hits that the crowd of a stage takes, beside what is usual: a ten rises, and is easier after a boss. */
const rhythm = [1.2, 0.8, 0.85, 0.9, 0.95, 1, 1, 1.05, 1.1, 1.15];

export interface Expected {
  /** Of the main weapon, and of the second one that is worn. */
  level: number;
  second: number;
  attack: number;
  /** Knives in the ring at the start, in the middle and at the end. */
  knives: readonly [number, number, number];
  /** Gold that a win should pay. */
  gold: number;
  /** Factor on the hits that enemies take. */
  heat: number;
}

export function expected(stage: number): Expected {
  const exact = weaponLevel(stage);
  const level = Math.round(exact);
  const gold = stage === 3 || (stage > 5 && stage % 10 === 5);
  // Half as much again as the upgrades that are due before the next stage; the rest goes into the second weapon.
  const due = (weaponLevel(Math.min(stage + 1, 449)) - weaponLevel(Math.min(stage, 448))) * upgradePrice(level);
  return {
    level,
    second: Math.max(1, Math.round((level * 2) / 3)),
    attack: mainAttack(level),
    knives: [6, 9, 13],
    gold: Math.round(due * 1.5 * (gold ? 3 : 1)),
    heat: rhythm[stage % 10]!,
  };
}

/** Hits that a boss takes in all, at some levels. */
const bosses = [
  [5, 130],
  [10, 400],
  [30, 400],
  [130, 1200],
  [430, 2000],
] as const;
export const bossHits = (level: number) => between(bosses, level);

/** Hits a second on a spot at the rim of a ring of so many knives. */
export const hitsPerSecond = (knives: number) =>
  (knives * HeroRotateSpeed * HeroRaduis) / (360 * (HeroRaduis + 5 * (knives - 6)));

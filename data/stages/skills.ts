/** Skills of enemies that every stage can use. Gold stages have one more skill each, for the gold of their purses. */
import { EnemyAttr } from '../../src/common/Types';
import type { Cells } from '../rows';
import { flightSkills } from './flights';
import { formationSkills } from './formations';
import { postSkills } from './posts';

const skillRow = (id: number, fun: EnemyAttr, ...numbers: number[]): Cells => ({ id, fun, ver: numbers.join('*') });

/** Skills of enemies that burst into others: number of these, factor for blood and gold, factor for the scale. */
const burstSkills: Readonly<Record<number, readonly [count: number, share: number, size: number]>> = {
  900: [3, 0.4, 1.3],
  901: [5, 0.3, 1.3],
  902: [9, 0.07, 0.7],
  903: [3, 0.3, 1.2],
  904: [2, 0.5, 1.6],
  905: [1, 4, 2.3],
};
/** Gold of all enemies that come out of an enemy with this skill, as a share of its own gold (not rounded). */
export const burstGoldShare = (id: number) => {
  const [count, share] = burstSkills[id] ?? [0, 0];
  return count * share;
};

/** Id of the skill that makes enemies fly apart at first. */
export const SCATTER = 401;

export const skills: readonly Cells[] = [
  // the game gives this skill to the smaller enemies that come out of a bursting one
  skillRow(0, EnemyAttr.SplitMin),
  skillRow(100, EnemyAttr.Normal),
  skillRow(1, EnemyAttr.TenTimes),
  // the enemy gets a random heading, and makes no regular turns to the hero for the first 3 to 6 seconds
  skillRow(400, EnemyAttr.RanDir, 3, 6),
  // the same, but only for about a second: enemies that start close together fly apart before they follow the hero
  skillRow(SCATTER, EnemyAttr.RanDir, 0.5, 1.5),
  // seconds before thorns or lightning begin to come out, and to go in; radius at scale 1 without and with them
  skillRow(500, EnemyAttr.Thron, 2, 2, 66, 100),
  skillRow(501, EnemyAttr.Thron, 3, 3, 66, 120),
  skillRow(502, EnemyAttr.Thron, 2.5, 2, 66, 110),
  skillRow(503, EnemyAttr.Thron, 1.2, 0.9, 66, 105),
  // number of bounces until the enemy leaves
  skillRow(600, EnemyAttr.bulScreen, 5),
  // reach, limit of enemies healed at a time, seconds of healing, least pause, percent of full blood healed a second
  skillRow(700, EnemyAttr.Doctor, 350, 2, 3, 3, 3),
  skillRow(701, EnemyAttr.Doctor, 300, 2, 2, 3, 3),
  ...Object.entries(burstSkills).map(([id, numbers]) => skillRow(Number(id), EnemyAttr.Split, ...numbers)),
  // enemies spat out each time, least seconds before each time; these enemies' factors for blood and scale, and speed
  skillRow(1000, EnemyAttr.Vomit, 3, 5, 0.15, 1.2, 200),
  skillRow(1001, EnemyAttr.Vomit, 1, 2.5, 0.1, 1.5, 420),
  ...flightSkills,
  ...formationSkills,
  ...postSkills,
];

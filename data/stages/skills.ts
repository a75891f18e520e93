/** What monsters can do besides moving; any stage may name these rows. */
import { EnemyAttr } from '../../src/common/Types';
import type { Cells } from '../rows';
import { flightSkills } from './flights';
import { postSkills } from './posts';

const skill = (id: number, fun: EnemyAttr, ...numbers: number[]): Cells => ({ id, fun, ver: numbers.join('*') });

export const skills: readonly Cells[] = [
  // What split-off and spat-out enemies carry.
  skill(0, EnemyAttr.SplitMin),
  skill(100, EnemyAttr.Normal),
  skill(1, EnemyAttr.TenTimes),
  // seconds in a first direction, from and to
  skill(400, EnemyAttr.RanDir, 3, 6),
  // seconds without and with thorns, radius without and with them
  skill(500, EnemyAttr.Thron, 2, 2, 66, 100),
  skill(501, EnemyAttr.Thron, 3, 3, 66, 120),
  skill(502, EnemyAttr.Thron, 2.5, 2, 66, 110),
  skill(503, EnemyAttr.Thron, 1.2, 0.9, 66, 105),
  // bounces
  skill(600, EnemyAttr.bulScreen, 5),
  // radius, how many, seconds of healing and of rest, percent a second
  skill(700, EnemyAttr.Doctor, 350, 2, 3, 2, 3),
  skill(701, EnemyAttr.Doctor, 300, 2, 2, 2, 3),
  // how many, share of blood, size
  skill(900, EnemyAttr.Split, 3, 0.4, 1.3),
  skill(901, EnemyAttr.Split, 5, 0.3, 1.3),
  skill(902, EnemyAttr.Split, 9, 0.07, 0.7),
  skill(903, EnemyAttr.Split, 3, 0.3, 1.2),
  skill(904, EnemyAttr.Split, 2, 0.5, 1.6),
  // how many, seconds between, share of blood, size, speed
  skill(1000, EnemyAttr.Vomit, 3, 5, 0.15, 1.2, 200),
  ...flightSkills,
  ...postSkills,
];

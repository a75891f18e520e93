/** Scorpion bosses: they dash at the hero along a red line, or drop missiles. When they drop missiles, they scrape the
 *  ground as a warning, and then chase the hero.
 *
 *  Long fights have acts: first players learn the scorpion's attacks, and then they come in new combinations. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { attack, bloodFor, defaultCells, goldFor, item, list, skin, twice } from './parts';

const [DASH, MISSILES] = [1, 2];
const SECONDS_TO_TURN = 0.4;
const dash = (wait: number, warn: number, speed: number, distance: number) => {
  const lasts = Number((SECONDS_TO_TURN + warn + distance / speed).toFixed(2));
  return attack(wait, lasts, DASH, item(warn, SECONDS_TO_TURN, speed, distance));
};
/** Missiles that fall on the same point. `after`: seconds from the start of the attack until a missile falls. */
const dropMissiles = (wait: number, ...missiles: readonly (readonly [scale: number, after: number])[]) =>
  attack(wait, 1.5, MISSILES, ...missiles.map((missile) => item(...missile)));
/** Missiles that follow the hero: each falls where the hero is when the scorpion drops it. */
const dropTrail = (wait: number, ...scales: readonly number[]) =>
  scales.map((scale, i) => attack(i === 0 ? wait : 0, 0.8, MISSILES, item(scale, 0.9)));

const scorpion = { tpe: BossType.Scorpion, ...defaultCells, tp: '0*240', ip: '0*900', it: 1.6 };
const chase = (speed: number, turn: number) => ({ mt: 1, sm: speed, sr: turn, fl: '1*3#0*0.4' });
/** Scorpions that fight beside other bosses are smaller, and no other enemies die with them. */
const besideOthers = { scale: 0.8, kil: 0 };

export const boss_scorpion = [
  row({
    id: 1,
    ...scorpion,
    hp: bloodFor(150),
    gold: goldFor(150),
    ...skin(1),
    ...chase(100, 85),
    attack: list(
      ...twice(
        dash(1, 0.8, 1200, 900),
        dropMissiles(0, [1, 0.8], [1.3, 1.5]),
        dash(0.7, 0.8, 1200, 900),
        dash(0, 0.9, 1200, 900),
        dropMissiles(0, [1.2, 0.9]),
      ),

      // second act: missiles follow the hero, and a dash comes between them
      ...dropTrail(0.8, 1, 1, 1),
      dash(0.8, 1, 1200, 900),
      ...dropTrail(0, 1, 1, 1),

      // third act: two dashes in a row, more missiles on one point, and then a breath
      dash(1, 1.1, 1200, 900),
      dash(0, 1.1, 1200, 900),
      dropMissiles(0, [1, 0.9], [1.3, 1.5], [1.6, 2.1]),
      dropMissiles(1.2, [1.4, 1]),
    ),
  }),
  row({
    id: 2,
    ...scorpion,
    hp: bloodFor(170),
    gold: goldFor(170),
    ...skin(2),
    ...chase(150, 130),
    attack: list(
      ...twice(dash(0.9, 1, 1200, 900), dash(0, 0.95, 1200, 900), dropMissiles(0, [1.2, 0.8], [1.5, 1.4])),

      // second act: more missiles fall on one point, and a dash follows
      dropMissiles(0.9, [1.2, 0.9], [1.5, 1.5], [1.8, 2.1]),
      dash(0.7, 1, 1200, 900),
      dropMissiles(0, [1.2, 0.9], [1.5, 1.5], [1.8, 2.1]),
      dash(0.7, 1, 1200, 900),
      dropMissiles(0, [1.2, 0.8], [1.5, 1.4]),

      // third act: missiles follow the hero, who can take a breath after the last of them
      ...dropTrail(0.8, 1, 1.1, 1.2),
      dash(0.7, 1, 1200, 900),
      dash(0, 1, 1200, 900),
      dropMissiles(0, [1.5, 1]),
    ),
  }),
  row({
    id: 7,
    ...scorpion,
    hp: bloodFor(190),
    gold: goldFor(190),
    ...skin(3),
    ...chase(95, 85),
    attack: list(
      dash(0.8, 1, 1300, 900),
      dropMissiles(0, [0.8, 0.9], [1.2, 1.5], [1.6, 2.2]),
      dash(0.8, 1, 1300, 900),
      dropMissiles(0, [1.4, 0.9]),

      // second act: missiles follow the hero, each larger than the last
      ...dropTrail(0.6, 0.8, 1.1, 1.4),
      dash(0, 1.05, 1600, 900),
      dropMissiles(0, [0.8, 0.9], [1.2, 1.5], [1.6, 2.2]),

      // third act: dashes and missiles in turns without a pause, and then a breath
      dash(0.8, 1.05, 1300, 900),
      ...dropTrail(0, 1, 1),
      dash(0, 1.05, 1300, 900),
      ...dropTrail(0, 1.1, 1.1),
      dash(0, 1.1, 1600, 900),
      dropMissiles(0, [0.8, 0.9], [1.2, 1.4], [1.6, 1.9], [2, 2.4]),
      dropMissiles(2, [1.4, 0.9]),
    ),
  }),
  row({
    id: 8,
    ...scorpion,
    hp: bloodFor(230),
    gold: goldFor(230),
    ...skin(4),
    ...chase(110, 90),
    attack: list(
      ...twice(
        dash(1.5, 1, 1100, 800),
        dash(0, 0.9, 1150, 800),
        dash(0, 0.8, 1200, 800),
        dropMissiles(0, [1, 0.9], [1, 1.3], [1.4, 1.9]),
      ),

      // second act: missiles follow the hero, and then several fall on one point
      ...dropTrail(1, 1, 1, 1),
      dropMissiles(0.8, [1, 0.9], [1.4, 1.5]),
      dropMissiles(0.8, [1, 0.9], [1.4, 1.5], [1.8, 2.1]),

      // third act: dashes, each shorter and quicker than the last, and then a breath
      dash(1.2, 1.1, 1100, 900),
      dash(0, 1, 1200, 750),
      dash(0, 0.9, 1300, 600),
      dropMissiles(0, [1, 0.9], [1.4, 1.5], [1.8, 2.1]),
      dropMissiles(1.5, [1.4, 1]),
    ),
  }),
  // Three scorpions fight beside the ice giant of stage 430. Each waits so long that they can dash one after the other.
  ...[10, 11, 12].map((id, i) =>
    row({
      id,
      ...scorpion,
      ...besideOthers,
      tp: item([-170, 170, 0][i]!, [300, 300, 120][i]!),
      hp: bloodFor(430, 0.112),
      gold: goldFor(430, 0.1),
      ...skin(i + 1),
      ...chase(55, 80),
      attack: list(dash(8.1, 1.2, 1000, 800), dropMissiles(0, [1, 1], [1.3, 1.5])),
    }),
  ),
  // This scorpion comes before the siamese boss of stage 320.
  row({
    id: 20,
    ...scorpion,
    ...besideOthers,
    tp: '140*240',
    hp: bloodFor(320, 0.106),
    gold: goldFor(320, 0.1),
    ...skin(2),
    ...chase(130, 110),
    attack: list(dash(2, 1, 1200, 800), dash(0, 0.95, 1200, 800), dropMissiles(0, [1.2, 0.9])),
  }),
];

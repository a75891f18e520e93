/** Octopuses: tentacles round the field clap, shoot and spit, while the body above can be hurt. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { attack, blood, common, gold, item, list, servant } from './parts';

/** A tentacle, where it turns to (degrees clockwise from up), seconds until the next one. */
type Step = readonly [tentacle: number, angle: number, gap: number];
const clap = (wait: number, ...steps: readonly Step[]) => attack(wait, 2.6, 1, ...steps.map((step) => item(...step)));
const shoot = (wait: number, ...steps: readonly Step[]) => attack(wait, 4, 2, ...steps.map((step) => item(...step)));
/** Every tentacle spits so many. */
const spit = (wait: number, monster: number, count: number) => attack(wait, 3.2, 3, item(monster, count, 0.6));
/** The body burns a strip below it. */
const strafe = (wait: number) => attack(wait, 2.6, 4, '1');

/** Places on the screen as fractions, and the angle at rest. The number in front is only for the reader. */
const tentacle = (number: number, x: number, y: number, angle: number) => `${number}*${item(x, y, angle)}`;
const [upperLeft, upperRight, lowerLeft, lowerRight] = [1, 2, 3, 4];
const four = list(
  tentacle(upperLeft, -0.02, 0.62, 70),
  tentacle(upperRight, 1.02, 0.62, 290),
  tentacle(lowerLeft, -0.02, 0.16, 60),
  tentacle(lowerRight, 1.02, 0.16, 300),
);
const limbs = list(item(0.15, 0.92), item(0.85, 0.92));

const octopus = { tpe: BossType.Octopus, ...common, tp: '0*400', ip: '0*700', it: 1.6, lb: limbs, te: four };

export const boss_octopus = [
  row({
    id: 1,
    ...octopus,
    hp: blood(250),
    gold: gold(250),
    sh: 1,
    attack: list(
      clap(2.5, [upperLeft, 110, 1], [upperRight, 250, 0]),
      strafe(2.5),
      shoot(2.5, [lowerLeft, 75, 0.8], [lowerRight, 285, 0]),
      spit(2.5, servant(250, 'runner'), 1),
    ),
  }),
  // They clap in turns, round the field.
  row({
    id: 2,
    ...octopus,
    hp: blood(270),
    gold: gold(270),
    sh: 2,
    attack: list(
      clap(2, [upperLeft, 115, 0.5], [upperRight, 245, 0.5], [lowerRight, 290, 0.5], [lowerLeft, 70, 0]),
      shoot(1.5, [upperLeft, 120, 0.6], [upperRight, 240, 0]),
      spit(1.8, servant(270, 'bouncer'), 2),
      strafe(1.8),
    ),
  }),
  // Shots hold one half, claps the other.
  row({
    id: 3,
    ...octopus,
    hp: blood(290),
    gold: gold(290),
    sh: 3,
    attack: list(
      shoot(1.6, [lowerLeft, 45, 0.2], [upperLeft, 135, 0]),
      clap(0, [lowerRight, 285, 0.8], [upperRight, 250, 0]),
      spit(1.4, servant(290, 'sprinter'), 1),
      strafe(1.2),
      shoot(1, [lowerRight, 315, 0.2], [upperRight, 225, 0]),
      clap(0, [lowerLeft, 75, 0.8], [upperLeft, 110, 0]),
      spit(1.4, servant(290, 'runner'), 2),
    ),
  }),
];

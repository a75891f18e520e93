/** Octopus bosses: tentacles at the sides of the view slap the ground, shoot and spit. Only the body can be hurt. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { attack, blood, common, gold, item, list, servant } from './parts';

/** One tentacle's part in an attack. `angle`: degrees clockwise from up; `gap`: seconds until the next one begins. */
type Step = readonly [tentacle: number, angle: number, gap: number];
const clap = (wait: number, ...steps: readonly Step[]) => attack(wait, 2.6, 1, ...steps.map((step) => item(...step)));
/** `busy`: seconds until the wait for the next attack begins, even if the beams still shine. They do for 4 seconds. */
const shoot = (wait: number, busy: number, ...steps: readonly Step[]) =>
  attack(wait, busy, 2, ...steps.map((step) => item(...step)));
/** Every tentacle spits `count` enemies. */
const spit = (wait: number, monster: number, count: number, busy = 3.2) =>
  attack(wait, busy, 3, item(monster, count, 0.6));
/** A beam from the body sweeps the ground below it. */
const strafe = (wait: number, busy = 2.6) => attack(wait, busy, 4, '1');

/** Position in fractions of the view, and angle at rest. The game skips the number, which only helps readers. */
const tentacle = (number: number, x: number, y: number, angle: number) => `${number}*${item(x, y, angle)}`;
const [upperLeft, upperRight, lowerLeft, lowerRight] = [1, 2, 3, 4];
/** The tentacles stand at the sides, so that the hero can get to the body, and slap inwards. */
const four = list(
  tentacle(upperLeft, -0.02, 0.62, 30),
  tentacle(upperRight, 1.02, 0.62, 330),
  tentacle(lowerLeft, -0.02, 0.16, 15),
  tentacle(lowerRight, 1.02, 0.16, 345),
);
/** Positions of the short limbs beside the body, in fractions of the view. */
const limbs = list(item(0.25, 0.795), item(0.75, 0.795), item(0.1, 0.745), item(0.9, 0.745));

const octopus = { tpe: BossType.Octopus, ...common, tp: '0*388', ip: '0*700', it: 1.6, lb: limbs, te: four };

/** Only the lower tentacles shoot, and only at angles close to their rest (left: 26 to 30, right: 346), because a
 *  tentacle that turns to shoot kills by touch. */
export const boss_octopus = [
  row({
    id: 1,
    ...octopus,
    hp: blood(250),
    gold: gold(250),
    sh: 1,
    attack: list(
      clap(1.6, [upperLeft, 90, 0.8], [upperRight, 270, 0]),
      spit(1.2, servant(250, 'ricochet'), 3, 1.4),
      strafe(0),
      shoot(4.4, 1.2, [lowerLeft, 30, 0.6], [lowerRight, 346, 0]),
      clap(0, [upperLeft, 95, 0.6], [upperRight, 265, 0]),
      clap(1.2, [lowerRight, 280, 0.6], [lowerLeft, 80, 0]),
    ),
  }),
  // Tentacles slap the ground one after the other, clockwise around the view.
  row({
    id: 2,
    ...octopus,
    hp: blood(270),
    gold: gold(270),
    sh: 2,
    attack: list(
      clap(1.4, [upperLeft, 90, 0.45], [upperRight, 250, 0.45], [lowerRight, 290, 0.45], [lowerLeft, 70, 0]),
      shoot(1.4, 4, [lowerLeft, 30, 0.6], [lowerRight, 346, 0]),
      spit(1.2, servant(270, 'ricochet'), 2),
      clap(0, [lowerRight, 280, 0.5], [lowerLeft, 80, 0.5], [upperLeft, 110, 0]),
      strafe(1.4),
    ),
  }),
  // A beam closes one half of the view, while tentacles slap the other half.
  row({
    id: 3,
    ...octopus,
    hp: blood(290),
    gold: gold(290),
    sh: 3,
    attack: list(
      shoot(1.4, 0.5, [lowerLeft, 26, 0]),
      clap(0, [lowerRight, 285, 0.8], [upperRight, 260, 0]),
      strafe(1.4),
      shoot(1.4, 0.5, [lowerRight, 346, 0]),
      clap(0, [lowerLeft, 75, 0.8], [upperLeft, 100, 0]),
      spit(1.2, servant(290, 'ricochet'), 1),
      clap(0, [lowerLeft, 80, 0.6], [lowerRight, 280, 0.6], [upperLeft, 90, 0]),
      strafe(0.6),
    ),
  }),
];

/** Octopus bosses: tentacles at the sides of the view slap the ground, shoot and spit. Only the body can be hurt. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { attack, bloodFor, defaultCells, goldFor, item, list, servantId, skin } from './parts';

const [SLAP, SHOOT, SPIT, SWEEP] = [1, 2, 3, 4];
/** What one tentacle does: it attacks in the direction `angle` (degrees clockwise from up). The next tentacle begins
 *  `gap` seconds later. */
type Step = readonly [tentacle: number, angle: number, gap: number];
const slap = (wait: number, ...steps: readonly Step[]) =>
  attack(wait, 2.6, SLAP, ...steps.map((step) => item(...step)));
/** Tentacles shoot beams. `lasts`: seconds until the wait for the next attack begins, even if beams still shine. */
const shoot = (wait: number, lasts: number, ...steps: readonly Step[]) =>
  attack(wait, lasts, SHOOT, ...steps.map((step) => item(...step)));
/** How many enemies each tentacle spits, by the octopus' skin. Its tentacles show as many warnings. */
export const enemiesPerTentacle = { 1: 2, 2: 2, 3: 1 } as const;
/** Every tentacle spits `countPerTentacle` enemies. */
const spitEnemies = (wait: number, monster: number, countPerTentacle: number, lasts = 3.2) =>
  attack(wait, lasts, SPIT, item(monster, countPerTentacle, 0.6));
/** A beam from the body sweeps the ground below it. */
const sweepBeam = (wait: number, lasts = 2.6) => attack(wait, lasts, SWEEP, '1');

/** Position of a tentacle in fractions of 720 x 1280, and its angle at rest. `number`: place in the list, from 1. */
const tentacle = (number: number, x: number, y: number, angle: number) => `${number}*${item(x, y, angle)}`;
const [upperLeft, upperRight, lowerLeft, lowerRight] = [1, 2, 3, 4];
/** The tentacles stand at the sides, so that the hero can get to the body, and slap inwards. */
const tentacles = list(
  tentacle(upperLeft, -0.02, 0.62, 30),
  tentacle(upperRight, 1.02, 0.62, 330),
  tentacle(lowerLeft, -0.02, 0.16, 15),
  tentacle(lowerRight, 1.02, 0.16, 345),
);
/** Positions of the short limbs beside the body, in fractions of 720 x 1280. */
const limbs = list(item(0.25, 0.795), item(0.75, 0.795), item(0.1, 0.745), item(0.9, 0.745));

const octopus = { tpe: BossType.Octopus, ...defaultCells, tp: '0*388', ip: '0*700', it: 1.6, lb: limbs, te: tentacles };

/** Only the lower tentacles shoot. They hardly turn for it, because a tentacle that turns to shoot kills by touch. */
export const boss_octopus = [
  row({
    id: 1,
    ...octopus,
    hp: bloodFor(250),
    gold: goldFor(250),
    ...skin(1),
    attack: list(
      slap(1.6, [upperLeft, 90, 0.8], [upperRight, 270, 0]),
      spitEnemies(1.2, servantId(250, 'ricochet'), enemiesPerTentacle[1], 1.4),
      sweepBeam(2.5),
      shoot(2.4, 1.2, [lowerLeft, 30, 0.6], [lowerRight, 346, 0]),
      slap(0, [upperLeft, 95, 0.6], [upperRight, 265, 0]),
      slap(1.2, [lowerRight, 280, 0.6], [lowerLeft, 80, 0]),
    ),
  }),
  // Tentacles slap the ground one after the other, clockwise around the view.
  row({
    id: 2,
    ...octopus,
    hp: bloodFor(270),
    gold: goldFor(270),
    ...skin(2),
    attack: list(
      slap(1.4, [upperLeft, 90, 0.45], [upperRight, 250, 0.45], [lowerRight, 290, 0.45], [lowerLeft, 70, 0]),
      shoot(1.4, 4, [lowerLeft, 30, 0.6], [lowerRight, 346, 0]),
      spitEnemies(1.2, servantId(270, 'ricochet'), enemiesPerTentacle[2]),
      slap(2.5, [lowerRight, 280, 0.5], [lowerLeft, 80, 0.5], [upperLeft, 110, 0]),
      sweepBeam(1.4),
    ),
  }),
  // A beam from one side crosses the view, while the tentacles of the other side slap the ground.
  row({
    id: 3,
    ...octopus,
    hp: bloodFor(290),
    gold: goldFor(290),
    ...skin(3),
    attack: list(
      shoot(0.9, 0.5, [lowerLeft, 26, 0]),
      slap(0, [lowerRight, 285, 0.8], [upperRight, 260, 0]),
      sweepBeam(0.9),
      shoot(0.9, 0.5, [lowerRight, 346, 0]),
      slap(0, [lowerLeft, 75, 0.8], [upperLeft, 100, 0]),
      spitEnemies(0.9, servantId(290, 'ricochet'), enemiesPerTentacle[3]),
      slap(0, [lowerLeft, 80, 0.6], [lowerRight, 280, 0.6], [upperLeft, 90, 0]),
      sweepBeam(0.6),

      // second act: tentacles slap the ground from side to side, and two beams cross the view
      slap(0.9, [lowerLeft, 80, 0.6], [upperRight, 260, 0.6], [upperLeft, 100, 0.6], [lowerRight, 280, 0]),
      spitEnemies(0.9, servantId(290, 'ricochet'), enemiesPerTentacle[3]),
      shoot(0.4, 4, [lowerRight, 346, 0.6], [lowerLeft, 30, 0]),
      slap(0, [upperLeft, 90, 0.8], [upperRight, 270, 0]),
      sweepBeam(0.8),
      slap(1, [lowerRight, 285, 0.6], [lowerLeft, 75, 0.6], [upperRight, 260, 0]),
      sweepBeam(0.6),
    ),
  }),
];

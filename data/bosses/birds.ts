/** Bird bosses rush down a marked strip, fire eggs full of enemies, and shoot lasers that can bounce off the sides.
 *
 *  Long fights have acts: first players learn the bird's attacks, and then they come in new combinations. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { attack, bloodFor, defaultCells, goldFor, item, list, servantId, skin, swing, twice } from './parts';

const [RUSH, EGGS, LASERS] = [1, 2, 3];
const [left, right] = [0, 1];

/** Seconds for which a red strip warns before the bird rushes down. */
const RUSH_WARNING = 1;
/** The bird rushes down and flies back. */
const rushDown = (wait: number) =>
  attack(wait, RUSH_WARNING + 2.4, RUSH, item(RUSH_WARNING, RUSH_WARNING, 580, 0.45, 0.9));
/** Seconds for which both muzzles glow as a warning, before they fire together. */
const GLOW = 1;
/** The bird fires two eggs, which land `distance` below the muzzles. `hp`: blood of an egg. */
const layEggs = (wait: number, distance: number, hp: number, monster: number, enemiesPerEgg: number) => {
  const egg = (side: number) => `${item(side, GLOW, 0, -distance, hp, 4)}:${item(monster, enemiesPerEgg)}`;
  return attack(wait, GLOW + 0.6, EGGS, egg(left), egg(right));
};
type Beam = readonly [eye: number, x: number, y: number];
/** Laser beams out of the bird's eyes, after `warn` seconds of warning. The next attack may begin before they end. */
const shootLasers = (wait: number, warn: number, ...beams: readonly Beam[]) =>
  attack(wait, warn + 1.2, LASERS, ...beams.map(([eye, x, y]) => item(eye, warn, 1.4, x, y)));
/** Lasers that burn only for a moment, and are over before the next attack. */
const flashLasers = (wait: number, warn: number, ...beams: readonly Beam[]) =>
  attack(wait, warn + 1, LASERS, ...beams.map(([eye, x, y]) => item(eye, warn, 0.5, x, y)));

/** Beams into the upper corners, which the other beams don't reach. */
const beamsIntoCorners = [
  [left, -1, 0.15],
  [right, 1, 0.15],
] as const;

const bird = { tpe: BossType.Bird, ...defaultCells, tp: '0*340', ip: '0*900', it: 1.6 };

const [stage200, stage220, stage240] = [
  { eggBlood: bloodFor(200, 0.0732), hatchling: servantId(200, 'runner') },
  { eggBlood: bloodFor(220, 0.0858), hatchling: servantId(220, 'runner') },
  { eggBlood: bloodFor(240, 0.0644), hatchling: servantId(240, 'bouncer') },
] as const;

export const boss_bird = [
  row({
    id: 1,
    ...bird,
    hp: bloodFor(200),
    gold: goldFor(200),
    ...skin(1),
    ...swing(160, 130),
    attack: list(
      rushDown(0.8),
      layEggs(0.4, 300, stage200.eggBlood, stage200.hatchling, 5),
      layEggs(0, 560, stage200.eggBlood, servantId(200, 'thorn'), 4),
      shootLasers(0.3, 0.7, [left, -0.5, -1], [right, 0.5, -1]),
      rushDown(0.8),
      layEggs(0.4, 300, stage200.eggBlood, stage200.hatchling, 5),
      layEggs(0, 560, stage200.eggBlood, servantId(200, 'thorn'), 4),
      shootLasers(
        0.3,
        0.8,
        [left, -0.7, -1],
        [left, -0.1, -1],
        [right, 0.1, -1],
        [right, 0.7, -1],
        ...beamsIntoCorners,
      ),
    ),
  }),
  // This bird lays eggs between its rushes, and its first beams cross each other.
  row({
    id: 2,
    ...bird,
    hp: bloodFor(220),
    gold: goldFor(220),
    ...skin(2),
    ...swing(190, 130),
    attack: list(
      rushDown(1),
      layEggs(0.6, 340, stage220.eggBlood, stage220.hatchling, 5),
      shootLasers(0.3, 1, [left, 0.4, -1], [left, -0.5, -1], [right, -0.4, -1], [right, 0.5, -1]),
      layEggs(0.6, 520, stage220.eggBlood, servantId(220, 'thorn'), 3),
      rushDown(2.5),
      shootLasers(0.3, 1, [left, -0.5, -1], [left, -0.1, -1], [right, 0.1, -1], [right, 0.5, -1]),

      // second act: while eggs hatch, lasers that cross each other flash, each time in another place
      layEggs(0.5, 340, stage220.eggBlood, stage220.hatchling, 5),
      flashLasers(0.3, 1, [left, 0.4, -1], [left, -0.2, -1], [right, -0.4, -1], [right, 0.2, -1]),
      flashLasers(0.5, 1, [left, 0.15, -1], [left, -0.8, -1], [right, -0.15, -1], [right, 0.8, -1]),
      flashLasers(0.5, 1, [left, 0.4, -1], [left, -0.2, -1], [right, -0.4, -1], [right, 0.2, -1]),
      rushDown(0.5),

      // third act: four eggs, and two rushes while they hatch
      layEggs(0.6, 340, stage220.eggBlood, stage220.hatchling, 5),
      layEggs(0, 520, stage220.eggBlood, servantId(220, 'thorn'), 3),
      rushDown(0.5),
      rushDown(0.5),
      shootLasers(0.8, 1, [left, -0.5, -1], [left, -0.1, -1], [right, 0.1, -1], [right, 0.5, -1]),
    ),
  }),
  row({
    id: 3,
    ...bird,
    hp: bloodFor(240),
    gold: goldFor(240),
    ...skin(3),
    ...swing(200, 150),
    attack: list(
      ...twice(
        shootLasers(
          0.5,
          0.7,
          [left, -0.7, -1],
          [left, -0.1, -1],
          [right, 0.1, -1],
          [right, 0.7, -1],
          ...beamsIntoCorners,
        ),
        layEggs(0.4, 340, stage240.eggBlood, stage240.hatchling, 6),
        layEggs(0, 500, stage240.eggBlood, servantId(240, 'sprinter'), 4),
        rushDown(1.2),
        rushDown(0.1),
      ),

      // second act: lasers flash in the middle, and then at the sides, with a rush after each flash
      flashLasers(0.4, 0.8, [left, 0, -1], [left, -0.2, -1], [right, 0.2, -1], [right, 0, -1]),
      rushDown(0.2),
      layEggs(0.4, 340, stage240.eggBlood, stage240.hatchling, 6),
      flashLasers(0.4, 0.8, [left, -0.6, -1], [right, 0.6, -1], ...beamsIntoCorners),
      rushDown(0.2),

      // third act: a rush after each pair of eggs, before they hatch
      layEggs(0.6, 340, stage240.eggBlood, servantId(240, 'sprinter'), 4),
      rushDown(0.4),
      layEggs(0.4, 500, stage240.eggBlood, stage240.hatchling, 6),
      rushDown(0.4),

      // last act: lasers and rushes while eggs hatch, and a breath before the last rush
      shootLasers(0.6, 0.8, [left, 0.4, -1], [left, -0.5, -1], [right, -0.4, -1], [right, 0.5, -1]),
      layEggs(0.4, 340, stage240.eggBlood, stage240.hatchling, 6),
      layEggs(0, 500, stage240.eggBlood, servantId(240, 'sprinter'), 4),
      rushDown(0.6),
      shootLasers(0.3, 0.8, [left, -0.7, -1], [left, -0.1, -1], [right, 0.1, -1], [right, 0.7, -1]),
      rushDown(1.5),
    ),
  }),
];

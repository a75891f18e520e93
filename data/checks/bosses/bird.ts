/** Checks the rows of birds: their rushes, eggs and lasers. */
import {
  E_BossBirdAttack,
  EYE_DISTANCE,
  LASER_DELAY,
  SECONDS_ON_GROUND,
} from '../../../src/battle/boss/bird/CEntityBossBird';
import { RADIUS as EGG_RADIUS } from '../../../src/battle/boss/bird/Egg';
import { HALF_WIDTH as LASER_SIDE } from '../../../src/battle/boss/hazards/lasers';
import { GConfig } from '../../../src/config/GConfig';
import type { Fault, Rules } from '../index';
import { readNumbers } from '../references';
import {
  type AttackForms,
  attacksOfTwoRounds,
  canEscape,
  hasNumbers,
  isTooSoon,
  itemListCheck,
  LEAST_WARNING,
  oneItemCheck,
  type ParameterCheck,
  type PointCheck,
  readAttacksWithItems,
  SAFE_DISTANCE,
} from './common';

/**
 * Each egg is six numbers joined by "*", optionally followed by ":monster*count" groups. An egg
 * without groups passes, since `every` holds for an empty list. Empty parameters still split into
 * one empty egg, which fails. Only the first wrong egg is reported.
 */
const checkEggs: ParameterCheck = (parameters) => {
  const isEgg = (text: string) => {
    const [egg = '', ...enemies] = text.split(':');
    return hasNumbers(egg, 6) && enemies.every((group) => hasNumbers(group, 2));
  };
  const wrong = parameters.split('&').find((text) => !isEgg(text));
  return wrong === undefined ? null : `"${wrong}" must have 6 numbers, and then ":monster*count" for what hatches`;
};

/**
 * Reads the second number of the part before the first ":". The `!` relies on the form that
 * `checkEggs` demands.
 */
const secondsInCannon = (egg: string) => readNumbers(egg.split(':')[0]!)[1]!;

/**
 * The keys are the attack numbers in the rows. The warning is the first number of a rush, but the
 * second of an egg or a laser beam.
 */
export const birdAttacks: AttackForms = {
  1: { check: oneItemCheck(5), warningSeconds: (rush) => readNumbers(rush)[0]! },
  // the cannons glow as a warning until the eggs leave
  2: { check: checkEggs, warningSeconds: secondsInCannon },
  3: { check: itemListCheck(5), warningSeconds: (beam) => readNumbers(beam)[1]! },
};

const { Spurt: RUSH, Missile: LAY_EGGS, Laster: SHOOT_LASERS } = E_BossBirdAttack;
/** Point in the view between the bird's eyes when it shoots: the bone "yanguang" of `skel_boss_bird`. */
const EYES = { x: 360, y: 960 };
/** Half the width of the images `l_b_…`. */
const HALF_LASER = 20;
/** Distance of each cannon from the bird's middle in the animations of `skel_boss_bird`. */
const CANNON_DISTANCE = 160;
const HALF_VIEW_WIDTH = 360;

/** Makes a check whether a point below the bird's eyes is safe from all lasers that point down. */
const safeFromLasers =
  (beams: readonly (readonly number[])[]): PointCheck =>
  (x, y) =>
    beams.every(([eye = 0, , , sideways = 0, up = 0]) => {
      // A beam that is level or points up can't reach points below the eyes. Leaving here also
      // keeps the next line from dividing by zero.
      if (up >= 0) return true;
      const slope = sideways / -up;
      // distance from the left side if the laser didn't bounce off the sides; its real path repeats after two bounces
      const width = 2 * LASER_SIDE;
      const straight = LASER_SIDE + (eye === 0 ? -EYE_DISTANCE : EYE_DISTANCE) + slope * (EYES.y - y);
      // The second modulo is needed because `%` keeps the minus sign of a laser that went past the
      // left side. With a width of 100, -30 becomes 170, which the next line folds back to 30; 130
      // folds to 70.
      const fromLeft = ((straight % (2 * width)) + 2 * width) % (2 * width);
      const laserX = EYES.x - LASER_SIDE + Math.min(fromLeft, 2 * width - fromLeft);
      // `x - laserX` is measured horizontally, but the margin of 44 is across the beam, so a
      // slanted beam needs more. At a slope of 0.75 the factor is 1.25 and the point must be more
      // than 55 away.
      return Math.abs(x - laserX) > (HALF_LASER + SAFE_DISTANCE) * Math.hypot(1, slope);
    });

export const birdRules: Rules = {
  *'a bird has time for each rush, and lays eggs in time and where the hero can break them'(): Generator<Fault> {
    for (const { id, attack } of Object.values(GConfig.MapBossBirdDict))
      for (const { attackNumber, lasts, type, params, items } of readAttacksWithItems(attack)) {
        const at = `boss_bird ${id}, attack ${attackNumber}`;
        if (type === RUSH) {
          const [, wait = 0, , down = 0, back = 0] = readNumbers(params);
          const needed = wait + down + SECONDS_ON_GROUND + back;
          if (lasts < needed) yield `${at}: the rush needs ${needed.toFixed(2)} seconds, but the attack has ${lasts}`;
        }
        if (type !== LAY_EGGS) continue;

        if (new Set(items.map(secondsInCannon)).size > 1)
          yield `${at}: all eggs must leave at the same time, because the cannons glow only until the first one`;
        for (const egg of items) {
          const [side, , x = 0] = readNumbers(egg.split(':')[0]!);
          // Side 0 is the cannon at -160, any other side the one at 160, and `x` shifts the egg
          // from there. Side 0 with -100 lands at -260, which counts as 260 beside the middle.
          const landsAt = Math.abs((side === 0 ? -CANNON_DISTANCE : CANNON_DISTANCE) + x);
          const most = HALF_VIEW_WIDTH - EGG_RADIUS;
          if (landsAt > most) yield `${at}: an egg lands ${landsAt} beside the middle; at most ${most} are allowed`;
        }
      }
  },

  *'lasers of a bird leave gaps near the hero, and are over in time before the bird comes down or shoots again'(): Generator<Fault> {
    for (const { id, attack } of Object.values(GConfig.MapBossBirdDict)) {
      // Carried through both rounds, so lasers of the last attack are also compared with the first
      // attacks of the next round.
      let lasersUntil = 0;
      for (const { attackNumber, startsAt, type, items } of attacksOfTwoRounds(attack)) {
        const at = `boss_bird ${id}, attack ${attackNumber}`;
        const [, secondsUntilRush = 0] = readNumbers(items[0]!);
        if (type === RUSH && isTooSoon(startsAt + secondsUntilRush - lasersUntil))
          yield `${at}: the hero needs ${LEAST_WARNING} seconds between the lasers and the rush`;
        if (type !== SHOOT_LASERS) continue;

        const beams = items.map(readNumbers);
        const firesAfter = LASER_DELAY + Math.min(...beams.map(([, seconds = 0]) => seconds));
        if (isTooSoon(startsAt + firesAfter - lasersUntil))
          yield `${at}: the hero needs ${LEAST_WARNING} seconds between the lasers before and these`;
        // The beam that starts last need not end last: one from second 1 that burns 2 outlasts one
        // from second 2 that burns 0.5. So the largest sum counts.
        const endsAfter = LASER_DELAY + Math.max(...beams.map(([, seconds = 0, burns = 0]) => seconds + burns));
        lasersUntil = startsAt + endsAfter;

        const isSafe = safeFromLasers(beams);
        // Tries starting points 40 apart, with x from 40 to 680 and y from 40 to 720. One point
        // without an escape is enough for a fault.
        for (let x = 40; x < 720; x += 40)
          for (let y = 40; y < EYES.y - 200; y += 40)
            if (!canEscape(x, y, isSafe)) yield `${at}: the hero can't escape from ${x}, ${y}; use fewer lasers`;
      }
    }
  },
};

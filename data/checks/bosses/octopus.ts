/** Checks the rows of octopuses: their tentacles. */
import { LASER_LEAN } from '../../../src/battle/boss/hazards/lasers';
import { E_BossOctopusAttack } from '../../../src/battle/boss/octopus/CEntityBossOctopus';
import { secondsUntilRest, type TentacleAttack } from '../../../src/battle/boss/octopus/Tentacle';
import { GConfig } from '../../../src/config/GConfig';
import type { Fault, Rules } from '../index';
import { readNumbers } from '../references';
import {
  type AttackForms,
  acceptAnything,
  attacksOfTwoRounds,
  hasNumbers,
  itemListCheck,
  oneItemCheck,
  readAttacksWithItems,
} from './common';

export const octopusAttacks: AttackForms = {
  1: { check: itemListCheck(3) },
  2: { check: itemListCheck(3) },
  3: { check: oneItemCheck(3) },
  4: { check: acceptAnything },
};

const { Clap: SLAP, Laster: SHOOT, Missile: SPIT } = E_BossOctopusAttack;
/**
 * Gives the name under which `secondsUntilRest` knows each attack that moves tentacles. Kinds that
 * are missing here must not reach that call.
 */
const tentacleAttacks: Readonly<Record<number, TentacleAttack>> = { [SLAP]: 'clap', [SHOOT]: 'shoot', [SPIT]: 'spit' };
/** Length of a tentacle in the animation `idle` of `skel_boss_octopus_tentacle`. */
const TENTACLE_LENGTH = 440;
/** Half the width of the passage to the octopus that must stay free. */
const HALF_PASSAGE = 130;
/** Largest angle in degrees by which a tentacle may turn to shoot, because its touch kills. */
const MOST_TURN = 8;

export const octopusRules: Rules = {
  *'an octopus has all tentacles that its attacks use'(): Generator<Fault> {
    for (const { id, tentacle, attack } of Object.values(GConfig.MapBossOctopusDict)) {
      const tentacles = tentacle.split('#');
      // The first two characters, a number of one digit and its separator, are cut off, so three
      // numbers remain to be checked. The rules here find a tentacle by its place in the list, not
      // by the number written in front.
      for (const text of tentacles)
        if (!hasNumbers(text.slice(2), 3)) yield `boss_octopus ${id}, te: "${text}" must look like "number*x*y*angle"`;

      for (const { attackNumber, type, items } of readAttacksWithItems(attack)) {
        const listsTentacles = type === SLAP || type === SHOOT;
        if (!listsTentacles) continue;
        // Tentacles count from 1, so number 1 is entry 0 of the list. A missing number becomes 0,
        // finds nothing and is reported too.
        for (const [number = 0] of items.map(readNumbers))
          if (!tentacles[number - 1])
            yield `boss_octopus ${id}, attack ${attackNumber}: there is no tentacle ${number}, only 1 to ${tentacles.length}`;
      }
    }
  },

  *'tentacles leave the way to the octopus free, and hardly turn to shoot'(): Generator<Fault> {
    for (const { id, tentacle, attack, target_pos } of Object.values(GConfig.MapBossOctopusDict)) {
      const tentacles = tentacle.split('#').map((text) => readNumbers(text.slice(2)) as [number, number, number]);

      // the hero must be able to walk straight up until the knives reach the body
      for (const [i, [x, y, angle]] of tentacles.entries()) {
        const radians = (angle * Math.PI) / 180;
        // Walks along the tentacle from its root to its tip in steps of 10, which tests 45 points.
        // A coarser step could jump over a corner of the passage.
        for (let along = 0; along <= TENTACLE_LENGTH; along += 10) {
          // The position is a share of the 720 by 1280 screen, measured here from its middle, so a
          // share of 0.5 gives 0. Angle 0 points straight up, and angle 90 moves the tip by 440 to
          // the right.
          const pointX = 720 * (x - 0.5) + along * Math.sin(radians);
          const pointY = 1280 * (y - 0.5) + along * Math.cos(radians);
          const isInPassage = pointY < target_pos.y - 150 && Math.abs(pointX - target_pos.x) < HALF_PASSAGE;
          if (!isInPassage) continue;
          yield `boss_octopus ${id}, te: tentacle ${i + 1} blocks the hero's way up to the body`;
          // One point in the passage is enough; without this, the same tentacle would be reported
          // for many points.
          break;
        }
      }

      for (const { attackNumber, type, items } of readAttacksWithItems(attack)) {
        if (type !== SHOOT) continue;
        for (const [number = 0, angle = 0] of items.map(readNumbers)) {
          // A tentacle that isn't in the list counts as resting at 0 degrees here; the rule about
          // missing tentacles reports it.
          const angleAtRest = tentacles[number - 1]?.[2] ?? 0;
          // Brings the difference into the range from -180 up to 180, so that the shorter way
          // round counts. A difference of 350 gives 890 % 360 - 180 = -10, a turn of 10 degrees
          // and not of 350.
          const turn = ((angle - LASER_LEAN - angleAtRest + 540) % 360) - 180;
          if (Math.abs(turn) > MOST_TURN)
            yield `boss_octopus ${id}, attack ${attackNumber}: tentacle ${number} turns by ${turn} degrees to shoot; at most ${MOST_TURN} are allowed`;
        }
      }
    }
  },

  *'a tentacle is back at rest before its next attack'(): Generator<Fault> {
    for (const { id, tentacle, attack } of Object.values(GConfig.MapBossOctopusDict)) {
      // For each tentacle, the second of the fight at which it is back at rest. All of them are
      // free at 0, and the times carry over from one attack to the next, also into the second
      // round.
      const restsAt = tentacle.split('#').map(() => 0);
      // Steps for a spit, which lists no tentacles: each step has only a number, so the seconds to
      // the next step default to 0 and all tentacles start together.
      const everyTentacle = restsAt.map((_, i) => [i + 1]);
      for (const { attackNumber, startsAt, type, items } of attacksOfTwoRounds(attack)) {
        let begins = startsAt;
        const listsTentacles = type === SLAP || type === SHOOT;
        const otherSteps = type === SPIT ? everyTentacle : [];
        const steps = listsTentacles ? items.map(readNumbers) : otherSteps;
        for (const [number = 0, , secondsToNext = 0] of steps) {
          // A tentacle that rests at 12.5 but must begin at 11 is 1.5 seconds short. Beginning
          // exactly when it comes to rest is allowed.
          const secondsLeft = restsAt[number - 1]! - begins;
          if (secondsLeft > 0)
            yield `boss_octopus ${id}, attack ${attackNumber}: tentacle ${number} needs ${secondsLeft.toFixed(2)} seconds more until it is back`;
          // This must follow the test above, which needs the end of the tentacle's previous use.
          // `begins` moves on only afterwards, because the third number is the gap before the next
          // step.
          restsAt[number - 1] = begins + secondsUntilRest(tentacleAttacks[type]!, number);
          begins += secondsToNext;
        }
      }
    }
  },
};

/** Checks the rows of scorpions: their dashes and missiles. */
import { readAttacks } from '../../../src/battle/boss/AttackSchedule';
import { E_BossMoveType } from '../../../src/battle/boss/moves/moves';
import { E_BossScorpionAttack, MISSILE_SECONDS } from '../../../src/battle/boss/scorpion/CEntityBossScorpion';
import { GConfig } from '../../../src/config/GConfig';
import type { Fault, Rules } from '../index';
import { readNumbers } from '../references';
import {
  type AttackForms,
  attacksOfTwoRounds,
  isTooSoon,
  itemListCheck,
  LEAST_WARNING,
  oneItemCheck,
  type ParameterCheck,
} from './common';

/**
 * The form is tested first, so that the numbers can be read. Speed must be above 0 because the
 * rule below divides the distance by it.
 */
const checkDash: ParameterCheck = (parameters) => {
  const fault = oneItemCheck(4)(parameters);
  if (fault) return fault;
  const [, , speed = 0, distance = 0] = readNumbers(parameters);
  return speed > 0 && distance > 0 ? null : `"${parameters}" needs a speed and a distance above 0`;
};

/**
 * The warning is the first number of a dash, its time to aim, and the second number of a missile,
 * its delay. `faultOfAttack` compares each of them with `LEAST_WARNING`.
 */
export const scorpionAttacks: AttackForms = {
  1: { check: checkDash, warningSeconds: (dash) => readNumbers(dash)[0]! },
  2: { check: itemListCheck(2), warningSeconds: (missile) => readNumbers(missile)[1]! },
};

const { Spurt: DASH, Missile: DROP_MISSILES } = E_BossScorpionAttack;

export const scorpionRules: Rules = {
  *'a scorpion has time for each dash, and never turns or starts to run without a sign'(): Generator<Fault> {
    for (const { id, attack, move_type } of Object.values(GConfig.MapBossScorpionDict)) {
      // after a dash, a scorpion that bounces about would suddenly go on in its old direction
      if (move_type !== E_BossMoveType.Follow)
        yield `boss_scorpion ${id}, mt: must be ${E_BossMoveType.Follow} (follow the hero), not ${move_type}`;

      const attacks = readAttacks(attack);
      for (const [i, { type, lasts, params }] of attacks.entries()) {
        if (type !== DASH) continue;

        const at = `boss_scorpion ${id}, attack ${i + 1}`;
        const [aim = 0, turn = 0, speed = 0, distance = 0] = readNumbers(params);
        // The dash consists of aiming, turning and running. With 1 second to aim, 0.5 to turn and
        // a distance of 600 at speed 400, it needs 1 + 0.5 + 1.5 = 3 seconds.
        const needed = aim + turn + distance / speed;
        // The margin of 0.01 lets rounded values pass: for 3 seconds needed, 2.995 is accepted and
        // 2.9 is reported.
        if (lasts < needed - 0.01)
          yield `${at}: the dash needs ${needed.toFixed(2)} seconds, but the attack has ${lasts}`;

        // during a wait the scorpion chases the hero; after a dash, it would start to run without a warning
        const nextWait = attacks[(i + 1) % attacks.length]!.wait;
        // The attacks repeat, so after the last one the wait of the first one counts.
        if (nextWait > 0) yield `${at}: the next attack must have no wait, or the scorpion runs after its dash`;
      }
    }
  },

  *'a scorpion dashes only when its missiles have fallen for a while, so that the hero can flee to each side'(): Generator<Fault> {
    for (const { id, attack } of Object.values(GConfig.MapBossScorpionDict)) {
      // Starts at 0, so a dash before any missiles is measured from the start of the fight.
      let missilesUntil = 0;
      for (const { attackNumber, startsAt, type, items } of attacksOfTwoRounds(attack)) {
        if (type === DROP_MISSILES) {
          const delays = items.map((missile) => readNumbers(missile)[1]!);
          // The latest missile decides, not the last one in the list. The maximum with the old
          // value keeps an earlier attack whose missiles fall for longer.
          missilesUntil = Math.max(missilesUntil, startsAt + Math.max(...delays) + MISSILE_SECONDS);
        }
        if (type === DASH) {
          const [aim = 0, turn = 0] = readNumbers(items[0]!);
          // Seconds between the last missile and the moment when the scorpion starts to run. A
          // dash at 10 with 1 second to aim and 0.5 to turn, after missiles until 10.5, leaves 1
          // second; a negative result means that missiles still fall during the run-up.
          const secondsToFlee = startsAt + turn + aim - missilesUntil;
          if (isTooSoon(secondsToFlee))
            yield `boss_scorpion ${id}, attack ${attackNumber}: the dash must begin ${LEAST_WARNING} seconds after the last missile, not ${secondsToFlee.toFixed(2)}`;
        }
      }
    }
  },
};

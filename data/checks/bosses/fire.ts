/** Checks the rows of fire giants: their lines of fire, and the strikes of their hands. */
import { type Charge, readCharges, readSlams } from '../../../src/battle/boss/fire/attacks';
import { ATTACK_SECONDS, CHARGE_SECONDS } from '../../../src/battle/boss/fire/Head';
import { GConfig } from '../../../src/config/GConfig';
import type { Fault, Rules } from '../index';
import { hasNumbers, itemListCheck, LEAST_WARNING } from './common';

/** Seconds that the fire giant's head needs for an attack. */
const LONGEST_FIRE_ATTACK = CHARGE_SECONDS + ATTACK_SECONDS;
const LEAST_SECONDS_AFTER_JET = 0.6;
/** Least angle in degrees between two lines of fire, so that the hero fits in between. */
const LEAST_FIRE_ANGLE = 25;
const LEAST_STRIKE_SECONDS = 0.8;

/** `secondsToNext`: from the start of this attack to the start of the next one. */
function* faultsOfFire({ lines, jetSeconds }: Charge, secondsToNext: number): Generator<string> {
  const angles = lines.map(([angle]) => angle).sort((a, b) => a - b);
  if (angles.some((angle, i) => angle - angles[i - 1]! < LEAST_FIRE_ANGLE))
    yield `the hero does not fit between the lines; they must be at least ${LEAST_FIRE_ANGLE} degrees apart`;

  const longest = secondsToNext - jetSeconds - LEAST_WARNING;
  if (lines.some(([, burnSeconds]) => burnSeconds > longest))
    yield `fire still burns shortly before the next lines shoot; it may burn for ${longest.toFixed(1)} seconds`;
}

/** Reports attacks that the game can't read. The attacks of fire giants have a form of their own. */
export function* unreadableFireAttacks(): Generator<Fault> {
  for (const { id, enemys, lhands, rhands } of Object.values(GConfig.MapBossFireDict)) {
    for (const [i, entry] of enemys.entries()) {
      const [wait = '', lasts = '', kind = '', items = '', ...more] = entry.split('=');
      const hasTimes = hasNumbers(wait, 1) && hasNumbers(lasts, 1);
      const hasKind = more.length === 0 && (kind === '1' || kind === '2');
      if (!hasTimes || !hasKind || itemListCheck(kind === '1' ? 4 : 2)(items))
        yield `boss_fire ${id}, enemys ${i + 1}: "${entry}" must look like "wait=lasts=1=monster*x*y*delay&…" or "wait=lasts=2=angle*seconds&…"`;
    }
    for (const strike of [...lhands, ...rhands])
      if (!hasNumbers(strike, 6))
        yield `boss_fire ${id}, lh or rh: "${strike}" must look like "wait*out*hold*back*x*y"`;
  }
}

export const fireRules: Rules = {
  *'the fire giant has time for each attack and strike, and players see signs of them'(): Generator<Fault> {
    for (const { id, enemys, lhands, rhands } of Object.values(GConfig.MapBossFireDict)) {
      const charges = readCharges(enemys);
      for (const [i, charge] of charges.entries()) {
        const at = `boss_fire ${id}, enemys ${i + 1}`;
        if (charge.wait < LONGEST_FIRE_ATTACK)
          yield `${at}: it must begin at least ${LONGEST_FIRE_ATTACK.toFixed(2)} seconds after the attack before it, not ${charge.wait}`;
        const secondsToNext = charges[(i + 1) % charges.length]!.wait;
        for (const fault of faultsOfFire(charge, secondsToNext)) yield `${at}: ${fault}`;
        if (charge.enemies.some(([, , , delay]) => delay < LEAST_SECONDS_AFTER_JET))
          yield `${at}: enemies must come at least ${LEAST_SECONDS_AFTER_JET} seconds after the jet of fire, which warns of them`;
      }

      const shortestWait = Math.min(...charges.map(({ wait }) => wait));
      for (const { delay, reachSeconds, holdSeconds, returnSeconds, y } of readSlams([...lhands, ...rhands])) {
        const at = `boss_fire ${id}, lh or rh`;
        const end = delay + reachSeconds + holdSeconds + returnSeconds;
        if (end > shortestWait)
          yield `${at}: a strike ends after ${end} seconds, but the next one can begin after ${shortestWait}`;
        if (y < 0 && reachSeconds < LEAST_STRIKE_SECONDS)
          yield `${at}: a hand reaches out in ${reachSeconds} seconds; players need at least ${LEAST_STRIKE_SECONDS} to get away`;
      }
    }
  },
};

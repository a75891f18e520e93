/** Checks the rows of electric bosses: their arms, and how often they attack. */
import { PAUSE as ELECTRIC_PAUSE } from '../../../src/battle/boss/electric/CEntityBossElectr';
import { readShots } from '../../../src/battle/boss/electric/rows';
import { GConfig } from '../../../src/config/GConfig';
import type { Fault, Rules } from '../index';
import { hasNumbers, itemListCheck } from './common';

const LONGEST_ELECTRIC_PAUSE = 5;
/** Before a line shoots, the animation `idle` of `skel_electr_ball` shows players where it will turn: a violet area
 *  reaches this many degrees from its start. */
const DEGREES_WITH_WARNING = 50;

/** Reports attacks that the game can't read. The attacks of electric bosses have a form of their own. */
export function* unreadableElectricAttacks(): Generator<Fault> {
  for (const { id, attack } of Object.values(GConfig.MapBossElectrDict))
    for (const [i, entry] of attack.entries()) {
      const [times = '', enemies, ...more] = entry.split('=');
      const hasEnemies = enemies === undefined || !itemListCheck(2)(enemies);
      if (!hasNumbers(times, 2) || more.length > 0 || !hasEnemies)
        yield `boss_electr ${id}, attack ${i + 1}: "${entry}" must look like "wait*lasts" or "wait*lasts=monster*delay&…"`;
    }
}

export const electricRules: Rules = {
  *'an electric boss attacks often enough, and its lines turn only where players are warned, and never to the next arm'(): Generator<Fault> {
    for (const { id, attack, enemys, speed_rotate } of Object.values(GConfig.MapBossElectrDict)) {
      const mostTurn = Math.min((0.9 * 360) / enemys.length, DEGREES_WITH_WARNING);
      const shots = readShots(attack);
      for (const [i, { lasts, servants }] of shots.entries()) {
        const at = `boss_electr ${id}, attack ${i + 1}`;
        const pause = lasts + ELECTRIC_PAUSE + shots[(i + 1) % shots.length]!.wait;
        if (pause > LONGEST_ELECTRIC_PAUSE)
          yield `${at}: the next attack comes after ${pause.toFixed(1)} seconds; it must come within ${LONGEST_ELECTRIC_PAUSE}`;

        const shootsLines = servants === null;
        const turn = lasts * Math.abs(speed_rotate);
        if (shootsLines && turn > mostTurn)
          yield `${at}: its lines turn by ${turn.toFixed(1)} degrees; with ${enemys.length} arms, at most ${mostTurn.toFixed(1)} are allowed`;
      }
    }
  },

  *'the arms of an electric boss have an angle and blood'(): Generator<Fault> {
    for (const { id, enemys } of Object.values(GConfig.MapBossElectrDict))
      for (const arm of enemys)
        if (!hasNumbers(arm, 2)) yield `boss_electr ${id}, enemys: "${arm}" must look like "angle*blood"`;
  },
};

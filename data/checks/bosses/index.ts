/** Checks the rows of bosses, for example whether the game can read attacks, and whether ice lets the hero escape. Each
 *  kind of boss has its own file, named like its folder in `src/battle/boss/`. */
import { BossType } from '../../../src/common/Types';
import type { Fault, Rules } from '../index';
import { bossRowsWithTable, readNumbers } from '../references';
import { birdAttacks, birdRules } from './bird';
import { circleRules } from './circle';
import { type AttackForms, hasNumbers, LEAST_WARNING, rulesForAllBosses } from './common';
import { electricRules, unreadableElectricAttacks } from './electric';
import { fireRules, unreadableFireAttacks } from './fire';
import { flowerAttacks, flowerRules } from './flower';
import { iceAttacks, iceRules } from './ice';
import { knifeRules } from './knife';
import { octopusAttacks, octopusRules } from './octopus';
import { scorpionAttacks, scorpionRules } from './scorpion';
import { siameseAttacks, siameseRules } from './siamese';
import { snakeRules } from './snake';

/** Forms of the attacks in each table. */
const attackForms: Readonly<Record<string, AttackForms>> = {
  boss_bird: birdAttacks,
  boss_flower: flowerAttacks,
  boss_ice: iceAttacks,
  boss_octopus: octopusAttacks,
  boss_scorpion: scorpionAttacks,
  boss_siamese: siameseAttacks,
};

function faultOfAttack(table: string, entry: string): string | null {
  // the kind of an attack is the last of three numbers, but the first one in the table of siamese bosses
  const isSiamese = table === 'boss_siamese';
  const [times = '', parameters, ...more] = entry.split('=');
  if (!hasNumbers(times, 3) || parameters === undefined || more.length > 0)
    return `"${entry}" must look like "${isSiamese ? 'kind*lasts*wait' : 'wait*lasts*kind'}=parameters"`;

  const kind = readNumbers(times)[isSiamese ? 0 : 2]!;
  const forms = attackForms[table]!;
  const form = forms[kind];
  if (!form) return `kind ${kind} is unknown; the kinds of this boss are ${Object.keys(forms).join(', ')}`;

  const fault = form.check(parameters);
  if (fault) return fault;

  const warnings = form.warningSeconds ? parameters.split('&').map(form.warningSeconds) : [];
  const isTooShort = warnings.some((seconds) => seconds < LEAST_WARNING);
  return isTooShort ? `players must be warned for at least ${LEAST_WARNING} seconds` : null;
}

/** Must be checked before `bossRules`: these read attacks like the game, which leaves out attacks that it can't read. */
export const bossAttackRules: Rules = {
  *'the game can read all attacks, and players are warned of them in time'(): Generator<Fault> {
    for (const [table, row] of bossRowsWithTable()) {
      // the attacks of electric bosses have another form, and are checked below
      if (!('attack' in row) || row.type === BossType.Electr) continue;
      if (!attackForms[table]) {
        yield `${table} ${row.id}, attack: add this table to \`attackForms\` in data/checks/bosses/index.ts`;
        continue;
      }
      for (const [i, entry] of row.attack.entries()) {
        const fault = faultOfAttack(table, entry);
        if (fault) yield `${table} ${row.id}, attack ${i + 1}: ${fault}`;
      }
    }

    yield* unreadableFireAttacks();
    yield* unreadableElectricAttacks();
  },
};

export const bossRules: Rules = {
  ...birdRules,
  ...circleRules,
  ...electricRules,
  ...fireRules,
  ...flowerRules,
  ...iceRules,
  ...knifeRules,
  ...octopusRules,
  ...scorpionRules,
  ...siameseRules,
  ...snakeRules,
  ...rulesForAllBosses,
};

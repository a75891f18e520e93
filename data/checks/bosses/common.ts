/** What the checks of several kinds of bosses need (readers of attacks, the least warning, ways to escape), and the
 *  rules for all bosses. */
import { readAttacks } from '../../../src/battle/boss/AttackSchedule';
import { BossType, EnemyAttr } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { bossHits, planFor } from '../../balance';
import type { Fault, Rules } from '../index';
import { bossesInside, bossRowsWithTable, bossTableNames, readNumbers, relativesOf } from '../references';

/** Whether a text like "1*2*3" consists only of numbers, and `counts` contains how many they are. */
export function hasNumbers(text: string, ...counts: readonly number[]): boolean {
  const fields = text.split('*');
  return counts.includes(fields.length) && fields.every((field) => field !== '' && !Number.isNaN(Number(field)));
}

/** Reads attacks like the game, numbers them from 1, and splits the parameters "item&item" of each. */
export const readAttacksWithItems = (entries: readonly string[]) =>
  readAttacks(entries).map((attack, i) => ({ ...attack, attackNumber: i + 1, items: attack.params.split('&') }));

/** Lists all attacks twice, and says when each starts, in seconds of the fight. Checks need both rounds, because what
 *  the last attack leaves, such as ice, can still be there when the list begins again. */
export function attacksOfTwoRounds(entries: readonly string[]) {
  const attacks = readAttacksWithItems(entries);
  let previousEnd = 0;
  return [...attacks, ...attacks].map((attack) => {
    const startsAt = previousEnd + attack.wait;
    previousEnd = startsAt + attack.lasts;
    return { ...attack, startsAt };
  });
}

/** Returns what is wrong with the parameters of an attack, or null. */
export type ParameterCheck = (parameters: string) => string | null;

/** Makes a check that the parameters are one item, like "1*2*3". `counts`: how many numbers the item may have. */
export const oneItemCheck =
  (...counts: number[]): ParameterCheck =>
  (parameters) =>
    hasNumbers(parameters, ...counts) ? null : `"${parameters}" must have ${counts.join(' or ')} numbers`;

/** Makes a check that the parameters are items, like "1*2*3&4*5*6". `counts`: how many numbers each item may have. */
export const itemListCheck =
  (...counts: number[]): ParameterCheck =>
  (parameters) => {
    const wrong = parameters.split('&').map(oneItemCheck(...counts));
    return wrong.find((fault) => fault !== null) ?? null;
  };

export const acceptAnything: ParameterCheck = () => null;

/** How one kind of attack is written in the rows. */
interface AttackForm {
  check: ParameterCheck;
  /** Reads the seconds of warning from one item of the parameters. */
  warningSeconds?: (item: string) => number;
}
/** The kinds of attacks of a boss, by their numbers in its rows. */
export type AttackForms = Readonly<Record<number, AttackForm>>;

export const LEAST_WARNING = 0.6;
/** Whether too few seconds lie between two dangers. A thousandth may be missing, because sums of seconds are not exact. */
export const isTooSoon = (seconds: number) => seconds < LEAST_WARNING - 0.001;

export const SAFE_DISTANCE = 24;
const LONGEST_ESCAPE = 180;

export type PointCheck = (x: number, y: number) => boolean;
/** Whether the hero can get from a point to a safe one, in one of 16 directions: at most `LONGEST_ESCAPE` far, and not
 *  through a blocked point. Points near the edges of the view (720 by 1280) never count as safe. */
export function canEscape(x: number, y: number, isSafe: PointCheck, isBlocked: PointCheck = () => false): boolean {
  const angles = Array.from({ length: 16 }, (_, i) => (Math.PI * i) / 8);
  return angles.some((angle) => {
    for (let distance = 0; distance <= LONGEST_ESCAPE; distance += LONGEST_ESCAPE / 9) {
      const [pointX, pointY] = [x + distance * Math.cos(angle), y + distance * Math.sin(angle)];
      const edgeDistance = Math.min(pointX, 720 - pointX, pointY, 1280 - pointY);
      if (edgeDistance >= SAFE_DISTANCE && isSafe(pointX, pointY)) return true;
      if (isBlocked(pointX, pointY)) return false;
    }
    return false;
  });
}

/** Returns all rows with the columns of `ConfigMapBossBaseData`. */
export const rowsWithBaseColumns = () => bossRowsWithTable().flatMap(([, row]) => ('die_boss' in row ? [row] : []));

/** Returns the blood of a boss, its forerunners and bosses that come out of it, without parts that may survive. */
function totalBlood([kind, id]: readonly number[]): number {
  const row = GConfig.getConfigBossData(kind as BossType, id!);
  if (!row) return 0;
  const sum = (numbers: readonly number[]) => numbers.reduce((all, one) => all + one, 0);

  const isSnake = 'list_hp' in row;
  if (isSnake) return sum(row.list_hp);

  // the rows of Circle and the knife boss contain no blood, but name the enemies that have it
  const bloodOfEnemy = (enemy: number) => GConfig.getEnemyData(enemy)!.blood.x;
  if ('list_enemy' in row) return sum(row.list_enemy.map(bloodOfEnemy));
  if ('enemyId' in row) return bloodOfEnemy(row.enemyId);

  const headCount = 'head' in row ? row.head.length : 1;
  return row.hp * headCount + sum(relativesOf(row).map(totalBlood));
}

const bossStagesThatGiveWeapon = [10, 30, 200, 250];

export const rulesForAllBosses: Rules = {
  *'what comes out of a dying boss can fly out of it, and stays until the hero kills it'(): Generator<Fault> {
    for (const row of rowsWithBaseColumns()) {
      const at = `${bossTableNames[row.type]} ${row.id}`;
      for (const [kind, id] of bossesInside(row)) {
        const child = rowsWithBaseColumns().find((other) => other.type === kind && other.id === id);
        if (!child || 'preBoss' in child) yield `${at}, dboss: bosses of kind ${kind} can't come out of another boss`;
      }

      for (const entry of row.die_enemys ? row.die_enemys.split('#') : []) {
        const monster = GConfig.getEnemyData(readNumbers(entry)[0]!);
        const skillKinds = monster?.attr.map((skill) => GConfig.getAttrData(skill)?.attr) ?? [];
        const leaves = skillKinds.some((kind) => kind === EnemyAttr.bulScreen || kind === EnemyAttr.TrackOnce);
        if (!monster?.moveType || leaves)
          yield `${at}, denemys: "${entry}" must name a monster that moves by itself and never leaves the view`;
      }
    }
  },

  *'if a stage gives a second weapon, its boss is of a kind that drops one'({ maps }): Generator<Fault> {
    for (const level of bossStagesThatGiveWeapon) {
      const kinds = GConfig.getMapBossData(maps.get(level)?.boss?.oId ?? 0)?.type ?? [];
      if (kinds.some((kind) => kind === BossType.Circle || kind === BossType.Siamese))
        yield `map_${level} boss, oId: this kind of boss drops no second weapon`;
    }
  },

  *'a boss stands inside every view'(): Generator<Fault> {
    for (const [table, row] of bossRowsWithTable()) {
      const cell = 'target_pos' in row ? 'tp' : 'ep';
      const { x, y } = 'target_pos' in row ? row.target_pos : 'end_pos' in row ? row.end_pos : { x: 0, y: 0 };
      if (Math.abs(x) > 200 || Math.abs(y) > 540)
        yield `${table} ${row.id}, ${cell}: ${x}*${y} is too far from the middle of the view; 200*540 is the limit`;
    }
  },

  *'a boss takes as many hits as `bossHits` in data/balance.ts says'({ maps }): Generator<Fault> {
    for (const [level, { boss }] of maps) {
      const { type = [], bId = [] } = GConfig.getMapBossData(boss?.oId ?? 0) ?? {};
      const blood = type.reduce((sum, kind, i) => sum + totalBlood([kind, bId[i]!]), 0);
      const hits = blood / planFor(level).attack;
      const wanted = (bossHits as Readonly<Record<number, number>>)[level] ?? 0;
      // the blood in the rows is rounded
      if (!(Math.abs(hits - wanted) <= 0.01 * wanted))
        yield `map_${level} boss: it takes ${Math.round(hits)} hits instead of ${wanted}; the shares of blood in data/bosses must add up to 1`;
    }
  },
};

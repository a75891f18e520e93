/** Checks the rows of bosses, for example whether the game can read attacks, and whether ice lets the hero escape. */
import { readAttacks } from '../../src/battle/boss/AttackSchedule';
import {
  E_BossBirdAttack,
  EYE_DISTANCE,
  LASER_DELAY,
  SECONDS_ON_GROUND,
} from '../../src/battle/boss/bird/CEntityBossBird';
import { RADIUS as EGG_RADIUS } from '../../src/battle/boss/bird/Egg';
import { PAUSE as ELECTRIC_PAUSE } from '../../src/battle/boss/electric/CEntityBossElectr';
import { readShots } from '../../src/battle/boss/electric/rows';
import { type Charge, readCharges, readSlams } from '../../src/battle/boss/fire/attacks';
import { ATTACK_SECONDS, CHARGE_SECONDS } from '../../src/battle/boss/fire/Head';
import { LASER_LEAN, HALF_WIDTH as LASER_SIDE } from '../../src/battle/boss/hazards/lasers';
import { DEADLY_SHARE } from '../../src/battle/boss/hazards/strikes';
import { CHILL_DELAY, E_BossIceAttack } from '../../src/battle/boss/ice/CEntityBossIce';
import { E_BossMoveType } from '../../src/battle/boss/moves/moves';
import { E_BossOctopusAttack } from '../../src/battle/boss/octopus/CEntityBossOctopus';
import { secondsUntilRest, type TentacleAttack } from '../../src/battle/boss/octopus/Tentacle';
import { E_BossScorpionAttack, MISSILE_SECONDS } from '../../src/battle/boss/scorpion/CEntityBossScorpion';
import { BossType, EnemyAttr } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import { bossHits, planFor } from '../balance';
import type { Fault, Rules } from './index';
import { bossesInside, bossRowsWithTable, bossTableNames, forerunnerWaves, readNumbers } from './references';

/** Whether a text like "1*2*3" consists only of numbers, and `counts` contains how many they are. */
function hasNumbers(text: string, ...counts: readonly number[]): boolean {
  const fields = text.split('*');
  return counts.includes(fields.length) && fields.every((field) => field !== '' && !Number.isNaN(Number(field)));
}

/** Reads attacks like the game, and splits the parameters "item&item" of each. */
const readAttacksWithItems = (entries: readonly string[]) =>
  readAttacks(entries).map((attack) => ({ ...attack, items: attack.params.split('&') }));

/** Returns what is wrong with the parameters of an attack, or null. */
type ParameterCheck = (parameters: string) => string | null;

/** Makes a check that the parameters are one item, like "1*2*3". `counts`: how many numbers the item may have. */
const oneItemCheck =
  (...counts: number[]): ParameterCheck =>
  (parameters) =>
    hasNumbers(parameters, ...counts) ? null : `"${parameters}" must have ${counts.join(' or ')} numbers`;

/** Makes a check that the parameters are items, like "1*2*3&4*5*6". `counts`: how many numbers each item may have. */
const itemListCheck =
  (...counts: number[]): ParameterCheck =>
  (parameters) => {
    const wrong = parameters.split('&').map(oneItemCheck(...counts));
    return wrong.find((fault) => fault !== null) ?? null;
  };

const checkDash: ParameterCheck = (parameters) => {
  const fault = oneItemCheck(4)(parameters);
  if (fault) return fault;
  const [, , speed = 0, distance = 0] = readNumbers(parameters);
  return speed > 0 && distance > 0 ? null : `"${parameters}" needs a speed and a distance above 0`;
};

const checkEggs: ParameterCheck = (parameters) => {
  const isEgg = (text: string) => {
    const [egg = '', ...enemies] = text.split(':');
    return hasNumbers(egg, 6) && enemies.every((group) => hasNumbers(group, 2));
  };
  const wrong = parameters.split('&').find((text) => !isEgg(text));
  return wrong === undefined ? null : `"${wrong}" must have 6 numbers, and then ":monster*count" for what hatches`;
};

const acceptAnything: ParameterCheck = () => null;

/** Table -> kind of attack -> check of the parameters. */
const parameterChecks: Readonly<Record<string, Readonly<Record<number, ParameterCheck>>>> = {
  boss_ice: { 1: itemListCheck(5, 8), 2: oneItemCheck(2) },
  boss_scorpion: { 1: checkDash, 2: itemListCheck(2) },
  boss_bird: { 1: oneItemCheck(5), 2: checkEggs, 3: itemListCheck(5) },
  boss_octopus: { 1: itemListCheck(3), 2: itemListCheck(3), 3: oneItemCheck(3), 4: acceptAnything },
  boss_flower: { 1: itemListCheck(4), 2: itemListCheck(5), 3: itemListCheck(3), 4: acceptAnything, 5: oneItemCheck(2) },
  boss_siamese: { 1: oneItemCheck(1), 2: oneItemCheck(3) },
};

const secondsInCannon = (egg: string) => readNumbers(egg.split(':')[0]!)[1]!;

/** Functions that read an attack's seconds of warning from its parameters, by boss table and kind of attack. */
const warningSeconds: Readonly<Record<string, (parameters: string) => readonly number[]>> = {
  'boss_ice 1': (parameters) => parameters.split('&').map((stab) => readNumbers(stab)[3]!),
  'boss_scorpion 1': (parameters) => [readNumbers(parameters)[0]!],
  'boss_scorpion 2': (parameters) => parameters.split('&').map((missile) => readNumbers(missile)[1]!),
  'boss_bird 1': (parameters) => [readNumbers(parameters)[0]!],
  // the cannons glow as a warning until the first egg leaves
  'boss_bird 2': (parameters) => [Math.min(...parameters.split('&').map(secondsInCannon))],
  'boss_bird 3': (parameters) => parameters.split('&').map((beam) => readNumbers(beam)[1]!),
};
const LEAST_WARNING = 0.6;
/** Whether too few seconds lie between two dangers. A thousandth may be missing, because sums of seconds are not exact. */
const isTooSoon = (seconds: number) => seconds < LEAST_WARNING - 0.001;

function faultOfAttack(table: string, entry: string): string | null {
  // the kind of an attack is the last of three numbers, but the first one in the table of siamese bosses
  const isSiamese = table === 'boss_siamese';
  const [times = '', parameters, ...more] = entry.split('=');
  if (!hasNumbers(times, 3) || parameters === undefined || more.length > 0)
    return `"${entry}" must look like "${isSiamese ? 'kind*lasts*wait' : 'wait*lasts*kind'}=parameters"`;

  const kind = readNumbers(times)[isSiamese ? 0 : 2]!;
  const checks = parameterChecks[table]!;
  const checkParameters = checks[kind];
  if (!checkParameters) return `kind ${kind} is unknown; the kinds of this boss are ${Object.keys(checks).join(', ')}`;

  const fault = checkParameters(parameters);
  if (fault) return fault;

  const warnings = warningSeconds[`${table} ${kind}`]?.(parameters) ?? [];
  const isTooShort = warnings.some((seconds) => seconds < LEAST_WARNING);
  return isTooShort ? `players must be warned for at least ${LEAST_WARNING} seconds` : null;
}

const { Enemy: STAMP, Speed: BREATHE } = E_BossIceAttack;
/** Seconds until the event "hanqi" in the animation `bellow_1` of `skel_boss_ice`. */
const SECONDS_UNTIL_BREATH = 0.7;
/** Width of the image `enemy_warning`, which announces ice. */
const WARNING_WIDTH = 200;
const SAFE_DISTANCE = 24;
const LONGEST_ESCAPE = 180;

/** Ice that comes out of the ground at `from` and is gone at `until`, in seconds of the fight. */
interface Ice {
  x: number;
  y: number;
  radius: number;
  from: number;
  until: number;
}

function readIce(stab: string, attackTime: number): Ice {
  const [x = 0, y = 0, scale = 0, warning = 0, stays = 0] = readNumbers(stab);
  const from = attackTime + warning;
  return { x: 720 * x, y: 1280 * y, radius: DEADLY_SHARE * WARNING_WIDTH * scale, from, until: from + stays };
}

const isInsideIce = (ice: readonly Ice[], x: number, y: number, distance = 0) =>
  ice.some((one) => Math.hypot(one.x - x, one.y - y) <= one.radius + distance);

type PointCheck = (x: number, y: number) => boolean;
/** Whether the hero can get from a point to a safe one, in one of 16 directions: at most `LONGEST_ESCAPE` far, and not
 *  through a blocked point. Points near the edges of the view (720 by 1280) never count as safe. */
function canEscape(x: number, y: number, isSafe: PointCheck, isBlocked: PointCheck = () => false): boolean {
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

/** `earlierIce`: ice of the attacks before this one. Some of it may still stand, or come later than the new ice. */
function* faultsOfIce(newIce: readonly Ice[], earlierIce: readonly Ice[], attackTime: number): Generator<string> {
  const hitsUsualPosition = newIce.some(({ x, y }) => Math.abs(x - 360) <= 144 && y >= 256 && y <= 576);
  if (!hitsUsualPosition) yield 'one stab must come where players stand (x from 0.3 to 0.7, y from 0.2 to 0.45)';

  // the hero can wait until then to flee, so earlier ice that is gone by then doesn't matter
  const latestEscape = Math.min(...newIce.map(({ from }) => from)) - LEAST_WARNING;
  const remainingIce = earlierIce.filter(({ until }) => until > latestEscape);
  const ice = [...newIce, ...remainingIce];
  const standing = remainingIce.filter(({ from }) => from <= attackTime);
  const isSafe: PointCheck = (x, y) => !isInsideIce(ice, x, y, SAFE_DISTANCE);
  const isBlocked: PointCheck = (x, y) => isInsideIce(standing, x, y);
  for (let x = 40; x < 720; x += 40)
    for (let y = 40; y < 1280; y += 40)
      if (!isBlocked(x, y) && !canEscape(x, y, isSafe, isBlocked))
        yield `the hero can't escape from ${x}, ${y}; use fewer or smaller stabs, or let earlier ice stay for less long`;
}

const LONGEST_ELECTRIC_PAUSE = 5;
/** Before a line shoots, the animation `idle` of `skel_electr_ball` shows players where it will turn: a violet area
 *  reaches this many degrees from its start. */
const DEGREES_WITH_WARNING = 50;

const { Spurt: DASH, Missile: DROP_MISSILES } = E_BossScorpionAttack;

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
      if (up >= 0) return true;
      const slope = sideways / -up;
      // distance from the left side if the laser didn't bounce off the sides; its real path repeats after two bounces
      const width = 2 * LASER_SIDE;
      const straight = LASER_SIDE + (eye === 0 ? -EYE_DISTANCE : EYE_DISTANCE) + slope * (EYES.y - y);
      const fromLeft = ((straight % (2 * width)) + 2 * width) % (2 * width);
      const laserX = EYES.x - LASER_SIDE + Math.min(fromLeft, 2 * width - fromLeft);
      return Math.abs(x - laserX) > (HALF_LASER + SAFE_DISTANCE) * Math.hypot(1, slope);
    });

/** Seconds that the fire giant's head needs for an attack. */
const LONGEST_FIRE_ATTACK = CHARGE_SECONDS + ATTACK_SECONDS;
const LEAST_SECONDS_AFTER_JET = 0.6;
/** Least angle in degrees between two lines of fire, so that the hero fits in between. */
const LEAST_FIRE_ANGLE = 25;
const LEAST_STRIKE_SECONDS = 0.8;

const { Clap: SLAP, Laster: SHOOT, Missile: SPIT } = E_BossOctopusAttack;
const tentacleAttacks: Readonly<Record<number, TentacleAttack>> = { [SLAP]: 'clap', [SHOOT]: 'shoot', [SPIT]: 'spit' };
/** Length of a tentacle in the animation `idle` of `skel_boss_octopus_tentacle`. */
const TENTACLE_LENGTH = 440;
/** Half the width of the passage to the octopus that must stay free. */
const HALF_PASSAGE = 130;
/** Largest angle in degrees by which a tentacle may turn to shoot, because its touch kills. */
const MOST_TURN = 8;

/** Kinds of bosses that a siamese boss can send before itself. */
const forerunnerKinds: readonly number[] = [BossType.Spider, BossType.Snake, BossType.Electr, BossType.Scorpion];
const bossStagesThatGiveWeapon = [10, 30, 200, 250];

/** `secondsToNext`: from the start of this attack to the start of the next one. */
function* faultsOfFire({ lines, jetSeconds }: Charge, secondsToNext: number): Generator<string> {
  const angles = lines.map(([angle]) => angle).sort((a, b) => a - b);
  if (angles.some((angle, i) => angle - angles[i - 1]! < LEAST_FIRE_ANGLE))
    yield `the hero does not fit between the lines; they must be at least ${LEAST_FIRE_ANGLE} degrees apart`;

  const longest = secondsToNext - jetSeconds - LEAST_WARNING;
  if (lines.some(([, burnSeconds]) => burnSeconds > longest))
    yield `fire still burns shortly before the next lines shoot; it may burn for ${longest.toFixed(1)} seconds`;
}

/** Returns all rows with the columns of `ConfigMapBossBaseData`. */
const rowsWithBaseColumns = () => bossRowsWithTable().flatMap(([, row]) => ('die_boss' in row ? [row] : []));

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

  const forerunners = 'preBoss' in row ? forerunnerWaves(row.preBoss).flat() : [];
  const children = 'die_boss' in row ? bossesInside(row) : [];
  const headCount = 'head' in row ? row.head.length : 1;
  return row.hp * headCount + sum([...forerunners, ...children].map(totalBlood));
}

/** Must be checked before `bossRules`: these read attacks like the game, which leaves out attacks that it can't read. */
export const bossAttackRules: Rules = {
  *'the game can read all attacks, and players are warned of them in time'(): Generator<Fault> {
    for (const [table, row] of bossRowsWithTable()) {
      // the attacks of electric bosses have another form, and are checked below
      if (!('attack' in row) || row.type === BossType.Electr) continue;
      if (!parameterChecks[table]) {
        yield `${table} ${row.id}, attack: add this table to \`parameterChecks\` in data/checks/bosses.ts`;
        continue;
      }
      for (const [i, entry] of row.attack.entries()) {
        const fault = faultOfAttack(table, entry);
        if (fault) yield `${table} ${row.id}, attack ${i + 1}: ${fault}`;
      }
    }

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

    for (const { id, attack } of Object.values(GConfig.MapBossElectrDict))
      for (const [i, entry] of attack.entries()) {
        const [times = '', enemies, ...more] = entry.split('=');
        const hasEnemies = enemies === undefined || !itemListCheck(2)(enemies);
        if (!hasNumbers(times, 2) || more.length > 0 || !hasEnemies)
          yield `boss_electr ${id}, attack ${i + 1}: "${entry}" must look like "wait*lasts" or "wait*lasts=monster*delay&…"`;
      }
  },
};

export const bossRules: Rules = {
  *'ice comes where players stand and lets them escape; after cold air it comes while the hero is still slow'(): Generator<Fault> {
    for (const { id, attack } of Object.values(GConfig.MapBossIceDict)) {
      const attacks = readAttacksWithItems(attack);
      const earlierIce: Ice[] = [];
      let now = 0;
      // two rounds, because ice of a round's last attack may still stand when the next round begins
      for (const [i, { wait, lasts, type, items }] of [...attacks, ...attacks].entries()) {
        now += wait;
        if (type === STAMP) {
          const ice = items.map((stab) => readIce(stab, now));
          const at = `boss_ice ${id}, attack ${(i % attacks.length) + 1}`;
          for (const fault of faultsOfIce(ice, earlierIce, now)) yield `${at}: ${fault}`;
          earlierIce.push(...ice);
        }
        now += lasts;
      }

      for (const [i, { type, lasts, items }] of attacks.entries()) {
        const at = `boss_ice ${id}, attack ${i + 1}`;
        if (type !== BREATHE) continue;

        const [slowSeconds = 0] = readNumbers(items[0]!);
        const slowUntil = SECONDS_UNTIL_BREATH + CHILL_DELAY + slowSeconds;
        const next = attacks[(i + 1) % attacks.length]!;
        const strikeTimes = next.items.map((stab) => lasts + next.wait + (readNumbers(stab)[3] ?? 0));
        if (next.type !== STAMP || strikeTimes.some((time) => time > slowUntil))
          yield `${at}: the next attack must be ice that comes while the hero is still slow`;
      }
    }
  },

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
        const needed = aim + turn + distance / speed;
        if (lasts < needed - 0.01)
          yield `${at}: the dash needs ${needed.toFixed(2)} seconds, but the attack has ${lasts}`;

        // during a wait the scorpion chases the hero; after a dash, it would start to run without a warning
        const nextWait = attacks[(i + 1) % attacks.length]!.wait;
        if (nextWait > 0) yield `${at}: the next attack must have no wait, or the scorpion runs after its dash`;
      }
    }
  },

  *'a scorpion dashes only when its missiles have fallen for a while, so that the hero can flee to each side'(): Generator<Fault> {
    for (const { id, attack } of Object.values(GConfig.MapBossScorpionDict)) {
      let now = 0;
      let missilesUntil = 0;
      const attacks = readAttacksWithItems(attack);
      // two rounds, because missiles may still fall when the list begins again
      for (const [i, { wait, lasts, type, items }] of [...attacks, ...attacks].entries()) {
        now += wait;
        if (type === DROP_MISSILES) {
          const delays = items.map((missile) => readNumbers(missile)[1]!);
          missilesUntil = Math.max(missilesUntil, now + Math.max(...delays) + MISSILE_SECONDS);
        }
        if (type === DASH) {
          const [aim = 0, turn = 0] = readNumbers(items[0]!);
          const secondsToFlee = now + turn + aim - missilesUntil;
          if (isTooSoon(secondsToFlee))
            yield `boss_scorpion ${id}, attack ${(i % attacks.length) + 1}: the dash must begin ${LEAST_WARNING} seconds after the last missile, not ${secondsToFlee.toFixed(2)}`;
        }
        now += lasts;
      }
    }
  },

  *'a bird has time for each rush, and lays eggs in time and where the hero can break them'(): Generator<Fault> {
    for (const { id, attack } of Object.values(GConfig.MapBossBirdDict))
      for (const [i, { lasts, type, params, items }] of readAttacksWithItems(attack).entries()) {
        const at = `boss_bird ${id}, attack ${i + 1}`;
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
          const landsAt = Math.abs((side === 0 ? -CANNON_DISTANCE : CANNON_DISTANCE) + x);
          const most = HALF_VIEW_WIDTH - EGG_RADIUS;
          if (landsAt > most) yield `${at}: an egg lands ${landsAt} beside the middle; at most ${most} are allowed`;
        }
      }
  },

  *'lasers of a bird leave gaps near the hero, and are over in time before the bird comes down or shoots again'(): Generator<Fault> {
    for (const { id, attack } of Object.values(GConfig.MapBossBirdDict)) {
      let now = 0;
      let lasersUntil = 0;
      const attacks = readAttacksWithItems(attack);
      // two rounds, because lasers may still burn when the list begins again
      for (const [i, { wait, lasts, type, items }] of [...attacks, ...attacks].entries()) {
        const at = `boss_bird ${id}, attack ${(i % attacks.length) + 1}`;
        now += wait;
        const [, secondsUntilRush = 0] = readNumbers(items[0]!);
        if (type === RUSH && isTooSoon(now + secondsUntilRush - lasersUntil))
          yield `${at}: the hero needs ${LEAST_WARNING} seconds between the lasers and the rush`;

        if (type === SHOOT_LASERS) {
          const beams = items.map(readNumbers);
          const firesAfter = LASER_DELAY + Math.min(...beams.map(([, seconds = 0]) => seconds));
          if (isTooSoon(now + firesAfter - lasersUntil))
            yield `${at}: the hero needs ${LEAST_WARNING} seconds between the lasers before and these`;
          const endsAfter = LASER_DELAY + Math.max(...beams.map(([, seconds = 0, burns = 0]) => seconds + burns));
          lasersUntil = now + endsAfter;

          const isSafe = safeFromLasers(beams);
          for (let x = 40; x < 720; x += 40)
            for (let y = 40; y < EYES.y - 200; y += 40)
              if (!canEscape(x, y, isSafe)) yield `${at}: the hero can't escape from ${x}, ${y}; use fewer lasers`;
        }
        now += lasts;
      }
    }
  },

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

  *'the arms of an electric boss have an angle and blood'(): Generator<Fault> {
    for (const { id, enemys } of Object.values(GConfig.MapBossElectrDict))
      for (const arm of enemys)
        if (!hasNumbers(arm, 2)) yield `boss_electr ${id}, enemys: "${arm}" must look like "angle*blood"`;
  },

  *'an octopus has all tentacles that its attacks use'(): Generator<Fault> {
    for (const { id, tentacle, attack } of Object.values(GConfig.MapBossOctopusDict)) {
      const tentacles = tentacle.split('#');
      for (const text of tentacles)
        if (!hasNumbers(text.slice(2), 3)) yield `boss_octopus ${id}, te: "${text}" must look like "number*x*y*angle"`;

      for (const [i, { type, items }] of readAttacksWithItems(attack).entries()) {
        const listsTentacles = type === SLAP || type === SHOOT;
        if (!listsTentacles) continue;
        for (const [number = 0] of items.map(readNumbers))
          if (!tentacles[number - 1])
            yield `boss_octopus ${id}, attack ${i + 1}: there is no tentacle ${number}, only 1 to ${tentacles.length}`;
      }
    }
  },

  *'a flower has all heads and vines that its attacks use'(): Generator<Fault> {
    for (const { id, head, vine, attack } of Object.values(GConfig.MapBossFlowerDict)) {
      const heads = head.map((text) => readNumbers(text)[0]);
      if (heads.length > 3 || heads.some((number, i) => number !== i))
        yield `boss_flower ${id}, head: the heads must have the numbers 0, 1 and 2 in this order, not ${heads.join()}`;

      const vines = vine.map((text) => readNumbers(text)[0]);
      const partsByAttack: Readonly<Record<number, typeof heads>> = { 1: vines, 2: heads, 3: heads };
      for (const [i, { type, items }] of readAttacksWithItems(attack).entries()) {
        const parts = partsByAttack[type];
        if (!parts) continue;
        for (const [number] of items.map(readNumbers))
          if (!parts.includes(number))
            yield `boss_flower ${id}, attack ${i + 1}: there is no head or vine ${number}, only ${parts.join()}`;
      }
    }
  },

  *'Circle has enemies, their angles are from 0 to 360, and its radius changes in steps of some seconds'(): Generator<Fault> {
    for (const { id, list_enemy, list_angle, list_time } of Object.values(GConfig.MapBossCircleDict)) {
      if (list_enemy.length === 0) yield `boss_circle ${id}, en: there must be at least one enemy`;
      for (const angle of list_angle)
        if (!(angle >= 0 && angle <= 360)) yield `boss_circle ${id}, en: the angle ${angle} must be from 0 to 360`;
      for (const seconds of list_time)
        if (!(seconds > 0)) yield `boss_circle ${id}, tr: ${seconds} seconds must be more than 0`;
    }
  },

  *'a knife boss loses only knives that it has'(): Generator<Fault> {
    for (const { id, knifeCount, dropParam1, dropParam2 } of Object.values(GConfig.BossKnifeDict)) {
      const readLosses = (text: string) => (text ? text.split('#').map(readNumbers) : []);
      const [first, second] = [readLosses(dropParam1), readLosses(dropParam2)];

      const lostCounts = [...first.map(([, lost = 0]) => lost), ...second.map(([, , lost = 0]) => lost)];
      const allLost = lostCounts.reduce((a, b) => a + b, 0);
      if (allLost > knifeCount)
        yield `boss_knife ${id}, par1 and par2: the boss loses ${allLost} knives, but has only ${knifeCount}`;
      if (second.some(([, , lost = 0, thrown = 0]) => thrown > lost))
        yield `boss_knife ${id}, par2: in "${dropParam2}" the boss throws more knives than it loses`;
    }
  },

  *'a snake has blood, gold and times for each segment'(): Generator<Fault> {
    for (const row of Object.values(GConfig.MapBossSnakeDict)) {
      const { list_hp, list_gold, list_follow_min, list_follow_max, list_unfollow_min, list_unfollow_max } = row;
      const lists = [list_gold, list_follow_min, list_follow_max, list_unfollow_min, list_unfollow_max];
      if (lists.some(({ length }) => length !== list_hp.length))
        yield `boss_snake ${row.id}, gd, fl and ufl: there must be ${list_hp.length} values, as many as in hp`;
    }
  },

  *'a snake that comes first has an entrance if the boss card is shown, and no entrance otherwise'(): Generator<Fault> {
    for (const { id, type, bId, pause } of Object.values(GConfig.MapBossDict)) {
      const hasEntrance = !!GConfig.MapBossSnakeDict[bId[0]!]?.isIn;
      if (type[0] !== BossType.Snake || hasEntrance === pause) continue;
      yield hasEntrance
        ? `boss ${id}, st: must be 1, because the first snake (bId) waits for the boss card`
        : `boss ${id}, st: must be 0, because the first snake (bId) has no entrance`;
    }
  },

  *'tentacles leave the way to the octopus free, and hardly turn to shoot'(): Generator<Fault> {
    for (const { id, tentacle, attack, target_pos } of Object.values(GConfig.MapBossOctopusDict)) {
      const tentacles = tentacle.split('#').map((text) => readNumbers(text.slice(2)) as [number, number, number]);

      // the hero must be able to walk straight up until the knives reach the body
      for (const [i, [x, y, angle]] of tentacles.entries()) {
        const radians = (angle * Math.PI) / 180;
        for (let along = 0; along <= TENTACLE_LENGTH; along += 10) {
          const pointX = 720 * (x - 0.5) + along * Math.sin(radians);
          const pointY = 1280 * (y - 0.5) + along * Math.cos(radians);
          const isInPassage = pointY < target_pos.y - 150 && Math.abs(pointX - target_pos.x) < HALF_PASSAGE;
          if (!isInPassage) continue;
          yield `boss_octopus ${id}, te: tentacle ${i + 1} blocks the hero's way up to the body`;
          break;
        }
      }

      for (const [i, { type, items }] of readAttacksWithItems(attack).entries()) {
        if (type !== SHOOT) continue;
        for (const [number = 0, angle = 0] of items.map(readNumbers)) {
          const angleAtRest = tentacles[number - 1]?.[2] ?? 0;
          const turn = ((angle - LASER_LEAN - angleAtRest + 540) % 360) - 180;
          if (Math.abs(turn) > MOST_TURN)
            yield `boss_octopus ${id}, attack ${i + 1}: tentacle ${number} turns by ${turn} degrees to shoot; at most ${MOST_TURN} are allowed`;
        }
      }
    }
  },

  *'a tentacle is back at rest before its next attack'(): Generator<Fault> {
    for (const { id, tentacle, attack } of Object.values(GConfig.MapBossOctopusDict)) {
      const restsAt = tentacle.split('#').map(() => 0);
      const everyTentacle = restsAt.map((_, i) => [i + 1]);
      let now = 0;
      const attacks = readAttacksWithItems(attack);
      // two rounds, because the last attack of a round may overlap with the first one of the next
      for (const [i, { wait, lasts, type, items }] of [...attacks, ...attacks].entries()) {
        now += wait;

        let begins = now;
        const listsTentacles = type === SLAP || type === SHOOT;
        const otherSteps = type === SPIT ? everyTentacle : [];
        const steps = listsTentacles ? items.map(readNumbers) : otherSteps;
        for (const [number = 0, , secondsToNext = 0] of steps) {
          const secondsLeft = restsAt[number - 1]! - begins;
          if (secondsLeft > 0)
            yield `boss_octopus ${id}, attack ${(i % attacks.length) + 1}: tentacle ${number} needs ${secondsLeft.toFixed(2)} seconds more until it is back`;
          restsAt[number - 1] = begins + secondsUntilRest(tentacleAttacks[type]!, number);
          begins += secondsToNext;
        }
        now += lasts;
      }
    }
  },

  *'a siamese boss sends at least two other bosses before itself, and at least two enemies at a time'(): Generator<Fault> {
    for (const { id, preBoss, monster } of Object.values(GConfig.MapBossSiameseDict)) {
      const forerunners = forerunnerWaves(preBoss).flat();
      const kinds = forerunners.map(([kind]) => kind);
      if (kinds.length < 2 || kinds.some((kind) => !forerunnerKinds.includes(kind)))
        yield `boss_siamese ${id}, pb: there must be two or more bosses of the kinds ${forerunnerKinds}, not ${kinds}`;
      if ((readNumbers(monster)[1] ?? 0) < 2) yield `boss_siamese ${id}, ms: the second number must be at least 2`;

      // when these bosses are dead, players can't steer the hero for a while: enemies that came out could kill it
      for (const [kind, row] of forerunners) {
        const { die_boss = '', die_enemys = '' } =
          rowsWithBaseColumns().find((other) => other.type === kind && other.id === row) ?? {};
        if (die_boss || die_enemys)
          yield `boss_siamese ${id}, pb: enemies come out of ${bossTableNames[kind]} ${row}; take a boss without dboss and denemys`;
      }
    }
  },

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

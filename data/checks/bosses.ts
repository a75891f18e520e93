/** Checks that the game can read the rows of bosses, and that players can see attacks coming and escape them. */
import { stringToNumber } from '../../src/common/cells';
import { BossType, EnemyAttr } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import { bossHits, expected } from '../balance';
import type { Fault, Rules } from './index';
import { before, bossRows, splitOff } from './references';

const stars = (text: string) => stringToNumber(text, '*');
const holds = (text: string, ...counts: readonly number[]) => {
  const fields = text.split('*');
  return counts.includes(fields.length) && fields.every((field) => field !== '' && !Number.isNaN(Number(field)));
};

/** Returns what is wrong with the parameters of an attack, or false. */
type Reader = (parameters: string) => string | false;
const each = (parameters: string, ...counts: number[]) =>
  !parameters.split('&').every((item) => holds(item, ...counts)) && `"${parameters}" lacks numbers`;
const one =
  (...counts: number[]): Reader =>
  (parameters) =>
    !holds(parameters, ...counts) && `"${parameters}" lacks numbers`;
const many =
  (...counts: number[]): Reader =>
  (parameters) =>
    each(parameters, ...counts);

const dash: Reader = (parameters) => {
  const [, , speed = 0, distance = 0] = stars(parameters);
  return one(4)(parameters) || ((speed <= 0 || distance <= 0) && `"${parameters}" goes nowhere`);
};
const eggs: Reader = (parameters) => {
  const parts = parameters.split('&').map((egg) => egg.split(':'));
  const sound = parts.every(([egg = '', ...young]) => holds(egg, 6) && young.every((group) => holds(group, 2)));
  return !sound && `"${parameters}" lacks numbers`;
};
const nothing: Reader = () => false;

/** Returns the seconds that an egg waits in its cannon. */
const launch = (egg: string) => stars(egg.split(':')[0]!)[1]!;

/** For attacks whose parameters set the time of the warning: functions that return it in seconds. */
const warnings: Readonly<Record<string, (parameters: string) => readonly number[]>> = {
  'boss_ice 1': (parameters) => parameters.split('&').map((stab) => stars(stab)[3]!),
  'boss_scorpion 1': (parameters) => [stars(parameters)[0]!],
  'boss_scorpion 2': (parameters) => parameters.split('&').map((missile) => stars(missile)[1]!),
  'boss_bird 1': (parameters) => [stars(parameters)[0]!],
  // the cannons glow as a warning until the first egg leaves
  'boss_bird 2': (parameters) => [Math.min(...parameters.split('&').map(launch))],
  'boss_bird 3': (parameters) => parameters.split('&').map((beam) => stars(beam)[1]!),
};
const shortest = 0.6;
/** The `move_type` of a boss that follows the hero. */
const FOLLOWS = 1;
/** Seconds from the start of the ice giant's breath until the hero is slow. */
const CHILL = 0.8;
/** Radius within which a stab of ice kills if its scale is 1, radius of the hero, and longest way to safety. */
const ICE = 80;
const HERO = 24;
const FLIGHT = 180;
/** After an attack an electric boss moves for as long as the attack lasted, and for this many seconds more. */
const ELECTRIC_PAUSE = 1;
/** The bird: seconds on the ground, distance from its middle to a cannon, half the view's width, radius of an egg. */
const LANDED = 0.27;
const CANNON = 160;
const FIELD = 360;
const EGG = 50;
/** The fire giant, in seconds: longest attack, least time from its jet to the first enemy, least time of a strike. */
const LONGEST_FIRE = 3.2;
const JET = 0.6;
const REACH = 0.8;

/** Table -> number of the attack -> check of its parameters. */
const readers: Readonly<Record<string, Readonly<Record<number, Reader>>>> = {
  boss_ice: { 1: many(5, 8), 2: one(2) },
  boss_scorpion: { 1: dash, 2: many(2) },
  boss_bird: { 1: one(5), 2: eggs, 3: many(5) },
  boss_octopus: { 1: many(3), 2: many(3), 3: one(3), 4: nothing },
  boss_flower: { 1: many(4), 2: many(5), 3: many(3), 4: nothing, 5: one(2) },
  boss_siamese: { 1: one(1), 2: one(3) },
};

/** Returns all rows with the columns of `ConfigMapBossBaseData`. */
const based = () => bossRows().flatMap(([, row]) => ('die_boss' in row ? [row] : []));

/** Returns the blood of a boss, of the bosses that come before it, and of those that come out of it. */
function bloodOf([kind, id]: readonly number[]): number {
  const row = GConfig.getConfigBossData(kind as BossType, id!);
  if (!row) return 0;
  const sum = (numbers: readonly number[]) => numbers.reduce((all, one) => all + one, 0);
  if ('list_hp' in row) return sum(row.list_hp);
  const members = 'list_enemy' in row ? row.list_enemy : 'enemyId' in row ? [row.enemyId] : [];
  if (!('hp' in row)) return sum(members.map((member) => GConfig.getEnemyData(member)!.blood.x));
  const others = [...('preBoss' in row ? before(row.preBoss).flat() : []), ...('die_boss' in row ? splitOff(row) : [])];
  return row.hp * ('head' in row ? row.head.length : 1) + sum(others.map(bloodOf));
}

/** Kinds of bosses that a siamese boss can send before itself. */
const forerunners: readonly number[] = [BossType.Spider, BossType.Snake, BossType.Electr, BossType.Scorpion];
/** Stages whose boss drops a second weapon. */
const givers = [10, 30, 200, 250];

/** Whether no ice touches a hero who stands at this point of the view (720 by 1280). */
const isFree = (stabs: readonly (readonly number[])[], x: number, y: number) =>
  Math.min(x, 720 - x, y, 1280 - y) >= HERO &&
  stabs.every(([sx = 0, sy = 0, scale = 0]) => Math.hypot(720 * sx - x, 1280 * sy - y) > ICE * scale + HERO);
/** Whether the hero is safe at this point, or at one that can be reached before the ice comes. */
const hasWayOut = (stabs: readonly (readonly number[])[], x: number, y: number) =>
  [0, FLIGHT / 3, FLIGHT / 1.5, FLIGHT].some((far) =>
    Array.from({ length: 16 }, (_, i) => (Math.PI * i) / 8).some((angle) =>
      isFree(stabs, x + far * Math.cos(angle), y + far * Math.sin(angle)),
    ),
  );

/** Length of a tentacle, and half the width of the passage to the octopus that must stay free. */
const tentacleReach = 440;
const room = 130;
/** Most degrees that a tentacle may turn to shoot: its touch kills, but it also sways this far at rest. */
const STIRS = 8;
/** Seconds until a tentacle is back at rest after it slapped (attack 1), shot (2) or spat (3). */
const comesBack: Readonly<Record<number, number>> = { 1: 1.3, 2: 3.7, 3: 2.9 };

export const bossRules: Rules = {
  *'a boss can read its schedule from end to end'(): Generator<Fault> {
    for (const [section, row] of bossRows()) {
      // the attacks of electric bosses have another form, and are checked below
      if (!('attack' in row) || row.type === BossType.Electr) continue;
      const known = readers[section];
      if (!known) yield `${section} ${row.id}, attack: tell \`readers\` in data/checks/bosses.ts what it holds`;
      else
        for (const [i, entry] of row.attack.entries()) {
          const [times = '', parameters, ...more] = entry.split('=');
          // siamese bosses have the number of the attack in front, others at the end
          const kind = stars(times)[section === 'boss_siamese' ? 0 : 2]!;
          const reader = known[kind];
          const at = `${section} ${row.id}, attack ${i + 1}`;
          if (!holds(times, 3) || parameters === undefined || more.length > 0) yield `${at}: "${entry}" is no attack`;
          else if (!reader) yield `${at}: no kind ${kind}`;
          else {
            const wrong = reader(parameters);
            if (wrong) yield `${at}: ${wrong}`;
            else if (warnings[`${section} ${kind}`]?.(parameters).some((seconds) => seconds < shortest))
              yield `${at}: warned for less than ${shortest} s`;
          }
        }
    }
    for (const { id, enemys, lhands, rhands } of Object.values(GConfig.MapBossFireDict)) {
      for (const [i, entry] of enemys.entries()) {
        const [time = '', last = '', kind = '', items = '', ...more] = entry.split('=');
        const sound = holds(time, 1) && holds(last, 1) && more.length === 0 && (kind === '1' || kind === '2');
        if (!sound || each(items, kind === '1' ? 4 : 2))
          yield `boss_fire ${id}, enemys ${i + 1}: "${entry}" is no attack`;
      }
      for (const slam of [...lhands, ...rhands]) if (!holds(slam, 6)) yield `boss_fire ${id}, lh or rh: "${slam}"`;
    }
    for (const { id, attack } of Object.values(GConfig.MapBossElectrDict))
      for (const [i, entry] of attack.entries()) {
        const [times = '', spawns, ...more] = entry.split('=');
        if (!holds(times, 2) || more.length > 0 || (spawns !== undefined && each(spawns, 2)))
          yield `boss_electr ${id}, attack ${i + 1}: "${entry}" is no attack`;
      }
  },

  *'ice strikes where players stand, who have a way out, and who is slowed by the giant'(): Generator<Fault> {
    for (const { id, attack } of Object.values(GConfig.MapBossIceDict)) {
      const attacks = attack.map((entry) => {
        const [times = '', items = ''] = entry.split('=');
        const [wait = 0, lasts = 0, kind] = stars(times);
        return { wait, lasts, kind, items: items.split('&').map(stars) };
      });
      for (const [i, { kind, lasts, items }] of attacks.entries()) {
        if (kind === 1 && !items.some(([x = 0, y = 0]) => Math.abs(x - 0.5) <= 0.2 && y >= 0.2 && y <= 0.45))
          yield `boss_ice ${id}, attack ${i + 1}: no ice where players stand`;
        for (let x = 40; kind === 1 && x < 720; x += 40)
          for (let y = 40; y < 1280; y += 40)
            if (!hasWayOut(items, x, y)) yield `boss_ice ${id}, attack ${i + 1}: no way out from ${x}, ${y}`;
        const next = attacks[(i + 1) % attacks.length]!;
        const begins = lasts + next.wait;
        const cold = CHILL + (items[0]?.[0] ?? 0);
        if (kind === 2 && !(next.kind === 1 && next.items.every(([, , , warn = 0]) => begins + warn <= cold)))
          yield `boss_ice ${id}, attack ${i + 1}: the cold is over before the ice comes`;
      }
    }
  },

  *'an electric boss is never idle for long, and who stands behind one of its lines is safe from the next'(): Generator<Fault> {
    for (const { id, attack, enemys, speed_rotate } of Object.values(GConfig.MapBossElectrDict)) {
      const room = (0.9 * 360) / enemys.length;
      const times = attack.map((entry) => stars(entry.split('=')[0]!) as [wait: number, lasts: number]);
      for (const [i, [, lasts]] of times.entries()) {
        const [wait] = times[(i + 1) % times.length]!;
        const silence = lasts + ELECTRIC_PAUSE + wait;
        if (silence > 5) yield `boss_electr ${id}, attack ${i + 1}: nothing happens for ${silence} s after it`;
        const swept = lasts * Math.abs(speed_rotate);
        if (!attack[i]!.includes('=') && swept > room)
          yield `boss_electr ${id}, attack ${i + 1}: a line sweeps ${swept} degrees, up to the next one`;
      }
    }
  },

  *'a scorpion takes its time for a whole dash, and never starts to run or turns round without a sign'(): Generator<Fault> {
    for (const { id, attack, move_type } of Object.values(GConfig.MapBossScorpionDict)) {
      // a scorpion that bounces about would suddenly turn back after a dash
      if (move_type !== FOLLOWS) yield `boss_scorpion ${id}, mt: ${move_type}`;
      for (const [i, entry] of attack.entries()) {
        const [wait = 0] = stars(attack[(i + 1) % attack.length]!.split('=')[0]!);
        const [times = '', parameters = ''] = entry.split('=');
        const [, lasts = 0, kind] = stars(times);
        const [ready = 0, turn = 0, speed = 0, distance = 0] = stars(parameters);
        if (kind === 1 && lasts < ready + turn + distance / speed - 0.01)
          yield `boss_scorpion ${id}, attack ${i + 1}: over before the dash is`;
        // only missiles end with a sign that the scorpion will run
        if (kind === 1 && wait > 0) yield `boss_scorpion ${id}, attack ${i + 1}: runs after a dash`;
      }
    }
  },

  *'a bird takes its time for a whole rush, and lays its eggs where they can be broken'(): Generator<Fault> {
    for (const { id, attack } of Object.values(GConfig.MapBossBirdDict))
      for (const [i, entry] of attack.entries()) {
        const [times = '', parameters = ''] = entry.split('=');
        const [, lasts = 0, kind] = stars(times);
        const at = `boss_bird ${id}, attack ${i + 1}`;
        const [, wait = 0, , down = 0, back = 0] = stars(parameters);
        if (kind === 1 && lasts < wait + down + LANDED + back) yield `${at}: over before the rush is`;
        const laid = kind === 2 ? parameters.split('&') : [];
        if (new Set(laid.map(launch)).size > 1) yield `${at}: an egg leaves a muzzle that no longer glows`;
        for (const egg of laid) {
          const [gun, , x = 0] = stars(egg.split(':')[0]!);
          const far = Math.abs((gun === 0 ? -CANNON : CANNON) + x);
          if (far > FIELD - EGG) yield `${at}: an egg lands ${far} from the middle`;
        }
      }
  },

  *'the fire giant can be read: no charge cuts an attack short, no strike comes without a sign'(): Generator<Fault> {
    for (const { id, enemys, lhands, rhands } of Object.values(GConfig.MapBossFireDict)) {
      for (const [i, entry] of enemys.entries()) {
        const [time = '', , kind, items = ''] = entry.split('=');
        const at = `boss_fire ${id}, enemys ${i + 1}`;
        if (Number(time) < LONGEST_FIRE) yield `${at}: less than ${LONGEST_FIRE} s after the charge before`;
        if (kind === '1' && items.split('&').some((item) => stars(item)[3]! < JET))
          yield `${at}: an enemy appears before the jet is seen`;
      }
      const least = Math.min(...enemys.map((entry) => Number.parseFloat(entry)));
      for (const [delay = 0, out = 0, hold = 0, back = 0, , y = 0] of [...lhands, ...rhands].map(stars)) {
        if (delay + out + hold + back > least) yield `boss_fire ${id}: a hand is not back before it slams again`;
        if (y < 0 && out < REACH) yield `boss_fire ${id}: a hand reaches out in less than ${REACH} s`;
      }
    }
  },

  *'a boss has all its parts'(): Generator<Fault> {
    for (const { id, enemys } of Object.values(GConfig.MapBossElectrDict))
      if (!enemys.every((arm) => holds(arm, 2))) yield `boss_electr ${id}, enemys: an arm lacks its turn or blood`;
    for (const { id, tentacle, attack } of Object.values(GConfig.MapBossOctopusDict)) {
      const all = tentacle.split('#');
      if (!all.every((text) => holds(text.slice(2), 3))) yield `boss_octopus ${id}, te: a tentacle lacks its place`;
      for (const [times = '', steps = ''] of attack.map((entry) => entry.split('=')))
        if ((stars(times)[2] ?? 0) <= 2)
          for (const step of steps.split('&'))
            if (!all[stars(step)[0]! - 1]) yield `boss_octopus ${id}, attack: no tentacle ${stars(step)[0]}`;
    }
    for (const { id, head, vine, attack } of Object.values(GConfig.MapBossFlowerDict)) {
      const heads = head.map((text) => stars(text)[0]);
      if (heads.length > 3 || heads.some((index, i) => index !== i)) yield `boss_flower ${id}, head: ${heads.join()}`;
      const vines = vine.map((text) => stars(text)[0]);
      for (const [times = '', items = ''] of attack.map((entry) => entry.split('='))) {
        const known = { 1: vines, 2: heads, 3: heads }[stars(times)[2] ?? 0];
        for (const item of known ? items.split('&') : [])
          if (!known!.includes(stars(item)[0])) yield `boss_flower ${id}, attack: no head or vine ${stars(item)[0]}`;
      }
    }
    for (const { id, list_enemy, list_angle, list_time } of Object.values(GConfig.MapBossCircleDict)) {
      if (list_enemy.length === 0) yield `boss_circle ${id}, en: no member`;
      if (list_angle.some((angle) => !(angle >= 0 && angle <= 360))) yield `boss_circle ${id}, en: ${list_angle}`;
      if (list_time.some((seconds) => !(seconds > 0))) yield `boss_circle ${id}, tr: a step without time`;
    }
    for (const { id, knifeCount, dropParam1, dropParam2 } of Object.values(GConfig.BossKnifeDict)) {
      const groups = (text: string) => (text ? text.split('#').map(stars) : []);
      const [first, second] = [groups(dropParam1), groups(dropParam2)];
      const lost = [...first.map(([, all = 0]) => all), ...second.map(([, , all = 0]) => all)];
      const sum = lost.reduce((a, b) => a + b, 0);
      if (sum > knifeCount) yield `boss_knife ${id}, par1 and par2: loses ${sum} of ${knifeCount}`;
      if (second.some(([, , all = 0, thrown = 0]) => thrown > all)) yield `boss_knife ${id}, par2: "${dropParam2}"`;
    }
    for (const row of Object.values(GConfig.MapBossSnakeDict)) {
      const lists = [
        row.list_gold,
        row.list_follow_min,
        row.list_follow_max,
        row.list_unfollow_min,
        row.list_unfollow_max,
      ];
      if (lists.some(({ length }) => length !== row.list_hp.length))
        yield `boss_snake ${row.id}: not one value a segment`;
    }
    for (const { id, type, bId, pause } of Object.values(GConfig.MapBossDict)) {
      // a snake with an entrance waits for the boss card, a snake without one can't
      const comesIn = !!GConfig.MapBossSnakeDict[bId[0]!]?.isIn;
      if (type[0] === BossType.Snake && comesIn !== pause)
        yield `boss ${id}, bId: its first snake ${comesIn ? 'waits for a card that never comes' : 'has no entrance'}`;
    }
  },

  *'an octopus leaves the way to its body free, and shoots without sweeping the field'(): Generator<Fault> {
    for (const { id, tentacle, attack, target_pos } of Object.values(GConfig.MapBossOctopusDict)) {
      const rests = tentacle.split('#').map((text) => stars(text.slice(2)) as [number, number, number]);
      // the hero must be able to walk straight up until the knives reach the body
      for (const [i, [x, y, angle]] of rests.entries()) {
        const turn = (angle * Math.PI) / 180;
        for (let far = 0; far <= tentacleReach; far += 10) {
          const at = { x: 720 * (x - 0.5) + far * Math.sin(turn), y: 1280 * (y - 0.5) + far * Math.cos(turn) };
          if (at.y < target_pos.y - 150 && Math.abs(at.x - target_pos.x) < room) {
            yield `boss_octopus ${id}, te: tentacle ${i + 1} bars the way`;
            break;
          }
        }
      }
      for (const [times = '', steps = ''] of attack.map((entry) => entry.split('=')))
        for (const [number = 0, angle = 0] of stars(times)[2] === 2 ? steps.split('&').map(stars) : []) {
          const turn = ((angle - 9 - (rests[number - 1]?.[2] ?? 0) + 540) % 360) - 180;
          if (Math.abs(turn) > STIRS)
            yield `boss_octopus ${id}, attack: tentacle ${number} leaps ${turn} degrees to shoot`;
        }
    }
  },

  *'a tentacle has come back before it strikes again'(): Generator<Fault> {
    for (const { id, tentacle, attack } of Object.values(GConfig.MapBossOctopusDict)) {
      const backAt = tentacle.split('#').map(() => 0);
      let now = 0;
      // two rounds, because the last attack of a round may overlap with the first one of the next
      for (const entry of [...attack, ...attack]) {
        const [times = '', params = ''] = entry.split('=');
        const [wait = 0, lasts = 0, kind = 0] = stars(times);
        now += wait;
        let begins = now;
        const steps = kind === 3 ? backAt.map((_, i) => [i + 1]) : kind < 3 ? params.split('&').map(stars) : [];
        for (const [number = 0, , gap = 0] of steps) {
          if (begins < backAt[number - 1]!)
            yield `boss_octopus ${id}, attack "${entry}": tentacle ${number} is not back`;
          backAt[number - 1] = begins + comesBack[kind]! + 0.05 * number;
          begins += gap;
        }
        now += lasts;
      }
    }
  },

  *'a siamese boss has forerunners that it knows, and enough servants'(): Generator<Fault> {
    for (const { id, preBoss, monster } of Object.values(GConfig.MapBossSiameseDict)) {
      const first = before(preBoss).flat();
      const kinds = first.map(([kind]) => kind);
      if (kinds.length < 2 || kinds.some((kind) => !forerunners.includes(kind)))
        yield `boss_siamese ${id}, pb: ${kinds}`;
      if ((stars(monster)[1] ?? 0) < 2) yield `boss_siamese ${id}, ms: fewer than two`;
      // the hero can't move while the eggs hatch, so enemies that came out of these bosses would kill it
      for (const [kind, row] of first) {
        const { die_boss = '', die_enemys = '' } = based().find((one) => one.type === kind && one.id === row) ?? {};
        if (die_boss || die_enemys) yield `boss_siamese ${id}, pb: ${kind},${row} throws out others`;
      }
    }
  },

  *'what a dying boss throws out can be thrown, and be counted out again'(): Generator<Fault> {
    for (const { type, id, die_boss, die_enemys } of based()) {
      for (const entry of die_boss.split('#')) {
        const [kind, row = 0] = stars(entry);
        const young = based().find((one) => one.type === kind && one.id === row);
        if (row > 0 && (!young || 'preBoss' in young)) yield `boss ${type} ${id}, dboss: kind ${kind} is not thrown`;
      }
      for (const entry of die_enemys ? die_enemys.split('#') : []) {
        const monster = GConfig.getEnemyData(stars(entry)[0]!);
        const kinds = monster?.attr.map((skill) => GConfig.getAttrData(skill)?.attr) ?? [];
        const leaves = kinds.some((kind) => kind === EnemyAttr.bulScreen || kind === EnemyAttr.TrackOnce);
        if (!monster?.moveType || leaves) yield `boss ${type} ${id}, denemys: ${entry} may leave alive`;
      }
    }
  },

  *'who gives a second weapon asks for it when it dies'({ maps }): Generator<Fault> {
    for (const level of givers) {
      const types = GConfig.getMapBossData(maps.get(level)?.boss?.oId ?? 0)?.type ?? [];
      if (types.some((type) => type === BossType.Circle || type === BossType.Siamese))
        yield `map_${level} boss, oId: gives none`;
    }
  },

  *'a boss stands inside every view'(): Generator<Fault> {
    for (const [section, row] of bossRows()) {
      const { x, y } = 'target_pos' in row ? row.target_pos : 'end_pos' in row ? row.end_pos : { x: 0, y: 0 };
      if (Math.abs(x) > 200 || Math.abs(y) > 540) yield `${section} ${row.id}: it stands at ${x}*${y}`;
    }
  },

  *'a boss takes as many hits as bossHits in data/balance.ts says'({ maps }): Generator<Fault> {
    for (const [level, { boss }] of maps) {
      const { type = [], bId = [] } = GConfig.getMapBossData(boss?.oId ?? 0) ?? {};
      const hits = type.reduce((sum, kind, i) => sum + bloodOf([kind, bId[i]!]), 0) / expected(level).attack;
      const said = (bossHits as Readonly<Record<number, number>>)[level] ?? 0;
      // the blood in the rows is rounded
      if (!(Math.abs(hits - said) <= 0.01 * said))
        yield `map_${level} boss: ${Math.round(hits)} hits instead of ${said}`;
    }
  },
};

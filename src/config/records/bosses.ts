/** Rows of the boss tables. Attacks stay texts, which the code of the boss reads. */
import {
  flag,
  int,
  numbers,
  point,
  pointInDesignArea,
  pointInView,
  real,
  stringToNumber,
  text,
  texts,
} from '../../common/cells';
import { BossType } from '../../common/Types';
import type { Vec2 } from '../../engine';
import { type Dictionary, recordClass } from './table';

const list: number[] = [];
const entries: string[] = [];
const origin: Vec2 = { x: 0, y: 0 };
const listOfTexts = texts('#');

/** Reads pairs like "1*5#2*6": all first numbers (`at` 0: [1, 2]), or all second ones (`at` 1: [5, 6]). */
const numbersOfPairs = (at: 0 | 1) => (cell: string) =>
  cell
    .split('#')
    .map(numbers('*'))
    .filter((group) => group.length === 2)
    .map((group) => group[at]!);
const firstOfPairs = numbersOfPairs(0);
const secondOfPairs = numbersOfPairs(1);

/** A boss fight. In `type`, `bId` and `time`, entries at the same position belong to the same boss. */
export class ConfigMapBossData extends recordClass({
  id: ['id', int, 0],
  /** Kinds of the bosses (`BossType`), and their row ids in the tables of these kinds. */
  type: ['tpe', numbers('*'), list],
  bId: ['bId', numbers('*'), list],
  /** Seconds from the first boss until each later one comes; introductions don't count. The first number isn't used. */
  time: ['per', numbers('*'), list],
  /** Where the hero and the allies walk when a boss is introduced. If the view is too narrow, allies stay inside it. */
  player: ['pp', pointInDesignArea, origin],
  friend: ['fp', pointInDesignArea, { x: 580, y: 200 }],
  friend2: ['fp2', pointInDesignArea, { x: 150, y: 200 }],
  /** If true, an introduction comes before the fight: the hero can't act, and a card shows `tip`. */
  pause: ['st', flag, false],
  tip: ['tip', text, ''],
}) {
  readonly friend3: Vec2 = { x: 580, y: 200 };
  readonly friend4: Vec2 = { x: 580, y: 200 };
}

/** The knife boss: an enemy (row `enemyId` of the monster table) that carries a ring of knives. */
export class ConfigKnifeBossData extends recordClass({
  id: ['id', int, 0],
  type: ['tpe', int, 0],
  enemyId: ['mid', int, 0],
  radius: ['ra', int, 0],
  knifeCount: ['nu', int, 0],
  /** Knives that the boss loses as its blood falls, "percent*count*blades#…"; `dropParam2` spreads them over a range,
   *  "from*to*count*blades#…". Of `count` knives, the hero gets `blades` if its second weapon is Knife or none. */
  dropParam1: ['par1', text, ''],
  dropParam2: ['par2', text, ''],
  /** Position at which the boss appears, and the one to which it then moves within a second. */
  start: ['sp', pointInView, origin],
  end: ['ep', pointInView, origin],
  /** Whether the death of this boss also kills the plain enemies. */
  clear: ['kil', flag, false],
}) {}

const turnSpeedLimit = (at: 0 | 1) => (cell: string) => {
  const range = stringToNumber(cell, '*');
  return range.length === 2 ? range[at]! : 45;
};
const leastTurnSpeed = turnSpeedLimit(0);
const greatestTurnSpeed = turnSpeedLimit(1);

const brown = { r: 185, g: 42, b: 42 };

/** The snake: a chain of segments. The lists have one entry for each segment. */
export class ConfigMapBossSnakeData extends recordClass({
  id: ['id', int, 0],
  type: ['tpe', int, 0],
  /** How the snake moves in the fight: 1 roams about, any other number chases the hero. */
  ai: ['ai', int, 2],
  list_hp: ['hp', numbers('*'), list],
  list_gold: ['gd', numbers('*'), list],
  /** For a snake that chases the hero, ranges of seconds: how long it turns to the hero, and then goes straight on. */
  list_follow_min: ['fl', firstOfPairs, list],
  list_follow_max: ['fl', secondOfPairs, list],
  list_unfollow_min: ['ufl', firstOfPairs, list],
  list_unfollow_max: ['ufl', secondOfPairs, list],
  speed_move: ['sp', real, 300],
  speed_rotate_min: ['rp', leastTurnSpeed, 45],
  speed_rotate_max: ['rp', greatestTurnSpeed, 45],
  /** The snake starts `distance_in` away from `target_in` and faces it, in the direction `rotate_in` (degrees). If
   *  `isIn` is 1, it has an entrance, which ends when its head is as low as `yIn`. */
  rotate_in: ['er', real, 0],
  distance_in: ['ed', real, 800],
  target_in: ['et', point('*'), origin],
  isIn: ['isIn', int, 0],
  yIn: ['yIn', real, 0],
  speed_rotate_in: ['irp', real, 45],
  speed_move_in: ['isp', real, 300],
  image: ['sh', int, 1],
  /** Distance between segments: 1 is the usual one, more is longer. */
  disFactor: ['df', real, 1],
  /** Colour of the snake's splashes. */
  color: [
    'col',
    (cell) => {
      const [r, g, b, ...more] = stringToNumber(cell, '*');
      return r === undefined || g === undefined || b === undefined || more.length > 0 ? { ...brown } : { r, g, b };
    },
    brown,
  ],
  gold: ['gold', real, 0],
  player: ['pp', pointInView, origin],
  pause: ['st', flag, false],
  clear: ['kil', flag, false],
  tip: ['tip', text, ''],
}) {}

/** Reads the members of Circle, "monster*angle*lantern-lantern#…"; groups that don't have three parts are skipped. */
const membersReader =
  <T>(pick: (monster: string, angle: string, lines: string) => T) =>
  (cell: string): T[] =>
    cell
      .split('#')
      .map((group) => group.split('*'))
      .filter((group) => group.length === 3)
      .map(([monster, angle, lines]) => pick(monster!, angle!, lines!));

/** Circle, the last boss: monsters in a ring, with lanterns between them (here called lines). */
export class ConfigMapBossCircleData extends recordClass({
  id: ['id', int, 0],
  type: ['tpe', int, 0],
  move_speed: ['ms', real, 0],
  rotate_speed: ['rs', real, 0],
  start_radius: ['sr', real, 0],
  /** Start position, as an offset from the view's centre, and heading after the entrance. */
  start_pos: ['sp', point('*'), origin],
  start_dir: ['sd', point('*'), { x: 0, y: -1 }],
  /** Entrance: its seconds, and the offset by which the boss moves. */
  targetIn_time: ['tt', real, 0],
  targetIn_pos: ['tp', point('*'), origin],
  /** The ring's radius changes over and over: seconds of each change, and the new radius. */
  list_time: ['tr', firstOfPairs, list],
  list_radius: ['tr', secondOfPairs, list],
  /** Members: monster id, angle in degrees, and the lanterns that disappear when the monster dies. */
  list_enemy: ['en', membersReader((monster) => int(monster)), list],
  list_angle: ['en', membersReader((_monster, angle) => real(angle)), list],
  list_dline: ['en', membersReader((_monster, _angle, lines) => stringToNumber(lines, '-')), [] as number[][]],
  /** Lantern number -> its angle in degrees. */
  dic_line: [
    'dl',
    (cell) => {
      const groups = cell.split('#').map(numbers('*'));
      return Object.fromEntries(groups.filter((group) => group.length === 2));
    },
    {} as Dictionary<number>,
  ],
  lineId: ['li', int, 0],
  /** 0: the boss begins to roam as soon as it has entered, without waiting for the start of the fight. */
  isIn: ['isIn', int, 0],
  /** Range of the random slope at which the boss leaves a wall when it bounces: -1 is 45 degrees, -2 is steeper. */
  rv: ['rv', point('*'), { x: -2, y: -1 }],
  /** The boss accelerates in steps, over and over: seconds and acceleration of each step, for movement and rotation. */
  as_list_time: ['as', firstOfPairs, list],
  as_list_acc: ['as', secondOfPairs, list],
  ar_list_time: ['ar', firstOfPairs, list],
  ar_list_acc: ['ar', secondOfPairs, list],
  gold: ['gold', real, 0],
  player: ['pp', pointInView, origin],
  pause: ['st', flag, false],
  clear: ['kil', flag, false],
  tip: ['tip', text, ''],
}) {}

export class ConfigMapBossFireData extends recordClass({
  id: ['id', int, 0],
  type: ['tpe', int, 0],
  hp: ['hp', int, 10_000],
  /** Seconds before left hand, right hand and head enter. */
  il: ['il', real, 0],
  ir: ['ir', real, 1],
  ih: ['ih', real, 2],
  /** Position of the boss, as an offset from the view's centre. */
  end_pos: ['ep', point('*'), origin],
  /** Attacks, "wait=lasts=kind=item&item#…" with seconds: kind 1 spits enemies, kind 2 lines of fire. */
  enemys: ['enemys', listOfTexts, entries],
  /** Strikes, "delay*out*hold*back*x*y#…": four numbers of seconds, then the hand's reach. All delays begin at once. */
  lhands: ['lh', listOfTexts, entries],
  rhands: ['rh', listOfTexts, entries],
  gold: ['gold', real, 0],
  player: ['pp', pointInView, origin],
  pause: ['st', flag, false],
  clear: ['kil', flag, false],
  tip: ['tip', text, ''],
  image: ['sh', int, 1],
  /** Number of the skeleton for the lines of fire. */
  fireId: ['fid', int, 1],
}) {}

/** Columns that the eight kinds of bosses below have in common. Some kinds ignore some of them. */
const base = {
  id: ['id', int, 0],
  type: ['tpe', int, 0],
  hp: ['hp', int, 10_000],
  /** A boss, or each head of a flower boss, dies when its blood falls to this value. */
  hp_die: ['hpd', int, 0],
  gold: ['gold', real, 0],
  image: ['sh', int, 1],
  scale: ['scale', real, 1],
  /** Enemies and bosses that come out of the boss when it dies: "monster*count#…" and "kind*row#…". */
  die_enemys: ['denemys', text, ''],
  die_boss: ['dboss', text, ''],
  target_pos: ['tp', point('*'), origin],
  /** Entrance: offset at which the boss starts, and seconds until it has arrived. */
  in_pos: ['ip', point('*'), origin],
  in_time: ['it', real, 0],
  /** 0: stands still, 1: follows the hero, 2: bounces about, 3: bounces about and faces ahead, 4: swings sideways. */
  move_type: ['mt', int, 0],
  speed_move: ['sm', real, 0],
  /** Turning speed in degrees a second. */
  speed_rotate: ['sr', real, 0],
  /** Only if `move_type` is 1: steps "turn*seconds", over and over; if "turn" is 0, the boss goes straight on. */
  follow: ['fl', listOfTexts, entries],
  move_dir: ['md', point('*'), { x: 0, y: -1 }],
  /** Only if `move_type` is 4: how far the boss swings to each side. */
  floatX: ['floatX', real, 0],
  clear: ['kil', flag, false],
} as const;

export class ConfigMapBossBaseData extends recordClass(base) {}

/** The electric boss: a head in a turning ring of arms (`enemys`, "angle*blood#…"). */
export class ConfigMapBossElectrData extends recordClass({
  ...base,
  enemys: ['enemys', listOfTexts, entries],
  /** Attacks: "wait*lasts" shoots beams, "wait*lasts=monster*delay&…" sends out monsters. */
  attack: ['attack', listOfTexts, entries],
}) {}

/** `attack` of ice giant, scorpion, bird, octopus and flower: "wait*lasts*kind=parameters#…" with times in seconds. */
export class ConfigMapBossIceData extends recordClass({ ...base, attack: ['attack', listOfTexts, entries] }) {}
export class ConfigMapBossSpiderData extends ConfigMapBossBaseData {}
export class ConfigMapBossScorpionData extends recordClass({ ...base, attack: ['attack', listOfTexts, entries] }) {}
export class ConfigMapBossBirdData extends recordClass({ ...base, attack: ['attack', listOfTexts, entries] }) {}
export class ConfigMapBossOctopusData extends recordClass({
  ...base,
  attack: ['attack', listOfTexts, entries],
  /** Limbs, "x*y#…", and tentacles, "number*x*y*angle#…": positions as fractions of 720 x 1280. */
  limb: ['lb', text, ''],
  tentacle: ['te', text, ''],
}) {}
export class ConfigMapBossFlowerData extends recordClass({
  ...base,
  /** Vines "index*angle*x*y*scale#…" and heads "index*x*scale#…", with positions as fractions of half the view. */
  vine: ['vine', listOfTexts, entries],
  /** Small flowers that grow from seeds: "seed speed*interval*leaf speed*leaf gap*blood". */
  littleFlower: ['lf', text, ''],
  attack: ['attack', listOfTexts, entries],
  head: ['head', listOfTexts, entries],
}) {}
export class ConfigMapBossSiameseData extends recordClass({
  ...base,
  /** Bosses that come before this one, in waves: "kind,row*kind,row#…". */
  preBoss: ['pb', listOfTexts, entries],
  /** Longest time in seconds after `forbidMergeTime` until small heads merge. Only after the first split, it is 0. */
  mergeTime: ['me', real, 0],
  /** A link can appear between two small heads only if they are nearer to each other than this. */
  startLength: ['sl', int, 0],
  /** A link breaks when its two heads are farther apart than this. */
  maxLength: ['al', int, 0],
  /** After `forbidMergeTime`, the small heads also merge when visible links shorter than this connect them all. */
  minLength: ['il', int, 0],
  /** Longest time in seconds that the merged boss goes straight on before it turns to the hero again. */
  followTime: ['mti', real, 0],
  /** "kind*lasts*wait=parameters#…": the order differs from that of other bosses. */
  attack: ['attack', listOfTexts, entries],
  /** Seconds after the boss has split during which no links appear, and during which the heads can't merge. */
  forbidLineTime: ['pl', real, 0],
  forbidMergeTime: ['pt', real, 0],
  splitTime: ['ttd', real, 0],
  bigSpeed: ['bm', int, 0],
  /** Enemies that each small head sends out every few seconds: "monster*count*seconds". */
  monster: ['ms', text, ''],
  tip: ['tip', text, ''],
}) {}

/** For each kind of boss, the name of its table in the boss file, and the class of its rows. */
export const bossSections = {
  [BossType.Knife]: ['boss_knife', ConfigKnifeBossData],
  [BossType.Snake]: ['boss_snake', ConfigMapBossSnakeData],
  [BossType.Circle]: ['boss_circle', ConfigMapBossCircleData],
  [BossType.Fire]: ['boss_fire', ConfigMapBossFireData],
  [BossType.Electr]: ['boss_electr', ConfigMapBossElectrData],
  [BossType.Ice]: ['boss_ice', ConfigMapBossIceData],
  [BossType.Spider]: ['boss_spider', ConfigMapBossSpiderData],
  [BossType.Scorpion]: ['boss_scorpion', ConfigMapBossScorpionData],
  [BossType.Bird]: ['boss_bird', ConfigMapBossBirdData],
  [BossType.Octopus]: ['boss_octopus', ConfigMapBossOctopusData],
  [BossType.Siamese]: ['boss_siamese', ConfigMapBossSiameseData],
  [BossType.Flower]: ['boss_flower', ConfigMapBossFlowerData],
} as const satisfies Record<BossType, readonly [section: string, rows: new () => { id: number; type: number }]>;
type Sections = typeof bossSections;
export type BossSection = Sections[keyof Sections][0];
export type BossRowOf<K extends BossType> = K extends keyof Sections ? InstanceType<Sections[K][1]> : never;

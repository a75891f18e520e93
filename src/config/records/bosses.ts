/** Rows of the boss tables: who comes on a boss stage, and one family of rows per kind of boss.
 *  Cells that stay texts are schedules and parts that the boss itself reads. */
import {
  designPoint,
  flag,
  int,
  numbers,
  point,
  real,
  stringToNumber,
  text,
  texts,
  viewPoint,
} from '../../common/cells';
import { BossType } from '../../common/Types';
import type { Vec2 } from '../../engine';
import { type Dictionary, record } from './table';

const list: number[] = [];
const entries: string[] = [];
const origin: Vec2 = { x: 0, y: 0 };
const schedule = texts('#');

/** From "#" groups of exactly two numbers, the list of all first (0) or all second (1) ones. */
const pairs = (at: 0 | 1) => (cell: string) =>
  cell
    .split('#')
    .map(numbers('*'))
    .filter((group) => group.length === 2)
    .map((group) => group[at]!);

/** Who comes on a boss stage. The three lists run side by side. */
export class ConfigMapBossData extends record({
  id: ['id', int, 0],
  /** Kinds (`BossType`) and their rows. */
  type: ['tpe', numbers('*'), list],
  bId: ['bId', numbers('*'), list],
  /** Seconds until each boss after the first. */
  time: ['per', numbers('*'), list],
  /** Where hero and allies stand for the entrance. */
  player: ['pp', designPoint, origin],
  friend: ['fp', designPoint, { x: 580, y: 200 }],
  friend2: ['fp2', designPoint, { x: 150, y: 200 }],
  /** The entrance stops play. */
  pause: ['st', flag, false],
  tip: ['tip', text, ''],
}) {
  readonly friend3: Vec2 = { x: 580, y: 200 };
  readonly friend4: Vec2 = { x: 580, y: 200 };
}

/** A monster that carries a ring of knives. */
export class ConfigKnifeBossData extends record({
  id: ['id', int, 0],
  type: ['tpe', int, 0],
  enemyId: ['mid', int, 0],
  radius: ['ra', int, 0],
  knifeCount: ['nu', int, 0],
  /** Knives shed at shares of its blood: "percent*all*thrown#…" and "from*to*count*thrown#…". */
  dropParam1: ['par1', text, ''],
  dropParam2: ['par2', text, ''],
  /** Where it appears, and where it moves within a second. */
  start: ['sp', viewPoint, origin],
  end: ['ep', viewPoint, origin],
  /** When it dies, all other enemies die with it. */
  clear: ['kil', flag, false],
}) {}

const turnSpeed = (at: 0 | 1) => (cell: string) => {
  const range = stringToNumber(cell, '*');
  return range.length === 2 ? range[at]! : 45;
};
const brown = { r: 185, g: 42, b: 42 };

/** A chain of segments; the lists have one entry per segment. */
export class ConfigMapBossSnakeData extends record({
  id: ['id', int, 0],
  type: ['tpe', int, 0],
  /** After the entrance: 1 roams about, 2 chases the hero. */
  ai: ['ai', int, 2],
  list_hp: ['hp', numbers('*'), list],
  list_gold: ['gd', numbers('*'), list],
  /** Ranges of seconds during which the head chases the hero, and does not. */
  list_follow_min: ['fl', pairs(0), list],
  list_follow_max: ['fl', pairs(1), list],
  list_unfollow_min: ['ufl', pairs(0), list],
  list_unfollow_max: ['ufl', pairs(1), list],
  speed_move: ['sp', real, 300],
  speed_rotate_min: ['rp', turnSpeed(0), 45],
  speed_rotate_max: ['rp', turnSpeed(1), 45],
  /** The entrance: direction in degrees, length, end, speeds, and the height at which it is over. */
  rotate_in: ['er', real, 0],
  distance_in: ['ed', real, 800],
  target_in: ['et', point('*'), origin],
  isIn: ['isIn', int, 0],
  yIn: ['yIn', real, 0],
  speed_rotate_in: ['irp', real, 45],
  speed_move_in: ['isp', real, 300],
  image: ['sh', int, 1],
  /** Factor on the distance between segments. */
  disFactor: ['df', real, 1],
  /** Colour of its effects. */
  color: [
    'col',
    (cell) => {
      const [r, g, b, ...more] = stringToNumber(cell, '*');
      return r === undefined || g === undefined || b === undefined || more.length > 0 ? { ...brown } : { r, g, b };
    },
    brown,
  ],
  gold: ['gold', real, 0],
  player: ['pp', viewPoint, origin],
  pause: ['st', flag, false],
  clear: ['kil', flag, false],
  tip: ['tip', text, ''],
}) {}

/** Members of the ring, "monster*angle*line-line#…"; a group of another form is left out. */
const members =
  <T>(pick: (monster: string, angle: string, lines: string) => T) =>
  (cell: string): T[] =>
    cell
      .split('#')
      .map((group) => group.split('*'))
      .filter((group) => group.length === 3)
      .map(([monster, angle, lines]) => pick(monster!, angle!, lines!));

/** Monsters on a ring, joined by lines. */
export class ConfigMapBossCircleData extends record({
  id: ['id', int, 0],
  type: ['tpe', int, 0],
  move_speed: ['ms', real, 0],
  rotate_speed: ['rs', real, 0],
  start_radius: ['sr', real, 0],
  /** Offset from the view's centre, and first direction. */
  start_pos: ['sp', point('*'), origin],
  start_dir: ['sd', point('*'), { x: 0, y: -1 }],
  /** The entrance: seconds and way. */
  targetIn_time: ['tt', real, 0],
  targetIn_pos: ['tp', point('*'), origin],
  /** Cycle of the radius: seconds and radius. */
  list_time: ['tr', pairs(0), list],
  list_radius: ['tr', pairs(1), list],
  /** Members: monster, angle in degrees, and the lines that go with it. */
  list_enemy: ['en', members((monster) => int(monster)), list],
  list_angle: ['en', members((_monster, angle) => real(angle)), list],
  list_dline: ['en', members((_monster, _angle, lines) => stringToNumber(lines, '-')), [] as number[][]],
  /** Angle of each line. */
  dic_line: [
    'dl',
    (cell) => {
      const groups = cell.split('#').map(numbers('*'));
      return Object.fromEntries(groups.filter((group) => group.length === 2));
    },
    {} as Dictionary<number>,
  ],
  lineId: ['li', int, 0],
  /** 0: it sets off as soon as it has entered. */
  isIn: ['isIn', int, 0],
  /** Range of the factor that bends its way when it bounces. */
  rv: ['rv', point('*'), { x: -2, y: -1 }],
  /** Cycles of seconds and acceleration: of its way, and of its spin. */
  as_list_time: ['as', pairs(0), list],
  as_list_acc: ['as', pairs(1), list],
  ar_list_time: ['ar', pairs(0), list],
  ar_list_acc: ['ar', pairs(1), list],
  gold: ['gold', real, 0],
  player: ['pp', viewPoint, origin],
  pause: ['st', flag, false],
  clear: ['kil', flag, false],
  tip: ['tip', text, ''],
}) {}

/** A head with two hands. */
export class ConfigMapBossFireData extends record({
  id: ['id', int, 0],
  type: ['tpe', int, 0],
  hp: ['hp', int, 10_000],
  /** Seconds before left hand, right hand and head enter. */
  il: ['il', real, 0],
  ir: ['ir', real, 1],
  ih: ['ih', real, 2],
  /** Its place, from the view's centre. */
  end_pos: ['ep', point('*'), origin],
  /** Attacks: "wait=busy=kind=item&item#…". */
  enemys: ['enemys', schedule, entries],
  /** Strikes of the hands: "wait*out*hold*back*x*y#…". */
  lhands: ['lh', schedule, entries],
  rhands: ['rh', schedule, entries],
  gold: ['gold', real, 0],
  player: ['pp', viewPoint, origin],
  pause: ['st', flag, false],
  clear: ['kil', flag, false],
  tip: ['tip', text, ''],
  image: ['sh', int, 1],
  /** Look of its lines of fire. */
  fireId: ['fid', int, 1],
}) {}

/** What the eight kinds below have in common. */
const base = {
  id: ['id', int, 0],
  type: ['tpe', int, 0],
  hp: ['hp', int, 10_000],
  /** It dies when its blood falls to this value. */
  hp_die: ['hpd', int, 0],
  gold: ['gold', real, 0],
  image: ['sh', int, 1],
  scale: ['scale', real, 1],
  /** Set free where it dies: "monster*count#…" and "kind*row#…". */
  die_enemys: ['denemys', text, ''],
  die_boss: ['dboss', text, ''],
  target_pos: ['tp', point('*'), origin],
  /** The entrance: offset and seconds. */
  in_pos: ['ip', point('*'), origin],
  in_time: ['it', real, 0],
  /** 0 stays, 1 follows, 2 bounces, 3 bounces and turns, 4 swings sideways. */
  move_type: ['mt', int, 0],
  speed_move: ['sm', real, 0],
  /** Degrees a second. */
  speed_rotate: ['sr', real, 0],
  /** Cycle of "turn*seconds" steps while it follows. */
  follow: ['fl', schedule, entries],
  move_dir: ['md', point('*'), { x: 0, y: -1 }],
  /** Half the width of the swing. */
  floatX: ['floatX', real, 0],
  clear: ['kil', flag, false],
} as const;

export class ConfigMapBossBaseData extends record(base) {}

/** Arms "angle*blood#…" on a ring that turns. */
export class ConfigMapBossElectrData extends record({
  ...base,
  enemys: ['enemys', schedule, entries],
  /** "wait*busy" fires, "wait*busy=monster*delay&…" sends out monsters. */
  attack: ['attack', schedule, entries],
}) {}

/** The attacks of ice, scorpion, bird, octopus and flower: "wait*busy*kind=parameters#…". */
export class ConfigMapBossIceData extends record({ ...base, attack: ['attack', schedule, entries] }) {}
export class ConfigMapBossSpiderData extends ConfigMapBossBaseData {}
export class ConfigMapBossScorpionData extends record({ ...base, attack: ['attack', schedule, entries] }) {}
export class ConfigMapBossBirdData extends record({ ...base, attack: ['attack', schedule, entries] }) {}
export class ConfigMapBossOctopusData extends record({
  ...base,
  attack: ['attack', schedule, entries],
  /** Parts of the body "x*y#…" and tentacles "1=x*y*angle#…", in fractions of the design view. */
  limb: ['lb', text, ''],
  tentacle: ['te', text, ''],
}) {}
export class ConfigMapBossFlowerData extends record({
  ...base,
  /** Vines "index*angle*x*y*scale#…" and heads "index*x*scale#…", in fractions of the view. */
  vine: ['vine', schedule, entries],
  /** Its small flowers: "seed speed*interval*leaf speed*leaf gap*blood". */
  littleFlower: ['lf', text, ''],
  attack: ['attack', schedule, entries],
  head: ['head', schedule, entries],
}) {}
export class ConfigMapBossSiameseData extends record({
  ...base,
  /** Bosses that come first, in waves "kind,row*kind,row#…". */
  preBoss: ['pb', schedule, entries],
  /** Seconds between two merges. */
  mergeTime: ['me', real, 0],
  /** Lengths of the link between the bodies. */
  startLength: ['sl', int, 0],
  maxLength: ['al', int, 0],
  minLength: ['il', int, 0],
  /** Seconds during which the merged boss chases the hero. */
  followTime: ['mti', real, 0],
  /** "kind*busy*wait=parameters#…" */
  attack: ['attack', schedule, entries],
  /** Seconds without links and without merges, from the start and from each merge. */
  forbidLineTime: ['pl', real, 0],
  forbidMergeTime: ['pt', real, 0],
  splitTime: ['ttd', real, 0],
  bigSpeed: ['bm', int, 0],
  /** "monster*count*seconds", around each body. */
  monster: ['ms', text, ''],
  tip: ['tip', text, ''],
}) {}

/** Where the rows of each kind stand in the boss file, and what they hold. */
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

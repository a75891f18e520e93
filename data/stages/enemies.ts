/** Kinds of enemies, by name: how each looks and moves, and how tough it is. */
import { PropType } from '../../src/common/Types';
import { hasOwnColor, skinOf } from '../../src/config/skins';
import { type Cells, keepDigits } from '../rows';

/** What `monsterRow` needs for a row of the monster table (see `ConfigEnemyData`), and values for other code. */
interface Kind {
  /** First stage in which this kind may come. */
  from: number;
  img: number;
  sz: string;
  spd: string;
  /** Blood of this kind, counted in hits, for a stage where a runner takes 3 hits on average; other stages adapt it. */
  hits: readonly [least: number, most: number];
  /** If set, a range of blood that is the same in all stages: `hits` then determines only gold and pauses. */
  blood?: string;
  /** How rare this kind is if mixed into a wave: 5 is about every fifth enemy, 0 is one. Other kinds may replace it. */
  rare: number;
  /** How an enemy without a path of its own moves: 1 follows the hero, 2 bounces about. 0 and 3 always have a path. */
  mov?: 0 | 1 | 2 | 3;
  /** Id of a skill in `skills.ts`, or several ids. */
  fun?: number | readonly number[];
  /** Factor for the speed while knives slow the enemy down. `resistance` in `Terms` brings it closer to 1. */
  asp?: number;
  /** If set, replaces `asp` for 0.2 seconds after each cut: 0 stops the enemy, below 0 it backs off. */
  cutSpeed?: number;
  /** A range like "8*14": tenths of a second between regular turns of an enemy that follows the hero (at least 2). */
  tre?: string;
  /** Factor for the planned pause before this kind. A stream uses its first enemy's factor, but may pause longer. */
  spacing?: number;
}
/** Default values. With these, an enemy starts in a random direction, and then follows the hero. */
const defaults = { mov: 1, fun: 400, asp: 0.5, cutSpeed: undefined, tre: '0*20' } as const;

const kinds = {
  runner: { from: 1, img: 1, sz: '49*56', spd: '190*220', hits: [1, 5], rare: 2 },
  // A bouncer bounces about, so it attacks from all sides.
  bouncer: { from: 2, img: 2, sz: '49*58', spd: '190*230', hits: [1, 6], rare: 3, mov: 2 },
  // Knives don't slow a sprinter down, but it has little blood.
  sprinter: { from: 6, img: 1002, sz: '50*54', spd: '290*320', hits: [1, 1], rare: 4, fun: 100, asp: 1, tre: '8*14' },
  giant: { from: 7, img: 1, sz: '84*98', spd: '120*140', hits: [10, 44], rare: 8 },
  brute: { from: 8, img: 106, sz: '96*112', spd: '105*125', hits: [16, 30], rare: 9, fun: 100, asp: 0.8 },
  // The thorns of this enemy come out and go in again.
  thorn: { from: 12, img: 10, sz: '54*60', spd: '150*175', hits: [4, 9], rare: 5, mov: 2, fun: 500 },
  // If this enemy is killed and the stage won, the result screen offers ten times the gold.
  prize: { from: 13, img: 103, sz: '60*60', spd: '230*250', hits: [10, 10], rare: 0, fun: 1 },
  // A guard stands still, walks to and fro, or walks round the middle of the view; see `posts.ts`.
  guard: { from: 16, img: 1, sz: '62*70', spd: '260*280', hits: [6, 14], rare: 6, mov: 0 },
  // A spiker has thorns like `thorn`, but follows the hero, except in the pattern `thicket`.
  spiker: { from: 19, img: 10, sz: '60*66', spd: '120*140', hits: [6, 12], rare: 6, fun: 501 },
  hulk: { from: 22, img: 1001, sz: '68*74', spd: '90*105', hits: [24, 38], rare: 11, fun: 100, asp: 0.8 },
  // When a splitter is killed, three smaller enemies come out.
  splitter: { from: 27, img: 1, sz: '88*94', spd: '120*135', hits: [9, 14], rare: 8, fun: 900 },
  // While it follows the hero, a cyclops turns several times a second.
  cyclops: { from: 31, img: 8, sz: '52*58', spd: '150*165', hits: [4, 7], rare: 4, fun: 100, tre: '0*3' },
  // Any hit kills a grub. It comes only in the pattern `flood`, with many others. The game rounds blood up to show it,
  // so every grub shows a 1, even if extra knife rings multiply its blood by 1.3.
  grub: { from: 31, img: 134, sz: '38*42', spd: '105*120', hits: [0.1, 0.1], blood: '0.5*0.5', rare: 2, fun: 100 },
  healer: { from: 36, img: 11, sz: '62*66', spd: '110*125', hits: [7, 9], rare: 10, fun: 700 },
  // A zapper is like `thorn`, but has lightning instead of thorns.
  zapper: { from: 41, img: 102, sz: '52*58', spd: '160*185', hits: [5, 10], rare: 5, mov: 2, fun: 502 },
  // A vomiter spits out smaller enemies as long as it lives.
  vomiter: { from: 46, img: 5, sz: '64*68', spd: '80*95', hits: [16, 24], rare: 12, fun: 1000 },
  mite: { from: 51, img: 13, sz: '76*84', spd: '230*255', hits: [1, 2], rare: 2 },
  // A ricochet can't be hurt, and leaves after some bounces.
  ricochet: { from: 55, img: 104, sz: '54*60', spd: '230*260', hits: [9, 9], rare: 9, mov: 2, fun: 600, asp: 1 },
  // A burster bounces about. When it is killed, five smaller enemies come out.
  burster: { from: 61, img: 3, sz: '92*98', spd: '130*145', hits: [10, 16], rare: 9, mov: 2, fun: 901 },
  jelly: { from: 71, img: 200, sz: '60*66', spd: '130*150', hits: [9, 15], rare: 5, mov: 2 },
  imp: {
    from: 81,
    img: 120,
    sz: '100*108',
    spd: '270*295',
    hits: [2, 4],
    rare: 4,
    mov: 2,
    fun: 100,
    asp: 0.8,
    spacing: 1.3,
  },
  // A charger is very fast, but usually turns towards the hero only every 1 to 1.6 seconds.
  charger: { from: 91, img: 127, sz: '90*96', spd: '300*325', hits: [3, 5], rare: 5, fun: 100, tre: '10*16' },
  phantom: { from: 121, img: 117, sz: '56*62', spd: '175*195', hits: [10, 18], rare: 6 },
  // A nurse heals like a healer, but is fast and bounces about.
  nurse: { from: 161, img: 202, sz: '64*70', spd: '210*230', hits: [5, 8], rare: 8, mov: 2, fun: 701 },
  // A dodger follows the hero, but backs off at every cut.
  dodger: { from: 192, img: 130, sz: '72*80', spd: '170*190', hits: [4, 7], rare: 5, fun: 100, cutSpeed: -1.2 },
  // When a nest is killed, nine small enemies come out.
  nest: { from: 222, img: 9, sz: '104*112', spd: '75*90', hits: [12, 18], rare: 12, fun: 902 },
  // A spark is like `zapper`, but faster, and surrounded by lightning most of the time.
  spark: { from: 242, img: 12, sz: '46*50', spd: '235*260', hits: [3, 5], rare: 6, mov: 2, fun: 503 },
  // A comet crosses the view on a straight line, and brakes once it has passed the hero in x or in y.
  comet: { from: 272, img: 1002, sz: '64*70', spd: '90*110', hits: [4, 8], rare: 6, mov: 3, asp: 1 },
  // A medic heals like a healer, and backs off like a dodger.
  medic: { from: 292, img: 131, sz: '64*68', spd: '150*165', hits: [5, 7], rare: 8, fun: 700, cutSpeed: -1.2 },
  // An urchin has thorns. When it is killed, three smaller enemies come out.
  urchin: { from: 322, img: 10, sz: '82*88', spd: '130*150', hits: [9, 13], rare: 9, mov: 2, fun: [500, 903] },
  // An acorn is small. When it is killed, one large enemy comes out.
  acorn: { from: 342, img: 133, sz: '56*60', spd: '120*135', hits: [2, 3], rare: 7, fun: 905 },
  // A blob is slow. When it is killed, two smaller enemies come out.
  blob: { from: 364, img: 200, sz: '104*112', spd: '85*100', hits: [14, 22], rare: 9, fun: 904 },
  // A sniper spits one fast enemy along a line that shows where it aims, and backs off like a dodger.
  sniper: { from: 396, img: 14, sz: '48*52', spd: '110*125', hits: [5, 7], rare: 9, fun: 1001, cutSpeed: -1.2 },
  // A starfish is fast, bounces about, and stops where it is cut.
  starfish: { from: 422, img: 132, sz: '60*66', spd: '290*320', hits: [9, 13], rare: 7, mov: 2, fun: 100, cutSpeed: 0 },

  // These four kinds come at most once in a wave, have a colour of their own, and drop a prop if the hero kills them.
  frenzy: { from: 9, img: 107, sz: '74*78', spd: '150*165', hits: [10, 12], rare: 0, mov: 2 },
  slowness: { from: 26, img: 125, sz: '90*94', spd: '150*165', hits: [8, 10], rare: 0, mov: 2 },
  boost: { from: 31, img: 123, sz: '90*94', spd: '150*165', hits: [8, 10], rare: 0, mov: 2 },
  fortune: { from: 93, img: 124, sz: '90*94', spd: '150*165', hits: [8, 10], rare: 0, mov: 2 },
} as const satisfies Record<string, Kind>;

export type EnemyName = keyof typeof kinds;
export const enemies: Readonly<Record<EnemyName, Kind>> = kinds;

/** The weak kinds: from stage 51 on, they come in packs of one or two (see `packSizes` in `balance.ts`). */
const inPacks: readonly EnemyName[] = ['runner', 'bouncer', 'sprinter', 'mite', 'cyclops', 'imp'];
export const comesInPacks = (name: EnemyName) => inPacks.includes(name);

/** The skins that these kinds have in turns, from stage 26 on. */
const changingSkins: Partial<Record<EnemyName, readonly number[]>> = {
  sprinter: [113, 114, 115],
  giant: [1, 2, 3],
  brute: [106, 108],
  guard: [3],
  hulk: [135],
  zapper: [102, 110, 111, 112],
  ricochet: [104, 105, 109],
  jelly: [200, 201],
  imp: [120, 121, 122],
  nurse: [202, 203],
  charger: [127, 128, 129],
};
const droppedProps: Partial<Record<EnemyName, PropType>> = {
  frenzy: PropType.Strong,
  slowness: PropType.Slow,
  fortune: PropType.Gold,
  boost: PropType.DWStrong,
};

/** A cell with the chances that a killed enemy drops a knife, or a prop: 100 % for `certainProp`, 0 for the others. */
export const dropCell = (knifePercent: number, certainProp?: PropType) =>
  [`1*1*${knifePercent}`, ...[1, 2, 3, 4].map((prop) => `2*${prop}*${prop === certainProp ? 100 : 0}`)].join('#');

/** Upper limit of hits in `monsterRow` for enemies whose tint shows their blood: the last tint usually ends at 45. */
const TINTED_HITS = 44;

/** Values that several kinds of enemies of a stage share. */
export interface Terms {
  level: number;
  attack: number;
  /** Gold of an enemy whose `goldWeight` is 1. */
  gold: number;
  /** Chance in percent of a knife from an enemy that the hero kills, until the stage's limit is reached. */
  knives: number;
  /** Average number of hits with `attack` that kill a runner. */
  hits: number;
  /** Factor for the cell `spd`. */
  speed: number;
  /** How well enemies resist being slowed down by knives: from 0 (slowed as usual) to 1 (not slowed at all). */
  resistance: number;
}

/** Gold of this kind, compared with other kinds: its average `hits`, or 0 for a ricochet, which can't be hurt. */
export function goldWeight(name: EnemyName): number {
  const [least, most] = enemies[name].hits;
  return name === 'ricochet' ? 0 : (least + most) / 2;
}

/** The row of an enemy in the monster table. `own`: cells that replace calculated ones. */
export function monsterRow(id: number, name: EnemyName, terms: Terms, own: Cells = {}): Cells {
  const kind = { ...defaults, ...enemies[name] };

  const skins = (terms.level > 25 && changingSkins[name]) || [kind.img];
  const skin = skins[terms.level % skins.length]!;
  // the enemy stays as large as with its usual skin
  const sizeFactor = skinOf(kind.img).body / skinOf(skin).body;

  const mostHits = hasOwnColor(skin) ? Number.POSITIVE_INFINITY : TINTED_HITS;
  const averageHitsInTable = 3;
  const bloodFor = (hitsInTable: number) => {
    const hitsTaken = Math.min((hitsInTable * terms.hits) / averageHitsInTable, mostHits);
    return Math.max(1, keepDigits(Math.round(hitsTaken * terms.attack), 3));
  };

  const multiplyRange = (range: string, factor: number) => {
    const numbers = range.split('*').map((number) => Math.round(Number(number) * factor));
    return numbers.join('*');
  };
  const slowedSpeed = Math.round(100 * (kind.asp + (1 - kind.asp) * terms.resistance)) / 100;

  return {
    id,
    sz: multiplyRange(kind.sz, sizeFactor),
    spd: multiplyRange(kind.spd, terms.speed),
    asp: kind.cutSpeed ?? slowedSpeed,
    isp: slowedSpeed,
    bld: kind.blood ?? kind.hits.map(bloodFor).join('*'),
    dro: dropCell(terms.knives, droppedProps[name]),
    mon: keepDigits(Math.floor(goldWeight(name) * terms.gold), 3), // the game would ignore a fraction
    fun: [kind.fun].flat().join('*'),
    mov: kind.mov,
    img: skin,
    tre: kind.tre,
    ...own,
  };
}

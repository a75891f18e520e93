/** The enemies by name: how each looks and moves, and how many hits of the expected attack it takes. */
import type { Cells } from '../rows';

type Range = readonly [least: number, most: number];

interface Kind {
  /** The first stage that brings it. */
  from: number;
  /** Skins from that stage on, and from stage 26 on where there are others. */
  skins: readonly number[];
  lateSkins?: readonly number[];
  /** Percent of the skin's size, map units a second, hits. */
  size: Range;
  speed: Range;
  hits: Range;
  /** 1 follows the hero, 2 flies straight and bounces, 0 keeps to its path. */
  mov: 0 | 1 | 2;
  skills: readonly number[];
  /** Factor on its speed while it is hurt, and within the ring of knives. */
  slow?: number;
  /** Tenths of a second until it aims anew. */
  aims?: Range;
  /** It takes the place of one in so many of the crowd. */
  rare: number;
}

const kinds = {
  runner: { from: 1, skins: [1], size: [49, 56], speed: [190, 220], hits: [1, 5], mov: 1, skills: [400], rare: 2 },
  bouncer: { from: 2, skins: [2], size: [49, 58], speed: [190, 230], hits: [1, 6], mov: 2, skills: [400], rare: 3 },
  sprinter: {
    from: 6,
    skins: [1002],
    lateSkins: [113, 114, 115],
    size: [50, 54],
    speed: [290, 320],
    hits: [1, 1],
    mov: 1,
    skills: [100],
    slow: 1,
    aims: [8, 14],
    rare: 4,
  },
  /** A plain enemy grown big. */
  giant: {
    from: 6,
    skins: [1, 2],
    lateSkins: [3, 9],
    size: [84, 98],
    speed: [120, 140],
    hits: [10, 44],
    mov: 1,
    skills: [400],
    rare: 8,
  },
  brute: {
    from: 8,
    skins: [106, 107],
    lateSkins: [106, 107, 108],
    size: [96, 112],
    speed: [105, 125],
    hits: [16, 30],
    mov: 1,
    skills: [100],
    slow: 0.8,
    rare: 9,
  },
  thorn: { from: 12, skins: [10], size: [54, 60], speed: [150, 175], hits: [4, 9], mov: 2, skills: [500], rare: 5 },
  spiker: { from: 19, skins: [10], size: [60, 66], speed: [120, 140], hits: [6, 12], mov: 1, skills: [501], rare: 6 },
  prize: { from: 13, skins: [103], size: [60, 60], speed: [230, 250], hits: [10, 10], mov: 1, skills: [1], rare: 99 },
  /** Stands where the map stands; see `posts.ts`. */
  guard: {
    from: 16,
    skins: [1, 2],
    lateSkins: [3, 9],
    size: [62, 70],
    speed: [260, 280],
    hits: [6, 14],
    mov: 0,
    skills: [],
    rare: 6,
  },
  splitter: { from: 27, skins: [1], size: [88, 94], speed: [120, 135], hits: [9, 14], mov: 1, skills: [900], rare: 8 },
  burster: { from: 61, skins: [3], size: [92, 98], speed: [130, 145], hits: [10, 16], mov: 2, skills: [901], rare: 9 },
  healer: { from: 36, skins: [11], size: [62, 66], speed: [110, 125], hits: [7, 9], mov: 1, skills: [700], rare: 10 },
  vomiter: { from: 46, skins: [5], size: [64, 68], speed: [80, 95], hits: [16, 24], mov: 1, skills: [1000], rare: 12 },
  ricochet: {
    from: 55,
    skins: [104, 105, 109],
    size: [54, 60],
    speed: [250, 280],
    hits: [1, 1],
    mov: 2,
    skills: [600],
    slow: 1,
    rare: 9,
  },
} as const satisfies Record<string, Kind>;

export type EnemyName = keyof typeof kinds;
export const enemies: Readonly<Record<EnemyName, Kind>> = kinds;

/** What dying enemies leave: a knife, frenzy, slow motion, gold or boost, each with its chance in percent. */
export const drops = (knife: number, ...props: number[]) =>
  [`1*1*${knife}`, ...[1, 2, 3, 4].map((prop) => `2*${prop}*${props.includes(prop) ? 100 : 0}`)].join('#');

/** The row of an enemy as the stage needs it. */
export function monster(
  id: number,
  name: EnemyName,
  stage: { level: number; attack: number; gold: number; knives: number; heat: number },
  own: Cells = {},
): Cells {
  const { skins, lateSkins, size, speed, hits, mov, skills, slow = 0.5, aims = [0, 20] } = enemies[name];
  const looks = stage.level > 25 && lateSkins ? lateSkins : skins;
  const img = looks[stage.level % looks.length]!;
  // The tints of plain skins end at 45 hits.
  const strongest = img < 100 ? 44 : Number.POSITIVE_INFINITY;
  const blood = (count: number) => Math.max(1, Math.round(Math.min(count * stage.heat, strongest) * stage.attack));
  const [least, most] = hits;
  return {
    id,
    sz: size.join('*'),
    spd: speed.join('*'),
    asp: slow,
    isp: slow,
    bld: `${blood(least)}*${blood(most)}`,
    dro: drops(stage.knives),
    mon: Math.round(((least + most) / 2) * stage.gold * 10) / 10,
    fun: skills.join('*'),
    mov,
    img,
    tre: aims.join('*'),
    ...own,
  };
}

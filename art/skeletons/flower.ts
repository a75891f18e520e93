/** Animations of the flower boss: heads that chew, spit and cry, vines that coil up and whip, and a bed of leaves. */
import { type Bend, chain, links } from './chain';
import { mixed } from './effects';
import { type Figure, many, type Part, type Pose, type Poses } from './figure';
import { STEM } from './flowerPictures';
import { arch, at, into, out, smooth, spring, wave, way, within } from './motion';

const atlas = 'skel/package_flowerHeads';
const LOOKS = [1, 2, 3];
const colored = new Set(['petal', 'face', 'lid', 'lidSly', 'lidLow']);
const skin = (look: number) => (frame: string) => (colored.has(frame) ? `${frame}_${look}` : frame);
const skins = Object.fromEntries(LOOKS.map((look) => [look, skin(look)]));

// --- The three large heads: the root is at the top, and the bloom hangs below it

const PETALS = 11;
const BLOOM = -130;

interface Mood {
  /** How far the head has grown, from 0 to 1. */
  grown?: number;
  size?: number | readonly [number, number];
  turn?: number;
  x?: number;
  y?: number;
  lids?: number;
  /** Scale of the mouth, and whether it is open. */
  mouth?: number | readonly [number, number];
  open?: boolean;
  /** From 0 to 1: how far the petals are closed, and the share of them that has fallen. */
  shut?: number;
  fallen?: number;
  shake?: number;
}

function mood(
  t: number,
  {
    grown = 1,
    size = 1,
    turn = 0,
    x = 0,
    y = 0,
    lids = 0.3,
    mouth = 1,
    open = false,
    shut = 0,
    fallen = 0,
    shake = 0,
  }: Mood,
): Poses {
  const eyes = (name: string, pose: (side: 1 | -1) => Pose): Poses => ({
    [`left${name}`]: pose(-1),
    [`right${name}`]: pose(1),
  });
  const bare = fallen >= 1;
  return {
    stalk: { y: (BLOOM * grown) / 2, scale: [0.55, Math.max(0.05, 1.5 * grown)], turn: turn / 2 },
    bloom: { x, y: BLOOM * grown + y, turn, scale: typeof size === 'number' ? size * Math.max(0.02, grown) : size },
    calyx: { scale: 1.5 },
    ...many(PETALS, 'petal', (i): Pose | null => {
      const angle = (360 / PETALS) * i + shake * 6 * wave(5 * t, i / 3);
      // Petals fall one after another, in a mixed order.
      const turnOf = ((i * 4) % PETALS) / PETALS;
      const falls = within(fallen, 0.8 * turnOf, 0.8 * turnOf + 0.2);
      if (falls >= 1) return null;
      const from = at(way(shut, 70, 52), angle);
      return {
        x: from.x + 50 * falls * wave(falls, i / 5),
        y: from.y - 260 * into(falls) - 30 * falls,
        turn: angle + 200 * falls * (i % 2 ? 1 : -1),
        scale: [way(shut, 1, 0.8), way(shut, 1, 0.72)],
        opacity: 1 - within(falls, 0.7, 1),
      };
    }),
    ...(!bare && {
      face: {},
      ...eyes('Eye', (side) => ({ x: side * 25, y: -6 })),
      ...eyes('Lid', (side) => ({ x: side * 25, y: way(lids, 14, -3), scale: [side, 0.6 + 0.75 * lids] })),
      mouth: { y: -40, scale: mouth, ...(open && { frame: 'maw' }) },
    }),
    tou: { y: 30 },
  };
}

const onBloom = (frame: string): Part => ({ frame, on: 'bloom' });
const faceParts = {
  face: onBloom('face'),
  leftEye: onBloom('eye'),
  rightEye: onBloom('eye'),
  leftLid: onBloom('lid'),
  rightLid: onBloom('lid'),
  mouth: onBloom('grin'),
  tou: { on: 'bloom' },
};

/** Heads have different eyes: left sly, middle hungry, right sleepy. Skin "2_1" is the middle head in colour 2. */
const tempers = [0, 1, 2];
const lids = ['lidSly', 'lid', 'lidLow'];
const temper = (look: number, head: number) => (frame: string) =>
  frame === 'eye' ? `eye_${head}` : skin(look)(frame === 'lid' ? lids[head]! : frame);

const head: Figure = {
  atlas,
  parts: {
    stalk: { frame: 'link' },
    bloom: {},
    calyx: onBloom('calyx'),
    ...many(PETALS, 'petal', () => onBloom('petal')),
    ...faceParts,
  },
  skins: Object.fromEntries(
    LOOKS.flatMap((look) => tempers.map((one) => [one ? `${look}_${one}` : `${look}`, temper(look, one)])),
  ),
  animations: {
    in: {
      seconds: 0.9,
      poses: (t) =>
        mood(t, {
          grown: spring(within(t, 0, 0.7)),
          shut: 1 - out(within(t, 0.45, 0.9)),
          lids: 1 - 0.7 * within(t, 0.7, 1),
        }),
    },
    idle: {
      seconds: 2.2,
      poses: (t) =>
        mood(t, {
          turn: 4 * wave(t),
          x: 6 * wave(t, 0.05),
          lids: 0.3 + 0.7 * arch(within(t, 0.78, 0.9)),
          mouth: [1 + 0.05 * wave(2 * t), 1 - 0.08 * wave(2 * t)],
        }),
    },
    // The cheeks swell until the head blows leaves out, after 0.93 seconds.
    leaf: {
      seconds: 1.2,
      poses: (t) => {
        const puffs = smooth(within(t, 0, 0.65)) * (1 - out(within(t, 0.77, 0.84)));
        const blows = arch(within(t, 0.77, 1));
        return mood(t, {
          size: [1 + 0.2 * puffs - 0.05 * blows, 1 + 0.1 * puffs + 0.08 * blows],
          y: 8 * puffs - 14 * blows,
          shut: 0.6 * puffs,
          lids: 0.1 + 0.4 * puffs,
          mouth: puffs > 0.1 ? [1 - 0.6 * puffs, 1] : 0.9,
          open: blows > 0.05,
          shake: blows,
        });
      },
    },
    // The head chews, and spits a seed after 1.2 seconds.
    seed: {
      seconds: 1.5,
      poses: (t) => {
        const time = 1.5 * t;
        const chews = within(time, 0, 0.1) * (1 - within(time, 1, 1.1));
        const spits = arch(within(time, 1.12, 1.5));
        return mood(t, {
          size: [1 + 0.05 * chews * wave(5 * t), 1 - 0.05 * chews * wave(5 * t) + 0.1 * spits],
          y: -16 * spits + 10 * smooth(within(time, 0.9, 1.1)) * (1 - within(time, 1.1, 1.2)),
          mouth: [1 - 0.1 * chews, 1 + 0.35 * chews * wave(5 * t)],
          open: spits > 0.1,
        });
      },
    },
    // The mouth snaps shut after 1 second.
    bite: {
      seconds: 1.35,
      poses: (t) => {
        const time = 1.35 * t;
        const opens = smooth(within(time, 0.2, 0.8)) * (1 - into(within(time, 0.92, 1)));
        const snaps = arch(within(time, 0.95, 1.35));
        return mood(t, {
          y: 18 * opens - 26 * snaps,
          size: 1 + 0.1 * opens + 0.06 * snaps,
          mouth: [1 + 0.25 * opens, 1 + 0.5 * opens],
          open: opens > 0.15,
          lids: 0.3 - 0.3 * opens,
          shake: 2 * snaps,
        });
      },
    },
    monster: {
      seconds: 1.5,
      poses: (t) => {
        const cries = smooth(within(t, 0.05, 0.2)) * (1 - smooth(within(t, 0.85, 1)));
        return mood(t, {
          y: 10 * cries,
          turn: 5 * cries * wave(4 * t),
          size: 1 + 0.08 * cries,
          mouth: [1 + 0.2 * cries, 1 + 0.45 * cries],
          open: cries > 0.1,
          lids: 0.3 + 0.6 * cries,
          shake: cries,
        });
      },
    },
    // Petal after petal falls; the bare stalk remains.
    die: {
      seconds: 2.6,
      poses: (t) =>
        mood(t, {
          fallen: t < 1 ? 0.995 * t : 1,
          size: 1 - 0.35 * smooth(within(t, 0.6, 1)),
          turn: 14 * smooth(t) + 5 * wave(6 * t) * (1 - t),
          y: 22 * smooth(t),
          lids: 0.3 + 0.7 * smooth(within(t, 0, 0.7)),
          mouth: 1 - 0.5 * t,
          shake: 1 - t,
        }),
    },
  },
};

// --- A small flower: six petals, and the face of a large head

const SMALL = 6;
function small(t: number, size: number | readonly [number, number], shut: number, open: boolean, turn = 0): Poses {
  return {
    bloom: { scale: size, turn },
    ...many(SMALL, 'petal', (i) => {
      const angle = (360 / SMALL) * i + 4 * wave(t, i / 4);
      return { ...at(way(shut, 27, 17), angle), turn: angle, scale: way(shut, 0.55, 0.42) };
    }),
    face: { scale: 0.44 },
    ...Object.fromEntries(
      ([-1, 1] as const).flatMap((side) => [
        [side < 0 ? 'leftEye' : 'rightEye', { x: side * 11, y: -5, scale: 0.44 }],
        [side < 0 ? 'leftLid' : 'rightLid', { x: side * 11, y: 2, scale: [0.44 * side, 0.4] }],
      ]),
    ),
    mouth: { y: -19, scale: open ? 0.5 : 0.4, ...(open && { frame: 'maw' }) },
    tou: { y: 14 },
  };
}
const seedling: Figure = {
  atlas,
  parts: { bloom: {}, ...many(SMALL, 'petal', () => onBloom('petal')), ...faceParts },
  skins: Object.fromEntries(LOOKS.map((look) => [look, temper(look, 1)])),
  animations: {
    in: {
      seconds: 0.8,
      poses: (t) => small(t, Math.max(0.05, spring(t)), 1 - out(within(t, 0.4, 1)), false, 180 * (1 - out(t))),
    },
    idle: { seconds: 1.6, poses: (t) => small(t, [1 + 0.03 * wave(t), 1 - 0.03 * wave(t)], 0, false, 4 * wave(t)) },
    // The first leaf flies after 0.6 seconds.
    attack: {
      seconds: 1.3,
      poses: (t) => {
        const time = 1.3 * t;
        const puffs = smooth(within(time, 0, 0.5)) * (1 - within(time, 0.55, 0.62));
        return small(t, 1 + 0.18 * puffs + 0.05 * arch(within(time, 0.6, 1.3)), 0.7 * puffs, time > 0.58 && time < 1.2);
      },
    },
  },
};

// --- Vines, which grow from the root to the right

const LINKS = 9;
/** Bones between which the game places the vine's colliders, and their distances from the root. */
const joints = { jiao1: 30, '3j': 190, chujiao: 390 };
function vine(bend: Bend): Poses {
  const { poses, at: along, end } = chain(STEM, LINKS, bend);
  return {
    ...poses,
    ...many(4, 'thorn', (i) => {
      const place = along(60 + 90 * i);
      const turn = bend.turn(Math.min(LINKS - 1, Math.floor((60 + 90 * i) / 50)));
      const side = i % 2 ? 1 : -1;
      const off = at(32 * (1 - 0.12 * i) * (bend.size ?? 1), turn + 90 * side);
      return {
        x: place.x! + off.x,
        y: place.y! + off.y,
        turn: turn + 90 * side,
        scale: (1 - 0.1 * i) * (bend.size ?? 1),
      };
    }),
    tip: { ...end, scale: [0.5, 0.5] },
    ...Object.fromEntries(Object.entries(joints).map(([name, far]) => [name, along(far)])),
  };
}
/** Directions of the links of a rolled-up vine: each link turns further than the one before. */
const coiled = (t: number, tight: number) => (i: number) => 70 + i * i * tight + 5 * wave(t, -i / 8);
const vines: Figure = {
  atlas,
  parts: {
    ...many(4, 'thorn', () => ({ frame: 'thorn' })),
    ...links(STEM, LINKS, { tip: { frame: 'blade', x: 60, turn: -90 } }),
    ...Object.fromEntries(Object.keys(joints).map((name) => [name, {}])),
  },
  animations: {
    idle: { seconds: 2, poses: (t) => vine({ turn: coiled(t, 5.2), size: 0.8 }) },
    // The vine lies across its root, over the leaves.
    idle2: {
      seconds: 2.4,
      poses: (t) => {
        const poses = vine({ turn: (i) => 90 + 14 * Math.sin(i * 1.3 + 2 * Math.PI * t), size: 0.78 });
        return Object.fromEntries(Object.entries(poses).map(([name, pose]) => [name, { ...pose, x: pose.x! - 175 }]));
      },
    },
    // The vine uncoils, cracks down like a whip, and rolls up again.
    wield: {
      seconds: 1,
      poses: (t) => {
        const uncoils = smooth(within(t, 0.05, 0.32));
        const strikes = smooth(within(t, 0.2, 0.55));
        const back = smooth(within(t, 0.62, 1));
        const whip = (i: number) =>
          84 + 44 * strikes + 26 * (1 - strikes) * (i / LINKS) * uncoils - 10 * (i / LINKS) * strikes;
        return vine({
          turn: (i) => way(Math.min(uncoils, 1 - back), coiled(t, 5.2)(i), whip(i)),
          size: way(Math.min(uncoils, 1 - back), 0.8, 0.98),
        });
      },
    },
  },
};

// --- Leaves: the bed below the heads, a frond, and the burst of a dying head or vine

const bed = (t: number, grown: number): Poses =>
  many(7, 'blade', (i) => {
    const side = i - 3;
    return {
      x: side * 36 * grown,
      y: -18 - 8 * Math.abs(side),
      turn: 90 - side * 26 + 3 * wave(t, i / 5),
      scale: Math.max(0.02, grown * (0.95 - 0.06 * Math.abs(side))),
      frame: i % 2 ? 'young' : 'blade',
    };
  });
const leaves: Figure = {
  atlas,
  parts: many(7, 'blade', () => ({ frame: 'blade' })),
  animations: {
    in: { seconds: 0.7, poses: (t) => bed(t, spring(t)) },
    idle: { seconds: 2.6, poses: (t) => bed(t, 1) },
  },
};
const frond: Figure = {
  atlas,
  parts: { ...links(STEM, 4), ...many(6, 'blade', () => ({ frame: 'blade' })) },
  animations: {
    idle: {
      seconds: 3,
      poses: (t) => {
        const bend: Bend = { turn: (i) => 180 + 7 * i * wave(t, -i / 8), wide: () => 0.6, size: 0.8 };
        const { poses, at: along } = chain(STEM, 4, bend);
        return {
          ...poses,
          ...many(6, 'blade', (i) => ({
            ...along(40 + 30 * i),
            turn: 90 + (i % 2 ? 46 : 134) + 4 * wave(t, i / 6),
            scale: 0.8 - 0.06 * i,
            frame: i % 3 ? 'blade' : 'young',
          })),
        };
      },
    },
  },
};

/** Petals and leaves fly in all directions when a head or a vine dies. */
const burst: Figure = {
  atlas,
  parts: { ...many(8, 'blade', () => ({ frame: 'young' })), ...many(10, 'petal', () => ({ frame: 'petal' })) },
  skins,
  animations: {
    die: {
      seconds: 0.7,
      poses: (t) => ({
        ...many(8, 'blade', (i) => ({
          ...at(20 + 90 * out(t), 45 * i + 20),
          turn: 45 * i - 70 + 160 * t,
          scale: 0.4 * (1 - 0.6 * t),
          opacity: 1 - within(t, 0.6, 1),
        })),
        ...many(10, 'petal', (i) => ({
          ...at(10 + (60 + 50 * mixed(i)) * out(t), 36 * i),
          turn: 36 * i + 240 * t * (i % 2 ? 1 : -1),
          scale: 0.42 * (1 - 0.5 * t),
          opacity: 1 - within(t, 0.55, 1),
        })),
      }),
    },
  },
};

export const flower: Readonly<Record<string, Figure>> = {
  skel_boss_flower: head,
  skel_boss_flower_seed: seedling,
  skel_boss_flower_vine: vines,
  skel_boss_flower_leaf: leaves,
  skel_boss_flower_limb: frond,
  skel_boss_flower_die: burst,
};

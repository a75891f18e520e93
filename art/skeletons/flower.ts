/** Animations of the flower boss: heads that chew, spit and cry, vines that coil up and whip, and a bed of leaves. */
import { type Bend, chainParts, chainPoses, pointOnChain } from './chain';
import { fixedRandom } from './effects';
import { type Figure, numbered, type Part, type Pose, type Poses } from './figure';
import { STEM } from './flowerPictures';
import { easeIn, easeInOut, easeOut, easeWithOvershoot, lerp, polarPoint, progress, upAndDown, wave } from './motion';

const atlas = 'skel/package_flowerHeads';
const LOOKS = [1, 2, 3];
/** Name by which the game finds the bone on which a head's blood number lies. */
const HEAD_BONE = 'tou';
const coloredFrames = new Set(['petal', 'face', 'lid', 'lidSly', 'lidLow']);
const skinFrames = (look: number) => (frame: string) => (coloredFrames.has(frame) ? `${frame}_${look}` : frame);
const skins = Object.fromEntries(LOOKS.map((look) => [look, skinFrames(look)]));

// --- A large head: the root is at the top, and the bloom hangs below it

const PETALS = 11;
const BLOOM_Y = -130;

interface HeadStance {
  /** Size of a growing head; 1 is full size. */
  grown?: number;
  size?: number | readonly [number, number];
  turn?: number;
  x?: number;
  y?: number;
  lids?: number;
  /** Scale of the mouth; two numbers: width and height. */
  mouth?: number | readonly [number, number];
  open?: boolean;
  /** How far the petals are closed, from 0 to 1. */
  shut?: number;
  /** How far the petals have fallen, from 0 to 1. */
  fallen?: number;
  shake?: number;
}

function headPoses(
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
  }: HeadStance,
): Poses {
  const onBothSides = (name: string, pose: (side: 1 | -1) => Pose): Poses => ({
    [`left${name}`]: pose(-1),
    [`right${name}`]: pose(1),
  });
  const isBare = fallen >= 1;

  return {
    stalk: { y: 0.45 * BLOOM_Y * grown, scale: [1, Math.max(0.05, grown)], turn: turn / 2 },
    bloom: { x, y: BLOOM_Y * grown + y, turn, scale: typeof size === 'number' ? size * Math.max(0.02, grown) : size },
    calyx: { scale: 1.5 },
    ...numbered(PETALS, 'petal', (i): Pose | null => {
      const angle = (360 / PETALS) * i + shake * 6 * wave(5 * t, i / 3);
      // Petals begin to fall one after another, in a mixed order.
      const order = ((i * 4) % PETALS) / PETALS;
      const falls = progress(fallen, 0.8 * order, 0.8 * order + 0.2);
      if (falls >= 1) return null;
      const from = polarPoint(lerp(70, 52, shut), angle);

      return {
        x: from.x + 50 * falls * wave(falls, i / 5),
        y: from.y - 260 * easeIn(falls) - 30 * falls,
        turn: angle + 200 * falls * (i % 2 ? 1 : -1),
        scale: [lerp(1, 0.8, shut), lerp(1, 0.72, shut)],
        opacity: 1 - progress(falls, 0.7, 1),
      };
    }),
    ...(!isBare && {
      face: {},
      ...onBothSides('Eye', (side) => ({ x: side * 25, y: -6 })),
      ...onBothSides('Lid', (side) => ({ x: side * 25, y: lerp(14, -3, lids), scale: [side, 0.6 + 0.75 * lids] })),
      mouth: { y: -40, scale: mouth, ...(open && { frame: 'maw' }) },
    }),
    [HEAD_BONE]: { y: 30 },
  };
}

const bloomPart = (frame: string): Part => ({ frame, parent: 'bloom' });
const faceParts = {
  face: bloomPart('face'),
  leftEye: bloomPart('eye'),
  rightEye: bloomPart('eye'),
  leftLid: bloomPart('lid'),
  rightLid: bloomPart('lid'),
  mouth: bloomPart('grin'),
  [HEAD_BONE]: { parent: 'bloom' },
};

/** The first head has sly eyes, the second hungry, the third sleepy ones. Skin "2_1" is the second head in colour 2. */
const heads = [0, 1, 2];
const lidFrames = ['lidSly', 'lid', 'lidLow'];
const headSkin = (look: number, head: number) => (frame: string) =>
  frame === 'eye' ? `eye_${head}` : skinFrames(look)(frame === 'lid' ? lidFrames[head]! : frame);

const largeHead: Figure = {
  atlas,
  parts: {
    stalk: { frame: 'stalk' },
    bloom: {},
    calyx: bloomPart('calyx'),
    ...numbered(PETALS, 'petal', () => bloomPart('petal')),
    ...faceParts,
  },
  skins: Object.fromEntries(
    LOOKS.flatMap((look) => heads.map((head) => [head ? `${look}_${head}` : `${look}`, headSkin(look, head)])),
  ),
  animations: {
    in: {
      seconds: 0.9,
      poses: (t) =>
        headPoses(t, {
          grown: easeWithOvershoot(progress(t, 0, 0.7)),
          shut: 1 - easeOut(progress(t, 0.45, 0.9)),
          lids: 1 - 0.7 * progress(t, 0.7, 1),
        }),
    },
    idle: {
      seconds: 2.2,
      poses: (t) =>
        headPoses(t, {
          turn: 4 * wave(t),
          x: 6 * wave(t, 0.05),
          lids: 0.3 + 0.7 * upAndDown(progress(t, 0.78, 0.9)),
          mouth: [1 + 0.05 * wave(2 * t), 1 - 0.08 * wave(2 * t)],
        }),
    },
    // The head swells; after 0.93 seconds it blows leaves out.
    leaf: {
      seconds: 1.2,
      poses: (t) => {
        const puffs = easeInOut(progress(t, 0, 0.65)) * (1 - easeOut(progress(t, 0.77, 0.84)));
        const blows = upAndDown(progress(t, 0.77, 1));

        return headPoses(t, {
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
    // The head chews, then opens its mouth: a seed may fly out after 1.2 seconds.
    seed: {
      seconds: 1.5,
      poses: (t) => {
        const time = 1.5 * t;
        const chews = progress(time, 0, 0.1) * (1 - progress(time, 1, 1.1));
        const spits = upAndDown(progress(time, 1.12, 1.5));
        return headPoses(t, {
          size: [1 + 0.05 * chews * wave(5 * t), 1 - 0.05 * chews * wave(5 * t) + 0.1 * spits],
          y: -16 * spits + 10 * easeInOut(progress(time, 0.9, 1.1)) * (1 - progress(time, 1.1, 1.2)),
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
        const opens = easeInOut(progress(time, 0.2, 0.8)) * (1 - easeIn(progress(time, 0.92, 1)));
        const snaps = upAndDown(progress(time, 0.95, 1.35));

        return headPoses(t, {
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
        const cries = easeInOut(progress(t, 0.05, 0.2)) * (1 - easeInOut(progress(t, 0.85, 1)));
        return headPoses(t, {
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
        headPoses(t, {
          fallen: t < 1 ? 0.995 * t : 1,
          size: 1 - 0.35 * easeInOut(progress(t, 0.6, 1)),
          turn: 14 * easeInOut(t) + 5 * wave(6 * t) * (1 - t),
          y: 22 * easeInOut(t),
          lids: 0.3 + 0.7 * easeInOut(progress(t, 0, 0.7)),
          mouth: 1 - 0.5 * t,
          shake: 1 - t,
        }),
    },
  },
};

// --- A small flower: six petals, and the face of a large head

const SMALL_PETALS = 6;
function smallHeadPoses(
  t: number,
  { size = 1, shut = 0, open = false, turn = 0 }: Pick<HeadStance, 'size' | 'shut' | 'open' | 'turn'>,
): Poses {
  return {
    bloom: { scale: size, turn },
    ...numbered(SMALL_PETALS, 'petal', (i) => {
      const angle = (360 / SMALL_PETALS) * i + 4 * wave(t, i / 4);
      return { ...polarPoint(lerp(27, 17, shut), angle), turn: angle, scale: lerp(0.55, 0.42, shut) };
    }),
    face: { scale: 0.44 },
    ...Object.fromEntries(
      ([-1, 1] as const).flatMap((side) => [
        [side < 0 ? 'leftEye' : 'rightEye', { x: side * 11, y: -5, scale: 0.44 }],
        [side < 0 ? 'leftLid' : 'rightLid', { x: side * 11, y: 2, scale: [0.44 * side, 0.4] }],
      ]),
    ),
    mouth: { y: -19, scale: open ? 0.5 : 0.4, ...(open && { frame: 'maw' }) },
    [HEAD_BONE]: { y: 14 },
  };
}
const smallFlower: Figure = {
  atlas,
  parts: { bloom: {}, ...numbered(SMALL_PETALS, 'petal', () => bloomPart('petal')), ...faceParts },
  skins: Object.fromEntries(LOOKS.map((look) => [look, headSkin(look, 1)])),
  animations: {
    in: {
      seconds: 0.8,
      poses: (t) =>
        smallHeadPoses(t, {
          size: Math.max(0.05, easeWithOvershoot(t)),
          shut: 1 - easeOut(progress(t, 0.4, 1)),
          turn: 180 * (1 - easeOut(t)),
        }),
    },
    idle: {
      seconds: 1.6,
      poses: (t) => smallHeadPoses(t, { size: [1 + 0.03 * wave(t), 1 - 0.03 * wave(t)], turn: 4 * wave(t) }),
    },
    // The first leaf flies after 0.6 seconds.
    attack: {
      seconds: 1.3,
      poses: (t) => {
        const time = 1.3 * t;
        const puffs = easeInOut(progress(time, 0, 0.5)) * (1 - progress(time, 0.55, 0.62));
        return smallHeadPoses(t, {
          size: 1 + 0.18 * puffs + 0.05 * upAndDown(progress(time, 0.6, 1.3)),
          shut: 0.7 * puffs,
          open: time > 0.58 && time < 1.2,
        });
      },
    },
  },
};

// --- Vines, which grow from the root to the right

/** The curves of a vine are written for nine sections. Each section consists of two links, so that it looks round. */
const SECTIONS = 9;
const LINKS = 2 * SECTIONS;
const thorns = [0, 1, 2, 3].map((i) => ({
  ...pointOnChain(STEM, 60 + 90 * i),
  x: 32 * (1 - 0.16 * i) * (i % 2 ? 1 : -1),
  scale: 1 - 0.1 * i,
}));
/** Bones between which the game places the vine's colliders. The numbers are distances from the root. */
const colliderBones = Object.entries({ jiao1: 30, '3j': 190, chujiao: 390 }).map(([name, distance]) => ({
  name,
  ...pointOnChain(STEM, distance),
}));

/** Here `turn` returns the direction of a section, which lies between the directions of its two links. */
const vinePoses = ({ turn, ...bend }: Bend): Poses => ({
  ...chainPoses(STEM, LINKS, { ...bend, turn: (link) => turn((link - 0.5) / 2) }),
  ...numbered(thorns.length, 'thorn', (i) => {
    const { x, y, scale } = thorns[i]!;
    return { x, y, scale, turn: Math.sign(x) * 90 };
  }),
  leaf: { scale: 0.4 },
  ...Object.fromEntries(colliderBones.map(({ name, y }) => [name, { y }])),
});
/** Directions of the sections of a rolled-up vine: each section turns further than the one before. */
const coiledTurn = (t: number, tight: number) => (i: number) => 70 + i * i * tight + 5 * wave(t, -i / 8);
const vines: Figure = {
  atlas,
  parts: {
    ...numbered(thorns.length, 'thorn', (i) => ({ frame: 'thorn', parent: thorns[i]!.joint })),
    ...chainParts(STEM, LINKS),
    leaf: { frame: 'young', y: 20, turn: -90, parent: `joint${LINKS - 1}` },
    ...Object.fromEntries(colliderBones.map(({ name, joint }) => [name, { parent: joint }])),
  },
  precision: 6,
  animations: {
    idle: { seconds: 2, poses: (t) => vinePoses({ turn: coiledTurn(t, 5.2), size: 0.8 }) },
    // The vine lies flat; its middle is near (0, 0).
    idle2: {
      seconds: 2.4,
      poses: (t) => vinePoses({ x: -175, turn: (i) => 90 + 14 * Math.sin(i * 1.3 + 2 * Math.PI * t), size: 0.78 }),
    },
    // The vine uncoils, cracks down like a whip, and rolls up again.
    wield: {
      seconds: 1,
      poses: (t) => {
        const uncoils = easeInOut(progress(t, 0.05, 0.32));
        const strikes = easeInOut(progress(t, 0.2, 0.55));
        const back = easeInOut(progress(t, 0.62, 1));
        const whippingTurn = (i: number) =>
          84 + 44 * strikes + 26 * (1 - strikes) * (i / SECTIONS) * uncoils - 10 * (i / SECTIONS) * strikes;
        return vinePoses({
          turn: (i) => lerp(coiledTurn(t, 5.2)(i), whippingTurn(i), Math.min(uncoils, 1 - back)),
          size: lerp(0.8, 0.98, Math.min(uncoils, 1 - back)),
        });
      },
    },
  },
};

// --- Leaves: the bed behind the heads, a frond, and the burst of a dying head or vine

const leafBedPoses = (t: number, grown: number): Poses =>
  numbered(7, 'blade', (i) => {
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
  parts: numbered(7, 'blade', () => ({ frame: 'blade' })),
  animations: {
    in: { seconds: 0.7, poses: (t) => leafBedPoses(t, easeWithOvershoot(t)) },
    idle: { seconds: 2.6, poses: (t) => leafBedPoses(t, 1) },
  },
};
const FROND_LINKS = 8;
const frondLeaves = [0, 1, 2, 3, 4, 5].map((i) => pointOnChain(STEM, 40 + 30 * i));
const frond: Figure = {
  atlas,
  parts: {
    ...chainParts(STEM, FROND_LINKS),
    ...numbered(frondLeaves.length, 'blade', (i) => ({ frame: 'blade', parent: frondLeaves[i]!.joint })),
  },
  animations: {
    idle: {
      seconds: 3,
      poses: (t) => ({
        ...chainPoses(STEM, FROND_LINKS, {
          turn: (i) => 180 + 3.5 * i * wave(t, -i / 16),
          widthFactor: 0.6,
          size: 0.8,
        }),
        ...numbered(frondLeaves.length, 'blade', (i) => ({
          y: frondLeaves[i]!.y,
          turn: (i % 2 ? -44 : 44) + 4 * wave(t, i / 6),
          scale: 1 - 0.075 * i,
          frame: i % 3 ? 'blade' : 'young',
        })),
      }),
    },
  },
};

/** Petals and leaves fly in all directions when a head or a vine bursts. */
const burst: Figure = {
  atlas,
  parts: { ...numbered(8, 'blade', () => ({ frame: 'young' })), ...numbered(10, 'petal', () => ({ frame: 'petal' })) },
  skins,
  animations: {
    die: {
      seconds: 0.7,
      poses: (t) => ({
        ...numbered(8, 'blade', (i) => ({
          ...polarPoint(20 + 90 * easeOut(t), 45 * i + 20),
          turn: 45 * i - 70 + 160 * t,
          scale: 0.4 * (1 - 0.6 * t),
          opacity: 1 - progress(t, 0.6, 1),
        })),
        ...numbered(10, 'petal', (i) => ({
          ...polarPoint(10 + (60 + 50 * fixedRandom(i)) * easeOut(t), 36 * i),
          turn: 36 * i + 240 * t * (i % 2 ? 1 : -1),
          scale: 0.42 * (1 - 0.5 * t),
          opacity: 1 - progress(t, 0.55, 1),
        })),
      }),
    },
  },
};

export const flower: Readonly<Record<string, Figure>> = {
  skel_boss_flower: largeHead,
  skel_boss_flower_seed: smallFlower,
  skel_boss_flower_vine: vines,
  skel_boss_flower_leaf: leaves,
  skel_boss_flower_limb: frond,
  skel_boss_flower_die: burst,
};

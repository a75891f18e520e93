/** Animations of the octopus boss: its head, long arms that slam, shoot and spit, and short arms that only sway. */
import { enemiesPerTentacle } from '../../data/bosses/octopuses';
import { type Figure, numbered, type Part, type Pose, type Poses } from './figure';
import { easeIn, easeInOut, easeOut, lerp, progress, upAndDown, wave } from './motion';
import { CURL_HEIGHT, CURL_MIDDLE, type CurlShape, LINK, LINKS } from './octopusArmPictures';

const atlas = 'skel/package_octopusArms';
const coloredFrame = /^(head|lid|sleeve|link|curl)/;
/** Names the frame that a tentacle shows while it throws an enemy; `index`: 0 for the first enemy. Octopuses that throw
 *  fewer enemies show the frame `calmFrame` instead. */
const frameOfThrow = (index: number, frame: string, calmFrame = 'nothing') => `${frame}/${calmFrame}/${index}`;
const skinFrames = (number: keyof typeof enemiesPerTentacle) => (name: string) => {
  const [throwFrame = '', calmFrame = '', index = 0] = name.split('/');
  const frame = Number(index) < enemiesPerTentacle[number] ? throwFrame : calmFrame;
  return coloredFrame.test(frame) ? `${frame}_${number}` : frame;
};
const skins = { 1: skinFrames(1), 2: skinFrames(2), 3: skinFrames(3) };
/** Arms on the left have skins of their own, so that their curls and suckers are on the other side. */
const leftArmSkins = { '1_left': skinFrames(1), '2_left': skinFrames(2), '3_left': skinFrames(3) };
const armSettings = {
  skins: { ...skins, ...leftArmSkins },
  mirroredSkins: Object.keys(leftArmSkins),
  precision: 6,
};

/** Name by which the game finds the bone that the arm's collider follows. */
const COLLIDER_BONE = 'ch';

interface ArmStance {
  /** Direction of a link in degrees clockwise from up. The curl counts as the last link. */
  turn(link: number): number;
  /** Factors on the size of the arm, and on the width and length of its links. */
  size?: number;
  width?: number;
  length?: number;
  /** Whether the arm shows its lower side, with two rows of suckers. */
  fromBelow?: boolean;
  /** Size of the light inside the curl, from 0 to 1. */
  light?: number;
}

function armPoses({ turn, size = 1, width = 1, length = 1, fromBelow = false, light = 0 }: ArmStance): Poses {
  const firstLink: Pose = { turn: turn(0), scale: [size * width, size * length] };
  const furtherLink = (i: number): Pose => ({
    y: LINK.length,
    turn: turn(i) - turn(i - 1),
    scale: LINK.nextScale,
  });
  // The curl inherits the scales of all links. Its own scale cancels them, so that it keeps its shape.
  const curlScale = LINK.nextScale ** (1 - LINKS);

  return {
    ...numbered(LINKS, 'ink', () => ({})),
    ...numbered(LINKS, 'link', (i) => ({
      ...(i === 0 ? firstLink : furtherLink(i)),
      ...(fromBelow && { frame: 'linkBelow' }),
    })),
    curlInk: {},
    curl: {
      ...furtherLink(LINKS),
      scale: [curlScale / width, curlScale / length],
      ...(fromBelow && { frame: 'curlBelow' }),
    },
    ...(light > 0 && { light: { y: CURL_MIDDLE, scale: light } }),
    [COLLIDER_BONE]: { y: -9 },
  };
}

/** Each link moves with the one before. The outlines lie behind all links. */
const armParts: Record<string, Part> = {
  ...numbered(LINKS, 'ink', (i) => ({ frame: 'inkLink', y: LINK.length / 2, parent: `link${i}` })),
  curlInk: { frame: 'inkCurl', y: CURL_HEIGHT / 2, parent: 'curl' },
  ...numbered(LINKS, 'link', (i) => ({
    frame: 'link',
    y: LINK.length / 2,
    ...(i > 0 && { parent: `link${i - 1}` }),
  })),
  curl: { frame: 'curl', y: CURL_HEIGHT / 2, parent: `link${LINKS - 1}` },
  light: { frame: 'light', parent: 'curl' },
  [COLLIDER_BONE]: { parent: 'curl' },
};

const swayingTurn = (t: number, sway: number) => (i: number) => sway * (i / LINKS) * wave(t, -i / 9);
/** Directions of an arm's links while it shoots: the curl is straight above the root and points 9° to the right. */
const aimedTurn = (() => {
  const lengths = [...Array.from({ length: LINKS }, (_, i) => LINK.length * LINK.nextScale ** i), CURL_MIDDLE];
  const sum = (of: (i: number) => number) => lengths.reduce((all, length, i) => all + length * of(i), 0);
  const back = sum((i) => i / LINKS) / sum((i) => 1 - i / LINKS);
  return (i: number) => 9 * (-back + (1 + back) * (i / LINKS));
})();

/** A long arm stands in a splash of water. */
const longArmPoses = (stance: ArmStance): Poses => ({ hole: {}, ...armPoses(stance), surf: {} });

/** Seconds from the start of the animation `spit` until each enemy comes out. */
const THROWS = [0.8, 1.4, 2];
/** Shapes of the curl during a throw, and the seconds at which they begin, counted from the moment of the throw. */
const curlDuringThrow: readonly (readonly [from: number, shape: CurlShape])[] = [
  [-0.32, 'Winding'],
  [-0.18, 'Wound'],
  [-0.03, 'Opening'],
  [0, 'Open'],
  [0.13, 'Opening'],
  [0.2, ''],
];
/** Adds the warning of the next throw: lights run along the suckers, and the curl winds up. It springs open, with a
 *  flash, as the enemy comes out. */
function withWarning(poses: Poses, time: number): Poses {
  const index = THROWS.findIndex((at) => time < at + 0.2);
  if (index < 0) return poses;
  const fromThrow = time - THROWS[index]!;

  const shape = curlDuringThrow.findLast(([from]) => fromThrow >= from)?.[1] ?? '';
  const curlFrame = (usual: string) => (shape ? frameOfThrow(index, usual + shape, usual) : usual);

  const litShare = progress(fromThrow, index === 0 ? -0.7 : -0.4, -0.1);
  const opacity = 1 - progress(fromThrow, 0, 0.13);
  const litLink: Pose = { frame: frameOfThrow(index, 'litLink'), opacity };
  const flash = 0.6 * upAndDown(progress(fromThrow, -0.05, 0.17));

  return {
    ...poses,
    curl: { ...poses.curl, frame: curlFrame('curl') },
    curlInk: { frame: curlFrame('inkCurl') },
    ...numbered(LINKS, 'litLink', (i) => (litShare > i / LINKS && opacity > 0 ? litLink : null)),
    ...(shape === 'Wound' && { litCurl: { frame: frameOfThrow(index, 'litCurl') } }),
    ...(flash > 0 && { light: { y: CURL_MIDDLE, scale: flash, frame: frameOfThrow(index, 'light') } }),
  };
}

const tentacle: Figure = {
  atlas,
  parts: {
    hole: { frame: 'hole' },
    ...armParts,
    ...numbered(LINKS, 'litLink', (i) => ({ frame: 'litLink', y: LINK.length / 2, parent: `link${i}` })),
    litCurl: { frame: 'litCurl', y: CURL_HEIGHT / 2, parent: 'curl' },
    surf: { frame: 'surf' },
  },
  ...armSettings,
  animations: {
    idle: { seconds: 2.4, poses: (t) => longArmPoses({ turn: swayingTurn(t, 13) }) },
    // The arm rears up towards the viewer, which makes it shorter and wider, and slams down flat.
    clap: {
      seconds: 0.95,
      events: { pai: 0.5333, back: 0.7333 },
      poses: (t) => {
        const time = 0.95 * t;
        const rears = easeInOut(progress(time, 0, 0.38));
        const falls = progress(time, 0.44, 0.5333) ** 2;
        const up = rears * (1 - falls);
        const flattened = upAndDown(progress(time, 0.5, 0.8));

        return longArmPoses({
          turn: (i) => 5 * up * wave(3 * t) * (i / LINKS),
          size: 1 + 0.2 * up,
          width: 1 + 0.22 * flattened,
          length: 1 - 0.42 * up + 0.03 * flattened,
          fromBelow: up > 0.3,
        });
      },
    },
    laser: {
      seconds: 3.3,
      poses: (t) => {
        const time = 3.3 * t;
        const aims = easeInOut(progress(time, 0, 0.25)) * (1 - easeInOut(progress(time, 3.05, 3.3)));
        return longArmPoses({
          turn: (i) => aims * aimedTurn(i),
          light: easeInOut(progress(time, 0.15, 0.9)) * (1 - progress(time, 3, 3.2)),
        });
      },
    },
    // The arm winds up and throws three times, each time more weakly.
    spit: {
      seconds: 2.4,
      poses: (t) => {
        const time = 2.4 * t;
        const leans = THROWS.map((at, i) => {
          const windsUp = upAndDown(progress(time, at - 0.45, at - 0.02));
          const swings = upAndDown(progress(time, at - 0.1, at + 0.3));
          return (1 - 0.25 * i) * (swings - windsUp);
        });
        const lean = leans.reduce((sum, one) => sum + one, 0);
        return withWarning(longArmPoses({ turn: (i) => 20 * lean * (i / LINKS) ** 2.5 }), time);
      },
    },
    spit2: { seconds: 0.6, poses: (t) => longArmPoses({ turn: (i) => 14 * (1 - t) * wave(2 * t) * (i / LINKS) }) },
  },
};

/** The short arms that hang out from under the sleeves. */
const hangingPoses = (t: number, sway: number) =>
  armPoses({ turn: (i) => 180 + sway * (i / 3) * wave(t, -i / 9), size: 0.42 });
const fringeArm: Figure = {
  atlas,
  parts: armParts,
  ...armSettings,
  animations: {
    in: { seconds: 1.8, poses: (t) => hangingPoses(t, 13) },
    idle: { seconds: 0.8, poses: (t) => hangingPoses(2 * t, 9 * (1 - t)) },
  },
};

// --- Head and sleeves

/** Seconds from the octopus's death until its head bursts. The game then shows a star. */
const BURST_AT = 50 / 30;
/** Name by which the game finds the bone in the middle of the head. */
const HEAD_BONE = 'shuzi';

interface HeadStance {
  /** Scale of the head; two numbers: width and height. */
  size?: number | readonly [number, number];
  x?: number;
  y?: number;
  turn?: number;
  /** How far the eyelids are lowered, from 0 to 1. Even at 1 the eyes stay a little open. */
  lids?: number;
  mouth?: number;
  /** Distance by which the sleeves, the wide parts beside the head, sink. */
  droop?: number;
  /** Degrees by which the dizzy eyes have turned; if left out, the eyes are not dizzy. */
  spin?: number;
}

function headPoses({ size = 1, x = 0, y = 0, turn = 0, lids = 0.45, mouth = 0.5, droop = 0, spin }: HeadStance): Poses {
  const onBothSides = (name: string, pose: (side: 1 | -1) => Pose): Poses => ({
    [`left${name}`]: pose(-1),
    [`right${name}`]: pose(1),
  });
  const isDizzy = spin !== undefined;

  return {
    ...onBothSides('Sleeve', (side) => ({ x: side * 258, y: 100 - droop, scale: [2 * side, 2] })),
    octopus: { x, y, turn, scale: size },
    head: {},
    ...onBothSides('Eye', (side) => ({
      x: side * 42,
      y: -46,
      ...(isDizzy && { frame: 'dizzy', turn: side * spin }),
    })),
    ...(!isDizzy &&
      onBothSides('Lid', (side) => ({ x: side * 42, y: -46 + lerp(26, 2, lids), scale: [side, 0.7 + 0.75 * lids] }))),
    mouth: { y: -74, scale: mouth },
    cap: { y: 78, x: 8, turn: 6 },
    [HEAD_BONE]: { y: 7 },
  };
}

const headAndSleeves: Figure = {
  atlas,
  parts: {
    leftSleeve: { frame: 'sleeve' },
    rightSleeve: { frame: 'sleeve' },
    octopus: {},
    head: { frame: 'head', parent: 'octopus' },
    leftEye: { frame: 'eye', parent: 'octopus' },
    rightEye: { frame: 'eye', parent: 'octopus' },
    leftLid: { frame: 'lid', parent: 'octopus' },
    rightLid: { frame: 'lid', parent: 'octopus' },
    mouth: { frame: 'mouth', parent: 'octopus' },
    cap: { frame: 'cap', parent: 'octopus' },
    [HEAD_BONE]: { parent: 'octopus' },
  },
  skins,
  animations: {
    in: {
      seconds: 1.5,
      poses: (t) => {
        const wobble = 0.05 * wave(3 * t) * (1 - t);
        return headPoses({ size: [1 + wobble, 1 - wobble], lids: lerp(0.1, 0.45, easeInOut(progress(t, 0.6, 1))) });
      },
    },
    idle: {
      seconds: 2.6,
      poses: (t) =>
        headPoses({
          size: [1 + 0.012 * wave(t), 1 - 0.012 * wave(t)],
          x: 3 * wave(t, 0.2),
          turn: 1.5 * wave(t, 0.3),
          lids: 0.45 + 0.5 * upAndDown(progress(t, 0.7, 0.84)),
          mouth: 0.5 + 0.06 * wave(2 * t),
        }),
    },
    // The octopus breathes in, then blows.
    laser: {
      seconds: 2,
      poses: (t) => {
        const breath = easeInOut(progress(t, 0, 0.42)) * (1 - easeOut(progress(t, 0.46, 0.56)));
        const blows = progress(t, 0.46, 0.56) * (1 - progress(t, 0.93, 1));
        return headPoses({
          size: [1 + 0.12 * breath - 0.03 * blows, 1 + 0.06 * breath + 0.03 * blows],
          turn: blows * lerp(-7, 7, progress(t, 0.5, 1)),
          x: 2.5 * blows * wave(16 * t),
          lids: Math.min(1, 0.45 + progress(t, 0, 0.1) * 0.55),
          mouth: 0.5 - 0.25 * breath + 0.3 * blows,
        });
      },
    },
    // The eyes spin, the sleeves sink, and the head swells like a balloon. When it bursts, the cap tumbles down.
    die: {
      seconds: 2.8,
      poses: (t) => {
        const time = 2.8 * t;
        const swells = easeInOut(progress(time, 0.2, 0.7)) + 0.6 * easeIn(progress(time, 0.7, BURST_AT));
        const wobble = 0.05 * wave(14 * t) * progress(time, 0, 0.3);
        const whole = headPoses({
          size: [1 + 0.3 * swells + wobble, 1 + 0.3 * swells - wobble],
          turn: 3 * wave(8 * t),
          mouth: 0.8 - 0.15 * swells,
          droop: 34 * easeOut(progress(time, 0, 0.6)) + 4 * wave(6 * t),
          spin: 1100 * t,
        });
        if (time < BURST_AT) return whole;

        const { leftSleeve, rightSleeve, cap } = whole as Record<string, Pose>;
        const flight = time - BURST_AT;
        const fallingCap = { x: 8 + 90 * flight, y: 78 + 260 * flight - 560 * flight ** 2, turn: 6 + 330 * flight };
        return {
          leftSleeve: leftSleeve!,
          rightSleeve: rightSleeve!,
          octopus: { scale: 1.48 },
          cap: { ...cap, ...fallingCap },
        };
      },
    },
  },
};

export const octopus: Readonly<Record<string, Figure>> = {
  skel_boss_octopus: headAndSleeves,
  skel_boss_octopus_tentacle: tentacle,
  skel_boss_octopus_body: fringeArm,
};

/** Effects of a stage: the hero's death and revival, the stone at the exit, and light around the edge of the screen. */
import { sceneries } from '../battle/places';
import { palette } from '../kit/palette';
import {
  fixedRandom,
  flashPose,
  flyingOffPose,
  flyingStreakPose,
  glowingPart,
  growingRingPose,
  lightAtlas,
  risingPose,
  twinklingPose,
  warmWhite,
} from './effects';
import { type Figure, type Movement, numbered, type Pose } from './figure';
import { easeIn, easeInOut, easeOut, fadeInOut, lerp, polarPoint, progress, upAndDown, wave } from './motion';

const { cream, danger, gold, lemon, orange } = palette;

// --- The hero's death and revival

const death: Figure = {
  atlas: lightAtlas,
  parts: {
    ring: { frame: 'ring', color: danger },
    ...numbered(9, 'streak', () => ({ frame: 'streak', color: danger })),
    star: { frame: 'burst', color: danger },
    ...numbered(5, 'puff', (i) => ({ frame: 'puff', color: i % 2 ? cream : '#ffc9c4' })),
    // The hero's hood falls apart, and the scarf flies off.
    ...numbered(4, 'hood', (i) => ({ frame: `chunk${i % 3}`, color: cream })),
    ...numbered(2, 'scarf', () => ({ frame: 'feather', color: orange })),
    flash: { frame: 'ball', color: warmWhite },
  },
  animations: {
    idle: {
      seconds: 0.75,
      // t runs from 0 to 1 over `seconds`. Spreading `false` adds nothing, so `flash` has a pose
      // only while t < 0.2, which is the first 0.15 seconds.
      poses: (t) => ({
        ring: growingRingPose(t, 0.3, 1.5),
        ...numbered(9, 'streak', (i) => flyingStreakPose(progress(t, 0, 0.8), i, 9, 50, 200, 1.2)),
        star: { scale: 0.4 + 0.6 * easeOut(t * 4), turn: 25 * t, opacity: 1 - progress(t, 0.25, 0.5) },
        ...numbered(5, 'puff', (i) => ({
          ...flyingOffPose(progress(t, 0.1, 1), i, 5, 60, { from: 10, size: 0.6 }),
          turn: 40 * t,
        })),
        ...numbered(4, 'hood', (i): Pose => {
          // The four pieces leave along the diagonals at 45, 135, 225 and 315 degrees. Those with
          // an even number end 105 from the middle, the others 125, so that they don't form a neat
          // ring.
          const point = polarPoint(lerp(14, 105 + 20 * (i % 2), easeOut(t)), 45 + 90 * i);
          return { ...point, turn: (i % 2 ? 300 : -260) * t, scale: 0.42, opacity: 1 - progress(t, 0.7, 1) };
        }),
        ...numbered(2, 'scarf', (i): Pose => {
          // The two halves of the scarf mirror each other: `side` is -1 for the first and 1 for
          // the second, and it flips both the path and the turning.
          const side = i ? 1 : -1;
          // Sideways the scarf moves from 15 to 85. Its height is an arc that stops at 0.8 of its
          // course, plus a steady fall of 40.
          const [x, y] = [side * (15 + 70 * easeOut(t)), -20 + 70 * upAndDown(0.8 * t) - 40 * t];
          return { x, y, turn: side * (60 + 200 * t), scale: 0.4, opacity: 1 - progress(t, 0.75, 1) };
        }),
        ...(t < 0.2 && { flash: { scale: 1.2 * (1 - progress(t, 0.08, 0.2)) } }),
      }),
    },
  },
};

const revival: Figure = {
  atlas: lightAtlas,
  parts: {
    ground: glowingPart('ring', gold),
    pillar: glowingPart('glow', lemon),
    core: glowingPart('ball', warmWhite),
    ...numbered(10, 'spark', () => ({ frame: 'spark', color: warmWhite })),
    flash: glowingPart('glow', warmWhite),
  },
  animations: {
    play: {
      seconds: 0.6,
      // The ground ring grows to 1.9 in width but 0.95 in height, so it looks like a circle lying
      // flat. Pillar and core shrink to a fifth of their width while they fade. The second
      // argument of fixedRandom separates the numbers for one spark, so that its place, delay,
      // height and size aren't tied to each other.
      poses: (t) => ({
        ground: {
          y: -30,
          scale: [lerp(0.2, 1.9, easeOut(t)), lerp(0.1, 0.95, easeOut(t))],
          opacity: fadeInOut(t, 0.15, 0.5),
        },
        pillar: { y: 190, scale: [1.7 * (1 - 0.8 * easeIn(t)), 5.5], opacity: fadeInOut(t, 0.12, 0.6) },
        core: { y: 170, scale: [0.7 * (1 - 0.8 * easeIn(t)), 6], opacity: 0.8 * fadeInOut(t, 0.12, 0.5) },
        ...numbered(10, 'spark', (i) => ({
          x: (fixedRandom(i) - 0.5) * 150,
          y: lerp(-50, 90 + 110 * fixedRandom(i, 2), easeOut(progress(t, 0.2 * fixedRandom(i, 1), 1))),
          scale: 0.5 + 0.7 * fixedRandom(i, 3),
          turn: 120 * t,
          opacity: fadeInOut(t, 0.2, 0.4),
        })),
        flash: { scale: 0.6 + 2.4 * easeOut(t), opacity: 0.9 * (1 - t) },
      }),
    },
  },
};

// --- The stone that blocks the exit of a stage; its middle lies 20 below (0, 0)

const CHUNKS = 12;
/** Where the i-th chunk lies in the stone, in rows of four. */
const chunkPosition = (i: number) => ({ x: -144 + 96 * (i % 4), y: 62 - 84 * Math.floor(i / 4) });
/** The light that comes out of the open exit when the stone is gone. */
const exitLightPoses = (t: number, strength: number): Record<string, Pose> => ({
  flash: { y: -30, scale: [4.6, 2.6], opacity: strength * (0.22 + 0.06 * wave(t)) },
  ...numbered(6, 'spark', (i) => {
    // The six sparks are spread evenly from x = -150 to 150.
    const pose = risingPose(t, i, -150 + 60 * i, -110, 190, 0.8);
    // `strength` multiplies the opacity that the spark already has, so the rising and fading stays
    // the same while the whole light is dimmed. At 0 nothing of it shows.
    return { ...pose, opacity: strength * pose.opacity! };
  }),
});
/**
 * Builds the burst for one scenery, because the colour of the chunks depends on it. The result
 * still moves the parts that endStone declares, so the names and counts here must fit those.
 */
const stoneBurst = (scenery: number): Movement => {
  // This runs while endStone is being built, so a number without an entry in `sceneries` fails at
  // loading, not when the animation is played.
  const { stone, hedge } = sceneries[scenery]!;
  return {
    seconds: 0.9,
    // The order of the spreads matters, as exitLightPoses also returns a `flash`: during the first
    // half, the bright flash at the end replaces it. The exit light is held at t = 0 and reaches
    // strength 1 at the end, which is exactly the first pose of `idle`, so the change to that
    // animation shows no jump.
    poses: (t) => ({
      glow: { y: -20, scale: 1 + 0.2 * easeOut(t), opacity: 1 - progress(t, 0, 0.4) },
      ...numbered(5, 'dust', (i) => {
        // The clouds of dust start one after another, from t = 0 for the first to 0.16 for the
        // fifth, and finish together at 0.9.
        const ownTime = easeOut(progress(t, 0.04 * i, 0.9));
        return {
          x: (-150 + 75 * i) * (1 + 0.6 * ownTime),
          y: (i % 2 ? 45 : -75) * (1 + ownTime),
          scale: lerp(1, 3, ownTime),
          opacity: 0.85 * (1 - progress(t, 0.3, 0.95)),
        };
      }),
      ...numbered(CHUNKS, 'chunk', (i): Pose => {
        // For example, chunk 5 lies at (-48, -22), about 53 from (0, 0), and starts at t = 0.08.
        // Chunk 8 lies at (-144, -106), about 179 away, and starts at 0.16.
        const { x, y } = chunkPosition(i);
        // Chunks near (0, 0) fly first.
        const ownTime = progress(t, 0.05 + 0.0006 * Math.hypot(x, y), 1);
        // How far the chunk has flown, as a multiple of its distance from (0, 0). The random part
        // gives neighbours different speeds.
        const flight = easeOut(ownTime) * (1.5 + 0.8 * fixedRandom(i));

        // With `flight` at 0 the chunk is exactly in its place in the stone, so the burst starts
        // from the whole stone. With 1.5, chunk 0 has gone from x = -144 to -360, apart from its
        // random drift. Chunks 3 and 8 take the hedge's colour, the other ten the stone's.
        return {
          x: x * (1 + flight) + 50 * (fixedRandom(i, 1) - 0.5) * flight,
          y: y * (1 + flight) + 60 * fixedRandom(i, 2) * flight,
          turn: (fixedRandom(i, 3) - 0.5) * 500 * ownTime,
          scale: 1.05 * (1 - easeIn(ownTime)),
          color: i % 5 === 3 ? hedge : stone,
        };
      }),
      ...numbered(5, 'streak', (i) => ({
        ...polarPoint(lerp(60, 330, easeOut(t)), 72 * i + 20),
        turn: 72 * i - 70,
        scale: 1.8 * (1 - progress(t, 0.1, 0.6)),
      })),
      // In the end only the light of the open exit remains.
      ...exitLightPoses(0, progress(t, 0.6, 1)),
      ...(t < 0.5 && { flash: flashPose(progress(t, 0, 0.4), 4.5) }),
    }),
  };
};
/**
 * The parts are the union of what the animations need. `light` shimmers around the stone, `play1`
 * to `play6` burst it in the colours of a scenery, and `idle` shows the open exit. The chunks have
 * no colour here because the poses of the burst supply it.
 */
const endStone: Figure = {
  atlas: lightAtlas,
  parts: {
    glow: glowingPart('slab', gold),
    ...numbered(5, 'dust', () => ({ frame: 'puff', color: '#e3d5ee' })),
    ...numbered(CHUNKS, 'chunk', (i) => ({ frame: `chunk${i % 3}` })),
    ...numbered(5, 'streak', () => glowingPart('streak', lemon)),
    ...numbered(6, 'spark', () => ({ frame: 'spark', color: warmWhite })),
    flash: glowingPart('ball', warmWhite),
  },
  animations: {
    light: {
      seconds: 1.6,
      // Sparks 1, 3 and 5 twinkle at y = 105; sparks 0, 2 and 4 step down from 75 to 31 and -13.
      poses: (t) => ({
        glow: { y: -20, scale: 1 + 0.015 * wave(t), opacity: 0.55 + 0.35 * wave(t) },
        ...numbered(6, 'spark', (i) => twinklingPose(t, i, -180 + 72 * i, i % 2 ? 105 : 75 - 22 * i, 1.1)),
      }),
    },
    idle: { seconds: 1.6, poses: (t) => exitLightPoses(t, 1) },
    ...Object.fromEntries([1, 2, 3, 4, 5, 6].map((scenery) => [`play${scenery}`, stoneBurst(scenery)])),
  },
};

// --- Light at the screen's edge: golden in gold stages, cold while the prop SLOW works or the ice boss slows the hero

const [WIDTH, HEIGHT] = [720, 1280];
/** Point near the screen's edge: clockwise from the upper left corner (t = 0) around the screen (t = 1). */
const pointOnScreenEdge = (t: number) => {
  // The path runs 18 inside the screen, the same distance at which goldRim places its `side`
  // strips.
  const [w, h] = [WIDTH - 36, HEIGHT - 36];
  // The remainder in JavaScript keeps the sign, so 1 is added and the remainder taken again; this
  // makes negative t wrap around as well. `rest` is then the way to go along an outline of 2 *
  // (684 + 1244) = 3856.
  let rest = (((t % 1) + 1) % 1) * 2 * (w + h);
  for (const [side, length] of [w, h, w, h].entries()) {
    if (rest <= length) {
      // The point is first worked out as if its side were the upper one: x from the middle of the
      // side, y as the distance of the side from the screen's middle.
      const [x, y] = [rest - length / 2, (side % 2 ? w : h) / 2];
      // Turns that point by a quarter clockwise for each side passed. With t = 0.25, `rest` is
      // 964; 684 go to the upper side and 280 remain on the right one, so x = 280 - 622 = -342 and
      // y = 342, which becomes (342, 342).
      const point = [
        { x, y },
        { x: y, y: -x },
        { x: -x, y: -y },
        { x: -y, y: x },
      ][side]!;
      return { ...point, turn: 90 * side, cornerDistance: Math.min(rest, length - rest) };
    }
    rest -= length;
  }

  // For ordinary numbers one of the sides has taken the point by now. NaN fails each comparison
  // and ends here, in the upper left corner.
  return { x: -w / 2, y: h / 2, turn: 0, cornerDistance: 0 };
};
const goldRim: Figure = {
  atlas: lightAtlas,
  parts: {
    ...numbered(4, 'warmth', () => ({ frame: 'fade', color: gold })),
    ...numbered(4, 'side', () => ({ frame: 'edge', color: gold })),
    ...numbered(4, 'corner', () => ({ frame: 'corner', color: gold })),
    ...numbered(4, 'glint', () => glowingPart('glow', '#d99a1e')),
    ...numbered(10, 'spark', () => ({ frame: 'spark', color: lemon })),
  },
  animations: {
    play: {
      seconds: 2,
      poses: (t) => ({
        ...numbered(4, 'warmth', (i) => {
          // The order is left, top, right, bottom, because the image `fade` lies along the left
          // edge when it isn't turned. The `side` strips below start at the top instead, so there
          // the even numbers are the horizontal ones.
          const isHorizontal = i % 2 === 1;
          const [length, depth] = [(isHorizontal ? WIDTH : HEIGHT) / 64, 1.5 + 0.2 * wave(t, i / 4)];
          // The images are reckoned as 64 wide, so 32 * depth is half of the strip. Subtracting it
          // keeps the outer edge on the screen's edge while the depth swings: with 1.5, the upper
          // strip has its middle at 640 - 48 = 592.
          const offset = (isHorizontal ? HEIGHT : WIDTH) / 2 - 32 * depth;
          const sides = [{ x: -offset }, { y: offset }, { x: offset }, { y: -offset }];
          // The scale applies to the image before it is turned, so depth comes first for the
          // horizontal strips, too.
          return { ...sides[i], turn: 90 * i, scale: [depth, length], opacity: 0.42 + 0.1 * wave(t, i / 4) };
        }),
        ...numbered(4, 'side', (i) => {
          const isHorizontal = i % 2 === 0;
          const offset = (isHorizontal ? HEIGHT : WIDTH) / 2 - 18;
          const sides = [{ y: offset }, { x: offset }, { y: -offset }, { x: -offset }];
          // The strip is 138 shorter than the screen's side, which leaves 69 at both ends for the
          // corner images.
          return { ...sides[i], turn: 90 * i, scale: [((isHorizontal ? WIDTH : HEIGHT) - 138) / 64, 1] };
        }),
        ...numbered(4, 'corner', (i) => ({
          x: (i === 0 || i === 3 ? -1 : 1) * (WIDTH / 2 - 44),
          y: (i < 2 ? 1 : -1) * (HEIGHT / 2 - 44),
          turn: 90 * i,
        })),
        ...numbered(4, 'glint', (i) => {
          // At the end of a loop, each glint is where the next one began.
          const { x, y, turn, cornerDistance } = pointOnScreenEdge((t + i) / 4);
          // At a corner the direction jumps by 90 degrees. The glint fades over the last 100
          // before it and is invisible at the corner itself, so the jump can't be seen.
          return { x, y, turn, scale: [1.3, 0.34], opacity: Math.min(1, cornerDistance / 100) };
        }),
        ...numbered(10, 'spark', (i) => {
          // The shift of 0.05 keeps the first spark away from the corner where the path begins.
          const { x, y } = pointOnScreenEdge(0.05 + i / 10);
          return twinklingPose(t, i, x, y, 1.1);
        }),
      }),
    },
  },
};

/** Cold light from the edges of an area that is 960 wide and 1700 high; the screen is only 1280 high. */
const coldLightPoses = (t: number, strength: number): Record<string, Pose> => ({
  ...numbered(4, 'cold', (i) => {
    const isHorizontal = i % 2 === 1;
    // Much of this depth lies outside a screen of 720 by 1280. Above and below, 6.4 * 64 is about
    // 410, of which 210 are hidden; at the sides, about 269, of which 120 are hidden.
    const depth = (isHorizontal ? 6.4 : 4.2) + 0.25 * wave(t, i / 4);
    const offset = (isHorizontal ? 850 : 480) - 32 * depth;
    const sides = [{ x: -offset }, { y: offset }, { x: offset }, { y: -offset }];

    return {
      ...sides[i],
      turn: 90 * i,
      scale: [depth, (isHorizontal ? 960 : 1700) / 64],
      opacity: strength * (0.78 + 0.08 * wave(t, i / 4)),
    };
  }),
  ...numbered(12, 'flake', (i) => ({
    x: (i % 2 ? 1 : -1) * (300 + 26 * fixedRandom(i) + 6 * wave(t, fixedRandom(i, 2))),
    y: -560 + 100 * i + 12 * wave(t, fixedRandom(i, 1)),
    turn: 12 * wave(t, fixedRandom(i, 3)) + 40 * i,
    scale: 0.7 + 0.6 * fixedRandom(i, 4),
    opacity: strength * (0.65 + 0.3 * wave(t, fixedRandom(i, 5))),
  })),
});
const slowTime: Figure = {
  atlas: lightAtlas,
  parts: {
    ...numbered(4, 'cold', () => ({ frame: 'fade', color: '#4fb4ff' })),
    ring: glowingPart('line', '#9fdcff'),
    ring2: glowingPart('line', '#9fdcff'),
    ...numbered(12, 'flake', () => ({ frame: 'spark', color: '#eafaff' })),
  },
  animations: {
    play: { seconds: 1, poses: (t) => coldLightPoses(t, 1) },
    play2: {
      seconds: 2.03,
      // The cold light runs through two rounds in 2.03 seconds, so it moves at nearly the same
      // speed as in `play`. The extra quarter makes the light come up faster, and the cap at 1
      // keeps it from getting brighter than there.
      poses: (t) => {
        // A ring that closes in from scale 7.5 to 1.2 in 0.55 of the animation. The second one
        // follows 0.22 later, about 0.45 seconds, and so overlaps the first.
        const ring = (from: number): Pose => {
          const ownTime = progress(t, from, from + 0.55);
          return { scale: lerp(7.5, 1.2, easeInOut(ownTime)), opacity: 0.5 * upAndDown(ownTime) };
        };
        return {
          ...coldLightPoses(2 * t, Math.min(1, easeOut(t * 3) * (1 + 0.25 * upAndDown(progress(t, 0, 0.7))))),
          ring: ring(0),
          ring2: ring(0.22),
        };
      },
    },
  },
};

export const stage: Record<string, Figure> = {
  'images/skel/skel_player_die': death,
  'images/skel/skel_player_revive': revival,
  'images/skel/skel_pass_bomb': endStone,
  skel_goldlv_rim: goldRim,
  skel_prop_slow: slowTime,
};

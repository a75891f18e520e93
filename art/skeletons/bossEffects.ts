/** Effects of bosses: fire, ice, dust and stars. Some are used elsewhere, too. */
import { palette } from '../kit/palette';
import {
  fixedRandom,
  flashPose,
  flyingOffPose,
  glowingPart,
  growingRingPose,
  lightAtlas,
  twinklingPose,
  warmWhite,
} from './effects';
import { type Figure, hidden, numbered, type Pose } from './figure';
import { easeIn, easeOut, fadeInOut, lerp, polarPoint, progress, upAndDown, wave } from './motion';

/**
 * Describes effects as figures: a table of named parts, and animations whose `poses` function
 * computes the parts' poses from the time `t`, which runs from 0 to 1. Poses depend only on `t`
 * and a part's number, so nothing is carried over from one moment to the next. Numbered copies of
 * a part usually derive their own time from `t`, to start one after another or to stand at
 * different points of a loop. Figures that need shared calculations build their poses with local
 * helpers, and `bossEffects` finally lists the figures by name.
 */
const { cream, gold, lemon, sky } = palette;

/** Sizes of the parts of `hitShine` in its three frames. */
const hitShineFrames = [
  { glow: 0.75, rays: 0.6, core: 0.5 },
  { glow: 1.15, rays: 1.15, core: 0.42 },
  { glow: 0.9, rays: 0.95, core: 0.2 },
] as const;
/** A hit on a boss: a golden star with a bright core and a soft glow. */
const hitShine: Figure = {
  atlas: lightAtlas,
  parts: {
    glow: glowingPart('glow', '#b8660a'),
    shortRays: glowingPart('star', '#e08a12'),
    longRays: glowingPart('star', '#ffb52e'),
    core: glowingPart('ball', warmWhite),
  },
  animations: {
    play: {
      seconds: 0.1,
      poses: (t) => {
        // Each third of the time shows one row: t = 0.5 gives floor(1.5) = 1, the widest rays. At
        // t = 1 the product is 3, past the last row, so the index is capped at 2.
        const { glow, rays, core } = hitShineFrames[Math.min(2, Math.floor(t * 3))]!;
        return {
          glow: { scale: glow },
          shortRays: { turn: 70, scale: 0.75 * rays },
          longRays: { turn: 25, scale: rays },
          core: { scale: core },
        };
      },
    },
  },
};

/** On the snake's head: a glint in the eyes after its entry, and stars that circle the head while the snake dies. */
const headShine: Figure = {
  atlas: lightAtlas,
  parts: {
    ring: glowingPart('line', lemon),
    ...numbered(2, 'glint', () => glowingPart('star', warmWhite)),
    ...numbered(6, 'streak', () => glowingPart('streak', lemon)),
    ...numbered(5, 'star', (i) => ({ frame: 'star', color: i % 2 ? sky : gold })),
  },
  animations: {
    hide: hidden,
    show1: {
      seconds: 0.6,
      // The two glints mirror each other in place and turning direction, and are over at t = 0.7,
      // while the ring and the streaks still run.
      poses: (t) => ({
        ring: growingRingPose(progress(t, 0.1, 0.9), 0.2, 1.1),
        ...numbered(2, 'glint', (i) => ({
          x: i ? 25 : -25,
          y: 6,
          turn: (i ? 1 : -1) * 120 * t,
          scale: 1.3 * upAndDown(progress(t, 0, 0.7)),
        })),
        // The snake hisses: six lines fan out in front of its mouth.
        ...numbered(6, 'streak', (i) => {
          const ownTime = progress(t, 0.12, 0.95);
          // The angles go from 130 to 230 in steps of 20, evenly around 180, which points down.
          // The quarter turn added below lays each streak along its path.
          const angle = 130 + 20 * i;
          return {
            ...polarPoint(lerp(50, 190, easeOut(ownTime)), angle),
            turn: angle + 90,
            scale: 0.75 * upAndDown(ownTime),
          };
        }),
      }),
    },
    show2: {
      seconds: 0.9,
      poses: (t) =>
        numbered(5, 'star', (i) => {
          // Sets the five stars a fifth of a round apart. As y runs a quarter round off x, each
          // follows an ellipse around (0, 48). The scale shares the phase of y, so a star is
          // largest at the top.
          const round = t + i / 5;
          return {
            x: 78 * wave(round),
            y: 48 + 26 * wave(round, 0.25),
            turn: 180 * t,
            scale: 0.34 + 0.1 * wave(round, 0.25),
          };
        }),
    },
  },
};

/**
 * Steps through the four flame images `rounds` times, with `i` shifting the start so that
 * neighbours differ. For t = 0.3 and i = 1 it is 2.4 + 1 = 3.4, so `flame3`. With whole `rounds`,
 * t = 1 gives the same image as t = 0.
 */
const flameFrameName = (t: number, i: number, rounds = 2) => `flame${Math.floor((t * rounds * 4 + i) % 4)}`;
/**
 * The animations share these parts, but each returns poses only for the ones it moves: smoke, for
 * example, appears only in `play3` and `play_cold`.
 */
const fireEffects: Figure = {
  atlas: lightAtlas,
  parts: {
    ...numbered(8, 'smoke', () => ({ frame: 'puff', color: '#7a5a80' })),
    ...numbered(10, 'fire', (i) => ({ frame: 'flame0', color: i % 3 === 0 ? '#ffd84a' : '#ff7a2e' })),
    heat: glowingPart('glow', '#ff9a3d'),
    ...numbered(6, 'spark', () => ({ frame: 'spark', color: lemon })),
  },
  animations: {
    // Fire comes out of a mouth that points down.
    vomit: {
      seconds: 0.7,
      poses: (t) => ({
        heat: { y: -40, scale: 1.1 * upAndDown(t), opacity: upAndDown(t) },
        ...numbered(10, 'fire', (i) => {
          // Flames start 0.05 apart. The last one, i = 9, runs from 0.45 to 0.95 and so still ends
          // within the animation; more flames or a longer delay would cut it off.
          const ownTime = progress(t, 0.05 * i, 0.05 * i + 0.5);
          // Fixed for each flame, so it drifts steadily to one side instead of jittering. The same
          // value tilts it: 20 aside gives a turn of 188.
          const aside = (fixedRandom(i) - 0.5) * 60;

          // The first factor of the scale lets the flame grow, the second brings it down to 0 at
          // the end of its own time, so it doesn't vanish at full size.
          return {
            x: aside * ownTime,
            y: -30 - 130 * easeOut(ownTime),
            turn: 180 + aside * 0.4,
            scale: (0.4 + 0.7 * ownTime) * (1 - easeIn(ownTime)),
            opacity: upAndDown(ownTime),
            frame: flameFrameName(t, i),
          };
        }),
        ...numbered(6, 'spark', (i) => ({
          x: (fixedRandom(i, 1) - 0.5) * 130 * t,
          y: -30 - (120 + 70 * fixedRandom(i)) * easeOut(t),
          scale: 0.9 * (1 - t),
          turn: 200 * t,
          opacity: fadeInOut(t, 0.2, 0.3),
        })),
      }),
    },
    idle: {
      seconds: 1.2,
      poses: (t) =>
        numbered(6, 'spark', (i) => twinklingPose(t, i, 50 * fixedRandom(i) - 25, 40 * fixedRandom(i, 2), 0.5)),
    },
    // Sparks fly into the mouth.
    play1: {
      seconds: 0.5,
      poses: (t) => ({
        heat: { y: -30, scale: 0.9 + 0.2 * wave(t), opacity: 0.6 },
        ...numbered(10, 'fire', (i) => {
          // The remainder wraps each flame's time, so some are always on their way: t = 0.6 with
          // an offset of 0.7 gives 0.3. As t = 0 and t = 1 give the same value, the animation can
          // repeat without a jump.
          const ownTime = (t + fixedRandom(i)) % 1;
          return {
            ...polarPoint(lerp(170, 20, easeIn(ownTime)), 36 * i + 20),
            scale: 0.45 * (1 - 0.6 * ownTime),
            turn: 36 * i,
            opacity: upAndDown(ownTime),
            frame: flameFrameName(t, i),
          };
        }),
        ...numbered(6, 'spark', (i) => {
          // The second argument gives the sparks other offsets than the flames of the same number.
          const ownTime = (t + fixedRandom(i, 3)) % 1;
          // Sparks speed up on their way from 230 to 10. The opacity fades at both ends of this
          // path, which hides the leap back to the outside.
          return {
            ...polarPoint(lerp(230, 10, easeIn(ownTime)), 60 * i),
            scale: 1 - 0.5 * ownTime,
            turn: 180 * ownTime,
            opacity: upAndDown(ownTime),
          };
        }),
      }),
    },
    // A jet of fire shoots down out of the mouth, about 250 long.
    play2: {
      seconds: 0.8,
      // The glow is stretched only in height while its middle moves down, so it follows the jet:
      // at t = 0.5 it lies at y = -90 with a height of 2.7.
      poses: (t) => ({
        heat: {
          y: -90 * easeOut(t * 2),
          scale: [1.1, 1.1 + 1.6 * easeOut(t * 2)],
          opacity: 0.9 * fadeInOut(t, 0.08, 0.5),
        },
        ...numbered(10, 'fire', (i) => {
          // The last flame runs from 0.315 to 0.765, which leaves the end of the animation to the
          // fading glow and sparks.
          const ownTime = progress(t, 0.035 * i, 0.035 * i + 0.45);
          const aside = (fixedRandom(i) - 0.5) * 80;

          return {
            x: aside * ownTime,
            y: -20 - 230 * easeOut(ownTime),
            turn: 180 + aside * 0.3,
            scale: (0.6 + 0.7 * ownTime) * (1 - easeIn(ownTime)),
            opacity: upAndDown(ownTime),
            frame: flameFrameName(t, i),
          };
        }),
        ...numbered(6, 'spark', (i) => ({
          x: (fixedRandom(i, 1) - 0.5) * 170 * easeOut(t),
          y: -30 - (190 + 70 * fixedRandom(i)) * easeOut(t),
          scale: 1.2 * (1 - t),
          turn: 260 * t,
          opacity: fadeInOut(t, 0.1, 0.3),
        })),
      }),
    },
    play3: {
      seconds: 0.9,
      poses: (t) => ({
        heat: flashPose(t, 3),
        ...numbered(8, 'smoke', (i) => ({
          ...flyingOffPose(progress(t, 0.15, 1), i, 8, 130, { from: 40, size: 1.3 }),
          opacity: 0.6 * fadeInOut(t, 0.3, 0.5),
        })),
        ...numbered(10, 'fire', (i) => {
          // Starts are staggered in groups of four, from 0 to 0.06, but all flames end at 0.8.
          // Taking the remainder keeps neighbours on the circle slightly out of step.
          const ownTime = progress(t, 0.02 * (i % 4), 0.8);
          // Ten flames at steps of 36 degrees close the circle. Each stays opaque for the first 60
          // percent of its own time, then fades.
          return {
            ...polarPoint(lerp(25, 95, easeOut(ownTime)), 36 * i),
            turn: 36 * i,
            scale: (0.5 + 0.9 * easeOut(ownTime * 2)) * (1 - easeIn(ownTime)),
            opacity: 1 - progress(ownTime, 0.6, 1),
            frame: flameFrameName(t, i),
          };
        }),
        ...numbered(6, 'spark', (i) => flyingOffPose(t, i, 6, 190, { from: 30, size: 1.2 })),
      }),
    },
    // The ice boss uses this figure, too: with glittering frost, and a puff of cold air.
    idle_cold: {
      seconds: 1.2,
      // The colour comes after the spread pose, so it takes effect whatever that pose contains,
      // and replaces the part's lemon.
      poses: (t) =>
        numbered(6, 'spark', (i) => ({
          ...twinklingPose(t, i, 180 * fixedRandom(i) - 90, 150 * fixedRandom(i, 2) - 60, 0.7),
          color: '#e6f8ff',
        })),
    },
    play_cold: {
      seconds: 0.9,
      // Colours in these poses replace the warm ones of the parts, so the same glow, smoke and
      // sparks look cold. The flames get no pose here.
      poses: (t) => ({
        heat: { scale: 2.2 + t, opacity: 0.35 * upAndDown(t), color: sky },
        ...numbered(8, 'smoke', (i) => ({
          ...flyingOffPose(t, i, 8, 190, { from: 90, size: 1.1 }),
          opacity: 0.4 * fadeInOut(t, 0.2, 0.5),
          color: '#c9ecff',
        })),
        ...numbered(6, 'spark', (i) => ({ ...flyingOffPose(t, i, 6, 220, { from: 80, size: 1.2 }), color: '#e6f8ff' })),
      }),
    },
  },
};

// --- A line of fire that hangs down from (0, 0). It is drawn 1100 long, and deadly over a width of 80

/** Length of the mark that warns of the line of fire. The game makes the fire 1.1 times as long, but not the mark. */
const MARK_LENGTH = 1.1 * 1100;

/** Number of broad flames along the line, and of all flames: narrower, hotter ones lie in front of the broad ones. */
const BROAD_FLAMES = 14;
/**
 * Numbers below `BROAD_FLAMES` are broad flames, the ten after them narrow ones. The parts and
 * `flamePoses` both rely on this split and on the same total.
 */
const FLAMES = BROAD_FLAMES + 10;
/**
 * `outerColor` goes to the wide band and the broad flames, `hotColor` to the core, the narrow
 * flames and the glow at the mouth.
 */
const fireLine = (hotColor: string, outerColor: string): Figure => {
  // `size` scales the flames but not their distances, so even the small flames of `idle` are
  // spread over the whole line.
  const flamePoses = (t: number, size: number, opacity: number) =>
    numbered(FLAMES, 'fire', (i) => {
      const isBroad = i < BROAD_FLAMES;
      const width = isBroad ? 1 : 0.62;
      // Both rows cover the same stretch with different spacing: the broad flames lie from 0 to 79
      // * 13 = 1027, the narrow ones from 64 to 107 * 9.6 = 1027. The flames therefore don't line
      // up in pairs.
      const distance = isBroad ? 79 * i : 107 * (i - BROAD_FLAMES + 0.6);
      const side = i % 2 ? 1 : -1;

      // Odd flames get a negative horizontal scale, which mirrors the image, so neighbours lean to
      // opposite sides as mirror images. `as const` keeps the scale a pair instead of an array of
      // unknown length.
      return {
        x: side * 10 * width + 4 * wave(t, fixedRandom(i)),
        y: -38 - distance,
        turn: side * 12,
        scale: [-side * size * width, size * width * (0.95 + 0.12 * wave(t, fixedRandom(i, 1)))] as const,
        opacity,
        frame: flameFrameName(t, i),
      };
    });
  // The band is placed by its middle, so moving it down by half its length keeps its upper end at
  // y = 0 for any length. Dividing by 120 turns a size into a scale: a width of 60 gives 0.5.
  const bandPose = (width: number, opacity: number, length = 1100): Pose => ({
    y: -length / 2,
    scale: [width / 120, length / 120],
    opacity,
  });

  return {
    atlas: lightAtlas,
    parts: {
      band: { frame: 'pillar', color: outerColor },
      core: { frame: 'pillar', color: hotColor },
      rim: { frame: 'edge', color: cream },
      mark: { frame: 'edge', color: palette.danger },
      ...numbered(FLAMES, 'fire', (i) => ({ frame: 'flame0', color: i < BROAD_FLAMES ? outerColor : hotColor })),
      mouth: glowingPart('glow', hotColor),
    },
    animations: {
      warn: {
        seconds: 0.4,
        // The edge images are turned by 90 degrees, so their first scale runs along the line: 1210
        // / 64 is about 18.9. `rim` is twice as thick as `mark` and shows as a border on both
        // sides; their equal opacity formulas make them pulse together.
        poses: (t) => ({
          // The band shows where the fire will be.
          band: bandPose(100, 0.5 + 0.08 * wave(t), MARK_LENGTH),
          rim: { y: -MARK_LENGTH / 2, turn: 90, scale: [MARK_LENGTH / 64, 1.6], opacity: 0.65 + 0.35 * wave(t) },
          mark: { y: -MARK_LENGTH / 2, turn: 90, scale: [MARK_LENGTH / 64, 0.8], opacity: 0.65 + 0.35 * wave(t) },
          mouth: { scale: 0.5 + 0.12 * wave(t), opacity: 0.8 },
        }),
      },
      show: {
        seconds: 0.3,
        // The waves run once or twice in whole rounds, so the end of the animation meets its
        // beginning when it repeats.
        poses: (t) => ({
          band: bandPose(120 + 10 * wave(t), 1),
          core: bandPose(58 + 8 * wave(2 * t), 1),
          ...flamePoses(t, 1, 0.7),
          mouth: { scale: 1 + 0.1 * wave(2 * t) },
        }),
      },
      end: {
        seconds: 0.3,
        // Leads from `show` to `last`: at t = 1 the band has width 90 and opacity 0.55, and the
        // flames have size and opacity 0.9, the values around which `last` goes on. Core and mouth
        // have shrunk to nothing by then, and `last` gives them no pose. Change these numbers
        // together.
        poses: (t) => ({
          band: bandPose(120 - 30 * t, 1 - 0.45 * t),
          core: bandPose(58 * (1 - t), 1 - t),
          ...flamePoses(t, 1 - 0.1 * t, 0.7 + 0.2 * t),
          mouth: { scale: 1 - t, opacity: 1 - t },
        }),
      },
      last: { seconds: 0.6, poses: (t) => ({ band: bandPose(90, 0.55 + 0.06 * wave(t)), ...flamePoses(t, 0.9, 0.9) }) },
      idle: { seconds: 0.6, poses: (t) => ({ band: bandPose(70, 0.3), ...flamePoses(t, 0.45, 0.6) }) },
    },
  };
};

// --- Ice that bursts out of the ground, with a radius of 80

const iceStab: Figure = {
  atlas: lightAtlas,
  parts: {
    cold: glowingPart('glow', sky),
    ...numbered(9, 'outer', (i) => ({ frame: 'shard', color: i % 2 ? '#a9dcff' : '#d2f0ff' })),
    ...numbered(5, 'inner', (i) => ({ frame: 'shard', color: i % 2 ? '#e6f8ff' : '#c2e8ff' })),
    ...numbered(8, 'bit', () => ({ frame: 'chunk1', color: '#c2e8ff' })),
    ...numbered(4, 'spark', () => ({ frame: 'spark', color: '#ffffff' })),
  },
  animations: (() => {
    /** Crystals that lean outwards from the middle. */
    const crystalPoses = (grown: (i: number) => number, opacity = 1) => ({
      ...numbered(9, 'outer', (i) => {
        const size = grown(i) * (0.72 + 0.1 * fixedRandom(i));
        // A crystal's middle moves outwards as it grows, so its foot stays near the centre: a size
        // of 0.75 puts it at 8 + 27 = 35. The minimum of 0.01 keeps the height above zero while
        // the growth is still 0.
        return {
          ...polarPoint(8 + 36 * size, 40 * i),
          turn: 40 * i,
          scale: [0.95, Math.max(0.01, size)] as const,
          opacity,
        };
      }),
      ...numbered(5, 'inner', (i) => {
        // The shift by 2 gives an inner crystal the delay of another outer one: inner 0 grows in
        // step with outer 2.
        const size = grown(i + 2) * (0.5 + 0.1 * fixedRandom(i, 2));
        return {
          ...polarPoint(3 + 22 * size, 72 * i + 20),
          turn: 72 * i + 20,
          scale: [0.85, Math.max(0.01, size)] as const,
          opacity,
        };
      }),
    });
    // The places are picked by the spark's number, so both lists need an entry for each of the
    // four sparks.
    const sparkPoses = (t: number) =>
      numbered(4, 'spark', (i) => twinklingPose(t, i, [-34, 30, 8, -12][i]!, [20, 36, -38, -4][i]!, 1));

    return {
      show_1: {
        seconds: 0.35,
        // Crystals start up to 0.15 apart, and those with i % 4 = 3 grow from 0.15 to 0.75. The
        // second factor swells them by up to 18 percent and returns to 1. The glow ends at scale
        // 1.3 and opacity 0.5, so `idle_1` takes over without a jump.
        poses: (t: number) => ({
          cold: { scale: 1.3 * easeOut(t), opacity: 0.8 - 0.3 * t },
          ...crystalPoses(
            (i) =>
              easeOut(progress(t, 0.05 * (i % 4), 0.6 + 0.05 * (i % 4))) * (1 + 0.18 * upAndDown(progress(t, 0.4, 1))),
          ),
        }),
      },
      idle_1: {
        seconds: 1.2,
        poses: (t: number) => ({
          cold: { scale: 1.3, opacity: 0.5 + 0.1 * wave(t, 0) },
          ...crystalPoses(() => 1),
          ...sparkPoses(t),
        }),
      },
      hide_1: {
        seconds: 0.6,
        // The crystals shrink to half their size and are fully faded at t = 0.25, while the flying
        // bits and the spreading glow fill the rest of the time.
        poses: (t: number) => ({
          cold: { scale: 1.3 + 0.5 * t, opacity: 0.5 * (1 - t) },
          ...crystalPoses(() => 1 - 0.5 * progress(t, 0, 0.25), 1 - progress(t, 0.05, 0.25)),
          ...numbered(8, 'bit', (i) => flyingOffPose(t, i, 8, 110, { from: 20, size: 0.45 })),
        }),
      },
    };
  })(),
};

export const bossEffects: Record<string, Figure> = {
  skel_snake_hit_shine: hitShine,
  skel_snake_head_shine: headShine,
  skel_boss_fire_effect: fireEffects,
  // The dying fire boss is cold stone, which cracks: light breaks out between the pieces before they fly off.
  skel_boss_fire_die: {
    atlas: lightAtlas,
    parts: {
      glow: glowingPart('glow', '#ffb04a'),
      ...numbered(9, 'ray', () => glowingPart('streak', '#ffe27a')),
      ...numbered(12, 'chunk', (i) => ({ frame: `chunk${i % 3}`, color: i % 2 ? '#a39aa8' : '#8d8496' })),
      ...numbered(6, 'puff', () => ({ frame: 'puff', color: '#b8a8b8' })),
      flash: glowingPart('ball', warmWhite),
    },
    animations: {
      show: {
        seconds: 1,
        // The order matters: rays break out first, flash and puffs start at 0.6, and the pieces
        // fly from 0.62, when the flash already covers their start. Glow and rays fade from 0.85.
        poses: (t) => ({
          glow: { scale: 0.8 + 2.6 * easeIn(t), opacity: 0.8 * progress(t, 0, 0.5) * (1 - progress(t, 0.85, 1)) },
          ...numbered(9, 'ray', (i) => {
            // The ninth ray runs from 0.56 to 0.81, so it is fully out before the common fade
            // begins at 0.85.
            const ownTime = progress(t, 0.07 * i, 0.07 * i + 0.25);
            // The turn is the ray's angle, 40 * i + 12, minus 90, which lays the streak along its
            // direction. Its length grows from 0 while it moves from 70 to 140.
            return {
              ...polarPoint(70 + 70 * ownTime, 40 * i + 12),
              turn: 40 * i - 78,
              scale: [1.4 * ownTime, 1.2],
              opacity: ownTime * (1 - progress(t, 0.85, 1)),
            };
          }),
          ...numbered(12, 'chunk', (i) => ({
            ...flyingOffPose(progress(t, 0.62, 1), i, 12, 330, { from: 60, size: 0.9 }),
          })),
          ...numbered(6, 'puff', (i) => flyingOffPose(progress(t, 0.6, 1), i, 6, 240, { from: 50, size: 2 })),
          flash: flashPose(progress(t, 0.6, 1), 5),
        }),
      },
    },
  },
  // A ring of dust around a fist of the fire boss, or of steam on an arm of the electric boss.
  skel_electr_smoke: {
    atlas: lightAtlas,
    parts: {
      ring: glowingPart('ring', '#fff0d8'),
      ...numbered(12, 'puff', (i) => ({ frame: 'puff', color: i % 2 ? '#e9dcc8' : '#cbb9b0' })),
    },
    animations: {
      hide: hidden,
      show: {
        seconds: 0.7,
        // The ring's height is 0.4 of its width from start to end, so it looks like a circle on
        // the ground seen at a slant.
        poses: (t) => ({
          ring: { scale: [lerp(0.3, 1, easeOut(t)), lerp(0.12, 0.4, easeOut(t))], opacity: 0.5 * (1 - t) },
          ...numbered(12, 'puff', (i) => {
            const { x, y } = polarPoint(lerp(24, 92 + 16 * fixedRandom(i), easeOut(t)), 30 * i);
            // Flattens the circle of puffs much like the ring, then lets them all rise by up to
            // 14. A puff at y = 100 ends at 42 + 14 = 56.
            return {
              x,
              y: 0.42 * y + 14 * easeOut(t),
              scale: (0.35 + 0.35 * fixedRandom(i, 1)) * (0.6 + 0.7 * easeOut(t)) * (1 - 0.5 * easeIn(t)),
              opacity: 0.9 * (1 - easeIn(t)),
            };
          }),
        }),
      },
    },
  },
  skel_fire_line: fireLine('#ffe27a', '#ff6a2e'),
  skel_fire_line2: fireLine('#bff4ff', '#4f8dff'),
  skel_ice_stab: iceStab,
};

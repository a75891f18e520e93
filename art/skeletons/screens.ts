/** Animations on buttons, in popups, and on screens such as home and loading. */
import { palette } from '../kit/palette';
import {
  fixedRandom,
  flyingOffPose,
  glowingPart,
  growingRingPose,
  lightAtlas,
  risingPose,
  twinklingPose,
  warmWhite,
} from './effects';
import { type Figure, hidden, numbered, type Pose } from './figure';
import {
  easeIn,
  easeInOut,
  easeOut,
  easeWithOvershoot,
  fadeInOut,
  lerp,
  polarPoint,
  progress,
  upAndDown,
  wave,
} from './motion';

/**
 * Each figure names an atlas of pictures, the parts drawn from it, and animations whose `poses`
 * function turns a time from 0 to 1 into poses for named parts. Nothing is kept between calls: a
 * pose follows from the time, the part's index and numbers from `fixedRandom`. A pose finds its
 * part by name, so `numbered` needs the same prefix and count under `parts` and in `poses`. Parts
 * listed later cover earlier ones. The figures come together in `screens`, the only export.
 */
const figuresAtlas = 'skel/package_figures';
const { gold, lemon, leaf } = palette;

// --- Shown while the player has to wait: the hopping hero, and a ring of dots

/** Height of a hop from 0 to 1, and scale of the body, which is squashed until the hop ends. */
const hopHeightAndScale = (t: number) => {
  // The body is in the air from 0.18 to 0.82. Just before take-off, with `squash` at 1 and `up` at
  // 0, it is 1.16 wide and 0.8 high.
  const up = upAndDown(progress(t, 0.18, 0.82));
  // Halving the progress uses only the first half of the `upAndDown` curve, so the squash builds
  // up until 0.18 and then holds instead of going back.
  const squash = t > 0.82 ? 0 : upAndDown(0.5 * progress(t, 0, 0.18));
  return { up, scale: [1 + 0.16 * squash - 0.07 * up, 1 - 0.2 * squash + 0.09 * up] as const };
};
/**
 * The hero's `y` of 34 lifts the picture above its bone, so squashing and turning happen around a
 * point below the middle of the picture.
 */
const hoppingHero: Figure = {
  atlas: 'images/loading/package_loading',
  parts: { shadow: { frame: 'shadow' }, hero: { frame: 'hero', y: 34 } },
  animations: {
    idle2: {
      seconds: 0.7,
      // At the top of the hop the shadow has shrunk to 0.6 and faded to 0.55. The turn is one full
      // sine wave per loop, so the end joins the start.
      poses: (t) => {
        const { up, scale } = hopHeightAndScale(t);
        return {
          shadow: { scale: 1 - 0.4 * up, opacity: 1 - 0.45 * up },
          hero: { y: 62 * up, turn: 5 * Math.sin(2 * Math.PI * t), scale },
        };
      },
    },
  },
};
/**
 * Sets the number of parts, their spacing on the circle and their delay, which have to agree.
 */
const DOTS = 8;
const waitingDots: Figure = {
  atlas: lightAtlas,
  parts: numbered(DOTS, 'dot', (i) => ({ frame: 'dot', color: i % 2 ? gold : palette.cream })),
  animations: {
    play: {
      seconds: 0.8,
      poses: (t) =>
        numbered(DOTS, 'dot', (i) => {
          // Time since the dot was last at its largest, as a share of the loop. The added 1 keeps
          // the value positive, since `%` keeps the sign in JavaScript. Dot 2 at t = 0.1 gives
          // 0.85, so its scale is 0.735; at t = 0.25 its age is 0 and its scale 1.5.
          const age = (1 + t - i / DOTS) % 1;
          return { ...polarPoint(52, (360 * i) / DOTS), scale: 1.5 - 0.9 * age, opacity: 1 - 0.75 * age };
        }),
    },
  },
};

// --- Light and sparks on buttons, and the word NEW

const buttonShine: Figure = {
  atlas: lightAtlas,
  parts: { glare: glowingPart('glare', '#ffffff'), star: glowingPart('star', warmWhite) },
  animations: {
    play: {
      seconds: 0.6,
      // The glare crosses in the first three quarters. The star starts at 0.55, before the glare
      // has reached the right side, and takes over there.
      poses: (t) => ({
        glare: {
          // The slanted ends of the light stay within the button's round corners.
          x: lerp(-88, 74, easeInOut(progress(t, 0, 0.75))),
          y: 5,
          scale: [1, 0.82],
          opacity: 0.5 * fadeInOut(progress(t, 0, 0.75), 0.2),
        },
        star: {
          x: 112,
          y: 40,
          turn: 120 * t,
          scale: 0.75 * upAndDown(progress(t, 0.55, 1)),
          opacity: progress(t, 0.55, 0.6),
        },
      }),
    },
  },
};
/** A ring and sparks around the calendar button, which is 96 wide. */
const calendarButton: Figure = {
  atlas: lightAtlas,
  parts: { ring: glowingPart('ring', lemon), ...numbered(4, 'spark', () => ({ frame: 'spark', color: warmWhite })) },
  animations: {
    play: {
      seconds: 2,
      // The ring is gone after half of the loop, which leaves a pause before the next one. The two
      // arrays hold x and y of the same spark under one index: spark 0 is at (-36, 28), spark 2 at
      // (30, -30).
      poses: (t) => ({
        ring: { scale: lerp(0.36, 0.56, easeOut(progress(t, 0, 0.5))), opacity: 0.9 * (1 - progress(t, 0.1, 0.5)) },
        ...numbered(4, 'spark', (i) => twinklingPose(2 * t, i, [-36, 38, 30, -32][i]!, [28, 34, -30, -34][i]!, 0.8)),
      }),
    },
  },
};
/**
 * The word hops at the start of each loop and then only sways.
 */
const newWord: Figure = {
  atlas: figuresAtlas,
  parts: { word: { frame: 'new' } },
  animations: {
    play: {
      seconds: 1.2,
      poses: (t) => {
        // Two hops in a row, the second 0.4 as high: the word rises by 9, then by 3.6. From 0.48
        // on the jump is 0, and the tilt alone goes on between -11 and -5.
        const jump = upAndDown(progress(t, 0, 0.3)) + 0.4 * upAndDown(progress(t, 0.3, 0.48));
        return { word: { y: 9 * jump, turn: -8 + 3 * wave(t), scale: [1 + 0.06 * jump, 1 + 0.12 * jump] } };
      },
    },
  },
};

// --- Confetti on the result screen

const paperColors = [palette.coral, gold, leaf, palette.sky, palette.violet, palette.pink];
/**
 * Used for both the parts and the poses, so a new number reaches both.
 */
const SCRAPS = 44;
const confetti: Figure = {
  atlas: lightAtlas,
  parts: {
    flash: glowingPart('glow', lemon),
    ...numbered(SCRAPS, 'scrap', (i) => ({
      frame: i % 3 ? 'edge' : 'dot',
      color: paperColors[i % paperColors.length]!,
    })),
  },
  animations: {
    play: {
      seconds: 1.8,
      // The flash has faded out at t = 0.2, when `easeOut` has been given only 0.8, so the larger
      // values that `t * 4` reaches later are not seen.
      poses: (t) => ({
        flash: { scale: [5 * easeOut(t * 4), 1.6], opacity: 0.8 * (1 - progress(t, 0, 0.2)) },
        ...numbered(SCRAPS, 'scrap', (i): Pose => {
          // Odd scraps start on the right, even ones on the left, 300 from the middle.
          const side = i % 2 ? 1 : -1;
          // A random value of 0.5 gives a rise of 700 and a sideways flight of 220, from 300 to
          // 80. A value of 0 gives -60 and sends the scrap outwards to 360; values near 1 carry it
          // past the middle.
          const [up, aside] = [420 + 560 * fixedRandom(i), 560 * fixedRandom(i, 1) - 60];
          const flown = easeOut(progress(t, 0, 0.4));

          // The fall begins at 0.12 while the scrap still rises, which bends its path. Its
          // progress would end at 1.1, beyond the loop, so the scrap is still falling when it has
          // faded out at 1. The strips change in length between 0.5 and 2, as if tumbling; the
          // test `i % 3` has to match the one that picks the frame, because dots keep their scale.
          return {
            x: side * (300 - aside * flown) + 18 * wave(2 * t, fixedRandom(i, 2)),
            y: up * flown - 1000 * easeIn(progress(t, 0.12, 1.1)) - 20,
            turn: 360 * (fixedRandom(i, 3) - 0.5) * 5 * t,
            scale: i % 3 ? [0.55, 2 * (0.25 + 0.75 * Math.abs(wave(3 * t, fixedRandom(i, 4))))] : 1,
            opacity: 1 - progress(t, 0.75, 1),
          };
        }),
      }),
    },
  },
};

// --- Light after upgrades: around the hero, and on the knives

/** A circle of light under the hero. */
const levelCircle: Figure = {
  atlas: lightAtlas,
  parts: {
    disc: glowingPart('glow', gold),
    ring: glowingPart('ring', gold),
    ring2: { frame: 'line', color: warmWhite },
    ...numbered(8, 'ray', () => glowingPart('ray', lemon)),
    ...numbered(8, 'spark', () => ({ frame: 'spark', color: warmWhite })),
  },
  animations: {
    play: {
      seconds: 0.7,
      // Position and turn of a ray use the same angle, so it keeps pointing along its radius while
      // the star of rays moves round by 20 degrees. Ray 2 at t = 0.5 is at 100 degrees. The second
      // ring starts at 0.12, so it follows the first.
      poses: (t) => ({
        disc: { scale: 2.4 * easeOut(t), opacity: 0.7 * (1 - easeInOut(t)) },
        ring: growingRingPose(t, 0.3, 1.9),
        ring2: growingRingPose(progress(t, 0.12, 1), 0.2, 1.35),
        ...numbered(8, 'ray', (i) => ({
          ...polarPoint(lerp(70, 125, easeOut(t)), 45 * i + 20 * t),
          turn: 45 * i + 20 * t,
          scale: [0.6, 0.75 * easeOut(t)],
          opacity: 0.75 * fadeInOut(t, 0.2, 0.6),
        })),
        ...numbered(8, 'spark', (i) => flyingOffPose(t, i, 8, 190, { from: 50, size: 1.1 })),
      }),
    },
  },
};
/** A glint that runs along a knife of 65 x 31. */
const knifeShine: Figure = {
  atlas: lightAtlas,
  parts: { glow: glowingPart('glow', lemon), star: glowingPart('star', warmWhite) },
  animations: {
    play: {
      seconds: 0.4,
      // Both lights grow from nothing and shrink back to it, so neither has to fade. The glow is
      // wider than high, to suit the flat knife.
      poses: (t) => ({
        glow: { scale: [0.62 * upAndDown(t), 0.36 * upAndDown(t)], opacity: 0.9 },
        star: { x: lerp(-18, 26, t), turn: 100 * t, scale: 0.62 * upAndDown(t) },
      }),
    },
  },
};
/**
 * Arrows rise side by side in front of a glow and a growing ring, while sparks fly off.
 */
const weaponLevel: Figure = {
  atlas: lightAtlas,
  parts: {
    glow: glowingPart('glow', palette.violet),
    ring: glowingPart('ring', '#c9a8ff'),
    ...numbered(5, 'arrow', () => ({ frame: 'chevron', color: leaf })),
    ...numbered(10, 'spark', (i) => ({ frame: 'spark', color: i % 2 ? '#e4d4ff' : warmWhite })),
  },
  animations: {
    show: {
      seconds: 0.8,
      poses: (t) => ({
        glow: { scale: 2.2 * easeOut(t), opacity: 0.8 * (1 - easeInOut(t)) },
        ring: growingRingPose(t, 0.3, 1.3),
        ...numbered(5, 'arrow', (i) => {
          // `(i * 2) % 5` gives 0, 2, 4, 1, 3, so neighbouring arrows don't start one after the
          // other. Each takes 0.68 of the animation, and the latest, arrow 2, runs from 0.32 to
          // exactly 1. A longer delay or duration would cut it off.
          const ownTime = progress(t, 0.08 * ((i * 2) % 5), 0.68 + 0.08 * ((i * 2) % 5));
          return {
            x: -92 + 46 * i,
            y: lerp(-50, 70 + 25 * fixedRandom(i), easeOut(ownTime)),
            scale: 0.9,
            opacity: fadeInOut(ownTime, 0.2, 0.35),
          };
        }),
        ...numbered(10, 'spark', (i) => flyingOffPose(t, i, 10, 170, { from: 60 })),
      }),
    },
  },
};

// --- The lock in the tree of second weapons, over an icon of 97 x 97

/** Poses of the lock. It is small and low, so the icon behind it stays visible. */
const lockPoses = (t: number, open = 0, offset: Pose = {}) => ({
  hook: { y: -26, scale: 0.62 },
  shackle: {
    x: 13 * open + (offset.x ?? 0),
    y: 17 + 9 * open + (offset.y ?? 0),
    turn: 28 * open + (offset.turn ?? 0),
    opacity: offset.opacity ?? 1,
  },
  lock: {
    ...offset,
    y: (offset.y ?? 0) - 8,
    turn: (offset.turn ?? 0) + 3 * wave(t) * open,
  },
});
/**
 * `hook` has no picture. It is the parent of shackle and lock, so its scale of 0.62 and its shift
 * apply to both, and `lockPoses` gives their positions in the hook's own scale. The lock comes
 * after the shackle and covers its ends. Glow, veil and sparks are outside the hook and keep the
 * icon's scale.
 */
const treeLock: Figure = {
  atlas: lightAtlas,
  parts: {
    glow: glowingPart('ring', lemon),
    hook: {},
    shackle: { frame: 'shackle', color: palette.steel, parent: 'hook' },
    lock: { frame: 'lock', color: gold, parent: 'hook' },
    veil: { frame: 'ball', color: '#ffffff' },
    ...numbered(8, 'spark', () => ({ frame: 'spark', color: warmWhite })),
  },
  animations: {
    lock: { seconds: 1, poses: () => lockPoses(0) },
    hide: hidden,
    white: {
      seconds: 0.4,
      // The veil is at its densest while the first sparks leave from under it.
      poses: (t) => ({
        veil: { scale: 1.15 + 0.3 * t, opacity: fadeInOut(t, 0.3, 0.5) },
        ...numbered(8, 'spark', (i) => flyingOffPose(progress(t, 0.3, 1), i, 8, 90, { from: 35 })),
      }),
    },
    unlock: {
      seconds: 0.8,
      // Three steps follow each other: the lock rattles until 0.3, the shackle springs open until
      // 0.5, then both fall and fade out from 0.75 on.
      poses: (t) => {
        const fall = easeIn(progress(t, 0.5, 1));
        // Three whole waves fit in before 0.3, so the rattle ends at 0 and the switch to 0 causes
        // no jump.
        const rattle = t < 0.3 ? 9 * wave(10 * t) : 0;

        // The offset goes to shackle and lock alike, so they rattle, fall and fade as one, while
        // the opening moves the shackle away from the lock. At the end the lock's `y` is -83: -75
        // from the fall and -8 from its resting place.
        return {
          ...lockPoses(t, easeWithOvershoot(progress(t, 0.3, 0.5)), {
            x: 0,
            y: -75 * fall,
            turn: rattle + 30 * fall,
            opacity: 1 - progress(t, 0.75, 1),
          }),
          glow: growingRingPose(progress(t, 0.3, 0.8), 0.2, 0.6),
          ...numbered(8, 'spark', (i) => flyingOffPose(progress(t, 0.3, 1), i, 8, 95, { from: 20 })),
        };
      },
    },
    shine: {
      seconds: 1.4,
      // The opacity swings between 0.3 and 1, so it stays in range. `wave` completes whole turns,
      // which lets the glow loop without a jump.
      poses: (t) => ({
        glow: { scale: 0.46 + 0.03 * wave(t), opacity: 0.65 + 0.35 * wave(t) },
        ...numbered(8, 'spark', (i) => twinklingPose(t, i, polarPoint(50, 45 * i).x, polarPoint(50, 45 * i).y, 0.7)),
      }),
    },
  },
};

// --- Coins, allies on the home screen, and presents of the calendar

const COINS = 14;
/**
 * The coins burst upwards from one point, spread and sink again.
 */
const coinRain: Figure = {
  atlas: figuresAtlas,
  parts: numbered(COINS, 'coin', () => ({ frame: 'coin' })),
  animations: {
    idle: {
      seconds: 0.9,
      poses: (t) =>
        numbered(COINS, 'coin', (i) => {
          // Coins start up to a tenth of the loop apart but end together at 1.
          const ownTime = progress(t, 0.1 * fixedRandom(i), 1);
          const aside = (fixedRandom(i, 1) - 0.5) * 340;
          // The height uses only the first 0.8 of the `upAndDown` curve, so a coin fades out on
          // its way down. A random value of 0.5 gives a height factor of 241.5. The lower limit of
          // 0.2 keeps a coin seen from its edge 0.3 wide instead of letting it vanish.
          return {
            x: aside * ownTime,
            y: 210 * (0.7 + 0.6 * fixedRandom(i, 2)) * upAndDown(ownTime * 0.8) * 1.15 - 60 * easeIn(ownTime),
            scale: [1.5 * Math.max(0.2, Math.abs(wave(2 * ownTime, fixedRandom(i, 3)))), 1.5],
            opacity: fadeInOut(ownTime, 0.08, 0.2),
          };
        }),
    },
  },
};

/** Wing beats: a wave from -1 to 1 that rises faster than it falls. */
const wingBeat = (t: number) => Math.sin(2 * Math.PI * t + 0.6 * Math.sin(2 * Math.PI * t));
/** An ally that flies on the home screen; `idle` shows it flying straight up. */
const flyingAlly = (frame: string): Figure => ({
  atlas: figuresAtlas,
  parts: { ally: {}, wings: { frame: `${frame}Wings`, parent: 'ally' }, body: { frame, parent: 'ally' } },
  animations: {
    fly: {
      seconds: 1.6,
      // The wings get narrower as they get taller, and the body answers each beat slightly. Five
      // whole beats fit in the loop, so its ends meet. `ally` has no picture; it carries wings and
      // body along as it sways.
      poses: (t) => ({
        ally: { y: 7 * wave(t), turn: 4 * wave(t, 0.25) },
        wings: { y: 1.5 * wingBeat(5 * t), scale: [0.92 + 0.14 * wingBeat(5 * t), 0.98 - 0.1 * wingBeat(5 * t)] },
        body: { scale: [1 + 0.02 * wingBeat(5 * t), 1 - 0.02 * wingBeat(5 * t)] },
      }),
    },
    idle: {
      seconds: 0.3,
      // Wings held narrow and long, with a stretched body, give the look of speed. The beats are
      // faster: two in 0.3 seconds.
      poses: (t) => ({
        ally: { y: 2 * wave(t) },
        wings: { y: -5, scale: [0.78 + 0.06 * wingBeat(2 * t), 1.1] },
        body: { scale: [0.95, 1.07] },
      }),
    },
  },
});

/**
 * Knives spaced evenly on a circle. `turns` times `count` has to be a whole number, so that at the
 * end of a loop each knife lies where a knife lay at the start.
 */
interface KnifeRing {
  frame: string;
  radius: number;
  count: number;
  /** Turns per loop; below 0 counter-clockwise. */
  turns: number;
}
/** A present of the calendar, which moves (`play`) or rests (`idle`). */
const calendarPresent = (frame: string, size: number, rings: readonly KnifeRing[] = []): Figure => {
  // The name of the frame decides about wings: `ally2` gets a part with the frame `ally2Wings`,
  // while `hero` and `mecha` get none. Parts and poses test the same flag, and spreading `false`
  // adds nothing.
  const flies = frame.startsWith('ally');
  // The ring's index is in the name, as in `knife0-2` and `knife1-2`, so rings don't overwrite
  // each other's poses. Without rings the result is an empty object.
  const knifePoses = (t: number) =>
    Object.assign(
      {},
      ...rings.map(({ radius, count, turns }, ring) =>
        numbered(count, `knife${ring}-`, (i) => {
          // Knife 2 of 6 at t = 0.5 with one turn per loop is at 360 * (2 / 6 + 0.5) = 300
          // degrees. The extra 180 below makes the same side of the picture lead in both
          // directions.
          const angle = 360 * (i / count + turns * t);
          return { ...polarPoint(radius, angle), turn: angle + (turns < 0 ? 180 : 0), scale: 0.82 };
        }),
      ),
    );
  // `motion` is 1 to move and 0 to rest; it scales each movement and stops the knives at their
  // starting angles. Body and wings share the same `y`, two hops per loop, so they stay together.
  const presentPoses = (t: number, motion: number) => ({
    shadow: { x: 8, y: -44 * size, scale: size * (1 - 0.1 * motion * upAndDown(t)), opacity: 0.9 },
    ...knifePoses(motion ? t : 0),
    ...(flies && {
      wings: {
        y: 8 * motion * upAndDown((2 * t) % 1),
        scale: [size * (1 + 0.1 * motion * wingBeat(6 * t)), size] as const,
      },
    }),
    body: {
      y: 8 * motion * upAndDown((2 * t) % 1),
      turn: 2 * motion * wave(t),
      scale: [size * (1 + 0.02 * motion * wave(2 * t)), size * (1 - 0.02 * motion * wave(2 * t))] as const,
    },
  });

  // The order of the parts puts the shadow at the bottom, then knives, wings and body.
  return {
    atlas: figuresAtlas,
    parts: {
      shadow: { frame: 'shadow' },
      ...Object.assign(
        {},
        ...rings.map(({ frame: knife, count }, ring) => numbered(count, `knife${ring}-`, () => ({ frame: knife }))),
      ),
      ...(flies && { wings: { frame: `${frame}Wings` } }),
      body: { frame },
    },
    animations: {
      play: { seconds: 2.4, poses: (t) => presentPoses(t, 1) },
      idle: { seconds: 1, poses: () => presentPoses(0, 0) },
    },
  };
};
/**
 * Both rings also serve the present with three rings, which replaces radius and count but keeps
 * picture and direction.
 */
const innerRing: KnifeRing = { frame: 'knife', radius: 72, count: 6, turns: 1 };
const outerRing: KnifeRing = { frame: 'knife2', radius: 104, count: 9, turns: -1 };

/**
 * Two figures come from `flyingAlly` and five from `calendarPresent`, so a change to either
 * function shows in all of its figures.
 */
export const screens: Record<string, Figure> = {
  skel_loading: hoppingHero,
  skel_loading2: waitingDots,
  skel_btn_shine: buttonShine,
  'images/loginReward/skel_btn_checkin': calendarButton,
  skel_newhero: newWord,
  'images/skel/skel_colorbar': confetti,
  skel_main_lvup_circle: levelCircle,
  skel_main_lvup_shine: knifeShine,
  skel_sub_lvup: weaponLevel,
  skel_sub_lock: treeLock,
  skel_gift_gold: coinRain,
  skel_gold_up: {
    atlas: figuresAtlas,
    parts: numbered(9, 'coin', () => ({ frame: 'coin' })),
    animations: {
      idle: hidden,
      play: {
        seconds: 1.6,
        // The coins start in a row from -130 to 130. The scale comes after the spread, so it wins
        // over one set by `risingPose`.
        poses: (t) =>
          numbered(9, 'coin', (i) => ({
            ...risingPose(t, i, -130 + 32.5 * i, -110, 240, 1.1),
            scale: 0.9 + 0.3 * fixedRandom(i),
          })),
      },
    },
  },
  skel_gold_lvup: {
    atlas: figuresAtlas,
    parts: {
      line: glowingPart('line', gold),
      ...numbered(12, 'coin', () => ({ frame: 'coin' })),
    },
    animations: {
      play: {
        seconds: 0.7,
        // The `y` after the spread moves the ring to 20 above the point from which the coins fly
        // off.
        poses: (t) => ({
          line: { ...growingRingPose(t, 0.2, 1.3), y: 20 },
          ...numbered(12, 'coin', (i) => flyingOffPose(t, i, 12, 170, { from: 20, size: 1.1 })),
        }),
      },
    },
  },
  skel_gift_shine: {
    atlas: lightAtlas,
    parts: {
      ...numbered(8, 'ray', () => glowingPart('ray', gold)),
      glow: glowingPart('glow', lemon),
    },
    animations: {
      idle: {
        seconds: 6,
        // The rays move on by 45 degrees per loop, the distance between two of them, so each ends
        // where the next one began and the slow turn seems endless.
        poses: (t) => ({
          ...numbered(8, 'ray', (i) => ({
            ...polarPoint(44, 45 * i + 45 * t),
            turn: 45 * i + 45 * t,
            scale: 0.4,
            opacity: 0.5,
          })),
          glow: { scale: 0.95 + 0.06 * wave(4 * t), opacity: 0.6 },
        }),
      },
    },
  },
  skel_friend2_icon: flyingAlly('ally2'),
  skel_friend3_icon: flyingAlly('ally3'),
  'images/loginReward/skel_knife': calendarPresent('hero', 1.1, [innerRing, outerRing]),
  'images/loginReward/skel_knife_three': calendarPresent('hero', 0.85, [
    { ...innerRing, radius: 56, count: 5 },
    { ...outerRing, radius: 82, count: 8 },
    { frame: 'knife3', radius: 108, count: 11, turns: 1 },
  ]),
  'images/loginReward/skel_friend': calendarPresent('ally2', 2.2),
  'images/loginReward/skel_friend_three': calendarPresent('ally3', 2.2),
  'images/loginReward/skel_character': calendarPresent('mecha', 1.9),
};

/** Effects of the second weapons, in the battle and on the home screen. The ice boss uses one of them, too. */
import { DWType } from '../../src/common/Types';
import { heroIceColors } from '../battle/blades';
import { accentColors } from '../battle/hero';
import {
  fixedRandom,
  flashPose,
  flyingOffPose,
  glowingPart,
  growingRingPose,
  lightAtlas,
  risingPose,
  warmWhite,
} from './effects';
import { type Figure, hidden, numbered, type Pose } from './figure';
import { easeIn, easeInOut, easeOut, fadeInOut, lerp, polarPoint, progress, upAndDown, wave } from './motion';

/**
 * Switches between three pictures, twelve times while t goes from 0 to 1. Adding i makes
 * neighbouring arcs show different ones: at t = 0.5, arc 1 has floor(7) % 3 = 1. As 12 is a
 * multiple of 3, a loop ends with the picture it began with.
 */
const boltFrame = (t: number, i: number) => `bolt${Math.floor(t * 12 + i) % 3}`;
/**
 * Poses for arcs on a circle, which move on by one gap while t goes from 0 to 1. `count` has to
 * match the number of `bolt` parts in the figure.
 */
const lightningArcPoses = (t: number, count: number, radius: number, size: number, opacity = 1) =>
  numbered(count, 'bolt', (i) => {
    // At the end of a loop, each arc lies where the next one began.
    const angle = (360 * (i + t)) / count;
    // The arcs flicker four times in a loop, shifted against each other by i / count. The `frame`
    // given here replaces the one from the figure's parts.
    return {
      ...polarPoint(radius, angle),
      turn: angle,
      scale: size,
      opacity: opacity * (0.7 + 0.3 * wave(4 * t, i / count)),
      frame: boltFrame(t, i),
    };
  });
const electricCharge: Figure = {
  atlas: lightAtlas,
  parts: {
    glow: glowingPart('glow', '#ffe23d'),
    ring: glowingPart('ring', '#ffe23d'),
    ...numbered(5, 'bolt', () => ({ frame: 'bolt0', color: '#fff2a0' })),
    flash: glowingPart('ball', warmWhite),
  },
  animations: {
    play: {
      seconds: 0.5,
      // The end of this animation fits the start of `idle`: the arcs arrive at radius 54 with size
      // 0.4 + 0.1 = 0.5, and the glow at scale 1.4. Whoever changes one of these numbers must
      // change it in `idle`, too.
      poses: (t) => ({
        glow: { scale: 1.4 * easeOut(t), opacity: 0.5 },
        ring: { scale: lerp(1.3, 0.62, easeOut(t)), opacity: fadeInOut(t, 0.2) * 0.8 },
        ...lightningArcPoses(t, 5, lerp(95, 54, easeOut(t)), 0.4 + 0.1 * t),
        flash: { scale: 1.1 * upAndDown(progress(t, 0.6, 1)), opacity: 0.8 * upAndDown(progress(t, 0.6, 1)) },
      }),
    },
    idle: {
      seconds: 1,
      poses: (t) => ({ glow: { scale: 1.4 + 0.1 * wave(2 * t), opacity: 0.5 }, ...lightningArcPoses(t, 5, 54, 0.5) }),
    },
  },
};

const iceCharge: Figure = {
  atlas: lightAtlas,
  parts: {
    cold: glowingPart('glow', heroIceColors.shade),
    ring: glowingPart('ring', heroIceColors.base),
    ...numbered(6, 'shard', (i) => ({ frame: 'shard', color: i % 2 ? heroIceColors.base : '#ffffff' })),
    ...numbered(8, 'spark', () => ({ frame: 'spark', color: '#ffffff' })),
  },
  animations: {
    play: {
      seconds: 0.7,
      events: { xuli: 0.45 },
      // Crystals gather, and fly off when the event `xuli` tells the weapon to strike.
      poses: (t) => {
        // Events are given in seconds, but the steps here in parts of the whole: 0.45 of 0.7
        // seconds is t = 0.643. The crystals are together at 0.6 and leave from 0.64, so the
        // strike falls on the moment they set off.
        const [gather, leave] = [easeInOut(progress(t, 0, 0.6)), easeOut(progress(t, 0.64, 1))];
        // While they gather, the shards swing through 140 degrees and close in from 105 to 52;
        // leaving then adds up to 70, which makes 122. `turn` equals the angle on the circle, so a
        // shard keeps the same side towards the middle.
        return {
          cold: { scale: 0.6 + 1.2 * gather, opacity: 0.8 * fadeInOut(t, 0.2, 0.3) },
          ring: growingRingPose(progress(t, 0.62, 1), 0.3, 1.2),
          ...numbered(6, 'shard', (i) => ({
            ...polarPoint(lerp(105, 52, gather) + 70 * leave, 60 * i + 140 * (1 - gather)),
            turn: 60 * i + 140 * (1 - gather),
            scale: (0.2 + 0.4 * gather) * (1 - 0.6 * leave),
            opacity: fadeInOut(t, 0.15, 0.2),
          })),
          ...numbered(8, 'spark', (i) => flyingOffPose(progress(t, 0.6, 1), i, 8, 120, { from: 30 })),
        };
      },
    },
  },
};

const sawCharge: Figure = {
  atlas: lightAtlas,
  parts: {
    glow: glowingPart('glow', '#8af070'),
    blur: { frame: 'saw', color: '#4fbf5a' },
    saw: { frame: 'saw', color: '#d9ffc4' },
    ...numbered(10, 'spark', (i) => ({ frame: 'spark', color: i % 2 ? '#ffe23d' : warmWhite })),
  },
  animations: {
    play: {
      seconds: 0.5667,
      events: { chuxian: 0.3333 },
      poses: (t) => {
        // The product of a rise that is finished at 0.55 and a fall that starts at 0.6. The event
        // `chuxian` at 0.3333 of 0.5667 seconds is t = 0.588, between the two, when the blade has
        // its full size.
        const grown = easeOut(progress(t, 0, 0.55)) * (1 - easeIn(progress(t, 0.6, 1)));
        // The square makes the blade spin faster and faster, up to two and a half turns at the
        // end. The larger, fainter `blur` turns the other way.
        const turn = 900 * t * t;
        return {
          glow: { scale: 1.9 * grown, opacity: 0.7 },
          blur: { scale: 0.88 * grown, turn: -turn, opacity: 0.6 },
          saw: { scale: 0.74 * grown, turn, opacity: 0.95 },
          ...numbered(10, 'spark', (i) => flyingOffPose(progress(t, 0.45, 1), i, 10, 130, { from: 50, size: 1.1 })),
        };
      },
    },
  },
};

/** Feathers that fan out on both sides as `open` grows from 0 to 1. */
const featherPoses = (open: number, size: number, opacity = 1, lift = 0) =>
  numbered(10, 'feather', (i): Pose => {
    // Odd numbers lie on the right, even ones on the left, and two successive feathers share a
    // row: feather 7 is on the right in row 3.
    const [side, row] = [i % 2 ? 1 : -1, Math.floor(i / 2)];
    // Closed, the feathers lie together at 12 degrees. Open, the rows spread from 34 to 130
    // degrees in steps of 24; row 3 gets 34 + 72 = 106.
    const angle = lerp(12, 34 + 24 * row, open);
    // A feather is a tenth of `size` shorter per row, and half as long when closed. Fully open
    // with size 0.75, row 3 has 0.75 * 0.7 = 0.525.
    const length = size * (1 - 0.1 * row) * (0.5 + 0.5 * open);
    const { x, y } = polarPoint(62 * length, angle);
    // The place was worked out for the right side. For the left one, `side` has to flip three
    // things together: x, the turn and the sign of the horizontal scale, which mirrors the image.
    return { x: side * (x + 10), y: y - 14 + lift, turn: side * angle, scale: [side * length, length], opacity };
  });
/**
 * Numbers 0 and 1 get the first colour, 2 and 3 the second, and so on. As a row consists of two
 * such numbers, both wings match and the colours change from row to row.
 */
const featherParts = (color: string, otherColor: string) =>
  numbered(10, 'feather', (i) => ({ frame: 'feather', color: i % 4 < 2 ? color : otherColor }));
/**
 * `play` spreads the wings and `play2` folds them. In `play2` the ring has no pose.
 */
const wingCharge: Figure = {
  atlas: lightAtlas,
  parts: {
    glow: glowingPart('glow', '#c9a8ff'),
    ...featherParts('#e4d4ff', '#c3a4ff'),
    ring: glowingPart('ring', '#e4d4ff'),
  },
  animations: {
    play: {
      seconds: 0.3333,
      // Because of the factor 1.3 the wings are fully spread at about t = 0.77, close to the
      // moment when they begin to fade.
      poses: (t) => ({
        glow: { scale: 1.8 * easeOut(t), opacity: 0.7 * (1 - easeIn(t)) },
        ...featherPoses(easeOut(t * 1.3), 0.75, 1 - progress(t, 0.75, 1)),
        ring: growingRingPose(t, 0.2, 1.1),
      }),
    },
    play2: {
      seconds: 0.3,
      poses: (t) => ({
        glow: { scale: 1.4 * (1 - t), opacity: 0.6 },
        ...featherPoses(1 - easeOut(t), 0.75, 1 - progress(t, 0.6, 1)),
      }),
    },
  },
};

const holyGold = '#ffd45a';
const holyWing: Figure = {
  atlas: lightAtlas,
  parts: {
    glow: glowingPart('glow', holyGold),
    ...featherParts('#fff6cf', '#ffe48a'),
    halo: { frame: 'line', color: holyGold },
  },
  animations: {
    idle: {
      seconds: 1.2,
      events: { sword: 0.6 },
      // The wings are open at 0.45, just before the event `sword` at 0.6 of 1.2 seconds, t = 0.5.
      // The flutter takes `open` up to 8 percent above 1, so featherPoses must not limit it to 1.
      poses: (t) => ({
        glow: { scale: 2.2 * easeInOut(progress(t, 0, 0.4)), opacity: 0.7 * fadeInOut(t, 0.2, 0.25) },
        ...featherPoses(
          easeInOut(progress(t, 0, 0.45)) * (1 + 0.08 * wave(t * 2)),
          1,
          fadeInOut(t, 0.12, 0.2),
          6 * upAndDown(t),
        ),
        halo: { y: 66 + 4 * upAndDown(t), scale: [0.24, 0.08], opacity: fadeInOut(progress(t, 0.2, 1), 0.2, 0.25) },
      }),
    },
  },
};
const holyLight: Figure = {
  atlas: lightAtlas,
  parts: {
    beam: glowingPart('glow', holyGold),
    core: glowingPart('ball', warmWhite),
    ...numbered(8, 'spark', () => ({ frame: 'spark', color: warmWhite })),
    flash: glowingPart('star', warmWhite),
  },
  animations: {
    idle: {
      seconds: 1.2,
      // Only the width of the beam and its core opens and closes; their height stays the same, so
      // the light appears as a slit that widens and narrows again.
      poses: (t) => ({
        beam: { y: 150, scale: [0.9 * upAndDown(t), 4.4], opacity: 0.75 * upAndDown(t) },
        core: { y: 140, scale: [0.4 * upAndDown(t), 5], opacity: 0.6 * upAndDown(t) },
        ...numbered(8, 'spark', (i) => {
          const pose = risingPose(t, i, -56 + 16 * i, -40, 170, 0.9);
          // The sparks rise in their own rhythm, so some could be visible while the beam is still
          // closed. This factor hides them at both ends and reaches 1 as soon as upAndDown(t) is
          // 0.25.
          return { ...pose, opacity: pose.opacity! * Math.min(1, 4 * upAndDown(t)) };
        }),
        flash: { y: 70, turn: 90 * t, scale: 1.3 * upAndDown(progress(t, 0.4, 0.62)), opacity: 1 },
      }),
    },
  },
};

const teal = accentColors[10]!;
/**
 * Plates on a circle: at `closed` = 0 they are 170 away and turned back by 160 degrees, at 1 they
 * are 40 away and smaller. Plate 1, for example, goes from 250 to 90 degrees.
 */
const platePoses = (closed: number, opacity: number) =>
  numbered(6, 'plate', (i) => {
    const angle = 60 * i + 30 + 160 * (1 - closed);
    return { ...polarPoint(lerp(170, 40, closed), angle), turn: angle, scale: 0.9 - 0.25 * closed, opacity };
  });
/**
 * Also used with t = 0 at the end of `play1` and the start of `over1`, so that both join the loop
 * `idle1` in its first pose.
 */
const suitPoses = (t: number): Record<string, Pose> => ({
  glow: { scale: 1.7 + 0.1 * wave(t), opacity: 0.55 },
  ring: { y: -52, scale: [0.5 + 0.03 * wave(t), 0.17] },
  suit: { y: 2 * wave(t), scale: [1.32, 1.32 + 0.02 * wave(t, 0.3)] },
});
/** Six plates close around the hero, who then stands in the mecha suit; in `over1` they fly off. */
const mecha: Figure = {
  atlas: 'skel/package_figures',
  parts: {
    glow: glowingPart('glow', teal),
    ring: { frame: 'line', color: '#bff7ee' },
    suit: { frame: 'mecha' },
    ...numbered(6, 'plate', () => ({ frame: 'plate' })),
    flash: glowingPart('ball', warmWhite),
  },
  animations: {
    play1: {
      seconds: 1.3,
      // From 0.66 to 0.72 the plates and the suit are both there, and the flash that began at 0.62
      // covers the change. The glow must come from one source at a time: until 0.66 it grows here
      // to scale 1.7, and from then on suitPoses supplies it. The two conditions therefore have to
      // use the same limit.
      poses: (t) => ({
        ...(t < 0.72 && platePoses(easeInOut(progress(t, 0.05, 0.68)), progress(t, 0, 0.1))),
        ...(t >= 0.66 && suitPoses(0)),
        ...(t < 0.66 && { glow: { scale: 1.7 * easeInOut(progress(t, 0.1, 0.66)), opacity: 0.55 } }),
        flash: flashPose(progress(t, 0.62, 0.95), 2.6),
      }),
    },
    idle1: { seconds: 1.2, poses: suitPoses },
    over1: {
      seconds: 0.5,
      // The closing of the plates played backwards. The suit stays for the first 0.075 seconds,
      // under the flash.
      poses: (t) => ({
        ...(t < 0.15 && suitPoses(0)),
        ...platePoses(1 - easeOut(t), 1 - progress(t, 0.6, 1)),
        flash: flashPose(progress(t, 0, 0.5), 2.2),
      }),
    },
  },
};
const mechaSmoke: Figure = {
  atlas: lightAtlas,
  parts: numbered(10, 'puff', (i) => ({ frame: 'puff', color: i % 2 ? '#e8e0f4' : '#cfc4e6' })),
  animations: {
    play: {
      seconds: 0.7,
      // Ten puffs, 36 degrees apart, drift outwards to slightly different distances, so the edge
      // of the cloud is uneven.
      poses: (t) =>
        numbered(10, 'puff', (i) => ({
          ...polarPoint(lerp(40, 125 + 20 * fixedRandom(i), easeOut(t)), 36 * i),
          turn: 60 * t,
          scale: 0.5 + 0.9 * easeOut(t),
          opacity: 0.9 * (1 - progress(t, 0.3, 1)),
        })),
    },
  },
};

/** The burst of the second weapon Tentacles: a bright ring of radius 260, and ink so thin that enemies show through. */
const inkBurst: Figure = {
  atlas: lightAtlas,
  parts: {
    ...numbered(9, 'ink', (i) => ({ frame: 'puff', color: i % 2 ? '#9a6fe0' : '#6a3fa0' })),
    glow: glowingPart('ring', '#ffe23d'),
    ring: { frame: 'line', color: '#ffe23d' },
    ...numbered(5, 'arm', () => ({ frame: 'coil', color: '#fff2a0' })),
    ...numbered(10, 'drop', (i) => ({ frame: 'drop', color: i % 2 ? '#c9a8ff' : '#8ae234' })),
  },
  animations: {
    play: {
      seconds: 0.6,
      events: { buff: 0.1 },
      // 0.1 of 0.6 seconds is t = 0.167, where the argument of easeOut below is 0.83; it reaches 1
      // at t = 0.2.
      poses: (t) => {
        // The burst has nearly its full size when the event `buff` tells the game to hit the victim.
        const open = easeOut(t * 5);
        const fades = 1 - progress(t, 0.45, 1);

        // Dividing by 107 and 114, the radii reckoned for the two ring images, gives both rings
        // the radius 260 at their full size. The first puff of ink stays in the middle, and the
        // other eight lie around it in steps of 45 degrees. A puff has an opacity of just 0.16,
        // because the puffs overlap.
        return {
          ...numbered(9, 'ink', (i) => ({
            ...polarPoint(i ? lerp(20, 165, open) : 0, 45 * i),
            turn: 50 * t + 40 * i,
            scale: lerp(0.5, 1.9, open),
            opacity: 0.16 * fades,
          })),
          glow: { scale: lerp(0.3, 260 / 107, open), opacity: 0.35 * fades },
          ring: { scale: lerp(0.3, 260 / 114, open), opacity: 0.75 * fades },
          ...numbered(5, 'arm', (i) => ({
            ...polarPoint(lerp(10, 150, easeOut(t * 2)), 72 * i + 120 * t),
            turn: 400 * t + 72 * i,
            scale: 0.4 * easeOut(t * 3) * (1 - progress(t, 0.5, 1)),
            opacity: 0.8,
          })),
          ...numbered(10, 'drop', (i) => flyingOffPose(progress(t, 0.05, 1), i, 10, 240, { from: 40, size: 0.8 })),
        };
      },
    },
  },
};

/** The look of the ring that opens around the hero on the home screen, in the colours of the new second weapon. */
interface SwitchLook {
  /**
   * Name of the image, or its beginning if there are several: switchEffect adds a number to
   * `flame` and `bolt`.
   */
  frame: string;
  /**
   * Colour of the images, the thin line and half of the sparks. The glow and the wide ring take
   * the weapon's accent colour instead.
   */
  color: string;
  count: number;
  /** Greatest scale of the images on the ring. */
  size: number;
  /** Degrees by which the images are turned at first; at 0, their upper edges point away from the ring's middle. */
  turn: number;
}
/**
 * `satisfies` makes the compiler demand a look for each weapon except Mecha, so a new weapon type
 * can't be forgotten here. The declared type has plain strings as keys, since the table is also
 * read with the names from Object.keys.
 */
const switchLooks: Readonly<Record<string, SwitchLook>> = {
  [DWType.Knife]: { frame: 'slash', color: '#bcd6ff', count: 6, size: 0.42, turn: 0 },
  [DWType.Laser]: { frame: 'streak', color: '#ff8ad0', count: 12, size: 0.6, turn: -90 },
  [DWType.Fire]: { frame: 'flame', color: '#ff8b3d', count: 10, size: 0.62, turn: 0 },
  [DWType.Electricity]: { frame: 'bolt', color: '#fff08a', count: 6, size: 0.55, turn: 0 },
  [DWType.Ice]: { frame: 'shard', color: '#c2e8ff', count: 10, size: 0.55, turn: 0 },
  [DWType.Saw]: { frame: 'saw', color: '#a9f08a', count: 6, size: 0.34, turn: 0 },
  [DWType.Wing]: { frame: 'feather', color: '#dcc8ff', count: 8, size: 0.5, turn: 20 },
  [DWType.Tentacles]: { frame: 'coil', color: '#ff9ad0', count: 6, size: 0.42, turn: 0 },
  [DWType.Holy]: { frame: 'star', color: '#fff0a8', count: 8, size: 0.6, turn: 0 },
} satisfies Record<Exclude<DWType, typeof DWType.Mecha>, SwitchLook>;
/**
 * `weapon` is a key of switchLooks and must also be a number in text form, because it selects the
 * accent colour. Without an entry in the table, the next line fails.
 */
const switchEffect = (weapon: string): Figure => {
  const { frame, color, count, size, turn } = switchLooks[weapon]!;
  // How many pictures the moving images have. Names that aren't listed give undefined, and frameAt
  // then returns the name without a number.
  const frameCounts: Readonly<Record<string, number>> = { flame: 4, bolt: 3 };
  const frameCount = frameCounts[frame];
  // Changes the picture ten times during the animation, shifted by i from piece to piece. With
  // `bolt`, t = 0.35 and i = 2, floor(5.5) % 3 = 2 gives `bolt2`.
  const frameAt = (t: number, i: number) => (frameCount ? `${frame}${Math.floor(t * 10 + i) % frameCount}` : frame);
  const accent = accentColors[Number(weapon)]!;

  return {
    atlas: lightAtlas,
    parts: {
      glow: glowingPart('glow', accent),
      ring: glowingPart('ring', accent),
      line: { frame: 'line', color },
      ...numbered(count, 'piece', (i) => ({ frame: frameAt(0, i), color })),
      ...numbered(8, 'spark', (i) => ({ frame: 'spark', color: i % 2 ? color : warmWhite })),
    },
    animations: {
      idle: hidden,
      play: {
        seconds: 0.6,
        poses: (t) => {
          // The ring starts 200 degrees back and comes to rest as this falls to 0.
          const spun = 200 * (1 - easeOut(t));
          return {
            glow: { scale: 2.2 * easeOut(t), opacity: 0.8 * (1 - easeInOut(t)) },
            ring: growingRingPose(t, 0.25, 1.05),
            line: { scale: lerp(0.2, 85 / 114, easeOut(t)), opacity: fadeInOut(t, 0.15, 0.5) },
            ...numbered(count, 'piece', (i) => {
              // In the end the pieces are evenly spread: with six of them, 60 degrees apart.
              const angle = (360 * i) / count - spun;
              // The pieces stop at radius 85, where the thin line with its scale of 85 / 114 also
              // ends. Blades and coils spin about their own middle as well. The picture is chosen
              // anew at each moment, which replaces the one set in `parts`.
              return {
                ...polarPoint(lerp(15, 85, easeOut(t * 1.2)), angle),
                turn: angle + turn + (frame === 'saw' || frame === 'coil' ? 700 * t : 0),
                scale: size * easeOut(t * 2) * (1 - 0.5 * progress(t, 0.7, 1)),
                opacity: 1 - progress(t, 0.65, 1),
                frame: frameAt(t, i),
              };
            }),
            ...numbered(8, 'spark', (i) => flyingOffPose(progress(t, 0.25, 1), i, 8, 150, { from: 70 })),
          };
        },
      },
    },
  };
};
/** Light that falls on the hero, together with the ring of the weapon Holy. */
const blessing: Figure = {
  atlas: lightAtlas,
  parts: {
    beam: glowingPart('glow', holyGold),
    core: glowingPart('ball', warmWhite),
    ...numbered(8, 'spark', () => ({ frame: 'spark', color: warmWhite })),
  },
  animations: {
    play: {
      seconds: 0.6,
      // Unlike in holyLight, the light is wide at first and narrows to 0.3 of its width. The
      // sparks sink from y = 210 towards the hero, and their different end heights keep them from
      // stopping in one line.
      poses: (t) => ({
        beam: { y: 190, scale: [1.3 * (1 - 0.7 * easeIn(t)), 5], opacity: 0.7 * fadeInOut(t, 0.15, 0.5) },
        core: { y: 170, scale: [0.6 * (1 - 0.7 * easeIn(t)), 5.4], opacity: 0.6 * fadeInOut(t, 0.15, 0.5) },
        ...numbered(8, 'spark', (i) => ({
          x: -70 + 20 * i,
          y: lerp(210, -10 + 30 * fixedRandom(i), easeOut(t)),
          turn: 180 * t,
          scale: 0.6 + 0.6 * fixedRandom(i, 1),
          opacity: fadeInOut(t, 0.2, 0.4),
        })),
      }),
    },
  },
};

/** A slit of light opens at (0, 0), and a saw blade comes out of it and moves to (0, -95). */
const sawCut: Figure = {
  atlas: lightAtlas,
  parts: {
    cut: glowingPart('streak', '#d9ffc4'),
    glow: glowingPart('glow', '#8af070'),
    saw: { frame: 'saw', color: '#d9ffc4' },
    ...numbered(6, 'spark', (i) => ({ frame: 'spark', color: i % 2 ? '#ffe23d' : warmWhite })),
  },
  animations: {
    show: {
      seconds: 0.5,
      poses: (t) => {
        // The height of the blade, from 0 down to -95 between t = 0.1 and 0.7. Cut, glow, saw and
        // sparks are all placed by it, so they stay together.
        const y = -95 * easeOut(progress(t, 0.1, 0.7));
        // The streak is turned upright and placed halfway, so it reaches from (0, 0) to the blade.
        // It is reckoned as 150 long: at y = -95 the scale is 0.63, which gives 95. The minimum of
        // 0.05 leaves a short slit before the blade moves.
        return {
          cut: { y: y / 2, turn: 90, scale: [Math.max(0.05, -y / 150), 1.5 * fadeInOut(t, 0.1, 0.4)] },
          glow: { y, scale: 0.8 * upAndDown(t) },
          saw: {
            y,
            turn: 720 * t,
            scale: 0.3 * easeOut(t * 3) * (1 - 0.5 * progress(t, 0.8, 1)),
            opacity: 1 - progress(t, 0.8, 1),
          },
          ...numbered(6, 'spark', (i) => {
            const pose = flyingOffPose(progress(t, 0.3, 1), i, 6, 70, { from: 14, size: 0.8 });
            // flyingOffPose places the sparks around (0, 0); adding y makes them fly from the
            // moving blade.
            return { ...pose, y: pose.y! + y };
          }),
        };
      },
    },
  },
};

/** The shock wave that pushes enemies away when the hero takes off the mecha suit. */
const mechaShock: Figure = {
  atlas: lightAtlas,
  parts: {
    glow: glowingPart('glow', teal),
    ring: glowingPart('ring', teal),
    line: { frame: 'line', color: '#d9fff8' },
    ...numbered(12, 'spark', () => ({ frame: 'spark', color: '#d9fff8' })),
  },
  animations: {
    play: {
      seconds: 0.6,
      poses: (t) => ({
        glow: { scale: 4.5 * easeOut(t), opacity: 0.7 * (1 - easeInOut(t)) },
        ring: growingRingPose(t, 0.4, 3.3),
        line: growingRingPose(t, 0.3, 3),
        ...numbered(12, 'spark', (i) => flyingOffPose(t, i, 12, 330, { from: 60, size: 1.6 })),
      }),
    },
  },
};

/**
 * Heights on the ground are multiplied by this, so that a circle looks like an ellipse seen at a
 * slant: 100 wide becomes 56 high. Cracks, shock ring and stones share it and so seem to lie on
 * the same ground.
 */
const GROUND_SQUASH = 0.56;
/** Cracks in the ground where the holy sword has struck, with light in them. */
const crackPoses = (grown: number, shine: number) => ({
  glow: { scale: [2.4 * grown, 2.4 * GROUND_SQUASH * grown] as const, opacity: 0.5 + 0.2 * shine },
  ...numbered(9, 'crack', (i): Pose => {
    // The same calls of fixedRandom stand in `gleam` below. They must stay alike, because they
    // give a crack and the light in it the same length and direction.
    const length = (0.75 + 0.5 * fixedRandom(i)) * grown;
    // With a streak 150 long, the middle at 80 lets a crack of length 1 reach from 5 to 155, so
    // the cracks grow outwards from the point of impact.
    const { x, y } = polarPoint(80 * length, 40 * i + 14 * fixedRandom(i, 2));
    // The direction is taken after squashing, or the streak wouldn't point away from the middle:
    // (60, 60) becomes (60, 33.6), which is 29 degrees and not 45. The minus is needed because y
    // points up while turns run clockwise.
    const turn = (Math.atan2(-y * GROUND_SQUASH, x) * 180) / Math.PI;
    return { x, y: y * GROUND_SQUASH, turn, scale: [length, 1.1] };
  }),
  ...numbered(9, 'gleam', (i): Pose => {
    const length = (0.75 + 0.5 * fixedRandom(i)) * grown;
    // Placed nearer to the middle and 0.8 as long, the light stays inside its crack: at length 1
    // it reaches from 6 to 126.
    const { x, y } = polarPoint(66 * length, 40 * i + 14 * fixedRandom(i, 2));
    const turn = (Math.atan2(-y * GROUND_SQUASH, x) * 180) / Math.PI;
    // The thickness doesn't depend on `grown`, so the light gets longer but not wider. `shine`
    // changes its opacity alone, which lets `idle` pulse without moving it.
    return { x, y: y * GROUND_SQUASH, turn, scale: [0.8 * length, 0.45], opacity: 0.75 + 0.25 * shine };
  }),
});
const holyCrack: Figure = {
  atlas: lightAtlas,
  parts: {
    glow: glowingPart('glow', holyGold),
    ...numbered(9, 'crack', () => ({ frame: 'streak', color: '#4a2440' })),
    ...numbered(9, 'gleam', () => ({ frame: 'streak', color: '#ffe48a' })),
    wave: glowingPart('ring', holyGold),
  },
  animations: {
    play: {
      seconds: 0.4,
      // The cracks have their full length after half of the time, the length that `idle` keeps.
      // The ring has no pose there, since it belongs to the blow alone.
      poses: (t) => {
        const size = lerp(0.4, 2.2, easeOut(t));
        return {
          ...crackPoses(easeOut(t * 2), 0),
          wave: { scale: [size, size * GROUND_SQUASH], opacity: 1 - easeInOut(t) },
        };
      },
    },
    idle: { seconds: 1, poses: (t) => crackPoses(1, wave(t)) },
  },
};
/** Stones that the holy sword throws up when it strikes the ground. */
const holyStone: Figure = {
  atlas: lightAtlas,
  parts: numbered(7, 'stone', (i) => ({ frame: `chunk${i % 3}`, color: i % 2 ? '#d8b98a' : '#b98f74' })),
  animations: {
    idle: {
      seconds: 0.4,
      poses: (t) =>
        numbered(7, 'stone', (i) => {
          // Seven stones, 51 degrees apart from 20 to 326, slide outwards to different distances.
          const { x, y } = polarPoint(lerp(12, 44 + 22 * fixedRandom(i), easeOut(t)), 51 * i + 20);
          const size = 0.24 + 0.16 * fixedRandom(i, 3);
          // The slide along the ground is squashed, but the hop is added afterwards at full
          // height, because it goes straight up.
          return {
            x,
            y: y * GROUND_SQUASH + 60 * upAndDown(t) * fixedRandom(i, 1),
            turn: 200 * easeOut(t) + 70 * i,
            scale: size,
          };
        }),
    },
  },
};

/**
 * The entries for changing the weapon come from the keys of switchLooks, so a new look there gets
 * its figure without a change here. `blessing` has a name of its own next to them, as it is shown
 * in addition to a ring and doesn't replace one.
 */
export const weapons: Record<string, Figure> = {
  skel_dw_mecha_fick: mechaShock,
  skel_holy_crack: holyCrack,
  skel_holy_stone: holyStone,
  skel_dw_ele: electricCharge,
  skel_ice_xuli: iceCharge,
  skel_dw_saw: sawCharge,
  skel_dw_wing: wingCharge,
  skel_holy_wing: holyWing,
  skel_holy_light: holyLight,
  skel_dw_mecha: mecha,
  skel_dw_mecha_smoke: mechaSmoke,
  skel_dw_tentacles_bomb: inkBurst,
  ...Object.fromEntries(Object.keys(switchLooks).map((weapon) => [`skel_changesub_${weapon}`, switchEffect(weapon)])),
  skel_changesub_9_0: blessing,
  skel_sub_6: sawCut,
};

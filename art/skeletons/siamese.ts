/** Effects of the siamese boss: eggs, smoke behind its heads, the merging of its heads, strokes of its claws, death. */
import { palette } from '../kit/palette';
import { glowingPart, lightAtlas } from './effects';
import { type Figure, numbered, type Pose } from './figure';
import { easeIn, easeOut, lerp, polarPoint, upAndDown, wave } from './motion';

/** For effects that look the same in each of the three skins for which the game may ask. */
const sameSkins = Object.fromEntries([1, 2, 3].map((skin) => [skin, (frame: string) => frame]));
/**
 * Wraps a pose function as the single animation `idle`. The merging effect is written out instead,
 * because its animation is called `play`.
 */
const makeIdleAnimation = (seconds: number, poses: (t: number) => Record<string, Pose>) => ({
  idle: { seconds, poses },
});

/**
 * Sets the number of ray parts and also the angle between them, 360 / 7 or about 51 degrees.
 */
const DEATH_RAYS = 7;

/**
 * Only the egg's shell depends on the skin: for skin 2 the frame `egg` becomes `egg_2`, while rim
 * and eyes are shared. The eyes belong to the egg and follow its wobble; their blink lasts from
 * 0.7 to 0.82 of the loop, about a quarter of a second.
 */
export const siamese: Readonly<Record<string, Figure>> = {
  skel_siamese_egg: {
    atlas: 'skel/package_siameseEggs',
    parts: { rim: { frame: 'rim' }, egg: { frame: 'egg' }, eyes: { frame: 'eyes', parent: 'egg' } },
    skins: Object.fromEntries(
      [1, 2, 3].map((skin) => [skin, (frame: string) => (frame === 'egg' ? `egg_${skin}` : frame)]),
    ),
    animations: makeIdleAnimation(2, (t) => ({
      rim: { scale: 1 + 0.05 * wave(2 * t), opacity: 0.7 + 0.3 * wave(2 * t) },
      egg: { scale: [1 + 0.02 * wave(t), 1 - 0.02 * wave(t)] },
      eyes: { x: 7 * wave(t), y: -4, scale: [1, 1 - 0.9 * upAndDown((t - 0.7) / 0.12)] },
    })),
  },
  skel_siamese_smoke: {
    atlas: lightAtlas,
    parts: numbered(8, 'puff', (i) => ({ frame: 'puff', color: i % 2 ? '#f3d9f0' : '#d9b8e6' })),
    skins: sameSkins,
    animations: makeIdleAnimation(1.2, (t) =>
      numbered(8, 'puff', (i): Pose => {
        // Puffs are an eighth of the loop apart, and `%` sends each back to the start of its path.
        // Puff 6 at t = 0.5 gives 0.25: `y` is 67.5 and the opacity about 0.41.
        const ownTime = (t + i / 8) % 1;
        // The opacity reaches 0 at the top, which hides the jump back down.
        return {
          x: 26 * wave(ownTime, i / 3),
          y: 40 + 110 * ownTime,
          scale: 0.95 * (1 - 0.75 * ownTime),
          opacity: 0.55 * (1 - ownTime),
        };
      }),
    ),
  },
  skel_siamese_merge: {
    atlas: lightAtlas,
    parts: {
      ring: glowingPart('ring', '#ffd7f0'),
      star: glowingPart('burst', '#fff6d8'),
      ...numbered(8, 'spark', () => glowingPart('spark', palette.lemon)),
    },
    skins: sameSkins,
    animations: {
      play: {
        seconds: 0.6,
        // The sparks fly from 60 out to 200 and shrink to nothing, so they need no fading.
        poses: (t) => ({
          ring: { scale: lerp(0.3, 1.7, easeOut(t)), opacity: 1 - easeIn(t) },
          star: { scale: 1.5 * (1 - t), turn: 120 * t, opacity: 1 - t },
          ...numbered(
            8,
            'spark',
            (i): Pose => ({ ...polarPoint(60 + 140 * easeOut(t), 45 * i), scale: 1.4 * (1 - t) }),
          ),
        }),
      },
    },
  },
  skel_siamese_claw: {
    atlas: lightAtlas,
    parts: numbered(4, 'slash', (i) => glowingPart('slash', i % 2 ? palette.cream : '#ff9ac8')),
    skins: sameSkins,
    animations: makeIdleAnimation(0.33, (t) =>
      numbered(4, 'slash', (i): Pose => {
        // A new stroke starts every quarter of the loop, from alternating sides.
        const ownTime = (t + i / 4) % 1;
        // Even strokes run from x = -70 to 40, odd ones from 70 to -40, with mirrored tilt. They
        // are invisible at both ends, so the return to the start is not seen.
        return {
          x: (i % 2 ? 1 : -1) * lerp(70, -40, ownTime),
          y: 20 - 60 * ownTime,
          turn: i % 2 ? 35 : -35,
          scale: 0.9,
          opacity: upAndDown(ownTime),
        };
      }),
    ),
  },
  skel_siamese_die: {
    atlas: lightAtlas,
    parts: {
      glow: glowingPart('glow', '#fff0c8'),
      ...numbered(DEATH_RAYS, 'ray', () => glowingPart('streak', palette.lemon)),
    },
    skins: sameSkins,
    animations: makeIdleAnimation(0.8, (t) => ({
      glow: { scale: 1 + 0.25 * wave(2 * t), opacity: 0.55 },
      ...numbered(DEATH_RAYS, 'ray', (i): Pose => {
        // At the end of a loop each ray points where the next ray pointed at its start.
        const angle = (360 * (i + t)) / DEATH_RAYS;
        // One wave spans 120 degrees, so three whole waves fit around the circle. The last ray,
        // arriving at 360 degrees, thus has the size that ray 0 had at 0 degrees, and the loop
        // closes. Another divisor must also divide 360 evenly.
        const size = 0.8 + 0.25 * wave(2 * t, angle / 120);
        return { ...polarPoint(100 + 80 * size, angle), turn: angle - 90, scale: size };
      }),
    })),
  },
};

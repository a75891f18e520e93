/**
 * Building blocks for the deaths of the spider, the bird and the scorpion: limbs that slip under the body, a body that
 * swells and trembles, light that breaks through cracks, parts that fly off, and a flash in which the boss vanishes.
 *
 * A figure adds `lightPartsBehind` and `lightPartsInFront` to its parts, before and after the body, and
 * `deathLightFrames` to its atlas. In the functions that its death animation calls, `t` is that animation's time, from
 * 0 to 1.
 */
import { type Art, gradientDisc, gradientFilled, stroke } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { palette } from '../kit/palette';
import { glowingPart, warmWhite } from './effects';
import { numbered, type Part, type Pose, type Poses } from './figure';
import { easeIn, easeInOut, easeOut, polarPoint, progress, wave } from './motion';

/** Seconds of the spider's death animation, which loops. It must not end before the spider bursts, after 1.27 s. */
export const DYING_SECONDS = 1.3;

const RAYS = 7;
const CRACKS = 7;
const lightPart = (frame: string, parent: string, color: string): Part => ({ ...glowingPart(frame, color), parent });

/** Rays of light behind the body, on a bone in the middle of the body. */
export const lightPartsBehind = (parent: string): Record<string, Part> =>
  numbered(RAYS, 'endRay', () => lightPart('endRay', parent, palette.lemon));
export const lightPartsInFront = (parent: string): Record<string, Part> => ({
  // The inner end of each crack lies on the bone.
  ...numbered(CRACKS, 'endCrack', () => ({ frame: 'endCrack', parent, y: 54 })),
  endHeart: lightPart('endGlow', parent, palette.lemon),
  endFlash: lightPart('endGlow', parent, warmWhite),
});

/** How far limb `i` of `count` is pulled in towards the body, from 0 to 1. */
export const limbPullProgress = (t: number, i: number, count: number): number =>
  easeInOut(progress(t, 0.04 + (0.4 * i) / count, 0.2 + (0.4 * i) / count));
/** Scale of the dying body: it shrinks a little, then swells. */
export const dyingBodyScale = (t: number): number =>
  1 -
  0.08 * easeInOut(progress(t, 0, 0.08)) +
  0.36 * easeIn(progress(t, 0.1, 0.92)) +
  0.02 * wave(9 * t) * progress(t, 0.3, 0.6);
/** Pose of the whole boss while it trembles. */
export const tremblingPose = (t: number): Pose => {
  const force = 2 + 7 * progress(t, 0.1, 0.9);
  return { x: force * wave(11 * t), y: 0.6 * force * wave(8 * t, 0.2), turn: 0.5 * force * wave(7 * t, 0.4) };
};
/** How far the limbs have slipped under the body, from 0 to 1. */
export const slipProgress = (t: number): number => easeInOut(progress(t, 0.52, 0.76));
/** A part that comes loose flies off like a part of a toy: it rolls over, and has shrunk to nothing before the flash.
 *  `way`: how far it flies. Parts with different `i` come loose one after the other, and turn differently. */
export function loosePose(pose: Pose, way: { x: number; y: number }, t: number, i = 0): Pose {
  const flight = progress(t, 0.4 + 0.04 * i, 0.78 + 0.04 * i);
  const { x = 0, y = 0, turn = 0, scale = 1 } = pose;
  const [scaleX, scaleY] = typeof scale === 'number' ? [scale, scale] : scale;
  const size = 1 - easeIn(flight);
  const width = 0.7 + 0.3 * Math.cos(4 * Math.PI * flight);
  return {
    ...pose,
    x: x + way.x * easeOut(flight),
    y: y + way.y * easeOut(flight),
    turn: turn + (i % 2 ? 200 : -200) * flight,
    scale: [scaleX * size * width, scaleY * size],
  };
}
/** Poses of the light and the cracks; `radius` is that of the body. */
export function lightPoses(t: number, radius: number): Poses {
  const size = radius / 100;
  const open = progress(t, 0.34, 0.9);

  return {
    ...(open > 0 && {
      ...numbered(RAYS, 'endRay', (i): Pose => {
        const mixedOrder = (i * 3) % RAYS;
        const angle = (360 / RAYS) * i + 50 * t;
        const length = size * (0.5 + 0.9 * progress(open, 0.09 * mixedOrder, 1));
        return { ...polarPoint(110 * length, angle), turn: angle, scale: [0.8 * size, length], opacity: 0.9 * open };
      }),
      ...numbered(CRACKS, 'endCrack', (i): Pose | null => {
        const mixedOrder = (i * 3) % CRACKS;
        const ownTime = easeOut(progress(open, 0.07 * mixedOrder, 0.9));
        if (ownTime === 0) return null;

        const mirror = i % 2 ? -1 : 1;
        const width = size * mirror * (0.5 + 0.5 * ownTime);
        const length = size * (0.3 + 0.7 * ownTime) * (i % 3 ? 1 : 0.86);
        return { turn: (360 / CRACKS) * i + 14 * Math.sin(5 * i), scale: [width, length] };
      }),
      endHeart: { scale: size * (0.2 + 0.5 * open), opacity: open },
    }),
    ...(t > 0.66 && {
      endFlash: {
        scale: size * (0.5 + 2.1 * easeIn(progress(t, 0.66, 0.95))),
        opacity: easeOut(progress(t, 0.66, 0.9)),
      },
    }),
  };
}

/** A forked crack full of light, which reaches from the middle to the edge of a body of radius 100. */
function crack(): Art {
  const arm = 'M0 44L8 17L-5 -4L5 -42M-5 -4L-20 -27';
  return stroke(arm, '#ff9a2e', 20, 'opacity=".7"') + stroke(arm, palette.lemon, 13) + stroke(arm, '#ffffff', 6);
}

// For these images half the resolution is enough.
const softDetail = { detail: 0.5 };
export const deathLightFrames = (): Frames => ({
  endCrack: frame(60, 108, crack(), softDetail),
  // A ray of light that gets wider away from the body.
  endRay: frame(
    60,
    160,
    gradientFilled('M-7 80L-28 -80H28L7 80Z', [
      [0, '#ffffff', 0],
      [1, '#ffffff', 0.9],
    ]),
    softDetail,
  ),
  endGlow: frame(
    150,
    150,
    gradientDisc(74, [
      [0, '#ffffff', 1],
      [0.5, '#ffffff', 0.9],
      [1, '#ffffff', 0],
    ]),
    softDetail,
  ),
});

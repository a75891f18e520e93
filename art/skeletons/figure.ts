/**
 * Jointed figures: written as functions of time, and turned into the skeleton files that the game plays.
 *
 * A figure has parts, listed from back to front, each with a bone of its own. For each animation, a function returns
 * the poses of the parts at a time from 0 to 1; a part without a pose is hidden. Lengths are in units (the view is
 * 1280 high), y points up, and angles are degrees clockwise.
 *
 *     const star: Figure = {
 *       atlas: lightAtlas,
 *       parts: { star: { frame: 'star', color: palette.gold, additive: true } },
 *       animations: { play: { seconds: 0.4, poses: (t) => ({ star: { turn: 90 * t, opacity: 1 - t } }) } },
 *     };
 */
import type { AnimationFile, BoneKeys, SkeletonFile, SkinFile, SlotKeys } from '../../src/engine/view/skeleton/format';
import { type Key, reduceToKeys } from './keys';

export interface Part {
  /** Image to show, unless a pose or a skin names another one. A part without a frame is an invisible bone. */
  frame?: string;
  /** Name of the part that this part moves with. */
  parent?: string;
  /** Multiplies the colours of the image, unless a pose sets another colour. */
  color?: string;
  /** Whether the image brightens what lies behind it (additive blending). */
  additive?: boolean;
  /** Position of the image's middle on the bone, and the image's rotation: so a limb can turn around its joint. */
  x?: number;
  y?: number;
  turn?: number;
}

export interface Pose {
  x?: number;
  y?: number;
  turn?: number;
  /** Scale of the part and of all parts on it; two numbers: width and height. */
  scale?: number | readonly [x: number, y: number];
  /** 0 to 1. */
  opacity?: number;
  frame?: string;
  /** Replaces the part's colour in the whole animation. Only the part's first pose can set it. */
  color?: string;
}
export type Poses = Record<string, Pose>;

export interface Movement {
  seconds: number;
  poses(t: number): Poses;
  /** Events that the game receives: their names, and the seconds at which they happen. */
  events?: Record<string, number>;
}

export interface Figure {
  atlas: string;
  parts: Record<string, Part>;
  animations: Record<string, Movement>;
  /** By skin: the function returns the frame that this skin shows for the given one. */
  skins?: Record<string, (frame: string) => string>;
  /** Names of skins that swap left and right in every image. */
  mirroredSkins?: readonly string[];
  /** How many times smaller than usual the errors of keyframes must be. In a long chain of parts, each the parent of
   *  the next, errors add up. */
  precision?: number;
}

const POSES_PER_SECOND = 30;

const round = (value: number, digits = 2) => Number(value.toFixed(digits));
const toRgb = (color: string) => {
  const [r, g, b] = [1, 3, 5].map((i) => Number.parseInt(color.slice(i, i + 2), 16)) as [number, number, number];
  return { r, g, b };
};

interface Sample {
  at: number;
  pose: Pose;
}
const keysOfPoses = (samples: readonly Sample[], tolerance: number, values: (pose: Pose) => number[]): Key[] =>
  reduceToKeys(
    samples.map(({ at, pose }) => ({ at, values: values(pose) })),
    tolerance,
  );
/** Without keys, the game uses the value `rest`, so a single key with this value can be left out. */
const areNeeded = (keys: readonly Key[], rest: number) =>
  keys.length > 1 || keys[0]!.values.some((value) => value !== rest);

/** Errors of the keyframes that are too small to be noticed; `opacity` is counted from 0 to 255. */
const TOLERANCE = { units: 0.8, degrees: 1.2, scale: 0.015, opacity: 5 };

function boneKeys(samples: readonly Sample[], precision: number): BoneKeys {
  const moves = keysOfPoses(samples, TOLERANCE.units / precision, ({ x = 0, y = 0 }) => [x, y]);
  const turns = keysOfPoses(samples, TOLERANCE.degrees / precision, ({ turn = 0 }) => [turn]);
  const scales = keysOfPoses(samples, TOLERANCE.scale / precision, ({ scale = 1 }) =>
    typeof scale === 'number' ? [scale, scale] : [...scale],
  );

  return {
    ...(areNeeded(moves, 0) && {
      move: moves.map(({ values: [x, y], ...key }) => ({ ...key, x: round(x!, 1), y: round(y!, 1) })),
    }),
    ...(areNeeded(turns, 0) && { rotate: turns.map(({ values: [by], ...key }) => ({ ...key, by: round(by!, 1) })) }),
    ...(areNeeded(scales, 1) && {
      scale: scales.map(({ values: [x, y], ...key }) => ({ ...key, x: round(x!, 3), y: round(y!, 3) })),
    }),
  };
}

function slotKeys(samples: readonly Sample[], frames: NonNullable<SlotKeys['picture']>): SlotKeys {
  const { color } = samples[0]!.pose;
  const fades = keysOfPoses(samples, TOLERANCE.opacity, ({ opacity = 1 }) => [255 * Math.min(1, Math.max(0, opacity))]);

  return {
    picture: frames,
    ...(color && { color: [{ at: 0, color: toRgb(color) }] }),
    ...(areNeeded(fades, 255) && {
      opacity: fades.map(({ values: [opacity], ...key }) => ({ ...key, opacity: Math.round(opacity!) })),
    }),
  };
}

/** Keys for each time at which the part shows another frame; null hides the part. */
function frameKeys(
  samples: readonly { at: number; pose: Pose | undefined }[],
  ownFrame: string,
): NonNullable<SlotKeys['picture']> {
  const keys: { at: number; name: string | null }[] = [];
  for (const { at, pose } of samples) {
    const shownFrame = pose ? (pose.frame ?? ownFrame) : null;
    const lastFrame = keys.at(-1)?.name ?? null;
    if (shownFrame !== lastFrame) keys.push({ at, name: shownFrame });
  }
  return keys;
}

function animationFile({ seconds, poses, events = {} }: Movement, { parts, precision = 1 }: Figure): AnimationFile {
  const steps = Math.max(1, Math.round(seconds * POSES_PER_SECOND));
  const samples = Array.from({ length: steps + 1 }, (_, i) => ({
    at: i === steps ? seconds : round((seconds * i) / steps, 3),
    poses: poses(i / steps),
  }));
  for (const name of Object.keys(samples[0]!.poses))
    if (!parts[name]) throw new Error(`an animation has a pose for "${name}", but the figure has no such part`);

  const file: AnimationFile = { seconds, bones: {}, slots: {} };
  for (const [name, { frame }] of Object.entries(parts)) {
    const ownSamples = samples.map(({ at, poses }) => ({ at, pose: poses[name] }));
    const visible = ownSamples.filter((sample): sample is Sample => sample.pose !== undefined);
    if (visible.length === 0) continue;

    const bone = boneKeys(visible, precision);
    if (Object.keys(bone).length > 0) file.bones![name] = bone;
    if (frame) file.slots![name] = slotKeys(visible, frameKeys(ownSamples, frame));
  }

  const eventKeys = Object.entries(events).map(([name, at]) => ({ at, name }));

  return eventKeys.length > 0 ? { ...file, events: eventKeys } : file;
}

/** For each part with an image: its own frame, and all others that it shows in an animation. */
function framesByPart({ parts, animations }: Figure): Map<string, Set<string>> {
  const frames = new Map(partsWithFrame(parts).map(([name, { frame }]) => [name, new Set([frame!])]));
  for (const { seconds, poses } of Object.values(animations)) {
    const steps = Math.round(seconds * POSES_PER_SECOND);
    for (let i = 0; i <= steps; i++)
      for (const [name, { frame }] of Object.entries(poses(i / steps))) if (frame) frames.get(name)?.add(frame);
  }
  return frames;
}

const partsWithFrame = (parts: Record<string, Part>) => Object.entries(parts).filter(([, { frame }]) => frame);
const countAncestors = (parts: Record<string, Part>, name: string): number => {
  const { parent } = parts[name]!;
  return parent ? 1 + countAncestors(parts, parent) : 0;
};

/** Converts a figure to the content of its skeleton file, which the game plays. */
export function skeletonFile(figure: Figure): SkeletonFile {
  const { atlas, parts, animations, skins = {}, mirroredSkins = [] } = figure;
  const frames = framesByPart(figure);
  const skinFile = (frameInSkin: (frame: string) => string, isMirrored = false): SkinFile =>
    Object.fromEntries(
      partsWithFrame(parts).map(([name, { x, y, turn }]) => {
        const position = {
          ...(x && { x }),
          ...(y && { y }),
          ...(turn && { rotation: turn }),
          ...(isMirrored && { scaleX: -1 }),
        };
        const images = [...frames.get(name)!].map((frame) => [frame, { frame: frameInSkin(frame), ...position }]);
        return [name, Object.fromEntries(images)];
      }),
    );
  const defaultSkin = Object.values(skins)[0] ?? ((frame: string) => frame);

  return {
    atlas,
    // The game needs parents before their children, while `parts` runs from back to front.
    bones: Object.entries(parts)
      .map(([name, { parent }]) => ({ name, ...(parent && { parent }) }))
      .sort((a, b) => countAncestors(parts, a.name) - countAncestors(parts, b.name)),
    slots: partsWithFrame(parts).map(([name, { color, additive }]) => ({
      name,
      bone: name,
      ...(color && { color: toRgb(color) }),
      ...(additive && { additive }),
    })),
    skins: {
      default: skinFile(defaultSkin),
      ...Object.fromEntries(
        Object.entries(skins).map(([name, frameInSkin]) => [name, skinFile(frameInSkin, mirroredSkins.includes(name))]),
      ),
    },
    animations: Object.fromEntries(
      Object.entries(animations).map(([name, movement]) => [name, animationFile(movement, figure)]),
    ),
  };
}

/** An animation that shows nothing. */
export const hidden: Movement = { seconds: 0.1, poses: () => ({}) };

/** Parts or poses with numbered names: `numbered(8, 'spark', (i) => …)` makes spark0 to spark7; null leaves one out. */
export function numbered<T>(count: number, name: string, make: (i: number) => T | null): Record<string, T> {
  const all: Record<string, T> = {};
  for (let i = 0; i < count; i++) {
    const one = make(i);
    if (one !== null) all[name + i] = one;
  }
  return all;
}

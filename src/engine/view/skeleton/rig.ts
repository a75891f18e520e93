/** A skeleton file prepared for playing: it refers to bones and slots by index. */
import { logWarning } from '../../log';
import type { Atlas, Frame } from '../../resources/atlas';
import { type Channel, makeChannel } from '../keys';
import type { AnimationFile, PictureFile, SkeletonFile } from './format';

/** How many numbers make up a bone's pose: rotation, x, y, scaleX and scaleY, in this order. */
export const NUMBERS_PER_BONE = 5;
/** How many numbers make up a slot's colour: r, g, b and opacity, in this order, each from 0 to 255. */
export const NUMBERS_PER_COLOR = 4;

/** An image and its matrix on the bone. The image's origin is the centre of the frame's `area`. */
export interface Picture {
  readonly frame: Frame;
  readonly a: number;
  readonly b: number;
  readonly c: number;
  readonly d: number;
  readonly x: number;
  readonly y: number;
}

export interface Slot {
  readonly name: string;
  readonly bone: number;
  readonly picture: string | null;
  readonly additive: boolean;
}

export interface Animation {
  readonly seconds: number;
  /** Rotations and movements, which are added to the set-up pose. */
  readonly additions: readonly Channel<number>[];
  /** Scales, which are multiplied with those of the set-up pose. */
  readonly factors: readonly Channel<number>[];
  readonly colors: readonly Channel<number>[];
  readonly pictures: readonly { slot: number; keys: readonly { at: number; name: string | null }[] }[];
  readonly events: readonly { at: number; name: string }[];
}

export class Rig {
  readonly animations: readonly string[];
  readonly boneIndexes: ReadonlyMap<string, number>;
  /** Index of each bone's parent, -1 for none. */
  readonly parents: readonly number[];
  readonly slots: readonly Slot[];
  readonly setUpBones: Float64Array;
  readonly setUpColors: Float64Array;
  private readonly skins = new Map<string, ReadonlyMap<string, Picture>[]>();
  private readonly animationsByName = new Map<string, Animation>();

  /** Throws if the file mentions a bone or slot that it doesn't have, or lists a bone before its parent. */
  constructor(
    file: SkeletonFile,
    readonly atlas: Atlas,
  ) {
    const bones = new Map(file.bones.map((bone, i) => [bone.name, i]));
    this.boneIndexes = bones;
    this.parents = file.bones.map((bone, i) => {
      const parent = bone.parent === undefined ? -1 : indexIn(bones, bone.parent, 'bone');
      if (parent >= i) throw new Error(`bone "${bone.name}" must come after its parent "${bone.parent}"`);
      return parent;
    });

    this.setUpBones = Float64Array.from(
      file.bones.flatMap((b) => [b.rotation ?? 0, b.x ?? 0, b.y ?? 0, b.scaleX ?? 1, b.scaleY ?? 1]),
    );

    const slots = new Map(file.slots.map((slot, i) => [slot.name, i]));
    this.slots = file.slots.map(({ name, bone, picture = null, additive = false }) => ({
      name,
      bone: indexIn(bones, bone, 'bone'),
      picture,
      additive,
    }));
    this.setUpColors = Float64Array.from(
      file.slots.flatMap(({ color, opacity }) => [color?.r ?? 255, color?.g ?? 255, color?.b ?? 255, opacity ?? 255]),
    );

    for (const [skin, filesBySlot] of Object.entries(file.skins)) {
      const picturesBySlot = file.slots.map(() => new Map<string, Picture>());
      for (const [slot, filesByName] of Object.entries(filesBySlot))
        for (const [name, pictureFile] of Object.entries(filesByName)) {
          const pictures = picturesBySlot[indexIn(slots, slot, 'slot')]!;
          const frame = atlas.frame(pictureFile.frame);
          if (frame) pictures.set(name, pictureFrom(frame, pictureFile));
          else logWarning(`a skeleton needs the image "${pictureFile.frame}", but atlas "${file.atlas}" lacks it`);
        }
      this.skins.set(skin, picturesBySlot);
    }

    for (const [name, animation] of Object.entries(file.animations))
      this.animationsByName.set(name, animationFrom(animation, bones, slots));
    this.animations = [...this.animationsByName.keys()];
  }

  animation(name: string): Animation | null {
    return this.animationsByName.get(name) ?? null;
  }

  picture(skin: string, slot: number, name: string): Picture | null {
    return this.skins.get(skin)?.[slot]?.get(name) ?? this.skins.get('default')?.[slot]?.get(name) ?? null;
  }
}

function indexIn(names: ReadonlyMap<string, number>, name: string, what: string): number {
  const index = names.get(name);
  if (index === undefined) throw new Error(`the skeleton file mentions the ${what} "${name}", but has none`);
  return index;
}

function pictureFrom(frame: Frame, file: PictureFile): Picture {
  const { x = 0, y = 0, rotation = 0, scaleX = 1, scaleY = 1 } = file;
  const turn = (-rotation * Math.PI) / 180;
  const [cos, sin] = [Math.cos(turn), Math.sin(turn)];
  const [a, b, c, d] = [cos * scaleX, sin * scaleX, -sin * scaleY, cos * scaleY];
  const { offset } = frame;
  return { frame, a, b, c, d, x: x + a * offset.x + c * offset.y, y: y + b * offset.x + d * offset.y };
}

function animationFrom(
  file: AnimationFile,
  bones: ReadonlyMap<string, number>,
  slots: ReadonlyMap<string, number>,
): Animation {
  const animation = {
    seconds: file.seconds,
    additions: [] as Channel<number>[],
    factors: [] as Channel<number>[],
    colors: [] as Channel<number>[],
    pictures: [] as { slot: number; keys: { at: number; name: string | null }[] }[],
    events: file.events ?? [],
  };

  for (const [name, { rotate, move, scale }] of Object.entries(file.bones ?? {})) {
    const rotation = indexIn(bones, name, 'bone') * NUMBERS_PER_BONE;
    const [x, y, scaleX, scaleY] = [rotation + 1, rotation + 2, rotation + 3, rotation + 4];
    if (rotate?.length) animation.additions.push(makeChannel(rotation, rotate, (key) => key.by));
    if (move?.length)
      animation.additions.push(
        makeChannel(x, move, (key) => key.x),
        makeChannel(y, move, (key) => key.y),
      );
    if (scale?.length)
      animation.factors.push(
        makeChannel(scaleX, scale, (key) => key.x),
        makeChannel(scaleY, scale, (key) => key.y),
      );
  }

  for (const [name, { picture, color, opacity }] of Object.entries(file.slots ?? {})) {
    const slot = indexIn(slots, name, 'slot');
    const red = slot * NUMBERS_PER_COLOR;
    const [green, blue, alpha] = [red + 1, red + 2, red + 3];
    if (picture?.length) animation.pictures.push({ slot, keys: picture });
    if (color?.length)
      animation.colors.push(
        makeChannel(red, color, (key) => key.color.r),
        makeChannel(green, color, (key) => key.color.g),
        makeChannel(blue, color, (key) => key.color.b),
      );
    if (opacity?.length) animation.colors.push(makeChannel(alpha, opacity, (key) => key.opacity));
  }
  return animation;
}

/** Computes the positions of a skeleton's bones and images. */
import type { Frame } from '../../resources/atlas';
import type { Vec2 } from '../../types';
import { lastKeyAt, valueAt } from '../keys';
import { type Animation, NUMBERS_PER_BONE, NUMBERS_PER_COLOR, type Picture, type Rig } from './rig';

const NUMBERS_PER_MATRIX = 6;

/** What to draw for one slot. Each `compute` changes these objects. */
export interface SlotPose {
  frame: Frame | null;
  /** Matrix from the image to the node: a, b, c, d turn and scale the image; its centre lies at x, y. */
  a: number;
  b: number;
  c: number;
  d: number;
  x: number;
  y: number;
  /** The slot's colour as 0xrrggbb. */
  tint: number;
  alpha: number;
  additive: boolean;
}

export interface Moment {
  readonly animation: Animation | null;
  readonly time: number;
}

/** A copy of the poses of all bones, and of the colours of all slots. */
export interface Snapshot {
  readonly bones: Float64Array;
  readonly colors: Float64Array;
}

export class Pose {
  /** What to draw, from back to front. */
  readonly slots: readonly SlotPose[];
  private readonly bones: Float64Array;
  private readonly colors: Float64Array;
  /** For each bone, the six numbers of its matrix to the node: a, b, c, d, tx, ty. */
  private readonly matrices: Float64Array;
  /** For each slot: name of the picture to show, and the name for which `pictures` was last looked up. */
  private readonly pictureNames: (string | null)[];
  private readonly lookedUpNames: (string | null)[];
  private readonly pictures: (Picture | null)[];
  private skin = '';

  constructor(readonly rig: Rig) {
    this.slots = rig.slots.map(({ additive }) => ({
      frame: null,
      a: 1,
      b: 0,
      c: 0,
      d: 1,
      x: 0,
      y: 0,
      tint: 0xffffff,
      alpha: 1,
      additive,
    }));
    this.bones = new Float64Array(rig.setUpBones.length);
    this.colors = new Float64Array(rig.setUpColors.length);
    this.matrices = new Float64Array(rig.parents.length * NUMBERS_PER_MATRIX);
    this.pictureNames = rig.slots.map(() => null);
    this.lookedUpNames = rig.slots.map(() => null);
    this.pictures = rig.slots.map(() => null);
  }

  /** Computes the pose at `now`, or that of a fade from `old` to `now`. `share`: how far the fade is, from 0 to 1. */
  compute(now: Moment, old: Moment | Snapshot | null, share: number, skin: string): void {
    this.setBonesAndColors(now);
    if (old) {
      const goal = this.snapshot();
      this.setBonesAndColors(old);
      this.blend(goal, share);
    }
    this.computeBoneMatrices();
    this.choosePictures(now, skin);
    this.computeSlots();
  }

  bonePosition(name: string): Vec2 | null {
    const index = this.rig.boneIndexes.get(name);
    if (index === undefined) return null;
    const matrix = index * NUMBERS_PER_MATRIX;
    return { x: this.matrices[matrix + 4]!, y: this.matrices[matrix + 5]! };
  }

  snapshot(): Snapshot {
    return { bones: this.bones.slice(), colors: this.colors.slice() };
  }

  private setBonesAndColors(wanted: Moment | Snapshot): void {
    const { bones, colors } = this;
    if ('bones' in wanted) {
      bones.set(wanted.bones);
      colors.set(wanted.colors);
      return;
    }

    const { animation, time } = wanted;
    bones.set(this.rig.setUpBones);
    colors.set(this.rig.setUpColors);
    if (!animation) return;
    for (const channel of animation.additions) bones[channel.target]! += valueAt(channel, time);
    for (const channel of animation.factors) bones[channel.target]! *= valueAt(channel, time);
    for (const channel of animation.colors) colors[channel.target] = valueAt(channel, time);
  }

  /** Moves the current pose towards the given one, by a share from 0 to 1. Bones turn in the shorter direction. */
  private blend({ bones, colors }: Snapshot, share: number): void {
    for (let i = 0; i < bones.length; i++) {
      let difference = bones[i]! - this.bones[i]!;
      if (i % NUMBERS_PER_BONE === 0) difference -= Math.round(difference / 360) * 360;
      this.bones[i]! += difference * share;
    }
    for (let i = 0; i < colors.length; i++) this.colors[i]! += (colors[i]! - this.colors[i]!) * share;
  }

  /** Parents come before their children, so a parent's matrix is always computed first. */
  private computeBoneMatrices(): void {
    const { bones, matrices, rig } = this;
    for (let i = 0; i < rig.parents.length; i++) {
      const from = i * NUMBERS_PER_BONE;
      const clockwiseDegrees = bones[from]!;
      const angle = (-clockwiseDegrees * Math.PI) / 180;
      const x = bones[from + 1]!;
      const y = bones[from + 2]!;
      const scaleX = bones[from + 3]!;
      const scaleY = bones[from + 4]!;
      const cos = Math.cos(angle);
      const sin = Math.sin(angle);
      const [a, b, c, d] = [cos * scaleX, sin * scaleX, -sin * scaleY, cos * scaleY];

      const to = i * NUMBERS_PER_MATRIX;
      const parent = rig.parents[i]! * NUMBERS_PER_MATRIX;
      const hasParent = parent >= 0;
      if (!hasParent) {
        matrices[to] = a;
        matrices[to + 1] = b;
        matrices[to + 2] = c;
        matrices[to + 3] = d;
        matrices[to + 4] = x;
        matrices[to + 5] = y;
      } else {
        const [pa, pb] = [matrices[parent]!, matrices[parent + 1]!];
        const [pc, pd] = [matrices[parent + 2]!, matrices[parent + 3]!];
        matrices[to] = pa * a + pc * b;
        matrices[to + 1] = pb * a + pd * b;
        matrices[to + 2] = pa * c + pc * d;
        matrices[to + 3] = pb * c + pd * d;
        matrices[to + 4] = pa * x + pc * y + matrices[parent + 4]!;
        matrices[to + 5] = pb * x + pd * y + matrices[parent + 5]!;
      }
    }
  }

  private choosePictures({ animation, time }: Moment, skin: string): void {
    const { pictureNames, lookedUpNames, pictures, rig } = this;
    for (let i = 0; i < pictureNames.length; i++) pictureNames[i] = rig.slots[i]!.picture;
    for (const { slot, keys } of animation?.pictures ?? []) {
      const key = lastKeyAt(keys, time);
      if (key) pictureNames[slot] = key.name;
    }

    const hasNewSkin = skin !== this.skin;
    for (let i = 0; i < pictureNames.length; i++) {
      const name = pictureNames[i]!;
      const isLookedUp = name === lookedUpNames[i] && !hasNewSkin; // then `pictures[i]` is still right
      if (isLookedUp) continue;
      lookedUpNames[i] = name;
      pictures[i] = name === null ? null : rig.picture(skin, i, name);
    }
    this.skin = skin;
  }

  private computeSlots(): void {
    const { matrices, colors, rig } = this;
    for (let i = 0; i < this.slots.length; i++) {
      const slot = this.slots[i]!;
      const picture = this.pictures[i];
      slot.frame = picture?.frame ?? null;
      if (!picture) continue;

      const matrix = rig.slots[i]!.bone * NUMBERS_PER_MATRIX;
      const [ba, bb] = [matrices[matrix]!, matrices[matrix + 1]!];
      const [bc, bd] = [matrices[matrix + 2]!, matrices[matrix + 3]!];
      const { a, b, c, d, x, y } = picture;
      slot.a = ba * a + bc * b;
      slot.b = bb * a + bd * b;
      slot.c = ba * c + bc * d;
      slot.d = bb * c + bd * d;
      slot.x = ba * x + bc * y + matrices[matrix + 4]!;
      slot.y = bb * x + bd * y + matrices[matrix + 5]!;

      const color = i * NUMBERS_PER_COLOR;
      const red = Math.round(colors[color]!);
      const green = Math.round(colors[color + 1]!);
      const blue = Math.round(colors[color + 2]!);
      slot.tint = (red << 16) | (green << 8) | blue;
      slot.alpha = colors[color + 3]! / 255;
    }
  }
}

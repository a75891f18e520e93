/** The current position of each bone and image of a skeleton. */
import type { Frame } from '../../resources/atlas';
import type { Vec2 } from '../../types';
import { lastAt, valueAt } from '../keys';
import { type Animation, BONE, type Piece, type Rig, SHADE } from './rig';

/** What to draw for one slot. These objects are used again for each new pose. */
export interface SlotPose {
  /** null: the slot shows nothing. */
  frame: Frame | null;
  /** Matrix from the image, whose origin is its centre, to the node: x' = a·x + c·y + tx, y' = b·x + d·y + ty. */
  a: number;
  b: number;
  c: number;
  d: number;
  x: number;
  y: number;
  /** 0xrrggbb. */
  tint: number;
  /** 0 to 1. */
  alpha: number;
  additive: boolean;
}

/** An animation, and a time within it. */
export interface Moment {
  readonly animation: Animation | null;
  readonly time: number;
}

export class Pose {
  /** The slots from back to front. */
  drawn: readonly SlotPose[];
  private order: readonly number[] | null = null;
  private readonly slots: SlotPose[];
  private readonly bones: Float64Array;
  private readonly shades: Float64Array;
  /** Six numbers for each bone: its matrix to the node, a, b, c, d, tx, ty. */
  private readonly places: Float64Array;
  /** By slot: name of the picture to show (`names`), and the name that `pieces` was looked up for (`found`). */
  private readonly names: (string | null)[];
  private readonly found: (string | null)[];
  private readonly pieces: (Piece | null)[];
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
    this.drawn = this.slots;
    this.bones = new Float64Array(rig.setUpBones.length);
    this.shades = new Float64Array(rig.setUpShades.length);
    this.places = new Float64Array(rig.parents.length * 6);
    this.names = rig.slots.map(() => null);
    this.found = rig.slots.map(() => null);
    this.pieces = rig.slots.map(() => null);
  }

  /** Computes the pose at `now`, or that of a fade from `old` to `now`. `share`: how far the fade is, from 0 to 1. */
  take(now: Moment, old: Moment | null, share: number, skin: string): void {
    this.set(now);
    if (old) {
      const [bones, shades] = [this.bones.slice(), this.shades.slice()];
      this.set(old);
      this.blend(bones, shades, share);
    }
    this.placeBones();
    this.choosePictures(now, skin);
    this.placePictures();
  }

  /** Position of the start of a bone, relative to the node's anchor. */
  bone(name: string): Vec2 | null {
    const bone = this.rig.boneNames.get(name);
    return bone === undefined ? null : { x: this.places[bone * 6 + 4]!, y: this.places[bone * 6 + 5]! };
  }

  private set({ animation, time }: Moment): void {
    const { bones, shades } = this;
    bones.set(this.rig.setUpBones);
    shades.set(this.rig.setUpShades);
    if (!animation) return;
    for (const channel of animation.added) bones[channel.target]! += valueAt(channel, time);
    for (const channel of animation.factors) bones[channel.target]! *= valueAt(channel, time);
    for (const channel of animation.shades) shades[channel.target] = valueAt(channel, time);
  }

  /** Moves the current pose towards the given one, by a share from 0 to 1. Bones turn in the shorter direction. */
  private blend(bones: Float64Array, shades: Float64Array, share: number): void {
    for (let i = 0; i < bones.length; i++) {
      let way = bones[i]! - this.bones[i]!;
      if (i % BONE === 0) way -= Math.round(way / 360) * 360;
      this.bones[i]! += way * share;
    }
    for (let i = 0; i < shades.length; i++) this.shades[i]! += (shades[i]! - this.shades[i]!) * share;
  }

  private placeBones(): void {
    const { bones, places, rig } = this;
    for (let i = 0; i < rig.parents.length; i++) {
      const from = i * BONE;
      const turn = (-bones[from]! * Math.PI) / 180;
      const x = bones[from + 1]!;
      const y = bones[from + 2]!;
      const cos = Math.cos(turn);
      const sin = Math.sin(turn);
      const a = cos * bones[from + 3]!;
      const b = sin * bones[from + 3]!;
      const c = -sin * bones[from + 4]!;
      const d = cos * bones[from + 4]!;
      const to = i * 6;
      const p = rig.parents[i]! * 6;
      if (p < 0) {
        places[to] = a;
        places[to + 1] = b;
        places[to + 2] = c;
        places[to + 3] = d;
        places[to + 4] = x;
        places[to + 5] = y;
      } else {
        const [pa, pb, pc, pd] = [places[p]!, places[p + 1]!, places[p + 2]!, places[p + 3]!];
        places[to] = pa * a + pc * b;
        places[to + 1] = pb * a + pd * b;
        places[to + 2] = pa * c + pc * d;
        places[to + 3] = pb * c + pd * d;
        places[to + 4] = pa * x + pc * y + places[p + 4]!;
        places[to + 5] = pb * x + pd * y + places[p + 5]!;
      }
    }
  }

  private choosePictures({ animation, time }: Moment, skin: string): void {
    const { names, found, pieces, rig } = this;
    for (let i = 0; i < names.length; i++) names[i] = rig.slots[i]!.picture;
    if (animation)
      for (const { slot, keys } of animation.pictures) {
        const key = lastAt(keys, time);
        if (key) names[slot] = key.name;
      }
    for (let i = 0; i < names.length; i++) {
      const name = names[i]!;
      if (name === found[i] && skin === this.skin) continue;
      found[i] = name;
      pieces[i] = name === null ? null : rig.picture(skin, i, name);
    }
    this.skin = skin;
    const order = (animation && lastAt(animation.orders, time)?.slots) ?? null;
    if (order === this.order) return;
    this.order = order;
    this.drawn = order ? order.map((slot) => this.slots[slot]!) : this.slots;
  }

  private placePictures(): void {
    const { places, shades, rig } = this;
    for (let i = 0; i < this.slots.length; i++) {
      const slot = this.slots[i]!;
      const piece = this.pieces[i];
      slot.frame = piece?.frame ?? null;
      if (!piece) continue;
      const p = rig.slots[i]!.bone * 6;
      const [pa, pb, pc, pd] = [places[p]!, places[p + 1]!, places[p + 2]!, places[p + 3]!];
      const { a, b, c, d, x, y } = piece;
      slot.a = pa * a + pc * b;
      slot.b = pb * a + pd * b;
      slot.c = pa * c + pc * d;
      slot.d = pb * c + pd * d;
      slot.x = pa * x + pc * y + places[p + 4]!;
      slot.y = pb * x + pd * y + places[p + 5]!;
      const s = i * SHADE;
      slot.tint = (Math.round(shades[s]!) << 16) | (Math.round(shades[s + 1]!) << 8) | Math.round(shades[s + 2]!);
      slot.alpha = shades[s + 3]! / 255;
    }
  }
}

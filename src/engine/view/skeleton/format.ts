/** Format of the skeleton files. A skeleton is a set of moving bones with images.
 *
 *  Positions are in units of the node, x to the right, y up; angles are in degrees, clockwise.
 *  Example, a lamp whose arm swings once a second and whose light goes off after half a second:
 *
 *  {
 *    "atlas": "images/lamp/package_lamp",
 *    "bones": [{ "name": "foot" }, { "name": "arm", "parent": "foot", "y": 40 }],
 *    "slots": [
 *      { "name": "arm", "bone": "arm", "picture": "arm" },
 *      { "name": "light", "bone": "arm", "picture": "on" }
 *    ],
 *    "skins": { "default": {
 *      "arm": { "arm": { "frame": "lamp_arm", "x": 30 } },
 *      "light": { "on": { "frame": "lamp_on", "x": 60 }, "off": { "frame": "lamp_off", "x": 60 } }
 *    } },
 *    "animations": { "swing": {
 *      "seconds": 1,
 *      "bones": { "arm": { "rotate": [
 *        { "at": 0, "by": -20, "curve": [0.4, 0, 0.6, 1] }, { "at": 0.5, "by": 20, "curve": [0.4, 0, 0.6, 1] },
 *        { "at": 1, "by": -20 }
 *      ] } },
 *      "slots": { "light": { "picture": [{ "at": 0.5, "name": "off" }] } },
 *      "events": [{ "at": 0.5, "name": "click" }]
 *    } }
 *  } */
import type { Color } from '../../types';
import type { Key } from '../keys';

export interface SkeletonFile {
  /** Path of the atlas with all images, without extension. */
  atlas: string;
  /** The bones, each after its parent. */
  bones: BoneFile[];
  /** The slots from back to front. */
  slots: SlotFile[];
  /** Pictures by skin, slot and name. What a skin lacks comes from the skin "default". */
  skins: { default: SkinFile; [skin: string]: SkinFile };
  animations: Record<string, AnimationFile>;
}

/** A bone in the set-up pose: position, rotation and scale relative to the parent bone, or to the node's anchor. */
export interface BoneFile {
  name: string;
  parent?: string;
  x?: number;
  y?: number;
  rotation?: number;
  scaleX?: number;
  scaleY?: number;
}

/** A slot shows at most one picture at a time, and moves with a bone. */
export interface SlotFile {
  name: string;
  bone: string;
  /** Name of the picture (left out: none) that is shown unless an animation says otherwise. */
  picture?: string;
  /** Factors on the image's colour and opacity, as values from 0 to 255. */
  color?: Color;
  opacity?: number;
  /** Whether the colours are added to what lies behind (additive blending). */
  additive?: boolean;
}

export type SkinFile = Record<string, Record<string, PictureFile>>;

/** An image of the atlas. Its centre, counted with its empty margins, lies at x, y on the bone. */
export interface PictureFile {
  frame: string;
  x?: number;
  y?: number;
  rotation?: number;
  scaleX?: number;
  scaleY?: number;
}

/** Values without keyframes stay as in the set-up pose. `at` is in seconds; for `curve` see `keys.ts`. */
export interface AnimationFile {
  seconds: number;
  bones?: Record<string, BoneKeys>;
  slots?: Record<string, SlotKeys>;
  events?: { at: number; name: string }[];
}

/** Changes relative to the set-up pose. */
export interface BoneKeys {
  /** Degrees added to the rotation. They may exceed 360: from 0 to 720, the bone turns twice. */
  rotate?: (Key & { by: number })[];
  /** Units added to the position. */
  move?: (Key & { x: number; y: number })[];
  /** Factors on the scale. */
  scale?: (Key & { x: number; y: number })[];
}

export interface SlotKeys {
  /** `name` null: nothing is shown. Before the first keyframe, the slot shows its usual picture. */
  picture?: { at: number; name: string | null }[];
  /** Replaces the colour that the slot has in the set-up pose. */
  color?: (Key & { color: Color })[];
  opacity?: (Key & { opacity: number })[];
}

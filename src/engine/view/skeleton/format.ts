/** The skeleton file, `resources/skel/<name>/<name>.json`: jointed figures that are drawn as pictures on moving bones.
 *
 *  Space is a node's: units of the screen, x right, y up, degrees clockwise. The skeleton's origin is its node's anchor.
 *  Example, a lamp whose arm swings once a second and whose light goes off half-way:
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
  /** The atlas with all its pictures: path without extension. */
  atlas: string;
  /** Parents before children. */
  bones: BoneFile[];
  /** From back to front. */
  slots: SlotFile[];
  /** Skin -> slot -> picture name -> picture. What a skin lacks comes from "default", which must be there. */
  skins: { default: SkinFile; [skin: string]: SkinFile };
  animations: Record<string, AnimationFile>;
}

/** The set-up pose: place, turn and scale against the parent bone, or the origin. */
export interface BoneFile {
  name: string;
  parent?: string;
  x?: number;
  y?: number;
  rotation?: number;
  scaleX?: number;
  scaleY?: number;
}

/** Something that shows one picture at a time and moves with a bone. */
export interface SlotFile {
  name: string;
  bone: string;
  /** Shown while no animation says otherwise; nothing when left out. */
  picture?: string;
  /** 0 to 255, both multiply the picture. */
  color?: Color;
  opacity?: number;
  /** Adds its light to what lies behind it. */
  additive?: boolean;
}

export type SkinFile = Record<string, Record<string, PictureFile>>;

/** A frame of the atlas; the middle of its untrimmed picture lies at x, y on the bone. */
export interface PictureFile {
  frame: string;
  x?: number;
  y?: number;
  rotation?: number;
  scaleX?: number;
  scaleY?: number;
}

/** What an animation does not key stays as in the set-up pose. `at` is in seconds; curves: see `keys.ts`. */
export interface AnimationFile {
  seconds: number;
  bones?: Record<string, BoneKeys>;
  slots?: Record<string, SlotKeys>;
  /** The slots named lie in front of all others, the last one foremost; an empty list is the usual order. */
  order?: { at: number; slots: string[] }[];
  events?: { at: number; name: string }[];
}

/** Changes against the set-up pose. */
export interface BoneKeys {
  /** Degrees added, as written: a whole turn is 360. */
  rotate?: (Key & { by: number })[];
  /** Units added. */
  move?: (Key & { x: number; y: number })[];
  /** Factors. */
  scale?: (Key & { x: number; y: number })[];
}

export interface SlotKeys {
  /** null shows nothing. Until the first key the set-up picture shows. */
  picture?: { at: number; name: string | null }[];
  /** In place of the slot's own. */
  color?: (Key & { color: Color })[];
  opacity?: (Key & { opacity: number })[];
}

/** How each enemy skin looks: where its eyes and its flames sit. Offsets are in map units from the middle. */
import type { Color } from '../engine';

type Offset = readonly [x: number, y: number];

export interface Skin {
  /** The first eye; the second one sits at (-x, y). */
  readonly eye: Offset;
  /** The same for the golden eyes of the gold prop, whose glow has their height, and their scale. */
  readonly goldEye: Offset;
  readonly goldEyeScale: number;
  /** Height of the flames, and while the second weapon is boosted; their scale, where it is not the usual one. */
  readonly fireY: number;
  readonly boostFireY: number;
  readonly fireScale?: number;
}

/** By the skin number of a monster row (`img`). */
export const skins: { readonly [id: number]: Skin } = {
  1: { eye: [0, 0], goldEye: [26, -42], goldEyeScale: 1, fireY: 0, boostFireY: 0 },
  2: { eye: [0, 0], goldEye: [28, -62], goldEyeScale: 1, fireY: 6, boostFireY: 6 },
  3: { eye: [38, -38], goldEye: [38, -38], goldEyeScale: 1, fireY: 12, boostFireY: 12 },
  4: { eye: [5, -10], goldEye: [18, -18], goldEyeScale: 0.5, fireY: -10, boostFireY: -10, fireScale: 1.8 },
  5: { eye: [28, -30], goldEye: [28, -30], goldEyeScale: 1, fireY: -14, boostFireY: -14 },
  6: { eye: [5, -10], goldEye: [18, -18], goldEyeScale: 0.5, fireY: -4, boostFireY: -4, fireScale: 1.8 },
  9: { eye: [0, -38], goldEye: [0, -38], goldEyeScale: 1.3, fireY: -10, boostFireY: -10 },
  10: { eye: [23, -18], goldEye: [23, -18], goldEyeScale: 1, fireY: 0, boostFireY: 0 },
  11: { eye: [23, -18], goldEye: [23, -18], goldEyeScale: 1, fireY: 10, boostFireY: 10 },
  13: { eye: [0, 0], goldEye: [0, 0], goldEyeScale: 1, fireY: 0, boostFireY: 0, fireScale: 1.1 },
  101: { eye: [0, 0], goldEye: [0, 0], goldEyeScale: 1, fireY: 0, boostFireY: 0 },
  102: { eye: [28, -18], goldEye: [28, -18], goldEyeScale: 1, fireY: -10, boostFireY: -10 },
  103: { eye: [0, 0], goldEye: [20, -18], goldEyeScale: 0.7, fireY: -2, boostFireY: -2, fireScale: 1.2 },
  104: { eye: [0, -44], goldEye: [0, -44], goldEyeScale: 1, fireY: -20, boostFireY: -20 },
  105: { eye: [0, -44], goldEye: [0, -44], goldEyeScale: 1, fireY: -20, boostFireY: -20 },
  106: { eye: [28, -18], goldEye: [28, -18], goldEyeScale: 1, fireY: 0, boostFireY: 0 },
  107: { eye: [28, -18], goldEye: [28, -18], goldEyeScale: 1, fireY: 0, boostFireY: 0 },
  108: { eye: [28, -18], goldEye: [28, -18], goldEyeScale: 1, fireY: -20, boostFireY: -20 },
  109: { eye: [0, -44], goldEye: [0, -44], goldEyeScale: 1, fireY: 0, boostFireY: 0 },
  110: { eye: [28, -18], goldEye: [28, -18], goldEyeScale: 1, fireY: -10, boostFireY: -10 },
  111: { eye: [28, -18], goldEye: [28, -18], goldEyeScale: 1, fireY: -10, boostFireY: -10 },
  112: { eye: [28, -18], goldEye: [28, -18], goldEyeScale: 1, fireY: -10, boostFireY: -10 },
  113: { eye: [0, 0], goldEye: [28, -18], goldEyeScale: 1, fireY: 4, boostFireY: 4, fireScale: 1.2 },
  114: { eye: [0, 0], goldEye: [28, -18], goldEyeScale: 1, fireY: 4, boostFireY: 4, fireScale: 1.2 },
  115: { eye: [0, 0], goldEye: [28, -18], goldEyeScale: 1, fireY: 4, boostFireY: 4, fireScale: 1.2 },
  117: { eye: [28, -18], goldEye: [28, -18], goldEyeScale: 1, fireY: -10, boostFireY: -10 },
  120: { eye: [0, 0], goldEye: [28, -18], goldEyeScale: 1, fireY: 0, boostFireY: 4, fireScale: 1.2 },
  121: { eye: [0, 0], goldEye: [28, -18], goldEyeScale: 1, fireY: 0, boostFireY: 4, fireScale: 1.2 },
  122: { eye: [0, 0], goldEye: [28, -18], goldEyeScale: 1, fireY: 0, boostFireY: 4, fireScale: 1.2 },
  123: { eye: [0, 0], goldEye: [28, -10], goldEyeScale: 1, fireY: 0, boostFireY: 4, fireScale: 1.3 },
  124: { eye: [0, 0], goldEye: [28, -10], goldEyeScale: 1, fireY: 0, boostFireY: 4, fireScale: 1.3 },
  125: { eye: [0, 0], goldEye: [28, -10], goldEyeScale: 1, fireY: 0, boostFireY: 4, fireScale: 1.3 },
  127: { eye: [0, 0], goldEye: [28, -10], goldEyeScale: 1, fireY: 0, boostFireY: 4, fireScale: 1.3 },
  128: { eye: [0, 0], goldEye: [28, -10], goldEyeScale: 1, fireY: 0, boostFireY: 4, fireScale: 1.3 },
  129: { eye: [0, 0], goldEye: [28, -10], goldEyeScale: 1, fireY: 0, boostFireY: 4, fireScale: 1.3 },
  200: { eye: [0, -6], goldEye: [0, -6], goldEyeScale: 1, fireY: -6, boostFireY: -6 },
  201: { eye: [0, 10], goldEye: [0, 10], goldEyeScale: 1, fireY: 10, boostFireY: 10 },
  202: { eye: [0, 20], goldEye: [0, 20], goldEyeScale: 1, fireY: 20, boostFireY: 20 },
  203: { eye: [0, 20], goldEye: [0, 20], goldEyeScale: 1, fireY: 20, boostFireY: 20 },
  1001: { eye: [0, -20], goldEye: [0, -20], goldEyeScale: 1, fireY: -20, boostFireY: -20 },
  1002: { eye: [35, -38], goldEye: [35, -38], goldEyeScale: 1, fireY: -10, boostFireY: -10 },
};

/** Only the two plain skins have black eyes. */
export const eyeColor = (skin: number): Color => (skin <= 2 ? { r: 0, g: 0, b: 0 } : { r: 255, g: 250, b: 191 });

/** Tints of plain enemies, from little blood to much; the level says where each begins. */
export const tints: readonly Color[] = [
  { r: 255, g: 255, b: 0 },
  { r: 0, g: 255, b: 0 },
  { r: 0, g: 190, b: 255 },
  { r: 190, g: 0, b: 255 },
  { r: 255, g: 0, b: 180 },
  { r: 255, g: 0, b: 0 },
];

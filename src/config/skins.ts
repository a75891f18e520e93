/** The skins of enemies: size, colour, and positions of eyes, blood number and flames. A new skin needs a row here, its
 *  shape in `art/battle/creatures.ts`, and an enemy that uses it. */
import type { Color } from '../engine';

type Pair = readonly [number, number];

export interface Skin {
  /** Red, green and blue of splashes and death effect, if `hasOwnColor` is true. For `HULK_SKIN` both are black. */
  readonly color: readonly [number, number, number];
  /** Radius of the collider at scale 1, unless a skill changes it. */
  readonly body: number;
  /** Number of the skin whose shadow image is used, unless a skill changes the shadow. */
  readonly shadow: number;
  /** y of the body's image in the enemy's node. Face and blood number move with the image. */
  readonly uiY: number;
  /** The blood number: its y, relative to the middle of the body's image, and its scale. */
  readonly number: Pair;
  /** If true, effects on the enemy are smaller. Meant for small enemies that come out of others. */
  readonly child: boolean;
  /** Additional images. Those of `spikes` and `lightning` need the skill `Thron`. */
  readonly extra: 'none' | 'tail' | 'mouth' | 'spikes' | 'lightning';
  /** The first eye. The second is at (-x, y); if x is 0, there is only one. The gold prop adds golden eyes there. */
  readonly eye: readonly [x: number, y: number, size: number];
  /** The flames of a burning enemy: their y, normally and while the booster works. `fireScale` also scales poison. */
  readonly fireY: number;
  readonly boostFireY: number;
  readonly fireScale: number;
  /** z of the enemy's node while the enemy lives; dying enemies have -1. */
  readonly z: number;
}

/** Used if a skin's row lacks a field. A missing `shadow` is the skin's number, a missing `boostFireY` is `fireY`. */
const defaults = {
  color: [255, 255, 255],
  body: 66,
  uiY: 0,
  number: [0, 0.7],
  child: false,
  extra: 'none',
  eye: [28, -26, 1],
  fireY: 0,
  fireScale: 2,
  z: 0,
} as const;

const runner: Partial<Skin> = {
  shadow: 113,
  body: 40,
  uiY: 5,
  number: [-10, 0.4],
  eye: [20, -30, 0.6],
  fireY: 4,
  fireScale: 1.2,
};
// The blood number is small, because it stands between the eyes.
const small: Partial<Skin> = {
  ...runner,
  shadow: 120,
  body: 42,
  number: [-10, 0.3],
  eye: [30, -17, 0.72],
  fireY: 0,
  boostFireY: 4,
};
const middling: Partial<Skin> = {
  ...small,
  shadow: 123,
  body: 50,
  number: [-10, 0.35],
  eye: [35, -17, 0.76],
  fireScale: 1.3,
};

const hulk: Partial<Skin> = {
  color: [245, 135, 14],
  shadow: 1001,
  body: 90,
  number: [-22, 0.65],
  eye: [34, -60, 1.2],
  fireY: -20,
};

/** Skins by number, which is the cell `img` in the monster table, or a `CHILD_SKIN` in the code. */
const rows: { readonly [id: number]: Partial<Skin> } = {
  1: { number: [2, 0.8], eye: [26, -43, 1] },
  2: { extra: 'tail', uiY: 24, number: [-20, 0.7], eye: [28, -64, 1], fireY: 6 },
  3: { uiY: 12, number: [-10, 0.8], eye: [36, -44, 0.9], fireY: 12 },
  4: { child: true, body: 38, number: [0, 0.4], eye: [18, -19, 0.65], fireY: -10, fireScale: 1.8 },
  5: { extra: 'mouth', body: 90, uiY: 24, number: [0, 0.8], eye: [34, -34, 1.1], fireY: -14 },
  6: { child: true, body: 38, uiY: 10, number: [0, 0.5], eye: [18, -20, 0.65], fireY: -4, fireScale: 1.8 },
  8: { uiY: 10, number: [0, 0.5], eye: [0, -42, 1.2] },
  9: { number: [-12, 0.7], eye: [0, -43, 1.2], fireY: -10 },
  10: { extra: 'spikes', number: [12, 0.7], eye: [22, -25, 0.95] },
  11: { number: [10, 0.7], eye: [24, -25, 1], fireY: 10 },
  12: { extra: 'lightning', number: [0, 0.7] },
  13: { body: 38, uiY: 10, number: [-2, 0.4], eye: [0, -32, 0.8], fireScale: 1.1 },
  14: { extra: 'mouth', shadow: 5, body: 90, uiY: 24, number: [12, 0.75], eye: [34, -34, 1.1], fireY: -14 },
  101: { color: [255, 222, 11], uiY: 10, number: [-10, 0.8], eye: [24, -54, 1] },
  102: { extra: 'lightning', color: [191, 35, 215], number: [0, 0.7], fireY: -10 },
  103: { color: [255, 226, 40], body: 54, number: [12, 0.5], eye: [20, -20, 0.78], fireY: -2, fireScale: 1.2 },
  104: { color: [195, 52, 52], uiY: 24, number: [-16, 0.75], eye: [0, -46, 1.25], fireY: -20 },
  105: { color: [70, 88, 113], uiY: 24, number: [-16, 0.75], eye: [0, -46, 1.25], fireY: -20 },
  106: { color: [255, 214, 39], number: [6, 0.75] },
  107: { color: [204, 19, 65], number: [0, 0.75] },
  108: { color: [63, 157, 253], number: [0, 0.75], fireY: -20 },
  109: { color: [63, 157, 253], uiY: 24, number: [-16, 0.75], eye: [0, -46, 1.25] },
  110: { shadow: 102, extra: 'lightning', color: [251, 221, 61], number: [0, 0.7], fireY: -10 },
  111: { shadow: 102, extra: 'lightning', color: [251, 221, 61], number: [0, 0.7], fireY: -10 },
  112: { shadow: 102, extra: 'lightning', color: [255, 162, 73], number: [0, 0.7], fireY: -10 },
  113: { color: [221, 214, 37], ...runner },
  114: { color: [239, 65, 95], ...runner },
  115: { color: [65, 153, 239], ...runner },
  117: { shadow: 102, color: [251, 221, 61], number: [0, 0.7], fireY: -10 },
  120: { color: [60, 78, 113], ...small },
  121: { color: [71, 49, 103], ...small },
  122: { color: [109, 44, 60], ...small },
  123: { color: [255, 7, 142], ...middling },
  124: { color: [248, 255, 2], ...middling },
  125: { color: [162, 255, 8], ...middling },
  127: { color: [230, 78, 113], ...middling, shadow: 127 },
  128: { color: [230, 78, 113], ...middling, shadow: 127 },
  129: { color: [230, 78, 113], ...middling, shadow: 127 },
  130: { color: [32, 214, 196], body: 52, uiY: 26, number: [-18, 0.55], eye: [21, -50, 0.8], fireScale: 1.6 },
  131: { color: [122, 222, 96], body: 60, uiY: 18, number: [-10, 0.65], eye: [25, -44, 0.9] },
  132: { color: [255, 122, 104], number: [12, 0.6], eye: [20, -19, 0.8] },
  133: { color: [250, 196, 110], body: 56, uiY: 10, number: [0, 0.56], eye: [20, -38, 0.7], fireScale: 1.6 },
  // The blood number is large, because it is always 1. Grubs lie behind the other enemies, so that none of them hides.
  134: { color: [200, 255, 120], number: [14, 1.15], eye: [24, -36, 0.95], z: -0.5 },
  135: hulk,
  200: { color: [15, 148, 255], body: 76, uiY: 8, number: [-16, 0.65], eye: [30, -52, 1.1], fireY: -6 },
  201: { color: [15, 148, 255], body: 58, uiY: 8, number: [-10, 0.56], eye: [24, -40, 0.9], fireY: 10 },
  202: { color: [15, 148, 255], body: 50, uiY: 10, number: [-24, 0.5], eye: [0, 10, 1], fireY: 20 },
  203: { color: [15, 148, 255], body: 50, uiY: 10, number: [-24, 0.5], eye: [0, 10, 1], fireY: 20 },
  1001: hulk,
  1002: { color: [255, 82, 131], number: [-4, 0.8], eye: [33, -43, 0.95], fireY: -10 },
};

const withDefaults = (id: number, row: Partial<Skin> = {}): Skin => {
  const skin = { shadow: id, ...defaults, ...row };
  return { ...skin, boostFireY: row.boostFireY ?? skin.fireY };
};

export const skins: { readonly [id: number]: Skin } = Object.fromEntries(
  Object.entries(rows).map(([id, row]) => [id, withDefaults(Number(id), row)]),
);
export const skinOf = (id: number): Skin => skins[id] ?? withDefaults(id);

/** Whether a skin has a colour of its own. Enemies with other skins get a tint that depends on their blood. */
export const hasOwnColor = (id: number): boolean => id >= 100;

/** The skin of hulks up to stage 25, with black splashes. Later hulks look the same, but have orange splashes. The knife
 *  boss could have this skin, too, but has another one in the present tables. */
export const HULK_SKIN = 1001;

/** Tints of enemies without a colour of their own, from little blood to much. The stage's row has the limits. */
export const tintColors: readonly Color[] = [
  { r: 255, g: 255, b: 0 },
  { r: 0, g: 255, b: 0 },
  { r: 0, g: 190, b: 255 },
  { r: 190, g: 0, b: 255 },
  { r: 255, g: 0, b: 180 },
  { r: 255, g: 0, b: 0 },
];

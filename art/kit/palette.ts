/** Colours that many drawings use, and functions that mix and change colours. */

/** The colour of most outlines. */
export const ink = '#2b1b3f';
/** The colour of most shadows that things cast; these are partly transparent. */
export const shadowColor = '#1a0f33';

export const palette = {
  cream: '#fff6e4',
  paper: '#ffeccb',
  sand: '#f0cf9b',
  bark: '#8a5a44',
  orange: '#ff8b3d',
  coral: '#ff5f5d',
  pink: '#ff86b3',
  gold: '#ffc83a',
  lemon: '#ffe668',
  leaf: '#5ecb5a',
  teal: '#23bfae',
  sky: '#45b8ff',
  violet: '#8d63f0',
  night: '#43306b',
  steel: '#dfe8f7',
  slate: '#8fa6d6',
  danger: '#f2304a',
} as const;

/** Red, green, blue from 0 to 255. */
export type Rgb = readonly [number, number, number];

const channels = (color: string): number[] => [1, 3, 5].map((i) => Number.parseInt(color.slice(i, i + 2), 16));
const toHex = (rgb: readonly number[]) => `#${rgb.map((v) => Math.round(v).toString(16).padStart(2, '0')).join('')}`;

/** Mixes two colours: t = 0 gives `a`, t = 1 gives `b`. */
export const mix = (a: string, b: string, t: number): string =>
  toHex(channels(a).map((v, i) => v * (1 - t) + channels(b)[i]! * t));
/** Multiplies a colour with a tint, as the game does. */
export const multiply = (color: string, rgb: Rgb): string => toHex(channels(color).map((v, i) => (v * rgb[i]!) / 255));
/** The colour in shadow. It is darkened with violet, since grey would make it look dull. */
export const darker = (color: string, t = 0.5): string => mix(color, multiply(color, [0x7c, 0x52, 0xc8]), t);
export const lighter = (color: string, t = 0.45): string => mix(color, '#fff8e0', t);

/** Images of the spider boss, seen from above with its head down, in three colours. Its thighs and shins point to the
 *  right. Back and head together fill a circle of radius 100. */
import { paperScrap } from '../battle/effects';
import { type Art, filled, mirrorPair, outlined, place, repeatAround, stroke } from '../kit/draw';
import { type Frames, frame, framesPerSkin } from '../kit/frames';
import { litFromPoint } from '../kit/light';
import { curve, ellipse, star, symmetricCurve } from '../kit/outline';
import { darker, ink, lighter, mix, palette } from '../kit/palette';
import { deathLightFrames } from './ending';

export const density = 1.5;
export const quality = 72;
export const trims = true;

/**
 * Only two colours are chosen by hand. The body and the brow take `color` itself, while the
 * thighs, shins and head take a dark mixture made from it.
 */
interface Skin {
  color: string;
  /** Colour of the stripes on the spider's back. */
  stripe: string;
}
const skins: Readonly<Record<string, Skin>> = {
  1: { color: '#ee3f2e', stripe: '#9c1d42' },
  2: { color: '#3f9dfd', stripe: '#2748bf' },
  3: { color: '#f2d21c', stripe: '#c9741f' },
};

/** Dark stripes that reach from the edge of the back towards its middle. */
const stripes = (color: string): Art => {
  // The stripe starts at x = 104, outside the body's outline, and narrows to a point at x = 44, so
  // that no gap shows at the edge of the back.
  const stripe = filled(curve('104,-12 74,-14 44,-2! 76,5 104,18'), color);
  return mirrorPair([-58, -27, 4].map((turn) => place(0, -14, stripe, { turn })).join(''));
};
/** Width, height and drawing of the parts that have the skin's colour. */
function coloredParts({ color, stripe }: Skin): Record<string, readonly [number, number, Art]> {
  const dark = mix(darker(color, 0.8), '#35195a', 0.45);
  // Thigh, shin and head spread this first and their own values after it, so that the later ones
  // win: the head raises `lightRadius` from 60 to 90.
  const limb = {
    base: mix(dark, color, 0.12),
    shade: darker(dark, 0.7),
    light: mix(dark, '#ffffff', 0.28),
    lineWidth: 7,
    darkEdge: 1.5,
    lightRadius: 60,
  };
  // The band runs from y = -20 to 20, further than the limbs' greatest half height of 14, so it
  // reaches both edges. With x = 26 and width 13 it covers 19.5 to 32.5 of the thigh.
  const band = (x: number, width: number) => stroke(`M${x} -20V20`, color, width);

  // Width and height must leave room for the line around a drawing. The body reaches y = -95.5,
  // and half of its line of 9 adds 4.5, which makes 100: just inside the 101 that a frame of 202
  // has on either side of its middle.
  return {
    thigh: [
      116,
      44,
      litFromPoint(curve('-38,0 -32,-10 -8,-10 24,-14 39,-9 43,0 39,9 24,14 -8,10 -32,10'), {
        ...limb,
        inside: band(26, 13),
      }),
    ],
    shin: [
      108,
      40,
      litFromPoint(curve('-40,0 -34,-9 -10,-10 16,-7 43,6! 14,8 -10,10 -34,9'), {
        ...limb,
        lightAt: [-24, 0],
        inside: band(-4, 10),
      }),
    ],
    body: [
      202,
      202,
      litFromPoint(symmetricCurve('0,-95.5 -52,-80 -90,-30 -82,30 -44,62 0,66'), {
        base: color,
        shade: darker(color, 0.6),
        light: lighter(color, 0.5),
        lineWidth: 9,
        darkEdge: 9,
        lightAt: [0, -16],
        lightRadius: 98,
        inside: stripes(stripe),
      }),
    ],
    head: [
      150,
      110,
      litFromPoint(symmetricCurve('0,-40 -40,-38 -66,-8 -56,24 -28,39 0,40'), {
        ...limb,
        lineWidth: 8,
        darkEdge: 4,
        lightRadius: 90,
      }),
    ],
    brow: [
      76,
      40,
      litFromPoint(curve('-30,9 -27,-2 0,-9 29,-14 32,-4 2,5'), {
        base: color,
        lineWidth: 5,
        darkEdge: 2,
      }),
    ],
  };
}

/**
 * These parts don't depend on the skin, so one drawing serves the three colours. Within a drawing,
 * later shapes cover earlier ones: the white of the eye has to come before the pupil, and the
 * pupil before its highlights.
 */
const shared: Frames = {
  scrap: frame(44, 44, paperScrap([0, 0], { size: 32, turn: 0 })),
  crown: frame(
    80,
    80,
    litFromPoint(star(5, 28, 18), {
      base: palette.gold,
      shade: '#d98a1f',
      lineWidth: 6,
      darkEdge: 1.5,
      lightRadius: 30,
    }) +
      repeatAround(5, outlined(ellipse(0, -27, 5), palette.pink, 4)) +
      outlined(ellipse(0, 0, 10.5), '#c93a6b', 4) +
      filled(ellipse(0, -2, 5, 4), '#f0699a'),
  ),
  eye: frame(
    60,
    64,
    outlined(ellipse(0, 0, 24, 26), '#fffdf2', 7) +
      filled(ellipse(-2, 5, 14, 16), ink) +
      filled(ellipse(-7, -2, 5.4, 6), '#ffffff') +
      filled(ellipse(3, 12, 3, 3.4), '#ffffff', 'opacity=".8"'),
  ),
  smallEye: frame(
    30,
    32,
    outlined(ellipse(0, 0, 10, 11), '#fffdf2', 5.5) +
      filled(ellipse(0, 2, 5, 6), ink) +
      filled(ellipse(-2, 0, 2, 2.2), '#ffffff'),
  ),
  jaw: frame(
    44,
    72,
    litFromPoint(curve('-11,-12 9,-14 15,4 6,22 -7,30! -5,14 -12,4'), {
      base: palette.cream,
      shade: '#d9c3e6',
      light: '#ffffff',
      lineWidth: 6,
      darkEdge: 2,
      lightRadius: 30,
    }),
  ),
};

/**
 * Entries that are spread later replace earlier ones of the same name, so the names in the three
 * groups have to differ.
 */
export const frames = (): Frames => ({
  ...shared,
  ...deathLightFrames(),
  ...framesPerSkin(skins, coloredParts),
});

/** Images of the spider boss, seen from above with its head down, in three colours. Its thighs and shins are drawn from
 *  the joint to the right. The body fills a circle of radius 100. */
import { type Art, filled, mirrorPair, outlined, repeatAround, stroke } from '../kit/draw';
import { type Frames, frame, framesPerSkin } from '../kit/frames';
import { litFromPoint } from '../kit/light';
import { curve, ellipse, star, symmetricCurve } from '../kit/outline';
import { darker, ink, lighter, mix, palette } from '../kit/palette';
import { deathLightFrames } from './ending';

export const density = 1.5;
export const quality = 72;
export const trims = true;

/** The spider's colour in each skin. */
const colors: Readonly<Record<string, string>> = { 1: '#ee3f2e', 2: '#3f9dfd', 3: '#f2d21c' };

/** Width, height and drawing of the parts that have the skin's colour. */
function coloredParts(color: string): Record<string, readonly [number, number, Art]> {
  const dark = mix(darker(color, 0.8), '#35195a', 0.45);
  const limb = {
    base: dark,
    shade: darker(dark, 0.7),
    light: mix(dark, '#ffffff', 0.28),
    lineWidth: 7,
    darkEdge: 1.5,
    lightRadius: 60,
  };
  const band = (x: number, width: number) => stroke(`M${x} -20V20`, color, width);
  const spot = (x: number, y: number, rx: number, ry = rx) => filled(ellipse(x, y, rx, ry), dark, 'opacity=".38"');

  return {
    // The joint of a leg's part lies in the middle of the image.
    thigh: [
      116,
      44,
      litFromPoint(curve('-12,0 -6,-15 22,-15 44,-13 53,0 44,13 22,15 -6,15'), {
        ...limb,
        lightAt: [22, 0],
        inside: band(26, 10),
      }),
    ],
    shin: [
      108,
      40,
      litFromPoint(curve('-13,0 -5,-13.5 16,-12.5 31,-7 47,0! 31,7 16,12.5 -5,13.5'), {
        ...limb,
        lightAt: [12, 0],
        inside: band(17, 9),
      }),
    ],
    body: [
      202,
      202,
      litFromPoint(ellipse(0, 0, 95.5), {
        base: color,
        shade: darker(color, 0.6),
        light: lighter(color, 0.5),
        lineWidth: 9,
        darkEdge: 9,
        lightRadius: 98,
        inside:
          mirrorPair(spot(34, -74, 12, 9) + spot(66, -46, 15, 13) + spot(80, -6, 9, 11) + spot(60, -78, 6)) +
          filled(symmetricCurve('0,-100 -20,-88 -13,-66 0,-52'), dark, 'opacity=".5"'),
      }),
    ],
    brow: [76, 40, litFromPoint(curve('-30,9 -27,-2 0,-9 29,-14 32,-4 2,5'), { ...limb, lineWidth: 5, darkEdge: 2 })],
  };
}

const shared: Frames = {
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

export const frames = (): Frames => ({
  ...shared,
  ...deathLightFrames(),
  ...framesPerSkin(colors, coloredParts),
});

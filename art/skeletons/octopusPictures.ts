/** Images of the octopus boss in three colours: the head with a captain's cap, the sleeves beside it, its arms, and the
 *  splash of water in which each long arm stands. */
import {
  type Art,
  clipped,
  filled,
  gradientDisc,
  gradientFilled,
  mirrorPair,
  outlined,
  place,
  repeat,
  stroke,
} from '../kit/draw';
import { type Frames, frame, framesPerSkin } from '../kit/frames';
import { litFromCorner, litFromPoint } from '../kit/light';
import { box, curve, ellipse, type Point, pointInDirection, star, symmetricCurve } from '../kit/outline';
import { darker, ink, lighter, mix, palette } from '../kit/palette';
import { armImages, sharedArmImages } from './octopusArmPictures';

export const density = 1.5;
export const trims = true;

interface SkinColors {
  head: string;
  /** The colour of the arms and sleeves. */
  arms: string;
}
const colors: Readonly<Record<string, SkinColors>> = {
  1: { head: '#f2669f', arms: '#9a4fd8' },
  2: { head: '#f5b02e', arms: '#ee6a2c' },
  3: { head: '#ff7a55', arms: '#cf3545' },
};

const HOLE_RADIUS = 60;
const water = '#3f6fc4';
const foam = '#e4f7ff';
const bubbles = (fill: string, extraRadius: number) =>
  repeat(14, (i) => {
    const [x, y] = pointInDirection(62, (360 / 14) * i);
    return filled(ellipse(x, y, 15 + 3 * (i % 3) + extraRadius), fill);
  });
/** The splash where an arm comes out of the ground: foam around a hole full of water, and water in front of the arm. */
const splash: Frames = {
  hole: frame(
    180,
    180,
    bubbles(ink, 5) +
      bubbles(foam, 0) +
      filled(ellipse(0, 0, HOLE_RADIUS), water) +
      filled(ellipse(0, -6, 50, 46), darker(water)),
  ),
  surf: frame(
    140,
    140,
    filled(`M-${HOLE_RADIUS} 0Q0 14 ${HOLE_RADIUS} 0A${HOLE_RADIUS} ${HOLE_RADIUS} 0 0 1 -${HOLE_RADIUS} 0Z`, water) +
      repeat(5, (i) => filled(ellipse(24 * (i - 2), 6 - 2 * (i - 2) ** 2, 15 - 1.5 * Math.abs(i - 2)), foam)) +
      stroke('M-26 40Q0 50 26 40', foam, 4, 'opacity=".6"'),
  ),
};

/** A soft fold of a sleeve. It ends at this point of the lower edge, and fades towards the head. */
function fold([x, y]: Point, color: string): Art {
  const upperEnd = `${x - 70} ${y - 170}`;
  const middleLine = `M${x + 6} ${y - 4}Q${x - 8} ${y - 90} ${upperEnd}`;
  const fading = (path: string, fill: string, opacity: number) =>
    gradientFilled(path, [
      [0.1, fill, 0],
      [0.7, fill, opacity],
      [1, fill, 0],
    ]);
  return (
    fading(`${middleLine}Q${x - 40} ${y - 80} ${x - 22} ${y - 16}Z`, darker(color, 0.7), 0.6) +
    fading(`${middleLine}Q${x + 8} ${y - 90} ${x + 20} ${y + 2}Z`, lighter(color, 0.5), 0.5)
  );
}

/** Spots of the right sleeve: x, y and radius. */
const sleeveSpots = [
  [20, -110, 12],
  [22, -48, 8],
  [48, -22, 12],
  [60, -130, 8],
  [66, -62, 7],
  [104, -78, 13],
  [112, -22, 9],
  [134, 12, 7],
  [150, -130, 12],
  [150, -60, 8],
  [172, 28, 12],
  [190, -30, 14],
  [205, 50, 7],
  [210, -110, 9],
] as const;

/** Slope of the lower edge of the deadly area beside the head, which is turned by 30°. */
const SLEEVE_SLOPE = 0.577;
/** The right sleeve, the wide part beside the head, at half size. Its lower edge waves along that of the deadly area. */
function sleeve(color: string): Art {
  const lowerEdge = Array.from({ length: 9 }, (_, i): Point => {
    const x = 24.5 * i;
    const wave = i % 2 ? 4 : -4;
    return [x - 0.5 * wave, SLEEVE_SLOPE * x - 4 + wave];
  });
  const outline = curve([[-30, -240, 1], [-30, -20, 1], ...lowerEdge, [226, 80], [262, 14, 1], [262, -240, 1]]);

  const shade = darker(color, 0.7);
  const spots = sleeveSpots.map(([x, y, radius]) =>
    place(x, y, filled(ellipse(0, 0, 0.8 * radius, radius), shade, 'opacity=".6"'), { turn: -35 }),
  );
  const art = litFromPoint(outline, {
    base: darker(color, 0.2),
    shade,
    light: lighter(color, 0.15),
    lineWidth: 7,
    darkEdge: 7,
    lightAt: [110, -30],
    lightRadius: 190,
    inside: fold(lowerEdge[4]!, color) + fold(lowerEdge[6]!, color) + spots.join(''),
  });
  // The inner side has no outline, so that both sleeves meet without a visible edge.
  return place(-129, 50, clipped(box(-1, -230, 300, 400), art));
}

function coloredParts({ head: color, arms }: SkinColors): Record<string, readonly [number, number, Art]> {
  const dark = darker(color, 0.62);
  const deep = mix(darker(color, 0.85), '#35195a', 0.3);
  const light = lighter(color, 0.5);
  const freckle = (x: number, y: number, r: number) => filled(ellipse(x, y, r, r * 0.85), deep, 'opacity=".35"');

  return {
    head: [
      204,
      204,
      litFromPoint(symmetricCurve('0,-96 -56,-84 -93,-40 -95,18 -72,70 -34,92 0,96'), {
        base: color,
        shade: dark,
        light,
        lineWidth: 8,
        darkEdge: 9,
        lightAt: [0, -16],
        lightRadius: 104,
        inside:
          mirrorPair(freckle(70, -42, 9) + freckle(82, -14, 6) + freckle(56, -66, 6) + freckle(40, -76, 4)) +
          mirrorPair(filled(ellipse(64, 42, 15, 10), '#ff4f7d', 'opacity=".35"')),
      }),
    ],
    lid: [60, 40, outlined(curve('-27,12! -25,-8 0,-16 25,-8 27,12! 0,5'), mix(color, dark, 0.35), 5)],
    sleeve: [274, 360, sleeve(arms)],
    ...armImages(arms),
  };
}

/** An open mouth with two teeth and a tongue. */
function mouth(): Art {
  const shape = curve('-20,-12! 0,-9 20,-12! 17,8 0,18 -17,8');
  const inside =
    filled(shape, '#5a1440') +
    filled(ellipse(0, 17, 12, 9), '#ff6f8f') +
    mirrorPair(filled(box(0.8, -14, 8, 11, 2.5), palette.cream));
  return clipped(shape, inside) + stroke(shape, ink, 6);
}

const shared: Frames = {
  ...splash,
  ...sharedArmImages,
  nothing: frame(8, 8, ''),
  eye: frame(
    58,
    58,
    outlined(ellipse(0, 0, 22, 23), '#fffdf2', 5.5) +
      filled(ellipse(0, 6, 11, 13), ink) +
      filled(ellipse(-5, 1, 4, 4.6), '#ffffff'),
  ),
  dizzy: frame(
    58,
    58,
    outlined(ellipse(0, 0, 22, 23), '#fffdf2', 5.5) +
      stroke('M0 0Q6 -6 8 2Q8 11 -2 10Q-13 7 -11 -5Q-6 -16 6 -13Q15 -9 16 1', ink, 4.5),
  ),
  mouth: frame(56, 56, mouth()),
  cap: frame(
    150,
    84,
    litFromCorner(curve('-52,8! -66,-16 -38,-32 0,-35 38,-32 66,-16 52,8! 0,0'), {
      base: '#3f4b9a',
      lineWidth: 6,
      shadowWidth: 9,
      lightEdge: 4,
    }) +
      litFromCorner(curve('-53,9! 0,-2 53,9! 48,27! 0,17 -48,27!'), {
        base: palette.gold,
        lineWidth: 5,
        shadowWidth: 5,
        lightEdge: 3,
      }) +
      outlined(ellipse(0, -15, 12), palette.gold, 4.5) +
      stroke('M0 -22V-9M-6 -13Q0 -6 6 -13', ink, 3.2),
  ),
  light: frame(
    120,
    120,
    gradientDisc(56, [
      [0, '#ffffff', 1],
      [0.3, '#ffe3f4', 0.95],
      [0.55, '#ff8fd0', 0.5],
      [1, '#ff7fd0', 0],
    ]) + filled(star(8, 30, 11), '#ffffff'),
  ),
};

export const frames = (): Frames => ({
  ...shared,
  ...framesPerSkin(colors, coloredParts),
});

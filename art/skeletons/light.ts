/** Images for effects, such as light, smoke and flames. They are mostly white, so that figures can tint them. */
import {
  type Art,
  clipped,
  filled,
  gradientDisc,
  gradientFilled,
  outlined,
  place,
  repeat,
  repeatAround,
  seededRandom,
  stroke,
} from '../kit/draw';
import { animationFrames, croppedFrame, type Frames, frame } from '../kit/frames';
import { box, curve, ellipse, type Point, pointInDirection, star, symmetricCurve, toTwoDecimals } from '../kit/outline';
import { ink, mix } from '../kit/palette';

export const density = 1;
/** Images that load early, for a new player's first stage: the light at the stage's exit. */
export const second = /^(ball|slab|spark)$/;

const white = '#ffffff';
const black = '#000000';
const shadow = '#cfa0bc';

/** A soft ring of light. It begins at `inner` and is brightest at `edge`, both as shares of the radius. */
const ring = (radius: number, edge: number, inner: number) =>
  gradientDisc(radius, [
    [inner, white, 0],
    [edge, white, 1],
    [1, white, 0],
  ]);
/** A zigzag of lightning from left to right. */
function lightning(seed: number): Art {
  const chance = seededRandom(seed * 53 + 7);
  const path = Array.from({ length: 8 }, (_, i) => {
    const offset = i === 0 || i === 7 ? 0 : (chance() - 0.5) * 46;
    return `${i ? 'L' : 'M'}${toTwoDecimals(-76 + i * 21.7)} ${toTwoDecimals(offset)}`;
  }).join('');
  return stroke(path, white, 15, 'opacity=".35"') + stroke(path, white, 7);
}
/** A flame that stands on the lower edge of its image. Loops: t = 1 looks like t = 0. */
function flame(t: number): Art {
  /** `up` is 0 at the foot of the flame, and 1 at its tip. */
  const lean = (up: number) => Math.sin(2 * Math.PI * (t - up * 0.8)) * 13 * up;
  const footY = 50;
  const tongue = (width: number, height: number, opacity: number) => {
    const x = (side: number, up: number) => toTwoDecimals(side * width * (1 - up) ** 0.7 * (1 + 0.5 * up) + lean(up));
    const y = (up: number) => toTwoDecimals(footY - up * height);
    const point = (side: number, up: number) => `${x(side, up)},${y(up)}`;
    const left = [point(-1, 0), point(-1, 0.35), point(-0.7, 0.7)];
    const tip = `${lean(1)},${y(1)}!`;
    const right = [point(0.7, 0.7), point(1, 0.35), point(1, 0)];
    const foot = `0,${footY + 10}`;
    return filled(curve([...left, tip, ...right, foot].join(' ')), white, `opacity="${opacity}"`);
  };

  return tongue(33, 108, 0.5) + tongue(24, 82, 0.75) + tongue(14, 54, 1);
}
const puff = (): Art => {
  const blobs: readonly Point[] = [
    [-24, 8],
    [20, 14],
    [24, -12],
    [-12, -22],
    [0, 0],
  ];
  const cloud = (scale: number, dy: number, fill: string) =>
    repeat(blobs.length, (i) => filled(ellipse(blobs[i]![0] * scale, blobs[i]![1] * scale + dy, 25 * scale), fill));

  return cloud(1, 0, '#d9c9e6') + cloud(0.86, -5, white);
};
const chunk = (i: number): Art => {
  const corners = [
    '-42,-30! -6,-43! 40,-34! 44,12! 16,40! -30,36! -46,4!',
    '-38,-38! 22,-42! 44,-8! 34,34! -18,42! -44,14!',
    '-30,-40! 30,-36! 43,8! 8,43! -40,28! -44,-12!',
  ][i]!;
  const path = curve(corners, 0);
  return outlined(path, shadow, 7) + place(-2, -5, filled(path, white), { scale: 0.78 });
};

const LIGHT_LAYERS = 100;
/** Light on black, which may only be added to what lies behind. `layer` draws the light's shape in one colour: first in
 *  full size (1) and dark, then smaller and brighter. Each layer covers the last one, since transparent layers would add
 *  up to visible steps. */
const lightOnBlack = (width: number, height: number, layer: (size: number, color: string) => Art): Art =>
  filled(box(-width / 2, -height / 2, width, height), black) +
  repeat(LIGHT_LAYERS, (i) => {
    const brightness = 0.74 * ((i + 1) / LIGHT_LAYERS) ** 0.8;
    return layer(1 - i / LIGHT_LAYERS, mix(black, white, brightness));
  });

/** A slice of a disc, which shows which way the electric boss's beam will turn. Its edge is sharp where the beam starts.
 *  The disc's centre lies on the image's upper edge, `margin` units from its right edge. */
export const FAN = { reach: 800, width: 643, degrees: 50, margin: 30 } as const;
const fan = (): Art => {
  const { reach, width, degrees, margin } = FAN;
  const slice = (size: number, color: string) => {
    const [x, y] = pointInDirection(reach * 1.1, -degrees * size);
    const light = gradientDisc(reach, [
      [0.18, black],
      [0.27, color],
      [0.7, color],
      [1, black],
    ]);
    const path = `M0 0V${reach * 1.1}L${toTwoDecimals(x)} ${toTwoDecimals(y)}Z`;
    return place(width / 2 - margin, -reach / 2, clipped(path, light));
  };

  return lightOnBlack(width, reach, slice);
};

export const frames = (): Frames => ({
  glow: frame(
    160,
    160,
    gradientDisc(80, [
      [0, white, 1],
      [0.35, white, 0.55],
      [1, white, 0],
    ]),
  ),
  ball: frame(
    100,
    100,
    gradientDisc(50, [
      [0.45, white, 1],
      [1, white, 0],
    ]),
  ),
  ring: frame(240, 240, ring(119, 0.9, 0.72)),
  line: frame(240, 240, stroke(ellipse(0, 0, 114), white, 9)),
  star: frame(120, 120, filled(star(4, 59, 9, 0.2), white) + filled(star(4, 30, 8), white, 'transform="rotate(45)"')),
  burst: frame(200, 200, filled(star(11, 99, 52), white)),
  spark: frame(40, 40, filled(star(4, 19, 6, 0.3), white)),
  dot: frame(24, 24, filled(ellipse(0, 0, 11), white)),
  streak: frame(
    170,
    24,
    gradientFilled(
      curve('-84,0 -70,-7 -40,-9 84,0! -40,9 -70,7', 0.4),
      [
        [0, white, 1],
        [1, white, 0.1],
      ],
      true,
    ),
  ),
  fan: croppedFrame(FAN.width, FAN.reach, fan(), { detail: 0.5 }),
  // A ray of light that gets wider towards the top.
  ray: frame(
    110,
    220,
    gradientFilled('M-11 110L-54 -110H54L11 110Z', [
      [0, white, 0],
      [1, white, 0.9],
    ]),
  ),
  pillar: frame(
    120,
    120,
    gradientFilled(
      box(-60, -60, 120, 120),
      [
        [0, white, 0],
        [0.5, white, 1],
        [1, white, 0],
      ],
      true,
    ),
  ),
  slash: frame(
    220,
    90,
    filled(curve('-108,36! -60,-16 0,-38 60,-16 108,36! 56,4 0,-10 -56,4'), white, 'opacity=".55"') +
      filled(curve('-100,32! -56,-12 0,-32 56,-12 100,32! 52,-2 0,-18 -52,-2'), white),
  ),
  puff: frame(104, 104, puff()),
  ...animationFrames('flame', 4, 92, 124, flame, true),
  ...animationFrames('bolt', 3, 170, 76, (_t, i) => lightning(i)),
  shard: frame(
    48,
    110,
    outlined(curve('0,-52! 17,-14! 13,48! -13,48! -17,-14!', 0), white, 5) +
      filled(curve('2,-46! 15,-14! 11,45! 2,45!', 0), shadow, 'opacity=".7"'),
  ),
  ...animationFrames('chunk', 3, 100, 100, (_t, i) => chunk(i)),
  feather: frame(
    54,
    150,
    outlined(curve('0,-70! 21,-30 20,26 4,72! -4,72! -16,20 -15,-34'), white, 5) +
      stroke('M1 68Q5 0 0 -56', shadow, 4) +
      repeat(4, (i) => stroke(`M3 ${-30 + i * 24}L15 ${-44 + i * 24}`, shadow, 3)),
  ),
  saw: frame(
    180,
    180,
    repeatAround(12, filled(curve('-16,-62! 20,-88! 16,-58!', 0), white)) +
      filled(`${ellipse(0, 0, 66)}${ellipse(0, 0, 30)}`, white, 'fill-rule="evenodd"'),
  ),
  coil: frame(
    160,
    160,
    stroke(
      Array.from({ length: 40 }, (_, i) => {
        const [x, y] = pointInDirection(12 + i * 1.6, i * 20);
        return `${i ? 'L' : 'M'}${toTwoDecimals(x)} ${toTwoDecimals(y)}`;
      }).join(''),
      white,
      11,
    ),
  ),
  drop: frame(40, 60, filled(symmetricCurve('0,-28! -11,2 -14,14 0,28'), white)),
  // The light around the stone at a stage's exit.
  slab: frame(
    460,
    350,
    lightOnBlack(460, 350, (size, color) => stroke(box(-195, -130, 390, 260, 58), color, 60 * size)),
  ),
  // Parts of a frame around the screen: a round corner, a straight edge, and light that fades from left to right.
  corner: croppedFrame(64, 64, stroke('M-26 32V20A46 46 0 0 1 20 -26H32', white, 9)),
  edge: frame(64, 64, filled(box(-32, -4.5, 64, 9), white)),
  fade: frame(
    64,
    64,
    gradientFilled(
      box(-32, -32, 64, 64),
      [
        [0, white, 1],
        [0.4, white, 0.4],
        [1, white, 0],
      ],
      true,
    ),
  ),
  lock: frame(
    64,
    56,
    outlined(box(-27, -22, 54, 45, 12), white, 6) +
      filled(box(-24, 8, 48, 12, 8), shadow, 'opacity=".8"') +
      filled(`${ellipse(0, -3, 6.5)}M-3.5 0H3.5L5 12H-5Z`, ink),
  ),
  shackle: croppedFrame(
    52,
    48,
    stroke('M-15 22V0A15 15 0 0 1 15 0V22', ink, 18) + stroke('M-15 22V0A15 15 0 0 1 15 0V22', white, 7),
  ),
  chevron: frame(54, 44, outlined('M-22 16V4L0 -16L22 4V16L0 -3Z', white, 5)),
  // Two slanted stripes of light that run across a button.
  glare: frame(
    90,
    130,
    filled('M-8 -65H26L-2 65H-36Z', white, 'opacity=".6"') + filled('M32 -65H42L14 65H4Z', white, 'opacity=".45"'),
  ),
});

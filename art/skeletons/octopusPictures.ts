/** Images of the octopus boss in three colours: the head with a captain's cap, the sleeves beside it, and the links of
 *  which its arms are made. */
import { type Art, clipped, filled, gradientFilled, mirrorPair, outlined, place, repeat, stroke } from '../kit/draw';
import { type Frames, frame, framesPerSkin } from '../kit/frames';
import { litFromCorner, litFromPoint } from '../kit/light';
import { box, curve, ellipse, pointInDirection, symmetricCurve, toTwoDecimals } from '../kit/outline';
import { darker, ink, lighter, mix, palette } from '../kit/palette';

export const density = 1.5;

/** The octopus's colour in each skin. */
const colors: Readonly<Record<string, string>> = { 1: '#f2669f', 2: '#f5b02e', 3: '#ff7a55' };

/** The first link of an arm. Each further link is `nextScale` times as large as the link before. */
export const LINK = { length: 76, halfWidth: 41, nextScale: 0.9 };

/** Outline of a link, upwards from its joint at (0, 0). It is longer at both ends, so that neighbours overlap. */
function linkOutline(extraWidth: number): string {
  const { length, halfWidth, nextScale } = LINK;
  const halfWidthAt = (y: number) => halfWidth * (1 + ((nextScale - 1) * y) / length);
  const [bottom, top] = [-12, length + 12];
  const [bottomX, topX] = [
    toTwoDecimals(halfWidthAt(bottom) + extraWidth),
    toTwoDecimals(halfWidthAt(top) + extraWidth),
  ];

  const leftSide = `M${-bottomX} ${-bottom}L${-topX} ${-top}`;
  const topEdge = `Q0 ${-top - 12} ${topX} ${-top}`;
  const bottomEdge = `Q0 ${-bottom + 12} ${-bottomX} ${-bottom}`;
  return `${leftSide}${topEdge}L${bottomX} ${-bottom}${bottomEdge}Z`;
}

/** The round end of an arm at its root. */
const ROOT_OUTLINE = ellipse(0, 0, 44);

const HOLE_RADIUS = 60;
const water = '#3f6fc4';
const foam = '#e4f7ff';
const bubbles = (fill: string, extraRadius: number) =>
  repeat(8, (i) => {
    const [x, y] = pointInDirection(48 + 4 * (i % 3), 45 * i);
    return filled(ellipse(x, y, 27 + extraRadius), fill);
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
    filled(`M-48 0A48 20 0 0 0 48 0H${HOLE_RADIUS}A${HOLE_RADIUS} ${HOLE_RADIUS} 0 0 1 -${HOLE_RADIUS} 0Z`, water) +
      stroke('M-48 -2A48 22 0 0 0 48 -2', foam, 8) +
      stroke('M-26 40Q0 50 26 40', foam, 4, 'opacity=".6"'),
  ),
};

/** Moves a link's drawing down, so that the middle of the link, not its joint, is the middle of the image. */
const centredLink = (art: Art): Art => place(0, LINK.length / 2, art);

/** The right sleeve, the wide part beside the head, at half size. Its lower edge is also that of the deadly area. */
const SLEEVE_OUTLINE = curve(
  '-30,-240! -30,-20! 26,10! 70,36! 116,62! 162,89! 196,110! 212,106 226,80 262,14! 262,-240!',
  0.3,
);

function coloredParts(color: string): Record<string, readonly [number, number, Art]> {
  const dark = darker(color, 0.62);
  const deep = mix(darker(color, 0.85), '#35195a', 0.3);
  const light = lighter(color, 0.5);
  const freckle = (x: number, y: number, r: number) => filled(ellipse(x, y, r, r * 0.85), deep, 'opacity=".35"');
  const shadedTube = (path: string): Art =>
    gradientFilled(
      path,
      [
        [0, dark, 1],
        [0.26, color, 1],
        [0.5, light, 1],
        [0.74, color, 1],
        [1, dark, 1],
      ],
      true,
    );
  const sucker = (x: number, size: number) =>
    place(
      x,
      -LINK.length / 2,
      outlined(ellipse(0, 0, 13, 11), palette.cream, 4, dark) + filled(ellipse(0, 1, 5.5, 4.5), dark),
      {
        scale: size,
      },
    );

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
    sleeve: [
      274,
      360,
      // The inner side has no outline, so that both sleeves meet without a visible edge.
      place(
        -129,
        50,
        clipped(
          box(-1, -240, 300, 400),
          litFromPoint(SLEEVE_OUTLINE, {
            base: mix(color, dark, 0.25),
            shade: dark,
            light: mix(color, light, 0.35),
            lineWidth: 5,
            darkEdge: 7,
            lightAt: [120, -40],
            lightRadius: 200,
            inside:
              stroke('M-4 -26L208 92Q232 84 238 40', deep, 3.5, 'opacity=".55" stroke-dasharray="9 8"') +
              repeat(5, (i) => freckle(50 + i * 42, -40 + (i % 2) * 46 + i * 9, 9 + (i % 3) * 3)),
          }),
        ),
      ),
    ],
    link: [
      100,
      130,
      centredLink(
        clipped(
          linkOutline(0),
          shadedTube(linkOutline(0)) + stroke('M-36 -20Q0 -34 36 -20', deep, 4, 'opacity=".28"'),
        ) +
          filled(ellipse(-10, -46, 8, 6), deep, 'opacity=".3"') +
          filled(ellipse(13, -66, 5, 4), deep, 'opacity=".3"'),
      ),
    ],
    root: [92, 92, shadedTube(ROOT_OUTLINE)],
    pad: [
      100,
      130,
      centredLink(
        gradientFilled(
          linkOutline(0),
          [
            [0, dark, 1],
            [0.2, mix(color, '#fff2dd', 0.55), 1],
            [0.8, mix(color, '#fff2dd', 0.55), 1],
            [1, dark, 1],
          ],
          true,
        ) +
          sucker(-17, 1) +
          sucker(17, 1),
      ),
    ],
    tip: [
      70,
      70,
      litFromPoint(curve('-18,18 -20,0 -9,-21 9,-21 20,0 18,18'), {
        base: color,
        shade: dark,
        light,
        lineWidth: 5,
        darkEdge: 3,
        lightRadius: 30,
      }),
    ],
    petal: [
      44,
      60,
      litFromCorner(curve('0,22! -13,2 -9,-20 0,-25! 9,-20 13,2'), {
        base: color,
        lineWidth: 4,
        shadowWidth: 4,
        lightEdge: 2,
      }),
    ],
  };
}

const shared: Frames = {
  ...splash,
  rootInk: frame(104, 104, outlined(ROOT_OUTLINE, ink, 12)),
  linkInk: frame(110, 140, centredLink(filled(linkOutline(6), ink))),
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
  mouth: frame(56, 56, outlined(ellipse(0, 0, 20, 19), '#7a1f4f', 7) + filled(ellipse(0, 4, 11, 9), '#3a0f33')),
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
  glow: frame(
    90,
    90,
    `${filled(ellipse(0, 0, 34), '#ff7fd0', 'opacity=".4"')}${filled(ellipse(0, 0, 24), '#ffd9f0', 'opacity=".8"')}${filled(ellipse(0, 0, 14), '#ffffff')}`,
  ),
};

export const frames = (): Frames => ({
  ...shared,
  ...framesPerSkin(colors, coloredParts),
});

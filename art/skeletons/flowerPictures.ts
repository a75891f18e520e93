/** Images of the flower boss: its blooms and faces in three colours, its vines and leaves. */
import { type Art, clipped, filled, outlined, place, repeat, stroke } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { litFromPoint } from '../kit/light';
import { box, curve, ellipse, symmetricCurve, toTwoDecimals } from '../kit/outline';
import { darker, ink, lighter, mix, palette } from '../kit/palette';

export const density = 1.5;

/** Colours of the flower's three looks. */
export const bloomColors: Readonly<Record<number, { petal: string; face: string }>> = {
  1: { petal: '#f53b31', face: '#ffd04f' },
  2: { petal: '#d948ef', face: '#ffe07a' },
  3: { petal: '#ffa526', face: '#ff8fae' },
};
const green = '#4fae62';
const dark = darker(green, 0.75);

/** The first link of a vine. */
export const STEM = { length: 33.7, nextLength: 0.959, nextWidth: 0.94 };
const HALF_WIDTH = 34;

const UPPER_HALF_WIDTH = toTwoDecimals(HALF_WIDTH * STEM.nextWidth);
const upperEnd =
  `L${-UPPER_HALF_WIDTH} ${-STEM.length}` +
  `A${UPPER_HALF_WIDTH} ${UPPER_HALF_WIDTH} 0 0 1 ${UPPER_HALF_WIDTH} ${-STEM.length}`;
/** A link with its joint at (0, 0). Its upper end is round, so that no gap opens where a vine bends. */
const LINK = `M${-HALF_WIDTH} 2${upperEnd}L${HALF_WIDTH} 2Z`;
/** The first link, whose lower end is round, too. */
const ROOT = `M${-HALF_WIDTH} 0${upperEnd}L${HALF_WIDTH} 0A${HALF_WIDTH} ${HALF_WIDTH} 0 0 1 ${-HALF_WIDTH} 0Z`;

/** A stripe that runs through all links. `from` and `to` are its edges: 0 is a link's middle, 1 its right edge. */
function stripe(from: number, to: number, color: string): Art {
  const edge = (side: number) => [side * HALF_WIDTH, side * UPPER_HALF_WIDTH].map(toTwoDecimals);
  const [[left, upperLeft], [right, upperRight]] = [edge(from), edge(to)];
  const joint = -STEM.length;
  return filled(`M${left} 40V0L${upperLeft} ${joint}V-70H${upperRight}V${joint}L${right} 0V40Z`, color);
}
const [sunny, shady] = [lighter(green, 0.4), darker(green, 0.5)];
/** Moves a link's drawing down, so that the middle of the link, not its joint, is the middle of the image. */
const centredLink = (art: Art): Art => place(0, STEM.length / 2, art);
const stripedLink = (shape: string): Art =>
  centredLink(clipped(shape, filled(shape, green) + stripe(-0.5, -0.2, sunny) + stripe(0.35, 1.1, shady)));

/** The short stalk of a large head. */
function stalk(): Art {
  const shape = box(-19, -57, 38, 114, 19);
  const sameStripes = filled(box(-10, -57, 6, 114), sunny) + filled(box(7, -57, 12, 114), shady);
  return clipped(shape, filled(shape, green) + sameStripes) + stroke(shape, ink, 5);
}

/** Fine veins that fan out from a petal's foot. */
const veins = (color: string): Art =>
  stroke(
    'M0 36Q1 0 0 -34M-2 36Q-4 4 -11 -28M2 36Q4 4 11 -28M-4 36Q-10 12 -20 -12M4 36Q10 12 20 -12',
    color,
    2.4,
    'opacity=".5"',
  );

function coloredParts({
  petal,
  face,
}: {
  petal: string;
  face: string;
}): Record<string, readonly [number, number, Art]> {
  const shade = darker(petal, 0.55);
  const lid = (outline: string) => outlined(curve(outline), mix(face, shade, 0.55), 4.6);
  const shape = symmetricCurve('0,-62 -25,-50 -36,-18 -24,26 0,44');

  return {
    // The petal's foot lies 44 below the middle. A cream rim sets the petal off from the ground.
    petal: [
      84,
      132,
      litFromPoint(shape, {
        base: petal,
        shade,
        light: lighter(petal, 0.5),
        lineWidth: 6,
        darkEdge: 3,
        lightAt: [0, -18],
        lightRadius: 62,
        inside: veins(shade),
      }) + stroke(symmetricCurve('0,-57 -22,-46 -31,-17 -21,24 0,39'), palette.cream, 3, 'opacity=".92"'),
    ],
    face: [
      156,
      156,
      litFromPoint(ellipse(0, 0, 70), {
        base: face,
        shade: darker(face, 0.45),
        light: lighter(face, 0.6),
        lineWidth: 7,
        darkEdge: 6,
        lightRadius: 74,
        inside: repeat(14, (i) => {
          const angle = (i / 14) * 2 * Math.PI;
          return filled(ellipse(62 * Math.cos(angle), 62 * Math.sin(angle), 4), darker(face, 0.6), 'opacity=".5"');
        }),
      }),
    ],
    lid: [56, 34, lid('-24,10! -22,-8 0,-14 22,-8 24,10! 0,4')],
    // The lids of the sly head sink towards the nose, those of the sleepy head hang low.
    lidSly: [56, 40, lid('-24,15! -23,-6 0,-13 22,-10 24,2! 0,6')],
    lidLow: [56, 44, lid('-24,16! -23,-8 0,-14 23,-8 24,16! 0,17')],
  };
}

/** The mouth, wide open, or closed so far that little more than the teeth shows. */
const mouth = (open: boolean): Art => {
  const path = open
    ? curve('-38,-14 0,-24 38,-14 42,6 24,26 0,32 -24,26 -42,6')
    : curve('-40,-8 0,-2 40,-8 34,8 16,16 0,18 -16,16 -34,8');
  const tooth = (x: number, y: number, size: number, down: boolean) =>
    place(x, y, outlined(symmetricCurve('0,-7! -6,-5 -4,4 0,10!'), palette.cream, 3), {
      turn: down ? 0 : 180,
      scale: size,
    });
  const upperTeethY = (x: number) => (open ? -15 + (x / 40) ** 2 * 4 : -1 - (x / 34) ** 2 * 4);
  const lowerTeethY = (x: number) => (open ? 26 - (x / 34) ** 2 * 14 : 13 - (x / 30) ** 2 * 8);

  return (
    outlined(path, '#6d1536', 6) +
    (open ? filled(ellipse(0, 18, 16, 8), '#ff6f8f') : '') +
    repeat(5, (i) => tooth(-26 + 13 * i, upperTeethY(-26 + 13 * i), open ? 1.1 : 0.8, true)) +
    repeat(4, (i) => tooth(-19 + 13 * i, lowerTeethY(-19 + 13 * i), open ? 0.95 : 0.65, false))
  );
};

const eye = (x: number, y: number): Art =>
  outlined(ellipse(0, 0, 18, 19), '#fffdf2', 4.6) +
  filled(ellipse(x, y, 8.5, 10), ink) +
  filled(ellipse(x - 3, y - 4, 3.2, 3.6), '#ffffff');

const blade = (color: string): Art =>
  litFromPoint(curve('-98,0! -60,-30 0,-40 62,-26 100,0! 62,26 0,40 -60,30'), {
    base: color,
    shade: dark,
    light: lighter(color, 0.35),
    lineWidth: 6,
    darkEdge: 4,
    lightRadius: 100,
    inside: stroke(
      'M-90 0H86M-40 0L-18 -22M-40 0L-18 22M0 0L22 -23M0 0L22 23M38 0L56 -16M38 0L56 16',
      dark,
      4,
      'opacity=".6"',
    ),
  });

const shared: Frames = {
  linkInk: frame(90, 116, centredLink(outlined(ROOT, dark, 10))),
  root: frame(76, 106, stripedLink(ROOT)),
  link: frame(76, 106, stripedLink(LINK)),
  stalk: frame(48, 124, stalk()),
  thorn: frame(44, 44, outlined(curve('-12,10! -4,-2 0,-17! 6,-2 12,10!', 0.3), palette.cream, 4.5)),
  blade: frame(208, 92, blade(green)),
  young: frame(208, 92, blade('#86c24c')),
  eye_0: frame(48, 50, eye(5, 4)),
  eye_1: frame(48, 50, eye(0, 2)),
  eye_2: frame(48, 50, eye(-1, 7)),
  grin: frame(100, 56, mouth(false)),
  maw: frame(100, 72, mouth(true)),
  calyx: frame(
    76,
    60,
    litFromPoint(curve('-30,-8! -12,-18 0,-22 12,-18 30,-8! 20,10 26,24! 8,14 0,25! -8,14 -26,24! -20,10'), {
      base: green,
      shade: dark,
      lineWidth: 5,
      darkEdge: 3,
      lightRadius: 36,
    }),
  ),
};

export const frames = (): Frames => ({
  ...shared,
  ...Object.fromEntries(
    Object.entries(bloomColors).flatMap(([look, colors]) =>
      Object.entries(coloredParts(colors)).map(([name, [width, height, art]]) => [
        `${name}_${look}`,
        frame(width, height, art),
      ]),
    ),
  ),
});

/** The four allies: small round figures that help the hero. Each has its own colour, its own face, and ears,
 *  wings or petals behind its head. The fourth ally is the other three merged into one. */
import { type Art, clipped, filled, mirrorPair, place, repeat, stroke } from '../kit/draw';
import { litFromCorner } from '../kit/light';
import { curve, ellipse, symmetricCurve } from '../kit/outline';
import { darker, ink, lighter, palette } from '../kit/palette';

const smallPart = { lineWidth: 3, shadowWidth: 3, lightEdge: 1.8 };
const skin = '#ffe6c4';
const allyColors = { 1: '#2fc6b4', 2: '#8d78ff', 3: '#7ed64a', 4: '#ff9a3d' } as const;
type Kind = keyof typeof allyColors;

// --- Faces; the eyes are 7.5 units left and right of the middle ---

const eye = filled(ellipse(0, 4, 4.6, 6.4), ink) + filled(ellipse(-1.4, 1.4, 1.9, 2.4), '#ffffff');
/** An eye whose upper half is covered by its lid. */
const sleepyEye = (lidColor: string) =>
  clipped(ellipse(0, 4, 5.2, 6.8), eye + filled('M-7 -5H7V4.2Q0 5.8 -7 4.2Z', lidColor)) +
  stroke('M-5.4 4Q0 5.6 5.4 4', ink, 2);
const eyes = (eye: Art) => place(-7.5, 0, eye) + place(7.5, 0, eye);
const brows = mirrorPair(stroke('M3.6 -2.6L12.4 -5.8', ink, 3));
const laughingMouth =
  filled('M-4.4 9.4Q0 8.2 4.4 9.4Q3.08 15 0 15Q-3.08 15 -4.4 9.4Z', ink) +
  filled(ellipse(0, 13.4, 2.2, 1.4), palette.coral);
const fangs = mirrorPair(filled('M1 11h2l-1 2.4Z', '#ffffff'));
/** All teeth show: on a phone, fangs in a dark mouth would look like a moustache. */
const grin = filled(
  'M-6 10.6Q0 12.2 6 10.6Q4.8 15.2 0 15.2Q-4.8 15.2 -6 10.6Z',
  '#ffffff',
  `stroke="${ink}" stroke-width="1.7" stroke-linejoin="round"`,
);
/** It must not reach the eyes or the hood: on a phone it would look like a moustache. */
const smile = stroke('M-3.6 10.4Q0 12 3.6 10.4', ink, 1.7);

/** Petals around the head of the merged ally: six golden ones, and two in the colour of each of allies 1 to 3. */
const petalRing = (): Art =>
  repeat(12, (i) => {
    const pairs: Readonly<Record<number, string>> = { 1: allyColors[1], 3: allyColors[2], 4: allyColors[3] };
    const base = pairs[i < 6 ? i : 11 - i] ?? palette.gold;
    const petal = litFromCorner(curve('0,-36! 7,-27 5,-14 0,-10 -5,-14 -7,-27'), { base, ...smallPart });
    return place(0, -1, petal, { turn: 15 + 30 * i });
  });

const looks: Readonly<Record<Kind, { back: () => Art; face: Art }>> = {
  // Ally 1 has ears like leaves.
  1: {
    back: () =>
      mirrorPair(litFromCorner(curve('6,-18! 12,-34 30,-34! 28,-20 18,-12'), { base: allyColors[1], ...smallPart })),
    face: eyes(eye) + laughingMouth,
  },
  // Ally 2 has the hanging wings of a bat.
  2: {
    back: () =>
      mirrorPair(
        litFromCorner(curve('12,-10! 22,-19 32,-15! 35,0 33,16! 29,10 26,14! 22,9 18,14! 14,8'), {
          base: allyColors[2],
          ...smallPart,
        }),
      ),
    face: eyes(sleepyEye(lighter(allyColors[2], 0.25))) + fangs + smile,
  },
  // Ally 3 has the wing cases of a beetle.
  3: {
    back: () =>
      mirrorPair(
        litFromCorner(curve('8,-12! 16,-27 27,-25 35,-13 32,5 20,17!'), {
          base: darker(allyColors[3], 0.25),
          inside: stroke('M22 -22Q30 -8 22 12', lighter(allyColors[3], 0.3), 2.4),
          ...smallPart,
        }),
      ),
    face: eyes(eye) + brows + stroke('M-3.4 11.4H3.4', ink, 2),
  },
  4: {
    back: petalRing,
    face: eyes(eye) + brows + grin,
  },
};
/** Ears, wings or petals behind an ally's body, drawn around the same point as the body, so that both fit together. */
export const partsBehindAlly = (kind: number): Art => looks[kind as Kind].back();
export function allyBodyWithFace(kind: number): Art {
  const base = allyColors[kind as Kind];
  const body = litFromCorner(symmetricCurve('0,-24 -17,-20 -25,-2 -19,17 0,22'), {
    base,
    lineWidth: 3.6,
    shadowWidth: 6,
    lightEdge: 2.4,
  });
  const face = litFromCorner(symmetricCurve('0,-7 -13,-5 -18,4 -11,14 0,15'), {
    base: skin,
    shade: '#ffcfa6',
    light: darker(base, 0.2),
    lineWidth: 2.4,
    shadowWidth: 2.4,
    lightEdge: 2.4,
  });
  const cheeks = mirrorPair(filled(ellipse(12.5, 9.5, 2.6, 1.8), palette.coral, 'opacity=".5"'));
  const eyesAndMouth = looks[kind as Kind].face;
  return body + face + cheeks + eyesAndMouth;
}
export const ally = (kind: number): Art => partsBehindAlly(kind) + allyBodyWithFace(kind);
export const allyColor = (kind: number): string => allyColors[kind as Kind];

// --- Shots of allies 2, 3 and 4 ---

const shapeInAllyColor = (path: string, kind: Kind, line = 3): Art =>
  filled(
    path,
    allyColors[kind],
    `stroke="${darker(allyColors[kind], 0.6)}" stroke-width="${line}" stroke-linejoin="round"`,
  );

/** Shot of ally 2: a pale lilac crescent with its front up. */
export const moonShot = (): Art => {
  const shape = curve('-20,8! -19,-10 0,-21 19,-10 20,8! 10,-2 0,-5 -10,-2');
  return shapeInAllyColor(shape, 2, 4) + filled(shape, '#e9e1ff', 'transform="translate(0 -1.4) scale(.86)"');
};
/** Shot of ally 3: a pale green sickle with its front up, 92 units wide. */
export const sickleShot = (): Art => {
  const shape = curve('-44,20! -36,-8 0,-24 36,-8 44,20! 26,0 0,-6 -26,0');
  return (
    shapeInAllyColor(shape, 3, 4) + filled(curve('-38,10! -30,-8 0,-20 30,-8 38,10! 24,-6 0,-13 -24,-6'), '#f1ffd8')
  );
};
/** Shot of ally 4: an upright golden petal. */
export const petalShot = (): Art =>
  litFromCorner(curve('0,-40! 20,-18 18,14 0,40! -18,14 -20,-18'), {
    base: palette.gold,
    lineWidth: 4.5,
    shadowWidth: 6,
    lightEdge: 3,
    inside: stroke('M0 26Q2 0 0 -22', lighter(palette.gold, 0.75), 5),
  });

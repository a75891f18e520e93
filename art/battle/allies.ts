/** The four allies: small round sprites of the garden that fly along. Each has its colour and one thing behind its head. */
import { type Art, flat, pair, stroke } from '../kit/draw';
import { form } from '../kit/light';
import { curve, ellipse, mirrored } from '../kit/outline';
import { dusk, ink, palette } from '../kit/palette';

const small = { line: 3, depth: 3, rim: 1.8 };
const looks: Readonly<Record<number, { color: string; back: (base: string) => Art }>> = {
  // Leaf ears.
  1: { color: '#2fc6b4', back: (base) => pair(form(curve('6,-18! 12,-34 30,-34! 28,-20 18,-12'), { base, ...small })) },
  // Wings of a bat.
  2: {
    color: '#8d78ff',
    back: (base) => pair(form(curve('14,2! 24,-20 36,-24! 38,-8 34,-2! 34,8 26,8! 22,14 14,12'), { base, ...small })),
  },
  // Wings of a beetle.
  3: {
    color: '#7ed64a',
    back: (base) => pair(form(curve('12,-8! 24,-26 38,-18 34,0 16,8!'), { base: dusk(base, 0.25), ...small })),
  },
  // Sunflower.
  4: {
    color: '#ff9a3d',
    back: () =>
      form(
        curve(
          Array.from({ length: 20 }, (_, i) => {
            const [angle, r] = [(i / 10) * Math.PI, i % 2 ? 33 : 24];
            return [Math.sin(angle) * r, -Math.cos(angle) * r - 1];
          }),
        ),
        { base: palette.gold, ...small },
      ),
  },
};
/** What sticks out behind its body and beats when it flies; 80 x 76, like the rest. */
export const allyBack = (kind: number): Art => looks[kind]!.back(looks[kind]!.color);
export function allyBody(kind: number): Art {
  const { color } = looks[kind]!;
  const eye = (x: number) => flat(ellipse(x, 4, 4.6, 6.4), ink) + flat(ellipse(x - 1.4, 1.4, 1.9, 2.4), '#ffffff');
  return (
    form(mirrored('0,-24 -17,-20 -25,-2 -19,17 0,22'), { base: color, line: 3.6, depth: 6, rim: 2.4 }) +
    form(mirrored('0,-7 -13,-5 -18,4 -11,14 0,15'), {
      base: '#ffe6c4',
      shade: '#ffcfa6',
      light: dusk(color, 0.2),
      line: 2.4,
      depth: 2.4,
      rim: 2.4,
    }) +
    eye(-7.5) +
    eye(7.5) +
    pair(flat(ellipse(12.5, 9.5, 2.6, 1.8), palette.coral, 'opacity=".5"')) +
    stroke('M-2.4 10.4Q0 12.6 2.4 10.4', ink, 1.8)
  );
}
export const ally = (kind: number): Art => allyBack(kind) + allyBody(kind);
export const allyColor = (kind: number): string => looks[kind]!.color;

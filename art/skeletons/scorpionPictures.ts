/** Images of the scorpion boss, seen from above with its head down, in four colours. Body, claws and tail are about
 *  as large as their deadly circles, which have a radius of 100 on the body, and of 60 on each claw and the tail. */
import { type Art, filled, gradientDisc, mirrorPair, outlined, stroke } from '../kit/draw';
import { type Frames, frame, framesPerSkin } from '../kit/frames';
import { litFromPoint } from '../kit/light';
import { curve, ellipse, symmetricCurve } from '../kit/outline';
import { darker, ink, lighter, mix, palette } from '../kit/palette';
import { deathLightFrames } from './ending';

export const density = 1.5;
export const quality = 75;

/** The scorpion's colour in each skin: ochre, copper, bronze, lemon. */
const colors: Readonly<Record<string, string>> = { 1: '#dd9c2f', 2: '#e2703c', 3: '#a98a4a', 4: '#f4e02c' };

/** Width, height and drawing of the parts that have the skin's colour. */
function coloredParts(color: string): Record<string, readonly [number, number, Art]> {
  const deep = mix(darker(color, 0.8), '#4a2340', 0.25);
  const coat = { base: color, shade: darker(color, 0.7), light: lighter(color, 0.5) };
  const plate = (width: number, height: number, bow: number) => {
    const [w, h] = [width / 2, height / 2];
    const shape = symmetricCurve(`0,${-h} ${-w * 0.62},${-h * 0.92} ${-w},${-h * 0.1} ${-w * 0.7},${h * 0.62} 0,${h}`);
    const rivets = mirrorPair(
      filled(ellipse(w * 0.66, -h * 0.05, 5.5), deep) + filled(ellipse(w * 0.66 - 1, -h * 0.05 - 1.5, 2.4), coat.light),
    );
    const rim = stroke(`M${-w * 0.86} ${h * 0.1}Q0 ${h * bow} ${w * 0.86} ${h * 0.1}`, coat.light, 5, 'opacity=".6"');
    return litFromPoint(shape, {
      ...coat,
      lineWidth: 8,
      darkEdge: 7,
      lightAt: [0, -h * 0.2],
      lightRadius: w * 1.05,
      inside: rim + rivets,
    });
  };
  const jaw = { ...coat, lineWidth: 8, darkEdge: 5 };

  return {
    plate: [214, 108, plate(202, 96, 1.2)],
    smallPlate: [158, 92, plate(146, 80, 1.2)],
    // The palm and the outer half of the left claw, drawn around its middle.
    claw: [
      132,
      134,
      litFromPoint(
        curve(
          '0,-60 -38,-50 -59,-16 -58,20 -38,50 0,62! -16,38 -24,30 -6,18! -26,6 -22,-10 -2,-10 16,4 38,0 46,-24 32,-50',
        ),
        {
          ...jaw,
          lightAt: [-10, -26],
          lightRadius: 74,
          inside: stroke('M-42 -20Q-20 -48 20 -40', coat.light, 6, 'opacity=".55"') + filled(ellipse(20, -14, 8), deep),
        },
      ),
    ],
    // The inner half of the left claw, drawn around its joint.
    thumb: [
      92,
      150,
      litFromPoint(curve('-14,-14 12,-18 35,2 38,30 22,56 -22,70! -4,50 2,42 -16,32! 0,20 0,8', 0.45), {
        ...jaw,
        lightAt: [12, 14],
        lightRadius: 46,
      }),
    ],
    leg: [
      96,
      34,
      litFromPoint(curve('-40,-9 -6,-13 40,-4! 40,4! -4,12 -40,9'), {
        ...jaw,
        base: deep,
        lineWidth: 6,
        darkEdge: 2,
        lightAt: [-10, 0],
        lightRadius: 44,
      }),
    ],
    // A link of the tail, which points up.
    link: [
      58,
      52,
      litFromPoint(symmetricCurve('0,-20 -17,-19 -24,-4 -20,17 0,20'), {
        ...jaw,
        lineWidth: 7,
        darkEdge: 4,
        lightRadius: 28,
        inside: stroke('M-20 9Q0 16 20 9', deep, 4, 'opacity=".6"'),
      }),
    ],
  };
}

/** The last link of the tail, which points up: a bulb full of poison that ends in a spike. */
const sting = (poison: string, light: string) =>
  frame(
    82,
    130,
    litFromPoint(curve('0,50 -25,42 -33,16 -25,-8 -16,-26 -22,-60! 6,-38 23,-12 33,16 25,42'), {
      base: poison,
      shade: darker(poison, 0.5),
      light,
      lineWidth: 8,
      darkEdge: 4,
      lightAt: [0, 16],
      lightRadius: 40,
      inside:
        filled('M-40 -20Q-4 -6 30 -26V-70H-40Z', darker(poison, 0.9)) +
        filled(ellipse(13, 30, 7, 5), '#ffffff', 'opacity=".85"'),
    }),
  );

const shared: Frames = {
  sting: sting('#ffc23a', '#fff3b8'),
  alarm: sting(palette.danger, '#ffd0c4'),
  eye: frame(
    46,
    50,
    outlined(ellipse(0, 0, 18, 20), '#fffdf2', 6) +
      filled(ellipse(-1, 5, 10, 12), ink) +
      filled(ellipse(-5, 0, 4, 4.4), '#ffffff'),
  ),
  brow: frame(54, 26, outlined(curve('-22,6 -18,-4 20,-8 22,2 0,4'), palette.night, 4)),
};

export const frames = (): Frames => ({
  ...shared,
  ...deathLightFrames(),
  ...framesPerSkin(colors, (color) => ({
    ...coloredParts(color),
    glow: [
      120,
      120,
      gradientDisc(59, [
        [0, lighter(color, 0.3), 0.9],
        [1, color, 0],
      ]),
    ],
  })),
});

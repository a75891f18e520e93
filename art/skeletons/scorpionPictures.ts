/** Images of the scorpion boss, seen from above with its head down, in four colours. Body, claws and tail are about
 *  as large as their deadly circles, which have a radius of 100 on the body, and of 60 on each claw and the tail. */
import { type Art, filled, gradientDisc, mirrorPair, outlined, repeatAround, stroke } from '../kit/draw';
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
      128,
      134,
      litFromPoint(curve('-4,-58 -40,-50 -58,-18 -56,20 -34,56! -24,34 -22,12 -4,2 20,2 40,-10 42,-34 22,-54'), {
        ...jaw,
        lightAt: [-10, -24],
        lightRadius: 74,
        inside: stroke('M-40 -22Q-14 -44 24 -34', coat.light, 6, 'opacity=".55"') + filled(ellipse(2, -22, 8), deep),
      }),
    ],
    // The inner half of the left claw.
    thumb: [
      92,
      138,
      litFromPoint(curve('-16,-10 4,-18 24,-6 32,16 24,38 -4,62! 4,34 -6,14', 0.45), {
        ...jaw,
        lightAt: [8, 8],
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
    // A link of the tail, which lies in a ring around the lantern.
    link: [50, 50, litFromPoint(ellipse(0, 0, 20), { ...jaw, lineWidth: 7, darkEdge: 4, lightRadius: 24 })],
  };
}

const lantern = (light: string, core: string) =>
  frame(
    92,
    92,
    litFromPoint(ellipse(0, 0, 39), {
      base: light,
      shade: darker(light, 0.5),
      light: core,
      lineWidth: 8,
      darkEdge: 4,
      lightRadius: 40,
    }) +
      filled(ellipse(0, 0, 15), core, 'opacity=".9"') +
      repeatAround(4, stroke('M0 -38V-24', palette.night, 7)) +
      outlined(ellipse(0, 0, 6), palette.night, 0) +
      filled(ellipse(-13, -15, 6, 4), '#ffffff', 'opacity=".85"'),
  );

const shared: Frames = {
  lantern: lantern('#ffc23a', '#fff3b8'),
  alarm: lantern(palette.danger, '#ffd0c4'),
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

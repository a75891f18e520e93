/** The snake boss, seen from above with its front down: a chain of segments. Don't change the heights of their frames,
 *  since the game computes the distances between segments from them. */
import { type Art, clipped, filled, mirrorPair, outlined, place, repeat, repeatAround, stroke } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { litFromPoint } from '../kit/light';
import { box, curve, ellipse, symmetricCurve } from '../kit/outline';
import { darker, ink, lighter, mix, palette } from '../kit/palette';
import { shadow } from './shadows';

export const density = 1.5;

/** Key: the number of the skin. */
const colors: Readonly<Record<string, string>> = {
  1: '#ff4c30',
  2: '#ff1874',
  3: '#d63be1',
  4: '#3f9dfd',
  5: '#ff078e',
  6: '#f2d21c',
};

const HEAD = symmetricCurve('0,-70 -42,-66 -74,-40 -80,-6 -62,22 -44,42 -24,55 0,58');
const BODY = ellipse(0, 0, 54);
const TAIL = ellipse(0, 0, 36);

const sugar = { base: palette.cream, shade: '#e2b9a6', light: '#ffffff' };
const stud = (x: number, y: number, size = 1): Art =>
  place(x, y, outlined(ellipse(0, 0, 6.5), palette.gold, 3.6) + filled(ellipse(0, -1, 3), palette.cream), {
    scale: size,
  });

function head(color: string): Art {
  const dark = mix(darker(color, 0.8), '#35195a', 0.35);
  const tonguePath = 'M0 52V66M0 66L-8 74M0 66L8 74';
  const tongue = stroke(tonguePath, ink, 10) + stroke(tonguePath, '#ff5f7d', 5);

  const spots = mirrorPair(
    filled(curve('58,-30 70,-14 60,6 47,-2 45,-20'), lighter(color, 0.75)) + filled(ellipse(59, -12, 7, 9), dark),
  );
  const fold = stroke('M-34 -58Q0 -40 34 -58', dark, 7, 'opacity=".5"');
  const nostrils = mirrorPair(filled(ellipse(7, 51, 2.6, 1.8), dark));
  const skull = litFromPoint(HEAD, {
    base: color,
    shade: darker(color, 0.6),
    light: lighter(color, 0.5),
    lineWidth: 8,
    darkEdge: 8,
    lightRadius: 84,
    inside: spots + fold + nostrils,
  });

  const eyeball = outlined(ellipse(25, 43, 13, 12), '#fffdf2', 4.5) + filled(ellipse(24, 49, 5, 4), ink);
  const lid =
    outlined(curve('8,30! 26,26 43,36! 40,46 24,44 11,48!'), dark, 4.5) +
    stroke('M14 33Q26 30 36 36', mix(dark, '#ffffff', 0.3), 3);
  return tongue + skull + mirrorPair(eyeball + lid);
}

function body(color: string): Art {
  const dark = darker(color, 0.75);
  const notch = stroke('M0 -52V-40', dark, 5, 'opacity=".6"');
  const shine = stroke('M-14 -32Q0 -38 14 -32', '#ffffff', 5, 'opacity=".5"');
  const disc = litFromPoint(BODY, {
    base: color,
    shade: dark,
    light: lighter(color, 0.5),
    lineWidth: 8,
    darkEdge: 9,
    lightRadius: 60,
    inside: repeatAround(6, notch + shine, 30),
  });
  return disc + repeatAround(6, stud(0, -43));
}

function tail(color: string): Art {
  const ribbon = {
    base: color,
    shade: darker(color, 0.6),
    light: lighter(color, 0.4),
    lineWidth: 4,
    darkEdge: 2,
    lightRadius: 40,
  };
  const band = stroke('M-40 -14Q0 -26 40 -14', ink, 15) + stroke('M-40 -14Q0 -26 40 -14', color, 9);
  const ball = litFromPoint(TAIL, { ...sugar, lineWidth: 6, darkEdge: 6, lightRadius: 40, inside: band });
  const bow = mirrorPair(place(0, -23, litFromPoint(curve('2,0! 12,-13 25,-10 24,7 11,9'), ribbon)));
  const knot = place(0, -23, litFromPoint(ellipse(0, 0, 6.5), ribbon));
  return ball + bow + knot;
}

/** A striped bar that links two segments; the stripes point to the head. */
const link = (color: string): Art => {
  const bar = box(-12, -51, 24, 102, 12);
  const stripes = repeat(7, (i) => stroke(`M-14 ${-52 + 17 * i}L0 ${-45 + 17 * i}L14 ${-52 + 17 * i}`, color, 7));
  return (
    stroke(bar, ink, 7) +
    clipped(bar, filled(bar, sugar.base) + stripes + stroke('M-4 -55V55', '#ffffff', 4, 'opacity=".55"'))
  );
};

/** White shape that blinks or flashes over a segment. */
const whiteShape = (path: string) => filled(path, '#ffffff', 'opacity=".72"');

const eyes = (eye: Art) => mirrorPair(place(25, 0, eye));
const awake = eyes(
  outlined(ellipse(0, 0, 14.5, 13.5), palette.lemon, 4.5) +
    filled(ellipse(0, 0, 9, 8.5), '#fffbe2') +
    filled(curve('0,-10! 4.5,0 0,11! -4.5,0'), ink) +
    filled(curve('-19,-1! -17,-17! 19,-20! 18,-11!', 0), ink),
);
const dazed = eyes(
  outlined(ellipse(0, 0, 14.5, 13.5), '#fffdf2', 4.5) +
    stroke('M1 0A3 3 0 0 1 -4 2A6 6 0 0 1 4 -6A9 8 0 0 1 3 8', palette.sky, 3.4),
);

/** White shapes for the segments of all skins. */
const whiteShapes = {
  head: frame(180, 160, whiteShape(HEAD)),
  body: frame(120, 120, whiteShape(BODY)),
  tail: frame(90, 80, whiteShape(TAIL)),
};
const hotLink = frame(
  40,
  110,
  filled(box(-20, -55, 40, 110, 20), palette.orange, 'opacity=".35"') +
    filled(box(-14, -52, 28, 104, 14), palette.lemon, 'opacity=".6"') +
    filled(box(-7, -49, 14, 98, 7), '#ffffff', 'opacity=".9"'),
);

export const frames = (): Frames => ({
  snake_head_shadow: frame(170, 160, shadow(85, 80)),
  snake_body_shadow: frame(130, 130, shadow(65)),
  snake_tail_shadow: frame(90, 90, shadow(45)),
  snake_eye_y: frame(92, 44, awake),
  snake_eye_b: frame(92, 44, dazed),
  snake_line_b: hotLink,
  ...Object.fromEntries(
    Object.entries(colors).flatMap(([skin, color]) => [
      [`snake_head_${skin}`, frame(180, 160, head(color))],
      [`snake_body_${skin}`, frame(120, 120, body(color))],
      [`snake_tail_${skin}`, frame(90, 80, tail(color))],
      [`snake_line_${skin}`, frame(40, 110, link(color))],
      ...Object.entries(whiteShapes).map(([kind, whiteFrame]) => [`snake_${kind}_shine_${skin}`, whiteFrame] as const),
    ]),
  ),
});

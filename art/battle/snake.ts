/** The snake boss, seen from above with its front down: a chain of segments. Don't change the heights of their frames,
 *  since the game computes the distances between segments from them. */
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

const HOOD = symmetricCurve('0,-74 -34,-73 -50,-62 -70,-40 -82,-12 -74,12 -52,32 0,42');
const SKULL = symmetricCurve('0,-8 -26,-5 -44,12 -47,30 -37,46 -24,57 0,62');
const BODY = ellipse(0, 0, 54);
const TAIL = curve('-18,35 -35,24 -35,4 -20,-16 0,-28 27,-36! 19,-20 26,-6 36,8 35,24 18,35');

/** Colour of stripes, diamonds, eyelids and the lines between scales. */
const patternColor = (color: string): string => mix(darker(color, 0.8), '#35195a', 0.35);

const skinStyle = (color: string) => ({ base: color, shade: darker(color, 0.75), light: lighter(color, 0.5) });

/** The round end of a scale, as SVG path data; the ends point to the tail. */
const SCALE = 'a13 14 0 0 1 26 0';
const scales = (color: string): Art => {
  const rows = repeat(9, (row) => `M${row % 2 ? -91 : -104} ${15 * row - 50}${SCALE.repeat(8)}`);
  return stroke(rows, patternColor(color), 3, 'opacity=".3"');
};
const diamond = (color: string): Art =>
  outlined(symmetricCurve('0,-29! -20,-4 0,21!', 0.3), patternColor(color), 5, lighter(color, 0.65));

const EYE = ellipse(0, 0, 17, 15.5);
const pupil = filled(curve('0,-11! 5,0 0,12! -5,0'), ink);
/** The right eye. `lidY`: middle of the lid's lower edge, which sinks towards the nose. */
const eye = (ball: Art, lidColor: string, lidY: number): Art =>
  clipped(EYE, ball + pupil + outlined(`M-24 ${lidY + 6}L24 ${lidY - 6}V-24H-24Z`, lidColor, 4)) +
  stroke(EYE, ink, 4.5);
const eyes = (rightEye: Art, y: number): Art => mirrorPair(place(25, y, rightEye));

function head(color: string): Art {
  const dark = patternColor(color);
  const skin = { ...skinStyle(color), lineWidth: 8 };

  const tonguePath = 'M0 60V70L-9 76M0 70L9 76';
  const tongue = stroke(tonguePath, ink, 8) + stroke(tonguePath, '#ff7d97', 4);

  const stripes = mirrorPair(filled('M-34 -42L-58 -70L-78 -46ZM-42 -18L-90 -34L-90 -10ZM-48 5L-90 8L-74 28Z', dark));
  const hood = litFromPoint(HOOD, {
    ...skin,
    darkEdge: 5,
    lightAt: [0, -20],
    lightRadius: 90,
    inside: scales(color) + stripes + place(0, -34, diamond(color)),
  });

  const nostrils = mirrorPair(filled(ellipse(6, 54, 2.2, 2.8), dark));
  const skull = litFromPoint(SKULL, { ...skin, darkEdge: 4, lightAt: [0, 26], lightRadius: 56, inside: nostrils });
  const halfClosedEyes = eyes(eye(filled(EYE, '#fffdf2'), dark, -1), 41);
  return tongue + hood + skull + halfClosedEyes;
}

const body = (color: string): Art =>
  litFromPoint(BODY, {
    ...skinStyle(color),
    lineWidth: 8,
    darkEdge: 7,
    lightRadius: 60,
    inside: scales(color) + diamond(color),
  });

const tail = (color: string): Art =>
  litFromPoint(TAIL, {
    ...skinStyle(color),
    lineWidth: 7,
    darkEdge: 5,
    lightRadius: 40,
    inside: scales(color) + outlined('M-30 -18L-6 -16L4 -4L14 -14L40 -12V-50H-30Z', palette.cream, 4.5),
  });

/** The skin between two segments: it begins on the rear segment, and ends under the segment in front. */
function link(color: string): Art {
  const { shade } = skinStyle(color);
  const skin = gradientFilled(
    box(-44, -55, 88, 110),
    [
      [0, shade],
      [0.2, color],
      [0.5, lighter(color, 0.3)],
      [0.8, color],
      [1, shade],
    ],
    true,
  );
  const scalyEnd = `M-39 -22${SCALE.repeat(3)}`;
  const edge = 'Q44 0 44 20A44 31 0 0 1 -44 20Q-44 0 -39 -22';
  return clipped(scalyEnd + edge, skin + place(0, 13, scales(color))) + stroke(`M39 -22${edge}`, ink, 7);
}

/** White shape that blinks or flashes over a segment. */
const whiteShape = (path: string) => filled(path, '#ffffff', 'opacity=".72"');

const awakeEyes = eyes(eye(filled(EYE, palette.lemon) + filled(ellipse(0, 1, 10.5, 10), '#fffbe2'), ink, -11), -4);
const dazedEyes = eyes(
  outlined(EYE, '#fffdf2', 4.5) + stroke('M1 0A3 3 0 0 1 -4 2A6 6 0 0 1 4 -6A9 8 0 0 1 3 8', palette.sky, 3.4),
  -4,
);

/** White shapes for the segments of all skins. */
const whiteShapes = {
  head: frame(180, 160, whiteShape(HOOD + SKULL)),
  body: frame(120, 120, whiteShape(BODY)),
  tail: frame(90, 80, whiteShape(TAIL)),
};
/** Light that shines out between two segments while the snake enters. */
const hotLink = gradientDisc(
  20,
  [
    [0, '#ffffff'],
    [0.45, palette.lemon],
    [1, palette.orange, 0],
  ],
  40,
);

export const frames = (): Frames => ({
  snake_head_shadow: frame(170, 160, shadow(85, 80)),
  snake_body_shadow: frame(130, 130, shadow(65)),
  snake_tail_shadow: frame(90, 90, shadow(45)),
  snake_eye_y: frame(92, 44, awakeEyes),
  snake_eye_b: frame(92, 44, dazedEyes),
  snake_line_b: frame(40, 110, hotLink),
  ...Object.fromEntries(
    Object.entries(colors).flatMap(([skin, color]) => [
      [`snake_head_${skin}`, frame(180, 160, head(color))],
      [`snake_body_${skin}`, frame(120, 120, body(color))],
      [`snake_tail_${skin}`, frame(90, 80, tail(color))],
      [`snake_line_${skin}`, frame(96, 110, link(color))],
      ...Object.entries(whiteShapes).map(([kind, whiteFrame]) => [`snake_${kind}_shine_${skin}`, whiteFrame] as const),
    ]),
  ),
});

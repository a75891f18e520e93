/** Images of the ice boss, seen from the front, in four colours. The body fills a circle of radius 100, each fist a
 *  circle of radius 60. */
import { roundWarning } from '../battle/props';
import { type Art, filled, outlined, stroke } from '../kit/draw';
import { type Frames, frame, framesPerSkin } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { curve, ellipse, symmetricCurve } from '../kit/outline';
import { darker, ink, mix } from '../kit/palette';

/**
 * Draws the ice boss in two groups of parts. coloredParts takes one skin colour, derives a darker
 * and a paler tone from it, and returns the parts that carry the colour, while shared holds the
 * pale and dark parts that need no tint. frames joins both groups. Coordinates are centred on 0,0
 * with y growing downwards, so each declared width and height must leave room for the outline on
 * both sides.
 */
export const density = 1.5;
export const quality = 70;

/** The giant's colour in each skin. */
const colors: Readonly<Record<string, string>> = { 1: '#7fd6ff', 2: '#5fb2ff', 3: '#7c90fa', 4: '#a583f5' };
/** Colour of old snow, less white than the hero. */
const frost = '#d4efff';

/**
 * Only the left half is listed, from top to bottom. The widest point, x = -113, gives a full width
 * of 226, which leaves 9 units on each side of the 244 wide image. The shared frame pale fills
 * this same outline, so its image size has to stay equal to that of body.
 */
const body = symmetricCurve('0,-106 -58,-98 -101,-52 -113,6 -99,64 -54,98 0,106');
const mitten = '-8,-58 28,-52 55,-22 56,18 34,48 -4,57 -40,46 -58,14 -54,-26 -36,-50';
const thumb = '-50,-30 -30,-46 -12,-34 -12,-10 -32,2 -52,-8';
/**
 * Negates the number before each comma and leaves y alone: '-8,-58 28,-52' becomes '8,-58
 * -28,-52'. It relies on single spaces between points and none after the commas. An x that is
 * missed would stay on the wrong side.
 */
const flipped = (outline: string) =>
  outline.replace(/(^| )(-?[\d.]+),/g, (_all, space: string, x: string) => `${space}${-Number(x)},`);

/** Width, height and drawing of the parts that have the skin's colour. */
function coloredParts(color: string): Record<string, readonly [number, number, Art]> {
  const deep = darker(color, 0.7);
  const pale = mix(color, '#ffffff', 0.45);
  const crack = (path: string, width = 5) => stroke(path, deep, width, 'opacity=".55"');
  const facet = (path: string) => filled(path, pale, 'opacity=".5"');
  // Mirrors the coordinates, not the finished drawing, so litFromCorner treats both fists in the
  // same way. Mirroring the drawing would also flip its light and shadow.
  const fist = (side: 1 | -1) => {
    const curveForSide = (outline: string) => curve(side > 0 ? outline : flipped(outline));
    // Each groove runs from y = -44 down to -24. The x positions and the bend are multiplied by
    // side, so the grooves follow the flipped mitten: for -1 they start at 14, -8 and -30.
    const knuckles = [-14, 8, 30].map((x) => crack(`M${side * x} -44q${side * 3} 10 0 20`, 5)).join('');
    // The thumb comes second because later shapes cover earlier ones.
    return (
      litFromCorner(curveForSide(mitten), {
        base: color,
        lineWidth: 9,
        shadowWidth: 13,
        lightEdge: 5,
        inside: knuckles,
      }) +
      litFromCorner(curveForSide(thumb), { base: mix(color, pale, 0.3), lineWidth: 7, shadowWidth: 6, lightEdge: 3 })
    );
  };
  // Covers the upper half of the eye, and its lower edge sags from y = 1 at the corners to 3 in
  // the middle. The lid has the skin's colour, so eye belongs here, while open and shut can be
  // shared.
  const lid =
    filled(curve('-21,1 -17,-16 0,-23 17,-16 21,1 0,4'), mix(color, deep, 0.2)) + stroke('M-19 1Q0 5 19 1', ink, 5.5);

  return {
    body: [
      244,
      228,
      litFromCorner(body, {
        base: color,
        lineWidth: 9,
        shadowWidth: 18,
        lightEdge: 7,
        inside:
          facet('M-96 -34L-58 -84L-34 -70L-66 -26Z') +
          facet('M62 -82L88 -50L74 -36L54 -62Z') +
          crack('M92 -6L70 8L78 26L62 40') +
          crack('M-104 18L-84 26L-88 44') +
          crack('M18 -98L10 -82L20 -72', 4),
      }),
    ],
    icicle: [
      48,
      120,
      litFromCorner(curve('-17,50 -15,10 -7,-26 1,-52! 8,-22 16,12 17,50', 0.4), {
        base: mix(color, pale, 0.35),
        lineWidth: 7,
        shadowWidth: 7,
        lightEdge: 4,
      }),
    ],
    leftFist: [134, 134, fist(-1)],
    rightFist: [134, 134, fist(1)],
    eye: [
      48,
      50,
      outlined(ellipse(0, 0, 17, 18), '#f2fbff', 6) +
        filled(ellipse(0, 7, 8.5, 9), ink) +
        filled(ellipse(-3, 4, 2.6), '#ffffff') +
        lid,
    ],
    cheek: [72, 66, litFromCorner(ellipse(0, 0, 29, 26), { base: pale, lineWidth: 6, shadowWidth: 7, lightEdge: 4 })],
    lump: [
      94,
      84,
      litFromCorner(curve('-40,-10! -22,-32! 12,-36! 30,-16! 41,14! 10,34! -18,22! -34,26!', 0.12), {
        base: color,
        lineWidth: 7,
        shadowWidth: 9,
        lightEdge: 5,
      }),
    ],
  };
}

/** Parts that look the same in every skin. */
const shared: Frames = {
  beard: frame(
    176,
    104,
    litFromCorner(symmetricCurve('0,-32 -40,-34 -76,-42! -80,-8! -62,2! -58,26! -40,12! -26,42! -12,18! 0,46!', 0.25), {
      base: frost,
      shade: '#9fc3ea',
      light: '#effaff',
      lineWidth: 7,
      shadowWidth: 8,
      lightEdge: 3,
    }),
  ),
  brow: frame(
    62,
    34,
    litFromCorner(curve('-25,6 -16,-9 6,-11 25,-2 22,8 2,6'), {
      base: frost,
      shade: '#9fc3ea',
      lineWidth: 5.5,
      shadowWidth: 4,
      lightEdge: 2,
    }),
  ),
  open: frame(
    48,
    50,
    outlined(ellipse(0, 0, 17, 18), '#f2fbff', 6) +
      filled(ellipse(0, 1, 9, 10), ink) +
      filled(ellipse(-3, -3, 3), '#ffffff'),
  ),
  shut: frame(48, 50, stroke('M-17 1Q0 15 17 1', ink, 7)),
  lips: frame(52, 24, stroke('M-16 -2Q0 8 16 -2', ink, 6.5)),
  mouth: frame(
    92,
    84,
    outlined(ellipse(0, 0, 38, 34), '#3a2468', 7) +
      filled(ellipse(0, 19, 22, 11), '#c9558c') +
      filled('M-20 -29L-12 -13L-4 -31Z', frost),
  ),
  // Marks where a raised fist will land. The mark is larger than the fist.
  target: frame(200, 200, roundWarning('exclamation mark')),
  // A pale layer over the body, shown while the giant dies.
  pale: frame(244, 228, filled(body, '#e6f6ff', 'transform="scale(.97)"')),
};

export const frames = (): Frames => ({
  ...shared,
  ...framesPerSkin(colors, coloredParts),
});

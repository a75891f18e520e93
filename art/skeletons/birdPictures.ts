/** Images of the bird boss, seen from the front, in three colours. Head and cannons fill circles of radius 100, the
 *  back a circle of radius 150. */
import { type Art, filled, mirrorPair, outlined, repeat, repeatAround, stroke } from '../kit/draw';
import { type Frames, frame, framesPerSkin } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, curve, ellipse, symmetricCurve } from '../kit/outline';
import { darker, ink, mix, palette } from '../kit/palette';
import { deathLightFrames } from './ending';

/**
 * Builds a boss's parts as strings of vector art and turns them into named frames. Parts that
 * depend on the skin come from `coloredParts`, which `frames` hands to `framesPerSkin` together
 * with the colour table. Parts in `shared` are drawn once, when the module loads. `frames` merges
 * both groups with the frames of the death light.
 */
export const density = 1.25;
export const quality = 72;

/** The bird's colour in each skin. */
const colors: Readonly<Record<string, string>> = { 1: '#4f8ef5', 2: '#f0668e', 3: '#63c8f2' };
/**
 * Spread into the options of `litFromCorner`, so the golden parts share these tones and each sets
 * only its own line and shadow widths.
 */
const gold = { base: palette.gold, shade: '#c98420', light: '#fff0b0' };

/** Width, height and drawing of the parts that have the skin's colour. */
function coloredParts(color: string): Record<string, readonly [number, number, Art]> {
  // Derived from the skin's colour, so the slats, the lines on the wing and the lid change with
  // it.
  const deep = mix(darker(color, 0.8), '#2b2a6b', 0.3);
  const rivets = (radius: number, count: number) => repeatAround(count, filled(ellipse(0, -radius, 5), gold.light), 0);
  // `inside` comes before `lineWidth`, so a part that changes only the line width has to pass an
  // empty string first, as the head does.
  const enamel = (path: string, inside = '', lineWidth = 9) =>
    litFromCorner(path, { base: color, lineWidth, shadowWidth: 16, lightEdge: 6, inside });
  // Each slat lies 38 lower than the one before and is 8 shorter at both ends: the first spans
  // -118 to 118 at y = -60, the fourth -94 to 94 at y = 54.
  const slats = repeat(4, (i) =>
    stroke(
      `M${-118 + i * 8} ${-60 + i * 38}Q0 ${-84 + i * 38} ${118 - i * 8} ${-60 + i * 38}`,
      deep,
      7,
      'opacity=".45"',
    ),
  );

  // Within a part, later pieces are painted over earlier ones. The back's enamel of radius 127
  // thus leaves a golden rim of 22 around it.
  return {
    back: [
      314,
      314,
      litFromCorner(ellipse(0, 0, 149), { ...gold, lineWidth: 9, shadowWidth: 14, lightEdge: 6 }) +
        enamel(ellipse(0, 0, 127), slats, 6),
    ],
    wing: [
      190,
      230,
      enamel(
        curve('60,96 20,60 -20,10 -62,-50 -84,-104! -36,-92 -10,-72 -14,-104! 26,-80 36,-52 46,-82! 78,-30 84,40'),
        stroke('M58 84Q20 20 -40 -64M66 60Q44 -6 8 -68M74 40Q66 0 50 -46', deep, 7, 'opacity=".5"'),
      ),
    ],
    head: [
      216,
      212,
      litFromCorner(symmetricCurve('0,-98 -62,-88 -97,-40 -98,18 -70,74 0,98'), {
        ...gold,
        lineWidth: 9,
        shadowWidth: 10,
        lightEdge: 5,
      }) + enamel(symmetricCurve('0,-82 -52,-74 -80,-34 -81,16 -58,60 0,80'), '', 5),
    ],
    drum: [
      208,
      214,
      enamel(symmetricCurve('0,-98 -60,-88 -94,-40 -92,24 -62,62 0,70')) +
        litFromCorner(box(-97, -22, 194, 26, 12), { ...gold, lineWidth: 6, shadowWidth: 6, lightEdge: 3 }) +
        mirrorPair(rivets(72, 1)) +
        litFromCorner(box(-58, 44, 116, 40, 16), { ...gold, lineWidth: 7, shadowWidth: 8, lightEdge: 4 }) +
        outlined(ellipse(0, 84, 44, 17), '#241538', 6),
    ],
    lid: [
      64,
      40,
      filled(curve('-29,14! -27,-6 0,-17 27,-6 29,14!'), mix(color, deep, 0.25)) + stroke('M-29 14H29', ink, 6),
    ],
  };
}

/**
 * Only the colours vary, so `lamp` and `alarm` have the same size and outline and one can take the
 * other's place without a shift.
 */
const lamp = (light: string, core: string) =>
  frame(
    68,
    68,
    litFromCorner(ellipse(0, 0, 29), { ...gold, lineWidth: 6, shadowWidth: 5, lightEdge: 3 }) +
      outlined(ellipse(0, 0, 20), light, 4) +
      filled(ellipse(0, 0, 10), core) +
      filled(ellipse(-7, -8, 4, 3), '#ffffff'),
  );
/** Parts that look the same in every skin. */
const shared: Frames = {
  lamp: lamp('#ffd84a', '#fff8cf'),
  alarm: lamp(palette.danger, '#ffd9cf'),
  beak: frame(
    88,
    72,
    litFromCorner(symmetricCurve('0,-28 -34,-20 -36,-4 -14,14 0,30!'), {
      ...gold,
      lineWidth: 7,
      shadowWidth: 8,
      lightEdge: 4,
    }) + stroke('M-26 -3Q0 8 26 -3', ink, 5),
  ),
  key: frame(
    150,
    134,
    litFromCorner(box(-9, 0, 18, 62, 6), { ...gold, lineWidth: 6, shadowWidth: 5, lightEdge: 2 }) +
      mirrorPair(
        litFromCorner(curve('4,-10 22,-44 54,-50 70,-22 54,8 22,6'), {
          ...gold,
          lineWidth: 7,
          shadowWidth: 8,
          lightEdge: 4,
        }) + outlined(ellipse(45, -21, 12), '#241538', 5),
      ),
  ),
  spring: frame(
    44,
    122,
    stroke('M0 54L-14 40L14 26L-14 12L14 -2L-14 -16L14 -30L-14 -44L0 -54', ink, 13) +
      stroke('M0 54L-14 40L14 26L-14 12L14 -2L-14 -16L14 -30L-14 -44L0 -54', palette.steel, 6),
  ),
};

/**
 * If two groups had a frame of the same name, the later spread would win.
 */
export const frames = (): Frames => ({
  ...shared,
  ...deathLightFrames(),
  ...framesPerSkin(colors, coloredParts),
});

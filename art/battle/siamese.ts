/** The siamese boss: small heads, and a large head with three seams, into which they merge. All heads look down; they
 *  turn, so they are lit from the middle. */
import { type Art, filled, mirrorPair, outlined, repeat, silhouette, stroke } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { litFromPoint } from '../kit/light';
import { box, curve, ellipse, star } from '../kit/outline';
import { darker, ink, lighter, mix, palette, shadowColor } from '../kit/palette';

/**
 * A frame of 240 units, such as a large head's, thus becomes 300 pixels wide.
 */
export const density = 1.25;
export const quality = 76;

/** Colours of skins 1 to 3. */
const colors = ['#ff6aa8', '#ffd23c', '#a4e03c'];

/**
 * Eight points scale with `radius`, but the outline stays 8 wide, so half of it adds 4 units:
 * radius 74 reaches 78 in a frame that ends at 80, and radius 112 reaches 116 of 120.
 */
const ball = (color: string, radius: number, inside = ''): Art =>
  litFromPoint(
    curve(
      `0,${-radius} ${-radius * 0.8},${-radius * 0.66} ${-radius},${radius * 0.1} ${-radius * 0.66},${radius * 0.8} 0,${radius * 0.96} ${radius * 0.66},${radius * 0.8} ${radius},${radius * 0.1} ${radius * 0.8},${-radius * 0.66}`,
    ),
    {
      base: color,
      shade: darker(color, 0.65),
      light: lighter(color, 0.55),
      lineWidth: 8,
      darkEdge: 7,
      lightRadius: radius * 1.05,
      inside,
    },
  );
/**
 * Three bent bands start at -1, -0.3 and 0.4 times the radius, and each runs the full height from
 * `-radius` to `radius`. For radius 74 they start at x = -74, -22.2 and 29.6.
 */
const stripes = (radius: number, color: string): Art =>
  repeat(3, (i) =>
    stroke(
      `M${-radius + i * 0.7 * radius} ${-radius}q${radius * 0.3} ${radius * 0.7} ${-radius * 0.1} ${radius * 2}`,
      color,
      radius * 0.16,
      'opacity=".5"',
    ),
  );
/**
 * Fixed coordinates that fit only the large head of radius 112: each seam starts about 118 from
 * the middle, just past the rim, and stops about 35 from it, which leaves the middle free.
 */
const seams = (color: string): Art =>
  stroke('M0 -118V-34M-104 54L-34 12M104 54L34 12', color, 8, 'stroke-dasharray="15 11"');

/** A face with eyes and a grin. The eyes move down by `eyesLowered`, to leave room for a number. */
function face(size: number, eyesLowered = 0): Art {
  const mouth = curve('-44,6! 0,18 44,6! 32,32 0,41 -32,32');
  // Six lines, 12 apart from x = -30 to 30, split the mouth into seven teeth.
  const gapsBetweenTeeth = repeat(6, (i) => {
    const isOutermost = i === 0 || i === 5;
    // The mouth narrows towards its corners, so the outer two lines must be shorter to stay within
    // it.
    const [top, bottom] = isOutermost ? [12, 30] : [15, 36];
    return stroke(`M${-30 + i * 12} ${top}V${bottom}`, ink, 2.6);
  });
  // Eyes, pupils and brows move together while the mouth stays. With `eyesLowered` at 8 the eyes
  // already reach y = 6, level with the mouth's corners, so a larger value pushes them into the
  // grin.
  const eyesAndBrows = mirrorPair(
    outlined(ellipse(25, eyesLowered - 15, 12, 13), '#fffdf2', 5) +
      filled(ellipse(23, eyesLowered - 10, 6, 7.5), ink) +
      stroke(`M10 ${eyesLowered - 31}L40 ${eyesLowered - 25}`, ink, 6),
  );
  return `<g transform="scale(${size})">${outlined(mouth, '#fffaf0', 6)}${gapsBetweenTeeth}${eyesAndBrows}</g>`;
}
/**
 * Drawn at the size of the large claw; the small one scales it by .56, which thins its outline
 * from 7 to about 3.9.
 */
const claw = (color: string): Art =>
  litFromPoint(curve('-8,-48 26,-44 46,-16 42,22 14,48! 12,24 2,12 -12,26! -40,28 -50,-2 -38,-36'), {
    base: color,
    shade: darker(color, 0.65),
    light: lighter(color, 0.5),
    lineWidth: 7,
    darkEdge: 5,
    lightRadius: 56,
  });
const shadow = (rx: number, ry: number) => filled(ellipse(0, 0, rx, ry), shadowColor, 'opacity=".34"');
/** A deadly line between two small heads: the same at every height, so that the game can stretch it. */
const deadlyLine = (halfWidth: number): Art =>
  filled(box(-halfWidth, -8, 2 * halfWidth, 16), palette.danger, 'opacity=".55"') +
  filled(box(-halfWidth * 0.5, -8, halfWidth, 16), palette.danger) +
  filled(box(-halfWidth * 0.2, -8, halfWidth * 0.4, 16), palette.cream);

/**
 * Five frames are shared by all skins, and each skin adds eight. `claw_white` has the outline and
 * frame size of the large claws, so it covers them exactly.
 */
export const frames = (): Frames => ({
  small_shadow_face: frame(170, 150, shadow(80, 70)),
  small_shadow_head: frame(90, 84, shadow(42, 38)),
  small_shadow_claw: frame(40, 38, shadow(17, 15)),
  claw_white: frame(110, 108, silhouette(claw('#ffffff'), '#ffffff')),
  warn: frame(70, 70, outlined(star(8, 33, 22), palette.danger, 4) + stroke('M0 -15V4M0 14V15', palette.cream, 8)),
  ...Object.fromEntries(
    colors.flatMap((color, i) => {
      const deep = mix(darker(color, 0.7), '#5a1f4a', 0.2);
      // Names count from 1, so the order of `colors` decides them: the first colour gives
      // `small_head_1`.
      const skin = i + 1;
      // Faces and lines look the same for each skin, but are listed under each number, so that
      // every skin has a full set of names.
      return [
        [`small_head_${skin}`, frame(160, 160, ball(color, 74, stripes(74, '#fff6e4')))],
        [`small_face_${skin}`, frame(110, 96, face(0.9))],
        [`small_claw_${skin}`, frame(64, 62, `<g transform="scale(.56)">${claw(color)}</g>`)],
        [`small_line_${skin}`, frame(76, 16, deadlyLine(30))],
        [`small_liner_${skin}`, frame(76, 16, deadlyLine(36))],
        [`big_head_${skin}`, frame(240, 240, ball(color, 112, stripes(112, '#fff6e4') + seams(deep)))],
        [`big_face_${skin}`, frame(190, 160, face(1.5, 8))],
        [`big_claw_${skin}`, frame(110, 108, claw(mix(color, '#ffffff', 0.08)))],
      ];
    }),
  ),
});

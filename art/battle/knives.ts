/** Knives: 65 x 31 units, handle left, tip right. Each look of the hero's knives has another outline than the one
 *  before; the material changes after every fifth look. */
import { type Art, place, repeat, stroke } from '../kit/draw';
import { litFromPoint } from '../kit/light';
import { box, curve, type Point, parsePoints } from '../kit/outline';
import { darker, palette } from '../kit/palette';

/** Outlines of the hero's curved knives, and upper edges of his two-edged ones; the lower edges mirror them. */
const blades = [
  { curved: '-9,-4! 12,-6 32,-13! 26,2 10,7 -9,6!', twoEdged: '-8,-5! 14,-6 34,0!' },
  { curved: '-9,-9! 12,-12 32,-14! 30,11! 10,12 -9,10!', twoEdged: '-8,-10! 8,-11 24,-11! 34,0!' },
  { curved: '-9,-4! 4,3 17,1 25,-5 32,-14! 31,3 20,13 4,13 -9,7!', twoEdged: '-8,-4! 9,-4 2,-14! 20,-12 34,0!' },
  {
    curved: '-9,-9! -1,-10! 2,-4! 8,-12! 11,-5! 18,-13! 21,-6! 32,-14! 27,4 10,9 -9,8!',
    twoEdged: '-8,-5! 0,-12! 3,-6! 11,-12! 14,-6! 22,-11! 34,0!',
  },
  { curved: '-9,-3! 4,-12 18,-14 32,-12! 29,4 15,13 2,11 -9,4!', twoEdged: '-8,-3! 4,-11 16,-12 34,0!' },
  {
    curved: '-9,-6! 6,-8 32,-14! 24,-5 12,-1! 22,2 31,1! 22,11 4,9 -9,7!',
    twoEdged: '-8,-4! 3,-12 27,-14! 17,-7 16,-4! 34,0!',
  },
  {
    curved: '-9,-5! 0,-9 8,-4 17,-10 23,-8 32,-14! 28,0 20,3 12,9 3,5 -9,8!',
    twoEdged: '-8,-5! -1,-10 7,-5 15,-9 22,-4 34,0!',
  },
  {
    curved: '-9,-3! 10,-3 16,-13! 26,-14 32,-11! 31,2 23,13 14,13! 10,4 -9,4!',
    twoEdged: '-8,-3! 10,-4 13,-14! 25,-11 34,0!',
  },
  { curved: '-9,-8! 6,-13 22,-14 32,-13! 18,-4 13,4 12,13! 0,10 -9,8!', twoEdged: '-8,-9! 0,-13! 10,-6 34,0!' },
  {
    curved: '-9,-5! 4,-5! 11,-14! 17,-8! 32,-14! 25,0! 28,10! 14,8! 4,13! 2,6! -9,6!',
    twoEdged: '-8,-4! 6,-5! 10,-14! 18,-6! 34,0!',
  },
];
/** Number of looks with different outlines; later looks use the same outlines again. */
export const OUTLINE_COUNT = blades.length;
/**
 * One entry for five looks: look 17 takes index 3. Seven entries suffice for looks 1 to 35; look
 * 36 would find none and fail in `drawKnife`. `metal` colours the guard, the other three the
 * blade.
 */
const materials = [
  { base: palette.steel, shade: palette.slate, light: '#ffffff', metal: palette.gold },
  { base: '#ff9d3f', shade: '#d8432f', light: '#ffe28a', metal: '#ffd75e' },
  { base: '#5fdc9a', shade: '#1f9a78', light: '#d8ffd9', metal: '#f7f0c0' },
  { base: '#6fdcff', shade: '#2f8fe0', light: '#f0ffff', metal: '#ffffff' },
  { base: '#e58bff', shade: '#8e49d8', light: '#ffe6ff', metal: '#ffd75e' },
  { base: '#ffd84a', shade: '#d98a1f', light: '#fffbd0', metal: '#ff7a6b' },
  { base: '#ff8fb0', shade: '#d13a8a', light: '#fff0c9', metal: '#8ff0ff' },
];
/**
 * Changes with the look, in a cycle of five. As the ten outlines are a multiple of five, an
 * outline keeps its grip: looks 1, 11, 21 and 31 differ in material alone.
 */
const grips = ['#f07a3a', '#4f86f0', '#5cbf62', '#e0506a', '#8a5ae0'];

/**
 * Used for the knife and for its glow, so that both follow the same edge. Looks count from 1,
 * hence the `- 1` before the remainder.
 */
const bladeOutline = (look: number, twoEdged: boolean): string => {
  const blade = blades[(look - 1) % blades.length]!;
  if (!twoEdged) return curve(blade.curved);
  const upper = parsePoints(blade.twoEdged);
  // Points with y = 0 are left out, because the tip belongs to both edges and must not occur
  // twice. The rest is reversed, so that the path runs back from the tip to the handle: look 1
  // continues after 34,0 with 14,6 and then -8,5, and corners stay corners. `reverse` changes the
  // new array, not the table.
  const lower = upper.filter(([, y]) => y !== 0).map(([x, y, corner]): Point => (corner ? [x, -y, 1] : [x, -y]));
  return curve([...upper, ...lower.reverse()]);
};
/** Scales a knife or its glow, so that the knife with its outline fits into a frame of 65 x 31 units. */
const fitIntoFrame = (art: Art) => place(-1.4, 0, art, { scale: 0.945 });

export const knife = (look: number, twoEdged = false): Art =>
  drawKnife(bladeOutline(look, twoEdged), materials[Math.floor((look - 1) / 5)]!, grips[(look - 1) % 5]!, twoEdged);

/** Knives of the knife boss and of two allies. */
export const foreignKnife = (owner: keyof typeof foreignKnives): Art => {
  const { material, grip, blade } = foreignKnives[owner];
  const twoEdged = false;
  return drawKnife(curve(blade), material, grip, twoEdged);
};
/**
 * Declared after the function that reads it, which works because the function runs later; a call
 * while this module is still loading, above this line, would throw.
 */
const foreignKnives = {
  boss: {
    material: { base: '#ff5a4f', shade: '#8a1f45', light: '#ffc2a0', metal: '#3b2a52' },
    grip: '#4a3566',
    blade: '-9,-7! 2,-6! 6,-12! 14,-8 32,-14! 27,0 18,4! 20,11! 8,8 -9,9!',
  },
  ally1: {
    material: { base: '#9df5e4', shade: '#2fa898', light: '#ffffff', metal: '#fff0b8' },
    grip: '#2fc6b4',
    blade: '-9,-3! 6,-9 20,-11 32,-9! 22,3 8,8 -9,5!',
  },
  ally4: {
    material: { base: '#ffd98a', shade: '#e0782c', light: '#ffffff', metal: '#ffffff' },
    grip: '#d9622e',
    blade: '-9,-4! 4,-10 18,-12 32,-11! 24,0 26,8! 10,9 -9,6!',
  },
};

/**
 * Takes `metal` out of the material, so that the remaining colours can be spread into the settings
 * of the blade as they are.
 */
function drawKnife(
  path: string,
  { metal, ...steel }: (typeof materials)[number],
  grip: string,
  twoEdged: boolean,
): Art {
  // Straight along the axis for a two-edged blade, whose halves mirror each other, and bent for a
  // curved one.
  const shine = twoEdged
    ? stroke('M-6 0H20', steel.shade, 2.4)
    : stroke('M-5 1.5Q8 2 17 -2', steel.shade, 2.2, 'opacity=".8"');
  const blade = litFromPoint(path, {
    ...steel,
    lineWidth: 3.4,
    darkEdge: 1.6,
    lightAt: [14, -3],
    lightRadius: 26,
    inside: shine,
  });

  // Three slanted lines, starting at x = -26, -21 and -16. They run from y = -6 to 7 and so cross
  // the whole height of the handle, which spans -4.6 to 5.
  const wraps = repeat(3, (i) => stroke(`M${-26 + 5 * i} -6l-2 13`, darker(grip, 0.6), 1.8));
  const handle = box(-31, -4.6, 22, 9.6, 4.6);
  // Covers the seam at x = -9, where the handle ends and the curved blades begin, so it must be
  // drawn after both. The taller one for two-edged knives is symmetric about the axis.
  const guard = twoEdged ? box(-12.5, -10.5, 6.4, 21, 3) : box(-12.5, -8.5, 6.4, 17.5, 3);
  // After scaling and shifting, a tip at x = 34 with half its line width ends near 32.3, and the
  // handle near -32.2, both just within the 32.5 units on either side of the middle.
  return fitIntoFrame(
    blade +
      litFromPoint(handle, {
        base: grip,
        lineWidth: 3.2,
        darkEdge: 1,
        lightAt: [-20, 0],
        lightRadius: 14,
        inside: wraps,
      }) +
      litFromPoint(guard, { base: metal, lineWidth: 3, darkEdge: 0.8, lightAt: [-9, 0], lightRadius: 12 }),
  );
}

/** A glow around a knife that flies to the ground or lies there. */
export function knifeGlow(look: number, twoEdged = false): Art {
  // Two closed shapes in one path. The handle is 2 units longer than in `drawKnife`, so that it
  // overlaps the blade; the guard has no outline of its own here.
  const path = bladeOutline(look, twoEdged) + box(-31, -4.6, 24, 9.6, 4.6);
  // Width and opacity, the widest and faintest first: the strokes overlap, so the light grows
  // stronger towards the edge of the knife.
  const layers: [number, number][] = [
    [16, 0.28],
    [11, 0.4],
    [6, 0.9],
  ];
  // Needs the same scale and shift as the knife, or the glow would not line up with it. Half of
  // the widest stroke, 8 units, becomes about 7.6.
  return fitIntoFrame(
    layers.map(([width, opacity]) => stroke(path, '#fff3a0', width, `opacity="${opacity}"`)).join(''),
  );
}

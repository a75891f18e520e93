/** The blocks on stage maps: worn slabs on a dark base, with something that grows or lies on their edges. Blocks never
 *  turn, so they are lit from the upper left. */
import { blocks } from '../../src/config/blocks';
import { type Art, filled, outlined, place, repeat, repeatAround, stroke } from '../kit/draw';
import { litFromCorner, litFromPoint } from '../kit/light';
import { box, curve, ellipse, type Point, symmetricCurve } from '../kit/outline';
import { darker, ink, lighter, mix, shadowColor } from '../kit/palette';
import { coral, type Scenery } from './places';

type Circle = readonly [x: number, y: number, radius: number];
/** Round cushions of leaves or moss with one common outline. */
const cushions = (color: string, circles: readonly Circle[]): Art =>
  circles.map(([x, y, r]) => filled(ellipse(x, y, r + 5), ink)).join('') +
  circles
    .map(
      ([x, y, r]) =>
        filled(ellipse(x, y, r), darker(color, 0.36)) +
        filled(ellipse(x, y, r - 3), color) +
        filled(ellipse(x - 1, y - 2, r * 0.5), lighter(color, 0.35), 'opacity=".35"'),
    )
    .join('');

/** What grows or lies on an edge of a block, about 90 x 40 units. */
export const growths = {
  bush: () =>
    cushions('#6fbf8f', [
      [-32, 4, 10],
      [33, 5, 9],
      [-14, -4, 15],
      [17, -1, 13],
      [2, 7, 12],
    ]),
  moss: () => {
    const blossom =
      repeatAround(5, filled(ellipse(0, -5.5, 3.6, 4.6), '#f0c3d0')) + filled(ellipse(0, 0, 2.8), '#f2cf7a');
    return (
      cushions('#8db164', [
        [-33, 3, 9],
        [32, 5, 11],
        [14, -3, 14],
        [-16, -1, 14],
        [0, 8, 11],
      ]) +
      place(-14, -3, blossom) +
      place(17, 0, blossom, { scale: 0.8 })
    );
  },
  embers: () => {
    const lump = curve('-9,-4 -4,-10 6,-9 10,-1 7,8 -2,10 -9,6', 0.35);
    const coal = (x: number, y: number, scale: number, isHot = false) => {
      const colors = isHot
        ? { base: '#e0713a', shade: '#a03c35', light: '#ffc070' }
        : { base: '#7d4a50', shade: '#50303f', light: '#a0605a' };
      const art = litFromPoint(lump, { ...colors, lineWidth: 4.5 / scale, darkEdge: 1.5, lightRadius: 11 });
      return place(x, y, art, { turn: 9 * x, scale });
    };
    return (
      coal(-13, -3, 1.4) +
      coal(15, -3, 1.5, true) +
      coal(-31, 5, 1.1, true) +
      coal(32, 6, 1) +
      coal(0, 7, 1.2, true) +
      coal(18, 10, 0.8)
    );
  },
  snow: () =>
    litFromCorner(curve('-45,2 -36,-11 -14,-15 8,-13 30,-13 45,0 38,12 27,8 18,18 6,9 -8,9 -18,17 -28,9 -38,12'), {
      base: '#d2e3f3',
      shade: '#a5c0e2',
      light: '#eaf3fa',
      lineWidth: 5,
      shadowWidth: 5,
      lightEdge: 2,
    }),
  shells: () => {
    const rib = (i: number) =>
      place(0, 14, outlined(symmetricCurve('0,-32 -6,-27 -3,-4 0,0'), i % 2 ? '#d9b06c' : '#ecd09a', 4), {
        turn: i * 24,
      });
    return (
      place(22, -3, coral(0), { scale: 0.95 }) +
      place(-12, 0, [-2, 2, -1, 1, 0].map(rib).join('')) +
      outlined(ellipse(-37, 9, 6.5), '#dfe3f4', 4.5)
    );
  },
};

/** Outline of a slab. Corners have numbers, clockwise from the upper left one, which is 0. */
function slabOutline(width: number, height: number, brokenCorner: number): string {
  const corners = [
    [0, 0, 1, 1],
    [width, 0, -1, 1],
    [width, height, -1, -1],
    [0, height, 1, -1],
  ] as const;
  const points = corners.flatMap(([x, y, inX, inY], i): Point[] => {
    const rounded: Point[] = [
      [x, y + inY * 10, 1],
      [x + inX * 3, y + inY * 3],
      [x + inX * 10, y, 1],
    ];
    const jagged: Point[] = [
      [x, y + inY * 25, 1],
      [x + inX * 8, y + inY * 19, 1],
      [x + inX * 11, y + inY * 9, 1],
      [x + inX * 23, y, 1],
    ];
    const points = i === brokenCorner ? jagged : rounded;
    return i % 2 ? points.reverse() : points;
  });
  return curve(points);
}

/** Surfaces of slabs: which corner is broken off, and, for a width and height of 100, the outline of a worn, lighter
 *  area, and cracks. */
const surfaces = [
  { brokenCorner: 1, worn: '10,20 40,8 86,14 80,50 50,62 20,80', cracks: 'M62 100L56 78L68 62L58 44M68 62L82 54' },
  { brokenCorner: 0, worn: '14,12 60,9 90,26 92,70 64,56 34,60 12,44', cracks: 'M0 62L16 56L24 70L40 66M24 70L26 84' },
  { brokenCorner: 2, worn: '10,34 30,12 58,20 66,50 88,66 60,88 24,82', cracks: 'M70 0L64 18L74 30L68 44M74 30L90 36' },
];

/** `look` selects one of the surfaces. */
function slab(stone: string, width: number, height: number, look: number): Art {
  const [light, shade] = [lighter(stone, 0.42), darker(stone, 0.45)];
  const fitted = (path: string) =>
    path.replace(/(\d+)([ ,])(\d+)/g, (_, x, separator, y) => `${(x * width) / 100}${separator}${(y * height) / 100}`);
  const { brokenCorner, worn, cracks } = surfaces[look % surfaces.length]!;

  const inside =
    filled(curve(fitted(worn)), mix(stone, light, 0.55)) +
    place(1.5, 2, stroke(fitted(cracks), light, 3)) +
    stroke(fitted(cracks), shade, 3.5);
  const style = { base: stone, shade, light, lineWidth: 5, shadowWidth: 6, lightEdge: 4, inside };
  return litFromCorner(slabOutline(width, height, brokenCorner), style);
}

/** A block with its front side and shadow; (0, 0) is its upper left corner. */
export function block({ stone, growth }: Scenery, kind: number): Art {
  const { width, height } = blocks[kind]!;
  const isWide = width > height;
  const slabCount = Math.max(1, Math.round(isWide ? width / 128 : height / 150));
  const [slabWidth, slabHeight] = isWide ? [width / slabCount, height] : [width, height / slabCount];

  const shadow = filled(box(10, 14, width + 4, height, 18), shadowColor, 'opacity=".34"');
  const base = outlined(box(3, 3, width - 6, height + 8, 10), darker(stone, 0.75), 6);
  const slabs = repeat(slabCount, (i) => {
    const [x, y] = isWide ? [i * slabWidth, 0] : [0, i * slabHeight];
    return place(x + 3, y + 3, slab(stone, slabWidth - 6, slabHeight - 6, i + kind));
  });

  const growthAt = (x: number, scale: number) =>
    growth ? place(x, height - 10 * scale, growths[growth](), { scale }) : '';
  if (!isWide) return shadow + base + slabs + growthAt(width / 2, 0.64);
  // A wall may hide one end of a long block.
  return shadow + base + slabs + growthAt(52, 1) + (slabCount > 1 ? growthAt(width - 44, 0.8) : '');
}

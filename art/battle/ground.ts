/** The ground of a scenery as a seamless tile: quiet areas, large features and small marks, or in gold stages a pattern
 *  of squares. Its colours differ little, so that figures on it are easy to see. */
import { type Art, filled, outlined, place, repeat, seededRandom, stroke } from '../kit/draw';
import { box, curve, ellipse, type Point, toTwoDecimals } from '../kit/outline';
import { darker, mix } from '../kit/palette';
import { emblems, type Scenery } from './places';

export const GROUND_SIZE = 512;

interface Tones {
  ground: string;
  /** Slightly lighter and slightly darker than the ground. */
  pale: string;
  dark: string;
  /** Colour of the cracks in the feature `crust`. */
  crackColor: string;
  emblem: string;
}
type DrawOnGround = (tones: Tones, r: number, random: () => number) => Art;

/** Outline of an uneven disc: its corners are at most r from the middle, before `wide` stretches it sideways. */
const unevenOutline = (r: number, random: () => number, { corners = 8, wide = 1, rough = 0.25 } = {}) =>
  curve(
    Array.from({ length: corners }, (_, i): Point => {
      const angle = (i / corners) * 2 * Math.PI;
      const distance = r * (1 - rough * random());
      return [Math.cos(angle) * distance * wide, Math.sin(angle) * distance];
    }),
    0.5,
  );

/** Small drawings on the ground; r is 14 to 34. */
export const marks = {
  tuft: ({ pale }) => stroke('M-7 0Q-6 -8 -10 -12M0 0Q0 -10 0 -15M7 0Q6 -8 10 -12', pale, 4),
  patch: ({ pale }, r) => filled(ellipse(0, 0, r, r * 0.66), pale),
  ripple: ({ pale }, r) =>
    stroke(`M${-r} 0Q${-r / 2} -8 0 0T${r} 0M${-r * 0.6} 12Q${-r * 0.2} 5 ${r * 0.2} 12`, pale, 4),
  crumbs: ({ dark }) => filled(ellipse(0, 0, 5, 4), dark) + filled(ellipse(13, 5, 3.4, 2.8), dark),
  crack: ({ dark }, r) => stroke(`M${-r * 0.8} -4L${-r * 0.2} 4L${r * 0.2} -5L${r * 0.8} 3`, dark, 3.5),
  emblem: ({ pale, emblem }) => place(0, 0, filled(emblem, pale, 'fill-rule="evenodd"'), { scale: 1.3 }),
} satisfies Record<string, DrawOnGround>;

/** Large drawings on the ground; each scenery has one kind, or none. r is 58 to 76. They are wider than high, so that
 *  nobody mistakes them for enemies. */
export const features = {
  /** Worn stones of an old path. */
  flagstones: ({ ground, pale, dark }, r, random) => {
    const stone = (x: number, y: number, size: number) => {
      const path = unevenOutline(size * r, random, { corners: 6, wide: 1.3, rough: 0.24 });
      const art = place(1, 4, filled(path, mix(ground, dark, 0.8))) + filled(path, mix(ground, pale, 0.8));
      return place(x * r, y * r, art, { turn: 30 * random() - 15 });
    };
    return (
      stone(-0.56, -0.3, 0.42) +
      stone(0.5, -0.42, 0.34) +
      stone(0.14, 0.36, 0.4) +
      stone(-0.78, 0.46, 0.2) +
      stone(1.1, 0.2, 0.24)
    );
  },
  /** Still water with a bright rim. */
  pool: ({ ground, pale, dark }, r, random) => {
    const path = unevenOutline(r, random, { wide: 1.55, rough: 0.36 });
    const ring = place(0.06 * r, 0.04 * r, stroke(path, mix(ground, pale, 0.4), 5), { scale: 0.66 });
    return outlined(path, mix(ground, dark, 0.5), 4.5, pale) + ring;
  },
  /** Dark crust with warm cracks. */
  crust: ({ ground, dark, crackColor }, r, random) => {
    const cracks = repeat(3, (i) => {
      const angle = (i * 2 * Math.PI) / 3 + random();
      const pointAt = (distance: number, angleOffset: number) =>
        `${toTwoDecimals(1.5 * r * distance * Math.cos(angle + angleOffset))} ${toTwoDecimals(r * distance * Math.sin(angle + angleOffset))}`;
      return `M${pointAt(0.06, 0)}L${pointAt(0.26, 0.3)}L${pointAt(0.42, -0.12)}L${pointAt(0.7, 0.1)}M${pointAt(0.42, -0.12)}L${pointAt(0.6, -0.35)}`;
    });
    const path = unevenOutline(r, random, { corners: 11, wide: 1.5, rough: 0.4 });
    return filled(path, mix(ground, dark, 0.65)) + stroke(cracks, crackColor, 3);
  },
  /** Snowdrifts with a dark lower edge. */
  drift: ({ ground, pale, dark }, r, random) => {
    const snowBank = (x: number, y: number, size: number) => {
      const path = unevenOutline(size * r, random, { corners: 9, wide: 1.6, rough: 0.34 });
      return place(
        x * r,
        y * r,
        place(2, 6, filled(path, mix(ground, dark, 0.6))) + filled(path, mix(ground, pale, 0.85)),
      );
    };
    return snowBank(-0.2, 0, 0.72) + snowBank(1, 0.55, 0.3) + snowBank(0.85, -0.55, 0.2);
  },
  /** Ripples in the sand. */
  ribs: ({ ground, pale }, r) =>
    repeat(5, (i) => {
      const [y, length] = [(i - 2) * 0.3 * r, r * (1.4 - 0.24 * Math.abs(i - 2))];
      const x = (i % 2) * 0.2 * r;
      return stroke(
        `M${x - length} ${y}Q${x - length / 2} ${y - 0.24 * r} ${x} ${y}T${x + length} ${y}`,
        mix(ground, pale, 0.9),
        5.5,
      );
    }),
} satisfies Record<string, DrawOnGround>;

type Spot = readonly [x: number, y: number];
/** Positions on the tile: irregular, so that nobody notices how the tile repeats. */
const areaSpots: readonly Spot[] = [
  [70, 60],
  [330, 40],
  [180, 215],
  [440, 215],
  [60, 385],
  [310, 380],
];
const featureSpots: readonly Spot[] = [
  [105, 110],
  [385, 250],
  [185, 430],
];
/** Random positions for small marks: spread out, also across the tile's borders, and not on the features. */
function pickMarkSpots(count: number, random: () => number): Spot[] {
  const spots: Spot[] = [];
  const shortestDistance = (a: number, b: number) => Math.min(Math.abs(a - b), GROUND_SIZE - Math.abs(a - b));
  const distance = ([x, y]: Spot, [px, py]: Spot) => Math.hypot(shortestDistance(x, px), shortestDistance(y, py));
  const roomAround = (spot: Spot) => {
    const toFeatures = featureSpots.map((feature) => distance(spot, feature) - 80);
    return Math.min(...toFeatures, ...spots.map((other) => distance(spot, other)));
  };

  // Of 8 random positions, the one with the most room around it is taken.
  while (spots.length < count) {
    const candidates = Array.from({ length: 8 }, (): Spot => [random() * GROUND_SIZE, random() * GROUND_SIZE]);
    spots.push(candidates.reduce((best, next) => (roomAround(next) > roomAround(best) ? next : best)));
  }
  return spots;
}

/** A drawing near an edge gets a copy beyond the opposite edge, so that neighbouring tiles fit together. */
function repeatAcrossEdges([x, y]: Spot, reach: number, art: Art): Art {
  const isVisible = (position: number) => position > -reach && position < GROUND_SIZE + reach;
  const positionsOfCopies = (position: number) =>
    [position - GROUND_SIZE, position, position + GROUND_SIZE].filter((copy) => isVisible(copy));
  return positionsOfCopies(x)
    .flatMap((copyX) => positionsOfCopies(y).map((copyY) => place(copyX, copyY, art)))
    .join('');
}

/** Draws the whole tile; (0, 0) is its upper left corner. */
export function groundTile({ ground, hedge, floor, feature, emblem }: Scenery): Art {
  const dark = darker(ground, 0.35);
  const tones = {
    ground,
    pale: mix(ground, '#ffffff', 0.09),
    dark,
    crackColor: mix(dark, hedge, 0.4),
    emblem: emblems[emblem],
  };
  const base = filled(box(0, 0, GROUND_SIZE, GROUND_SIZE), ground);
  if (!feature) return base + patternOfSquares(tones);

  // The order of the following steps matters, since they take numbers from the same random series.
  const random = seededRandom(11);
  const drawAt = (spots: readonly Spot[], reach: number, draw: (i: number) => Art) =>
    spots.map((spot, i) => repeatAcrossEdges(spot, reach, draw(i))).join('');

  const quietAreas = drawAt(areaSpots, 200, (i) => {
    const outline = unevenOutline(105 + 40 * random(), random, { wide: 1.2 });
    const isDark = i % 3 === 1;
    return filled(outline, mix(ground, isDark ? dark : tones.pale, 0.36));
  });
  const largeFeatures = drawAt(featureSpots, 130, (i) => features[feature](tones, 58 + 9 * i, random));
  const smallMarks = drawAt(pickMarkSpots(18, random), 60, (i) =>
    marks[floor[i % floor.length]!](tones, 14 + 20 * random()),
  );
  return base + quietAreas + largeFeatures + smallMarks;
}

const patternOfSquares = ({ ground, pale, emblem }: Tones): Art =>
  repeat(16, (i) => {
    const [column, row] = [i % 4, Math.floor(i / 4)];
    const fill = (column + row) % 2 ? pale : mix(ground, pale, 0.35);
    return place(
      column * 128 + 64,
      row * 128 + 64,
      filled(box(-60, -60, 120, 120, 12), fill) + place(0, 0, filled(emblem, ground), { scale: 1.8 }),
    );
  });

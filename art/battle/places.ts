/** The six sceneries of the stages: colours, walls, posts and landmarks. Stage maps rotate walls, so the light
 *  on walls comes from the viewer, not from one side. The ground is dull, so that enemies and coins stand out. */
import { ROCK_IMAGE_SCALE } from '../../src/config/walls';
import {
  type Art,
  clipped,
  filled,
  gradientDisc,
  gradientFilled,
  mixedWith,
  outlined,
  place,
  repeat,
  repeatAround,
  type Stops,
  seededRandom,
  stroke,
  withNewIds,
} from '../kit/draw';
import { litFromPoint } from '../kit/light';
import { box, curve, ellipse, type Point, parsePoints, pointInDirection, star, symmetricCurve } from '../kit/outline';
import { darker, ink, lighter, mix, shadowColor } from '../kit/palette';
import type { growths } from './blocks';
import type { features, marks } from './ground';

/** A blossom with five pointed petals and a hole in the middle. */
function blossom(): string {
  const petals = Array.from({ length: 5 }, (_, i): Point[] => {
    const pointAt = (distance: number, angle: number) => pointInDirection(distance, 180 + 72 * i + angle);
    return [[...pointAt(3.4, -36), 1], pointAt(6.6, -20), [...pointAt(9, 0), 1], pointAt(6.6, 20)];
  });
  return curve(petals.flat(), 0.6) + ellipse(0, 0, 1.8);
}

/** Small emblems, 14 to 17 units wide; each scenery has one of them. */
export const emblems = {
  leaf: curve('-8,0! 0,-5 8,0! 0,5'),
  blossom: blossom(),
  spark: curve('0,-8! 2,-2 8,0! 2,2 0,8! -2,2 -8,0! -2,-2', 0.3),
  flake: 'M-1.5 -8H1.5V8H-1.5ZM-7.7 -2.7L-6.2 -5.3L7.7 2.7L6.2 5.3ZM-7.7 2.7L-6.2 5.3L7.7 -2.7L6.2 -5.3Z',
  lozenge: 'M0 -8L7 0L0 8L-7 0Z',
  ring: `${ellipse(0, 0, 7)}${ellipse(0, 0, 3.5)}`,
};

/** The branches of three corals: angle from straight up, in degrees, and length. */
const coralBranches = [
  '-72,20 -38,30 -6,27 32,32 68,22',
  '-64,26 -30,32 2,22 30,33 70,24',
  '-76,24 -44,22 -10,32 26,28 60,20',
];

/** A fan of branches with short twigs and pale tips, about 60 x 46 units; it grows upwards from (0, 21). `shape` is an
 *  index of `coralBranches`. */
export function coral(shape: number, { color = '#ff9670', line = ink } = {}): Art {
  const stem = 'M0 18V12';
  const branch = (length: number) => `M0 0V${-length}M0 ${-0.5 * length}l6.5 -5.5M0 ${-0.7 * length}l-6.5 -5.5`;
  const tips = (length: number) => `M0 ${-length}v0M6.5 ${-0.5 * length - 5.5}v0M-6.5 ${-0.7 * length - 5.5}v0`;
  const onBranches = (pathFor: (length: number) => string, fill: string, width: number) =>
    parsePoints(coralBranches[shape]!)
      .map(([turn, length]) => place(0, 13, stroke(pathFor(length), fill, width), { turn }))
      .join('');

  return (
    stroke(stem, line, 17) +
    onBranches(branch, line, 11) +
    stroke(stem, color, 11) +
    onBranches(branch, color, 5) +
    onBranches(tips, lighter(color, 0.5), 3)
  );
}

/** A starfish, 40 units wide. */
function starfish(): Art {
  const arms = star(5, 14, 6);
  const ridges = repeatAround(5, stroke('M0 -3V-12', '#e6d6f2', 2.5));
  return outlined(arms, '#3d4a78', 12, '#3d4a78') + outlined(arms, '#b798d4', 6, '#b798d4') + ridges;
}

const disc = (radius: number, fill: string, line = 5) =>
  line ? outlined(ellipse(0, 0, radius), fill, line) : filled(ellipse(0, 0, radius), fill);
const petals = (count: number, from: number, to: number, halfWidth: number, fill: string, line = 5, turn = 0) => {
  const middle = from + (to - from) * 0.62;
  const petal = symmetricCurve(`0,${-to} ${-halfWidth},${-middle} ${-halfWidth * 0.55},${-from} 0,${-from + 6}`);
  return repeatAround(count, outlined(petal, fill, line), turn);
};

/** A large emblem for each scenery, seen from above; its radius is about 100 units. */
const landmarks = {
  rose: () =>
    petals(9, 40, 98, 36, '#a86fa8') +
    petals(8, 22, 70, 30, '#c284b8', 5, 20) +
    petals(6, 8, 46, 22, '#dba0c8') +
    disc(15, '#f0c878'),
  lily: () => {
    const leaf = curve('0,-40 -20,-36 -38,-12 -32,16 0,26 32,16 38,-12 20,-36');
    const veins = stroke('M0 10V-22M-12 6L-20 -12M12 6L20 -12', '#578a63', 4);
    return (
      disc(96, '#56959c', 0) +
      repeatAround(4, place(0, -48, outlined(leaf, '#69a068') + veins), 45) +
      petals(8, 8, 54, 17, '#dd9db6') +
      petals(8, 6, 36, 12, '#f0c3d0', 4, 22.5) +
      disc(11, '#f2cf7a', 4)
    );
  },
  flames: () => {
    const flame = symmetricCurve('0,-93! -6,-74 -20,-54 -16,-34 0,-24');
    const brightMiddle = symmetricCurve('0,-74! -4,-62 -10,-50 -8,-40 0,-35');
    return (
      disc(96, '#96583f', 0) +
      repeatAround(8, outlined(flame, '#c8703a'), 22.5) +
      repeatAround(8, outlined(flame, '#d5943f') + filled(brightMiddle, '#eabf69')) +
      disc(27, '#d5943f') +
      disc(15, '#eabf69', 0)
    );
  },
  crystal: () =>
    disc(96, '#7f98bf', 0) +
    petals(6, 10, 96, 19, '#b4d3ee') +
    petals(6, 6, 56, 13, '#d3e8f6', 4, 30) +
    disc(13, '#eaf6fc', 4),
  hoard: () => {
    const coin = (distance: number, angle: number, turn: number) => {
      const [x, y] = pointInDirection(distance, angle);
      return place(
        x,
        y,
        litFromPoint(ellipse(0, 0, 25), {
          base: turn % 3 ? '#d9a441' : '#e8bb58',
          shade: '#a8692f',
          light: '#f3d587',
          lineWidth: 5,
          darkEdge: 2,
          lightRadius: 26,
          inside: filled(emblems.lozenge, '#b97c33'),
        }),
        { turn },
      );
    };
    return (
      repeat(11, (i) => coin(80, 12 + (i * 360) / 11, i * 37)) +
      repeat(6, (i) => coin(44, i * 60, i * 41)) +
      coin(0, 0, 15)
    );
  },
  shell: () => {
    const rib = (i: number) => {
      const shorter = Math.abs(i) * 7;
      const path = symmetricCurve(`0,${-134 + shorter} -17,${-112 + shorter} -7,-10 0,0`);
      return place(0, 56, outlined(path, i % 2 ? '#d9b06c' : '#ecd09a'), { turn: i * 18 });
    };
    const pearl = { base: '#dfe3f4', shade: '#a9a6cf', light: '#ffffff', lineWidth: 5, darkEdge: 2, lightRadius: 20 };
    return (
      disc(96, '#8d8aa6', 0) +
      [-4, 4, -3, 3, -2, 2, -1, 1, 0].map(rib).join('') +
      litFromPoint(ellipse(0, 52, 21), { ...pearl, lightAt: [0, 50] })
    );
  },
};

const LANDMARK_RADIUS = 98;

export interface Scenery {
  ground: string;
  stone: string;
  hedge: string;
  /** Whether corals grow on the hedge; otherwise small emblems lie there. */
  hasCorals?: true;
  emblem: keyof typeof emblems;
  /** Drawings on the ground: a large one and small ones. Without `feature` there is a pattern of squares instead. */
  feature?: keyof typeof features;
  floor: readonly (keyof typeof marks)[];
  landmark: keyof typeof landmarks;
  /** What grows or lies on the blocks. Gold stages have no blocks. */
  growth?: keyof typeof growths;
}
export const sceneries: Readonly<Record<number, Scenery>> = {
  // Scenery 1: a garden at dusk.
  1: {
    ground: '#5a4f86',
    stone: '#8f7fc0',
    hedge: '#6fbf8f',
    emblem: 'leaf',
    feature: 'flagstones',
    floor: ['tuft', 'crumbs'],
    landmark: 'rose',
    growth: 'bush',
  },
  // Scenery 2: a pond with moss.
  2: {
    ground: '#3f6d72',
    stone: '#79b3a6',
    hedge: '#f2b65a',
    emblem: 'blossom',
    feature: 'pool',
    floor: ['tuft', 'ripple', 'patch'],
    landmark: 'lily',
    growth: 'moss',
  },
  // Scenery 3: a yard with embers.
  3: {
    ground: '#7a5a5c',
    stone: '#8f8b9c',
    hedge: '#e0833f',
    emblem: 'spark',
    feature: 'crust',
    floor: ['crack', 'patch', 'crumbs'],
    landmark: 'flames',
    growth: 'embers',
  },
  // Scenery 4: a terrace in frost.
  4: {
    ground: '#57628a',
    stone: '#a9bce0',
    hedge: '#8ecbe8',
    emblem: 'flake',
    feature: 'drift',
    floor: ['emblem', 'crumbs'],
    landmark: 'crystal',
    growth: 'snow',
  },
  // Scenery 5: the treasure vault of the gold stages.
  5: { ground: '#64425f', stone: '#d9a441', hedge: '#a8385a', emblem: 'lozenge', floor: [], landmark: 'hoard' },
  // Scenery 6: a reef at night.
  6: {
    ground: '#33587c',
    stone: '#6c93c8',
    hedge: '#3f9c8f',
    hasCorals: true,
    emblem: 'ring',
    feature: 'ribs',
    floor: ['emblem', 'crumbs'],
    landmark: 'shell',
    growth: 'shells',
  },
};

/** Colours of a scenery's stones and hedge. */
const stoneAndHedgeColors = ({ stone, hedge }: Scenery) => ({
  stone: { base: stone, shade: darker(stone, 0.45), light: lighter(stone, 0.4), lineWidth: 5.5 },
  hedge: { dark: darker(hedge, 0.36), base: hedge, light: lighter(hedge, 0.35) },
});

/** A stone along a wall's edge; the light falls on `middle`. */
const rimStone = (outline: string, middle: readonly [number, number], scenery: Scenery): Art =>
  litFromPoint(outline, { ...stoneAndHedgeColors(scenery).stone, darkEdge: 4, lightAt: middle, lightRadius: 34 });
/** A round bush of a hedge. */
function bush(x: number, y: number, radius: number, scenery: Scenery): Art {
  const { dark, base, light } = stoneAndHedgeColors(scenery).hedge;
  return (
    filled(ellipse(x, y, radius), dark) +
    filled(ellipse(x, y, radius - 3.5), base) +
    filled(ellipse(x, y, radius * 0.5), light, 'opacity=".3"')
  );
}

/** Height of the front part of most walls. It lies outside the wall's collider, so the hero can stand there. */
const FRINGE_HEIGHT = 36;
const TILE_WIDTH = 119;
/** The shadow in front of a wall, from its outer edge to the wall. It is dark only beside the wall: a straight wall may
 *  end at a post, and there the post's darker shadow has to hide where this one stops. */
const wallShadow: Stops = [
  [0, shadowColor, 0],
  [0.5, shadowColor, 0.06],
  [0.75, shadowColor, 0.17],
  [1, shadowColor, 0.4],
];

/** A wall, `tiles` x 119 + 1 units long; (0, 0) is its upper left corner. The upper edge faces the battle: stones, then
 *  a hedge. Copies side by side fit together. */
export function wall(scenery: Scenery, { tiles = 1, height = 500, fringe = FRINGE_HEIGHT } = {}): Art {
  const width = TILE_WIDTH;
  const { hedge } = stoneAndHedgeColors(scenery);
  const random = seededRandom(5);

  // Repeats a drawing in every tile and once beyond each end, so that copies of the wall fit together.
  const inAllTiles = (art: Art) => repeat(tiles + 2, (i) => place((i - 1) * width, 0, art));
  const bushPerTile = ([x, y, r]: readonly number[]) => inAllTiles(bush(x!, y!, r!, scenery));
  const emblemPerTile = (x: number, y: number, fill: string, turn: number, scale = 1) =>
    inAllTiles(place(x, y, filled(emblems[scenery.emblem], fill, 'fill-rule="evenodd"'), { turn, scale }));
  const rimStonePerTile = (x: number, w: number) =>
    inAllTiles(rimStone(box(x, fringe + 5, w, 50, 15), [x + w / 2, fringe + 28], scenery));

  // Bushes are circles: x, y and radius.
  const top = fringe - FRINGE_HEIGHT;
  const frontBushes = [
    [14, 98 + top, 24],
    [74, 97 + top, 27],
    [44, 101 + top, 22],
    [104, 100 + top, 20],
  ];
  const backBushes = Array.from({ length: 26 }, (_, i) => {
    const row = Math.floor(i / 2);
    return [((i % 2) * 60 + row * 31 + random() * 14) % width, top + 132 + row * 29 + random() * 8, 21 + random() * 8];
  });
  const emblemsOnHedge = () =>
    repeat(12, (i) => emblemPerTile(random() * width, top + 112 + i * 32, hedge.light, random() * 180));
  const coralsOnHedge = () => {
    const coralPerTile = (x: number, y: number, scale: number, turn: number, art: Art) =>
      inAllTiles(place(x, top + y, art, { scale, turn }));
    const quietColor = mix('#8f86d0', hedge.dark, 0.5);
    const backRows = repeat(8, (i) =>
      coralPerTile((i * 47 + 20) % width, 430 - 36 * i, 0.9, 0, coral(i % 3, { color: quietColor, line: hedge.dark })),
    );
    // The front row begins behind the part of a side wall that a phone shows, since cut corals could look like fingers.
    return (
      backRows +
      coralPerTile(22, 118, 0.8, -14, coral(1, { line: hedge.dark })) +
      coralPerTile(76, 121, 1.05, 6, coral(0, { line: hedge.dark }))
    );
  };
  // Behind its first row of bushes the hedge lies in shade: a wide bright hedge would draw the eye away from the battle.
  const shadeOnHedge: Stops = [
    [0, '#2c2148', 0],
    [64 / height, '#2c2148', 0.8],
  ];
  const groundEmblemColor = mix(scenery.ground, scenery.hedge, 0.4);

  // One unit longer: a wall that ended within a pixel would leave a thin gap.
  const length = tiles * width + 1;
  return clipped(
    box(0, 0, length, height),
    gradientFilled(box(0, 0, length, fringe + 2), wallShadow) +
      emblemPerTile(22, 22, groundEmblemColor, 40, 0.9) +
      emblemPerTile(84, 30, groundEmblemColor, 110, 0.9) +
      filled(box(0, fringe, length, height - fringe), ink) +
      rimStonePerTile(3, 52) +
      rimStonePerTile(61, 55) +
      frontBushes.map(([x, y, r]) => inAllTiles(place(x!, y!, disc(r!, ink, 10)))).join('') +
      filled(box(0, top + 104, length, height), hedge.dark) +
      backBushes.reverse().map(bushPerTile).join('') +
      frontBushes.map(bushPerTile).join('') +
      (scenery.hasCorals ? coralsOnHedge() : `<g opacity=".8">${emblemsOnHedge()}</g>`) +
      gradientFilled(box(0, top + 108, length, height), shadeOnHedge),
  );
}

/** A round wall: rim stones on a shadow, bushes inside them if `bushy`, and the landmark in the middle. */
function roundWallWithLandmark(scenery: Scenery, radius: number, { bushy } = { bushy: true }): Art {
  const { hedge } = stoneAndHedgeColors(scenery);
  const stoneCount = 4 * Math.round(radius / 36);

  const shadowStop = (distance: number, opacity: number) =>
    [(radius + distance) / (radius + FRINGE_HEIGHT), shadowColor, opacity] as const;
  const shadow = gradientDisc(radius + FRINGE_HEIGHT, [
    shadowStop(0, 0.84),
    shadowStop(11, 0.52),
    shadowStop(23, 0.17),
    shadowStop(FRINGE_HEIGHT, 0),
  ]);

  const [outer, inner] = [radius - 5, radius - 45];
  const halfStoneWidth = (distanceFromMiddle: number) => distanceFromMiddle * Math.tan(Math.PI / stoneCount) - 3;
  const [outerX, innerX] = [halfStoneWidth(outer), halfStoneWidth(inner)];
  const outerEdge = `${-outerX},${-outer} 0,${-outer - 3} ${outerX},${-outer}`;
  const innerEdge = `${innerX},${-inner} ${-innerX},${-inner}`;
  const stoneOutline = curve(`${outerEdge} ${innerEdge}`, 0.35);
  const stone = rimStone(stoneOutline, [0, 25 - radius], scenery);
  const rim = disc(radius, ink, 0) + repeatAround(stoneCount, stone, 180 / stoneCount);

  const plainBush = filled(ellipse(0, 0, 23), hedge.dark) + filled(ellipse(0, 0, 23 - 3.5), hedge.base);
  // What grows on each quarter of the hedge: its angle and size. Nothing grows where the map joins two quarters.
  const seaGrowth = () => {
    const growAt = (angle: number, scale: number, art: Art, turn = 0) =>
      place(0, 0, place(0, 69 - radius, art, { scale, turn }), { turn: angle });
    return repeatAround(
      4,
      growAt(15, 0.85, coral(0, { line: hedge.dark })) +
        growAt(33, 0.8, starfish(), 20) +
        growAt(54, 0.75, coral(1, { line: hedge.dark }), -8) +
        growAt(75, 0.6, starfish(), 60),
    );
  };
  const bushes =
    disc(radius - 48, ink, 10) +
    disc(radius - 48, hedge.dark, 0) +
    repeatAround(stoneCount, place(0, 62 - radius, plainBush)) +
    (scenery.hasCorals ? seaGrowth() : '');

  const innerRadius = radius - (bushy ? 92 : 46);
  const landmark = place(0, 0, landmarks[scenery.landmark](), { scale: (innerRadius - 4) / LANDMARK_RADIUS });
  return shadow + rim + (bushy ? bushes : '') + disc(innerRadius, ink, 0) + landmark;
}

/** A quarter of a round post, 275 x 272 units; the post's middle is in the lower right corner. */
export const quarterPost = (scenery: Scenery): Art => place(275, 272, roundWallWithLandmark(scenery, 240));
/** The landmark in a ring of stones, 208 units wide without its shadow. */
export const decoration = (scenery: Scenery): Art => place(0, 0, roundWallWithLandmark(scenery, 104, { bushy: false }));
/** Left half of a round rock with its shadow, 369 x 444 units. Stage maps add the mirror image, and scale both to a
 *  circle. */
export const halfRock = (scenery: Scenery): Art =>
  `<g transform="translate(369 222) scale(${369 / 222} 1)">${roundWallWithLandmark(scenery, 222 / ROCK_IMAGE_SCALE)}</g>`;

/** A corner of walls, 500 x 500 units. Its tip, at the lower right, is rounded. */
export function corner(scenery: Scenery): Art {
  const edge = wall(scenery, { tiles: 5, fringe: 3 });
  const outline = 'M0 0H497V447A50 50 0 0 1 447 497H0Z';

  // A stone and a bush hide the seam where the two walls meet.
  const stone = rimStone(box(434, 434, 58, 58, 15), [463, 463], scenery);
  const [at, radius] = [427, 27];
  const bushOutline = clipped(box(at, at, 50, 50), filled(ellipse(at, at, radius + 5), ink));
  const tip = scenery.hasCorals
    ? place(at, at, coral(0, { line: stoneAndHedgeColors(scenery).hedge.dark }), { turn: 135 })
    : '';

  // `isolation` clips the wall as a whole. If each layer were clipped alone, a thin line would stay along the diagonal.
  const sideWall = `<g style="isolation:isolate">${place(500, -50, withNewIds(edge), { turn: 90 })}</g>`;

  return clipped(
    outline,
    place(550, 500, edge, { turn: 180 }) +
      clipped('M0 0L500 500V0Z', sideWall) +
      stone +
      bushOutline +
      bush(at, at, radius, scenery) +
      tip +
      stroke('M497 0V447A50 50 0 0 1 447 497H0', ink, 12),
  );
}

/** The stone in the middle of the gate that ends a stage, 398 x 289 units. The upper 24 are outside its collider. */
export function gateStone(scenery: Scenery): Art {
  const { stone } = stoneAndHedgeColors(scenery);
  const shadow = gradientFilled(box(0, 0, 398, 26), wallShadow);
  const slab = litFromPoint(box(6, 29, 386, 300, 58), {
    ...stone,
    lineWidth: 6,
    darkEdge: 12,
    lightAt: [199, 150],
    lightRadius: 230,
  });
  const groove = stroke(box(32, 55, 334, 300, 38), stone.shade, 5, 'opacity=".7"');
  const landmark = mixedWith(disc(101, ink, 0) + landmarks[scenery.landmark](), scenery.stone, 0.5);
  return shadow + filled(box(0, 24, 398, 265), ink) + slab + groove + place(199, 172, landmark);
}
/** The wall on either side of the gate's middle stone, 709 x 323 units. The upper 41 are outside its collider. */
export function gateWall(scenery: Scenery): Art {
  const { stone } = stoneAndHedgeColors(scenery);
  const pillar =
    filled(box(-2, 41, 98, 290, 12), ink) +
    litFromPoint(box(5, 46, 86, 86, 22), { ...stone, darkEdge: 6, lightAt: [48, 88], lightRadius: 56 }) +
    place(48, 89, filled(emblems[scenery.emblem], stone.shade, 'fill-rule="evenodd"'), { scale: 2.4 }) +
    litFromPoint(box(5, 138, 86, 86, 22), { ...stone, darkEdge: 6, lightAt: [48, 181], lightRadius: 56 }) +
    litFromPoint(box(5, 230, 86, 110, 22), { ...stone, darkEdge: 6, lightAt: [48, 274], lightRadius: 56 });
  return (
    wall(scenery, { tiles: 6, height: 323, fringe: 41 }) + pillar + place(709, 0, withNewIds(pillar), { flip: true })
  );
}

/** The layouts of stages by name: the path along which the view moves, its walls, and obstacles. */
import { blocks } from '../../src/config/blocks';
import {
  type Corner,
  type Course,
  headingVectors,
  type Leg,
  makeCourse,
  manhattanDistance,
  rock,
  roundPost,
} from './course';

const blockIds = { long: 1, middle: 2, small: 3, column: 4, pillar: 5, post: 6 } as const;

/** Least distance from a row of obstacles to the end of the path, in map units, if a boss waits there. */
const bossField = 1100;
/** If a path to a boss bends, its first and last straight parts are this much shorter than in other stages. */
const shorterBeforeBoss = { first: 640, last: 200 } as const;
/** Least distance from a row of obstacles to the first bend of the path, in map units. */
const bendField = 400;
const rockRadius = { stone: 85, boulder: 130, crag: 330 } as const;

/** What can stand along the path. A bulge is a round part of a side wall. */
type Form = keyof typeof blockIds | keyof typeof rockRadius | 'bulge';

interface Layout {
  /** The path, "up 1900, right 1000": direction and rough length of each straight part. */
  legs: string;
  /** Rows of obstacles, repeated along the first straight part of the path. "small -90, post 120" is a row of two, 90
   *  to the left and 120 to the right of the path (mirrored in odd stages). Each stage uses one of the three lists. */
  looks?: readonly (readonly string[])[];
  /** Least distance between two rows of obstacles, in map units. */
  gap?: number;
  /** Wide and narrow parts of a straight path. "1100 -305 620" is a part at least 1100 long, which reaches
   *  305 to the left and 620 to the right of the path (mirrored in odd stages). Each stage uses one of three lists. */
  stretches?: readonly (readonly string[])[];
  corners?: Corner;
  /** The whole path lies in one hall without obstacles. */
  hall?: true;
}

/** When you add a layout: if a block reaches far into a side wall, the middle of the block must be inside the wall, or
 *  the block could push the hero into the wall. The passage beside a bulge (radius 240) must be at least 400 wide.
 *  Enemies that follow the hero walk under walls and rocks, but around blocks. */
const layouts = {
  straight: {
    legs: 'up 2300',
    looks: [['bulge -475', 'bulge 475'], ['bulge -475', 'bulge -475', 'bulge 475'], ['bulge -475, bulge 475']],
    gap: 520,
  },
  islands: {
    legs: 'up 2600',
    looks: [
      ['small -90', 'small 90', 'small 0'],
      ['middle -70', 'post 120'],
      ['post -120', 'small 60', 'post 0'],
    ],
    gap: 430,
  },
  slalom: {
    legs: 'up 2700',
    looks: [
      ['long -335', 'long 335'],
      ['long -335', 'middle 325', 'middle -325', 'long 335'],
      ['long -335', 'long -335', 'long 335'],
    ],
    gap: 420,
  },
  gates: {
    legs: 'up 2500',
    looks: [
      ['middle -335, middle 335'],
      ['long -360, small 320', 'small -320, long 360'],
      ['middle -335, middle 335', 'small 0'],
    ],
    gap: 560,
  },
  lanes: {
    legs: 'up 2600',
    looks: [
      ['column 0', 'pillar 0'],
      ['column -100', 'column 100'],
      ['pillar 0', 'post -140, post 140'],
    ],
    gap: 620,
  },
  pillars: {
    legs: 'up 2500',
    looks: [['post -124, post 124', 'small 0'], ['post -124, post 124'], ['pillar -124, pillar 124', 'small 0']],
    gap: 420,
  },
  bays: {
    legs: 'up 2600',
    looks: [
      ['bulge 385', 'bulge -385'],
      ['bulge 385', 'bulge 385', 'bulge -385'],
      ['bulge 385', 'bulge -450, bulge 450'],
    ],
    gap: 560,
  },
  narrows: {
    legs: 'up 2500',
    looks: [['bulge -450, bulge 450'], ['bulge -450, bulge 450', 'bulge 400'], ['bulge -430', 'bulge -450, bulge 450']],
    gap: 640,
  },
  east: {
    legs: 'right 2000',
    looks: [['bulge -740', 'bulge 740'], ['bulge 740'], ['bulge -740, bulge 740']],
    gap: 540,
  },
  west: { legs: 'left 2000', looks: [['bulge -740, bulge 740'], ['bulge -740', 'bulge 740'], ['bulge 740']], gap: 540 },
  reef: {
    legs: 'right 2200',
    looks: [
      ['column -330', 'column 330', 'small 0'],
      ['pillar -400, pillar 400', 'middle 0'],
      ['column -330', 'small 330, small -100', 'column 200'],
    ],
    gap: 380,
  },
  colonnade: {
    legs: 'left 2200',
    looks: [
      ['post -420, post 0, post 420', 'post -210, post 210'],
      ['post -420, pillar 0, post 420'],
      ['pillar -300, pillar 300', 'post 0'],
    ],
    gap: 460,
  },
  L: { legs: 'up 1900, right 1000' },
  J: { legs: 'up 1900, left 1000' },
  step: { legs: 'right 1300, up 1500' },
  hook: { legs: 'left 1300, up 1500' },
  S: { legs: 'up 1600, right 1000, up 1100' },
  Z: { legs: 'up 1600, left 1000, up 1100' },
  stairs: { legs: 'right 1000, up 1000, right 900, up 900' },
  terrace: { legs: 'left 1000, up 1000, left 900, up 900' },
  U: { legs: 'right 1200, up 1950, left 900' },
  C: { legs: 'left 1200, up 1950, right 900' },
  plunge: { legs: 'right 1300, down 1800, right 900' },
  boulders: {
    legs: 'up 2600',
    looks: [
      ['boulder 0'],
      ['stone -130', 'stone 130', 'stone 0'],
      ['boulder -310, stone 100', 'boulder 310, stone -100'],
    ],
    gap: 440,
  },
  orchard: {
    legs: 'right 2300',
    looks: [
      ['stone -400, stone 0, stone 400', 'stone -200, stone 200'],
      ['boulder -300, boulder 300', 'boulder 0'],
      ['stone -400, boulder 100', 'boulder -100, stone 400'],
    ],
    gap: 400,
  },
  lagoon: {
    legs: 'left 2400',
    looks: [['crag 640', 'crag -640'], ['crag 700, crag -700'], ['crag 640', 'boulder 0', 'crag -640']],
    gap: 620,
  },
  bricks: {
    legs: 'up 2600',
    looks: [
      ['small -215, small 215', 'small 0'],
      ['middle -180', 'middle 180'],
      ['middle 0', 'small -215, small 215', 'small 0'],
    ],
    gap: 330,
  },
  // With a smaller `gap`, the last cross could be so near the end of the path that enemies get trapped behind it
  crosses: {
    legs: 'left 2400',
    looks: [
      ['post -549, long -300, post -51', 'post 51, long 300, post 549'],
      ['post -239, long 0, post 239', 'post -430, small 0, post 430'],
      ['post 249, long 0, post -249', 'middle -420, middle 420'],
    ],
    gap: 800,
  },
  halls: {
    legs: 'up 2700',
    stretches: [
      ['1250 -305 305', '560 -600 600', '540 -305 305', '0 -600 600'],
      ['900 -600 600', '600 -305 305', '560 -600 600', '0 -305 305'],
      ['1500 -305 305', '0 -600 600'],
    ],
    corners: 'square',
  },
  niches: {
    legs: 'up 2700',
    stretches: [
      ['1200 -305 305', '480 -600 305', '480 -305 600', '0 -305 305'],
      ['1200 -305 305', '480 -600 305', '540 -305 305', '480 -600 305', '0 -305 305'],
      ['1000 -305 600', '620 -600 305', '0 -305 600'],
    ],
    corners: 'square',
  },
  // Each narrow part must be over 500 long, and over 500 narrower than the others, to hold the image of a corner block
  locks: {
    legs: 'right 2500',
    stretches: [
      ['1100 -620 620', '580 -110 620', '0 -620 620'],
      ['800 -620 620', '580 -620 110', '0 -620 620'],
      ['800 -620 620', '580 -110 620', '400 -620 620', '580 -620 110', '0 -620 620'],
    ],
    corners: 'square',
  },
  chicane: {
    legs: 'up 2700',
    stretches: [
      ['1100 -600 180', '600 -180 600', '600 -600 180', '0 -180 600'],
      ['1250 -180 600', '700 -600 180', '0 -180 600'],
      ['900 -180 600', '560 -600 180', '560 -180 600', '0 -600 180'],
    ],
    corners: 'square',
  },
  avenue: {
    legs: 'up 3000, right 800',
    looks: [['post -124, post 124'], ['post -124, post 124', 'small 0'], ['small -215, small 215', 'post 0']],
    gap: 420,
  },
  quay: {
    legs: 'right 2700, up 900',
    looks: [
      ['column -330', 'column 330'],
      ['pillar -400, pillar 400', 'middle 0'],
      ['post -420, post 0, post 420', 'post -210, post 210'],
    ],
    gap: 380,
  },
  ravine: {
    legs: 'left 2700, up 900',
    looks: [
      ['boulder -300, boulder 300', 'boulder 0'],
      ['crag 700, crag -700', 'stone 0'],
      ['stone -400, boulder 100', 'boulder -100, stone 400'],
    ],
    gap: 420,
  },
  bastion: { legs: 'up 1500, left 900, up 900, left 800', corners: 'square' },
  // Layouts for gold stages, in which all walls must be straight: there are no images of other walls
  atrium: { legs: 'up 1100, right 700', hall: true },
  court: { legs: 'up 1100, left 700', hall: true },
  cloister: { legs: 'right 850, up 950', hall: true },
  crypt: { legs: 'left 850, up 950', hall: true },
  rotunda: { legs: 'right 700, up 1100, left 700', hall: true },
  treasury: { legs: 'left 700, up 1100, right 700', hall: true },
  nave: { legs: 'up 1050, right 500, up 650', hall: true },
} as const satisfies Record<string, Layout>;

export type LayoutName = keyof typeof layouts;
export const layoutNames = Object.keys(layouts) as LayoutName[];

export interface LayoutMap extends Course {
  bL: { id: number; x: number; y: number }[];
  /** Length of the path, in map units. */
  length: number;
}

const readPairs = (text: string): [word: string, number: number][] =>
  text.split(', ').map((pair) => {
    const [word, number] = pair.split(' ');
    return [word!, Number(number)];
  });

/** Makes the map of a layout, without enemies. It depends on the stage's number, and repeats after 42 stages. Near a
 *  boss, obstacles are left out, and if the path bends, it is shorter. */
export function layoutMap(name: LayoutName, level: number, boss = false): LayoutMap {
  const { legs: text, looks, stretches, gap = 0, corners, hall }: Layout = layouts[name];
  const isMirrored = level % 2 !== 0;
  const version = level % 3;
  const sizeStep = level % 7;

  const legs = readPairs(text) as [Leg[0], number][];
  const firstLeg = legs[0]!;
  const hasBends = legs.length > 1;
  if (hasBends) {
    // the bends move from stage to stage: what the first straight part of the path loses, the last one gets
    const stepsFromMiddle = ((8 * level) % 21) - 10;
    const shift = (hall || boss ? 16 : 32) * stepsFromMiddle;
    firstLeg[1] += shift - (boss ? shorterBeforeBoss.first : 0);
    legs.at(-1)![1] -= shift + (boss ? shorterBeforeBoss.last : 0);
  } else firstLeg[1] += 40 * sizeStep;

  const map = makeCourse(legs, {
    corners,
    posts: hasBends && !hall && !isMirrored,
    hall: hall && { x: 305, y: 620 },
    stretches: stretches?.[version]?.map((stretch) => {
      const [shortest, from, to] = stretch.split(' ').map(Number) as [number, number, number];
      const length = shortest + 25 * sizeStep;
      return isMirrored ? [length, -to, -from] : [length, from, to];
    }),
  });

  const [heading, firstLength] = firstLeg;
  const [ahead, start] = [headingVectors[heading], map.vL[0]!];
  const side = isMirrored ? -1 : 1;
  const pointAt = (along: number, across: number) => ({
    x: start.x + ahead.x * along + ahead.y * across * side,
    y: start.y + ahead.y * along - ahead.x * across * side,
  });
  const lastRowBefore = hasBends ? -bendField : 200;
  const end = firstLength + (boss ? -bossField : lastRowBefore);
  const { rocks, bL } = makeObstacles(looks?.[version] ?? [], gap * (1 + 0.05 * sizeStep), end, pointAt);

  const length = legs.reduce((sum, [, legLength]) => sum + legLength, 0);
  return { ...map, wL: [...map.wL, ...rocks], bL, length };
}

/** Makes the obstacles along the first straight part of the path, up to the distance `end`. `pointAt` returns the point
 *  that lies `along` map units from the start of the path, and `across` to its right (in odd stages: to its left). */
function makeObstacles(
  rows: readonly string[],
  gap: number,
  end: number,
  pointAt: (along: number, across: number) => { x: number; y: number },
): { rocks: object[]; bL: LayoutMap['bL'] } {
  const rocks: object[] = [];
  const bL: LayoutMap['bL'] = [];
  if (rows.length === 0) return { rocks, bL };

  const firstRowAt = 1250;
  for (let along = firstRowAt, i = 0; along < end; along += gap, i++) {
    const row = readPairs(rows[i % rows.length]!) as [Form, number][];
    for (const [form, across] of row) {
      const point = pointAt(along, across);
      if (form === 'bulge') rocks.push(...roundPost(point));
      else if (form in rockRadius) rocks.push(rock(point, rockRadius[form as keyof typeof rockRadius]));
      else {
        const id = blockIds[form as keyof typeof blockIds];
        const offset = blocks[id]!;
        bL.push({ id, x: Math.round(point.x - offset.x), y: Math.round(point.y - offset.y) });
      }
    }
  }
  return { rocks, bL };
}

/** Returns the point of the path at this distance from its start. Beyond its end, the path goes straight on. */
export function pointAtDistance({ vL }: Pick<LayoutMap, 'vL'>, distance: number): { x: number; y: number } {
  let rest = distance;
  for (let i = 1; ; i++) {
    const [from, to] = [vL[i - 1]!, vL[i]!];
    const legLength = manhattanDistance(from, to);
    const isLastLeg = i === vL.length - 1;
    if (rest <= legLength || isLastLeg) {
      const share = rest / legLength;
      return { x: Math.round(from.x + (to.x - from.x) * share), y: Math.round(from.y + (to.y - from.y) * share) };
    }
    rest -= legLength;
  }
}

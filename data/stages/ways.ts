/** The layouts of stages by name: how the way runs, and the blocks along it. */
import { type Course, course, type Leg, steps } from './course';

/** Numbers of the blocks, by form. */
const [long, middle, small, column, pillar, post] = [1, 2, 3, 4, 5, 6];
/** Map units from a block's place to its middle: of lying and of standing ones. */
const lying = { x: -7, y: 7 };
const standing = { x: -8, y: 10 };

/** A block and how far right of the way its middle stands. */
type Stone = readonly [block: number, across: number];

interface Layout {
  legs: readonly Leg[];
  /** Rows of blocks along the first leg; they begin where the first view ends and repeat until the leg is over. */
  rows?: readonly (readonly Stone[])[];
  /** Map units between two rows. */
  gap?: number;
}

/** A block in a side wall: its middle lies at the wall, so that it pushes only towards the way. */
const wall = 335;

const layouts = {
  straight: { legs: [['up', 2300]] },
  islands: { legs: [['up', 2600]], rows: [[[small!, -90]], [[small!, 90]], [[small!, 0]]], gap: 430 },
  slalom: { legs: [['up', 2700]], rows: [[[long!, -wall]], [[long!, wall]]], gap: 420 },
  gate: {
    legs: [['up', 2500]],
    rows: [
      [
        [middle!, -wall],
        [middle!, wall],
      ],
    ],
    gap: 560,
  },
  lanes: { legs: [['up', 2600]], rows: [[[column!, 0]], [[pillar!, 0]]], gap: 620 },
  posts: {
    legs: [['up', 2500]],
    rows: [
      [
        [post!, -110],
        [post!, 110],
      ],
      [[small!, 0]],
    ],
    gap: 400,
  },
  L: {
    legs: [
      ['up', 1900],
      ['right', 1000],
    ],
  },
  J: {
    legs: [
      ['up', 1900],
      ['left', 1000],
    ],
  },
  S: {
    legs: [
      ['up', 1600],
      ['right', 1000],
      ['up', 1000],
    ],
  },
  Z: {
    legs: [
      ['up', 1600],
      ['left', 1000],
      ['up', 1000],
    ],
  },
  stairs: {
    legs: [
      ['right', 1100],
      ['up', 1100],
      ['right', 1000],
      ['up', 900],
    ],
  },
  east: { legs: [['right', 2000]] },
  west: { legs: [['left', 2000]] },
  U: {
    legs: [
      ['right', 1500],
      ['up', 1900],
      ['left', 1000],
    ],
  },
  hook: {
    legs: [
      ['left', 1300],
      ['up', 1400],
    ],
  },
  step: {
    legs: [
      ['right', 1300],
      ['up', 1400],
    ],
  },
} as const satisfies Record<string, Layout>;

export type WayName = keyof typeof layouts;
export const wayNames = Object.keys(layouts) as WayName[];
export const isWay = (name: string): name is WayName => name in layouts;

export interface Way extends Course {
  bL: { id: number; x: number; y: number }[];
  /** Map units from the first point to the last. */
  length: number;
}

/** The map of a layout, without enemies. */
export function way(name: WayName): Way {
  const { legs, rows = [], gap = 0 }: Layout = layouts[name];
  const map = course(legs);
  const [[heading, length]] = legs as [Leg];
  const ahead = steps[heading];
  const bL = [];
  for (let along = 1250, i = 0; rows.length > 0 && along < length + 200; along += gap, i++)
    for (const [id, across] of rows[i % rows.length]!) {
      const off = id < column! ? lying : standing;
      const { x, y } = map.vL[0]!;
      bL.push({
        id,
        x: x + ahead.x * along + ahead.y * across - off.x,
        y: y + ahead.y * along + ahead.x * across - off.y,
      });
    }
  return { ...map, bL, length: legs.reduce((sum, [, leg]) => sum + leg, 0) };
}

/** The point on the way so many map units after its start. */
export function pointOn({ vL }: Way, distance: number): { x: number; y: number } {
  let left = distance;
  for (let i = 1; i < vL.length; i++) {
    const [from, to] = [vL[i - 1]!, vL[i]!];
    const leg = Math.abs(to.x - from.x) + Math.abs(to.y - from.y);
    if (left <= leg || i === vL.length - 1) {
      const share = left / leg;
      return { x: Math.round(from.x + (to.x - from.x) * share), y: Math.round(from.y + (to.y - from.y) * share) };
    }
    left -= leg;
  }
  throw new Error('a way without points');
}

/** The layouts of stages by name: how the way runs, and what stands along it. */
import { type Course, course, type Leg, post, steps } from './course';

/** Blocks by form; their numbers in maps. */
const blocks = { long: 1, middle: 2, small: 3, column: 4, pillar: 5, post: 6 } as const;
const sizes = [
  [386, 106],
  [256, 106],
  [126, 106],
  [63, 436],
  [63, 302],
  [63, 172],
] as const;
/** The size of a block, and the way from its place to its middle. */
export function blockSizes(id: number) {
  const [width, height] = sizes[id - 1]!;
  return { width, height, off: width > height ? { x: -7, y: 7 } : { x: -8, y: 10 } };
}

/** What stands along the way; a bulge is a round part of a side wall. */
type Form = keyof typeof blocks | 'bulge';

interface Layout {
  /** "up 1900, right 1000": heading and length of each part. */
  legs: string;
  /** Rows of things on the first part: form and how far right of the way its middle stands. The rows begin where the
   *  first view ends and repeat until the part is over. */
  rows?: readonly string[];
  /** Map units between two rows. */
  gap?: number;
}

/** A block in a side wall has its middle behind the wall's face (305), so that it pushes only towards the way. Bulges
 *  leave a little more than 400 free, also two that face each other (450). */
const layouts = {
  // Straight up
  straight: { legs: 'up 2300' },
  islands: { legs: 'up 2600', rows: ['small -90', 'small 90', 'small 0'], gap: 430 },
  slalom: { legs: 'up 2700', rows: ['long -335', 'long 335'], gap: 420 },
  gates: { legs: 'up 2500', rows: ['middle -335, middle 335'], gap: 560 },
  lanes: { legs: 'up 2600', rows: ['column 0', 'pillar 0'], gap: 620 },
  pillars: { legs: 'up 2500', rows: ['post -124, post 124', 'small 0'], gap: 420 },
  bays: { legs: 'up 2600', rows: ['bulge 385', 'bulge -385'], gap: 560 },
  narrows: { legs: 'up 2500', rows: ['bulge -450, bulge 450'], gap: 640 },
  // Sideways
  east: { legs: 'right 2000' },
  west: { legs: 'left 2000' },
  reef: { legs: 'right 2200', rows: ['column -330', 'column 330', 'small 0'], gap: 380 },
  colonnade: { legs: 'left 2200', rows: ['post -420, post 0, post 420', 'post -210, post 210'], gap: 460 },
  // Round corners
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
} as const satisfies Record<string, Layout>;

export type WayName = keyof typeof layouts;
export const wayNames = Object.keys(layouts) as WayName[];

export interface Way extends Course {
  bL: { id: number; x: number; y: number }[];
  /** Map units from the first point to the last. */
  length: number;
}

const pairs = (text: string): [word: string, number: number][] =>
  text.split(', ').map((pair) => {
    const [word, number] = pair.split(' ');
    return [word!, Number(number)];
  });

/** The map of a layout, without enemies. In every other stage what stands along the way changes sides. */
export function way(name: WayName, level: number): Way {
  const { legs: text, rows = [], gap = 0 }: Layout = layouts[name];
  const legs = pairs(text) as Leg[];
  const map = course(legs);
  const [heading, length] = legs[0]!;
  const ahead = steps[heading];
  const start = map.vL[0]!;
  const side = level % 2 === 0 ? 1 : -1;
  const bL: Way['bL'] = [];
  const bulges: object[] = [];
  for (let along = 1250, i = 0; rows.length > 0 && along < length + 200; along += gap, i++)
    for (const [form, across] of pairs(rows[i % rows.length]!) as [Form, number][]) {
      const x = start.x + ahead.x * along + ahead.y * across * side;
      const y = start.y + ahead.y * along - ahead.x * across * side;
      if (form === 'bulge') {
        bulges.push(...post({ x, y }));
      } else {
        const id = blocks[form];
        const { off } = blockSizes(id);
        bL.push({ id, x: x - off.x, y: y - off.y });
      }
    }
  return { ...map, wL: [...map.wL, ...bulges], bL, length: legs.reduce((sum, [, leg]) => sum + leg, 0) };
}

/** The point on the way so many map units after its start; beyond the end it goes straight on. */
export function pointOn({ vL }: Pick<Way, 'vL'>, distance: number): { x: number; y: number } {
  let left = distance;
  for (let i = 1; ; i++) {
    const [from, to] = [vL[i - 1]!, vL[i]!];
    const leg = Math.abs(to.x - from.x) + Math.abs(to.y - from.y);
    if (left <= leg || i === vL.length - 1) {
      const share = left / leg;
      return { x: Math.round(from.x + (to.x - from.x) * share), y: Math.round(from.y + (to.y - from.y) * share) };
    }
    left -= leg;
  }
}

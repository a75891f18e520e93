/** Vines: a bending row of links that show the same image, each a little smaller than the last. Behind all links lies
 *  a wider, dark copy of each: together these copies are the outline of the chain. Each link has a joint at its lower
 *  end, which moves with the joint before. */
import { numbered, type Part, type Poses } from './figure';

/** The first link of a chain. Each further link is `nextLength` times as long and `nextWidth` times as wide as the link
 *  before. */
export interface Link {
  length: number;
  nextLength: number;
  nextWidth: number;
}

export interface Bend {
  /** Where the chain begins; its root has y = 0. */
  x?: number;
  /** Direction of a link in degrees clockwise from up. */
  turn(link: number): number;
  /** The chain's width, as a factor of its usual width. */
  widthFactor?: number;
  /** Scale of the whole chain, and of all parts on it. */
  size?: number;
}

const lengthOf = ({ length, nextLength }: Link, i: number) => length * nextLength ** i;

/** The parts of a chain, from back to front. The first link shows the image `root`, the others show `link`. A link's
 *  joint lies half a link below the middle of its image. */
export const chainParts = (link: Link, count: number): Record<string, Part> => ({
  ...numbered(count, 'joint', (i) => (i > 0 ? { parent: `joint${i - 1}` } : {})),
  ...numbered(count, 'ink', (i) => ({ frame: 'linkInk', y: link.length / 2, parent: `joint${i}` })),
  ...numbered(count, 'link', (i) => ({ frame: i > 0 ? 'link' : 'root', y: link.length / 2, parent: `joint${i}` })),
});

export const chainPoses = (link: Link, count: number, { x = 0, turn, widthFactor = 1, size = 1 }: Bend): Poses => ({
  ...numbered(count, 'joint', (i) =>
    i > 0 ? { y: lengthOf(link, i - 1), turn: turn(i) - turn(i - 1) } : { x, turn: turn(0), scale: size },
  ),
  ...numbered(count, 'ink', (i) => {
    const width = link.nextWidth ** i;
    // the outline gets thinner more slowly than the links
    return { scale: [widthFactor * (0.87 * width + 0.13), link.nextLength ** i] };
  }),
  ...numbered(count, 'link', (i) => ({ scale: [widthFactor * link.nextWidth ** i, link.nextLength ** i] })),
});

/** The joint below a point of the chain, and how far beyond that joint the point lies. `distance`: from the root to the
 *  point, measured along the chain before `size` scales it. */
export function pointOnChain(link: Link, distance: number): { joint: string; y: number } {
  let i = 0;
  let y = distance;
  while (y > lengthOf(link, i)) {
    y -= lengthOf(link, i);
    i++;
  }
  return { joint: `joint${i}`, y };
}

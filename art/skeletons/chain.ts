/** Vines: a bending row of links that show the same image, each a little smaller than the last. Behind all links lies
 *  a wider, dark copy of each: together these copies are the outline of the chain. */
import { numbered, type Part, type Pose, type Poses } from './figure';

/** The first link of a chain. Each further link is `nextScale` times as large as the link before. */
export interface Link {
  length: number;
  nextScale: number;
}

export interface Bend {
  /** Direction of a link in degrees clockwise from up. */
  turn(link: number): number;
  /** The chain's width, as a factor of its usual width. */
  widthFactor?: number;
  /** Scale of the whole chain. */
  size?: number;
}

export interface Chain {
  /** Poses of the parts `ink0`, `link0`, `ink1`, `link1` … */
  poses: Poses;
  /** The point at a distance from the root, measured along the chain before `size` scales it. */
  pointAt(distance: number): Pose;
  end: Pose;
}

export function bendChain(link: Link, count: number, { turn, widthFactor = 1, size = 1 }: Bend): Chain {
  const poses: Poses = {};
  const joints: { distance: number; x: number; y: number; turn: number }[] = [];
  let [x, y, distance] = [0, 0, 0];
  for (let i = 0; i < count; i++) {
    joints.push({ distance, x, y, turn: turn(i) });

    const share = link.nextScale ** i;
    const scale = [size * share * widthFactor, size * share] as const;
    const pose: Pose = { x, y, turn: turn(i), scale };
    poses[`ink${i}`] = pose;
    poses[`link${i}`] = pose;

    const angle = (turn(i) * Math.PI) / 180;
    x += link.length * share * size * Math.sin(angle);
    y += link.length * share * size * Math.cos(angle);
    distance += link.length * share;
  }

  const pointAt = (distance: number): Pose => {
    const joint = joints.findLast((joint) => joint.distance <= distance)!;
    const angle = (joint.turn * Math.PI) / 180;
    const step = (distance - joint.distance) * size;
    return { x: joint.x + step * Math.sin(angle), y: joint.y + step * Math.cos(angle) };
  };

  return { poses, pointAt, end: { x, y, turn: turn(count - 1) } };
}

/** The parts of a chain, from back to front. A link's joint lies half a link below the middle of its image. */
export const chainParts = (
  { length }: Link,
  count: number,
  between: Record<string, Part> = {},
): Record<string, Part> => ({
  ...numbered(count, 'ink', () => ({ frame: 'linkInk', y: length / 2 })),
  ...between,
  ...numbered(count, 'link', () => ({ frame: 'link', y: length / 2 })),
});

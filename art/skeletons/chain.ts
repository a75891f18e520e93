/** Arms, tentacles and vines: a bending row of links that show the same image, each a little smaller than the last.
 *  Behind all links lies a wider, dark copy of each: together these copies are the outline of the chain. */
import { many, type Part, type Pose, type Poses } from './figure';

/** The distance between two joints, and the next link's size as a factor of this one's. */
export interface Link {
  long: number;
  next: number;
}

export interface Bend {
  /** Direction of a link in degrees clockwise from up. */
  turn(link: number): number;
  /** Factors of the chain's width at a distance from the root, of its length, and of its whole size. */
  wide?(distance: number): number;
  long?: number;
  size?: number;
}

export interface Chain {
  /** Poses of the parts `ink0`, `link0`, `ink1`, `link1` … */
  poses: Poses;
  /** The point at a distance from the root, measured along the links before they are scaled. */
  at(distance: number): Pose;
  end: Pose;
}

export function chain(link: Link, count: number, { turn, wide = () => 1, long = 1, size = 1 }: Bend): Chain {
  const poses: Poses = {};
  const joints: { far: number; x: number; y: number; turn: number }[] = [];
  let [x, y, far] = [0, 0, 0];
  for (let i = 0; i < count; i++) {
    joints.push({ far, x, y, turn: turn(i) });
    const share = link.next ** i;
    const pose: Pose = { x, y, turn: turn(i), scale: [size * share * wide(far), size * share * long] };
    poses[`ink${i}`] = pose;
    poses[`link${i}`] = pose;
    const angle = (turn(i) * Math.PI) / 180;
    x += link.long * share * long * size * Math.sin(angle);
    y += link.long * share * long * size * Math.cos(angle);
    far += link.long * share;
  }
  const at = (distance: number): Pose => {
    const joint = joints.findLast((one) => one.far <= distance)!;
    const angle = (joint.turn * Math.PI) / 180;
    const step = (distance - joint.far) * long * size;
    return { x: joint.x + step * Math.sin(angle), y: joint.y + step * Math.cos(angle) };
  };
  return { poses, at, end: { x, y, turn: turn(count - 1) } };
}

/** The parts of a chain, from back to front. A link's joint lies half a link below the middle of its image. */
export const links = ({ long }: Link, count: number, between: Record<string, Part> = {}): Record<string, Part> => ({
  ...many(count, 'ink', () => ({ frame: 'linkInk', y: long / 2 })),
  ...between,
  ...many(count, 'link', () => ({ frame: 'link', y: long / 2 })),
});

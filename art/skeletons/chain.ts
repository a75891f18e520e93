/** Arms, tentacles and vines: links of one picture, each a little smaller than the one before it, as a row of bones that
 *  bends. The outline of the whole lies behind all its links. */
import { many, type Part, type Pose, type Poses } from './figure';

/** From its joint to the next, and how much smaller that one is. */
export interface Link {
  long: number;
  next: number;
}

export interface Bend {
  /** Of each link, degrees clockwise from up. */
  turn(link: number): number;
  /** Factors: on its width at a distance from the root, on its length, and on all of it. */
  wide?(distance: number): number;
  long?: number;
  size?: number;
}

export interface Chain {
  /** Of the parts `ink0`, `link0` and so on. */
  poses: Poses;
  /** Place at a distance from the root, as if it were straight. */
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

/** Its pictures are drawn upwards from the joint, which lies half a link below their middle. */
export const links = ({ long }: Link, count: number, between: Record<string, Part> = {}): Record<string, Part> => ({
  ...many(count, 'ink', () => ({ frame: 'linkInk', y: long / 2 })),
  ...between,
  ...many(count, 'link', () => ({ frame: 'link', y: long / 2 })),
});

/** Vectors and rotations of moving things. Positive degrees turn vectors counterclockwise, but nodes clockwise. At
 *  rotation 0 enemies and bosses face down; allies and the blades of second weapons face up. */
import type { Vec2 } from '../../engine';

export const DOWN: Vec2 = { x: 0, y: -1 };
const DEGREE = Math.PI / 180;

export const subtract = (a: Vec2, b: Vec2): Vec2 => ({ x: a.x - b.x, y: a.y - b.y });
export const distance = (a: Vec2, b: Vec2): number => Math.hypot(a.x - b.x, a.y - b.y);
/** The point that is `length` away from `from` in direction `dir`, if `dir` is a unit vector. */
export const pointAlong = (from: Vec2, dir: Vec2, length: number): Vec2 => ({
  x: from.x + dir.x * length,
  y: from.y + dir.y * length,
});

/** The vector with its length changed to 1; the zero vector stays as it is. */
export function unitVector({ x, y }: Vec2): Vec2 {
  const length = Math.hypot(x, y);
  return length > 0 ? { x: x / length, y: y / length } : { x: 0, y: 0 };
}

export function rotateVector({ x, y }: Vec2, degrees: number): Vec2 {
  const cos = Math.cos(degrees * DEGREE);
  const sin = Math.sin(degrees * DEGREE);
  return { x: x * cos - y * sin, y: x * sin + y * cos };
}

/** Degrees counterclockwise from `from` to `to`, -180 to 180; 0 if one of them is the zero vector. */
export function angleBetween(from: Vec2, to: Vec2): number {
  const cross = from.x * to.y - from.y * to.x;
  const dot = from.x * to.x + from.y * to.y;
  return cross === 0 && dot === 0 ? 0 : Math.atan2(cross, dot) / DEGREE;
}

/** Rotation that makes a node face `heading`, if the node faces down at rotation 0. */
export const rotationFromDown = (heading: Vec2): number => angleBetween(heading, DOWN);

/** Rotation (-180 to 180) that makes a node face a heading, if the node faces up at rotation 0. */
export const rotationFromUp = ({ x, y }: Vec2): number => Math.atan2(x, y) / DEGREE;

/** The point at this distance from the origin: above it for rotation 0, to its right for 90. */
export const pointAtRotation = (rotation: number, distance: number): Vec2 => ({
  x: distance * Math.sin(rotation * DEGREE),
  y: distance * Math.cos(rotation * DEGREE),
});

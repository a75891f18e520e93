/** Directions of what faces up at rotation 0: blades on their ring, allies. Degrees grow clockwise. Bosses face down at
 *  rotation 0; their functions are those of `GFunc`. */
import type { Vec2 } from '../../engine';

const DEGREE = Math.PI / 180;

/** The point at that distance from the origin: 0 is above it, 90 to its right. */
export const pointUpward = (rotation: number, distance: number): Vec2 => ({
  x: distance * Math.sin(rotation * DEGREE),
  y: distance * Math.cos(rotation * DEGREE),
});

/** The rotation, -180 to 180, that turns what faces up towards a direction. */
export const rotationUpward = ({ x, y }: Vec2): number => Math.atan2(x, y) / DEGREE;

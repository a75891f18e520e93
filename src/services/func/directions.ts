/** Rotations and directions. Rotation 0 faces down and grows clockwise: 90 left, 180 up, 270 right. */
import type { Vec2 } from '../../engine';

/** The vector of that length in the rotation's direction. */
export function get_speedXY_by_rotate(rotation: number, length: number): Vec2 {
  const turn = ((rotation % 360) + 360) % 360;
  // Quarter turns are exact, so that what moves along an axis stays on it.
  if (turn === 0) return { x: 0, y: -length };
  if (turn === 90) return { x: -length, y: 0 };
  if (turn === 180) return { x: 0, y: length };
  if (turn === 270) return { x: length, y: 0 };
  if (Number.isNaN(turn)) return { x: 0, y: 0 };
  const angle = (turn * Math.PI) / 180;
  return { x: -length * Math.sin(angle), y: -length * Math.cos(angle) };
}

/** The rotation that faces a direction, from 0 up to 360; no direction at all counts as right. */
export function get_rotate_by_xy(x: number, y: number): number {
  if (x === 0 && y === 0) return 270;
  const degrees = (Math.atan2(-x, -y) * 180) / Math.PI;
  return degrees < 0 ? degrees + 360 : degrees;
}

/** The target, moved by full turns when that makes the turn shorter. */
export function getTarRotate(current: number, target: number): number {
  const way = target - current;
  const turns = Math.ceil((Math.abs(way) - 180) / 360);
  return turns > 0 ? target - 360 * turns * Math.sign(way) : target;
}

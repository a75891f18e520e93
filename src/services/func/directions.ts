/** Converts between rotations in degrees and direction vectors. */
import type { Vec2 } from '../../engine';

/** Returns the vector of this length and direction. Rotation 0 points down, 90 left, 180 up, 270 right. */
export function get_speedXY_by_rotate(rotation: number, length: number): Vec2 {
  const degrees = ((rotation % 360) + 360) % 360;
  if (Number.isNaN(degrees)) return { x: 0, y: 0 };

  // exact values for quarter turns: rounding errors would move things off their axis
  if (degrees === 0) return { x: 0, y: -length };
  if (degrees === 90) return { x: -length, y: 0 };
  if (degrees === 180) return { x: 0, y: length };
  if (degrees === 270) return { x: length, y: 0 };

  const angle = (degrees * Math.PI) / 180;
  return { x: -length * Math.sin(angle), y: -length * Math.cos(angle) };
}

/** Returns the rotation of a direction vector, from 0 to 360 degrees. The vector (0, 0) counts as pointing right. */
export function get_rotate_by_xy(x: number, y: number): number {
  if (x === 0 && y === 0) return 270;
  const degrees = (Math.atan2(-x, -y) * 180) / Math.PI;
  return degrees < 0 ? degrees + 360 : degrees;
}

/** Returns `target` plus or minus full turns, so that turning there from `current` takes at most 180 degrees. */
export function getTarRotate(current: number, target: number): number {
  const difference = target - current;
  const fullTurns = Math.ceil((Math.abs(difference) - 180) / 360);
  return fullTurns > 0 ? target - 360 * fullTurns * Math.sign(difference) : target;
}

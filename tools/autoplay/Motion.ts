/** How a thing moves and turns, estimated from one look at the screen to the next. */
import type { Vec2 } from '../../src/engine';
import type { Body } from '../../src/engine/collision/body';

/** Speeds above these, in units and radians per second, count as jumps. MOST_SPEED is raised for things that turn. */
const MOST_SPEED = 1500;
const MOST_TURN = 6;

/** Share of the newest velocity in the `averageVelocity`. */
const NEWEST_SHARE = 0.4;

/** If less game time than this has passed, speeds aren't measured: the thing is taken to move on as before. */
const LEAST_SECONDS = 0.02;

/** The same angle, between -π and π. */
export const shortestTurn = (angle: number) => Math.atan2(Math.sin(angle), Math.cos(angle));

/** How a thing is expected to move: in a curve, turning as before, or straight on with its average velocity. */
export type Course = 'curve' | 'straight';

export class Motion {
  /** Speed of the thing's centre, in units per second. */
  velocity: Vec2 = { x: 0, y: 0 };
  /** Average of the velocities at the last looks, in which newer ones count more; null if none was measured. */
  private averageVelocity: Vec2 | null = null;
  /** How fast the direction of movement turns, and how fast the thing itself turns, in radians per second. */
  bend = 0;
  spin = 0;
  readonly at: Vec2;
  private readonly angle: number;

  /** `before`: the motion at the last look. `passed`: seconds of game time since then. */
  constructor({ x, y, ux, uy, vx, vy, radius }: Body, before?: Motion, passed = 0) {
    this.at = { x, y };
    this.angle = radius > 0 ? 0 : Math.atan2(uy, ux);
    if (!before) return;
    if (passed < LEAST_SECONDS) {
      this.velocity = before.velocity;
      this.averageVelocity = before.averageVelocity;
      this.bend = before.bend;
      this.spin = before.spin;
      return;
    }

    const velocity = { x: (x - before.at.x) / passed, y: (y - before.at.y) / passed };
    const withoutJump = (turnSpeed: number) => (Math.abs(turnSpeed) > MOST_TURN ? 0 : turnSpeed);
    const spin = withoutJump(shortestTurn(this.angle - before.angle) / passed);
    // if a long thing turns round one end, its centre may be faster than MOST_SPEED
    const swing = Math.abs(spin) * Math.max(Math.hypot(ux, uy), Math.hypot(vx, vy));
    if (Math.hypot(velocity.x, velocity.y) > MOST_SPEED + swing) return;
    this.velocity = velocity;
    this.spin = spin;
    const { x: oldX, y: oldY } = before.averageVelocity ?? velocity;
    this.averageVelocity = {
      x: oldX + NEWEST_SHARE * (velocity.x - oldX),
      y: oldY + NEWEST_SHARE * (velocity.y - oldY),
    };

    const old = before.velocity;
    if (Math.hypot(old.x, old.y) < 1 || Math.hypot(velocity.x, velocity.y) < 1) return;
    this.bend = withoutJump(shortestTurn(Math.atan2(velocity.y, velocity.x) - Math.atan2(old.y, old.x)) / passed);
  }

  /** Where a fixed point will be relative to the thing after `seconds`, as if the point moved and the thing didn't. */
  relativePositionOf(point: Vec2, seconds: number, course: Course = 'curve'): Vec2 {
    const { at, spin } = this;
    const way = course === 'curve' ? this.curveAfter(seconds) : scaled(this.averageVelocity ?? this.velocity, seconds);
    return rotated({ x: point.x - at.x - way.x, y: point.y - at.y - way.y }, -spin * seconds);
  }

  /** How far the thing will have moved after `seconds`, if its direction goes on turning as before. */
  private curveAfter(seconds: number): Vec2 {
    const { velocity, bend } = this;
    // the straight line to the end of a curve is shorter, and has the direction that the curve has halfway
    const halfTurn = (bend * seconds) / 2;
    const straightVelocity = rotated(velocity, halfTurn);
    const isStraight = Math.abs(halfTurn) < 0.01;
    const straightSeconds = isStraight ? seconds : (seconds * Math.sin(halfTurn)) / halfTurn;
    return scaled(straightVelocity, straightSeconds);
  }
}

const scaled = ({ x, y }: Vec2, factor: number): Vec2 => ({ x: x * factor, y: y * factor });

function rotated({ x, y }: Vec2, angle: number): Vec2 {
  if (angle === 0) return { x, y };
  const cos = Math.cos(angle);
  const sin = Math.sin(angle);
  return { x: x * cos - y * sin, y: x * sin + y * cos };
}

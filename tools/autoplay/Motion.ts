/** How a thing moves and turns, estimated from one look at the screen to the next. */
import type { Vec2 } from '../../src/engine';
import type { Body } from '../../src/engine/collision/body';

/** Anything faster has jumped, and not moved: its speed is ignored. In units per second, and radians per second. */
const FASTEST = 1500;
const MOST_TURN = 6;

/** If fewer seconds than this have passed, a speed can't be measured: the thing is taken to move on as before. */
const MOMENT = 0.02;

/** The same angle, between -π and π. */
const turn = (angle: number) => Math.atan2(Math.sin(angle), Math.cos(angle));

export class Motion {
  /** Speed of the thing's centre, in units per second. */
  velocity: Vec2 = { x: 0, y: 0 };
  /** How fast the direction of movement turns, and how fast the thing itself turns, in radians per second. */
  bend = 0;
  spin = 0;
  readonly at: Vec2;
  private readonly angle: number;

  /** `before`: the motion at the last look, `passed` seconds ago. */
  constructor({ x, y, ux, uy, vx, vy, radius }: Body, before?: Motion, passed = 0) {
    this.at = { x, y };
    this.angle = radius > 0 ? 0 : Math.atan2(uy, ux);
    if (!before) return;
    if (passed < MOMENT) {
      this.velocity = before.velocity;
      this.bend = before.bend;
      this.spin = before.spin;
      return;
    }
    const velocity = { x: (x - before.at.x) / passed, y: (y - before.at.y) / passed };
    const hold = (speed: number) => (Math.abs(speed) > MOST_TURN ? 0 : speed);
    const spin = hold(turn(this.angle - before.angle) / passed);
    // the centre of a long thing that turns round one end may be faster
    const swing = Math.abs(spin) * Math.max(Math.hypot(ux, uy), Math.hypot(vx, vy));
    if (Math.hypot(velocity.x, velocity.y) > FASTEST + swing) return;
    this.velocity = velocity;
    this.spin = spin;
    const was = before.velocity;
    if (Math.hypot(was.x, was.y) < 1 || Math.hypot(velocity.x, velocity.y) < 1) return;
    this.bend = hold(turn(Math.atan2(velocity.y, velocity.x) - Math.atan2(was.y, was.x)) / passed);
  }

  /** Where a point will be, seen from the thing's centre, after `seconds`: in the directions that the thing has now. */
  seenFrom(point: Vec2, seconds: number): Vec2 {
    const { at, velocity, bend, spin } = this;
    // a thing on a curve ends up in the direction in which it moves after half the time
    const half = (bend * seconds) / 2;
    const way = Math.abs(half) < 0.01 ? seconds : (seconds * Math.sin(half)) / half;
    const went = rotated(velocity, half);
    return rotated({ x: point.x - at.x - went.x * way, y: point.y - at.y - went.y * way }, -spin * seconds);
  }
}

function rotated({ x, y }: Vec2, angle: number): Vec2 {
  const cos = Math.cos(angle);
  const sin = Math.sin(angle);
  return { x: x * cos - y * sin, y: x * sin + y * cos };
}

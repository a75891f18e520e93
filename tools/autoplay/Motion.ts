/** How something moves and turns, as an eye reads it from one look to the next. */
import type { Vec2 } from '../../src/engine';
import type { Body } from '../../src/engine/collision/body';

/** Faster things have jumped: they were somewhere else, or another one has taken their place. Units, radians a second. */
const FASTEST = 1500;
const MOST_TURN = 6;

/** In less than this, in seconds, nothing can be read: it goes on as before. */
const MOMENT = 0.02;

/** The shorter way round. */
const turn = (angle: number) => Math.atan2(Math.sin(angle), Math.cos(angle));

export class Motion {
  /** Of its middle, units a second. */
  velocity: Vec2 = { x: 0, y: 0 };
  /** How its way bends, and how it turns itself: radians a second, the first for what swings round something else. */
  bend = 0;
  spin = 0;
  readonly at: Vec2;
  private readonly angle: number;

  /** `before`: what it did at the last look, so many seconds ago. */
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
    // the middle of a long line that swings round its end is fast
    const swing = Math.abs(spin) * Math.max(Math.hypot(ux, uy), Math.hypot(vx, vy));
    if (Math.hypot(velocity.x, velocity.y) > FASTEST + swing) return;
    this.velocity = velocity;
    this.spin = spin;
    const was = before.velocity;
    if (Math.hypot(was.x, was.y) < 1 || Math.hypot(velocity.x, velocity.y) < 1) return;
    this.bend = hold(turn(Math.atan2(velocity.y, velocity.x) - Math.atan2(was.y, was.x)) / passed);
  }

  /** A point as it will lie to the thing after so many seconds, counted from its middle as it is turned now. */
  seenFrom(point: Vec2, seconds: number): Vec2 {
    const { at, velocity, bend, spin } = this;
    // the middle of the bent way lies in the direction that it has after half the time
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

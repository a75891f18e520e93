/** Where a snake's head turns: how it comes in, roams about, and chases the hero. Each rule sees one step of the head and
 *  answers the speed at which it turns from the next step on, in degrees a second, clockwise. */
import { KVTools } from '../../../common/KVTools';
import type { Vec2 } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import type { Place } from './Trail';

/** A step of the head. */
export interface Step {
  from: Vec2;
  to: Place;
  /** The speed at which it turned. */
  turn: number;
  seconds: number;
}
export type Steering = (step: Step) => number;

/** In which a snake turns back, in its own space. */
export interface Box {
  min: Vec2;
  max: Vec2;
}

/** How near a heading counts as reached, in degrees: on the way in, back into the box, and behind the hero. */
const ENTERED = 10;
const BACK = 20;
const AIMED = 5;

/** From side to side and down. `speed`: at which it turns. It has arrived once the head is as low as `floor`. */
export function comeIn(
  heading: number,
  speed: number,
  { min, max }: Box,
  floor: number,
  arrived: () => void,
): Steering {
  let wanted = heading;
  return ({ from, to, turn }) => {
    const left = from.x > min.x && to.x <= min.x;
    if (left || (from.x < max.x && to.x >= max.x)) {
      wanted = 360 - wanted;
      return left ? -speed : speed;
    }
    if (to.y > floor) return Math.abs(to.heading - wanted) < ENTERED ? 0 : turn;
    arrived();
    return 0;
  };
}

/** Straight on until it leaves the box; then it turns towards the middle, to either side. */
export function roam({ min, max }: Box, speed: number): Steering {
  return ({ from, to, turn }) => {
    const leaves =
      (from.y > min.y && to.y <= min.y) ||
      (from.y < max.y && to.y >= max.y) ||
      (from.x > min.x && to.x <= min.x) ||
      (from.x < max.x && to.x >= max.x);
    if (leaves) return turn || (KVTools.random_int(0, 1) ? speed : -speed);
    return Math.abs(GFunc.get_rotate_by_xy(-to.x, -to.y) - to.heading) < BACK ? 0 : turn;
  };
}

/** Seconds in which it turns after the hero, then seconds in which it goes straight on. */
export interface Spurt {
  follow: number;
  pause: number;
  /** Degrees a second. */
  speed: number;
}

/** `hero` answers its place in the snake's space. `speed`: of the first glance, before the first spurt is drawn. */
export function chase(hero: () => Vec2, speed: number, draw: () => Spurt): Steering {
  let spurt: Spurt = { follow: 0, pause: 0, speed };
  return ({ to, seconds }) => {
    if (spurt.follow >= 0) {
      spurt.follow -= seconds;
      const goal = hero();
      const wanted = GFunc.getTarRotate(to.heading, GFunc.get_rotate_by_xy(goal.x - to.x, goal.y - to.y));
      const off = wanted - to.heading;
      return Math.abs(off) <= AIMED ? 0 : Math.sign(off) * spurt.speed;
    }
    spurt.pause -= seconds;
    if (spurt.pause <= 0) spurt = draw();
    return 0;
  };
}

/** How a snake's head steers while it enters, roams or chases the hero. A `Steering` gets the last step of the head and
 *  returns the turning speed for the next one, in degrees per second, clockwise. */
import { KVTools } from '../../../common/KVTools';
import type { Vec2 } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import type { Place } from './Trail';

/** One step of a snake's head. */
export interface Step {
  from: Vec2;
  to: Place;
  /** Turning speed during this step, in degrees per second. */
  turn: number;
  seconds: number;
}
export type Steering = (step: Step) => number;

/** The head of a snake turns back at the edges of this area. In the snake's own coordinates. */
export interface Box {
  min: Vec2;
  max: Vec2;
}

/** Degrees by which a heading may be off and still count as reached: on entry, on return to the box, in a chase. */
const ENTERED = 10;
const BACK = 20;
const AIMED = 5;

/** The snake winds from side to side on its way down; `arrived` runs once its head is down at `floor`. */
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

/** The head goes straight on until it leaves the box; then it turns to either side until it faces the middle. */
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

/** The head turns towards the hero for `follow` seconds, then goes straight on for `pause` seconds. */
export interface Spurt {
  follow: number;
  pause: number;
  /** Turning speed in degrees per second. */
  speed: number;
}

/** `hero` returns the hero's position in the snake's coordinates. `speed`: turning speed until the first `draw()`. */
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

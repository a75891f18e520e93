/** How a snake's head steers while it enters, roams or chases the hero. A `Steering` gets the last step of the head and
 *  returns the turning speed for the next one, in degrees per second, clockwise. */
import { KVTools } from '../../../common/KVTools';
import type { Vec2 } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import type { Pose } from './Trail';

export interface Step {
  from: Vec2;
  to: Pose;
  turnSpeed: number;
  seconds: number;
}
export type Steering = (step: Step) => number;

/** Edges at which a snake's head can turn back, in the coordinates of the snake's node. */
export interface Box {
  min: Vec2;
  max: Vec2;
}

/** Degrees by which a heading may be off and still count as reached. */
const ENTRY_TOLERANCE = 10;
const RETURN_TOLERANCE = 20;
const CHASE_TOLERANCE = 5;

/** The snake winds from side to side on its way down; `arrived` runs when its head has come down to `endY`. */
export function entrySteering(
  startHeading: number,
  maxTurnSpeed: number,
  { min, max }: Box,
  endY: number,
  arrived: () => void,
): Steering {
  let wantedHeading = startHeading;
  return ({ from, to, turnSpeed }) => {
    const leavesLeft = from.x > min.x && to.x <= min.x;
    const leavesRight = from.x < max.x && to.x >= max.x;
    if (leavesLeft || leavesRight) {
      wantedHeading = 360 - wantedHeading;
      return leavesLeft ? -maxTurnSpeed : maxTurnSpeed;
    }

    if (to.y > endY) {
      const isReached = Math.abs(to.heading - wantedHeading) < ENTRY_TOLERANCE;
      return isReached ? 0 : turnSpeed;
    }

    arrived();
    return 0;
  };
}

/** The head goes straight on until it leaves the box; then it turns, left or right, until it faces the middle. */
export function roamSteering({ min, max }: Box, maxTurnSpeed: number): Steering {
  return ({ from, to, turnSpeed }) => {
    const leavesBox =
      (from.y > min.y && to.y <= min.y) ||
      (from.y < max.y && to.y >= max.y) ||
      (from.x > min.x && to.x <= min.x) ||
      (from.x < max.x && to.x >= max.x);
    if (leavesBox) {
      const isTurning = turnSpeed !== 0;
      if (isTurning) return turnSpeed;
      const turnsRight = KVTools.random_int(0, 1) === 1;
      return turnsRight ? maxTurnSpeed : -maxTurnSpeed;
    }

    const headingToMiddle = GFunc.get_rotate_by_xy(-to.x, -to.y);
    return Math.abs(headingToMiddle - to.heading) < RETURN_TOLERANCE ? 0 : turnSpeed;
  };
}

/** The head turns towards the hero for `followSeconds`, then goes straight on for `pauseSeconds`. */
export interface ChaseRound {
  followSeconds: number;
  pauseSeconds: number;
  turnSpeed: number;
}

/** `heroPosition` is in the snake's coordinates. `firstTurnSpeed` applies until `pickNextRound` is called. */
export function chaseSteering(
  heroPosition: () => Vec2,
  firstTurnSpeed: number,
  pickNextRound: () => ChaseRound,
): Steering {
  let round: ChaseRound = { followSeconds: 0, pauseSeconds: 0, turnSpeed: firstTurnSpeed };
  return ({ to, seconds }) => {
    if (round.followSeconds >= 0) {
      round.followSeconds -= seconds;
      const hero = heroPosition();
      const headingToHero = GFunc.get_rotate_by_xy(hero.x - to.x, hero.y - to.y);
      const turn = GFunc.getTarRotate(to.heading, headingToHero) - to.heading;
      return Math.abs(turn) <= CHASE_TOLERANCE ? 0 : Math.sign(turn) * round.turnSpeed;
    }

    round.pauseSeconds -= seconds;
    if (round.pauseSeconds <= 0) round = pickNextRound();
    return 0;
  };
}

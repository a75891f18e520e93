/** The two kinds of automatic players: `person` has human limits, `quick` reacts faster and never misses its aim. */

export interface Style {
  /** The thumb reacts to the screen as it was this many looks ago, and looks ten times a second. With 2, it reacts after
   *  0.29 seconds on average. */
  looksBehind: number;
  /** Whether the player knows that things have moved on since the look to which the thumb reacts. */
  expectsPresent: boolean;
  /** Top speed of the thumb in view units per second; the view is 1280 units high. */
  speed: number;
  /** The thumb brakes near its goal: it never goes faster than the distance to the goal divided by this. */
  brakingSeconds: number;
  /** Least and greatest distance by which the thumb misses its goal. */
  miss: readonly [number, number];
  /** The player judges a spot by where things will be after each of these times. `weight`: factor for the penalties. */
  lookAhead: readonly { seconds: number; weight: number }[];
  /** Longest distance between two points that the player checks on the way to a spot. The middle is always checked. */
  wayStep: number;
  /** A danger should stay farther away than this, beyond `HURT_DISTANCE`. */
  safety: number;
  /** If the `dangerPenalty` for the hero's spot is higher than this, the thumb puts off its next planned rest. */
  danger: number;
  /** At this distance from the edge of the view the hero has room to escape. */
  room: number;
  /** If the map has not scrolled for this many seconds, except in boss fights, the hero hurries and heads for the
   *  uppermost enemy. Otherwise enemies at the upper edge could spit out others for ever, and keep the hero busy. */
  hurriesAfter: number;
  penalties: {
    /** Penalty for dangers near a spot, divided by (distance - HURT_DISTANCE)². */
    near: number;
    /** Penalty for a spot at an edge of the view. It falls to 0 at the distance `room` from the edge. */
    edge: number;
    /** Penalty for each unit of distance to the nearest target. */
    target: number;
    /** Penalty for a wall on the way to a spot. */
    wallOnWay: number;
    /** Penalties for leaving the hero's spot, and for each unit of the way. */
    move: number;
    moveUnit: number;
  };
}

export const styles = {
  person: {
    looksBehind: 2,
    expectsPresent: true,
    speed: 2000,
    brakingSeconds: 0.06,
    miss: [10, 20],
    lookAhead: [
      { seconds: 0.1, weight: 1 },
      { seconds: 0.35, weight: 1 },
      { seconds: 0.7, weight: 0.4 },
    ],
    wayStep: 30,
    safety: 30,
    danger: 3,
    room: 240,
    hurriesAfter: 30,
    penalties: { near: 3000, edge: 8, target: 0.012, wallOnWay: 12, move: 0.4, moveUnit: 0.003 },
  },
  quick: {
    looksBehind: 1,
    expectsPresent: false,
    speed: 800,
    brakingSeconds: 0,
    miss: [0, 0],
    lookAhead: [
      { seconds: 0.1, weight: 1 },
      { seconds: 0.35, weight: 1 },
    ],
    wayStep: Number.POSITIVE_INFINITY,
    safety: 14,
    danger: 20,
    room: 160,
    hurriesAfter: Number.POSITIVE_INFINITY,
    penalties: { near: 700, edge: 3, target: 0.006, wallOnWay: 0, move: 0, moveUnit: 0 },
  },
} satisfies Record<string, Style>;

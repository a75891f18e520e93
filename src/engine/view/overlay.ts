/** Switches for developers, set by the sandbox. */
export const overlay = {
  /** Draws the outlines of all colliders over the game. */
  colliders: false,
  /** Turns rendering off, so that the game can run faster than it could be shown. */
  still: false,
};

/** For those who build the game. */
export const overlay = {
  /** Draws the outlines of all colliders over the game. */
  colliders: false,
  /** Ticks bring no new picture: for runs that are faster than the eye. */
  still: false,
};

/** Drawn over the game for those who build it. */
export const overlay = {
  /** The outlines of all colliders. */
  colliders: false,
};

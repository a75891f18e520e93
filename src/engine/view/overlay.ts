/** Switches for developers, set by the sandbox. */
export const debugOptions = {
  showColliders: false,
  /** Turns rendering off, so that the game can run faster than it could be shown. */
  skipRendering: false,
};

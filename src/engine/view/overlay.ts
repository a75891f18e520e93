/** Switches for developers, set by the sandbox. */
export const debugOptions = {
  showColliders: false,
  /** Ticks run without rendering, so that the game can run faster than it could be shown. */
  skipRendering: false,
};

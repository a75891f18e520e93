/** Removes the logo that the page shows while the game is loading. */
export const giveLogoBack = (): void => globalThis.document?.getElementById('logo')?.remove();

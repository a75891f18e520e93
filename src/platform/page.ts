/** Removes the logo that the page shows while the game is loading. */
export const removePageLogo = (): void => globalThis.document?.getElementById('logo')?.remove();

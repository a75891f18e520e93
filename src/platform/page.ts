const removeElement = (id: string) => globalThis.document?.getElementById(id)?.remove();

/** Removes the logo that the page shows while the game is loading. */
export const removePageLogo = (): void => removeElement('logo');
/** Shows moving stripes instead of a level in the page's loading bar, because the game now shows a percentage. */
export const showStripesInPageProgress = (): void =>
  globalThis.document?.getElementById('progress')?.classList.add('striped');
/** Removes the hero and the loading bar that the page shows until the game shows its own. */
export const removePageProgress = (): void => removeElement('progress');

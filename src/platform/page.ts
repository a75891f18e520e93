/** The home screen shows its logo: the page's own, which stood there from the first moment, goes. */
export const giveLogoBack = (): void => globalThis.document?.getElementById('logo')?.remove();

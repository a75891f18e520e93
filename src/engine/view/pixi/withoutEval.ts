/** The renderer writes itself a piece of code for each shader. Some sites forbid that: there it goes a slower way. */
import 'pixi.js/unsafe-eval';

/** `loadCode` takes an empty part for a lost one. */
export const isInstalled = true;

/** The renderer writes itself a piece of code for each shader. Some sites forbid that: there it goes a slower way. */
import 'pixi.js/unsafe-eval';

export const isInstalled = true;

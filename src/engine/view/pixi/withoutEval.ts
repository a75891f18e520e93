/** The renderer generates code for each shader. Where a site's policy forbids that, this import makes it do without. */
import 'pixi.js/unsafe-eval';

/** `loadCode` treats a module without exports as one that failed to load. */
export const isInstalled = true;

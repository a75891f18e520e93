/** What only a page has: the fonts' letters and a canvas. */
import { logFailure } from '../log';
import { life } from '../node/life';
import { loadCode } from '../resources/code';
import type { Files } from '../resources/files';
import type { Engine } from '../types';
import { type FontTable, readWidths } from './fonts';
import { Label } from './Label';

/** Milliseconds until a canvas that could not be opened is tried again. */
const AGAIN_MS = 2000;

/** The first tick waits for it: nobody shall play unseen, and the first picture is whole. */
export async function openScreen(engine: Engine, files: Files): Promise<void> {
  const fonts = openFonts(files);
  const { openCanvas } = await loadCode(() => import('./pixi/canvas'));
  for (let isOpen = false; !isOpen; )
    try {
      await openCanvas(engine);
      isOpen = true;
      tellUnable(false);
    } catch (error) {
      logFailure('the screen', error);
      tellUnable(true);
      await new Promise((passed) => setTimeout(passed, AGAIN_MS));
    }
  await fonts;
  // the page's own bar
  document.getElementById('come')?.remove();
}

/** The page has a sentence for browsers that can't show the game. */
function tellUnable(isUnable: boolean): void {
  const sentence = document.getElementById('unable');
  if (sentence) sentence.hidden = !isUnable;
}

/** Text is readable without them, too. */
async function openFonts(files: Files): Promise<void> {
  const tables = await new Promise<Record<string, FontTable>>((done) => readWidths(files, done));
  for (const label of life.root?.getAllBelow(Label) ?? []) label.refresh();
  const fonts = Object.entries(tables).map(([name, { file }]) => loadFont(files, name, file));
  await Promise.all(fonts).catch((error) => logFailure('a font', error));
}

async function loadFont(files: Files, name: string, file: string): Promise<void> {
  const letters = await new Promise<Uint8Array<ArrayBuffer>>((done, lost) =>
    files.read(`resources/fonts/${file}`, (error, bytes) => (bytes ? done(new Uint8Array(bytes)) : lost(error))),
  );
  // One weight serves all, so that the browser never thickens the letters by itself.
  document.fonts.add(await new FontFace(name, letters, { weight: '1 1000' }).load());
}

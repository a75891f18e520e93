/** Opens the canvas and loads the fonts, which only a browser needs. */
import { logFailure } from '../log';
import { lifecycle } from '../node/life';
import { loadCode } from '../resources/code';
import type { Files } from '../resources/files';
import type { Engine } from '../types';
import { type FontTable, loadFontTables } from './fonts';
import { Label } from './Label';

const CANVAS_RETRY_MS = 2000;

/** The first tick waits for this, so that the game doesn't run unseen. */
export async function openScreen(engine: Engine, files: Files): Promise<void> {
  const fonts = loadFonts(files);
  const { openCanvas } = await loadCode(() => import('./pixi/canvas'));

  let isOpen = false;
  while (!isOpen) {
    try {
      await openCanvas(engine);
      isOpen = true;
      setUnableMessageVisible(false);
    } catch (error) {
      logFailure('opening the canvas', error);
      setUnableMessageVisible(true);
      await new Promise((done) => setTimeout(done, CANVAS_RETRY_MS));
    }
  }

  await fonts;
}

/** Shows or hides the page's message that this browser can't show the game. */
function setUnableMessageVisible(isVisible: boolean): void {
  const sentence = document.getElementById('unable');
  if (sentence) sentence.hidden = !isVisible;
}

/** A font that fails to load doesn't stop the game, as text is readable in a system font, too. */
async function loadFonts(files: Files): Promise<void> {
  const tables = await new Promise<Record<string, FontTable>>((done) => loadFontTables(files, done));
  for (const label of lifecycle.root?.getAllInSubtree(Label) ?? []) label.measureAgain();
  const fonts = Object.entries(tables).map(([name, { file }]) => loadFont(files, name, file));
  await Promise.all(fonts).catch((error) => logFailure('loading a font', error));
}

async function loadFont(files: Files, name: string, file: string): Promise<void> {
  // The font serves as every weight: otherwise the browser would thicken its letters for bold text.
  const decode = (bytes: Uint8Array<ArrayBuffer>) => new FontFace(name, bytes, { weight: '1 1000' }).load();
  const font = await new Promise<FontFace>((done, fail) =>
    files.read!(`resources/fonts/${file}`, decode, (error, font) => (font ? done(font) : fail(error))),
  );
  document.fonts.add(font);
}

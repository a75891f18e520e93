/** What only a page has: the fonts' letters and a canvas. */
import { failed } from '../log';
import { life } from '../node/life';
import type { Files } from '../resources/files';
import type { Engine } from '../types';
import { type FontTable, readWidths } from './fonts';
import { Label } from './Label';

/** The first tick waits for it, so that the first picture is whole. */
export async function openScreen(engine: Engine, files: Files): Promise<void> {
  try {
    const [{ openCanvas }] = await Promise.all([import('./pixi/canvas'), openFonts(files)]);
    await openCanvas(engine);
  } catch (error) {
    failed('the screen', error);
  }
}

/** Text is readable without them, too. */
async function openFonts(files: Files): Promise<void> {
  const tables = await new Promise<Record<string, FontTable>>((done) => readWidths(files, done));
  for (const label of life.root?.getAllBelow(Label) ?? []) label.refresh();
  const fonts = Object.entries(tables).map(([name, { file }]) => loadFont(name, file));
  await Promise.all(fonts).catch((error) => failed('a font', error));
}

async function loadFont(name: string, file: string): Promise<void> {
  // One weight serves all, so that the browser never thickens the letters by itself.
  const font = new FontFace(name, `url(resources/fonts/${file})`, { weight: '1 1000' });
  document.fonts.add(await font.load());
}

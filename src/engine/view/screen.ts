/** What only a page has: the fonts' letters and a canvas. */
import { failed } from '../log';
import { life } from '../node/life';
import type { Files } from '../resources/files';
import type { Engine } from '../types';
import { type FontTable, readWidths } from './fonts';
import { Label } from './Label';

/** The first tick waits for it, so that the first picture is whole. */
export async function openScreen(engine: Engine, files: Files): Promise<void> {
  const fonts = new Promise<Record<string, FontTable>>((done) => readWidths(files, done)).then((tables) => {
    for (const label of life.root?.getAllBelow(Label) ?? []) label.refresh();
    return Promise.all(Object.entries(tables).map(([name, { file }]) => loadFont(name, file)));
  });
  try {
    const [{ openCanvas }] = await Promise.all([import('./pixi/canvas'), fonts]);
    await openCanvas(engine);
  } catch (error) {
    failed('the screen', error);
  }
}

async function loadFont(name: string, file: string): Promise<void> {
  // One weight serves all, so that the browser never thickens the letters by itself.
  const font = new FontFace(name, `url(resources/fonts/${file})`, { weight: '1 1000' });
  document.fonts.add(await font.load());
}

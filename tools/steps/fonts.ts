/** Copies the game's two fonts, and lists the widths of their letters, so that text has the same size in Node.js. */
import { copyFile, mkdir, writeFile } from 'node:fs/promises';
import { fontFiles, openFont } from '../../art/kit/fonts';
import type { FontTable } from '../../src/engine/view/fonts';
import { imagePackages } from './imports';
import type { Step } from './index';

const files: Record<string, string> = { 'Lilita One': fontFiles.title, Baloo: fontFiles.text };

export const fonts: Step = {
  name: 'fonts',
  sources: ['tools/steps/fonts.ts', 'art/kit/fonts.ts', ...imagePackages],
  async run(folder) {
    await mkdir(`${folder}/fonts`, { recursive: true });
    const table: Record<string, FontTable> = {};
    for (const [name, path] of Object.entries(files)) {
      // `path` has no extension, so its last part plus `.woff2` names both the copy and the
      // table's `file`; the two must agree.
      const file = `${path.split('/').at(-1)}.woff2`;
      await copyFile(`${path}.woff2`, `${folder}/fonts/${file}`);

      const font = openFont(path);
      // Converts font units to ems, rounded to thousandths: with 2048 units per em, a length of
      // 1100 becomes 0.537.
      const toEm = (length: number) => Math.round((length / font.unitsPerEm) * 1000) / 1000;
      // The map's keys are code points as decimal strings, so '65' becomes the letter 'A'. Letters
      // that the font lacks get no width.
      const letters = Object.keys(font.tables.cmap.glyphIndexMap).map((code) => String.fromCodePoint(Number(code)));
      table[name] = {
        file,
        capital: toEm(font.charToGlyph('H').getBoundingBox().y2),
        widths: Object.fromEntries(letters.map((letter) => [letter, toEm(font.charToGlyph(letter).advanceWidth)])),
      };
    }
    // Written once after the loop, since one table holds both fonts.
    await writeFile(`${folder}/fonts/widths.json`, JSON.stringify(table));
  },
};

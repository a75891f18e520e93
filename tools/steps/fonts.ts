/** The game's two fonts, and the widths of their letters, so that text measures the same with and without a screen. */
import { copyFile, mkdir, readFile, writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import type { FontTable } from '../../src/engine/view/fonts';
import type { Step } from './index';

interface Glyph {
  advanceWidth: number;
  getBoundingBox(): { y2: number };
}
interface Font {
  unitsPerEm: number;
  tables: { cmap: { glyphIndexMap: Record<string, number> } };
  charToGlyph(letter: string): Glyph;
}
const { parse } = createRequire(import.meta.url)('opentype.js') as { parse(file: ArrayBuffer): Font };

const files: Record<string, string> = {
  'Lilita One': 'lilita-one/files/lilita-one-latin-400-normal',
  'Baloo 2': 'baloo-2/files/baloo-2-latin-700-normal',
};
const source = (path: string) => `node_modules/@fontsource/${path}`;

export const fonts: Step = {
  name: 'fonts',
  sources: [
    'tools/steps/fonts.ts',
    ...Object.values(files).flatMap((path) => [source(`${path}.woff`), source(`${path}.woff2`)]),
  ],
  async run(folder) {
    await mkdir(`${folder}/fonts`, { recursive: true });
    const table: Record<string, FontTable> = {};
    for (const [name, path] of Object.entries(files)) {
      const file = `${path.split('/').at(-1)}.woff2`;
      await copyFile(source(`${path}.woff2`), `${folder}/fonts/${file}`);
      const bytes = await readFile(source(`${path}.woff`));
      const font = parse(bytes.buffer.slice(bytes.byteOffset, bytes.byteOffset + bytes.length) as ArrayBuffer);
      const em = (length: number) => Math.round((length / font.unitsPerEm) * 1000) / 1000;
      const letters = Object.keys(font.tables.cmap.glyphIndexMap).map((code) => String.fromCodePoint(Number(code)));
      table[name] = {
        file,
        capital: em(font.charToGlyph('H').getBoundingBox().y2),
        widths: Object.fromEntries(letters.map((letter) => [letter, em(font.charToGlyph(letter).advanceWidth)])),
      };
    }
    await writeFile(`${folder}/fonts/widths.json`, JSON.stringify(table));
  },
};

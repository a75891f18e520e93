/** The game's two fonts. Words in images are drawn with them; for its other texts the game gets the font files and the
 *  widths of all letters. */
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';

export interface Glyph {
  advanceWidth: number;
  getBoundingBox(): { y2: number };
  getPath(x: number, y: number, size: number): { commands: ({ type: string } & Record<string, number | string>)[] };
}
interface Font {
  unitsPerEm: number;
  tables: { os2: { sCapHeight?: number }; cmap: { glyphIndexMap: Record<string, number> } };
  charToGlyph(letter: string): Glyph;
  stringToGlyphs(words: string): Glyph[];
  getKerningValue(left: Glyph, right: Glyph): number;
}

/** Paths without their ending: each font exists as `.woff` and as `.woff2`. */
export const fontFiles = {
  /** The font of most titles, buttons and numbers. */
  title: 'node_modules/@fontsource/lilita-one/files/lilita-one-latin-400-normal',
  /** The font of most sentences. */
  text: 'node_modules/@fontsource/baloo-2/files/baloo-2-latin-700-normal',
};

const { parse } = createRequire(import.meta.url)('opentype.js') as { parse(file: ArrayBuffer): Font };

export function openFont(pathWithoutEnding: string): Font {
  const { buffer, byteOffset, byteLength } = readFileSync(`${pathWithoutEnding}.woff`);
  return parse(buffer.slice(byteOffset, byteOffset + byteLength) as ArrayBuffer);
}

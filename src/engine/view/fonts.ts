/** Widths of the letters, and height of the capital letters, in the game's fonts. */
import type { Files } from '../resources/files';

/** Measures of one font, written by the build. All lengths are shares of the font size. */
export interface FontTable {
  file: string;
  /** Height of the capital letters; text is centred in its line by this height. */
  capital: number;
  widths: Record<string, number>;
}

let fonts: Record<string, FontTable> = {};

/** Loads the measures of all fonts. `done` also gets the names of the font files, which only a browser needs. */
export function loadFontTables(files: Files, done?: (fonts: Record<string, FontTable>) => void): void {
  files.readJson<typeof fonts>('resources/fonts/widths.json', (_error, tables) => {
    fonts = tables ?? {};
    done?.(fonts);
  });
}

/** As a share of the font size. */
export const capitalHeight = (font: string): number => fonts[font]?.capital ?? 0.7;

export const hasLetter = (font: string, letter: string): boolean => fonts[font]?.widths[letter] !== undefined;

/** Whether the letter counts as wide, as Chinese letters and most emoji do. */
export const isWide = (letter: string): boolean => letter.codePointAt(0)! >= 0x2e80;

/** As a share of the font size. Letters that the font lacks are drawn in a system font, which differs between devices:
 *  they count as having a fixed width, so that text has the same size everywhere. */
export const letterWidth = (font: string, letter: string): number =>
  fonts[font]?.widths[letter] ?? (isWide(letter) ? 1 : 0.6);

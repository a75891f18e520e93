/** How wide and high the letters of the game's fonts are. */
import { type Files, readJson } from '../resources/files';

/** What the build measured of the game's fonts. All lengths count in the font size. */
export interface FontTable {
  file: string;
  /** Height of the capital letters, by which a line is centred. */
  capital: number;
  widths: Record<string, number>;
}

let fonts: Record<string, FontTable> = {};

/** Comes with the names of the font files, which only the screen needs. */
export function readWidths(files: Files, done?: (fonts: Record<string, FontTable>) => void): void {
  readJson<typeof fonts>(files, 'resources/fonts/widths.json', (_error, tables) => {
    fonts = tables ?? {};
    done?.(fonts);
  });
}

export const capitalHeight = (font: string): number => fonts[font]?.capital ?? 0.7;

export const hasLetter = (font: string, letter: string): boolean => fonts[font]?.widths[letter] !== undefined;

/** Chinese, Japanese and Korean writing, and emoji. */
export const isWide = (letter: string): boolean => letter.codePointAt(0)! >= 0x2e80;

/** Letters that the font lacks come from the system's; they get a cell of a fixed width, so that they measure the
 *  same everywhere: a whole square for wide ones, 0.6 for the rest. */
export const letterWidth = (font: string, letter: string): number =>
  fonts[font]?.widths[letter] ?? (isWide(letter) ? 1 : 0.6);

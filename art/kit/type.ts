/** Draws words as outlines, so that images need no installed fonts and are the same on every machine. */
import { type Art, filled, newId } from './draw';
import { fontFiles, type Glyph, openFont } from './fonts';
import { toTwoDecimals } from './outline';
import { ink, palette } from './palette';

const fonts = { title: openFont(fontFiles.title), text: openFont(fontFiles.text) };

interface TextStyle {
  size?: number;
  font?: keyof typeof fonts;
  /** Additional space between letters. */
  spacing?: number;
}

/** Returns the glyphs of a text, each with its x, and the text's width. Some pairs of letters stand closer together. */
function layOutGlyphs(words: string, { size = 32, font = 'title', spacing = 0 }: TextStyle) {
  const { unitsPerEm } = fonts[font];
  const glyphs = fonts[font].stringToGlyphs(words);
  let width = 0;
  const placed = glyphs.map((glyph, i) => {
    const x = width;
    const next = glyphs[i + 1];
    const kerning = next ? fonts[font].getKerningValue(glyph, next) || 0 : 0;
    width += ((glyph.advanceWidth + kerning) * size) / unitsPerEm + (next ? spacing : 0);
    return { glyph, x };
  });
  return { placed, width };
}
export const textWidth = (words: string, setting: TextStyle = {}): number => layOutGlyphs(words, setting).width;

/** SVG path data of a glyph, with numbers rounded as in all other drawings. */
const pathData = (path: ReturnType<Glyph['getPath']>): string =>
  path.commands
    .map((step) => {
      const numbers = ['x1', 'y1', 'x2', 'y2', 'x', 'y'].filter((key) => key in step);
      return step.type + numbers.map((key) => toTwoDecimals(step[key] as number)).join(' ');
    })
    .join('');

export interface Lettering extends TextStyle {
  x?: number;
  /** y of the middle of the capital letters. */
  y?: number;
  fill?: string;
  /** Colour at the lower edge, if the letters are filled with a gradient. */
  lowerFill?: string;
  /** Width of the outline (0: none), and how far its shadow lies below it. */
  lineWidth?: number;
  drop?: number;
  /** 0: the text begins at `x`; 0.5: its middle is there; 1: it ends there. */
  align?: number;
}
/** Draws words in one colour, or in a gradient from `fill` down to `lowerFill`. Most have an outline with a shadow. */
export function text(words: string, lettering: Lettering = {}): Art {
  const { x = 0, y = 0, size = 32, fill = palette.cream, lowerFill, align = 0.5, font = 'title' } = lettering;
  const { lineWidth = size * 0.2, drop = size * 0.07 } = lettering;

  const { tables, unitsPerEm } = fonts[font];
  const capitalHeight = ((tables.os2.sCapHeight || unitsPerEm * 0.7) / unitsPerEm) * size;
  const { placed, width } = layOutGlyphs(words, lettering);
  const left = x - width * align;
  const path = placed
    .map((letter) => pathData(letter.glyph.getPath(left + letter.x, y + capitalHeight / 2, size)))
    .join('');

  const gradientId = newId();
  const gradient = lowerFill
    ? `<linearGradient id="${gradientId}" x1="0" y1="0" x2="0" y2="1"><stop offset=".35" stop-color="${fill}"/><stop offset=".85" stop-color="${lowerFill}"/></linearGradient>`
    : '';
  const outline = (lower: number) =>
    filled(
      path,
      ink,
      `transform="translate(0 ${toTwoDecimals(lower)})" stroke="${ink}" stroke-width="${toTwoDecimals(lineWidth)}" stroke-linejoin="round"`,
    );
  const shadowAndOutline = lineWidth ? outline(drop) + outline(0) : '';
  return gradient + shadowAndOutline + filled(path, lowerFill ? `url(#${gradientId})` : fill);
}
export const golden = { fill: '#fffbe2', lowerFill: palette.gold } as const;

/** Words as outlines: the drawing needs no fonts, and every machine draws the same. */
import { type Art, flat, newId } from './draw';
import { fontFiles, type Glyph, openFont } from './fonts';
import { round } from './outline';
import { ink, palette } from './palette';

const fonts = { title: openFont(fontFiles.title), text: openFont(fontFiles.text) };

interface Setting {
  size?: number;
  font?: keyof typeof fonts;
  /** Between letters. */
  spacing?: number;
}

/** Glyphs side by side, kerned in pairs, each with its place. */
function layout(words: string, { size = 32, font = 'title', spacing = 0 }: Setting) {
  const { unitsPerEm } = fonts[font];
  const glyphs = fonts[font].stringToGlyphs(words);
  let width = 0;
  const set = glyphs.map((glyph, i): [Glyph, number] => {
    const x = width;
    const next = glyphs[i + 1];
    const kern = next ? fonts[font].getKerningValue(glyph, next) || 0 : 0;
    width += ((glyph.advanceWidth + kern) * size) / unitsPerEm + (next ? spacing : 0);
    return [glyph, x];
  });
  return { set, width };
}
export const textWidth = (words: string, setting: Setting = {}): number => layout(words, setting).width;

/** The font library's own writer drops the space before a tiny negative number. */
const outline = (path: ReturnType<Glyph['getPath']>): string =>
  path.commands
    .map((step) => {
      const numbers = ['x1', 'y1', 'x2', 'y2', 'x', 'y'].filter((key) => key in step);
      return step.type + numbers.map((key) => round(step[key] as number)).join(' ');
    })
    .join('');

export interface Lettering extends Setting {
  x?: number;
  /** Middle of the capitals. */
  y?: number;
  fill?: string;
  /** The fill changes to this colour towards the lower edge. */
  to?: string;
  /** Width of the outline, and how far it falls below the letters. */
  line?: number;
  drop?: number;
  /** 0: starts at x; 0.5: stands in its middle; 1: ends there. */
  align?: number;
}
export function text(words: string, lettering: Lettering = {}): Art {
  const { x = 0, y = 0, size = 32, fill = palette.cream, to, align = 0.5, font = 'title' } = lettering;
  const { line = size * 0.2, drop = size * 0.07 } = lettering;
  const { tables, unitsPerEm } = fonts[font];
  const capital = ((tables.os2.sCapHeight || unitsPerEm * 0.7) / unitsPerEm) * size;
  const { set, width } = layout(words, lettering);
  const path = set
    .map(([glyph, from]) => outline(glyph.getPath(x - width * align + from, y + capital / 2, size)))
    .join('');
  const id = newId();
  const paint = to
    ? `<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1"><stop offset=".35" stop-color="${fill}"/><stop offset=".85" stop-color="${to}"/></linearGradient>`
    : '';
  const under = (fall: number) =>
    flat(
      path,
      ink,
      `transform="translate(0 ${round(fall)})" stroke="${ink}" stroke-width="${round(line)}" stroke-linejoin="round"`,
    );
  return `${paint}${line ? under(drop) + under(0) : ''}${flat(path, to ? `url(#${id})` : fill)}`;
}
/** Words that promise something. */
export const golden = { fill: '#fffbe2', to: palette.gold } as const;

/** Digits and signs that the game sets side by side as numbers. */
import { type Frames, frame } from '../kit/frames';
import { type Lettering, text, textWidth } from '../kit/type';

const signs: Record<string, string> = { pt: '.', add: '+', sub: '-', l: 'Lv', d: '$' };

/** Named `n_1_0`, `n_1_k`, `n_1_pt` …; `more` are the signs besides 0 to 9, and `spacing` is what the game leaves between
 *  two of them. */
export function digits(name: string, height: number, more = 'k m b pt add sub', lettering: Lettering = {}): Frames {
  const size = height * 0.96;
  const line = size * 0.2;
  return Object.fromEntries(
    [...'0123456789', ...more.split(' ').filter(Boolean)].map((sign) => {
      const words = signs[sign] ?? sign;
      const art = text(words, { size, line, y: -size * 0.035, ...lettering });
      const width = textWidth(words, { size }) - (lettering.spacing ?? 0);
      // The outline is there as a whole, but behind a neighbour it begins where that one's face ends.
      return [name + sign, frame(Math.round(2 * width) / 2, height, art, { overhang: line / 2, joint: size * 0.04 })];
    }),
  );
}

/** Digits and other characters from which the game puts numbers together. */
import { type Frames, frame } from '../kit/frames';
import { type Lettering, text, textWidth } from '../kit/type';

const signs: Record<string, string> = { pt: '.', add: '+', sub: '-', l: 'Lv', d: '$' };

/** Frames such as `n_1_0`, `n_1_k` and `n_1_pt` for the name `n_1_`. `more` lists the characters besides 0 to 9.
 *  `lettering.spacing` makes each frame narrower, since the game may add space between characters. */
export function digitFrames(
  name: string,
  height: number,
  more = 'k m b pt add sub',
  lettering: Lettering = {},
): Frames {
  const size = height * 0.96;
  const lineWidth = size * 0.2;
  const names = [...'0123456789', ...more.split(' ').filter(Boolean)];

  return Object.fromEntries(
    names.map((sign) => {
      const words = signs[sign] ?? sign;
      const signSize = sign === 'd' ? size * 0.86 : size; // a dollar sign is higher than digits
      const art = text(words, { size: signSize, lineWidth, y: -size * 0.035, ...lettering });
      const width = textWidth(words, { size: signSize }) - (lettering.spacing ?? 0);
      // The left outline of a digit would cover the digit before it, so the game can hide most of that outline there.
      return [
        name + sign,
        frame(Math.round(2 * width) / 2, height, art, { overhang: lineWidth / 2 + 2, joint: size * 0.04 }),
      ];
    }),
  );
}

/** The tree in which the second weapons unlock: round heads on lines that light up. */
import { accents, head } from '../battle/hero';
import { type Art, faint, flat, halo, place, stroke } from '../kit/draw';
import { type Frame, type Frames, frame, series } from '../kit/frames';
import { form } from '../kit/light';
import { box, curve, ellipse, star } from '../kit/outline';
import { ink, mix, palette } from '../kit/palette';
import { shine } from './parts';
import { levelDigits } from './upgrades';

export const density = 1.5;

const portrait = (weapon: number): Art => {
  const color = mix(accents[weapon]!, '#ffffff', 0.25);
  return (
    form(ellipse(0, 0, 44), { base: color, depth: 7, rim: 4, line: 6 }) +
    flat(ellipse(0, 4, 34), '#ffffff', 'opacity=".3"') +
    place(0, 5, head(weapon), { scale: 0.86 })
  );
};
/** Without its colours, and darker: the game lays a padlock over it. */
const locked = (weapon: number): Art => `<g>${portrait(weapon).replace(/#[0-9a-f]{6}\b/g, grey)}</g>`;
function grey(color: string): string {
  if (color === ink) return color;
  const [r, g, b] = [1, 3, 5].map((i) => Number.parseInt(color.slice(i, i + 2), 16)) as [number, number, number];
  const light = Math.round((0.3 * r + 0.59 * g + 0.11 * b) * 0.72 + 18)
    .toString(16)
    .padStart(2, '0');
  return mix(`#${light}${light}${light}`, '#75708f', 0.35);
}

/** A lit line, as a nine-slice. */
const lit = (): Frame =>
  frame(24, 10, flat(box(-12, -5, 24, 10, 5), ink) + flat(box(-10, -3, 20, 6, 3), palette.gold), {
    borders: { left: 8, right: 8, top: 4, bottom: 4 },
  });

export const frames = (): Frames => ({
  as_bg: frame(640, 16, flat(box(-320, -8, 640, 16), '#1d1135')),
  as_line: frame(640, 10, flat(box(-320, -5, 640, 10), ink) + flat(box(-320, -3, 640, 6), palette.violet)),
  ...series('as_head_', 1, 10, (weapon) => frame(97, 97, portrait(weapon))),
  ...series('as_head_gray_', 1, 10, (weapon) => frame(97, 97, locked(weapon))),
  as_star: frame(22, 22, form(star(5, 9, 4.6, 0.2), { base: palette.gold, line: 3.6, depth: 2, rim: 1.4 })),
  as_select: frame(118, 118, stroke(ellipse(0, 0, 52), ink, 11) + stroke(ellipse(0, 0, 52), palette.lemon, 6)),
  as_shine: frame(118, 118, flat(ellipse(0, 0, 48), '#ffffff', 'opacity=".85"') + shine(58, '#fff3a0', 0.9)),
  as_line_white: frame(14, 6, flat(box(-7, -3, 14, 6, 3), '#8f86b0')),
  as_line_yellow_s_1: lit(),
  as_line_yellow_s_2: lit(),
  as_circle: frame(
    18,
    18,
    halo(9, [
      [0.3, '#ffffff', 1],
      [1, '#fff3a0', 0],
    ]),
  ),
  as_arrow: frame(
    26,
    14,
    faint(
      curve('-13,0! 4,-6 12,0! 4,6', 0.3),
      [
        [0, '#ffffff', 0],
        [1, '#ffffff', 1],
      ],
      true,
    ),
  ),
  ...levelDigits('n_12_'),
});

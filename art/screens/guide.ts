/** The tutorial: a pointing hand, and bright frames around what the player should touch. */
import { type Art, gradientDisc, place, stroke } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, curve, ellipse } from '../kit/outline';
import { ink, palette } from '../kit/palette';
import { buttonFrame } from './parts';

export const density = 1.5;
export const second = /^guide_(hand|circle|btn_ok)$/;

/** A glove that points up, with the tip of its finger at (0, 0). */
export function pointingHand(): Art {
  const cloth = { base: palette.cream, shade: '#d9c3e6', light: '#ffffff', shadowWidth: 6, lightEdge: 3 };
  const cuff = litFromCorner(box(-17, 104, 56, 24, 9), { base: palette.orange, shadowWidth: 5, lightEdge: 3 });
  const outline =
    '0,1 11,10 12,46 24,44 36,48 46,56 47,84 38,110 10,114 -12,108 -22,92 -36,72 -34,60 -24,60 -12,70 -12,40 -11,10';
  const glove = litFromCorner(curve(outline, 0.4), cloth);
  const knuckle = (x: number) => stroke(`M${x} 66V82`, ink, 4.5, 'opacity=".8"');
  return cuff + glove + knuckle(13) + knuckle(27);
}

/** A bright line around something that the player should touch. */
const brightLine = (path: string) =>
  stroke(path, palette.lemon, 26, 'opacity=".25"') + stroke(path, ink, 14) + stroke(path, palette.lemon, 8);

export const frames = (): Frames => ({
  guide_hand: frame(126, 131, place(6, 5, pointingHand(), { turn: -38, scale: 0.97 }), { corner: true }),
  guide_circle: frame(
    191,
    192,
    gradientDisc(95, [
      [0.7, palette.lemon, 0],
      [0.86, palette.lemon, 0.45],
      [1, palette.lemon, 0],
    ]) + brightLine(ellipse(0, 0, 78)),
  ),
  guide_rect: frame(204, 133, brightLine(box(-88, -53, 176, 106, 26))),
  guide_btn_ok: buttonFrame(276, 126, { color: palette.orange, words: 'OK', size: 56 }),
});

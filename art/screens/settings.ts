/** The settings: two round switches, for sound and vibration. */
import { type Art, filled, place, stroke } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, curve } from '../kit/outline';
import { ink, palette } from '../kit/palette';
import { text } from '../kit/type';
import { closeButtonFrame, popupBackground, roundButton } from './parts';

/**
 * Draws the settings popup and two pictures of each switch, one for on and one for off.
 * `switchFrame` passes the state to a function that draws the icon, which then shows or omits its
 * waves; `switchFrame` itself chooses the button's color and adds the slash.
 */
export const density = 1.5;

const white = { base: '#fffaf0', shade: '#d8cbe8', light: '#ffffff', lineWidth: 5, shadowWidth: 4, lightEdge: 0 };
const waves = (path: string) => stroke(path, ink, 10) + stroke(path, white.base, 5);
const speaker = (on: boolean) =>
  (on ? waves('M14 -9Q20 0 14 9M23 -16Q33 0 23 16') : '') +
  litFromCorner(curve('-24,-9! -12,-9! 4,-22! 4,22! -12,9! -24,9!', 0.2), white);
const phone = (on: boolean) =>
  (on ? waves('M-22 -11V11M22 -11V11M-32 -6V6M32 -6V6') : '') +
  litFromCorner(box(-13, -25, 26, 50, 6), white) +
  filled(box(-8, -18, 16, 30, 2), '#5f4f8f');
const slashPath = 'M-26 26L26 -26';
/**
 * The coral line lies on a wider one of ink, which leaves an edge of (15 - 7) / 2 = 4 units on
 * each side and keeps the slash distinct from the pale icon.
 */
const slash = stroke(slashPath, ink, 15) + stroke(slashPath, palette.coral, 7);

/**
 * Both states have the same frame size and label position, so nothing shifts when one picture
 * replaces the other. The slash follows the icon, to lie on top, and is scaled with it.
 */
const switchFrame = (words: string, icon: (on: boolean) => Art, { on }: { on: boolean }) =>
  frame(
    160,
    164,
    place(
      0,
      -20,
      roundButton(on ? palette.leaf : '#8f8a9e', place(0, 0, icon(on) + (on ? '' : slash), { scale: 1.12 }), 52),
    ) + text(words, { y: 62, size: 28, fill: ink, lineWidth: 0 }),
  );

export const frames = (): Frames => ({
  node_bg: frame(490, 440, popupBackground(490, 440, { title: 'SETTINGS' })),
  sy: switchFrame('SOUND', speaker, { on: true }),
  sy2: switchFrame('SOUND', speaker, { on: false }),
  zd: switchFrame('VIBRATION', phone, { on: true }),
  zd2: switchFrame('VIBRATION', phone, { on: false }),
  btn_close: closeButtonFrame(92),
});

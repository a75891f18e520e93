/** Popups of the home screen for free gold, free stamina, offline gold, and the number of passed stages. The frame with
 *  a popup's background has the name of the popup's class. The game writes the amount 30 to 40 units below the middle
 *  (`PanelPassStage`: 20 above it), and puts the main button 150 to 190 below the middle. */
import { type Art, filled, place } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { ellipse } from '../kit/outline';
import { ink, palette, shadowColor } from '../kit/palette';
import { text } from '../kit/type';
import { chest } from './home';
import {
  button,
  buttonFrame,
  closeButtonFrame,
  coinHeap,
  icons,
  popupBackground,
  rays,
  secondaryColor,
  softLight,
  staminaBolt,
  sticker,
  titleFrame,
} from './parts';

export const density = 1.5;

/** The gift in front of light rays, with a shadow below it. */
const giftInLight = (art: Art, y = -118) =>
  place(
    0,
    y,
    softLight(150, '#ffc83a', 0.5) +
      rays(150, 12, '#ffb52e', 0.55) +
      filled(ellipse(0, 62, 110, 16), shadowColor, 'opacity=".16"') +
      art,
  );
const caption = (words: string, y: number) => text(words, { y, size: 30, font: 'text', fill: ink, lineWidth: 0 });

const multiplyButton = (stickerWords: string) =>
  frame(
    360,
    128,
    button(350, 128, { color: palette.orange, words: 'COLLECT', size: 42, room: 156, x: -4 }) +
      place(126, -16, sticker(stickerWords), { scale: 0.98 }),
  );

export const frames = (): Frames => ({
  PanelGold: frame(
    560,
    620,
    popupBackground(560, 620, { title: 'FREE GOLD' }) + giftInLight(place(0, 0, coinHeap(12), { scale: 1.1 })),
  ),
  PanelPower: frame(560, 620, popupBackground(560, 620, { title: 'FREE STAMINA' }) + giftInLight(staminaBolt(160, 9))),
  PanelOffline: frame(
    560,
    680,
    popupBackground(560, 680, { title: 'WELCOME BACK' }) + giftInLight(place(0, 14, chest(), { scale: 2.6 }), -146),
  ),
  PanelPassStage: frame(
    500,
    560,
    popupBackground(500, 560, { title: 'WELL DONE!' }) +
      place(0, -20, softLight(170, '#ffc83a', 0.6) + rays(190, 14, '#ffb52e', 0.6)) +
      caption('stages passed', 95),
  ),
  btn_get: frame(330, 120, button(330, 120, { color: palette.orange })),
  font_collect: titleFrame(190, 52, 'COLLECT', { size: 42 }),
  sp_get: frame(60, 44, icons.video()),
  icon_share: frame(56, 56, icons.share()),
  btn_2: multiplyButton('x2'),
  btn_3: multiplyButton('x3'),
  btn_normal: buttonFrame(220, 72, { color: secondaryColor, words: 'COLLECT', size: 32 }),
  btn_next: buttonFrame(260, 100, { color: palette.orange, words: 'CONTINUE', size: 38 }),
  btn_share: buttonFrame(250, 92, { color: palette.sky, words: 'SHARE' }),
  btn_close: closeButtonFrame(92),
});

/** Popup that asks the player for consent. Its sentences are part of the image. */
import { type Art, filled } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { box } from '../kit/outline';
import { ink, palette } from '../kit/palette';
import { text, textWidth } from '../kit/type';
import { buttonFrame, popupBackground } from './parts';

/**
 * Makes the consent popup from a background and three frames apart from it: two underlined links
 * and the button to agree. The title and sentences are drawn into the background, so new wording
 * needs a new image.
 */
export const density = 1.5;

const sentence = (words: string, y: number): Art => text(words, { y, size: 32, font: 'text', fill: ink, lineWidth: 0 });

const SIZE = 29;
/**
 * The words are measured with the same size and font as they are drawn, or the underline would not
 * match them. A width of 180 gives a line from x = -90 to 90.
 */
const link = (words: string) => {
  const width = textWidth(words, { size: SIZE, font: 'text' });
  const color = '#2f6fd0';
  return frame(
    240,
    56,
    text(words, { y: -3, size: SIZE, font: 'text', fill: color, lineWidth: 0 }) +
      filled(box(-width / 2, 15, width, 3.5, 1.5), color),
  );
};

export const frames = (): Frames => ({
  bg: frame(
    560,
    560,
    popupBackground(560, 560, { title: 'WELCOME!' }) +
      ['Before you play: please read', 'how the game may be used,', 'and how it treats your data.']
        .map((line, i) => sentence(line, -138 + 46 * i))
        .join(''),
  ),
  btn_user: link('Service terms'),
  btn_privacy: link('Privacy policy'),
  btn_accept: buttonFrame(300, 112, { color: palette.leaf, words: 'I AGREE', size: 42 }),
});

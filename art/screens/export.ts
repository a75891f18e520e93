/** Popup that invites the player to install the game as an app. */
import { icon } from '../icon';
import { clipped, outlined, place } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { box } from '../kit/outline';
import { palette } from '../kit/palette';
import { text } from '../kit/type';
import { buttonFrame, closeButtonFrame, goldenTitleFrame } from './parts';

/**
 * Supplies the title, app icon, two lines of text and buttons as separate frames.
 */
export const density = 1.5;

/**
 * `y` is the middle of the capitals, so the lines at -24 and 26 stand 50 apart.
 */
const sentence = (words: string, y: number) => text(words, { y, size: 36, font: 'text', lineWidth: 6 });

/**
 * The icon is clipped to the same rounded box that is outlined afterwards, so the cream line
 * covers the cut edge. The fill 'none' keeps the icon visible.
 */
export const frames = (): Frames => ({
  title: goldenTitleFrame(560, 100, 'TAKE IT ALONG!', 72),
  icon: frame(
    220,
    220,
    clipped(box(-96, -96, 192, 192, 44), icon().art) + outlined(box(-96, -96, 192, 192, 44), 'none', 8, palette.cream),
  ),
  text: frame(540, 120, place(0, 0, sentence('Your knives and your gold', -24) + sentence('wherever you are', 26))),
  btn_download: buttonFrame(330, 120, { color: palette.leaf, words: 'DOWNLOAD', size: 44 }),
  btn_close: closeButtonFrame(92),
});

/** The friends' leaderboard: ten empty rows. A mini-game host can show its own list of friends instead. */
import { type Art, filled, outlined, repeat } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { litFromCorner } from '../kit/light';
import { box, ellipse } from '../kit/outline';
import { ink, palette } from '../kit/palette';
import { text } from '../kit/type';
import { buttonFrame, closeButtonFrame, popupBackground } from './parts';

export const density = 1.25;

const ROWS = 10;
const ROW_HEIGHT = 68;
const medals = [palette.gold, '#cfd8ea', '#e0975a'];

/** One row: rank, empty portrait, and lines in place of a name and a score. */
function row(i: number): Art {
  const y = (i - (ROWS - 1) / 2) * ROW_HEIGHT;
  const medal = medals[i];
  return (
    (i % 2 ? '' : filled(box(-300, y - ROW_HEIGHT / 2, 600, ROW_HEIGHT, 16), '#f6dcae')) +
    (medal ? litFromCorner(ellipse(-262, y, 21), { base: medal, lineWidth: 4.5, shadowWidth: 5, lightEdge: 3 }) : '') +
    text(`${i + 1}`, { x: -262, y, size: 25, ...(medal ? {} : { fill: palette.bark, lineWidth: 0 }) }) +
    outlined(box(-222, y - 24, 48, 48, 12), '#e2c38c', 3.5, '#b98d5c') +
    filled(ellipse(-198, y - 5, 9, 9) + ellipse(-198, y + 16, 15, 9), '#b98d5c', 'opacity=".55"') +
    filled(box(-150, y - 4, 210, 8, 4) + box(178, y - 4, 96, 8, 4), '#dcb984')
  );
}

export const frames = (): Frames => ({
  bg: frame(690, 1000, popupBackground(690, 1000, { title: 'LEADERBOARD' })),
  list: frame(624, 700, outlined(box(-308, -346, 616, 692, 24), '#fdebc8', 4.5, ink) + repeat(ROWS, row)),
  btn_share: buttonFrame(300, 112, { color: palette.orange, words: 'SHARE', size: 42 }),
  btn_close: closeButtonFrame(92),
});

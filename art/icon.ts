/** The game's icon for browser tabs and the phone's home screen: the hero's head; 192 x 192 units. */
import { heroHead } from './battle/hero';
import { filled, gradientDisc, place } from './kit/draw';
import { frame } from './kit/frames';
import { box } from './kit/outline';

export const icon = () =>
  frame(
    192,
    192,
    filled(box(-96, -96, 192, 192), '#5a4f86') +
      gradientDisc(120, [
        [0, '#8f7fc0', 0.9],
        [1, '#8f7fc0', 0],
      ]) +
      place(0, 6, heroHead(0), { scale: 1.55 }),
  );

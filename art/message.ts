/** Image of the messages that players share: the hero in his knife ring below the game's name; 500 x 400 units. */
import { hero } from './battle/hero';
import { knife } from './battle/knives';
import { filled, gradientDisc, place, repeatAround } from './kit/draw';
import { frame } from './kit/frames';
import { box } from './kit/outline';
import { frames as home } from './screens/home';

const KNIVES = 8;

export const message = () =>
  frame(
    500,
    400,
    filled(box(-250, -200, 500, 400), '#5a4f86') +
      place(
        0,
        60,
        gradientDisc(230, [
          [0, '#a894dc', 0.9],
          [1, '#8f7fc0', 0],
        ]) +
          repeatAround(KNIVES, place(98, 0, knife(3), { turn: 90 })) +
          place(0, -4, hero(), { scale: 1.5 }),
      ) +
      place(0, -134, home().node_logo!.art, { scale: 0.95 }),
  );

/** Background beside the game in a wide window: the hero in his knife ring, nearly transparent. `page.css` repeats this
 *  image, and puts a second copy into the gaps. */
import { hero } from './battle/hero';
import { knife } from './battle/knives';
import { faded, mixedWith, place, repeatAround } from './kit/draw';
import { frame } from './kit/frames';
import { palette } from './kit/palette';

export const sides = () => {
  const knives = repeatAround(8, place(82, 0, knife(3), { turn: 90 }));
  return frame(340, 340, faded(mixedWith(knives + hero(), palette.violet, 0.7), 0.15));
};

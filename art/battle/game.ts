/** Hero, knives, props and whatever else is always at hand in a battle. */
import { type Frames, frame, series } from '../kit/frames';
import { digits } from './digits';
import { knife, knifeGlow } from './knives';

export const density = 1.5;

export const frames = (): Frames => ({
  ...series('k', 1, 31, (look) => frame(65, 31, knife(look))),
  ...series('kd', 1, 31, (look) => frame(65, 31, knife(look, true))),
  ...series('kl', 1, 31, (look) => frame(81, 47, knifeGlow(look))),
  ...series('kld', 1, 31, (look) => frame(81, 47, knifeGlow(look, true))),
  ...digits('n_1_', 68),
});

/** Rewards as the shop writes them; the home screen shows them, too. */
import { digits } from '../battle/digits';
import { place } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { golden } from '../kit/type';
import { bolt, heap } from './parts';

export const density = 1.5;

export const frames = (): Frames => ({
  shop_gold: frame(76, 64, place(0, 4, heap(3), { scale: 0.72 })),
  shop_power: frame(54, 72, bolt(70, 6)),
  ...digits('n_20_', 44, 'd pt', { spacing: 2 }),
  ...digits('n_21_', 56, 'k m pt add', { spacing: 2, ...golden }),
});

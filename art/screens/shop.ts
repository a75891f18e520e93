/** Rewards as the shop writes them; the home screen shows them, too. */
import { digits } from '../battle/digits';
import { place } from '../kit/draw';
import { type Frames, frame } from '../kit/frames';
import { golden } from '../kit/type';
import { bolt, heap } from './parts';

export const density = 1.5;

export const frames = (): Frames => {
  const { n_20_$: currency, ...price } = digits('n_20_', 44, '$ pt', { spacing: 2 });
  return {
    shop_gold: frame(76, 64, place(0, 4, heap(3), { scale: 0.72 })),
    shop_power: frame(54, 72, bolt(70, 6)),
    ...price,
    n_20_d: currency!,
    ...digits('n_21_', 56, 'k m pt add', { spacing: 2, ...golden }),
  };
};

import { expect, test } from 'vitest';
import { cutOffUnits } from '../../art/kit/cuts';
import { filled, gradientDisc, place } from '../../art/kit/draw';
import { frame } from '../../art/kit/frames';
import { box, ellipse } from '../../art/kit/outline';

const disc = filled(ellipse(0, 0, 20), '#ffffff');

test.each([
  ['nothing of a drawing that fits', frame(40, 40, disc), {}],
  ['5 units at the right and 2 at the top', frame(40, 40, place(5, -2, disc)), { right: 5, top: 2 }],
  [
    '3 units at the left of a frame measured from its corner',
    frame(20, 20, filled(box(-3, 0, 10, 10), '#ffffff'), { corner: true }),
    { left: 3 },
  ],
  ['nothing of a digit whose outline may reach beyond its width', frame(30, 40, disc, { overhang: 5 }), {}],
  [
    'nothing of a glow that is faint at the edge',
    frame(
      36,
      36,
      gradientDisc(20, [
        [0, '#ffffff'],
        [0.8, '#ffffff', 0.2],
        [1, '#ffffff', 0],
      ]),
    ),
    {},
  ],
])('a frame cuts off %s', async (_, image, expected) => {
  expect(await cutOffUnits(image)).toEqual(expected);
});

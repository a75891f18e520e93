import { expect, test } from 'vitest';
import { arrange, type Box } from '../../art/kit/arrange';
import { seededRandom } from '../../art/kit/draw';

test.each([
  ['many small ones', 200, 20, 160],
  ['a few large ones', 12, 100, 900],
  ['only one', 1, 50, 50],
])('rectangles are packed without overlaps and with little empty space: %s', (_, count, smallest, largest) => {
  const random = seededRandom(5);
  const size = () => Math.round(smallest + (largest - smallest) * random() ** 2);
  const boxes: Box[] = Array.from({ length: count }, () => ({ w: size(), h: size(), x: -1, y: -1 }));
  const { w, h } = arrange(boxes);

  for (const [i, a] of boxes.entries()) {
    expect(a.x >= 0 && a.y >= 0 && a.x + a.w <= w && a.y + a.h <= h).toBe(true);
    const isApart = (b: Box) => a.x + a.w <= b.x || b.x + b.w <= a.x || a.y + a.h <= b.y || b.y + b.h <= a.y;
    expect(boxes.slice(i + 1).every(isApart)).toBe(true);
  }
  const usedArea = boxes.reduce((sum, box) => sum + box.w * box.h, 0);
  expect(usedArea / (w * h)).toBeGreaterThan(0.8);
});

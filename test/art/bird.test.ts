import { expect, test } from 'vitest';
import { bird } from '../../art/skeletons/bird';

test('however the bird staggers after its rush, no cannon sinks below the ground that was marked', () => {
  const { poses } = bird.animations.back!;
  const lowest = Array.from({ length: 100 }, (_, i) => {
    const { bird: whole, paokou3, paokou4 } = poses(i / 100);
    const { y = 0, turn = 0, scale } = whole!;
    const [wide, high] = scale as readonly [number, number];
    const sine = Math.sin((turn * Math.PI) / 180);
    return [paokou3!, paokou4!].map(
      (cannon) => y - wide * cannon.x! * sine + high * (cannon.y ?? 0) * Math.cos((turn * Math.PI) / 180),
    );
  }).flat();
  expect(Math.min(...lowest)).toBeGreaterThan(-1);
});

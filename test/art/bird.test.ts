import { expect, test } from 'vitest';
import { bird } from '../../art/skeletons/bird';

test('while the bird boss staggers after its rush, its cannons stay above the lower edge of the marked area', () => {
  const { poses } = bird.animations.back!;
  const heights = Array.from({ length: 100 }, (_, i) => {
    const { bird: body, paokou3: cannon3, paokou4: cannon4 } = poses(i / 100);
    const { y = 0, turn = 0, scale } = body!;
    const [scaleX, scaleY] = scale as readonly [number, number];
    const angle = (turn * Math.PI) / 180;
    return [cannon3!, cannon4!].map(
      (cannon) => y - scaleX * cannon.x! * Math.sin(angle) + scaleY * (cannon.y ?? 0) * Math.cos(angle),
    );
  }).flat();

  // At height 0 the lower end of a cannon's collider is just at the edge.
  const heightAtEdge = 0;
  const tolerance = 1;
  expect(Math.min(...heights)).toBeGreaterThan(heightAtEdge - tolerance);
});

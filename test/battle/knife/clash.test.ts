/*
 * Shows the flash of a clash three times and waits 1.1 seconds after each, by which time it must
 * be gone.
 */
import { expect, it } from 'vitest';
import { openStage } from '../hero/stage';

it('the flash of two clashing knives plays each time, also when it comes out of the pool', () => {
  const { world, seconds } = openStage();
  const { effectNode } = world.addEntitySys;
  const shown = () => effectNode.child('KnifeRivalEffect');
  world.addEntitySys.addCollisionEffect({ x: 100, y: 200 });
  const first = shown();
  expect(first?.toWorld()).toEqual({ x: 100, y: 200 });

  seconds(1.1);
  expect(shown()).toBeNull();

  for (let again = 0; again < 2; again++) {
    world.addEntitySys.addCollisionEffect({ x: 300, y: 200 });
    // `toBe` compares identity, so a newly made node would fail here.
    expect(shown()).toBe(first);
    seconds(1.1);
    expect(shown()).toBeNull();
  }
});

/*
 * Hits a cage through the event of its collider and checks when it breaks and what it gives away.
 */
import { expect, test, vi } from 'vitest';
import type { ColliderEvents } from '../../../src/battle/contact/CNodeCollider';
import { ConfigCageData } from '../../../src/config/records/stages';
import { openWorld } from '../../support/battle';

test('a cage with less than 0 blood breaks once, and releases its coins and its captive', () => {
  const { world, hud } = openWorld();
  const data = Object.assign(new ConfigCageData(), { blood: 10, gold: 30 });
  const node = world.addEntitySys.addEntityCage(data, { x: 100, y: 200 });
  const rescue = vi.spyOn(world.player, 'addRescue');
  const hit = (damage: number) =>
    node
      .child('collider')!
      .events<ColliderEvents>()
      .emit('emitEvent', ['hurt', 0, [damage, null, 0]]);
  // Exactly 10 damage brings the blood to 0, which is not yet enough to break the cage.
  hit(10);
  expect([node.inScene, hud.calls]).toEqual([true, []]);

  hit(1);
  // This hit comes after the break and must not pay or rescue again.
  hit(1);
  expect(node.inScene).toBe(false);
  expect(hud.calls).toEqual([['playGoldFlyEffect', 3, 30, { x: 100, y: 200 }, 0.9]]);
  expect(rescue.mock.calls).toEqual([[node.child('npc')]]);
});

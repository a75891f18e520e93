/*
 * Checks how long the star of a dying boss lives, where it lies among its siblings and when the
 * boss moves in front of it. The tests add plain nodes to a layer of a stage, call `addClimax` on
 * a boss and read the layer's children, whose order runs from back to front.
 */
import { expect, test } from 'vitest';
import { addClimax } from '../../../src/battle/boss/climax';
import { addNode } from '../../../src/common/widgets/parts';
import { openStage } from '../hero/stage';

test.each([
  ['for 0.76 seconds', undefined, 0.76],
  ['longer if it must cover the boss longer', 1, 1.46],
])('the star in which a boss ends stays %s, even if the boss is removed before', (_title, wholeSeconds, end) => {
  const { world, seconds } = openStage();
  const layer = world.addEntitySys.enemyNode;
  const boss = addNode(layer, 'boss', { x: 100, y: 200 });
  // Spreading undefined adds no key, so the first case leaves the option out instead of passing
  // undefined.
  addClimax(boss, 1.5, { at: { x: 0, y: 30 }, ...(wholeSeconds && { wholeSeconds }) });
  const star = layer.child('climax')!;
  // The offset is not multiplied by the scale: y is 200 + 30 = 230, not 200 + 1.5 * 30 = 245.
  expect(star).toMatchObject({ x: 100, y: 230, scaleX: 1.5 });

  boss.destroy();
  seconds(end - 0.05);
  expect(star.isValid).toBe(true);
  seconds(0.1);
  expect(star.isValid).toBe(false);
});

test('the star in which a boss ends covers this boss, but no enemy and no other boss', () => {
  const { enemyNode: ground, mapWall: walls } = openStage().world.addEntitySys;
  // Both bosses share z 999 with the other boss, so the star has to fit between nodes of equal z.
  const bosses = [ground, walls].map((layer) => addNode(layer, 'boss', { z: 999 }));
  addNode(ground, 'enemy');
  addNode(walls, 'wall', { z: 11 });
  addNode(walls, 'other boss', { z: 999 });
  for (const boss of bosses) addClimax(boss, 1);

  const fromBackToFront = (layer: typeof ground) => layer.children.map(({ name }) => name);
  expect(fromBackToFront(ground)).toEqual(['boss', 'climax', 'enemy']);
  expect(fromBackToFront(walls)).toEqual(['wall', 'boss', 'climax', 'other boss']);
});

test('once a boss has faded behind its star, pieces of the boss fly in front of the star, but behind enemies', () => {
  const { world, seconds } = openStage();
  const ground = world.addEntitySys.enemyNode;
  const boss = addNode(ground, 'boss', { z: 999 });
  addNode(ground, 'enemy');
  addClimax(boss, 1, { wholeSeconds: 1, fadeSeconds: 0.5 });

  const fromBackToFront = () => ground.children.map(({ name }) => name);
  // The fade lasts 0.5 seconds, so the order is read once before its end, at 0.4, and once after
  // it, at 0.6.
  seconds(0.4);
  expect(fromBackToFront()).toEqual(['boss', 'climax', 'enemy']);
  seconds(0.2);
  expect(fromBackToFront()).toEqual(['climax', 'boss', 'enemy']);
});

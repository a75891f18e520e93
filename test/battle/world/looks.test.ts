/*
 * Checks three visual effects by their numbers: the enemy's colour for its blood, the shaking of
 * the view, and the place of shadows. The colours come from pure functions, while shaking and
 * shadows need a headless engine whose ticks are advanced by hand. The expected positions follow
 * from the nodes' starting values, so a change to those values changes the expectations too.
 */
import { expect, test } from 'vitest';
import { ShadowMode, ShadowOwnerComponent } from '../../../src/battle/world/ShadowOwnerComponent';
import { Shaker } from '../../../src/battle/world/shake';
import { makeTints, tintOf } from '../../../src/battle/world/tint';
import { GValue } from '../../../src/common/GValue';
import { tintColors as colors } from '../../../src/config/skins';
import { engine, Node } from '../../../src/engine';
import { createHeadlessEngine, stepTicks } from '../../support/engine';

/**
 * Rounds to four decimals, so that the blended channels can be compared exactly.
 */
const tintAt = (thresholds: number[], share: number, blood: number) => {
  const { r, g, b } = tintOf(makeTints(thresholds, share, colors), blood);
  return [r, g, b].map((channel) => Math.round(channel * 1e4) / 1e4);
};

// A share of 0.3 blends the colours over the first 30% of a range. From 100 to 200 that is 30
// blood, so 115 lies halfway between yellow and green and gives 127.5 red; at 150 the blend is
// over and the colour is plain green.
test.each([
  [50, [255, 255, 0]],
  [100, [255, 255, 0]],
  [115, [127.5, 255, 0]],
  [150, [0, 255, 0]],
  [207.5, [0, 222.5695, 127.5]],
  [240, [0, 190, 255]],
  [700, [255, 0, 149.015]],
  [3000, [255, 0, 0]],
])('the colour of an enemy with %d blood is %j', (blood, color) => {
  expect(tintAt([100, 200, 250, 390, 600, 2550], 0.3, blood)).toEqual(color);
});

test('enemies have a valid colour even if the table row has too few or equal thresholds', () => {
  expect(tintAt([], 0.3, 50)).toEqual([255, 255, 0]);
  expect(tintAt([1, 2, 3], 0.3, 50)).toEqual([255, 255, 0]);
  // The range from 10 to 10 is empty and the share is 0, so a blend would divide by zero. Blood 15
  // must skip that range and get the plain third colour.
  expect(tintAt([10, 10, 20, 30, 40, 50], 0, 15)).toEqual([0, 190, 255]);
});

test('the view jolts once at a time, and not in slow motion; the shake of a boss replaces a jolt', () => {
  createHeadlessEngine();
  const layer = new Node('game');
  engine.scenes.root.add(layer);
  Object.assign(layer, { x: 7, y: 9 });
  const shaker = new Shaker(layer);
  // Notes the position before each tick and leaves out repeats, so the list shows the moves but
  // not how long they last.
  const positionsDuring = (count: number) => {
    const seen: string[] = [];
    for (let i = 0; i < count; i++) {
      const at = `${Math.round(layer.x)},${Math.round(layer.y)}`;
      if (seen.at(-1) !== at) seen.push(at);
      stepTicks(engine, 1);
    }
    return seen;
  };
  GValue.PlayerTouching = false;
  shaker.jolt();
  expect([layer.x, layer.y]).toEqual([7, 9]);
  GValue.PlayerTouching = true;
  shaker.jolt();
  expect(positionsDuring(3)).toEqual(['8,12']);
  // A jolt is still running, so this call must neither restart it nor add to it; the list goes on
  // to 7,7 and back to the resting place.
  shaker.jolt();
  expect(positionsDuring(10)).toEqual(['8,12', '7,7', '7,9']);

  shaker.jolt();
  stepTicks(engine, 1);
  shaker.shakeForBossEvent(2);
  // The shake must first put the layer back. If it started from the jolted position, the view
  // would end up displaced.
  expect([layer.x, layer.y]).toEqual([7, 9]);
  stepTicks(engine, 2);
  expect(layer.y).toBeGreaterThan(17);
  stepTicks(engine, 20);
  expect([layer.x, layer.y]).toEqual([7, 9]);
  shaker.jolt();
  expect(layer.y).toBe(12);
});

test('shadows are beside their owners, turn with them, and are removed with them', () => {
  createHeadlessEngine();
  const [ground, ring, knife, enemy] = ['ground', 'ring', 'knife', 'enemy'].map((name) => new Node(name)) as [
    Node,
    Node,
    Node,
    Node,
  ];
  for (const node of [ground, ring, enemy]) engine.scenes.root.add(node);
  ring.add(knife);
  GValue.EntityWorld = { mapMgr: { mapBottom: ground } } as never;
  Object.assign(ground, { x: 100, y: 50 });
  Object.assign(ring, { rotation: 100, x: 300, y: 300 });
  knife.rotation = 30;
  Object.assign(enemy, { x: 40, y: 60, scaleX: 0.8, scaleY: 0.8 });
  const shadowOf = (owner: Node, mode: ShadowMode) => {
    const shadow = new Node('shadow');
    ground.add(shadow);
    shadow.getOrAdd(ShadowOwnerComponent).init(owner, shadow, mode);
    stepTicks(engine, 1);
    return [shadow.x, shadow.y, shadow.rotation, shadow.scaleX].map((n) => Math.round(n * 100) / 100);
  };
  // The knife's place is 300 − 100 + 20 = 220 and 300 − 50 − 20 = 230, and its rotation adds up
  // with the ring's to 130. For the enemy, 20 is added to its own x and taken from its own y,
  // without the ground's position: 60 and 40. The scale is twice the owner's.
  expect(shadowOf(knife, ShadowMode.Knife)).toEqual([220, 230, 130, 2]);
  expect(shadowOf(knife, ShadowMode.Blade)).toEqual([220, 230, 60, 2]);
  expect(shadowOf(enemy, ShadowMode.Enemy)).toEqual([60, 40, 0, 1.6]);
  const count = ground.children.length;
  enemy.detach();
  stepTicks(engine, 1);
  // Only the enemy's shadow goes; the two shadows of the knife stay, because their owner is still
  // in the scene.
  expect(ground.children.length).toBe(count - 1);
});

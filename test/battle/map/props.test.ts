/*
 * Follows a prop from the moment it is put into a stage until it is taken or its time runs out,
 * and then the timer of its effect on the hero. `withProp` builds a stage in which the hero can't
 * interfere, and each test advances it by ticks and reads the prop's node. Nodes are pooled, so
 * several tests check that nothing of an old prop remains on a node that is used again. The last
 * test drives `propMgr` directly, with times of its own.
 */
import { expect, test, vi } from 'vitest';
import type { EntityProp } from '../../../src/battle/map/EntityProp';
import { GValue } from '../../../src/common/GValue';
import { PropType } from '../../../src/common/Types';
import { Collider, type Vec2 } from '../../../src/engine';
import { addLevel, type Battle, openWorld } from '../../support/battle';

const { Strong, Slow, Gold } = PropType;

/** Starts a stage with a prop at `at`; the map does not scroll. */
function withProp(at: Vec2, map: object = {}): Battle & { prop: EntityProp } {
  const battle = openWorld();
  addLevel({ level: 2 }, map);
  battle.start();
  battle.world.mapStop = true;
  const prop = battle.world.addProp(Strong);
  // The position is set after `addProp`, so `at` holds wherever `addProp` has put the node.
  Object.assign(prop.node, at);
  // the hero must not take the prop
  vi.spyOn(battle.world.player, 'updateGameLogic').mockImplementation(() => {});
  battle.world.player.node.x = -3000;
  return { ...battle, prop };
}

// The distance counts in a straight line, with a limit between 89 and 90: (60, 60) is 84.9 away
// and is taken, (70, 70) is 99 away and is not.
test.each([
  [60, 60, true],
  [70, 70, false],
  [0, 90, false],
  [-89, 0, true],
])('the hero takes a prop that is (%i, %i) away: %s', (x, y, taken) => {
  const { world, prop, step } = withProp({ x: 0, y: 0 });
  // Without its own update the prop can't drift during the tick, so the distance is exactly the
  // one in the table.
  vi.spyOn(prop, 'updateGameLogic').mockImplementation(() => {});
  const { node } = world.player;
  node.x = 360;
  Object.assign(prop.node, { x: node.x + x, y: node.y + y });
  step();
  expect([world.Props.length, world.propMgr.hasProp(Strong)]).toEqual(taken ? [0, true] : [1, false]);
});

test('a prop that was taken while it blinked is fully visible when its node is used again', () => {
  const { world, prop, runSeconds } = withProp({ x: 360, y: 1000 });
  runSeconds(6.1);
  expect(prop.node.opacity).toBeLessThan(255);
  world.removeProp(prop);
  // The elements are evaluated in order: `addProp` uses the node again first, and only then is its
  // opacity read.
  expect([world.addProp(Gold).node, prop.node.opacity]).toEqual([prop.node, 255]);
});

test('a prop lasts ten seconds, blinks for the last four, and then its node is used again', () => {
  const { world, prop, runSeconds, step } = withProp({ x: 360, y: 1000 });
  const { node } = prop;
  // Takes the lowest opacity of 12 ticks, because a single sample could fall on a bright moment of
  // the blinking. Each call also uses up about 0.2 s, which counts towards the ten seconds.
  const blinks = () => {
    let least = 255;
    for (let i = 0; i < 12; i++) {
      step();
      least = Math.min(least, node.opacity);
    }
    return least < 100;
  };
  runSeconds(5.7);
  expect(blinks()).toBe(false);

  runSeconds(0.3);
  expect(blinks()).toBe(true);

  // 5.7 + 0.2 + 0.3 + 0.2 + 3.3 makes 9.7 s, so the prop is still there; the next 0.4 s take it
  // past ten.
  runSeconds(3.3);
  expect(world.Props.length).toBe(1);

  runSeconds(0.4);
  expect([world.Props.length, node.opacity, node.parent]).toEqual([0, 255, null]);

  const again = world.addProp(Gold);
  expect([again.node, again.propId]).toEqual([node, Gold]);

  // If the age of the old prop had stayed with the node, the new one would be gone by now.
  runSeconds(1);
  expect(world.Props.length).toBe(1);
});

/** Lets the prop fly, and returns the outermost positions that it reaches in each direction. */
function measureReach({ prop, step }: ReturnType<typeof withProp>, ticks = 240) {
  const seen = { left: Infinity, right: -Infinity, low: Infinity, high: -Infinity };
  for (let i = 0; i < ticks; i++) {
    step();
    const { x, y } = prop.node;
    seen.left = Math.min(seen.left, x);
    seen.right = Math.max(seen.right, x);
    seen.low = Math.min(seen.low, y);
    seen.high = Math.max(seen.high, y);
  }
  return seen;
}

test('a prop bounces off the edges of the view', () => {
  const battle = withProp({ x: 360, y: 640 });
  const { left, right, low, high } = measureReach(battle, 560);
  // The node keeps 42 from each edge of the 720 by 1280 view: 720 - 42 = 678 and 1280 - 42 = 1238.
  expect([left, right, low, high]).toEqual([42, 678, 42, 1238]);
});

test('a prop bounces off straight walls', () => {
  // the map's layer begins at (-240, 0)
  const left = { dr: 2, rt: 90, x: 340, y: 1280, wt: 1280, ht: 500, ax: 0 };
  // In the view, the left wall's x is 340 - 240 = 100 and this wall's y is 900. The node is
  // expected 256 away from each, at x = 356 and y = 644, and may sink in by less than 8 before it
  // is put back.
  const top = { dr: 0, rt: 180, x: 1200, y: 900, wt: 1200, ht: 500, ax: 0 };
  const battle = withProp({ x: 500, y: 500 }, { wL: [left, top] });
  const [xs, ys] = [new Set<number>(), new Set<number>()];
  for (let i = 0; i < 560; i++) {
    battle.step();
    xs.add(battle.prop.node.x);
    ys.add(battle.prop.node.y);
  }
  // one tick after it has touched a wall, the prop is put back onto the wall's face
  expect([xs.has(356), ys.has(644), Math.min(...xs) > 348, Math.max(...ys) < 652]).toEqual(Array(4).fill(true));
});

test('a prop bounces off a block once for each contact', () => {
  const battle = withProp({ x: 100, y: 600 }, { bL: [{ id: 4, x: 640, y: 800 }] });
  const { prop, step } = battle;
  const ways: number[] = [];
  let last = prop.node.x;
  for (let i = 0; i < 90; i++) {
    step();
    const way = Math.sign(prop.node.x - last);
    // Only changes of direction are noted. A bounce that was repeated while the contact lasts
    // would add further entries after the expected right and left.
    if (way !== ways.at(-1)) ways.push(way);
    last = prop.node.x;
  }
  expect(ways).toEqual([1, -1]);
  expect(prop.node.get(Collider)).not.toBeNull();
});

test('taking a prop again restarts its timer, unless the given duration is shorter than the time left', () => {
  const { world, step, start } = openWorld();
  addLevel({ level: 2 });
  start();
  const overlay = vi.spyOn(GValue.EffectUI, 'showPropSlowAnim');
  const { propMgr } = world;
  // Turns the progress, a fraction of the full duration, into seconds for a duration of 5 s,
  // rounded to tenths.
  const left = () => Math.round(propMgr.getProgress(Strong) * 5 * 10) / 10;
  propMgr.addProp(Strong);
  propMgr.updateGameLogic(2);
  expect(left()).toBe(3);

  propMgr.addProp(Strong, 2);
  expect(left()).toBe(3);

  // One second is left now, so the given 2 s are longer and replace it. The progress is 1 and not
  // 0.4, because the full duration becomes 2 s as well.
  propMgr.updateGameLogic(2);
  propMgr.addProp(Strong, 2);
  expect(propMgr.getProgress(Strong)).toBe(1);

  propMgr.addProp(Strong);
  expect(left()).toBe(5);

  propMgr.addProp(Slow);
  expect(overlay.mock.calls).toEqual([[true]]);

  // The overlay is switched off while `Slow` still has 0.1 s left.
  propMgr.updateGameLogic(4.9);
  expect(overlay.mock.calls.at(-1)).toEqual([false]);
  expect([propMgr.hasProp(Strong), propMgr.hasProp(Slow)]).toEqual([true, true]);

  propMgr.updateGameLogic(0.2);
  expect([propMgr.hasProp(Strong), propMgr.hasProp(Slow), propMgr.getProgress(Slow)]).toEqual([false, false, 0]);

  step();
});

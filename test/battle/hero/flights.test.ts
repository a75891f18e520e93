/*
 * Checks the three flights of the hero: off the home screen, into a stage and out of a won one.
 * The direction of the map, set before each flight that belongs to a stage, decides the path and
 * the rotation. Times are counted in animation frames, with a tick or two added where a flight has
 * to be over.
 */
import { describe, expect, it, vi } from 'vitest';
import { Direction } from '../../../src/battle/map/path';
import { Node } from '../../../src/engine';
import { frameTime, openStage, round, TICK } from './stage';

it('the hero leaves the home screen and calls back after 16 animation frames', () => {
  const { hero, step } = openStage();
  const done = vi.fn();
  hero.playerOutUI(done);
  let ticks = 0;
  // Stops after 60 steps, so a callback that doesn't come fails the test instead of hanging it.
  while (done.mock.calls.length === 0 && ticks < 60) {
    step();
    ticks++;
  }
  // One decimal place allows a difference below 0.05 s, as the end can only be seen in whole
  // steps.
  expect(ticks * TICK).toBeCloseTo(16 * frameTime, 1);
  expect(hero.node.y).toBeGreaterThanOrEqual(1380);
  expect(hero.followPlayerOut.node.scaleX).toBe(0);
});

describe('into the stage', () => {
  it.each([
    // direction of the map, start, rotation during the flight, target
    ['Up', { x: 360, y: -100 }, 0, { x: 360, y: 384 }],
    ['Down', { x: 360, y: -100 }, 0, { x: 360, y: 384 }],
    ['Left', { x: 820, y: 640 }, -90, { x: 432, y: 640 }],
    ['Right', { x: -100, y: 640 }, 90, { x: 288, y: 640 }],
    ['RightDown', { x: -100, y: 640 }, 90, { x: 288, y: 640 }],
  ] as const)('the hero flies into a map that leads %s, and then the rings open', (leads, start, rotation, target) => {
    const direction = Direction[leads];
    const { hero, world, seconds } = openStage();
    world.mapMgr.curDirTag = direction;
    // Starts the rings closed, so that the scale of 1 at the end proves that the flight opened
    // them.
    hero.followPlayerOut.node.scaleX = 0;
    const shown = vi.fn();
    hero.playerEnterGameAct(undefined, shown);
    expect([round(hero.node), hero.node.rotation, hero.inDirTag]).toEqual([start, rotation, direction]);

    seconds(18 * frameTime);
    expect(round(hero.node)).toEqual(target);

    // After a sideways flight the hero needs six more frames to turn upright, and the rings wait
    // for that. Upward and downward flights have no rotation to undo.
    if (rotation !== 0) {
      expect(shown).not.toHaveBeenCalled();
      seconds(6 * frameTime);
    }
    expect(hero.node.rotation).toBeCloseTo(0);

    seconds(4 * frameTime + 2 * TICK);
    expect([shown.mock.calls.length, hero.followPlayerOut.node.scaleX]).toEqual([1, 1]);
    expect(hero.uiNode.child('tail')).toBeNull();
  });
});

it('the hero leaves a won stage past the edge of the view, and the allies take the same path', () => {
  const { hero, world, seconds } = openStage();
  world.mapMgr.curDirTag = Direction.Left;
  // The shifted layer makes the ally's coordinates differ from the hero's by 10: the points 170
  // and -110 that it receives below are 180 and -100 for the hero.
  const layer = Object.assign(new Node(), { x: 10 });
  const ally = { node: new Node(), moveOut: vi.fn(), updateGameLogic() {} };
  layer.add(ally.node);
  hero.node.parent?.add(layer);
  world.Friend2s.set(1, ally as never);
  Object.assign(hero.node, { x: 100, y: 300 });
  hero.playOutMapAct();
  seconds(5 * frameTime + TICK);
  expect(ally.moveOut.mock.calls).toEqual([[{ x: 170, y: 640 }, { x: -110, y: 640 }, { x: 35, y: 0 }, -90]]);

  // The second part of the flight covers 180 + 35 + 100 = 315 units at 3000 per second, about 0.1
  // s.
  seconds(5 * frameTime + (180 + 35 + 100) / 3000 + 2 * TICK);
  expect([round(hero.node), hero.node.rotation]).toEqual([{ x: -100, y: 640 }, -90]);
});

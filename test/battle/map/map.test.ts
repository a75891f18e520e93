/*
 * Checks the way from a stage record to the moving view: how a route is measured, how the map
 * scrolls, where it waits, and where walls and blocks stand and push. The tests add a level, start
 * the world and step it, then read positions through `mapTop`, which moves against the direction
 * of the view. Points of the path are therefore turned into world coordinates before they are
 * compared with the centre of the view.
 */
import { expect, test } from 'vitest';
import { rock } from '../../../data/stages/course';
import { positionAtWall } from '../../../src/battle/contact/limits';
import { CEntityWall } from '../../../src/battle/map/CEntityWall';
import { EntityBlock } from '../../../src/battle/map/EntityBlock';
import { Direction, measureRoute } from '../../../src/battle/map/path';
import { GValue } from '../../../src/common/GValue';
import { type Collider, Node } from '../../../src/engine';
import { addLevel, addMonster, addWave, openWorld } from '../../support/battle';
import { stepUntil } from '../../support/engine';

const half = { x: 360, y: 640 };

test('the path of the view is measured with its length, marks and stops', () => {
  // The view's centre starts half a screen into the path, so 640 comes off both values: 2240 - 640
  // = 1600 for the length and 1938 - 640 = 1298 for the mark.
  const up = measureRoute([{ x: 535, y: 0 }, { x: 535, y: 2240 }], [{ x: 538, y: 1938 }], null, half); // biome-ignore format: one line
  expect([up.length, Math.round(up.progressBarMarks[0]!.x), up.progressBarMarks[0]!.y]).toEqual([1600, 1298, 0]);

  const corner = [{ x: 640, y: 0 }, { x: 640, y: 2000 }, { x: 2640, y: 2000 }]; // biome-ignore format: one line
  expect(measureRoute(corner, [], { x: 2640, y: 2000 }, half)).toMatchObject({
    length: 3360,
    progressBarMarks: [{ x: 3360, y: 1 }],
  });

  const narrow = 590.8 / 720;
  // At this scale the view shows more of the map: half its height is 640 / 0.8206, about 780,
  // which leaves 4000 - 780 = 3220.
  const seen = { x: 590.8 / 2 / narrow, y: 640 / narrow };
  expect(Math.round(measureRoute(corner, [], null, seen).length)).toBe(3220);

  // the second point lies on the first leg, but is held back by the point before it in the list
  const pauses = [{ x: 2000, y: 2000 }, { x: 640, y: 1500 }]; // biome-ignore format: one line
  const { legs } = measureRoute(corner, pauses, null, half);
  // `legs` is keyed by the pause objects themselves, so the same objects must be used for the
  // lookup. Legs are counted from 0.
  expect(pauses.map((pause) => legs.get(pause))).toEqual([1, undefined]);
});

test('the map speeds up and slows down by a fixed step in each tick', () => {
  const { world, start, step } = openWorld();
  addLevel({ level: 2, mapSpeedV: 100 });
  start();
  const at = () => Math.round(-world.mapMgr.mapTop.y * 1000) / 1000;
  const seen: number[] = [];
  for (const ticks of [1, 19, 40]) {
    step(ticks);
    seen.push(at());
  }
  // The readings come after 1, 20 and 60 ticks. The speed rises by 5 in each tick up to 100: 5 /
  // 60 = 0.083, then 5 * 210 / 60 = 17.5, then 40 * 100 / 60 more.
  expect(seen).toEqual([0.083, 17.5, 84.167]);

  world.mapMgr.setMapStop(true);
  step(60);
  // Slowing down runs through 95, 90 and so on to 0, which adds 950 / 60 = 15.833 before the map
  // stands still.
  expect(at() - seen[2]!).toBeCloseTo(15.833, 2);
});

test.each([
  ['up', { x: 600, y: 0 }, { x: 600, y: 2240 }, Direction.Up, [-240, 0]],
  ['right', { x: 600, y: 900 }, { x: 2600, y: 900 }, Direction.Right, [-600, -260]],
  ['left', { x: 2600, y: 900 }, { x: 600, y: 900 }, Direction.Left, [-1880, -260]],
])('a path that leads %s starts at the opposite edge of the view', (_leads, from, to, direction, position) => {
  const { world, start } = openWorld();
  addLevel({ level: 2 }, { vL: [from, to] });
  let first: number[] = [];
  const enter = world.mapMgr.playEnterAct.bind(world.mapMgr);
  // The wrapper notes the position before the entrance begins to move the map, and then runs the
  // original.
  world.mapMgr.playEnterAct = () => {
    first = [world.mapMgr.mapTop.x, world.mapMgr.mapTop.y];
    enter();
  };
  start();
  // For the path to the left, the start at x = 2600 must lie at the right edge of a view 720 wide:
  // 720 - 2600 = -1880. Across the path, the view is centred: 640 - 900 = -260.
  expect([world.mapMgr.curDirTag, first]).toEqual([direction, position]);
});

test.each([
  [1, { x: 720, y: 1280 }],
  [0.8215, { x: 390, y: 844 }],
])('at map scale %d the view follows the path around a corner to its end', (scale, css) => {
  const { world, start, step, hud } = openWorld({ css });
  // the scale that the game chooses for a screen of this size
  Object.assign(world.gameNode, { scaleX: scale, scaleY: scale });
  GValue.MapScale = scale;
  addLevel({ level: 2, mapSpeedV: 200, mapSpeedH: 150 }, { vL: [{ x: 640, y: 0 }, { x: 640, y: 1500 }, { x: 1640, y: 1500 }] }); // biome-ignore format: one line
  start();
  let done = 0;
  // The replacement keeps the latest share of the path that was reported, which must be close to 1
  // at the end.
  hud.refreshDisPro = ((part: number) => {
    done = part;
  }) as never;
  world.player.isDead = false;
  for (let i = 0; i < 3000 && !world.mapMgr.mapOver; i++) step();
  const end = world.mapMgr.mapTop.toWorld({ x: 1640, y: 1500 });
  expect([Math.abs(end.x - GValue.ViewCenter.x) < 8, Math.abs(end.y - GValue.ViewCenter.y) < 8]).toEqual([true, true]);
  expect(Math.abs(done - 1)).toBeLessThan(0.01);
});

test('the view also waits at a stop if a long tick carries it past', () => {
  addMonster(101);
  addWave(11, [0, 101, 1]);
  const { world, start, step } = openWorld();
  addLevel({ level: 2, mapSpeedV: 200 }, { pL: [{ id: 1, x: 600, y: 1200, dir: [1], oId: [11] }] });
  start();
  // scroll until the stop is just ahead of the view's centre; the next tick is long enough to jump over the stop
  stepUntil(() => world.mapMgr.mapTop.toWorld({ x: 600, y: 1200 }).y <= 640 + 20);
  // The stop is at 660 or less, and 0.2 seconds at a speed of 200 make 40 units, so it ends at 620
  // or less, well past the centre at 640.
  step(1, 0.2);
  expect(world.mapMgr.mapTop.toWorld({ x: 600, y: 1200 }).y).toBeLessThan(640 - 15);
  expect([world.mapMgr.mapStop, world.mapMgr.pauseArr.length]).toEqual([true, 0]);
});

test('a wave comes only when the view has reached its stop, also after corners', () => {
  const { world, start, step } = openWorld();
  const way = [{ x: 2400, y: 700 }, { x: 1000, y: 700 }, { x: 1000, y: 2200 }, { x: 2600, y: 2200 }]; // biome-ignore format: one line
  const points = [{ x: 1500, y: 700 }, { x: 1400, y: 2200 }, { x: 2000, y: 2200 }]; // biome-ignore format: one line
  const pL = points.map((at, id) => ({ id, ...at, dir: [], oId: [] }));
  addLevel({ level: 2, mapSpeedV: 600, mapSpeedH: 600 }, { vL: way, pL });
  start();
  const { mapMgr } = world;
  const away: number[] = [];
  for (let i = 0; i < 1200 && mapMgr.pauseArr.length > 0; i++) {
    // The step removes stops that have been reached from the front of the array, so a copy is
    // needed to see which ones they were.
    const waiting = [...mapMgr.pauseArr];
    step();
    for (const point of waiting.slice(0, waiting.length - mapMgr.pauseArr.length)) {
      const at = mapMgr.mapTop.toWorld(point);
      away.push(Math.hypot(at.x - GValue.ViewCenter.x, at.y - GValue.ViewCenter.y));
    }
  }
  // At a speed of 600 the map moves 10 units in a tick, so 30 units allow for about three ticks.
  expect(away.map((distance) => distance < 30)).toEqual([true, true, true]);
});

test('walls, blocks and the glow of the end stone have the positions and sizes of their records', () => {
  const { world, start } = openWorld();
  const wall = { dr: 0, x: 100, y: 900, rt: 180, wt: 476, ht: 500, ax: 0 };
  const rock = { dr: 5, x: 1, y: 2, wt: 300, cL: [{ x: 5, wt: 50, ht: 60, sx: -1 }] };
  const stone = { dr: 0, rt: 180, x: 600, y: 2940, wt: 77, ht: 289, ty: 2 };
  addLevel({ level: 2 }, { wL: [wall, rock, stone, { dr: 7 }, { dr: 0, ty: 3 }], bL: [{ id: 4, x: 500, y: 600 }] });
  start();
  const { mapWall } = world.addEntitySys;
  const shape = (collider: Collider) => {
    const { shape: form, tag, node } = collider;
    // A circle has a radius in place of width and height, so its tuple has four entries instead of
    // five.
    return form.kind === 'box' ? [tag, form.width, form.height, node.x, node.y] : [tag, form.radius, node.x, node.y];
  };
  const walls = mapWall.getAllInSubtree(CEntityWall);
  expect(walls.map(({ collider }) => shape(collider))).toEqual([
    [0, 476, 500, 238, 0],
    [0, 400, 500, 0, 0],
    [5, 300, 0, 0],
  ]);

  const round = walls.find(({ collider }) => collider.tag === 5)!;
  // The record describes one skin, so the second one stays inactive with its own width.
  expect(round.skins.map(({ active, width, scaleX }) => [active, width, scaleX])).toEqual([
    [true, 50, -1],
    [false, 369, 1],
  ]);

  const [block] = mapWall.getAllInSubtree(EntityBlock);
  expect(shape(block!.colCollider)).toEqual([101, 63, 436, -8, 10]);
  // The rectangle is given by its corner: 500 - 8 - 63 / 2 = 460.5 and 600 + 10 - 436 / 2 = 392.
  expect(world.mapMgr.blockRectArr).toEqual([{ x: 460.5, y: 392, width: 63, height: 436 }]);
  const { x, y } = world.mapMgr.skel_stone.node;
  expect([x, y]).toEqual([600, 2960]);
});

/**
 * The round part of each record below is centred here. The corner block at (403, 897), for
 * example, is 197 units away on both axes, and the mirrored ones start from the other three
 * corners.
 */
const middle = { x: 600, y: 700 };
test.each<[name: string, record: object, radius: number]>([
  ['a rock', rock(middle, 130), 130],
  ['a corner block', { dr: 6, x: 403, y: 897, sx: 1, sy: 1 }, 50],
  ['a corner block that opens upwards', { dr: 6, x: 403, y: 503, sx: 1, sy: -1 }, 50],
  ['a corner block that opens to the left', { dr: 6, x: 797, y: 897, sx: -1, sy: 1 }, 50],
  ['a corner block that opens to the upper left', { dr: 6, x: 797, y: 503, sx: -1, sy: -1 }, 50],
])('%s pushes a body straight away from the centre of its round part', (_name, record, radius) => {
  const { world, start } = openWorld();
  addLevel({ level: 2 }, { wL: [record] });
  start();
  const { mapWall, enemyNode } = world.addEntitySys;
  const [wall] = mapWall.getAllInSubtree(CEntityWall);
  const body = new Node('body');
  enemyNode.add(body);
  for (const [x, y] of [
    [20, 5],
    [-9, 30],
    [-25, -25],
  ] as const) {
    // biome-ignore format: one line
    Object.assign(body, { x: middle.x + x, y: middle.y + y });
    const held = positionAtWall(wall!.collider, body, wall!.node, { straight: 20, round: 20, box: 20 });
    const off = { x: held!.at.x - middle.x, y: held!.at.y - middle.y };
    // The body is pushed out by its own limit of 20 beyond the round part, for the rock to 130 +
    // 20 = 150.
    expect(Math.hypot(off.x, off.y)).toBeCloseTo(radius + 20, 3);
    // Equal products mean that the old and the new offset lie on one line through the centre. For
    // the rock, (20, 5) becomes about (145.5, 36.4), and both products are about 727.6.
    expect(off.x * y).toBeCloseTo(off.y * x, 3);
  }
});

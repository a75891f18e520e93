/*
 * Checks when and where the hazards that bosses create can harm the hero: lasers, a missile, an
 * ice stab and a line of fire. `rayEnd` is tested alone as plain geometry; the others are created
 * through `addEntitySys`, and then the world is stepped past their warning, their active time and
 * their removal. The opacity of a node and the `enabled` flag of its collider show which phase it
 * is in. `low` and `high` are the corners of the area in which lasers bounce.
 */
import { expect, test } from 'vitest';
import { rayEnd } from '../../../src/battle/boss/hazards/lasers';
import { GValue } from '../../../src/common/GValue';
import { Collider, Node, type Vec2 } from '../../../src/engine';
import { type Battle, frameTime, openWorld, TICK } from '../../support/battle';

const low: Vec2 = { x: -300, y: 0 };
const high: Vec2 = { x: 300, y: 1280 };

/** When a deadly collider is first and last enabled, in seconds. Null if none ever is. */
function deadly({ world, step }: Battle, seconds: number): [from: number, to: number] | null {
  const times: number[] = [];
  // Ticks count from 1, because the colliders are looked at after the step. The times are thus
  // measured from the call of `deadly`, which must directly follow the creation of the hazard.
  for (let tick = 1; tick * TICK <= seconds; tick++) {
    step();
    // The colliders are collected anew in each tick, since a hazard may add or remove some while
    // it runs.
    const harm = world.gameNode.getAllInSubtree(Collider).filter(({ node }) => node.group === 'otherKnife');
    if (harm.some(({ enabled }) => enabled)) times.push(tick * TICK);
  }
  const round = (time: number) => Math.round(time * 100) / 100;
  // Only the first and the last time are returned; a pause between them would not show.
  return times.length ? [round(times[0]!), round(times.at(-1)!)] : null;
}

// A ray bounces if it meets a side, x = -300 or 300, below the top. (1, 4) gets there at y = 1200
// and bounces; (1, 8) would at y = 2400, above 1280, and does not, though its end is not cut off
// at the top.
test.each([
  [{ x: -1, y: 1 }, { x: -300, y: 300 }, true],
  [{ x: 1, y: 4 }, { x: 300, y: 1200 }, true],
  [{ x: 1, y: 8 }, { x: 300, y: 2400 }, false],
  [{ x: 0, y: 1 }, { x: 0, y: 1280 }, false],
  [{ x: 0, y: -1 }, { x: 0, y: 0 }, false],
  [{ x: 1, y: 0 }, { x: 300, y: 0 }, false],
])('a laser in the direction %o ends at %o', (direction, end, bounces) => {
  expect(rayEnd({ x: 0, y: 0 }, direction, low, high)).toEqual({ end, bounces });
});

test('all beams of a bouncing laser start and end at the same time', () => {
  const { world, runSeconds } = openWorld();
  const { addEntitySys: sys } = world;
  const { mapWall } = sys;
  const live: Node[] = [];
  sys.addBounceLaster(live, { x: 0, y: 0 }, 1, 0.5, { x: -1, y: 1 }, low, high);
  const beams = live.filter(({ name }) => name === 'laser');
  // each beam has a warning line
  expect(live.length).toBe(6);
  // The first beam reaches the left side at (-300, 300), the second crosses 600 to the right side
  // at (300, 900). The third would meet the left side at y = 1500, above 1280, so it is the last.
  expect(beams.map(({ x, y }) => [Math.round(x), Math.round(y)])).toEqual([[0, 0], [-300, 300], [300, 900]]); // biome-ignore format: one line
  runSeconds(0.9);
  expect(beams.map(({ opacity }) => opacity)).toEqual([0, 0, 0]);
  runSeconds(0.2);
  expect(beams.map(({ opacity }) => opacity)).toEqual([255, 255, 255]);
  const [beam] = mapWall.getAllInSubtree(Collider);
  // The box is centred halfway along the beam, which is about 424 long, on the node's negative y
  // axis.
  expect(beam!.shape).toMatchObject({ kind: 'box', offset: { x: 0, y: -Math.hypot(300, 300) / 2 } });
  // 1.6 s have passed, more than the 1 s of warning and the 0.5 s of fire. The caller's own array
  // must be emptied too, or it would keep nodes that were removed.
  runSeconds(0.5);
  expect([live, mapWall.children.length]).toEqual([[], 0]);
});

test('a horizontal laser does not bounce forever', () => {
  const { world } = openWorld();
  const live: Node[] = [];
  // `Math.cos(Math.PI / 2)` is about 6e-17 and not 0, so the ray does rise a little. A test for
  // exactly 0 would let it go back and forth almost without end.
  const direction = { x: Math.sin(Math.PI / 2), y: Math.cos(Math.PI / 2) };
  world.addEntitySys.addBounceLaster(live, { x: 0, y: 0 }, 1, 1, direction, low, high);
  expect(live.length).toBe(2);
});

test('a straight laser is deadly along its whole length', () => {
  const battle = openWorld();
  const { world, runSeconds } = battle;
  const arm = new Node('arm');
  world.addEntitySys.enemyNode.add(arm);
  world.addEntitySys.addCommonLaster(arm, { x: 360, y: 0 }, 1, 2, 0);
  const [line] = arm.children;
  runSeconds(0.15);
  expect(line!.opacity).toBe(0);
  runSeconds(0.1);
  expect(line!.opacity).toBe(255);
  // After 1.05 s the warning of 1 s is over, and the collider reaches from the node over the full
  // height of 1280.
  runSeconds(0.8);
  expect(arm.getAllInSubtree(Collider)[0]!.shape).toEqual({
    kind: 'box',
    width: 40,
    height: 1280,
    offset: { x: 0, y: 640 },
  });
  runSeconds(2);
  expect(arm.children.length).toBe(0);
});

// Harm begins about 0.33 s after the warning of 1 s and ends with the active time, at 1 + 0.5 =
// 1.5 s. An active time of 0.2 s is over at 1.2 s, before any harm could begin.
test.each([
  [0.5, [1.33, 1.5]],
  [0.2, null],
])('a missile that is active for %d s is deadly between these seconds: %j', (active, times) => {
  const battle = openWorld();
  battle.world.addEntitySys.addScorpionMissile('', { x: 360, y: 640 }, 1, 1, active);
  const found = deadly(battle, 5);
  if (!times) expect(found).toBeNull();
  else for (const i of [0, 1]) expect(Math.abs(found![i]! - times[i]!)).toBeLessThan(0.03);
  expect(battle.world.addEntitySys.enemyNode.children.length).toBe(0);
});

test('an ice stab is deadly only after its warning, and is then removed', () => {
  const battle = openWorld();
  const { enemyNode } = battle.world.addEntitySys;
  battle.world.addEntitySys.addIceStab('1', { x: 360, y: 640 }, 0.5, 1, 1);
  expect(enemyNode.getAllInSubtree(Collider)[0]).toMatchObject({ tag: 1402, shape: { kind: 'circle', radius: 80 } });
  const [from, to] = deadly(battle, 5)!;
  expect([Math.abs(from - 1) < 0.03, Math.abs(to - 2) < 0.03, enemyNode.children.length]).toEqual([true, true, 0]);
});

test('a fire line grows after its warning, stays where it is when the boss moves, and burns out', () => {
  const { world, runSeconds } = openWorld();
  const { addEntitySys: sys } = world;
  const head = new Node('head');
  Object.assign(head, { x: 100, y: 900 });
  sys.mapWall.add(head);
  const line = sys.addFireLine(head, { x: 0, y: -400 }, 0, 1, 0, 1, 2);
  const fire = line.getAllInSubtree(Collider)[0]!;
  runSeconds(0.95);
  expect([fire.enabled, line.scaleY]).toEqual([false, 1]);
  runSeconds(0.1);
  expect([fire.enabled, line.parent, line.scaleY < 1.1]).toEqual([true, head, true]);
  runSeconds(0.1);
  // The line has left `head` and keeps the place it had there: x = 100 + 0, y = 900 - 400. From
  // now on it no longer moves with its former parent.
  expect([line.parent, line.x, line.y, line.z]).toEqual([sys.enemyNode, 100, 500, -1]);
  runSeconds(1 + 6 * frameTime);
  expect([line.isValid, GValue.PlayerTouching]).toEqual([false, true]);
});

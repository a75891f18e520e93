/** Tests the snake's head alone: its trail, and how it steers. */
import { expect, it, test } from 'vitest';
import {
  type ChaseRound,
  chaseSteering,
  entrySteering,
  roamSteering,
  type Steering,
} from '../../../../src/battle/boss/snake/steering';
import { type Pose, Trail, wrapDegrees } from '../../../../src/battle/boss/snake/Trail';
import { engine, type Vec2 } from '../../../../src/engine';
import { GFunc } from '../../../../src/services/GFunc';
import { createHeadlessEngine } from '../../../support/engine';

/**
 * Length of one step in seconds: 304 steps make about 5.08 s, and 3600 steps make about a minute.
 */
const seconds = 0.0167;
/**
 * The middle lies at (0, 0), so `|x| - 100` and `|y| - 200` tell how far a point is outside the
 * box.
 */
const box = { min: { x: -100, y: -200 }, max: { x: 100, y: 200 } };

/** Moves the head by one `Steering`, and returns every position that it came to. */
function moveHead(steering: Steering, from: Pose, speed: number, steps: number): (Pose & { turn: number })[] {
  let [at, turn] = [from, 0];
  return Array.from({ length: steps }, () => {
    const way = GFunc.get_speedXY_by_rotate(at.heading, speed * seconds);
    const to = { x: at.x + way.x, y: at.y + way.y, heading: wrapDegrees(at.heading + turn * seconds) };
    // The heading in `to` was made with the turning speed of the step before, so an answer of
    // `steering` takes effect one step later.
    turn = steering({ from: at, to, turnSpeed: turn, seconds });
    at = to;
    return { ...to, turn };
  });
}
/**
 * Keeps a value only where it differs from the one before. The first value stays because `all[-1]`
 * is undefined.
 */
const turnSpeedChanges = (places: readonly { turn: number }[]) =>
  places.map(({ turn }) => turn).filter((turn, i, all) => turn !== all[i - 1]);

test('a snake’s trail returns former positions of the head, even when its buffer has wrapped, and across heading 0', () => {
  const trail = new Trail(20);
  const at = (x: number, heading: number) => ({ x, y: 0, heading });
  // The way from 355 to 5 degrees crosses 0, so the heading halfway is 0 and not the mean, 180.
  // Asking for the full 10 that were added gives null.
  trail.addStep(at(0, 355), at(10, 5), 10, 10);
  expect([trail.pointBehindHead(0), trail.pointBehindHead(5), trail.pointBehindHead(10)]).toEqual([
    at(10, 5),
    at(5, 0),
    null,
  ]);
  // Eight more steps of 10 bring the head to x = 90, so 7 back is 83, and 20 back is 70.
  for (let i = 1; i < 9; i++) trail.addStep(at(10 * i, 5), at(10 * i + 10, 5), 0, 10);
  expect([0, 7, 20].map((points) => Math.round(trail.pointBehindHead(points)!.x))).toEqual([90, 83, 70]);
});

test('an entering snake makes two wide turns on its way down, and arrives after five seconds', () => {
  let there = 0;
  const arrived = () => {
    there ||= 1;
  };
  const way = moveHead(entrySteering(90, 210, box, 64, arrived), { x: 760, y: 400, heading: 90 }, 300, 304);
  expect([there, turnSpeedChanges(way)]).toEqual([1, [0, -210, 0, 210, 0]]);
  // One step before the end the head is still above 64, so it does not arrive early.
  expect(way.at(-2)!.y).toBeGreaterThan(64);
});

it('a roaming snake turns when it leaves its box, and goes straight on once it faces the middle', () => {
  createHeadlessEngine();
  const way = moveHead(roamSteering(box, 200), { x: 0, y: 0, heading: 60 }, 220, 60 * 60);
  expect(Math.max(...way.map(({ x, y }) => Math.max(Math.abs(x) - 100, Math.abs(y) - 200)))).toBeLessThan(160);
  // `sort` without a comparator compares text, which happens to put -200, 0 and 200 in this order.
  expect([...new Set(way.map(({ turn }) => turn))].sort()).toEqual([-200, 0, 200]);
  expect(engine.random()).toBeLessThan(1);
});

// Heading 0 points to -y, and 90 to -x. Seen from (0, 0), the first hero is at heading 45, 55
// degrees clockwise of 350. The second one is at 315, 55 degrees counter-clockwise of 10. In the
// last row only 4 degrees are missing.
it.each<[string, Vec2, number, number]>([
  ['turns clockwise to the hero', { x: -100, y: -100 }, 350, 180],
  ['turns counter-clockwise to the hero', { x: 100, y: -100 }, 10, -180],
  ['does not turn to a hero within 5 degrees', { x: 0, y: -100 }, 356, 0],
])('a chasing snake %s during `followSeconds`, then it goes straight on', (_way, hero, heading, speed) => {
  const spurts: ChaseRound[] = [{ followSeconds: 3 * seconds, pauseSeconds: 2 * seconds, turnSpeed: 180 }];
  const rule = chaseSteering(
    () => hero,
    90,
    () => spurts[0]!,
  );
  const to = { x: 0, y: 0, heading };
  // The head stays where it is and keeps its heading, so the angle to the hero is constant, and a
  // change of the answer comes from the phases alone.
  const step = () => rule({ from: to, to, turnSpeed: 0, seconds });
  // the first step turns at the first turning speed, the second one picks the phases
  expect([step(), step()]).toEqual([speed / 2, 0]);
  const turnSpeeds = Array.from({ length: 8 }, step);
  expect(turnSpeeds.filter((turn) => turn === speed).length).toBeGreaterThanOrEqual(speed ? 3 : 8);
  expect(turnSpeeds.at(-1)).toBe(speed ? 0 : 0);
});

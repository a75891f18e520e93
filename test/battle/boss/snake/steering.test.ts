/** Tests the snake's head alone: its trail, and how it steers. */
import { expect, it, test } from 'vitest';
import { chase, comeIn, roam, type Spurt, type Steering } from '../../../../src/battle/boss/snake/steering';
import { type Place, Trail, wrap } from '../../../../src/battle/boss/snake/Trail';
import { engine, type Vec2 } from '../../../../src/engine';
import { GFunc } from '../../../../src/services/GFunc';
import { headless } from '../../../support/engine';

const seconds = 0.0167;
const box = { min: { x: -100, y: -200 }, max: { x: 100, y: 200 } };

/** Moves the head by one `Steering`, and returns every position that it came to. */
function go(steering: Steering, from: Place, speed: number, steps: number): (Place & { turn: number })[] {
  let [at, turn] = [from, 0];
  return Array.from({ length: steps }, () => {
    const way = GFunc.get_speedXY_by_rotate(at.heading, speed * seconds);
    const to = { x: at.x + way.x, y: at.y + way.y, heading: wrap(at.heading + turn * seconds) };
    turn = steering({ from: at, to, turn, seconds });
    at = to;
    return { ...to, turn };
  });
}
const turns = (places: readonly { turn: number }[]) =>
  places.map(({ turn }) => turn).filter((turn, i, all) => turn !== all[i - 1]);

test('the trail knows where the head was so many points ago, across its own end and across north', () => {
  const trail = new Trail(20);
  const at = (x: number, heading: number) => ({ x, y: 0, heading });
  trail.lay(at(0, 355), at(10, 5), 10, 10);
  expect([trail.behind(0), trail.behind(5), trail.behind(10)]).toEqual([at(10, 5), at(5, 0), null]);
  for (let i = 1; i < 9; i++) trail.lay(at(10 * i, 5), at(10 * i + 10, 5), 0, 10);
  expect([0, 7, 20].map((points) => Math.round(trail.behind(points)!.x))).toEqual([90, 83, 70]);
});

test('it comes in from the side in two wide turns down, and is there after five seconds', () => {
  let there = 0;
  const arrived = () => {
    there ||= 1;
  };
  const way = go(comeIn(90, 210, box, 64, arrived), { x: 760, y: 400, heading: 90 }, 300, 304);
  expect([there, turns(way)]).toEqual([1, [0, -210, 0, 210, 0]]);
  expect(way.at(-2)!.y).toBeGreaterThan(64);
});

it('roams in its box: turns when it leaves, and goes straight once it looks at the middle', () => {
  headless();
  const way = go(roam(box, 200), { x: 0, y: 0, heading: 60 }, 220, 60 * 60);
  expect(Math.max(...way.map(({ x, y }) => Math.max(Math.abs(x) - 100, Math.abs(y) - 200)))).toBeLessThan(160);
  expect([...new Set(way.map(({ turn }) => turn))].sort()).toEqual([-200, 0, 200]);
  expect(engine.random()).toBeLessThan(1);
});

it.each<[string, Vec2, number, number]>([
  ['clockwise', { x: -100, y: -100 }, 350, 180],
  ['counter-clockwise', { x: 100, y: -100 }, 10, -180],
  ['not at all within 5 degrees', { x: 0, y: -100 }, 356, 0],
])(
  'chases %s, by the shorter way, for as long as the spurt says; then it goes straight on',
  (_way, hero, heading, speed) => {
    const spurts: Spurt[] = [{ follow: 3 * seconds, pause: 2 * seconds, speed: 180 }];
    const rule = chase(
      () => hero,
      90,
      () => spurts[0]!,
    );
    const to = { x: 0, y: 0, heading };
    const step = () => rule({ from: to, to, turn: 0, seconds });
    // the first step turns at the start speed, the second one picks the first spurt
    expect([step(), step()]).toEqual([speed / 2, 0]);
    const spurt = Array.from({ length: 8 }, step);
    expect(spurt.filter((turn) => turn === speed).length).toBeGreaterThanOrEqual(speed ? 3 : 8);
    expect(spurt.at(-1)).toBe(speed ? 0 : 0);
  },
);

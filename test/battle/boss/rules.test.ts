/*
 * Tests the building blocks of bosses without a battle: the schedule that starts attacks, two ways
 * of moving, and the lights of parts that are hit. Each piece is driven by hand, one call of
 * `step` or `tick` at a time, so a test can say exactly which call must bring a change. The
 * schedule tells of its attacks through a callback, the movements change the position of a node,
 * and `Flashes` returns the lit parts while it colours their nodes.
 */
import { describe, expect, it, test, vi } from 'vitest';
import { AttackSchedule, readAttacks } from '../../../src/battle/boss/AttackSchedule';
import { Flashes } from '../../../src/battle/boss/Flashes';
import { FollowMove } from '../../../src/battle/boss/moves/FollowMove';
import { SwingMove } from '../../../src/battle/boss/moves/SwingMove';
import { GValue } from '../../../src/common/GValue';
import { Node } from '../../../src/engine';
import { createHeadlessEngine } from '../../support/engine';

const TICK = 1 / 60;

describe('the attack schedule of a boss', () => {
  const run = (entries: string[], seconds: number) => {
    const fired: [type: number, params: string, second: number][] = [];
    let time = 0;
    const schedule = new AttackSchedule(readAttacks(entries), ({ type, params }) =>
      fired.push([type, params, Math.round(10 * time) / 10]),
    );
    for (; time < seconds; time += TICK) schedule.step(TICK);
    return fired;
  };
  // `a` waits 1 s and lasts until 3. `b` waits 3 s more, starts at 6 and lasts until 6.5. Then the
  // list begins again, and `a` comes at 7.5.
  const twice = [
    [1, 'a', 1],
    [2, 'b', 6],
    [1, 'a', 7.5],
  ];

  it.each([[[]], [['x']], [['1*2', '2*x*1=c']]])(
    'starts the attacks in turn and skips unreadable entries: %j',
    (unreadable) => {
      const error = vi.spyOn(console, 'error').mockImplementation(() => {});
      expect(run(['1*2*1=a', ...unreadable, '3*0.5*2=b'], 8)).toEqual(twice);
      // One message for each unreadable entry. The spy also keeps them out of the test output.
      expect(error).toHaveBeenCalledTimes(unreadable.length);
      error.mockRestore();
    },
  );

  it('starts no attack if it has no entries', () => {
    expect(run([''], 3)).toEqual([]);
  });

  it('starts no new attack while the boss prolongs the last one', () => {
    const fire = vi.fn();
    const schedule = new AttackSchedule([{ wait: 0, lasts: 0.1 }], fire);
    for (let i = 0; i < 60; i++) {
      schedule.step(TICK);
      // The attack would last only 0.1 s, or six ticks, but setting the flag after each step keeps
      // it going for all 60.
      schedule.attacking = true;
    }
    expect(fire).toHaveBeenCalledTimes(1);
    // Once the flag is no longer renewed, one step ends the attack, and the next one starts
    // another, as the wait is 0.
    schedule.step(TICK);
    expect(schedule.attacking).toBe(false);
    schedule.step(TICK);
    expect(fire).toHaveBeenCalledTimes(2);
  });
});

describe('the movement of a boss', () => {
  /** Makes a world with only a boss node and a hero node, and returns the boss. */
  function makeBoss(boss: { x: number; y: number; rotation?: number }, hero = { x: 0, y: 0 }) {
    createHeadlessEngine();
    const layer = new Node('layer');
    const node = Object.assign(new Node('boss'), boss);
    const player = Object.assign(new Node('hero'), hero);
    layer.add(node);
    layer.add(player);
    GValue.ViewCenter = { x: 360, y: 640 };
    // Movements find the hero through the global world, so this stub has just the two fields that
    // they need. Boss and hero share a layer, so their coordinates can be compared directly.
    GValue.EntityWorld = { addEntitySys: { enemyNode: layer }, player: { node: player } } as never;
    return node;
  }

  it.each([
    ['clockwise', 350, 10, 90],
    ['counter-clockwise', 10, 350, -90],
    ['not at all, because only 5 degrees are left', 5, 10, 0],
  ])('FollowMove turns the boss %s: from %i degrees to a hero at %i', (_way, rotation, to, speed) => {
    const angle = (to * Math.PI) / 180;
    // Rotation 0 looks towards negative y, and 90 towards negative x. The hero is put 1000 units
    // away in the direction `to`.
    const boss = makeBoss({ x: 0, y: 0, rotation }, { x: -1000 * Math.sin(angle), y: -1000 * Math.cos(angle) });
    const move = new FollowMove(boss, 0, 90, ['1*10']);
    // The first step doesn't turn the boss yet; only the second one does.
    move.step(0.01);
    expect(boss.rotation).toBe(rotation);
    move.step(0.01);
    // At 90 degrees per second, 0.01 s gives 0.9 degrees. From 350 to 10 the short way leads up
    // through 360, so the rotation becomes 350.9.
    expect(boss.rotation).toBeCloseTo(rotation + speed * 0.01);
  });

  it('FollowMove always walks ahead, and turns only in the phases that say so', () => {
    const boss = makeBoss({ x: 0, y: 0, rotation: 90 }, { x: 0, y: 9000 });
    // A phase reads turn or not*seconds. The first second goes straight ahead, the unreadable
    // phase is skipped, and the next second turns.
    const move = new FollowMove(boss, 100, 10, ['0*1', 'x', '1*1']);
    for (let i = 0; i < 10; i++) move.step(0.1);
    expect([boss.x, boss.y, boss.rotation]).toEqual([expect.closeTo(-100), 0, 90]);
    for (let i = 0; i < 10; i++) move.step(0.1);
    expect(boss.rotation).toBeGreaterThan(95);
  });

  it('SwingMove moves the boss between both ends of its range, and back to the middle for an attack', () => {
    const boss = makeBoss({ x: 360, y: 0 });
    const move = new SwingMove(boss, -200, 100, { x: 0, y: 0 });
    const turns: number[] = [];
    for (let i = 0, last = 360, way = -1; i < 120; i++, last = boss.x) {
      move.step(TICK);
      // The product is negative only when the boss has just changed direction, so `last` is the
      // furthest point it reached.
      if ((boss.x - last) * way >= 0) continue;
      turns.push(last);
      way = -way;
    }
    // The range is 100 to each side of the view's centre at 360. The ends are hit exactly,
    // although a tick moves the boss by a fraction of a unit.
    expect(turns).toEqual([260, 460]);

    boss.x = 500;
    const back = new SwingMove(boss, 200, 100, { x: 0, y: 0 });
    back.stepTowardsMiddle(TICK);
    expect(boss.x).toBe(500);
    back.stepTowardsMiddle(TICK);
    // The first call only gets ready. Each later one covers 10 units, which is faster than the 200
    // per second of the swing, and the last lands on 360 without overshooting.
    expect(boss.x).toBeCloseTo(490);
    for (let i = 0; i < 30; i++) back.stepTowardsMiddle(TICK);
    expect(boss.x).toBe(360);
  });
});

test('a part of a boss that is hit lights up only at every second call of `tick`; a dying part blinks', () => {
  const flashes = new Flashes();
  const [body, arm] = [new Node('body'), new Node('arm')];
  flashes.addNode(0, body);
  flashes.addNode(1, arm);
  const tick = () => [...flashes.tick()];
  flashes.hit(0);
  expect(tick()).toEqual([]);
  flashes.hit(0);
  // The first hit is followed by an odd call, which lights nothing. The second call does, and the
  // third takes the light away again although the part has been hit once more.
  expect([tick(), body.color]).toEqual([[0], flashes.litColor]);
  flashes.hit(0);
  expect([tick(), body.color.g]).toEqual([[], 255]);
  flashes.startBlinking(1);
  expect([tick(), tick(), tick()]).toEqual([[1], [], [1]]);
  flashes.pause(1);
  // Pausing takes the part out of the result but leaves its node in the lit colour.
  expect([tick(), tick(), arm.color]).toEqual([[], [], flashes.litColor]);
});

test('a large boss lights up at most three times a second; a hit waits for the next light', () => {
  const flashes = Object.assign(new Flashes(), { isSlow: true });
  const tick = () => flashes.tick().has(0);
  flashes.hit(0);
  // The only hit comes before the first call, yet the light appears at the fourth: the hit is kept
  // until a light is allowed.
  expect([tick(), tick(), tick(), tick(), tick()]).toEqual([false, false, false, true, false]);
  const lit = Array.from({ length: 40 }, () => {
    flashes.hit(0);
    return tick();
  });
  // a boss calls `tick` ten times per second
  const seconds = Array.from({ length: 31 }, (_, i) => lit.slice(i, i + 10).filter(Boolean).length);
  expect(seconds).toContain(3);
  expect(Math.max(...seconds)).toBe(3);
});

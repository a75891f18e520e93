/*
 * Plays the attacks of the boss bird against the clock: eggs, a rush along a marked strip, and its
 * death. Each test gives the bird its attacks as strings, waits until it has entered, and then
 * starts the fight. From there it checks the state just before and just after each moment that
 * matters.
 */
import { expect, test } from 'vitest';
import type { CEntityBossBird } from '../../../src/battle/boss/bird/CEntityBossBird';
import { registeredBosses } from '../../../src/battle/boss/live';
import { CutKind, type EnemyEvents, HitKind } from '../../../src/battle/enemy/events';
import { E_CTag } from '../../../src/common/CommonEnum';
import { BossType } from '../../../src/common/Types';
import type { ConfigMapBossBirdData } from '../../../src/config/records/bosses';
import { Collider } from '../../../src/engine';
import { addMonster, frameTime } from '../../support/battle';
import { round } from '../hero/stage';
import { addRow, openArena } from './arena';

function open(attack: string[], more: Partial<ConfigMapBossBirdData> = {}) {
  addRow(BossType.Bird, { hp: 10_000, image: 1, target_pos: { x: 0, y: 380 }, attack }, more);
  addMonster(10101);
  const arena = openArena(BossType.Bird);
  const boss = arena.enter<CEntityBossBird>();
  // The bird has to finish its entry first. The attacks start with `setBossBegin`, so all times in
  // the tests count from that call.
  arena.runSeconds(1.1 + boss.pdata.in_time);
  expect(arena.ready).toHaveBeenCalledTimes(1);
  boss.setBossBegin();
  // Part 0 is the body and part 1 the first egg. The damage of a million is far above the bird's
  // 10,000 blood, so one cut is enough.
  const cut = (part: number) => boss.attack(CutKind.knife, 1e6, E_CTag.Boss_BirdBody + part);
  return { ...arena, boss, cut };
}
const EGG = '0*9*2=0*0.5*100*-200*500*3:10101*2';
const SECONDS_IN_CANNON = 0.5;
const FLIGHT_SECONDS = 14 * frameTime;

test('an egg of the bird kills by touch until it hatches, 4.97 s after the attack began', () => {
  const { world, boss, runSeconds } = open([EGG]);
  runSeconds(SECONDS_IN_CANNON + FLIGHT_SECONDS + 0.1);
  expect(boss.list_collider.some(({ tag }) => tag === E_CTag.Boss_BirdBody + 1)).toBe(true);
  // Together with the wait above this makes 4.87 s, 0.1 s before the egg hatches. The next 0.2 s
  // lead to 0.1 s after it.
  runSeconds(4.97 - 0.7 - FLIGHT_SECONDS);
  expect(world.Enemys.length).toBe(0);
  runSeconds(0.2);
  expect(world.Enemys.length).toBe(2);
  expect(boss.list_collider.some(({ tag }) => tag === E_CTag.Boss_BirdBody + 1)).toBe(false);
});

test('a broken egg of the bird bursts after 0.5 s without enemies; effects of second weapons don’t hurt eggs', () => {
  const { world, boss, runSeconds, cut, nodesNamed } = open([EGG]);
  runSeconds(1.2);
  const [egg] = nodesNamed('egg');
  const shell = egg!.getAllInSubtree(Collider).find(({ tag }) => tag === E_CTag.Boss_BirdBody + 1)!;
  // Sent straight to the shell's collider, as a second weapon would do it. Both lasers still being
  // there shows that the egg survived.
  shell.node.events<EnemyEvents>().emit('hurt', HitKind.effect, [1e6, null]);
  runSeconds(0.6);
  expect(boss.list_DWLaser.length).toBe(2);

  cut(1);
  expect(boss.list_DWLaser.length).toBe(1);
  runSeconds(0.4);
  expect(egg!.child('parent')).not.toBeNull();
  runSeconds(0.2);
  expect(egg!.child('parent')).toBeNull();
  // Waits past the time at which the egg would have hatched.
  runSeconds(6);
  expect([world.Enemys.length, egg!.isValid, boss.isDead]).toEqual([0, false, false]);
});

test('an egg flies out of the bird’s muzzle where the muzzle is at that moment, not where it was before', () => {
  const { boss, runSeconds, nodesNamed } = open(['0*9*2=0*0.6*0*-300*500*3:10101*2'], {
    move_type: 4,
    speed_move: 90,
    floatX: 130,
  });
  // Moves the bird after the attack has begun but before the egg leaves it.
  boss.node.x += 120;
  runSeconds(0.6 + FLIGHT_SECONDS + 0.1);
  const [egg] = nodesNamed('egg');
  expect(round(egg!.toWorld()).x).toBe(round(boss.node.toWorld()).x);
});

test('a strip marks the bird’s whole way down; then the bird drops and climbs back, without moving sideways', () => {
  const { boss, runSeconds, nodesNamed } = open(['0*5*1=0.8*1*620*0.5*1'], {
    move_type: 4,
    speed_move: 90,
    floatX: 130,
  });
  runSeconds(0.1);
  const [strip] = nodesNamed('warning_red');
  expect([strip!.y, strip!.width]).toEqual([boss.node.y - 720, 1000]);

  const { x, y } = boss.node;
  runSeconds(0.9);
  expect(strip!.isValid).toBe(false);
  runSeconds(0.55);
  // A precision of -1 allows nearly 5 units sideways, while 1 allows less than 0.05 units in
  // height.
  expect(round(boss.node)).toEqual({ x: expect.closeTo(x, -1), y: expect.closeTo(y - 620, 1) });
  runSeconds(1.4);
  expect(boss.node.y).toBeCloseTo(y, 1);
});

test('when the bird dies, its lasers and strip vanish; enemies come out 1.67 s later; 1 s after that it is removed', () => {
  const { world, boss, runSeconds, cut, nodesNamed } = open([EGG, '0*0.1*3=0*9*9*1*-1', '0*9*1=9*9*100*1*1'], {
    die_enemys: '10101*1',
  });
  // the first attack lasts 9 s; the others begin after that
  runSeconds(9.9);
  // Forgets the enemies that hatched from the egg, so that the count below shows only those that
  // the death brings.
  world.Enemys.length = 0;
  expect(nodesNamed('warning_red').length + nodesNamed('e_5_line').length).toBeGreaterThan(1);

  cut(0);
  runSeconds(0.05);
  expect([boss.isDead, nodesNamed('warning_red').length, nodesNamed('e_5_line').length]).toEqual([true, 0, 0]);
  const [body] = nodesNamed('body');
  expect(body!.opacity).toBe(255);

  runSeconds(50 * frameTime + 0.05);
  expect(world.Enemys.length).toBe(1);
  expect(body!.opacity).toBe(0);
  // This is about 2.57 s after the death, and the removal is due at 1.67 + 1 = 2.67 s. The last
  // wait passes it.
  runSeconds(0.8);
  expect(registeredBosses().length).toBe(1);
  runSeconds(0.2);
  expect(registeredBosses().length).toBe(0);
});

test('the bird skips a rush whose entry does not have exactly five numbers', () => {
  // The first entry has only four numbers. The second one waits 9 s, so it can't move the bird
  // during the test.
  const { boss, runSeconds, nodesNamed } = open(['0*1*1=1*1*620*1', '9*1*1=1*1*1*1*1']);
  const { y } = boss.node;
  runSeconds(3);
  expect([boss.node.y, nodesNamed('warning_red').length]).toEqual([y, 0]);
});

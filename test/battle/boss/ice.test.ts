/*
 * Plays short fights with the ice boss and checks its stab, its cold breath, its death and its
 * entry. Each test opens an arena with its own attack entries, usually calls `begin` once the boss
 * has come in, and then moves the clock by small amounts, so that two expectations enclose the
 * moment of a change. The breath also needs `roar`, which stands in for an animation event. The
 * tests read the results back from the shared world, from `GValue` and from the list of registered
 * bosses.
 */
import { expect, test, vi } from 'vitest';
import type { CEntityBossIce } from '../../../src/battle/boss/ice/CEntityBossIce';
import { registeredBosses } from '../../../src/battle/boss/live';
import { CutKind } from '../../../src/battle/enemy/events';
import { GValue } from '../../../src/common/GValue';
import { BossType } from '../../../src/common/Types';
import { Skeleton } from '../../../src/engine';
import { addMonster, frameTime } from '../../support/battle';
import { addRow, openArena } from './arena';

const BODY = 1400;

function open(attack: string[]) {
  // An attack entry reads wait*duration*type=parameters. `0*9*1=…` therefore starts an attack of
  // type 1 at once, and the next attack can't start for 9 s.
  addRow(BossType.Ice, { hp: 1000, in_time: 1, target_pos: { x: 0, y: 300 }, attack });
  addMonster(10101);
  const arena = openArena(BossType.Ice);
  const { ready, runSeconds } = arena;
  const showCold = vi.fn();
  GValue.EffectUI.showPropSlowPlayerAnim = showCold;
  const boss = arena.enter<CEntityBossIce>();

  const begin = () => {
    // The boss must have reported its arrival, exactly once, before `setBossBegin` lets it attack.
    // The times of the attacks count from that call.
    runSeconds(3.1);
    expect(ready).toHaveBeenCalledTimes(1);
    boss.setBossBegin();
  };
  /** Emits the event at which the breath takes effect. In the game the animation does so, but none is loaded here. */
  const roar = () => {
    const [skeleton] = boss.parent.getAllInSubtree(Skeleton).filter(({ node }) => node.name === 'body');
    (skeleton as unknown as { eventListeners: { emit(event: string, animation: string): void } }).eventListeners.emit(
      'hanqi',
      '',
    );
    // These 0.12 s belong to the time sums of the tests that call `roar`.
    runSeconds(0.12);
  };
  return { ...arena, boss, begin, roar, showCold };
}
/** Moves the hero to a point of the view, which is 720 × 1280. */
const placeHero = ({ world }: ReturnType<typeof open>, x: number, y: number) => {
  const { node } = world.player;
  // The x and y of a node are relative to its parent, so the view point has to be converted first.
  Object.assign(node, node.parent!.toLocal({ x, y }));
};

test('a stab of ice is harmless during its warning, then kills a hero who stands there, and leaves an enemy', () => {
  // The second stab, `x*1`, is unreadable and must not spoil the first. The share 0.5*0.5 of the
  // view is the point (360, 640), where the hero is put and the enemy is expected.
  const fight = open(['0*9*1=0.5*0.5*1*1*2*10101*0*-1&x*1']);
  const { world, begin, runSeconds } = fight;
  world.player.invincible = false;
  begin();
  placeHero(fight, 360, 640);
  runSeconds(0.98);
  expect(world.player.isDead).toBe(false);
  runSeconds(0.1);
  expect(world.player.isDead).toBe(true);

  // while the hero is dead, bosses and enemies stand still, but the ice goes on
  runSeconds(1.85);
  // No enemy is out after 0.98 + 0.1 + 1.85 = 2.93 s, but one is after 3.08 s.
  expect(world.Enemys.length).toBe(0);
  runSeconds(0.15);
  expect(world.Enemys.map(({ node }) => node.toWorld())).toEqual([
    { x: expect.closeTo(360, 0), y: expect.closeTo(640, 0) },
  ]);
});

test('a second cold breath adds its seconds and sets its own speed factor; an unreadable one slows nobody', () => {
  const { world, begin, roar, runSeconds, boss, showCold } = open(['0*0.5*2=1*0.5', '0*0.5*2=2*0.7', '0*9*2=3']);
  begin();
  runSeconds(0.1);
  roar();
  expect(world.playerSpeedFactor).toBe(0.5);
  runSeconds(0.4);
  roar();
  expect(world.playerSpeedFactor).toBe(0.7);
  runSeconds(0.5);
  roar();
  runSeconds(1.7);
  // The first breath starts at 0.1 s, so 1 + 2 seconds of cold end at about 3.1 s. This check is
  // at 3.06 s and the next at 3.36 s. If the second breath, at 0.62 s, replaced the time instead
  // of adding to it, the cold would have ended at 2.62 s.
  expect([world.playerSpeedFactor, showCold.mock.lastCall]).toEqual([0.7, [true]]);
  runSeconds(0.3);
  expect([world.playerSpeedFactor, showCold.mock.lastCall, boss.isDead]).toEqual([1, [false], false]);
});

test('when the ice giant dies, the hero has full speed at once, a second weapon appears, and no enemies come out', () => {
  // The cold lasts 60 s, far longer than the test, so only the boss's death can bring the factor
  // back to 1.
  const { world, begin, roar, runSeconds, boss } = open(['0*9*2=60*0.5']);
  const drop = vi.spyOn(world, 'bossDropDW').mockImplementation(() => {});
  boss.pdata.die_enemys = '10101*3';
  begin();
  runSeconds(0.1);
  roar();

  // fists kill by touch, but can't be hurt
  expect(boss.list_collider.map(({ tag }) => tag)).toEqual([BODY, BODY + 1, BODY + 1]);
  boss.attack(CutKind.knife, 1000, BODY + 1);
  expect([boss.isDead, world.playerSpeedFactor]).toEqual([false, 0.5]);
  boss.attack(CutKind.knife, 1000, BODY);
  expect([boss.isDead, world.playerSpeedFactor]).toEqual([true, 1]);

  runSeconds(1.8 + frameTime);
  // The drop and the end of the count come within the same two frames, while the dying boss is
  // still registered. Its own removal follows within the next second.
  expect([drop.mock.calls.length, GValue.BossSpiderEnemyCount]).toEqual([0, 1]);
  runSeconds(2 * frameTime);
  expect([drop.mock.calls.length, GValue.BossSpiderEnemyCount, registeredBosses().length]).toEqual([1, 0, 1]);
  runSeconds(1);
  expect([registeredBosses().length, world.Enemys.length]).toEqual([0, 0]);
});

test('the ice giant can be hurt and killed during its entry, before its blood is shown', () => {
  const { boss, runSeconds } = open([]);
  boss.attack(CutKind.knife, 400, BODY);
  // 400 + 599 leaves 1 of the 1000 blood, so the next hit of 1 is the deadly one. `begin` is never
  // called here.
  boss.attack(CutKind.knife, 599, BODY);
  expect(boss.isDead).toBe(false);
  boss.attack(CutKind.knife, 1, BODY);
  expect(boss.isDead).toBe(true);
  runSeconds(2.5);
  expect(boss.list_collider.map(({ tag }) => tag)).toEqual([BODY, BODY + 1, BODY + 1]);
  runSeconds(1.5);
  expect(registeredBosses()).toEqual([]);
});

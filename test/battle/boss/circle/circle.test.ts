/*
 * Tests the boss Circle, a ring whose blood, weak points and death all depend on the enemies it
 * carries. Each test opens an arena with a ring of up to three members and hurts, kills or moves
 * them, then checks what the ring does in turn. The two cycles that drive its radius and speed are
 * also tested alone, with numbers that are easy to follow.
 */
import { describe, expect, it, vi } from 'vitest';
import type { CEntityBossCircle } from '../../../../src/battle/boss/circle/CEntityBossCircle';
import { RadiusCycle, SpeedCycle } from '../../../../src/battle/boss/circle/cycles';
import { registeredBosses } from '../../../../src/battle/boss/live';
import { EntityEnemy } from '../../../../src/battle/enemy/EntityEnemy';
import { BossType } from '../../../../src/common/Types';
import type { ConfigMapBossCircleData } from '../../../../src/config/records/bosses';
import { Collider } from '../../../../src/engine';
import { addMonster } from '../../../support/battle';
import { addRow, openArena } from '../arena';

const row = {
  start_radius: 100,
  list_enemy: [900, 900, 901],
  list_angle: [90, 180, 400],
  list_dline: [[1], [1, 2], []],
  dic_line: { 1: 135, 2: 270 },
  gold: 7,
};

function openRing(changes: Partial<ConfigMapBossCircleData> = {}) {
  addMonster(900);
  addMonster(901, { blood: { x: 50, y: 50 } });
  addRow(BossType.Circle, row, changes);
  const arena = openArena(BossType.Circle);
  const boss = arena.enter<CEntityBossCircle>();
  // There is no boss if none of its members could be created, so the list of members is empty
  // then.
  const members = boss?.node.getAllInSubtree(EntityEnemy) ?? [];
  return { ...arena, boss, members };
}
const positions = (members: readonly EntityEnemy[]) =>
  members.map(({ node }) => [Math.round(node.x), Math.round(node.y)]);

describe('the boss Circle', () => {
  it('has its members at their angles; one with an angle above 360 waits in the middle until the ring turns', () => {
    const { boss, members, runSeconds } = openRing({ isIn: 1, rotate_speed: 90 });
    // Angles start at the bottom and run clockwise: 90 degrees is on the left and 180 at the top.
    expect(positions(members)).toEqual([
      [-100, 0],
      [0, 100],
      [0, 0],
    ]);
    runSeconds(1);
    // The ring must not turn before the fight begins.
    expect(positions(members)[0]).toEqual([-100, 0]);
    boss.setBossBegin(true);
    runSeconds(1);
    expect(positions(members).map(([x, y]) => Math.round(Math.hypot(x!, y!)))).toEqual([100, 100, 100]);
    // A quarter turn in one second brings the first member from the left to the top, give or take
    // the last step.
    expect(Math.abs(positions(members)[0]![1]! - 100)).toBeLessThan(3);
  });

  it('changes its radius from the start on, and repeats its list of accelerations', () => {
    const radiusCycle = new RadiusCycle(100, [2], [200]);
    radiusCycle.advance(1);
    // Half of the 2 s has passed, so the radius is halfway from 100 to 200.
    expect(radiusCycle.radius).toBe(150);
    radiusCycle.advance(1);
    radiusCycle.advance(1);
    expect(radiusCycle.radius).toBe(200);

    const speedCycle = new SpeedCycle(100, [1, 1], [10, -30]);
    // Adds 10 per second during the first second and takes away 30 during the next, so 110 falls
    // to 80. Then the list starts again and 80 rises to 90.
    expect([speedCycle.advance(0.5), speedCycle.advance(0.5), speedCycle.advance(1), speedCycle.advance(1)]).toEqual([
      105, 110, 80, 90,
    ]);
    expect(new SpeedCycle(50, [], []).advance(1)).toBe(50);

    const { boss, step } = openRing({ list_time: [1], list_radius: [130] });
    // Half a second without `setBossBegin`: the radius is halfway from 100 to 130, although the
    // fight hasn't begun.
    step(30);
    const { shape } = boss.node.getAllInSubtree(Collider)[0]!;
    expect(Math.round((shape as { radius: number }).radius)).toBe(115);
  });

  it('marks its weakest member, and the next weakest when that one has died', () => {
    const { members, runSeconds } = openRing();
    const marked = () => members.map(({ uiNode }) => uiNode.child('role_shine/mark') !== null);
    expect(marked()).toEqual([false, false, false]);
    runSeconds(0.6);
    expect(marked()).toEqual([false, false, true]);
    members[2]!.die();
    // The mark moves at once, without a step in between. The two that are left have equal blood,
    // and the first of them gets it.
    expect(marked()).toEqual([true, false, false]);
  });

  it('loses lanterns with its members and dies with the last one; later enemies don’t behave like members', () => {
    const { world, boss, hud, members, step, runSeconds } = openRing();
    const lanterns = () => boss.node.child('ring')!.children.filter(({ name }) => name === 'line').length;
    runSeconds(0.6);
    expect(lanterns()).toBe(2);
    members[0]!.node.child('nCollider')!.emitUntyped('emitEvent', ['hurt', 0, [1000]]);
    expect([members[0]!.isDead, lanterns()]).toEqual([true, 1]);
    members[1]!.die();
    expect(registeredBosses()).toEqual([boss]);
    members[2]!.die();
    expect([lanterns(), boss.isDead, registeredBosses()]).toEqual([0, true, []]);
    // The gold of the ring is paid once, not for each member.
    expect(hud.calls.filter(([name, , gold]) => name === 'playGoldFlyEffect' && gold === 7).length).toBe(1);
    runSeconds(0.9);
    expect(boss.node.isValid).toBe(true);
    runSeconds(0.2);
    expect(boss.node.isValid).toBe(false);

    // Adds as many enemies as the ring had members, to see whether anything of the dead members
    // lives on in them.
    const next = members.map(() => world.addEntitySys.addBossFireEnemys(900, { x: 0, y: -1 }, { x: 100, y: 900 })!);
    // none of the later enemies blinks as the weakest member
    expect(next.flatMap(({ weakestMark }) => weakestMark.children)).toEqual([]);
    const [{ x, y }] = next.map(({ node }) => ({ x: node.x, y: node.y })) as [{ x: number; y: number }];
    step(30);
    expect(next.map(({ node }) => node.isValid && node.parent === world.addEntitySys.enemyNode)).toEqual([
      true,
      true,
      true,
    ]);
    expect(Math.hypot(next[0]!.node.x - x, next[0]!.node.y - y)).toBeGreaterThan(1);
    next[0]!.hurt(0, [1000]);
    // An ordinary enemy must die by itself and must not count as part of the dead ring.
    expect([next[0]!.isDead, next[0]!.isItem, boss.isDead]).toEqual([true, false, true]);
  });

  it('dies with the last member that could be created; if there is none, no boss is created', () => {
    const error = vi.spyOn(console, 'error').mockImplementation(() => {});
    // No monster has the id 12345, so only the first member exists. The ring must not wait for the
    // death of the other two.
    const some = openRing({ list_enemy: [900, 12345, 12345] });
    some.members[0]!.die();
    expect([some.members.length, some.boss.isDead]).toEqual([1, true]);
    const none = openRing({ list_enemy: [12345, 12345, 12345] });
    // `onReady` is still called once, without arguments, so whoever waits for the boss is not left
    // hanging.
    expect([none.ready.mock.calls, registeredBosses()]).toEqual([[[]], []]);
    error.mockRestore();
  });
});

it('a member of the boss Circle drops its knives and coins where it dies', () => {
  const { world, hud, boss, members, step } = openRing({ start_pos: { x: 100, y: 0 } });
  step(2);
  // Read before the death, because the node's place can't be relied on afterwards.
  const at = members[0]!.node.toWorld();
  const drop = vi.spyOn(world.addEntitySys, 'addDropKnife').mockReturnValue([]);
  Object.assign(members[0]!.data.cData!, { dropKParam: '1*1*100', dropGold: 30 });
  world.levelData.dropKCount = 5;
  members[0]!.die();
  step(10);
  // The knives get their place in the enemy layer and the coins theirs in the view, so only the
  // first has to be converted.
  const place = world.addEntitySys.enemyNode.toWorld(drop.mock.calls[0]![1]);
  const coins = hud.calls.find(([name, , gold]) => name === 'playGoldFlyEffect' && gold === 30)![3] as typeof at;
  for (const there of [place, coins]) expect(Math.hypot(there.x - at.x, there.y - at.y)).toBeLessThan(1);
  expect(boss.isDead).toBe(false);
});

it('the boss Circle kills only where its members are, not between them; weapons can aim at each member', () => {
  const { world, boss, members, step } = openRing();
  step(5);
  // Takes a point in the ring's own coordinates and puts the hero there, with a radius of 10.
  const dies = (x: number, y: number) => {
    const { player } = world;
    Object.assign(player.node, player.node.parent!.toLocal(boss.node.toWorld({ x, y })));
    return boss.isPlayerDie(player.node, { x: 0, y: 0 }, 10);
  };
  const reach = members[0]!.radius + 10;
  // One unit inside the first member's reach kills and one unit outside doesn't. The third point
  // is within the ring's radius plus a margin, but far from each member.
  expect([dies(-100 - reach + 1, 0), dies(-100 - reach - 1, 0), dies(100, -40)]).toEqual([true, false, false]);
  expect(world.getRangeEnemys(boss.node.toWorld({ x: -100, y: 0 }), 5)).toContain(members[0]);
});

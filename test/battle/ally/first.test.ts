/*
 * Runs the first ally through its whole life in a real battle world: entry, roaming, fighting,
 * merging and leaving. Each test opens its own stage, lets the ally join and moves time on by
 * exact steps, then reads positions, ring rotation or blood. The entry takes 25 animation frames,
 * so tests of roaming or fighting let these pass first. Most expected numbers follow from the row
 * that is set up before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { CEntityFriend } from '../../../src/battle/ally/first/CEntityFriend';
import type { EnemyEvents, Hit } from '../../../src/battle/enemy/events';
import { CEntityKnife } from '../../../src/battle/knife/CEntityKnife';
import { GValue } from '../../../src/common/GValue';
import { HeroState, PropType } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { ConfigFriendData } from '../../../src/config/records/upgrades';
import { Sprite } from '../../../src/engine';
import { GFunc } from '../../../src/services/GFunc';
import { addLevel, addMonster, type Battle, frameTime, openWorld } from '../../support/battle';

interface Field extends Battle {
  join(merge?: boolean): CEntityFriend;
}

function open(): Field {
  addLevel({ level: 2 });
  const battle = openWorld();
  battle.start();
  const { world } = battle;
  world.mapStop = true;
  Object.assign(world.player, { invincible: true, invincibleTime: 1000 });
  // `join` is left to the test, so that it can change the world first, for example to slow motion.
  return { ...battle, join: (merge = false) => world.addEntitySys.addFriend(1, merge) as CEntityFriend };
}
beforeEach(() => {
  const row = {
    id: 1,
    speedMove: 300,
    speedRotate: 800,
    attackFactor: 0.3,
    knifeCount: 6,
    knifeRadius: 50,
    buffOut: 0.08,
  };
  GConfig.addFriendData(1, Object.assign(new ConfigFriendData(), row));
  GValue.StrongRT = 2;
});

const seen = ({ node }: CEntityFriend) => {
  const { x, y } = node.toWorld();
  return { x: Math.round(x), y: Math.round(y) };
};
const frames = (count: number) => Math.ceil(count * frameTime * 60);
/** How far the ally's knife ring turns while `run` runs, in whole degrees. */
function degreesTurned(ally: CEntityFriend, run: () => void): number {
  // The knives hang two levels below the node that turns, so their own rotation would not show the
  // speed of the ring.
  const ring = ally.node.getAllInSubtree(CEntityKnife)[0]!.node.parent!.parent!;
  const from = ring.rotation;
  run();
  // A strong ring turns 800 degrees in half a second, more than two full turns. The plain
  // difference works only because the rotation keeps counting and doesn't wrap at 360.
  return Math.round(ring.rotation - from);
}

test('the first ally comes in behind the hero, roams after 0.83 s, and stays 30 units inside the view', () => {
  const { step, join } = open();
  const ally = join();
  expect(seen(ally)).toEqual({ x: 360, y: -100 });
  // One step before the end of the entry, the ally is already in its place but still stopped.
  step(frames(25) - 1);
  expect([seen(ally), ally.stopMove]).toEqual([{ x: 360, y: 200 }, true]);
  const way = Array.from({ length: 3600 }, () => {
    step();
    return ally.node.toWorld();
  });
  const range = (values: number[]) => [Math.min(...values), Math.max(...values)].map(Math.round);
  expect(range(way.map(({ x }) => x))).toEqual([30, 690]);
  expect(range(way.map(({ y }) => y))).toEqual([30, 1250]);
  // the angle to the horizontal, after each bounce off the left or right edge, if not near a corner
  const bounces = way.flatMap(({ x, y }, i) => {
    const next = way[i + 1];
    // Keeps only the points that lie on the left or right limit, and drops those within 40 units
    // of the bottom or top, where a second bounce could spoil the angle.
    if (!next || Math.min(x - 30, 690 - x) > 1e-6 || Math.abs(y - 640) > 600) return [];
    return (Math.atan(Math.abs((next.y - y) / (next.x - x))) * 180) / Math.PI;
  });
  // Without this check, the next one would also pass if no bounce had been found at all.
  expect(bounces.length).toBeGreaterThan(10);
  expect(bounces.filter((angle) => angle < 26.5 || angle > 45.1)).toEqual([]);
});

test('the first ally, which comes in straight up, first bounces down to the left', () => {
  const { step, join } = open();
  const ally = join();
  const from = () => ally.node.toWorld();
  for (let i = 0; i < 300 && from().y < 1249; i++) step();
  const top = from();
  step(10);
  const { x, y } = from();
  expect([x < top.x, y < top.y]).toEqual([true, true]);
});

test('the first ally can’t be hurt; its knives do a share of the hero’s damage, more in the strong state', () => {
  addMonster(900, { moveType: 4, blood: { x: 10_000, y: 10_000 } });
  const { world, step, join } = open();
  const ally = join();
  world.player.initAttack = 100;
  world.player.followPlayerOut.node.active = false;
  const enemy = world.addEntitySys.addBossFireEnemys(900, { x: 0, y: -1 }, { x: 0, y: 0 })!;
  const hits = vi.fn<(kind: number, hit: Hit) => void>();
  enemy.node.events<EnemyEvents>().on('hurt', hits, hits);
  // Gets the first hit in the given state. The ally is stopped and the enemy put 60 units beside
  // it before each step, so that the knives reach it as the ring turns. Afterwards the enemy goes
  // far away, so that the contact ends and the next call begins with a new one.
  const hit = (state: HeroState) => {
    world.player.updateState(state);
    hits.mockClear();
    for (let i = 0; i < 60 && hits.mock.calls.length === 0; i++) {
      ally.setStopMove(true);
      Object.assign(enemy.node, { x: ally.node.x + 60, y: ally.node.y });
      step();
    }
    Object.assign(enemy.node, { x: -5000, y: 0 });
    step();
    const [kind, [damage, from, reach]] = hits.mock.calls[0]!;
    return [kind, Math.round(10 * damage) / 10, from === ally.node, reach];
  };
  step(frames(25));
  // The damage is 100 × 0.3 = 30, and 2.25 times that in the strong state. The reach stays at the
  // row's `knifeRadius` of 50.
  expect(hit(HeroState.Normal)).toEqual([0, 30, true, 50]);
  expect(hit(HeroState.StrongIII)).toEqual([0, 67.5, true, 50]);
  // The ally's knives must stay out of the hero's own list.
  expect(ally.node.getAllInSubtree(CEntityKnife).some((knife) => world.knifes.includes(knife))).toBe(false);

  // the hero's own knife does no damage to the ally
  const gold = vi.spyOn(world, 'playGoldFlyEffect');
  const [knife] = world.addEntitySys.AddKnife(1, 1);
  world.addEntitySys.enemyNode.add(knife!.node);
  Object.assign(knife!.node, { x: ally.node.x, y: ally.node.y });
  step(3);
  expect([ally.isValid, gold.mock.calls.length]).toEqual([true, 0]);
  // Weapons that look for enemies in a range must not find the ally either.
  expect(world.getRangeEnemys(ally.node.toWorld(), 50)).toEqual([]);
});

test('enemies that the knives of an ally touch while the hero is dead lose no blood, not even later', () => {
  addMonster(900, { moveType: 4, blood: { x: 10_000, y: 10_000 } });
  const { world, step, runSeconds, join } = open();
  const { player } = world;
  const ally = join();
  step(frames(25));
  const enemy = world.addEntitySys.addBossFireEnemys(900, { x: 0, y: -1 }, { x: -5000, y: 0 })!;
  player.isDead = true;
  Object.assign(enemy.node, { x: ally.node.x + 60, y: ally.node.y });
  // The enemy stays among the knives for many turns of the ring. It is then moved away before the
  // hero lives again, so any blood lost in the last steps would come from hits that were stored
  // up.
  runSeconds(20);
  Object.assign(enemy.node, { x: -5000, y: 0 });
  player.isDead = false;
  step(2);
  expect(enemy.getHp()).toBe(10_000);
});

test('the first ally turns its ring twice as fast in the strong state, and is slow in slow motion', () => {
  const { world, runSeconds, join } = open();
  world.setTouching(false);
  const ally = join();
  runSeconds(1);
  // At normal speed the entry would be over after 0.83 s, at a height of 200. In slow motion the
  // ally has risen less than 20 units from -100 after a whole second.
  expect(seen(ally).y).toBeLessThan(-80);
  world.setTouching(true);
  const turned = () => degreesTurned(ally, () => runSeconds(0.5));
  // 800 degrees per second for half a second gives 400.
  expect(turned()).toBe(400);
  world.player.updateState(HeroState.StrongIII);
  expect(turned()).toBe(800);
});

test('the first ally loses its glow and its fast knives when the hero dies in the strong state, until a revive', () => {
  const { world, step, runSeconds, join } = open();
  const { player } = world;
  const ally = join();
  const glow = ally.node.getAllInSubtree(Sprite).find(({ node }) => node.name === 'strong')!.node;
  const look = () => [glow.opacity, degreesTurned(ally, step)];
  // The glow's opacity and the turn in a single step: 800 / 60 rounds to 13 degrees, and twice the
  // speed gives 27.
  const normal = [0, 13];
  const strong = [255, 27];

  vi.spyOn(world, 'isReviveAble').mockReturnValue(true);
  player.stateCom.onProp(PropType.Strong);
  expect(look()).toEqual(strong);

  player.invincible = false;
  player.die();
  expect(look()).toEqual(normal);
  runSeconds(10);
  expect(look()).toEqual(normal);

  player.revive();
  runSeconds(1);
  // The strong state goes on after the revive, even though the hero was dead for 10 s. It is over
  // when another 5 s have passed.
  expect(look()).toEqual(strong);
  runSeconds(5);
  expect(look()).toEqual(normal);
});

test('an ally that merges right after its entry never roams, and is gone 0.37 s later with its bonus', () => {
  const { world, step, join } = open();
  const ally = join(true);
  const [knife] = ally.node.getAllInSubtree(CEntityKnife);
  const attack = () => GFunc.getFriendBuffValue(1, 100);
  // The row's `buffOut` of 0.08 raises 100 to 108 while the ally is there. The bonus must go when
  // the ally does.
  expect(attack()).toBeCloseTo(108);
  step(frames(25) - 1);
  // Called one step before the entry ends, so the ally would start to roam next if the merge
  // didn't hold it.
  ally.moveToPos(world.addEntitySys.enemyNode.toLocal({ x: 360, y: 920 }));
  const stops: boolean[] = [];
  for (let i = 0; i < frames(11) - 1; i++) {
    step();
    stops.push(ally.stopMove);
  }
  expect([new Set(stops), seen(ally), ally.isValid]).toEqual([new Set([true]), { x: 360, y: 920 }, true]);
  step(2);
  expect([ally.node.isValid, knife!.isValid, world.Friends.size, attack()]).toEqual([false, false, 0, 100]);
});

test('the first ally leaves a won stage with the hero', () => {
  const { world, step, runSeconds, join } = open();
  const ally = join();
  step(frames(25));
  world.m_gameOver = true;
  world.player.playOutMapAct();
  runSeconds(2);
  // The view is 1280 units high, so the ally has left it at the top.
  expect(seen(ally).y).toBeGreaterThan(1280);
});

/** The second, third and fourth ally. */
import { beforeEach, expect, test, vi } from 'vitest';
import type { CEntityAlly } from '../../../src/battle/ally/CEntityAlly';
import { FriendBulletMoveFix } from '../../../src/battle/ally/fourth/FriendBulletMoveFix';
import { addCollider } from '../../../src/battle/contact/addCollider';
import type { EntityEnemy } from '../../../src/battle/enemy/EntityEnemy';
import { offerAllyIfDue } from '../../../src/battle/world/allyOffer';
import { moveHeroAndAllies } from '../../../src/battle/world/introduction';
import { Enum_AdShareType } from '../../../src/common/CommonEnum';
import { GValue } from '../../../src/common/GValue';
import { EnemyMoveType, HeroState } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { ConfigMapBossData } from '../../../src/config/records/bosses';
import {
  ConfigFriend2Data,
  ConfigFriend3Data,
  ConfigFriend4Data,
  ConfigFriendData,
} from '../../../src/config/records/upgrades';
import { Collider, Node, type Vec2 } from '../../../src/engine';
import { ADShareMgr } from '../../../src/platform/ADShareMgr';
import { addLevel, addMonster, type Battle, frameTime, openWorld } from '../../support/battle';
import { stepUntil } from '../../support/engine';

/** The rows of the allies, with the same values as in the game's tables. */
const rows = {
  1: { speedMove: 300, speedRotate: 800, attackFactor: 0.3, knifeCount: 6, knifeRadius: 50 },
  2: { speedMove: 200, attackFactor: 3, bulletCount: 3, attackTime: 1, attackTimeStrong: 0.5, speedBullet: 600 },
  3: { speedMove: 200, attackFactor: 2.2, attackTime: 1.5, attackTimeStrong: 1, speedBullet: 1500 },
  4: {
    speedMove: 400,
    speedRotate: 800,
    attackFactor: 3,
    knifeCount: 8,
    knifeRadius: 70,
    attackTime: 5,
    attackTimeStrong: 3,
    lastTime: 3,
    speedBullet: 900,
    speedBulletBack: 1600,
  },
};
// The tables get fresh rows before each test. All ids are 1, because the tests add their allies
// with level 1 or with a saved record of 1.
beforeEach(() => {
  GConfig.addFriendData(1, Object.assign(new ConfigFriendData(), { id: 1, ...rows[1] }));
  GConfig.addFriend2Data(1, Object.assign(new ConfigFriend2Data(), { id: 1, ...rows[2] }));
  GConfig.addFriend3Data(1, Object.assign(new ConfigFriend3Data(), { id: 1, ...rows[3] }));
  GConfig.addFriend4Data(1, Object.assign(new ConfigFriend4Data(), { id: 1, ...rows[4] }));
});

interface Field extends Battle {
  /** Adds an enemy that never moves. `at`: position in the view. */
  enemy(at: Vec2, blood?: number): EntityEnemy;
}
/**
 * Builds a quiet stage in which the numbers can be predicted: the map stands still, the hero can't
 * be hurt, and the only monster neither moves nor dies soon. The hero's attack of 100 makes the
 * expected damage easy to work out: a factor of 3 gives 300 for each hit.
 */
function open(record = {}): Field {
  addLevel({ level: 2 });
  addMonster(900, { moveType: EnemyMoveType.Static, blood: { x: 90_000, y: 90_000 }, speed: { x: 0, y: 0 } });
  const battle = openWorld({ record });
  battle.start();
  const { world } = battle;
  world.mapStop = true;
  Object.assign(world.player, { invincible: true, invincibleTime: 1000, initAttack: 100 });
  world.player.updateState(HeroState.Normal);
  world.player.followPlayerOut.node.active = false;
  const { addEntitySys } = world;
  return {
    ...battle,
    // The position is converted from the view to the enemy layer. The blood is set after creation,
    // because the monster's row gives 90,000 to each. The single step lets the enemy take part in
    // the world before the test goes on, so each call also moves the clock by one step.
    enemy(at, blood = 90_000) {
      const enemy = addEntitySys.addBossFireEnemys(900, { x: 0, y: -1 }, addEntitySys.enemyNode.toLocal(at))!;
      enemy._curBlood = blood;
      battle.step();
      return enemy;
    },
  };
}
/**
 * Makes a petal without the fourth ally, so that a test can choose its place and heading and drive
 * its flight by hand. The scale of 0.8 shrinks the collider's radius of 40 to 32 units in the
 * view.
 */
function petal(layer: Node, at: Vec2, heading: Vec2) {
  const node = Object.assign(new Node('petal'), { ...layer.toLocal(at), scaleX: 0.8, scaleY: 0.8 });
  node.getOrAdd(Collider).shape = { kind: 'circle', offset: { x: 0, y: 0 }, radius: 40 };
  layer.add(node);
  const flight = node.getOrAdd(FriendBulletMoveFix);
  flight.init(900);
  flight.setDir(heading);
  return { node, flight };
}
/**
 * Turns animation frames into simulation steps, of which there are 60 in a second. It rounds up,
 * so that the animation has ended after that many steps.
 */
const frames = (count: number) => Math.ceil(count * frameTime * 60);
/**
 * Shots that are not in use stay in the node as inactive children, so only the active ones count
 * as flying.
 */
const inAir = (ally: CEntityAlly) =>
  (ally as unknown as { shotsNode: Node }).shotsNode.children.filter(({ active }) => active);
/**
 * Holds only for enemies that began with the default blood of 90,000.
 */
const lost = (enemy: EntityEnemy) => Math.round(90_000 - enemy.getHp());

test('the second ally sends moons at the three enemies with the most blood, and stays in the lower part of the view', () => {
  const { world, step, runSeconds, enemy } = open();
  const ally = world.addEntitySys.addFriend2(1) as CEntityAlly;
  const hurt = vi.fn();
  // The blood values 50, 80, 80 and 20 leave out the last enemy when three targets are chosen.
  // With `hurt` replaced, no enemy loses blood, so the ranking stays the same for the whole test.
  for (const [i, blood] of [50, 80, 80, 20].entries()) {
    const one = enemy({ x: 150 + 140 * i, y: 900 }, blood);
    vi.spyOn(one, 'hurt').mockImplementation((kind, [damage]) => hurt(i, kind, damage));
  }
  step(frames(25));
  runSeconds(1);
  expect(inAir(ally)).toEqual([]);
  stepUntil(() => inAir(ally).length > 0);
  const [moon, ...others] = inAir(ally);
  expect(others.length).toBe(2);
  // The speed comes from the distance covered in one step, times 60. The bounds show that a moon
  // starts much slower than its `speedBullet` of 600.
  const from = moon!.toWorld();
  step();
  const speed = Math.hypot(moon!.toWorld().x - from.x, moon!.toWorld().y - from.y) * 60;
  expect(speed).toBeGreaterThan(164);
  expect(speed).toBeLessThan(240);
  runSeconds(2);
  // Each moon does 100 × 3 = 300 damage. The hits are sorted, because the order in which the moons
  // arrive doesn't matter.
  const first = hurt.mock.calls.slice(0, 3).map(([i, kind, damage]) => [i, kind, Math.round(damage)]);
  expect(first.sort()).toEqual([
    [0, -1, 300],
    [1, -1, 300],
    [2, -1, 300],
  ]);

  const heights: number[] = [];
  // One minute of roaming, sampled at each step, so that a short trip out of the allowed band
  // would show up too.
  for (let i = 0; i < 3600; i++) {
    step();
    heights.push(ally.node.toWorld().y);
  }
  expect([Math.min(...heights) >= 28, Math.max(...heights) < 262]).toEqual([true, true]);
});

test('a moon of the second ally is removed when its target dies, and does not hurt the next enemy on the same node', () => {
  const { world, step, enemy } = open();
  const ally = world.addEntitySys.addFriend2(1) as CEntityAlly;
  const target = enemy({ x: 360, y: 1200 });
  step(frames(25));
  stepUntil(() => inAir(ally).length > 0);
  target.untilDeath.end();
  // Ending `untilDeath` and then putting a new, open one in its place imitates a node that is
  // given to the next enemy. A moon that only asked the node whether its target lives would fly on
  // and hurt the newcomer.
  target.untilDeath = { ended: false } as typeof target.untilDeath;
  step();
  expect([inAir(ally), lost(target)]).toEqual([[], 0]);
});

test('the double blade of the third ally hits every enemy in its path twice, and harder in the strong state', () => {
  const { world, step, runSeconds, enemy } = open();
  const ally = world.addEntitySys.addFriend3(1) as CEntityAlly;
  step(frames(32));
  const row = [300, 600, 900].map((y) => enemy({ x: 360, y }));
  // Holds the ally below the column of enemies until it throws, then stops it for the second that
  // the blade flies. Without this it would roam away from x = 360 and the blade could miss. The
  // result is the blood lost in this throw alone.
  const throwOnce = () => {
    const before = row.map(lost);
    for (let i = 0; i < 400 && inAir(ally).length === 0; i++) {
      Object.assign(ally.node, ally.node.parent!.toLocal({ x: 360, y: 100 }));
      step();
    }
    ally.setStopMove(true);
    runSeconds(1);
    ally.setStopMove(false);
    return row.map((one, i) => lost(one) - before[i]!);
  };
  // One hit does 100 × 2.2 = 220, and two hits make 440.
  expect(throwOnce()).toEqual([440, 440, 440]);
  expect(inAir(ally)).toEqual([]);
  world.player.updateState(HeroState.StrongIII);
  // The strong state multiplies this by 2.25, which gives 990.
  expect(throwOnce()).toEqual([990, 990, 990]);
});

test('a double blade of the third ally that starts outside the view is not removed, even in slow motion', () => {
  const { world, step, enemy } = open();
  const ally = world.addEntitySys.addFriend3(1) as CEntityAlly;
  step(frames(32));
  enemy({ x: 360, y: 1200 });
  // The three methods are reached by name through `Reflect`, since the test needs a launch at an
  // exact place and time. They lose their `this` that way, so each is bound or called with the
  // ally.
  const launch = Reflect.get(ally, 'launch').bind(ally);
  const aim = Reflect.get(ally, 'takeAim').call(ally);
  Object.assign(ally.node, ally.node.parent!.toLocal({ x: 360, y: 31 }));
  launch(aim);
  // At a speed of 1500, a time step of 0.0003 s moves the blade by only 0.45 units. After 100 such
  // steps it has gone 45 units, so it spends many updates near the edge where it started.
  for (let i = 0; i < 100; i++) Reflect.get(ally, 'moveShots').call(ally, 0.0003);
  expect(inAir(ally).length).toBe(1);
});

test('the fourth ally throws six petals, which return and are thrown again', () => {
  const { world, step, runSeconds, enemy } = open();
  const centre = world.addEntitySys.mapWall.toLocal({ x: 360, y: 640 });
  const ally = world.addEntitySys.addFriend4(1, centre) as CEntityAlly;
  // Counts the inactive petals as well. This shows that the ally uses its petals again instead of
  // making new ones for each throw.
  const all = () => (ally as unknown as { shotsNode: Node }).shotsNode.children.length;
  stepUntil(() => inAir(ally).length > 0);
  const [up] = inAir(ally);
  const { x, y } = ally.node.toWorld();
  const place = up!.toWorld();
  expect([Math.round(place.x - x), Math.round(place.y - y) >= 100, up!.rotation]).toEqual([0, true, 0]);
  // Puts the enemy 150 units above the first petal, right in its way, as that petal has just been
  // seen straight above the ally with a rotation of 0.
  const target = enemy({ x: place.x, y: place.y + 150 });
  runSeconds(0.3);
  // A petal does 100 × 3 = 300 per hit, so the loss must be a whole number of hits. How many there
  // are is left open.
  expect(lost(target) % 300).toBe(0);
  expect(lost(target)).toBeGreaterThan(0);
  runSeconds(20);
  expect(all()).toBe(6);
  world.player.updateState(HeroState.StrongIII);
  runSeconds(20);
  expect(all()).toBeLessThanOrEqual(12);
  world.m_gameOver = true;
  step(3);
  expect(inAir(ally)).toEqual([]);
});

test('a petal of the fourth ally bounces off the right edge of the view to the left, at random up or down', () => {
  const { world, step } = open();
  const sides = new Set<boolean>();
  for (let i = 0; i < 12; i++) {
    // In one step the petal covers 900 / 60 = 15 units, of which 7.5 go to the right. From 680 it
    // would reach 695 after two steps, but its radius of 32 has to stay inside the view's width of
    // 720, hence the limit of 688.
    const { node, flight } = petal(world.addEntitySys.playerNode, { x: 680, y: 640 }, { x: 0.5, y: Math.sqrt(0.75) });
    flight.updateGameLogic(1 / 60);
    flight.updateGameLogic(1 / 60);
    expect(node.toWorld().x).toBeLessThanOrEqual(688);
    const { y } = node.toWorld();
    flight.updateGameLogic(1 / 60);
    expect(node.toWorld().x).toBeLessThan(688);
    // Divides the height covered by the step length of 15 to get the vertical part of the new
    // heading. It must be smaller than the 0.866 with which the petal came in.
    expect(Math.abs(node.toWorld().y - y) / 15).toBeLessThan(0.85);
    sides.add(node.toWorld().y > y);
  }
  // Twelve bounces are enough to see both directions, if up and down are about equally likely.
  expect(sides.size).toBe(2);
  step();
});

test.each([
  { turned: 0, mirrors: 'y' },
  { turned: 90, mirrors: 'x' },
] as const)('a block turned by $turned degrees reverses the $mirrors part of a petal’s heading, once', (row) => {
  const { world } = open();
  const layer = world.addEntitySys.playerNode;
  const owner = Object.assign(new Node('block'), { x: 300, y: 600, rotation: row.turned });
  world.addEntitySys.mapWall.add(owner);
  const shape = { kind: 'box', offset: { x: 0, y: 0 }, width: 100, height: 60 } as const;
  const block = addCollider(owner, 'block', shape, 101);
  // The petal's centre lies 45 units above the block's. That is less than half the height plus the
  // radius, 30 + 32 = 62, so the two overlap when the block is not turned.
  const at = { x: 300 + world.mapMgr.mapTop.x + 10, y: 600 + world.mapMgr.mapTop.y + 45 };
  const heading = { x: -0.6, y: -0.8 };
  const { node, flight } = petal(layer, layer.toWorld(at), heading);
  flight.onContactEnter(block);
  // A time of 0 applies the contact without moving the petal. The second update below must leave
  // the heading as it is; a contact that stayed in force would reverse it again.
  flight.updateGameLogic(0);
  const turned = (): Vec2 => Reflect.get(flight, 'heading');
  expect(Math.sign(turned()[row.mirrors])).toBe(1);
  const after = turned();
  flight.updateGameLogic(0);
  // The arguments of `atan2` are x before y, because a rotation of 0 means straight up. For
  // example, a heading of (-0.6, 0.8) gives about -36.9 degrees.
  expect([turned(), node.rotation]).toEqual([after, (Math.atan2(after.x, after.y) * 180) / Math.PI]);
});

test('three allies merge into the fourth, and their shots are removed', () => {
  vi.spyOn(ADShareMgr, 'getActualAdShare').mockReturnValue(Enum_AdShareType.Ad);
  const { world, popups, step, enemy } = open({ friend: 1, friend3: 1 });
  enemy({ x: 360, y: 1000 });
  const [second, third] = [world.Friend2s.get(1)!, world.Friend3s.get(1)!];
  step(frames(120));
  Object.assign(world, { curLevel: 9 });
  world.levelData.friend = 1;
  offerAllyIfDue(world);
  step(3);
  const take = popups.find(([name]) => name === 'PanelFriend')![3] as () => void;
  take();
  // The old allies need 36 animation frames to come together; only then are they and their shots
  // removed. The fourth ally follows 13 frames later, so there is a short time without any ally.
  step(frames(36) + 1);
  expect([second.isValid, third.isValid, world.Friends.size, world.Friend4s.size]).toEqual([false, false, 0, 0]);
  expect(world.addEntitySys.mapWall.children.filter(({ name }) => name === 'air').length).toBe(0);
  step(frames(13) + 1);
  expect(world.Friend4s.size).toBe(1);
  const ally = world.Friend4s.get(1) as CEntityAlly;
  // Counts on from the steps already made since the offer was accepted. The first petal is thus
  // timed from that moment, 4.4 s later, and not from the creation of the fourth ally. The cap of
  // 600 ends the loop if no petal comes.
  let ticks = frames(36) + frames(13) + 2;
  for (; inAir(ally).length === 0 && ticks < 600; ticks++) step();
  expect(Math.abs(ticks / 60 - 4.4)).toBeLessThan(0.1);
});

test('before a boss fight the allies are completely in the view, even on a narrow phone', () => {
  const { world, step } = open({ friend: 1, friend3: 1 });
  // Set after the world is open and before the move, so that the move has to use the narrow width
  // when it picks its places.
  GValue.Size_View = { ...GValue.Size_View, width: 549 };
  moveHeroAndAllies(world, new ConfigMapBossData());
  step(frames(60));
  const { x, y } = world.Friend3s.get(1)!.node.toWorld({ x: 0, y: 0 });
  expect([Math.round(x), Math.round(y)]).toEqual([504, 200]);
});

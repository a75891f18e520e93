/*
 * Checks which contacts between colliders cause a hit, a clash of knives or a death, and what the
 * hit contains. Most tests queue a contact by hand with `addCollisionEvent`, and `world.update(0)`
 * then handles the queue without letting time pass. Tests about the start and end of a contact
 * move nodes instead and step the world. Group, tag and name of a collider decide the outcome, so
 * most tables vary these. The last two tests ask directly which node a lasting damage belongs to.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { BossPart } from '../../../src/battle/boss/BossPart';
import { Flashes } from '../../../src/battle/boss/Flashes';
import { addCollider } from '../../../src/battle/contact/addCollider';
import { CNodeCollider } from '../../../src/battle/contact/CNodeCollider';
import { CollisionEventManager } from '../../../src/battle/contact/CollisionEventManager';
import { lastingDamageTarget, targetOfEndedContact } from '../../../src/battle/contact/hits';
import type { EnemyEvents, Hit } from '../../../src/battle/enemy/events';
import type { CEntityWorld, WorldEvents } from '../../../src/battle/world/CEntityWorld';
import type { Group } from '../../../src/config/collision';
import { GConfig } from '../../../src/config/GConfig';
import { ConfigFriendData } from '../../../src/config/records/upgrades';
import { type Collider, Node } from '../../../src/engine';
import { TData } from '../../../src/save/TData';
import { addLevel, openWorld } from '../../support/battle';
import { addEncounter, bosses } from '../world/boss';

// Some spies sit on shared objects such as `TData`, and would otherwise change the tests that
// follow.
afterEach(() => void vi.restoreAllMocks());

const circle = { kind: 'circle', radius: 20, offset: { x: 0, y: 0 } } as const;

/** Adds a node with a collider and a `CNodeCollider`, far outside the view. */
function body(world: CEntityWorld, group: Group, tag = 0, name = ''): { collider: Collider; node: Node } {
  const node = new Node(group);
  node.x = -5000;
  world.gameNode.add(node);
  // The collider gets a node of its own below `node`, so `CNodeCollider` has to be told which node
  // it belongs to.
  const collider = addCollider(node, group, circle, tag, name);
  collider.node.getOrAdd(CNodeCollider).init(node);
  return { collider, node };
}

function openStage() {
  const battle = openWorld();
  addLevel({ level: 2 });
  battle.start();
  // Is set after the start, and is the base of the expected damage: 100 for a plain hit of a
  // knife.
  battle.world.player.curAttack = 100;
  return battle;
}

/** The "hurt" events of a target in `group` when a knife (or a collider of the group `by`) touches it. */
function cut(world: CEntityWorld, group: Group, tag: number, name = '', by: Group = 'knife') {
  const hits: [number, Hit][] = [];
  const target = body(world, group);
  // The listener must be there before `update`, because the hit is sent while the queue is
  // handled.
  target.node.events<EnemyEvents>().on('hurt', (kind, hit) => void hits.push([kind, hit]), target);
  const knife = body(world, by, tag, name);
  CollisionEventManager.addCollisionEvent(target.collider, knife.collider);
  world.update(0);
  return hits;
}

// For an enemy the ring decides the kind of the hit (0, 4 or 5), and a flying knife causes none.
// For a cage the kind is 0 in both rows, and the flying knife counts, too. A hit holds the damage,
// the node that it comes from, and a radius.
test.each([
  ['main ring', 1, 'enemy', [[0, [100, null, 0]]]],
  ['edge ring', 4, 'enemy', [[4, [100, null, 0]]]],
  ['side ring', 5, 'enemy', [[5, [100, null, 0]]]],
  ['edge ring', 4, 'cage', [[0, [100, null, 0]]]],
  ['flying knife', -1, 'enemy', []],
  ['flying knife', -1, 'cage', [[0, [100, null, 0]]]],
] as const)(
  'a knife (%s, tag %i) that touches the group "%s" causes exactly these hits: %j',
  (_ring, tag, group, hits) => {
    expect(cut(openStage().world, group, tag)).toEqual(hits);
  },
);

test('an ally increases the damage of the hero’s knives, and its own knives do their own damage', () => {
  const { world } = openStage();
  const data = Object.assign(new ConfigFriendData(), { id: 1, attackFactor: 0.3, buffOut: 0.08, knifeRadius: 70 });
  GConfig.addFriendData(1, data);
  const ally = { node: new Node('ally'), data, stateStrong: 1, updateGameLogic() {} };
  // The ally’s key in `Friends` is 1; the name '1' of the knife below refers to it.
  world.Friends.set(1, ally as never);
  // `buffOut` adds 8 percent to the hero's damage: 100 * 1.08 = 108.
  expect(cut(world, 'enemy', 1)[0]![1][0]).toBeCloseTo(108);
  // Tag 3 marks a knife of an ally. The hit then also names the ally's node and carries its
  // `knifeRadius` of 70, where the hero's hits have null and 0.
  const [[kind, [damage, source, radius]]] = cut(world, 'enemy', 3, '1') as [[number, Hit]];
  expect([kind, Math.round(damage), source, radius]).toEqual([0, 45, ally.node, 70]);
});

test('blades do the damage of the second weapon; for the weapon Wing it is multiplied by a factor', () => {
  const { world } = openStage();
  vi.spyOn(world.player, 'dWAtk', 'get').mockReturnValue(40);
  vi.spyOn(world.player, 'getDWAtkRatio').mockReturnValue(2);
  // The ratio of 2 is already in place here, but the damage stays 40. It becomes 80 only when the
  // current weapon is number 7.
  expect(cut(world, 'enemy', 1, '', 'deputyWeapon')).toEqual([[1, [40, null, 0]]]);
  vi.spyOn(TData, 'getCurSubFun').mockReturnValue(7);
  expect(cut(world, 'cage', 1, '', 'deputyWeapon')).toEqual([[1, [80, null, 0]]]);
});

test('a knife hurts the boss whose key is the name of the touched collider', () => {
  addEncounter(40, []);
  const { world } = openStage();
  for (let i = 0; i < 2; i++) world.addEntitySys.addBoss(6, 1);
  const [first, second] = bosses();
  const knife = body(world, 'knife', 1);
  // One knife touches three colliders. The first names the second boss and hurts it. The second
  // has a valid name but the tag 1401, and causes no hit. The third names a boss that does not
  // exist, and must be ignored without an error.
  for (const [tag, name] of [
    [1400, second!.key],
    [1401, first!.key],
    [1400, 77],
  ])
    CollisionEventManager.addCollisionEvent(body(world, 'enemy', tag, String(name)).collider, knife.collider);
  world.update(0);
  expect([first!.hits, second!.hits]).toEqual([[], [[0, 100, 1400, knife.collider.node]]]);
});

// A flying knife (-1) does not clash with a tag that the main ring clashes with. Compare the table
// of hazards below: 0 clashes but does not kill, and 9999 kills but does not clash.
test.each([
  [1, 2, 'clash'],
  [1, 1402, 'clash'],
  [1, 0, 'clash'],
  [1, 9999, 'don’t clash'],
  [1, 1, 'don’t clash'],
  [-1, 2, 'don’t clash'],
])('knives with the tags %i and %i %s', (own, other, outcome) => {
  const { world } = openStage();
  let count = 0;
  world.node.events<WorldEvents>().on('knifeCol', () => void count++, {});
  CollisionEventManager.addCollisionEvent(
    body(world, 'otherKnife', other).collider,
    body(world, 'knife', own).collider,
  );
  world.update(0);
  expect(count).toBe(outcome === 'clash' ? 1 : 0);
});

test.each([
  [0, 'does not kill'],
  [1, 'does not kill'],
  [2, 'kills'],
  [1402, 'kills'],
  [9999, 'kills'],
])('a hazard with the tag %i %s the hero', (tag, outcome) => {
  const { world, step } = openStage();
  // The hero stays alive because `die` does nothing here. A single call in three steps therefore
  // shows that a lasting touch is reported once.
  const die = vi.spyOn(world.player, 'die').mockImplementation(() => {});
  const hazard = body(world, 'otherKnife', tag);
  Object.assign(hazard.node, { x: world.player.node.x, y: world.player.node.y });
  step(3);
  expect(die.mock.calls.length).toBe(outcome === 'kills' ? 1 : 0);
});

test('a contact causes one hit until it ends, and contacts during a pause are handled after the pause', () => {
  const { world, step } = openStage();
  const hits: number[] = [];
  const enemy = body(world, 'enemy');
  enemy.node.events<EnemyEvents>().on('hurt', () => void hits.push(1), enemy);
  const knife = body(world, 'knife', 1);
  // Both circles have a radius of 20, so they touch at a distance of 10 and are apart at 100.
  enemy.node.x = knife.node.x + 10;
  step(60);
  expect(hits.length).toBe(1);
  enemy.node.x = knife.node.x + 100;
  step(2);
  // The pause begins before the nodes meet again, so this contact starts while hits are held back.
  // It must not get lost: the first step after the pause delivers it.
  world.inGuide = true;
  enemy.node.x = knife.node.x + 10;
  step(30);
  expect(hits.length).toBe(1);
  world.inGuide = false;
  step();
  expect(hits.length).toBe(2);
});

test('the hero gets an event as soon as it touches or leaves a wall', () => {
  const { world, step } = openStage();
  const heard: string[] = [];
  const events = world.player.node.events<{ wallCollision: [Collider]; wallLeave: [Collider] }>();
  events.on('wallCollision', () => void heard.push('touch'), heard);
  events.on('wallLeave', () => void heard.push('leave'), heard);
  const wall = body(world, 'wall', 4);
  Object.assign(wall.node, { x: world.player.node.x, y: world.player.node.y });
  step();
  expect(heard).toEqual(['touch']);
  // Five more steps on the wall add no second 'touch': the event belongs to the beginning of a
  // contact.
  step(5);
  wall.node.x = -5000;
  step();
  expect(heard).toEqual(['touch', 'leave']);
});

// Where the fourth value is missing, the end of a contact finds the same node as its beginning.
// The lost piece of the snake is different: it takes no new damage, but the end still finds
// 'whole', so that damage which began before the loss can be stopped.
test.each([
  ['an enemy', 2, 'carrier'],
  ['the bird’s head', 29999, undefined],
  ['the fire giant', 3000, 'part'],
  ['a snake’s tail', 1100, 'whole'],
  ['a snake’s middle', 1050, undefined],
  ['a piece that the snake has lost', -1100, undefined, 'whole'],
  ['a vine', 32999, undefined],
])('a saw or gland that touches %s (tag %i) hurts this node: %s', (_name, tag, target, left = target) => {
  // The three names stand for three levels: 'whole' holds 'carrier', which holds the node of the
  // collider, 'part'. The result thus tells how far up the damage goes.
  const [whole, carrier] = [new Node('whole'), new Node('carrier')];
  whole.add(carrier);
  const touched = addCollider(carrier, 'enemy', { kind: 'circle', offset: { x: 0, y: 0 }, radius: 1 }, tag);
  touched.node.name = 'part';
  expect([lastingDamageTarget(touched)?.name, targetOfEndedContact(touched)?.name]).toEqual([target, left]);
});

// The tag 54321 belongs to no known boss. It shows that a part built with `BossPart` is found
// without its tag being listed anywhere.
test.each([
  ['the bird', 20000],
  ['the spider', 1500],
  ['a flower’s head', 32500],
  ['a new boss', 54_321],
])('a saw or gland that touches a part of %s (tag %i) hurts this part', (_name, tag) => {
  const { world } = openStage();
  const boss = {
    isDead: false,
    key: 1,
    tag,
    color_effect: { r: 0, g: 0, b: 0 },
    flashes: new Flashes(),
    list_collider: [],
    list_DWLaser: [],
  };
  const part = new BossPart(boss, 0, 100, { onDeath() {} });
  const node = part.addHitCircle(world.addEntitySys.enemyNode, { radius: 10 });
  expect([lastingDamageTarget(part.collider!), targetOfEndedContact(part.collider!)]).toEqual([node, node]);
});

/*
 * Follows enemies from their first hit to the return of their node to the pool, and checks damage,
 * pushes, buffs, kills and gold on the way. Each test opens its own stage, adds enemies from
 * partial rows and sends them hits, mostly as 'hurt' events on the node. Time advances in ticks of
 * 1/60 s that the test itself steps, so effects can be pinned to a tick. What an enemy causes
 * elsewhere is read from spies and from the calls that the HUD has recorded. An enemy whose row
 * names no blood starts with 100.
 */
import { expect, test, vi } from 'vitest';
import { EnemyCollisionWallListener } from '../../../src/battle/enemy/EnemyCollisionWallListener';
import type { EntityEnemy } from '../../../src/battle/enemy/EntityEnemy';
import { type EnemyEvents, HitKind } from '../../../src/battle/enemy/events';
import { GValue } from '../../../src/common/GValue';
import {
  DWType,
  EnemyAction,
  EnemyAnim,
  EnemyAttr,
  EnemyBuff,
  EnemyHurtState,
  EnemyMoveType,
  PropType,
} from '../../../src/common/Types';
import { Node } from '../../../src/engine';
import { stepUntil } from '../../support/engine';
import { openStage, type Stage, TICK } from './stage';

/**
 * Well away from the hero, so that the damage comes from the hits a test sends and not from
 * contact.
 */
const far = { x: 600, y: 1000 };
/**
 * Going through the node's event also proves that the enemy listens on its node. The damage
 * travels in a list, which can hold the weapon's node as a second entry, as in the saw test.
 */
const hit = (enemy: EntityEnemy, damage: number, kind: number = HitKind.main) =>
  enemy.node.events<EnemyEvents>().emit('hurt', kind, [damage]);

/** Steps until the death animation has ended, and returns the number of ticks. */
const dieOut = (enemy: EntityEnemy) => stepUntil(() => enemy.isDieOver);
/** Coins and gold of each payment that one of the HUD's two animations of flying coins has shown. */
const payments = ({ hud }: Stage, animation: 'playGoldFlyEffect' | 'playGoldEnemyGoldFlyAct') =>
  hud.calls.filter(([name]) => name === animation).map(([, coins, gold]) => [coins, gold]);

test('a new enemy on a pooled node has none of the roles of the enemy before', () => {
  const { add } = openStage();
  const first = add({ moveType: EnemyMoveType.Elastic }, far);
  const { node } = first;
  // The pool hands out the same component together with the node, so fields set here survive
  // unless the next life resets them.
  first.followWeapon = { node: new Node('ring'), updateGameLogic: vi.fn(), bloodChange: vi.fn() };
  first.isItem = true;
  first.callback_bossDie = vi.fn();
  expect(first.colliderNode.get(EnemyCollisionWallListener)).not.toBeNull();
  first.removeSelf();

  // Several lives in a row show leftovers that a single reuse might hide. If a 'hurt' listener of
  // an earlier life stayed connected, for example, a hit of 10 would count twice and leave 80
  // instead of 90.
  for (let life = 0; life < 3; life++) {
    const enemy = add({ moveType: EnemyMoveType.Follow }, far);
    expect(enemy.node).toBe(node);
    expect(enemy.colliderNode.get(EnemyCollisionWallListener)).toBeNull();
    expect([enemy.followWeapon, enemy.isItem, enemy.callback_bossDie]).toEqual([null, false, null]);
    hit(enemy, 10);
    expect(enemy.getHp()).toBe(90);
    hit(enemy, 90);
    dieOut(enemy);
  }
});

test('the parts of an enemy are updated in a fixed order, and only those that may run', () => {
  const { add } = openStage();
  const enemy = add({ moveType: EnemyMoveType.Follow }, far);
  const calls: string[] = [];
  // The real updates are replaced, so nothing moves or runs out, and the results of tick() differ
  // only by what the test changes in between.
  const note = (name: string, part: { updateGameLogic(dt: number): void }) =>
    vi.spyOn(part, 'updateGameLogic').mockImplementation(() => void calls.push(name));
  note('mover', enemy.moveCom);
  note('attributes', enemy.attrCom);
  note('keeper', enemy.moveFixCom);
  note('animation', enemy._animCom);
  note('buffs', enemy.buffCom);
  enemy.followWeapon = { node: new Node(), updateGameLogic: () => void calls.push('ring'), bloodChange() {} };
  const tick = () => {
    calls.length = 0;
    enemy.updateGameLogic(TICK);
    return calls.join(' ');
  };
  expect(tick()).toBe('mover attributes keeper animation buffs ring');
  enemy.moveCom.moveType = EnemyMoveType.Static;
  expect(tick()).toBe('animation buffs ring');
  // The enemy is still static here, so this takes away the animation and the buffs as well. The
  // ring that follows the enemy is updated regardless.
  enemy.actionAble = false;
  expect(tick()).toBe('ring');
});

test('during the gold prop a deadly hit pays gold for the blood that was left, and the death its own gold, each once', () => {
  const stage = openStage();
  const { add, step, world } = stage;
  const [kills, shakes] = [vi.spyOn(world, 'addKillCount'), vi.spyOn(world, 'shake')];
  GValue.GoldCount = 2;
  world.propMgr.addProp(PropType.Gold);
  const enemy = add({ blood: { x: 5, y: 5 }, dropGold: 30 }, far);
  // Only 5 of the 12 damage find blood, so the prop pays 5 × 2 = 10 gold. Paying for the full
  // damage would give 24.
  hit(enemy, 12);
  expect(enemy.getHp()).toBe(0);
  expect(payments(stage, 'playGoldFlyEffect')).toEqual([[1, 10]]);
  // Both calls reach an enemy that is already dying and must add no payment, kill or shake. The 30
  // gold of the death are not there right after the deadly hit, hence the steps before the next
  // check.
  hit(enemy, 12);
  enemy.die();
  step(7);
  expect(payments(stage, 'playGoldFlyEffect')).toEqual([
    [1, 10],
    [3, 30],
  ]);
  expect(kills).toHaveBeenCalledTimes(1);
  expect(shakes).toHaveBeenCalledTimes(1);
});

test('a purse pays gold for hits, but not for its death', () => {
  const stage = openStage();
  const enemy = stage.add({ blood: { x: 30, y: 30 }, dropGold: 5, skills: [[EnemyAttr.Gold, '1.4']] }, far);
  // The skill's value is the gold per point of blood: 10 × 1.4 = 14. The next hit takes the
  // remaining 20 and kills, and the 5 gold of the row must still not appear.
  hit(enemy, 10);
  expect(payments(stage, 'playGoldEnemyGoldFlyAct')).toEqual([[1, 14]]);
  hit(enemy, 20);
  stage.step(20);
  expect(payments(stage, 'playGoldFlyEffect')).toEqual([]);
});

test('hits on every tick send only one coin every 0.1 s, and no gold is lost', () => {
  const stage = openStage();
  GValue.GoldCount = 0.5;
  stage.world.propMgr.addProp(PropType.Gold);
  const enemy = stage.add({ blood: { x: 100, y: 100 }, skills: [[EnemyAttr.Gold, '2']] }, far);
  for (let i = 0; i < 60; i++) {
    hit(enemy, 0.25);
    stage.step();
  }
  // The 60 hits took 15 blood, so this one finds 85 left. It must also bring out the gold that was
  // held back between two coins: in total 100 blood pay 100 × 2 = 200 for the skill and 100 × 0.5
  // = 50 for the prop.
  hit(enemy, 1000);
  const sum = (list: unknown[][]) => list.reduce((all, [, gold]) => all + Number(gold), 0);
  const [own, prop] = [payments(stage, 'playGoldEnemyGoldFlyAct'), payments(stage, 'playGoldFlyEffect')];
  // 60 ticks are 1 s, which makes about ten coins at one every 0.1 s, plus the one of the last
  // hit.
  expect(own.length).toBeGreaterThan(8);
  expect(own.length).toBeLessThan(13);
  expect([sum(own), sum(prop)]).toEqual([200, 50]);
});

test('each kind of hit gives the enemy the right push and the right buffs', () => {
  // A state of null means that the mover is not told of the hit at all. Even such a hit costs
  // blood, as the last check of the loop shows. The movement type matters too: an enemy of type
  // SpeedUp gets no SlowDown from the main ring.
  const cases: [weapon: DWType | 0, kind: number, state: EnemyHurtState | null, buffs: EnemyBuff[]][] = [
    [0, HitKind.main, EnemyHurtState.Normal, [EnemyBuff.SlowDown]],
    [0, HitKind.edge, EnemyHurtState.Edge, [EnemyBuff.SlowDown]],
    [0, HitKind.side, EnemyHurtState.KnifeSide, [EnemyBuff.SlowDown]],
    [DWType.Knife, HitKind.blade, EnemyHurtState.Knife, [EnemyBuff.SlowDown]],
    [DWType.Fire, HitKind.blade, EnemyHurtState.Fire, [EnemyBuff.Firing]],
    [DWType.Ice, HitKind.blade, EnemyHurtState.Normal, [EnemyBuff.SlowDown]],
    [DWType.Ice, HitKind.effect, null, [EnemyBuff.SlowDown, EnemyBuff.Frozen]],
    [DWType.Tentacles, HitKind.effect, null, [EnemyBuff.SlowDown, EnemyBuff.Poison]],
    [DWType.Laser, HitKind.effect, null, [EnemyBuff.SlowDown]],
    [DWType.Ice, HitKind.plain, null, []],
  ];
  for (const [weapon, kind, state, buffs] of cases) {
    const { add } = openStage({ weapon, weaponRow: '1*2*3*4' });
    const enemy = add({ moveType: EnemyMoveType.Follow }, far);
    const told = vi.spyOn(enemy.moveCom, 'hurt');
    hit(enemy, 10, kind);
    expect(told.mock.calls, `weapon ${weapon}, kind ${kind}`).toEqual(state === null ? [] : [[state]]);
    // The result is in the order of Object.values(EnemyBuff) and not in the order of adding, so
    // the lists in the table must follow that order.
    const has = Object.values(EnemyBuff).filter((buff) => enemy.hasBuff(buff));
    expect(has, `weapon ${weapon}, kind ${kind}`).toEqual(buffs);
    expect(enemy.getHp()).toBe(90);
  }
});

test('while the hit of a saw shows, a hit by the edge ring counts as one by the main ring', () => {
  const { add } = openStage({ weapon: DWType.Saw, weaponRow: '1' });
  const enemy = add({}, far);
  const told = vi.spyOn(enemy.moveCom, 'hurt');
  // Called directly, because hit() can't pass the saw's node. This hit itself tells the mover
  // nothing, so the single call expected below belongs to the edge hit.
  enemy.hurt(HitKind.effect, [1, new Node('saw')]);
  hit(enemy, 1, HitKind.edge);
  expect(told.mock.calls).toEqual([[EnemyHurtState.Normal]]);
});

test('bullets and sleeping enemies can’t be hurt, and while the hero is dead only a revive hurts', () => {
  const { add, world, step } = openStage();
  const bullet = add({ skills: [[EnemyAttr.bulScreen, '5']] }, far);
  hit(bullet, 10);
  bullet.hurtByPlayerRevive(10);
  expect(bullet.getHp()).toBe(100);

  const sleeper = add({ skills: [[EnemyAttr.Sleep, '0*0.1']] }, { x: 300, y: 2000 });
  expect(sleeper.stateCom.state).toBe(EnemyAction.Sleep);
  hit(sleeper, 10);
  sleeper.hurtByPlayerRevive(10);
  sleeper.awake();
  // The call of awake() only begins the waking, so a hit right after it still does nothing.
  hit(sleeper, 10);
  expect(sleeper.getHp()).toBe(100);
  step(32); // waking up takes 0.5 s
  hit(sleeper, 10);
  expect(sleeper.getHp()).toBe(90);

  world.player.isDead = true;
  hit(sleeper, 10);
  expect(sleeper.getHp()).toBe(90);
  sleeper.hurtByPlayerRevive(10);
  expect(sleeper.getHp()).toBe(80);
});

test('an enemy that has not started can be hit, and a dead one does not wake up', () => {
  const { add, world } = openStage();
  const enemy = add({ moveType: EnemyMoveType.Follow }, far, { start: false });
  // No update has run yet, so the enemy must listen for hits from the moment it is added.
  hit(enemy, 10);
  expect(enemy.getHp()).toBe(90);
  hit(enemy, 90);
  // Waking a dying enemy must not bring back its movement: after the death the move type has to be
  // 0.
  enemy.awake(world.player);
  dieOut(enemy);
  expect(enemy.stateCom.state).toBe(EnemyAction.Action);
  expect(enemy.getMoveType()).toBe(0);
});

test('if a laser ends on a dying or dead enemy, the node returns to the pool only once', () => {
  const { add, world, step } = openStage();
  const park = vi.spyOn(world.addEntitySys, 'removeEnemy');
  const enemy = add({}, far);
  enemy._animCom.addAnimAct(EnemyAnim.HurtLaser, { x: 0, y: 1 });
  hit(enemy, 100);
  step(20);
  // The restart is visible in the count: without it, 20 of the 46 ticks would already be over and
  // about 26 would remain.
  enemy.removeAnim(EnemyAnim.HurtLaser); // the death plays again from its start
  expect(dieOut(enemy)).toBe(46); // 23 images, one every second tick
  // Now the death is over and must not play again, as a second end would return the node a second
  // time. The pool could then give one node to two enemies. 120 ticks leave ample time for such a
  // replay.
  enemy.removeAnim(EnemyAnim.HurtLaser);
  step(120);
  expect(park).toHaveBeenCalledTimes(1);
  expect(enemy.node.active).toBe(false);
});

test('in slow motion the death animation takes longer', () => {
  const { add, world } = openStage();
  const enemy = add({}, far);
  enemy.die(false);
  world.setTouching(false);
  // One image takes 0.025 × 50 × 60 = 75 ticks here. At normal speed it would be 1.5 ticks, which
  // becomes 2 because an image can change only on a tick.
  expect(dieOut(enemy)).toBe(23 * 75); // 23 images, each for 0.025 s at 1/50 speed
});

test('an enemy that is removed without dying counts as one kill and pays no gold', () => {
  const stage = openStage();
  const kills = vi.spyOn(stage.world, 'addKillCount');
  const enemy = stage.add({ dropGold: 9 }, far);
  enemy.removeSelf();
  // The second call finds the enemy already removed and must not count another kill.
  enemy.removeSelf();
  expect(kills).toHaveBeenCalledTimes(1);
  expect(payments(stage, 'playGoldFlyEffect')).toEqual([]);
  expect(enemy.node.active).toBe(false);
});

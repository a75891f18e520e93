/*
 * Checks what the player sees of an enemy: blood number, tint, face, skin parts, golden eyes,
 * drawing order and the effects of hits and buffs, and also the ticks on which buffs do damage and
 * what a killed enemy drops. The tests change an enemy through hits, buffs or props, step the
 * stage and then read the node tree: images, colours, opacity, active flags and order of children.
 * Several tests add a second enemy on the node of a removed one, because whatever the first left
 * on the node would show on the next.
 */
import { expect, test, vi } from 'vitest';
import { EnemyBuffComponent } from '../../../src/battle/enemy/EnemyBuffComponent';
import type { EntityEnemy } from '../../../src/battle/enemy/EntityEnemy';
import { HitKind } from '../../../src/battle/enemy/events';
import { makeTints } from '../../../src/battle/world/tint';
import { KVTools } from '../../../src/common/KVTools';
import { DWType, EnemyAnim, EnemyAttr, EnemyBuff, PropType } from '../../../src/common/Types';
import { tintColors } from '../../../src/config/skins';
import { type Node, Sprite } from '../../../src/engine';
import { stepUntil } from '../../support/engine';
import { frameTime, openStage } from './stage';

const far = { x: 600, y: 1000 };
/**
 * Some effects hang directly below animNode and others below its dbNode, so both places are
 * searched. A misspelt name ends in an error on reading the result, not in a hidden effect.
 */
const effectNode = (enemy: EntityEnemy, name: string) =>
  enemy.animNode.child(name) ?? enemy.animNode.child(`dbNode/${name}`)!;
/**
 * The names come in the order of this list, whichever effect started first; expected arrays have
 * to keep that order.
 */
const shownEffects = (enemy: EntityEnemy) =>
  ['frozen', 'fire', 'electric', 'poison', 'heal', 'gold', 'smallSplash', 'bigSplash', 'laserSplash', 'death'].filter(
    (name) => effectNode(enemy, name).active,
  );
/**
 * The colour of a sprite that is not tinted.
 */
const white = { r: 255, g: 255, b: 255 };
const imageOf = (node: Node) => node.get(Sprite)?.frame?.name;

test('the blood number of an enemy is rounded up, short and always upright', () => {
  const { add, step } = openStage();
  const enemy = add({}, far);
  const number = () =>
    enemy.bloodNum
      .child('num/num')!
      .children.filter((glyph) => glyph.opacity > 0)
      .map((glyph) => imageOf(glyph)!.slice(4))
      .join('');
  enemy.uiCom.refreshBloodDisplay(12.2);
  expect(number()).toBe('13');
  enemy.uiCom.refreshBloodDisplay(12345);
  expect(number()).toBe('12pt3k');
  enemy.setCurDir({ x: 1, y: 0 });
  step(10);
  expect(enemy.node.rotation).toBe(-90);
  // The number is a child of the enemy's node and turns with it, so it needs the opposite angle:
  // -90 + 90 = 0.
  expect(enemy.bloodNum.rotation).toBe(90);
  const bullet = add({ skills: [[EnemyAttr.bulScreen, '5']] }, far);
  expect(bullet.bloodNum.opacity).toBe(0);
});

test('skins without a colour of their own are tinted by the blood of the enemy, but the face is not', () => {
  const { add, world } = openStage();
  // Set before the enemy is added, since its colour is checked without a step in between. With
  // these limits, 100 blood is at index 5, and the 60 left after the hit of 40 is at index 3.
  world.tints = makeTints([0, 20, 40, 60, 80, 100], 1, tintColors);
  const plain = add({ imageId: 1 }, far);
  const skin = plain.roleSpr.node;
  const face = skin.child('face')!;
  expect([imageOf(skin), imageOf(face), skin.color]).toEqual(['e_1', 'face_1', tintColors[5]]);
  plain.hurt(HitKind.main, [40]);
  expect([skin.color, face.color]).toEqual([tintColors[3], white]);
  // This skin has its own colour: it gets no face image and stays white at the same 60 blood.
  const own = add({ imageId: 101 }, far);
  own.hurt(HitKind.main, [40]);
  expect([imageOf(own.roleSpr.node.child('face')!), own.roleSpr.node.color]).toEqual([undefined, white]);
});

test('a new enemy on a pooled node has only the tail or mouth of its own skin', () => {
  const { add } = openStage();
  const extras = (enemy: EntityEnemy) =>
    enemy.uiNode.children
      .map(({ name }) => name)
      .sort()
      .join(' ');
  let node: Node | undefined;
  // Skin 5 comes twice so that parts added again would show as doubled names. The skins after it
  // have fewer parts, so anything left of the mouth or the tail would show as an extra name.
  for (const [imageId, names] of [
    [5, 'blood eye line mandible mouth role role_shine skel'],
    [5, 'blood eye line mandible mouth role role_shine skel'],
    [2, 'blood role role_shine tail'],
    [1, 'blood role role_shine'],
  ] as const) {
    const enemy = add({ imageId }, far);
    node ??= enemy.node;
    expect(enemy.node).toBe(node);
    expect(extras(enemy)).toBe(names);
    enemy.removeSelf();
  }
});

test('while the gold prop lasts, golden eyes cover the eyes of an enemy, one or two', () => {
  const { add, step, world } = openStage();
  world.propMgr.addProp(PropType.Gold);
  const eyes = (enemy: EntityEnemy) =>
    enemy.roleSpr.node.children
      .filter(({ name, active, opacity }) => name === 'goldEye' && active && opacity > 0)
      .map(({ x, y }) => [x, y]);
  const enemy = add({ imageId: 1 }, far);
  const cyclops = add({ imageId: 109 }, far);
  const pair = [
    [26, -43],
    [-26, -43],
  ];
  // Both enemies were added while the prop was already running, so they have golden eyes at once,
  // without a step, but the effect of the prop does not play.
  expect([eyes(enemy), eyes(cyclops), effectNode(enemy, 'gold').active]).toEqual([pair, [[0, -46]], false]);
  world.propMgr.removeProp(PropType.Gold);
  step();
  expect(eyes(enemy)).toEqual([]);
  world.propMgr.addProp(PropType.Gold);
  step();
  // The enemy was already there when the prop came back, so this time the effect plays along with
  // the eyes.
  expect([eyes(enemy), effectNode(enemy, 'gold').active]).toEqual([pair, true]);
  // the effect of the gold prop is at the same height as the eyes
  expect(effectNode(cyclops, 'gold').y).toBe(cyclops.uiNode.y + eyes(cyclops)[0]![1]!);
  step(40);
  expect(effectNode(enemy, 'gold').active).toBe(false);
});

test('a dying enemy is drawn behind the living ones, but the next enemy on its node is not', () => {
  const { add } = openStage();
  const dying = add({}, far);
  const living = add({}, far);
  const isBehindLiving = (enemy: EntityEnemy) => {
    const { children } = living.node.parent!;
    return children.indexOf(enemy.node) < children.indexOf(living.node);
  };
  // The enemy that will die starts in front of the other one. Being behind it later is therefore a
  // result of the death and not of the order of adding.
  expect(isBehindLiving(dying)).toBe(false);

  dying.die();
  expect(isBehindLiving(dying)).toBe(true);

  stepUntil(() => dying.isDieOver);
  const next = add({}, far);
  // The death moved this node to the back among its siblings, so adding an enemy on it again has
  // to undo that.
  expect(next.node).toBe(dying.node);
  expect(isBehindLiving(next)).toBe(false);
});

test('a grub is drawn between dying enemies and the other living ones; the next enemy on its node is drawn in front', () => {
  const { add } = openStage();
  const [dying, other, grub] = [101, 101, 134].map((imageId) => add({ imageId }, far));
  // Siblings with a lower index are drawn first, so sorting by index lists the enemies from back
  // to front.
  const fromBack = () => {
    const { children } = grub!.node.parent!;
    return [dying!, other!, grub!].sort((a, b) => children.indexOf(a.node) - children.indexOf(b.node));
  };
  dying!.die();
  expect(fromBack()).toEqual([dying, grub, other]);

  grub!.removeSelf();
  // The pool returns the same component, so from here on `grub` is an ordinary enemy with another
  // skin.
  expect(add({}, far)).toBe(grub);
  expect(fromBack()).toEqual([dying, other, grub]);
});

test('a hit starts no animation while that of another hit plays; soon afterwards a hit makes a larger splash', () => {
  const { add, step } = openStage();
  const enemy = add({}, far);
  // The start of a hit animation is noticed by the stop() it calls on this node. The calls after
  // the first hit are counted and not assumed, and the second hit, 0.05 s later, must add none.
  const flinches = vi.spyOn(enemy.roleSpr.node.parent!, 'stop');
  enemy.hurt(HitKind.main, [1]);
  const count = flinches.mock.calls.length;
  step(3);
  enemy.hurt(HitKind.main, [1]);
  expect(flinches).toHaveBeenCalledTimes(count);
  expect(shownEffects(enemy)).toEqual(['smallSplash']);
  step(6); // the hit animation of 0.13 s is over, but 0.2 s have not passed yet
  enemy.hurt(HitKind.main, [1]);
  expect(shownEffects(enemy)).toContain('bigSplash');
  step(60);
  expect(shownEffects(enemy)).toEqual([]);
  // The hit animation scales this node, and must leave no remainder behind.
  expect(enemy.uiNode.scaleY).toBe(1);
});

test('the splash of a laser repeats while the laser hits, and the next enemy on the same node does not have it', () => {
  const { add, step } = openStage({ weapon: DWType.Laser, weaponRow: '360*2*1.5*71' });
  const enemy = add({}, far);
  // One hit is enough: the splash has to go on by itself for the 30 ticks checked below.
  enemy.hurt(HitKind.effect, [1]);
  for (let i = 0; i < 30; i++) {
    step();
    expect(shownEffects(enemy)).toEqual(['laserSplash']);
  }
  enemy.removeSelf();
  expect(add({}, far).node).toBe(enemy.node);
  step(5);
  expect(shownEffects(enemy)).toEqual([]);
  expect(enemy._animCom.hasAnimAct(EnemyAnim.HurtLaser)).toBe(false);
});

test('the effect of a stronger buff appears beside a weaker one, and both end with the last buff', () => {
  const { add, step } = openStage();
  const enemy = add({ blood: { x: 9999, y: 9999 } }, far);
  enemy.addBuff(EnemyBuff.Firing);
  step();
  enemy.addBuff(EnemyBuff.Frozen);
  // Marking the buffs as changed and updating by 0 s applies the new buff without letting time
  // pass. The fire is still in its running pass, which is why both effects show.
  enemy.buffCom.isDirty = true;
  enemy._animCom.updateGameLogic(0);
  expect(shownEffects(enemy)).toEqual(['frozen', 'fire']);
  enemy.removeBuff(EnemyBuff.Frozen);
  enemy.removeBuff(EnemyBuff.Firing);
  // Removing the buffs doesn't cut an effect off, so the wait is four images, rounded up to whole
  // ticks, plus two as a margin.
  step(Math.ceil(4 * frameTime * 60) + 2);
  expect(shownEffects(enemy)).toEqual([]);
});

test('the electric animation plays six times after the last electric hit', () => {
  const { add, step } = openStage({ weapon: DWType.Electricity, weaponRow: '60*300*1*1' });
  const enemy = add({}, far);
  const pass = 2 * 4; // two images of 0.06 s, so four ticks each
  enemy.hurt(HitKind.effect, [1]);
  step(3 * pass);
  enemy.hurt(HitKind.effect, [1]);
  // The count starts anew with the second hit: 6 × 8 = 48 ticks from there, so the effect still
  // shows after 47 and is gone after 49. Counted from the first hit, it would have ended after 24.
  step(6 * pass - 1);
  expect(shownEffects(enemy)).toEqual(['electric']);
  step(2);
  expect(shownEffects(enemy)).toEqual([]);
});

test('burning does damage on every seventh tick; another hit prolongs it without changing these ticks', () => {
  const { add, step } = openStage({ weapon: DWType.Fire, weaponRow: '3.5*40' });
  const enemy = add({ blood: { x: 9999, y: 9999 } }, far);
  const hurts: number[][] = [];
  // The replaced method takes no blood and only notes when burning would hurt. `tick` is declared
  // below, which works because no call comes before that line has run.
  vi.spyOn(enemy, 'buffHurt').mockImplementation((damage) => void hurts.push([tick, damage]));
  let tick = 0;
  enemy.addBuff(EnemyBuff.Firing);
  stepUntil(
    () => !enemy.hasBuff(EnemyBuff.Firing),
    () => {
      tick++;
      step();
      // A restart of the damage timer here would put the second burn at tick 17 and not 14. The
      // duration does start anew: 10 + 3.5 × 60 = 220 ticks, where the first buff alone would end
      // at 210.
      if (tick === 10) enemy.addBuff(EnemyBuff.Firing);
    },
  );
  expect(hurts.slice(0, 3)).toEqual([
    [7, 4],
    [14, 4],
    [21, 4],
  ]);
  expect(Math.abs(tick - (10 + 3.5 * 60))).toBeLessThanOrEqual(1);
});

test('poison does its damage per second, and lasts 3 s if the row has no duration', () => {
  const { add, step } = openStage({ weapon: DWType.Tentacles, weaponRow: '1*99*60' });
  const enemy = add({ blood: { x: 9999, y: 9999 } }, far);
  enemy.addBuff(EnemyBuff.Poison);
  step(4, frameTime);
  expect(enemy.getHp()).toBeCloseTo(9999 - 60 * 4 * frameTime);
  // Together with the first four updates this makes 89, just short of 3 s; the three below go past
  // it.
  step(85, frameTime);
  expect(enemy.hasBuff(EnemyBuff.Poison)).toBe(true);
  step(3, frameTime);
  expect(enemy.hasBuff(EnemyBuff.Poison)).toBe(false); // after 3 s
});

test('the buff that burns causes no error on a node that can’t be hurt', () => {
  const { world } = openStage();
  const buffs = world.node.getOrAdd(EnemyBuffComponent);
  buffs.init({});
  buffs.addBuff(EnemyBuff.Firing);
  // 0.15 s is longer than the seven ticks between two burns, so damage falls due in this update
  // although the node has no enemy to take it.
  buffs.updateGameLogic(0.15);
  expect(buffs.hasBuff(EnemyBuff.Firing)).toBe(true);
});

test('each drop of a killed enemy has its own chance, and the stage limits the number of knives', () => {
  // Entries are separated by '#'. The first number chooses a knife (1) or a prop (2), and the last
  // is the chance: a roll has to be below it, so 14 passes 15, but 15 does not, and 0 does not
  // pass 0. The middle number doesn't multiply props: '2*3*15' drops one.
  const cases: [dropKParam: string, roll: number, limit: number, knives: number, props: number][] = [
    ['1*1*15', 14, 5, 1, 0],
    ['1*1*15', 15, 5, 0, 0],
    ['1*1*15#2*1*15#2*3*15', 14, 5, 1, 2],
    ['1*1*100#2*1*100', 99, 0, 0, 1],
    ['1*1*0#2*1*0', 0, 5, 0, 0],
    ['', 0, 5, 0, 0],
  ];
  const { add, world } = openStage();
  // With the map shifted, a prop placed in the wrong coordinates would not end up at the enemy's
  // world position.
  Object.assign(world.mapMgr.mapTop, { x: -100, y: -200 });
  for (const [dropKParam, roll, limit, knives, props] of cases) {
    world.levelData.dropKCount = limit;
    Object.assign(world, { enemyDropNumber: 0, enemyDropPropNumber: 0 });
    // The stage is shared by the cases, so earlier drops stay in these lists. The counters are
    // reset per case, as the limit for knives applies to them.
    const [knivesBefore, propsBefore] = [world.knifes.length, world.Props.length];
    const enemy = add({ dropKParam }, far);
    // Fixed only after the enemy was added and restored right after its death, so that no other
    // random choice is affected.
    const rolls = vi.spyOn(KVTools, 'random_int').mockReturnValue(roll);
    enemy.die();
    rolls.mockRestore();
    const droppedKnives = world.knifes.slice(knivesBefore).map(({ node }) => imageOf(node.child('skinNode')!));
    const droppedProps = world.Props.slice(propsBefore).map(({ node }) => node.toWorld());
    expect([world.enemyDropNumber, world.enemyDropPropNumber], `${dropKParam}, ${roll}`).toEqual([knives, props]);
    expect(droppedKnives, `${dropKParam}, ${roll}`).toEqual(Array(knives).fill('k1'));
    expect(droppedProps, `${dropKParam}, ${roll}`).toEqual(Array(props).fill(enemy.node.toWorld()));
  }
});

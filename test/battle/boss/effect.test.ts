/*
 * Checks the effects shown on a boss: sparks and splashes of hits, its death, and the flames and
 * ice of its buffs. `open` loads the prefab, attaches the effects to an owner and returns them
 * with the controls of the stage. The tests then call the effect directly, let time pass and read
 * which nodes are active, so no real boss is needed.
 */
import { expect, test, vi } from 'vitest';
import { addEffect } from '../../../src/battle/boss/CEnemyEffect';
import type { EnemyBuffComponent } from '../../../src/battle/enemy/EnemyBuffComponent';
import { GValue } from '../../../src/common/GValue';
import { EnemyBuff } from '../../../src/common/Types';
import { ClipPlayer, engine, type Node } from '../../../src/engine';
import { openStage } from '../hero/stage';

const color = { r: 1, g: 2, b: 3 };
const middle = { x: 0, y: 0 };

/**
 * The owner is a bare object with just the fields that a test needs; the buff test adds a
 * `buffCom` to it. The prefab arrives in a callback, so one step runs before `addEffect` is
 * called.
 */
function open(owner = { isDead: false }) {
  const stage = openStage();
  engine.assets.load('prefab', 'prefab/battle/effect/EnemyEffect', (_error, prefab) => {
    GValue.pf_enemy_effect = prefab;
  });
  stage.step();
  const effect = addEffect(stage.world.addEntitySys.enemyNode, owner);
  /** Finds the node of an effect; it is inactive while the effect is hidden. */
  const looks = (name: string): Node => effect.node.child(name) ?? effect.node.child(`dbNode/${name}`)!;
  return { ...stage, effect, looks };
}
test('hit effects on a boss that are still showing do not start again at the next hit', () => {
  const { effect, seconds, looks } = open();
  const light = vi.spyOn(effect.knifeLightNode.get(ClipPlayer)!, 'play');
  const splashes: number[] = [];
  for (let i = 0; i < 3; i++) {
    effect.hurt({ x: 0, y: 10 * i }, color);
    splashes.push(looks('splash').y);
    // Hits come at 0, 0.05 and 0.1 seconds, while the splash of the first still shows. It
    // therefore stays at y 0, although the later hits are at 10 and 20.
    seconds(0.05);
  }
  expect([light.mock.calls.length, splashes]).toEqual([2, [0, 0, 0]]);

  effect.hit({ x: 5, y: 6 }, 30, 0.9);
  // This hit comes in the same tick as the one before, so its position, rotation and scale must
  // have no effect.
  effect.hit({ x: 50, y: 60 }, 0, 1);
  expect(effect.skel_snake_hit_shine.node).toMatchObject({ x: 5, y: 6, rotation: 30, scaleX: 0.9, active: true });
  effect.laserHurt(middle, 45, color);
  effect.laserHurt(middle, 90, color);
  expect(looks('laserSplash')).toMatchObject({ rotation: 45, active: true, color });
  seconds(0.35);
  expect([looks('laserSplash').active, looks('splash').active]).toEqual([false, false]);
});

test.each([
  [true, 1],
  [false, 0],
])('the death effect of a boss shows its gold, and calls `ended` only if `particle` is true: %s', (particle, calls) => {
  const { effect, world, seconds } = open();
  const flies = vi.fn();
  world.gameUI.playGoldEnemyDie = flies;
  const ended = vi.fn();
  effect.die(105, color, ended, true, particle);
  expect(flies.mock.calls).toEqual([[effect.node.toWorld(), 105]]);
  // The callback is due between 0.75 and 0.77 seconds. The 2 seconds after that show that it is
  // not called again and that the light of the death is gone.
  seconds(0.75);
  expect(ended).not.toHaveBeenCalled();
  seconds(0.02);
  expect(ended).toHaveBeenCalledTimes(calls);
  seconds(2);
  expect([ended.mock.calls.length, effect.dbNode.children.some(({ name }) => name === 'dieLight')]).toEqual([
    calls,
    false,
  ]);
});

test('a boss can show its death in the tick in which the effects are created, if others were created before', () => {
  const { world, step } = open();
  step();
  const effect = addEffect(world.addEntitySys.enemyNode, { isDead: true });
  effect.showDeath(color);
  // Time 0.00 means that the animation has started already, without waiting for another step.
  expect(effect.node_die.get(ClipPlayer)!.describe()).toBe('die 0.00');
});

test('flames and ice on a boss disappear only when it neither burns nor is frozen', () => {
  const buffs = new Set<EnemyBuff>();
  const buffCom = { isDirty: false, hasBuff: (buff: EnemyBuff) => buffs.has(buff) };
  const { effect, looks, seconds } = open({ isDead: false, buffCom: buffCom as EnemyBuffComponent } as never);
  // Replaces the whole set of buffs and marks it as changed. The update must clear `isDirty`
  // again, hence the false at the end of each expected result.
  const shown = (...now: EnemyBuff[]) => {
    buffs.clear();
    for (const buff of now) buffs.add(buff);
    buffCom.isDirty = true;
    effect.updateGameLogic(0);
    return [looks('frozen').active, looks('fire').active, buffCom.isDirty];
  };
  expect(shown(EnemyBuff.Firing)).toEqual([false, true, false]);
  expect(shown(EnemyBuff.Firing, EnemyBuff.Frozen)).toEqual([true, true, false]);
  // The ice stays although the boss is no longer frozen, because it still burns. Without any buff
  // the ice goes at once, while the flames take up to 0.2 seconds longer.
  expect(shown(EnemyBuff.Firing)).toEqual([true, true, false]);
  expect(shown()).toEqual([false, true, false]);
  seconds(0.2);
  expect(looks('fire').active).toBe(false);
});

/*
 * Wears out the nodes of enemies with 2000 steps of random spawning, hurting, buffing and removal
 * in one world, then empties the world and compares each used node with a new one. The random
 * phase fills `live`, from which the set of used nodes is taken, so it has to come first. The
 * comparison removes none of the enemies it adds: the used nodes are all taken by the time the
 * last `add` runs, and that one must get a new node.
 */
import { expect, test } from 'vitest';
import type { EntityEnemy } from '../../../src/battle/enemy/EntityEnemy';
import { HitKind } from '../../../src/battle/enemy/events';
import { DWType, EnemyAttr, EnemyBuff, PropType } from '../../../src/common/Types';
import { skins } from '../../../src/config/skins';
import { engine, type Node } from '../../../src/engine';
import { TData } from '../../../src/save/TData';
import { openStage } from './stage';

const skills: [kind: number, param: string][] = [
  [EnemyAttr.Sleep, '0*0.1'],
  [EnemyAttr.Gold, '0.5'],
  [EnemyAttr.RanDir, '3*6'],
  [EnemyAttr.Thron, '0.5*0.5*66*100'],
  [EnemyAttr.bulScreen, '5'],
  [EnemyAttr.Doctor, '400*2*0.5*0.1*20'],
  [EnemyAttr.Split, '2*0.1*1.3'],
  [EnemyAttr.Vomit, '2*0.3*0.1*1.2*200'],
  [EnemyAttr.Enter, '0.5*1.1#0.5*0.8'],
  [EnemyAttr.Track, '0.2*0.8#0.8*0.8#0.5*0.5'],
  [EnemyAttr.TrackOnce, '0.5*1.05#0.5*0'],
];

/**
 * An action can still run on a child while its parent has none, so the sum goes down the whole
 * tree. Without children `reduce` returns its start value 0.
 */
const countActions = (node: Node): number =>
  node.actions.length + node.children.reduce((sum, child) => sum + countActions(child), 0);

/** Removes hidden nodes, and all nodes below them, from a text that describes a node tree. */
function withoutHiddenNodes(dump: string): string {
  // Depth of the hidden node whose subtree is being dropped, or infinity while lines are kept.
  let hiddenAt = Number.POSITIVE_INFINITY;
  return dump
    .split('\n')
    .filter((line) => {
      const depth = line.search(/\S/);
      // Only a line that is not deeper than the hidden node is tested again. With a node hidden at
      // depth 2, a line at depth 4 is dropped untested, and the next one at depth 2 decides anew.
      // The lookahead keeps an opacity such as 0.5 from counting as 0.
      if (depth <= hiddenAt) hiddenAt = / opacity 0\b(?!\.)| inactive/.test(line) ? depth : Number.POSITIVE_INFINITY;
      return hiddenAt === Number.POSITIVE_INFINITY;
    })
    .join('\n');
}

test('a pooled node looks like a new one, even after many enemies of all kinds have used it', () => {
  const { add, step, world } = openStage();
  const { propMgr: props } = world;
  const random = (below: number) => Math.floor(engine.random() * below);
  const pick = <T>(list: readonly T[]): T => list[random(list.length)]!;
  const ids = Object.keys(skins).map(Number);

  // Keeps removed enemies too, so the late calls of `awake` and `removeAnim` below also reach
  // enemies that have already left the world.
  const live: EntityEnemy[] = [];
  for (let tick = 0; tick < 2000; tick++) {
    step();
    if (world.Enemys.length < 30) {
      // Each skill is drawn on its own with a chance of one in six, so enemies carry none, one or
      // several in changing combinations.
      const own = skills.filter(() => random(6) === 0);
      live.push(
        add(
          { imageId: pick(ids), moveType: random(5), dropGold: random(3), skills: own },
          { x: random(720), y: random(1300) },
        ),
      );
    }
    // `pick` needs a list that isn't empty. An enemy is added above whenever there are fewer than
    // 30, so one exists here.
    const enemy = pick(world.Enemys);
    if (random(20) === 0) TData.LastData.cur_sub = random(DWType.Mecha + 1);
    if (random(50) === 0) props.addProp(pick(Object.values(PropType)));
    if (random(50) === 0) props.clear();
    if (random(20) === 0) world.player.isDead = random(5) === 0; // then the enemies stand still
    if (random(2) === 0) enemy.hurt(pick(Object.values(HitKind)), [random(40), pick([null, world.player.node])]);
    if (random(10) === 0) enemy.addBuff(pick([EnemyBuff.Frozen, EnemyBuff.Firing, EnemyBuff.Poison]));
    if (random(10) === 0) enemy.die();
    if (random(20) === 0) enemy.removeSelf();
    if (random(30) === 0) pick(live).awake();
    if (random(30) === 0) pick(live).removeAnim(pick([1, 2, 3]));
  }
  props.clear();
  // Loops over a copy, because removals from the list during the loop could make it skip enemies.
  for (const enemy of [...world.Enemys]) enemy.removeSelf();
  step(200);
  expect(world.Enemys).toEqual([]);
  const used = [...new Set(live.map(({ node }) => node))];
  // More than five enemies per node on average; with little reuse the comparison below would prove
  // nothing.
  expect(live.length / used.length).toBeGreaterThan(5);
  for (const node of used) expect([node.active, countActions(node)]).toEqual([false, 0]);

  // compares one more enemy on each used node with one on a new node
  const look = () => {
    const { node, uiCom } = add({ imageId: 1, moveType: 1 }, { x: 300, y: 900 });
    // Gives both sides the same rotation, so that it can't make the texts differ.
    node.rotation = 0;
    uiCom.lateUpdate();
    return { node, text: withoutHiddenNodes(engine.dump(node)) };
  };
  // Must run before `fresh` is added, which would otherwise take one of the used nodes.
  const reused = used.map(look);
  const fresh = look();
  expect(used).not.toContain(fresh.node);
  for (const { text } of reused) expect(text).toBe(fresh.text);
});

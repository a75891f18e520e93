/*
 * Plays the life of a spider boss: entry, fight, death, and the enemies and smaller bosses that it
 * throws out when it dies. A test first writes its table rows with `addSpider` and `addMonster`,
 * then opens the nest, brings a boss in and lets steps pass, 60 to the second. Damage mostly comes
 * from `cut`, which calls the boss directly, without any contact between colliders. Results are
 * read from the boss, from the list of registered bosses, and from the global
 * `GValue.BossSpiderEnemyCount`, which counts the family that is still to be beaten.
 */
import { describe, expect, it, test, vi } from 'vitest';
import { CEntityDWLaserTarget } from '../../../src/battle/boss/CEntityDWLaserTarget';
import { registeredBosses } from '../../../src/battle/boss/live';
import type { CEntityBossSpider } from '../../../src/battle/boss/spider/CEntityBossSpider';
import { CutKind, type EnemyEvents, HitKind } from '../../../src/battle/enemy/events';
import { E_CTag } from '../../../src/common/CommonEnum';
import { GValue } from '../../../src/common/GValue';
import { BossType, EnemyType } from '../../../src/common/Types';
import { PfNum } from '../../../src/common/widgets/PfNum';
import { Node } from '../../../src/engine';
import { GAudio } from '../../../src/services/GAudio';
import { addMonster, frameTime } from '../../support/battle';
import { stepUntil } from '../../support/engine';
import { round } from '../hero/stage';
import { addSpider, openArena } from './arena';

/**
 * With the rows used here a spider has 1000 blood unless it was hit before, so a damage of 1000
 * kills it at once.
 */
const cut = (boss: CEntityBossSpider, damage: number) => boss.attack(CutKind.knife, damage, E_CTag.Boss_SpiderBody);
function openNest() {
  const arena = openArena(BossType.Spider);
  return {
    ...arena,
    /** Brings in the spider of the table row `id`, and starts the fight. */
    startFight(id: number) {
      const boss = arena.enter<CEntityBossSpider>(id);
      arena.runSeconds(2);
      // The boss gets two seconds for its entry first; tests that need a boss still on its way in
      // call `addBoss` themselves instead.
      boss.setBossBegin();
      return boss;
    },
  };
}
const spiders = () => registeredBosses() as unknown as CEntityBossSpider[];

describe('a spider', () => {
  it('dies when its blood falls to `hp_die` of its row, and still shows that number', () => {
    addSpider(1, { hp_die: 100 });
    const boss = openNest().startFight(1);
    // The spy still calls the real `setString`; it merely records the text that the blood number
    // shows.
    const text = vi.spyOn(boss.node.getAllInSubtree(PfNum)[0]!, 'setString');
    // 1000 - 899 = 101, one above the limit of 100. The next hit of 1 reaches the limit exactly,
    // and that is enough to die.
    cut(boss, 899);
    expect([boss.isDead, text.mock.lastCall]).toEqual([false, ['101']]);
    cut(boss, 1);
    expect([boss.isDead, text.mock.lastCall]).toEqual([true, ['100']]);
  });

  it('bursts 1.27 s after the last hit, behind the enemies that it throws out, and is removed a second later', () => {
    // Entries have the form "monster*count". The entries `x` and `900*1*1` do not fit it and must
    // be skipped: a third enemy would spoil the count of 2 below.
    addSpider(1, { die_enemys: '900*2#x#900*1*1' });
    addMonster(900);
    const arena = openNest();
    const boss = arena.startFight(1);
    cut(boss, 1000);
    const ticks = (until: () => boolean) => {
      // The limit of 1000 turns an event that does not happen into a wrong number, instead of an
      // endless loop.
      let count = 0;
      for (; !until() && count < 1000; count++) arena.step();
      return count;
    };
    // 38 animation frames are the 1.27 s of the title, about 76 steps. `Math.ceil` is needed
    // because the event can be seen only after a whole step.
    expect(ticks(() => arena.world.Enemys.length === 2)).toBe(Math.ceil(38 * frameTime * 60));
    const [burst] = arena.nodesNamed('climax');
    // A greater `z` is drawn in front, so the enemies must lie above both the body and the burst.
    for (const { node } of arena.world.Enemys) expect(node.z).toBeGreaterThan(Math.max(boss.node.z, burst!.z));
    expect(ticks(() => registeredBosses().length === 0)).toBe(60);
    expect(boss.node.isValid).toBe(false);
  });

  it('blinks at most three times a second while it dies, and its scraps of paper do not blink', () => {
    addSpider(1);
    const { startFight, step, nodesNamed } = openNest();
    const boss = startFight(1);
    cut(boss, 1000);
    const [body] = nodesNamed('body');
    const [scraps] = boss.show.children;
    // 76 samples, one after each step, cover the time from the last hit to the burst.
    const colors = Array.from({ length: 76 }, () => {
      step();
      return [body!.color.g, scraps!.color.g];
    });
    // Counts the moments when green leaves 255, not the samples in which it is different, so a
    // long flash counts once. One flash within 1.27 s keeps to the limit of three a second.
    const lights = colors.filter(([green], i) => green !== 255 && colors[i - 1]?.[0] === 255);
    expect(lights).toHaveLength(1);
    expect(new Set(colors.map(([, green]) => green))).toEqual(new Set([255]));
  });

  it('faces the direction in which it moves, but its blood number stays upright, even while a dying boss throws it out', () => {
    addSpider(1, { move_type: 3, speed_move: 300, move_dir: { x: 1, y: 0 } });
    const arena = openNest();
    const boss = arena.startFight(1);
    arena.runSeconds(1);
    // Adds a second boss by the way that a dying boss uses, so that both ways of moving are
    // checked after the same step.
    const thrown = arena.world.addEntitySys.addBoss(BossType.Spider, 1, undefined, undefined, false, 150)!;
    arena.step();
    for (const { node } of [boss, thrown]) {
      expect(Math.abs(node.rotation)).toBeGreaterThan(45);
      // The number hangs below the boss and inherits its rotation. It is upright when its own
      // rotation cancels that of the boss, so the sum must be 0.
      expect(node.getAllInSubtree(PfNum)[0]!.node.rotation + node.rotation).toBeCloseTo(0);
    }
  });

  it('kills by touch during its entry, too, with a radius that grows with its scale', () => {
    addSpider(1, { scale: 2, in_pos: { x: 0, y: 0 } });
    const { world, step } = openNest();
    const boss = world.addEntitySys.addBoss(BossType.Spider, 1) as CEntityBossSpider;
    step(60);
    const [body] = boss.list_collider;
    const hero = new Node('hero');
    world.addEntitySys.enemyNode.add(hero);
    const dies = (x: number, y: number) => {
      const at = body!.node.toWorld();
      // `at` is in world coordinates, but the hero's position is relative to `enemyNode`, so the
      // point has to be converted.
      Object.assign(hero, world.addEntitySys.enemyNode.toLocal({ x: at.x + x, y: at.y + y }));
      return boss.isPlayerDie(hero, { x: 0, y: 0 }, 30);
    };
    // The limit lies between 229 and 231. The point (170, 170) is about 240 away although each
    // axis alone is below the limit, which shows that the body is a circle and not a square.
    // `isInTarget` is still true, so the entry has not ended in a fight.
    expect([dies(229, 0), dies(231, 0), dies(170, 170), boss.isInTarget]).toEqual([true, false, false, true]);
  });

  it('calls `onReady` only once, even if it is killed during its entry', () => {
    addSpider(1, { in_time: 3 });
    const sound = vi.spyOn(GAudio, 'playSound');
    const { world, runSeconds } = openNest();
    const ready = vi.fn();
    const boss = world.addEntitySys.addBoss(BossType.Spider, 1, ready) as CEntityBossSpider;
    cut(boss, 1000);
    // Forgets the sounds of the hit itself, so that the check below sees just what is played after
    // the death.
    sound.mockClear();
    // Six seconds are longer than the entry of 3 s, so a callback or sound left over from the
    // entry would have its chance to come.
    runSeconds(6);
    expect([ready.mock.calls.length, boss.node.isValid]).toEqual([1, false]);
    expect(sound.mock.calls.flat()).not.toContain('audio/bossSpiderIn');
    sound.mockRestore();
  });

  it('does not begin to fight if it is killed while a dying boss throws it out', () => {
    addSpider(1, { die_boss: '7*2' });
    addSpider(2);
    const { startFight, step, runSeconds } = openNest();
    cut(startFight(1), 1000);
    // In `die_boss` the second number is the row of the child, here 2, which tells it from the
    // parent of row 1.
    const child = () => spiders().find(({ pdata }) => pdata.id === 2);
    for (let i = 0; i < 200 && !child(); i++) step();
    const young = child()!;
    // The child is hit as soon as it is found, while it is still being thrown.
    cut(young, 1000);
    runSeconds(1);
    // `isInTarget` becomes false when a fight begins. After a second it is still true, so the end
    // of the leap did not start the dead child's fight.
    expect([young.isDead, young.isInTarget]).toEqual([true, true]);
  });

  it('does not kill by touch until 0.4 s after its leap if a dying boss throws it out', () => {
    addSpider(1, { die_boss: '7*2' });
    addSpider(2);
    const { world, startFight, step } = openNest();
    const { player: hero } = world;
    hero.followPlayerOut.node.active = false;
    cut(startFight(1), 1000);
    const child = () => spiders().find(({ pdata }) => pdata.id === 2)!;
    stepUntil(() => child() !== undefined);

    hero.invincible = false;
    const stayOnChild = () => {
      // The child leaps, so the hero is put onto it again before each step. Otherwise the touch
      // could end, and the measured time would be wrong.
      Object.assign(hero.node, hero.node.parent!.toLocal(child().node.toWorld()));
      step();
    };
    const leapSeconds = 12 * frameTime;
    // Counting starts when the child appears. A leap of 12 animation frames takes 0.4 s, so the
    // hero dies after about 0.8 s. One decimal place allows a difference of up to 0.05 s, which is
    // three steps.
    expect(stepUntil(() => hero.isDead, stayOnChild) / 60).toBeCloseTo(leapSeconds + 0.4, 1);
  });

  it('is hit only once by a knife that touches both its colliders', () => {
    addSpider(1);
    const { world, startFight, step } = openNest();
    const boss = startFight(1);
    const attack = vi.spyOn(boss, 'attack');
    const [knife] = world.addEntitySys.AddKnife(1, 1);
    world.addEntitySys.enemyNode.add(knife!.node);
    // In the middle of the boss the knife touches both colliders in the same step, yet `attack`
    // may be called just once, with the tag of the body.
    Object.assign(knife!.node, { x: boss.node.x, y: boss.node.y });
    step(2);
    expect(attack.mock.calls.map(([kind, , tag]) => [kind, tag])).toEqual([[0, E_CTag.Boss_SpiderBody]]);
  });

  it('is hurt by effects and allies without a sound; while the hero is dead, nothing hurts it', () => {
    addSpider(1);
    const { world, startFight } = openNest();
    const boss = startFight(1);
    const cry = vi.spyOn(GAudio, 'playEnemyHurtSound').mockClear();
    const [target] = boss.getListDWLasterTarget(boss.node.toWorld(), 0);
    const number = vi.spyOn(boss.node.getAllInSubtree(PfNum)[0]!, 'setString');
    const sendHurt = (kind: number) => target!.node.events<EnemyEvents>().emit('hurt', kind, [10, null, 0]);
    const left = () => number.mock.lastCall?.[0];
    // Of the two events, just the effect takes 10 from the 1000: the result is 990 and not 980, so
    // the event of the kind `blade` does not count here. The plain hit goes through `hurt` of the
    // target and takes the next 10.
    sendHurt(HitKind.effect);
    sendHurt(HitKind.blade);
    expect(left()).toBe('990');
    target!.hurt(HitKind.plain, [10]);
    expect(left()).toBe('980');

    world.player.isDead = true;
    sendHurt(HitKind.effect);
    target!.hurt(HitKind.plain, [10]);
    expect([left(), cry.mock.calls.length]).toEqual(['980', 0]);
    // Even a direct hit leaves the blood at 980 while the hero is dead, but it does make a sound.
    // This also shows that the zero before it was not due to a deaf spy.
    cut(boss, 10);
    expect([left(), cry.mock.calls.length]).toEqual(['980', 1]);
    cry.mockRestore();
  });

  it('stays inside the view when it bounces', () => {
    addSpider(1, { move_type: 2, speed_move: 900, move_dir: { x: 0.6, y: -0.8 } });
    const { startFight, step } = openNest();
    const boss = startFight(1);
    // In 600 steps the spider covers 9000 units, 540 a second across and 720 a second up or down.
    // That is enough to reach all four sides, so the exact ranges below prove that it gets to the
    // limits as well as that it stays inside them.
    const seen = Array.from({ length: 600 }, () => {
      step();
      return boss.node.toWorld();
    });
    const range = (values: number[]) => [Math.min(...values), Math.max(...values)].map(Math.round);
    expect(range(seen.map(({ x }) => x))).toEqual([100, 620]);
    expect(range(seen.map(({ y }) => y))).toEqual([100, 1180]);
  });
});

describe('the family of a boss', () => {
  /** Kills the parent, then its children one after another, and notes the family's count each time. */
  function killFamily({ world, startFight, runSeconds }: ReturnType<typeof openNest>) {
    // Replaces the drop of the weapon, so that just its place is recorded.
    const drop = vi.spyOn(world, 'bossDropDW').mockImplementation(() => {});
    const counts: number[] = [];
    const note = () => counts.push(GValue.BossSpiderEnemyCount);
    const parent = startFight(1);
    const join = GValue.BossSpiderEnemyCount;
    cut(parent, 1000);
    note();
    // The parent bursts after 1.27 s and is removed a second later. After 3 s the registered
    // bosses are therefore the children alone.
    runSeconds(3);
    note();
    const children = spiders();
    // The places are noted before the first child is killed, because the nodes may be gone when
    // the drop is compared with them.
    const at = children.map(({ node }) => node.toWorld());
    for (const child of children) {
      cut(child, 1000);
      runSeconds(3);
      note();
    }
    return { join, counts, children, at, drop };
  }

  it.each([
    ['2 and 3', '7*2#7*3', [2, 3]],
    ['2 twice', '7*2#7*2', [2, 100002]],
  ])(
    'with children from rows %s: both can be hit, and the weapon appears when the last one dies',
    (_rows, die_boss, keys) => {
      addSpider(1, { die_boss });
      for (const id of [2, 3]) addSpider(id);
      const { join, counts, children, at, drop } = killFamily(openNest());
      // The counts are: 1 when the fight begins, still 1 just after the parent's death, 2 once the
      // children are there, then 1 and 0. The dead parent keeps its place until the children take
      // over, so the count does not touch 0 too early.
      expect([join, ...counts]).toEqual([1, 1, 2, 1, 0]);
      // Two children of the same row need different keys, so the second one gets 100002. The
      // collider carries the key as its name, which is how a hit finds its boss.
      expect(children.map(({ key }) => key)).toEqual(keys);
      expect(children.map(({ list_collider: [body] }) => body!.name)).toEqual(keys.map(String));
      expect(drop.mock.calls.map(([place]) => round(place))).toEqual([round(at[1]!)]);
    },
  );

  it('has all its children inside the view, even if they never move, and all of them fight', () => {
    addSpider(1, { die_boss: Array(8).fill('7*2').join('#') });
    addSpider(2);
    const { world, startFight, runSeconds } = openNest();
    const parent = startFight(1);
    // The corner (60, 1200) is outside the range in which a spider may be, 100 to 620 and 100 to
    // 1180, so children that stayed near the parent would fail the check.
    Object.assign(parent.node, world.addEntitySys.enemyNode.toLocal({ x: 60, y: 1200 }));
    cut(parent, 1000);
    runSeconds(3);
    expect(spiders().length).toBe(8);
    for (const { node, isInTarget } of spiders()) {
      const { x, y } = node.toWorld();
      // The margin of 0.1 absorbs rounding errors, and `!isInTarget` shows that the child fights.
      expect(x >= 99.9 && x <= 620.1 && y >= 99.9 && y <= 1180.1 && !isInTarget).toBe(true);
    }
  });

  it('no longer counts thrown-out enemies that were killed or removed, and does not move nodes that are used again', () => {
    // No row for the monster 901 is added, so its entry must not raise the count above 2.
    addSpider(1, { die_enemys: '900*2#901*1' });
    addMonster(900);
    const { world, startFight, runSeconds, step } = openNest();
    const drop = vi.spyOn(world, 'bossDropDW').mockImplementation(() => {});
    cut(startFight(1), 1000);
    for (let i = 0; i < 200 && world.Enemys.length === 0; i++) step();
    expect(GValue.BossSpiderEnemyCount).toBe(2);
    step(3);
    const [killed, removed] = world.Enemys;
    // Three steps after the throw the enemies cannot act yet, so the removal below happens in the
    // middle of it.
    expect(killed!.actionAble).toBe(false);
    removed!.removeSelf();
    expect([GValue.BossSpiderEnemyCount, drop.mock.calls.length]).toEqual([1, 0]);
    const next = world.addEntitySys.addSleepEnemys(900, { x: 300, y: 400 })!;
    // The pool hands out the same node again. If the old throw were still running on it, it would
    // move and scale the new enemy.
    expect(next.node).toBe(removed!.node);
    killed!.die();
    expect([GValue.BossSpiderEnemyCount, drop.mock.calls.length]).toEqual([0, 1]);
    // Gives unfinished throws time to end. The new enemy must stay where it was put, the count
    // must not fall below 0, and the weapon must not drop a second time.
    runSeconds(3);
    expect([next.node.x, next.node.y, next.node.scaleX]).toEqual([300, 400, next.data.scale]);
    expect([GValue.BossSpiderEnemyCount, drop.mock.calls.length]).toEqual([0, 1]);
  });
});

test('no query finds a boss part that is not in `list_DWLaser`; only parts of type `Electr` have `laserAttack`', () => {
  addSpider(1);
  const { world, startFight } = openNest();
  const boss = startFight(1);
  const at = boss.node.toWorld();
  const found = () => [
    world.getRangeEnemys(at, 10).length,
    world.getScreenHpMaxEnemys(3).length,
    world.getFarthestEnemys(at) ? 1 : 0,
  ];
  expect(found()).toEqual([1, 1, 1]);
  expect(boss.list_DWLaser[0]!.laserAttack).toBeUndefined();
  // Takes the part out of the list while the boss itself stays alive and registered, so the three
  // queries depend on this list.
  boss.list_DWLaser.pop();
  expect(found()).toEqual([0, 0, 0]);

  const struck = vi.fn();
  const part = new Node('part').getOrAdd(CEntityDWLaserTarget);
  part.init(3, EnemyType.Electr, 50, struck);
  part.laserAttack?.(7, 45);
  // The callback gets the two arguments of the call, followed by the 3 that was given to `init`.
  expect(struck.mock.calls).toEqual([[7, 45, 3]]);
});

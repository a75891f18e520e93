/*
 * Plays the fight against the siamese boss in simulated time, from its forerunners to its removal.
 * Forerunners come in waves and leave eggs, hatching brings the large head, and this head splits
 * into small ones that later merge again. `openFight` adds the table rows, enters the boss and
 * replaces the boss card by a mock, so a card stays open until the test calls `closeCard`. Most
 * tests must therefore first let the large head appear and then close its card, since the boss
 * can't be hurt before that. The expected times depend on the default row in `openFight`, which a
 * test can override field by field.
 */
import { expect, test, vi } from 'vitest';
import { registeredBosses } from '../../../src/battle/boss/live';
import type { CEntityBossSiamese } from '../../../src/battle/boss/siamese/CEntityBossSiamese';
import { CutKind } from '../../../src/battle/enemy/events';
import { E_CTag, Enum_Audio } from '../../../src/common/CommonEnum';
import { BossType } from '../../../src/common/Types';
import type { ConfigMapBossSiameseData } from '../../../src/config/records/bosses';
import { Collider, Node } from '../../../src/engine';
import { GAudio } from '../../../src/services/GAudio';
import { addMonster, frameTime } from '../../support/battle';
import { addRow, openArena } from './arena';

/**
 * 38 frames are about 1.27 s, counted from the blow that kills a forerunner.
 */
const SPIDER_DEATH_SECONDS = 38 * frameTime;
const NEXT_WAVE_DELAY = 1.3;
/**
 * The head appears after 3.8 s and can be cut 0.87 s later, at 4.67 s. The rest is a margin. This
 * holds for a fight without forerunners; otherwise their death and the wave delay must be added.
 */
const SECONDS_UNTIL_LARGE_HEAD = 4.8;

function openFight(preBoss: string[], more: Partial<ConfigMapBossSiameseData> = {}) {
  const row = { hp: 1000, image: 1, target_pos: { x: 0, y: 120 }, preBoss };
  // With a `bigSpeed` of 0 the large head stays in place, so tests can measure distances from it
  // without allowing for its movement.
  const usual = { followTime: 2, speed_rotate: 120, bigSpeed: 0, speed_move: 100, monster: '10101*3*9', tip: 'One!' };
  const times = {
    forbidMergeTime: 1,
    forbidLineTime: 0.5,
    mergeTime: 3,
    startLength: 300,
    maxLength: 460,
    minLength: 190,
  };
  addRow(BossType.Siamese, row, usual, times, more);
  for (const id of [20, 21]) addRow(BossType.Spider, { id, hp: 100, target_pos: { x: 9 * id, y: 0 } });
  addMonster(10101);

  const arena = openArena(BossType.Siamese);
  const card = vi.spyOn(arena.world.gameUI, 'showBossTips').mockImplementation(() => {});
  const boss = arena.enter<CEntityBossSiamese>();
  // Runs the callback that the boss passed along with its latest card. It throws if no card has
  // been shown yet, so the large head must have appeared first.
  const closeCard = () => card.mock.lastCall![1]!();
  const forerunners = () => registeredBosses().filter((one) => one !== (boss as never));
  const killForerunners = () => {
    // The damage is far above the 100 hp of a forerunner, so one hit is enough. The siamese boss
    // itself is left out by `forerunners`.
    for (const other of forerunners()) other.attack(CutKind.knife, 1e6, E_CTag.Boss_SpiderBody);
  };
  return { ...arena, boss, card, closeCard, forerunners, killForerunners };
}

test('a siamese boss sends forerunners in waves; each leaves an egg when it dies; only the first calls `onReady`', () => {
  const { ready, runSeconds, forerunners, killForerunners, nodesNamed, world } = openFight([
    '7,20*7,21',
    '7,99',
    '7,20',
  ]);
  expect([forerunners().length, ready.mock.calls.length]).toEqual([2, 0]);
  runSeconds(1.2);
  expect(ready).toHaveBeenCalledTimes(1);
  // the first wave has entered, but only the encounter can start its fight
  expect(forerunners().every((one) => (one as unknown as { isInTarget: boolean }).isInTarget)).toBe(true);
  killForerunners();
  // Looks 0.1 s before the next wave is due. Both eggs must lie there by now, one for each
  // forerunner killed.
  runSeconds(SPIDER_DEATH_SECONDS + NEXT_WAVE_DELAY - 0.1);
  expect([nodesNamed('egg').length, forerunners().length]).toEqual([2, 0]);
  // the player can still slow time between the waves
  expect(world.touchAvaliable).toBe(true);
  // a wave is skipped if its only forerunner has no table row
  runSeconds(0.2);
  expect(forerunners().length).toBe(1);
  // Unlike the first wave, this forerunner starts fighting without a call from outside: it has
  // left the waiting state by the time its entrance is over.
  runSeconds(1.2);
  expect((forerunners()[0] as unknown as { isInTarget: boolean }).isInTarget).toBe(false);
  expect(world._bossArr.length).toBeGreaterThan(0);
});

test('the large siamese head appears 3.8 s after hatching begins, and can be cut 0.87 s later if its card is closed', () => {
  const { boss, runSeconds, nodesNamed, card, world, closeCard } = openFight([]);
  runSeconds(0.05);
  expect(world.player.touchAble).toBe(false);
  runSeconds(3.75);
  expect(nodesNamed('merged').length).toBe(0);
  runSeconds(0.1);
  expect([nodesNamed('merged').length, card.mock.calls.length]).toEqual([1, 1]);
  // Neither this cut nor the one made while the card is still open may count. Had even one of them
  // taken its 400 from the 1000 hp, the later cut of 999 would kill the boss; instead it leaves
  // exactly 1.
  boss.attack(CutKind.knife, 400);
  runSeconds(0.9);
  boss.attack(CutKind.knife, 400);
  closeCard();
  boss.attack(CutKind.knife, 999);
  expect([boss.isDead, world.player.touchAble]).toEqual([false, true]);
  boss.attack(CutKind.knife, 1);
  expect(boss.isDead).toBe(true);
});

test('siamese eggs hatch neither while the hero is dead nor after the stage has ended', () => {
  // The change is made before time runs, so it is already in force at the moment when hatching
  // would begin.
  const openFightWith = (change: (battle: ReturnType<typeof openFight>) => void) => {
    const battle = openFight([]);
    change(battle);
    battle.runSeconds(1);
    return battle;
  };
  const waits = openFightWith(({ world }) => Object.assign(world.player, { isDead: true }));
  expect(waits.world.shieldNode.active).toBe(false);
  Object.assign(waits.world.player, { isDead: false });
  waits.runSeconds(4);
  expect(waits.nodesNamed('merged').length).toBe(1);

  const over = openFightWith(({ world }) => Object.assign(world, { m_gameOver: true }));
  // The flag is cleared again to show that hatching was given up for good and not just put off, as
  // it is for a dead hero. 5 s would be enough for the head, which needs 3.8 s.
  over.world.m_gameOver = false;
  over.runSeconds(5);
  expect(over.nodesNamed('merged').length).toBe(0);
});

test('a siamese head without attacks splits after 2 s; it kills a hero 109 units from its middle, but not 111', () => {
  const { boss, runSeconds, nodesNamed, world, closeCard } = openFight([]);
  runSeconds(SECONDS_UNTIL_LARGE_HEAD);
  closeCard();
  const [merged] = nodesNamed('merged');

  const hero = new Node('hero');
  world.addEntitySys.enemyNode.add(hero);
  const diesAt = (distance: number) => {
    // The distance is measured from the head in its own coordinates and then converted through the
    // world to the hero's parent, so it stays right wherever the head is.
    const at = merged!.toWorld({ x: distance, y: 0 });
    Object.assign(hero, hero.parent!.toLocal(at));
    return boss.isPlayerDie(hero);
  };
  expect([diesAt(109), diesAt(111)]).toEqual([true, false]);

  // `followTime` is 2, so the fading must start between 1.9 s and 2.1 s. At 3.1 s the head is
  // inactive and no longer kills, even at 50 units, well inside its former reach.
  runSeconds(1.9);
  expect(merged!.opacity).toBe(255);
  runSeconds(0.2);
  expect(merged!.opacity).toBeLessThan(255);
  runSeconds(1);
  expect([merged!.active, diesAt(50)]).toEqual([false, false]);
});

test('the large siamese head goes on chasing the hero after its first turn', () => {
  const { runSeconds, nodesNamed, closeCard } = openFight([], { followTime: 0.5, bigSpeed: 100 });
  runSeconds(SECONDS_UNTIL_LARGE_HEAD);
  closeCard();
  const [merged] = nodesNamed('merged');
  runSeconds(0.6);
  const afterFirstTurn = merged!.y;
  runSeconds(0.8);
  // At a speed of 100 the head can cover about 80 units in 0.8 s. The limit of 70 leaves a little
  // room for turning, but fails if the head stops after `followTime`.
  expect(afterFirstTurn - merged!.y).toBeGreaterThan(70);
});

test('a laser reaches the middle of the large siamese head, but cannot aim at it from the split to the next merge', () => {
  const { boss, runSeconds, closeCard } = openFight([]);
  runSeconds(SECONDS_UNTIL_LARGE_HEAD);
  closeCard();
  const [target] = boss.list_DWLaser;
  expect([target!.reach, target!.isDead]).toEqual([0, false]);
  runSeconds(2.1);
  expect(target!.isDead).toBe(true);
  // The time of the next merge is not fixed here, so the loop polls for up to 10 s. The check
  // after it tells a merge from a wait that ran out.
  for (let i = 0; i < 100 && target!.isDead; i++) runSeconds(0.1);
  expect(target!.isDead).toBe(false);
});

test.each([
  ['merge early if all lines between them are short', 1e4, true],
  ['do not merge early if a line between them is long', 1, false],
])('the small siamese heads %s', (_name, minLength, merges) => {
  // The huge `mergeTime` keeps the regular merge out of the test, so only the length of the lines
  // can bring the heads together.
  const { runSeconds, nodesNamed, killForerunners, closeCard } = openFight(['7,20*7,21'], {
    minLength,
    maxLength: 2e4,
    startLength: 1e4,
    mergeTime: 1e3,
  });
  runSeconds(1.2);
  killForerunners();
  // Death, wave delay and large head take about 1.27 + 1.3 + 4.8 = 7.4 s, so the card is open by
  // now.
  runSeconds(8);
  closeCard();
  const [merged] = nodesNamed('merged');
  // the first merge comes as soon as merges are allowed
  for (const isThere of [false, true, false])
    for (let i = 0; i < 50 && merged!.active !== isThere; i++) runSeconds(0.1);
  expect(merged!.active).toBe(false);
  runSeconds(3);
  expect(merged!.active).toBe(merges);
});

test('a new attack of the siamese claws ends the one before; their sound stops when the battle is left', () => {
  // the whirl takes 2.7 s; the snap of 2 s begins during it
  const { boss, runSeconds, step, nodesNamed, closeCard } = openFight([], { attack: ['2*0.5*0.5=2*1*160', '1*3*1=2'] });
  runSeconds(SECONDS_UNTIL_LARGE_HEAD);
  closeCard();
  runSeconds(3.5);
  expect(nodesNamed('slash').length).toBe(1);
  // Spying starts only now, after the change from whirl to snap, so a stop that belongs to that
  // change can't satisfy the check.
  const silent = vi.spyOn(GAudio, 'stopSoundByName');
  boss.node.destroy();
  step();
  expect(silent).toHaveBeenCalledWith(Enum_Audio.bossSiameseClaw);
  silent.mockRestore();
});

test('a siamese egg, and a line between two small heads, can be seen for half a second before they kill', () => {
  const { runSeconds, killForerunners, nodesNamed, step, closeCard } = openFight(['7,20*7,21'], {
    startLength: 900,
    maxLength: 900,
    minLength: 0,
    forbidMergeTime: 3,
  });
  // Gives one value for each node of that name: whether it has an enabled collider anywhere below
  // it. A visible node with disabled colliders is harmless.
  const areDeadly = (name: string) =>
    nodesNamed(name).map((node) => node.getAllInSubtree(Collider).some(({ enabled }) => enabled));
  const waitFor = (name: string) => {
    for (let tick = 0; tick < 600 && !nodesNamed(name).some(({ active }) => active); tick++) step();
  };

  runSeconds(1.2);
  killForerunners();
  waitFor('egg');
  runSeconds(0.35);
  expect(areDeadly('egg')).toEqual([false, false]);
  runSeconds(0.2);
  expect(areDeadly('egg')).toEqual([true, true]);

  runSeconds(NEXT_WAVE_DELAY + SECONDS_UNTIL_LARGE_HEAD);
  closeCard();
  waitFor('small_line_1');

  // Looked up anew at each use, because several nodes share this name and only an active one is
  // wanted.
  const line = () => nodesNamed('small_line_1').find(({ active }) => active)!;
  expect(line().opacity).toBeLessThan(128);
  runSeconds(0.45);
  expect(line().getAllInSubtree(Collider)[0]!.enabled).toBe(false);
  runSeconds(0.1);
  expect([line().getAllInSubtree(Collider)[0]!.enabled, line().opacity]).toEqual([true, 255]);
});

test('small siamese heads come out of the large one, spit fans of enemies away from the hero, and merge again', () => {
  const { runSeconds, killForerunners, nodesNamed, world, closeCard } = openFight(['7,20*7,21'], {
    monster: '10101*3*0.5',
  });
  runSeconds(1.2);
  killForerunners();
  runSeconds(SPIDER_DEATH_SECONDS + NEXT_WAVE_DELAY + SECONDS_UNTIL_LARGE_HEAD + 0.1);
  closeCard();
  // Clears the list so that the later count holds only what the small heads spit: two heads with
  // three enemies each make 6.
  world.Enemys.length = 0;
  expect(nodesNamed('smallHead').map(({ active }) => active)).toEqual([false, false]);
  runSeconds(3.1);
  expect(nodesNamed('smallHead').map(({ active }) => active)).toEqual([true, true]);
  const spat = vi.spyOn(world.addEntitySys, 'addBossFireEnemys');
  runSeconds(0.6);
  expect(world.Enemys.length).toBe(6);
  const layer = world.addEntitySys.enemyNode;
  const hero = layer.toLocal(world.player.node.toWorld());
  const angles = spat.mock.calls.slice(0, 3).map(([, way, at]) => {
    // The angle between the way of an enemy and the line from the hero to the point where it
    // starts, so 0 means straight away from the hero. Sine and cosine bring the difference back
    // into one turn: 300 degrees become -60. Both points must be in the coordinates of the enemy
    // layer.
    const turn = Math.atan2(way.y, way.x) - Math.atan2(at!.y - hero.y, at!.x - hero.x);
    return Math.round((Math.atan2(Math.sin(turn), Math.cos(turn)) * 180) / Math.PI);
  });
  expect(angles).toEqual([-60, 0, 60]);
  runSeconds(3);
  expect([nodesNamed('merged')[0]!.active, nodesNamed('smallHead')[0]!.active]).toEqual([true, false]);
});

test('a dead siamese boss is removed only when it has burst', () => {
  const { boss, runSeconds, closeCard } = openFight([]);
  runSeconds(SECONDS_UNTIL_LARGE_HEAD);
  closeCard();
  boss.attack(CutKind.knife, 1e6);
  runSeconds(1);
  expect(registeredBosses().length).toBe(1);
  runSeconds(4);
  expect([registeredBosses().length, boss.node.isValid]).toEqual([0, false]);
});

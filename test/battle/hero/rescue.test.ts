/*
 * Moves the hero and frees captives, then checks where the slots of the column and the captives in
 * them end up.
 */
import { expect, it } from 'vitest';
import { Node } from '../../../src/engine';
import { openStage, round } from './stage';

const column = (hero: ReturnType<typeof openStage>['hero']) =>
  hero.node.parent!.children.filter(({ name }) => name.startsWith('rescue'));

it('the column of captives repeats the movements of the hero, each slot later than the one before', () => {
  const { hero, seconds } = openStage();
  hero.initRescue();
  hero.startGame();
  const places = column(hero);
  // The slots lie 80 apart below the hero at y 640: the first is at 560, the tenth at -160.
  expect(places.map(({ y }) => y)).toEqual(Array.from({ length: 10 }, (_, i) => 640 - 80 * (i + 1)));

  hero.node.x += 30;
  seconds(0.05);
  expect(places[0]!.x).toBe(360);

  seconds(0.02);
  expect(places.map(({ x }) => x)).toEqual([390, ...Array(9).fill(360)]);

  seconds(0.41);
  // The last slot still waits 0.48 s after the move and has followed by 0.53 s; the first one did
  // so between 0.05 s and 0.07 s.
  expect(places[9]!.x).toBe(360);

  seconds(0.05);
  expect(places[9]!.x).toBe(390);
});

it('freed captives move to their slots in the column, and an eleventh shares the last slot', () => {
  const { hero, world, seconds } = openStage();
  hero.initRescue();
  hero.startGame();
  const captives = Array.from({ length: 11 }, () => {
    const captive = Object.assign(new Node('captive'), { x: 100, y: 100 });
    world.addEntitySys.enemyNode.add(captive);
    hero.addRescue(captive);
    return captive;
  });
  // Right after addRescue the captive is still at its old place in the world; the way to the slot
  // takes time.
  expect(round(captives[0]!.toWorld())).toEqual({ x: 100, y: 100 });

  seconds(0.5);
  expect(captives.map(({ parent }) => parent?.name)).toEqual([...column(hero).map(({ name }) => name), 'rescue9']);
  expect(captives.every(({ x, y }) => x === 0 && y === 0)).toBe(true);
});

/*
 * Runs a whole snake encounter up to the boss card and back to the map. Setting the held callback
 * of `showBossTips` to null makes the HUD keep the card open; once the card is shown, the stored
 * function closes it. One test compares the place of the snake before, on and after the card, the
 * other kills it at an awkward moment and expects the encounter to end anyway.
 */
import { expect, it } from 'vitest';
import { registeredBosses } from '../../../../src/battle/boss/live';
import type { CEntitySnake } from '../../../../src/battle/boss/snake/CEntitySnake';
import { GValue } from '../../../../src/common/GValue';
import { stepUntil } from '../../../support/engine';
import { openSnakeStage } from './pit';

it('a snake keeps its position and size when it moves onto the boss card and back, in a scaled-down battle', () => {
  const { world, hud, step, runSeconds } = openSnakeStage({}, { x: 390, y: 844 });
  expect(GValue.MapScale).toBeLessThan(0.9);
  world.mapStop = false;
  world.mapMgr.setMapStop(true);
  runSeconds(3);
  hud.heldCallbacks.set('showBossTips', null);
  world.encounter.begin({ oId: 2 } as never);
  // Two points are needed: the first shows a shift, and both together show a change of scale or
  // rotation.
  const corners = () => {
    const [boss] = registeredBosses() as unknown as CEntitySnake[];
    return boss
      ? [
          { x: 0, y: 0 },
          { x: 100, y: 100 },
        ].map((point) => boss.node.toWorld(point))
      : [];
  };
  let before = corners();
  for (let i = 0; i < 900 && !hud.heldCallbacks.get('showBossTips'); i++) {
    // Taken before each step, so when the loop ends it holds the last position on the map before
    // the card came.
    before = corners();
    step();
  }
  const round = (points: { x: number; y: number }[]) => points.map(({ x, y }) => [Math.round(x), Math.round(y)]);
  const [boss] = registeredBosses();
  expect([boss!.node.parent, round(corners())]).toEqual([world.gameUI.bossTipNode, round(before)]);
  hud.heldCallbacks.get('showBossTips')!();
  expect([boss!.node.parent, round(corners())]).toEqual([world.addEntitySys.enemyNode, round(before)]);
});

it.each([
  ['during its entry', false],
  ['on the boss card', true],
])('a snake that is killed %s dies on the map and is removed, and the encounter ends', (_when, isShown) => {
  const { world, hud, step, runSeconds } = openSnakeStage();
  world.mapStop = false;
  hud.bossTipNode.active = false;
  hud.heldCallbacks.set('showBossTips', null);
  world.encounter.begin({ oId: 2 } as never);
  for (let i = 0; i < 900 && !(isShown ? hud.heldCallbacks.get('showBossTips') : registeredBosses().length); i++)
    step();
  const [snake] = registeredBosses() as unknown as CEntitySnake[];
  // A single hit may take only one segment, however large it is, so the damage is repeated until
  // the head dies too.
  stepUntil(
    () => snake!.isDead,
    () => snake!.buffHurt(1e9),
  );
  if (isShown) hud.heldCallbacks.get('showBossTips')!();
  runSeconds(8);
  expect([registeredBosses(), world.encounter.isRunning, world.player.touchAble]).toEqual([[], false, true]);
});

import { expect, test } from 'vitest';
import { GValue } from '../../../src/common/GValue';
import { openWorld } from '../../support/battle';
import { loadRealTables, readRealTable } from '../../support/tables';

/** Longest time that a stage may take, in seconds. */
const LONGEST = 180;

test.each([
  [1, 'PanelOver'],
  [2, 'PanelNew'],
  [3, 'PanelOver'],
])('stage %i can be played to its end, which opens %s once', (stage, end) => {
  loadRealTables();
  const { engine, world, step, popups, start } = openWorld({ read: readRealTable });
  start(stage);
  Object.assign(world.player, { invincible: true, invincibleTime: LONGEST, curAttack: 100 });
  engine.touch('start', 1, 360, 640);
  for (let tick = 0; tick < LONGEST * 60 && popups.length === 0; tick++) {
    // the hero moves all over the view: if it only moved in a circle, an enemy could follow it forever
    engine.touch('move', 1, 360 + 200 * Math.cos(tick / 40), 640 + 300 * Math.sin(tick / 55));
    step();
  }
  expect(popups.map(([name]) => name)).toEqual([end]);
  expect([world.m_gameOver, world.Enemys.length, GValue.PauseSlowRatio]).toEqual([true, 0, 1]);
  step(600);
  expect(popups.length).toBe(1);
});

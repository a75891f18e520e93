import { expect, test } from 'vitest';
import { GValue } from '../../../src/common/GValue';
import { openWorld } from '../../support/battle';
import { fillTables, readData } from '../../support/tables';

/** Seconds that a stage may last at most. */
const LONGEST = 180;

test.each([
  [1, 'PanelOver'],
  [2, 'PanelNew'],
  [3, 'PanelOver'],
])('stage %i runs from its start to its one end', (stage, end) => {
  fillTables();
  const { engine, world, step, popups, start } = openWorld({ read: readData });
  start(stage);
  Object.assign(world.player, { invincible: true, invincibleTime: LONGEST, curAttack: 100 });
  engine.touch('start', 1, 360, 640);
  for (let tick = 0; tick < LONGEST * 60 && popups.length === 0; tick++) {
    // all over the field: an enemy could follow a mere circle for ever
    engine.touch('move', 1, 360 + 200 * Math.cos(tick / 40), 640 + 300 * Math.sin(tick / 55));
    step();
  }
  expect(popups.map(([name]) => name)).toEqual([end]);
  expect([world.m_gameOver, world.Enemys.length, GValue.PauseSlowRatio]).toEqual([true, 0, 1]);
  step(600);
  expect(popups.length).toBe(1);
});

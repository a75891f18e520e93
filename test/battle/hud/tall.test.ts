/*
 * Opens a battle on a screen of 390 by 844 and checks the scale of the HUD and the heights of four
 * rows, rounded because the scaling yields long fractions.
 */
import { expect, test } from 'vitest';
import { registerHud } from '../../../src/battle/hud/register';
import { addLevel, openWorld } from '../../support/battle';

test('on a tall phone, the HUD is scaled down, and its rows are still near the upper edge of the screen', () => {
  registerHud();
  const battle = openWorld({ css: { x: 390, y: 844 } });
  const hud = battle.world.gameUI;
  addLevel({});
  battle.start();
  // `toFixed` returns text, so `Number` makes it comparable again.
  const round = (value: number, digits: number) => Number(value.toFixed(digits));
  expect(round(hud.node.scaleX, 4)).toBe(0.8215);
  const rows = [hud.curLevNum.parent!, hud.progNode, hud.goldNode, hud.propNode];
  expect(rows.map((row) => round(row.y, 1))).toEqual([709.1, 639.1, 589.1, 589.1]);
});

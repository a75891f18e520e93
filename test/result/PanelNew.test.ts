/*
 * Checks the popup that presents a new second weapon between the end of a stage and its result.
 * winStageThatUnlocks ties a weapon to the level and ends the stage through bossDropDW. If the
 * weapon is new, PanelNew opens and leads on to PanelOver when it is closed; if it is owned
 * already, PanelOver comes at once.
 */
import { expect, test } from 'vitest';
import { GValue } from '../../src/common/GValue';
import { DWType } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import { Sprite } from '../../src/engine';
import type { PanelNew } from '../../src/result/PanelNew';
import type { PanelOver } from '../../src/result/PanelOver';
import { TData } from '../../src/save/TData';
import { makeUniformAtlas } from '../support/pictures';
import { openStage, press, waitForPopup } from './stage';

/**
 * The unlock table is replaced by one with a single entry, so the given level alone brings a
 * weapon. `owned` fills list_sub, which decides whether that weapon is new.
 */
function winStageThatUnlocks(level: number, weapon: DWType, owned: number[] = []) {
  const battle = openStage({ level: { level }, record: { list_sub: owned } });
  GConfig.UnlockSub = { dic_level_fun: { [level]: weapon }, dic_funsLv: {} } as never;
  GValue.Atlas_Game = makeUniformAtlas(76, 38);
  battle.world.bossDropDW({ x: 100, y: 900 });
  return battle;
}

test('a newly unlocked second weapon is shown before the result, and is then owned and equipped', () => {
  const battle = winStageThatUnlocks(2, DWType.Knife);
  const panel = waitForPopup<PanelNew>(battle, 'PanelNew');
  const blades = panel.weaponNode.children.map((node) => node.get(Sprite)!.frame!.name);
  expect([panel.playerSpr.frame?.name, blades]).toEqual(['h1', Array(6).fill('dw1')]);

  const { rotation } = panel.weaponNode;
  battle.runSeconds(1);
  // The weapon turns by 320 degrees a second. The precision of -1 allows a difference of less than
  // 5 degrees.
  expect(panel.weaponNode.rotation - rotation).toBeCloseTo(-320, -1);

  // The second tap must not add the weapon twice or open a second result: list_sub is [1], and one
  // popup is open afterwards.
  for (let taps = 0; taps < 2; taps++) press(battle, panel.btn_close, 0);
  const over = waitForPopup<PanelOver>(battle, 'PanelOver');
  expect([over.outcome.won, TData.getListSub(), TData.getCurSubFun()]).toEqual([true, [1], 1]);
  expect([GValue.FirstGetSub, GValue.PanelCount]).toEqual([true, 1]);
});

test('the newly unlocked Laser is shown as six beams around a centre piece', () => {
  const panel = waitForPopup<PanelNew>(winStageThatUnlocks(10, DWType.Laser), 'PanelNew');
  const pieces = panel.weaponNode.children.map(({ name, rotation, anchorX }) => [name, rotation, anchorX]);
  // The centre piece turns about its middle, while the beams are anchored at their right end
  // (anchorX 1) and so spread from the centre in steps of 60 degrees.
  expect(pieces).toEqual([['dw2_0', 0, 0.5], ...[0, 60, 120, 180, 240, 300].map((rotation) => ['dw2', rotation, 1])]);
});

test('a stage whose second weapon is already owned leads straight to the result', () => {
  const battle = winStageThatUnlocks(10, DWType.Laser, [2]);
  expect(waitForPopup<PanelOver>(battle, 'PanelOver').outcome.won).toBe(true);
});

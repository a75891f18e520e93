/*
 * Opens the result popup in a simulated battle and checks when its parts appear and how much gold
 * ends up in GValue. Most tests go through openResult, which starts a stage, sets the gold in the
 * HUD, and steps the battle until PanelOver is open. From there framesOfFirstSight counts
 * animation frames, or the battle runs for some seconds and the end state is compared. GValue,
 * GConfig and ADShareMgr are shared by the tests, so openStage resets the result values before a
 * battle, and the spies are removed after each test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Enum_ADShare, Enum_Gb } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { Sprite } from '../../src/engine';
import { ADShareMgr } from '../../src/platform/ADShareMgr';
import type { PanelOver } from '../../src/result/PanelOver';
import { GFunc } from '../../src/services/GFunc';
import type { Battle } from '../support/battle';
import { openStage, press, stepFrames, waitForPopup } from './stage';

afterEach(() => vi.restoreAllMocks());

/**
 * The gold goes into the HUD before addPanelOver. The spy answers 1 for the result screen and 0
 * for other points, so the outcome does not depend on the real share or video settings.
 */
function openResult(win: boolean, setup: Parameters<typeof openStage>[0] = {}, gold = 40): [Battle, PanelOver] {
  const battle = openStage(setup);
  battle.world.gameUI.goldCount = gold;
  vi.spyOn(ADShareMgr, 'getActualAdShare').mockImplementation((point) => (point === Enum_ADShare.AS_Over ? 1 : 0));
  battle.world.addPanelOver(win);
  const panel = waitForPopup<PanelOver>(battle, 'PanelOver');
  return [battle, panel];
}

/** Returns the animation frame in which each thing is first seen. */
function framesOfFirstSight(
  battle: Battle,
  things: Record<string, () => boolean>,
  frames = 220,
): Record<string, number> {
  // Frame 0 is looked at before any step, so a 0 means that the thing was there from the start. A
  // thing that is never seen gets no key, which lets toEqual also prove that it stayed away.
  const seen: Record<string, number> = {};
  for (let i = 0; i <= frames; i++) {
    for (const [name, there] of Object.entries(things)) if (seen[name] === undefined && there()) seen[name] = i;
    stepFrames(battle, 1);
  }
  return seen;
}
/**
 * Allows two frames of delay but no early appearance: about(18) accepts 18, 19 and 20.
 */
const about = (frames: number) => expect.toSatisfy((n: number) => n >= frames && n <= frames + 2, `about ${frames}`);

test('after a loss the title, the reward box, the gold and the buttons appear one after the other', () => {
  const [battle, panel] = openResult(false);
  const seen = framesOfFirstSight(battle, {
    title: () => panel.faildNode.opacity === 255,
    box: () => panel.rewardNode.active,
    credit: () => panel.totalGold === 40,
    gold: () => panel.goldGroup.active,
    triple: () => panel.btnGet3Node.opacity > 0,
    plain: () => panel.btnGetNode.opacity > 0,
  });
  expect(seen).toEqual({
    title: about(5),
    box: about(18),
    credit: about(18),
    gold: about(22),
    triple: about(50),
    plain: about(90),
  });
});

test.each([
  ['is missing without gold', 0, { plain: about(50) }, 'b_get0'],
  ['is there if gold arrives only after the death', 40, { triple: about(50), plain: about(90) }, 'b_get'],
])('after a loss the button for three times the gold %s', (_what, lateGold, seen, plainImage) => {
  // The popup opens with no gold, and the amount changes only afterwards. With 40 the panel must
  // still offer the triple button; with 0 that button has no entry in the result, and the plain
  // one appears at its time, frame 50 instead of 90.
  const [battle, panel] = openResult(false, {}, 0);
  battle.world.gameUI.goldCount = lateGold;
  const { btnGet3Node: triple, btnGetNode: plain } = panel;
  const buttons = { triple: () => triple.active && triple.opacity > 0, plain: () => plain.opacity > 0 };
  expect(framesOfFirstSight(battle, buttons)).toEqual(seen);
  expect([plain.get(Sprite)!.frame!.name, panel.shieldNode.active]).toEqual([plainImage, false]);
});

test('after a win the strip of stages, the reward box, the gold and the buttons appear one after the other', () => {
  const [battle, panel] = openResult(true, { level: { level: 5 } });
  // Frames are counted from the moment the strip of stages is active, since the time before that
  // is not part of the expected numbers.
  for (let i = 0; i < 1200 && !panel.passNode.active; i++) battle.step();
  const slot = panel.lvList[2]!;
  // The start position has to be read before the first step, because the slide is recognised by
  // any change of x.
  const from = slot.x;
  const seen = framesOfFirstSight(battle, {
    slide: () => slot.x !== from,
    box: () => panel.rewardNode.active,
    gold: () => panel.goldGroup.active,
    triple: () => panel.btnGet3Node.opacity > 0,
    plain: () => panel.btnGetNode.opacity > 0,
  });
  expect(seen).toEqual({ slide: about(21), box: about(38), gold: about(40), triple: about(101), plain: about(158) });
  expect([slot.x, slot.scaleX, panel.lvList[3]!.opacity]).toEqual([-1.5, 1.5, 255]);
});

test('a newly reached stage shows on the stage map if the map is unlocked', () => {
  // The spy keeps the callback that the panel passes in, so the test decides when the map closes.
  let close = () => {};
  vi.spyOn(GFunc, 'popup_mainmap').mockImplementation((_pass, closed) => {
    close = closed!;
  });
  // The limit equals the stage that is played, which shows that stage 20 itself already counts as
  // unlocked.
  GConfig.addGbData(Enum_Gb.UnlockMainmap, '20');
  const [battle, panel] = openResult(true, { level: { level: 20 } });
  battle.runSeconds(8);
  // After eight seconds the gold is still 0: the panel waits for the map to close before it goes
  // on to the reward.
  expect([vi.mocked(GFunc.popup_mainmap).mock.calls.length, panel.totalGold]).toEqual([1, 0]);

  close();
  stepFrames(battle, 3);
  expect([panel.totalGold, panel.passNode.active, panel.rewardNode.active]).toEqual([40, false, true]);
});

test('after a win spare knives turn into coins, and their bonus is added to the gold', () => {
  const battle = openStage({ level: { knifeGold: 3 } });
  const { world } = battle;
  world.addEntitySys.AddKnife(3).forEach((knife) => {
    world.addKnife(knife);
    world.player.followPlayerOut.knivesCmp.addKnife(knife.node);
  });

  // The 40 gold and the bonus of 9 make 49. With knifeGold at 3, the bonus is the worth of three
  // knives, and six stay with the player.
  world.gameUI.goldCount = 40;
  world.addPanelOver(true);
  const panel = waitForPopup<PanelOver>(battle, 'PanelOver');
  battle.runSeconds(16);
  expect([world.player.getKnivesCount(), panel.outcome.bonus, panel.totalGold]).toEqual([6, 9, 49]);
  expect((panel as unknown as { curGoldCount: number }).curGoldCount).toBe(49);
});

test('the "ten times" icon moves from the HUD into its button on the result screen', () => {
  const battle = openStage();
  const { gameUI } = battle.world;
  // The icon must be in the HUD before the result opens, so this test calls addPanelOver itself
  // instead of using openResult.
  gameUI.playTenTimesAct({ x: 100, y: 900 });
  battle.runSeconds(2);
  const icon = gameUI.tenTimesIcon!;

  gameUI.goldCount = 40;
  battle.world.addPanelOver(true);
  const panel = waitForPopup<PanelOver>(battle, 'PanelOver');
  expect(panel.btnGet3Node.active).toBe(false);
  // the number of the stage is saved, so that the stage offers ten times the gold only once
  expect(JSON.parse(battle.engine.storage.get('LastData')!).tenTimes).toBe(battle.world.curLevel);

  battle.runSeconds(16);
  // It must be the same node under a new parent, not a second icon that looks alike.
  expect(icon.parent).toBe(panel.times10Icon);
  expect([panel.btnGet10Node.opacity, panel.btnGetNode.opacity, panel.shieldNode.active]).toEqual([255, 255, false]);

  press(battle, panel.btnGet10Node);
  battle.step(4);
  // Ten times the 40 gold gives 400.
  expect([GValue.GameOverGold, GValue.GameOverTenTimes]).toEqual([400, true]);
});

test.each([
  ['pays at once after a win in stage 1', true, 1, false],
  ['shows a video after a loss in stage 1', false, 1, true],
  ['shows a video after a win in stage 2', true, 2, true],
])('a press on the button for three times the gold %s', (_what, win, level, showsVideo) => {
  const [battle, panel] = openResult(win, { level: { level } });
  // The fake video never calls back. GameOverGold therefore keeps the -1 from openStage if a video
  // is asked for, while the payment without a video gives 3 * 40 = 120.
  const video = vi.spyOn(ADShareMgr, 'adShare').mockImplementation(() => {});
  battle.runSeconds(16);

  press(battle, panel.btnGet3Node);
  battle.step(4);
  expect([video.mock.calls.length, GValue.GameOverGold]).toEqual(showsVideo ? [1, -1] : [0, 120]);
});

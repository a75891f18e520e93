/*
 * Checks what the end of a stage pays, unlocks and saves, and how the result screen leads home.
 * Most tests end a stage with addPanelOver, or with bossDropDW if a weapon is due, and then read
 * TData, the flags in GValue and the outcome held by PanelOver; a few call settleStage directly,
 * without a screen. The ads of the app are replaced where the moment of a video's end matters.
 * Throughout, gold must be paid exactly once, however presses, videos and late coins overlap.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { settleStage } from '../../src/battle/world/outcome';
import { E_FriendBuff, Enum_AdShareType, Enum_Gb } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { DWType } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import { ADShareMgr } from '../../src/platform/ADShareMgr';
import type { PanelNew } from '../../src/result/PanelNew';
import type { PanelOver } from '../../src/result/PanelOver';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { openStage, press, waitForPopup } from './stage';

afterEach(() => vi.restoreAllMocks());
const { Reward } = E_FriendBuff;

/** Ends a stage and waits until the buttons of the result screen work. */
function openResult(win: boolean, setup: Parameters<typeof openStage>[0] = {}, gold = 37) {
  const battle = openStage(setup);
  battle.world.gameUI.goldCount = gold;
  battle.world.addPanelOver(win);
  const panel = waitForPopup<PanelOver>(battle, 'PanelOver');
  // The buttons fade in, and full opacity marks the end of that. The limit of 1200 steps keeps a
  // screen that never gets there from hanging the test.
  for (let i = 0; i < 1200 && panel.btnGetNode.opacity < 255; i++) battle.step();
  return { battle, panel };
}

/** Stand-in for the app's ads: the test itself ends each video with `answer`. */
function stubShellAds() {
  let answer = (_earned: boolean) => {};
  const ads = {
    isRewardedAdReady: () => true,
    showRewardedAd: vi.fn((done: typeof answer) => {
      answer = done;
    }),
    showInterstitial: vi.fn(),
    showBanner() {},
    hideBanner() {},
  };
  vi.stubGlobal('adManager', ads);
  // The function is wrapped because `answer` changes with each video. Returning the variable
  // itself would hand out the empty function from the start.
  return { ads, answer: (earned: boolean) => answer(earned) };
}
afterEach(() => vi.unstubAllGlobals());

test('a lost stage pays its gold with the bonus of the ally, and three times that after a video', () => {
  const { battle, panel } = openResult(false, { ally: true });
  expect(GFunc.getFriendBuffFactor(Reward)).toBe(0.2);
  // The ally adds a fifth: 37 × 1.2 = 44.4, paid as 44. The video raises the total to 3 × 44 =
  // 132; it does not add 132 to the 44.
  expect(TData.getGold()).toBe(44);
  press(battle, panel.btnGet3Node);
  expect([TData.getGold(), GValue.GameOverGold, GValue.GameOverTimes, GValue.PanelCount]).toEqual([132, 132, true, 0]);
});

// `early` lists what the app reports while the result screen is open, `late` what it reports on
// the home screen. `coins` holds the expected calls of the gold effect there.
test.each([
  ['after a video was closed early, which pays nothing', [false], [], 44, []],
  ['before a video ends, which then pays the rest on the home screen, only once', [], [true, true], 132, [[88]]],
])('the plain button of the result screen leads home %s', (_when, early, late, gold, coins) => {
  const { answer, ads } = stubShellAds();
  const { battle, panel } = openResult(false, { ally: true });
  panel.onBtnGet3Clicked();
  battle.runSeconds(0.5);
  // While the video is young, neither button may act: no second video is requested, and
  // GameOverGold is still -1 because nobody has left the screen.
  panel.onBtnGet3Clicked();
  panel.onBtnGetClicked();
  battle.runSeconds(1);
  expect([ads.showRewardedAd.mock.calls.length, GValue.GameOverGold]).toEqual([1, -1]);

  for (const earned of early) answer(earned);
  battle.runSeconds(1);
  // In the second case the video has not been reported 2.5 seconds after it was requested, and yet
  // the plain button now leads home.
  press(battle, panel.btnGetNode);
  battle.step(4);
  const home = GValue.EntityWorld;
  expect([home === battle.world, TData.getGold()]).toEqual([false, 44]);

  // Records the coins that the home screen shows. The late video pays the rest, 132 - 44 = 88, and
  // its second report pays nothing.
  const playGoldEffect = vi.fn();
  Object.assign(GValue.HomeUI!, { playGoldEffect });
  for (const earned of late) {
    answer(earned);
    battle.step(4);
  }
  expect([TData.getGold(), GValue.GameOverGold, GValue.GameOverTimes]).toEqual([gold, 44, false]);
  expect([GValue.EntityWorld, playGoldEffect.mock.calls]).toEqual([home, coins]);
});

test.each(['btnGetNode', 'btnGet3Node'] as const)(
  'a press on %s pays once for a watched video whose end was not reported',
  (name) => {
    const { answer, ads } = stubShellAds();
    const { battle, panel } = openResult(false, { ally: true });
    press(battle, panel.btnGet3Node);
    battle.runSeconds(2);
    // Lets the app report the watched video while it handles the press. The reward and the press
    // then meet: the total must be 132 with either button, and btnGet3Node must not start a second
    // video.
    Object.assign(ads, { hearPress: () => answer(true) });
    // the home screen has not loaded yet
    vi.spyOn(battle.engine.scenes, 'load').mockImplementation(() => {});
    press(battle, panel[name]);
    battle.step(4);
    expect([ads.showRewardedAd.mock.calls.length, TData.getGold()]).toEqual([1, 132]);
  },
);

// All cases have the same knives. The side ring raises the 30 gold of the edge ring by half to 45,
// and the ally's fifth raises it to 36.
test.each([
  ['the edge ring', { edgeKnife: 1 }, false, 30],
  ['the edge ring and the side ring', { edgeKnife: 1, sideKnife: 1 }, false, 45],
  ['the edge ring and an ally', { edgeKnife: 1 }, true, 36],
])('spare knives pay a bonus in gold, with %s', (_name, record, ally, bonus) => {
  const battle = openStage({ level: { knifeGold: 3 }, record, ally });
  const { world } = battle;
  // Fixes the number of knives, so that the bonus doesn't depend on what the hero really carries.
  vi.spyOn(world.player, 'getKnivesCount').mockReturnValue(9);
  world.landKnifes.push(...world.addEntitySys.AddKnife(2));
  world.addPanelOver(true);
  const { outcome } = waitForPopup<PanelOver>(battle, 'PanelOver');
  world.landKnifes.length = 0;
  expect(outcome.bonus).toBe(bonus);
});

test('a stage won for the first time unlocks the next one; won again, it only pays gold', () => {
  openResult(true, { level: { level: 20 } });
  const { stage, passStage } = TData.LastData;
  expect([stage, passStage, GValue.popupPassStage, GValue.ChangeStage]).toEqual([21, 20, true, true]);
  // The record already has stage 20 as passed, so the flags for a new stage stay off and the 37
  // gold is all that this win brings.
  openResult(true, { level: { level: 20 }, record: { stage: 21, passStage: 20 } });
  expect([TData.getStage(), GValue.popupPassStage, GValue.ChangeStage, TData.getGold()]).toEqual([
    21,
    false,
    false,
    37,
  ]);
});

test('winning the last stage keeps the player at that stage', () => {
  openResult(true, { level: { level: 449 } });
  expect([TData.getStage(), GValue.GameFinalStage, GValue.ChangeStage]).toEqual([449, true, false]);
});

test('winning an old stage again does not report the last stage as won, even if only that one is left', () => {
  // With passStage 448 only stage 449 is left to win. The win of stage 20 must not be taken for
  // that one.
  openResult(true, { level: { level: 20 }, record: { stage: 449, passStage: 448 } });
  expect(GValue.GameFinalStage).toBe(false);
});

test('a lost gold stage counts as won', () => {
  const battle = openStage({ level: { gold: 1, knifeGold: 3 } });
  // One earlier loss, which the result has to clear: a gold stage counts as won even when the hero
  // dies.
  GValue.Level_FailCount = 1;
  const { player } = battle.world;
  for (const { node } of battle.world.addEntitySys.AddKnife(1)) player.followPlayerOut.knivesCmp.addKnife(node);

  player.die();
  battle.runSeconds(1);
  // Hides the hero as after a death. The result of a won stage has to bring back the hero, its
  // display and the ring of knives, which is checked by a scale above zero.
  player.node.active = false;
  battle.world.addPanelOver(false);

  const panel = waitForPopup<PanelOver>(battle, 'PanelOver');
  battle.runSeconds(4);
  expect([player.node.isActive, player.uiNode.isActive, player.followPlayerOut.node.scaleX > 0]).toEqual([
    true,
    true,
    true,
  ]);
  expect([panel.outcome.won, panel.outcome.goldFail, GValue.Level_FailCount, TData.getStage()]).toEqual([
    true,
    true,
    0,
    3,
  ]);
});

test('gold and the next stage are saved before the result screen closes, and late gold is saved as it arrives', () => {
  const battle = openStage();
  // Reads the record from storage and not from TData, so it shows what would survive if the game
  // were closed now.
  const stored = () => JSON.parse(battle.engine.storage.get('LastData')!);
  battle.world.gameUI.goldCount = 37;
  battle.world.addPanelOver(true);
  waitForPopup(battle, 'PanelOver');
  const save = vi.spyOn(TData, 'saveLastData');
  // Hiding the app triggers a save while the result screen is still open. Gold and stage must
  // already be in it.
  battle.engine.app.setHidden(true);
  expect(save).toHaveBeenCalled();
  expect([stored().gold, stored().stage]).toEqual([37, 3]);

  battle.engine.app.setHidden(false);
  battle.runSeconds(12);
  // The result screen has had time to finish. Its gold was entered before, so it must not be added
  // a second time.
  expect(TData.getGold()).toBe(37);

  // a boss that is still burning pays later; the record is saved only when that gold arrives
  const write = vi.spyOn(battle.engine.storage, 'set');
  battle.world.gameUI.playGoldFlyEffect(2, 5, { x: 300, y: 900 });
  battle.runSeconds(0.5);
  // The five late gold make 37 + 5 = 42, with a single write to storage.
  expect([stored().gold, write.mock.calls.length]).toEqual([42, 1]);
});

test.each([
  ['granted while a stage runs counts for the next stage', 0, DWType.Knife, DWType.Knife],
  ['that was used in a stage ends with the stage', DWType.Knife, DWType.Knife, 0],
])('the trial of a second weapon %s', (_what, lent, atEnd, after) => {
  // A trial set before openStage belongs to this stage and is used up by its end. One that is set
  // only after the start was not lent to this stage, so settleStage must leave it for the next.
  GValue.ArmsSub_TryFinish = lent;
  openStage();
  GValue.ArmsSub_TryFinish = atEnd;
  settleStage(true, 0);
  expect(GValue.ArmsSub_TryFinish).toBe(after);
});

test.each([
  [0, 60],
  [DWType.Fire, 60],
  [0, 30],
])(
  'a game closed at any moment after a win has saved all of the result or nothing: weapon %i, %i frames a second',
  (weapon, fps) => {
    const battle = openStage({
      level: { level: 30, knifeGold: 3 },
      record: { stage: 30, gold: 100, list_sub: [DWType.Knife] },
    });
    GConfig.UnlockSub = { dic_level_fun: { 30: weapon }, dic_funsLv: {} } as never;
    // Stores the state before the win, which is the "nothing" that a game closed too early may
    // fall back to.
    TData.saveLastData();
    const { engine, world } = battle;
    // coins and a knife are still in the air, and a dying boss pays shortly after the new weapon was requested
    world.gameUI.playGoldFlyEffect(3, weapon ? 30 : 37, { x: 300, y: 900 });
    // With a weapon the gold comes in two parts, 30 and 7, so that both ways add up to 37. The
    // second part starts only after the weapon popup was requested.
    if (weapon) world.after(0.1, () => world.gameUI.playGoldFlyEffect(2, 7, { x: 300, y: 900 }));
    for (const knife of world.addEntitySys.addDropKnife(1, { x: 300, y: 600 }, { x: 1, y: 0 })) world.addKnife(knife);
    if (weapon) world.bossDropDW({ x: 100, y: 900 });
    else world.addPanelOver(true);

    const found = new Set<string>();
    // Reads the stored record before each tick for 14 seconds, as if the game were closed at that
    // moment. The set keeps each different state once.
    for (let tick = 0; tick < 14 * fps; tick++) {
      const { stage, gold, list_sub } = JSON.parse(engine.storage.get('LastData')!);
      found.add(`stage ${stage}, ${gold} gold, weapons ${list_sub}`);
      // Closes the weapon popup after three seconds, since the result follows only then.
      if (tick === 3 * fps && weapon) waitForPopup<PanelNew>(battle, 'PanelNew').onBtnCloseClicked();
      battle.step(1, 1 / fps);
    }

    const weapons = weapon ? [DWType.Knife, weapon] : [DWType.Knife];
    // 100 gold from before, 37 from the coins and 3 for the one spare knife make 140.
    expect([...found].slice(-1)).toEqual([`stage 31, 140 gold, weapons ${weapons}`]);
    // Just the states before and after the win are allowed. A save with the new stage but without
    // the gold, for example, would be a third.
    expect(found.size).toBeLessThanOrEqual(2);
    expect(waitForPopup<PanelOver>(battle, 'PanelOver').outcome.bonus).toBe(3);
    expect(world.landKnifes).toEqual([]);
  },
);

test('a stage that ends twice has only one result', () => {
  const battle = openStage();
  battle.world.gameUI.goldCount = 37;
  battle.world.addPanelOver(true);
  const panel = waitForPopup<PanelOver>(battle, 'PanelOver');
  battle.world.addPanelOver(false);
  // Calls the open panel directly as well. The first result stands: the stage remains won, the
  // gold is paid once, and no loss is counted.
  panel.create(false, 37, 0);
  battle.runSeconds(12);
  expect([panel.outcome.won, TData.getGold(), TData.getStage(), GValue.Level_FailCount]).toEqual([true, 37, 3, 0]);
});

test('stage 1 triples the gold for free, and offers no other button', () => {
  const { ads } = stubShellAds();
  const battle = openStage({ level: { level: 1 } });
  battle.world.gameUI.goldCount = 10;
  battle.world.addPanelOver(true);
  const panel = waitForPopup<PanelOver>(battle, 'PanelOver');
  battle.runSeconds(12);

  const { btnGetNode: plainButton, btnGet3Node: tripleButton, type3Spr: videoIcon } = panel;
  expect([plainButton.active, tripleButton.y, videoIcon.active]).toEqual([false, -210, false]);

  panel.onBtnGet3Clicked();
  battle.step(3);
  // 3 × 10 = 30 gold, without any video being requested.
  expect([TData.getGold(), ads.showRewardedAd.mock.calls.length]).toEqual([30, 0]);
});

test.each([
  { parameters: ['30', '2', '3'], offered: true },
  { parameters: ['31', '2', '3'], offered: false },
  { parameters: ['30', '3', '3'], offered: false },
  { parameters: ['30', '2', '1'], offered: false },
  { parameters: ['', '2', '3'], offered: false },
  { parameters: ['30', '', '3'], offered: false },
  { parameters: ['30', '2', ''], offered: false },
])(
  'after the second loss of stage 30 and one trial today, the parameters $parameters allow another trial: $offered',
  (row) => {
    const record = { stage: 30, todayArmsSubTryCount: 1, list_sub: [DWType.Knife] };
    openStage({ level: { subTryLv: 50 }, record });
    TData.setPropertyLv_Sub(DWType.Knife, 5);
    // The parameters fill consecutive keys from SubTryStage on. The cases show their order: the
    // lowest stage, the lowest number of losses, and the trials allowed in a day.
    for (const [i, value] of row.parameters.entries()) GConfig.addGbData(Enum_Gb.SubTryStage + i, value);
    vi.spyOn(ADShareMgr, 'getActualAdShare').mockReturnValue(Enum_AdShareType.Ad);
    // One loss is counted already and settleStage(false, 0) adds the second. So "2" is reached and
    // "3" is not; likewise the one trial of today is within a limit of 3 but uses up a limit of 1.
    Object.assign(GValue, { Level_FailCount: 1, ArmsSub_TryWill: 0 });
    settleStage(false, 0);
    expect(GValue.ArmsSub_TryWill).toBe(row.offered ? DWType.Knife : 0);
  },
);

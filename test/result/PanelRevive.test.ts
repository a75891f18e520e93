/*
 * Checks the popup that offers a revival after the hero's death. The first death brings a free
 * revival with advice; later ones bring a countdown of 180 ticks and a revival in return for a
 * video. openRevive opens the popup with two callbacks, one for giving up and one for reviving,
 * and the tests count their calls. Much of the rest is about what holds the countdown (a press, a
 * running video, a purchase) and what lets it go on.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Enum_AdShareType } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import type { PfNum } from '../../src/common/widgets/PfNum';
import { Sprite } from '../../src/engine';
import { ADShareMgr } from '../../src/platform/ADShareMgr';
import type { PanelRevive } from '../../src/result/PanelRevive';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { openStage, press, waitForPopup } from './stage';

afterEach(() => vi.restoreAllMocks());

function openRevive(record: object, level = 2) {
  const battle = openStage({ record, level: { level } });
  GValue.AdShareSwitch = true;
  vi.spyOn(ADShareMgr, 'getActualAdShare').mockReturnValue(Enum_AdShareType.Ad);
  const [giveUp, revive] = [vi.fn(), vi.fn()];
  battle.world.addPanelRevive(giveUp, revive);
  const panel = waitForPopup<PanelRevive>(battle, 'PanelRevive');
  return { battle, panel, giveUp, revive };
}
/**
 * A record whose free revival has been used, which leads to the offer with the countdown.
 */
const used = { firstRevive: 1 };

test('the first death ever brings advice and a free revival without a countdown', () => {
  const { battle, panel, giveUp, revive } = openRevive({});
  battle.runSeconds(0.9);
  expect([panel.node_tips.active, panel.node_time.active, panel.node_btn.active]).toEqual([true, false, false]);
  // Almost ten seconds have now passed, far more than the countdown of later deaths would last,
  // and still nothing has given up for the player.
  battle.runSeconds(9);
  expect([panel.node_btn.opacity, panel.spr_type.active, giveUp.mock.calls.length]).toEqual([255, false, 0]);
  panel.onBtnRecoverClicked();
  panel.onBtnRecoverClicked();
  battle.runSeconds(0.2);
  expect([revive.mock.calls.length, TData.isFirstRevive(), panel.isValid]).toEqual([1, false, false]);
});

test('from the second death on, the offer to revive shows the hero in the costume that the hero wears', () => {
  const { panel } = openRevive({ ...used, list_sub: [1, 3], cur_sub: 3 });
  expect(panel.hero.get(Sprite)!.frame!.name).toBe('h3');
});

test('from the second death on, the offer to revive ends after 180 ticks', () => {
  const { battle, panel, giveUp } = openRevive(used);
  const number = (panel as unknown as { _timeNum: PfNum })._timeNum;
  const shown = new Set<string>();
  vi.spyOn(number, 'setString').mockImplementation((text) => shown.add(text));
  // The countdown goes by ticks and not by time: 178 steps of 1/30 second last almost six seconds,
  // yet it still runs. Each digit stands for 60 ticks, and the set drops repeated texts. Three
  // more steps pass the limit of 180.
  battle.step(178, 1 / 30);
  expect([[...shown], giveUp.mock.calls.length]).toEqual([['3', '2', '1'], 0]);
  battle.step(3, 1 / 30);
  expect([giveUp.mock.calls.length, panel.isValid]).toEqual([1, false]);
});

// The numbers are the seconds before the press and the seconds it is held. In the last case the
// finger lifts after 3.4 seconds, although the countdown takes 3, so the press itself must hold
// the countdown.
test.each([
  ['as the popup opens does nothing', 0.1, 0.1, false],
  ['that begins as the popup opens does nothing, however long it lasts', 0.1, 1, false],
  ['starts a video', 1, 0.1, true],
  ['in the last moment still starts a video when the finger lifts', 2.9, 0.5, true],
])('a press on the revive button %s', (_what, at, held, counts) => {
  const { battle, panel, giveUp } = openRevive(used);
  // This video never ends, so a press that counts keeps the countdown waiting and giveUp is not
  // called. A press that is ignored lets it run out in the three seconds that follow.
  const video = vi.spyOn(ADShareMgr, 'adShare').mockImplementation(() => {});
  battle.runSeconds(at);
  press(battle, panel.node_btn, held);
  battle.runSeconds(3);
  expect([video.mock.calls.length, giveUp.mock.calls.length]).toEqual(counts ? [1, 0] : [0, 1]);
});

// The columns are the number of presses, the seconds from the last press to the check, and the
// reports of the app. With null no video is ready, and with an empty list none is reported.
test.each<[string, number, number, boolean[] | null]>([
  ['if no video has loaded', 1, 0, null],
  ['two minutes after the start of a video that never reports its end', 1, 119, []],
  ['after a video that was requested twice is closed early', 2, 0, [false]],
])('the countdown for the revival goes on %s', (_when, presses, waits, answers) => {
  // the app reports the end of a video only to the last request
  let answer = (_earned: boolean) => {};
  const showRewardedAd = (done: typeof answer) => {
    answer = done;
  };
  vi.stubGlobal('adManager', { isRewardedAdReady: () => answers !== null, showRewardedAd });
  const { battle, panel, giveUp } = openRevive(used);
  // Uses up half of the countdown, so about 1.5 seconds remain once it goes on.
  battle.step(90);
  for (let i = 0; i < presses; i++) {
    panel.onBtnRecoverClicked();
    battle.runSeconds(1.1);
  }
  // The loop has already waited 1.1 seconds after the last press, which is taken off here. In the
  // second case the popup is thus still open after 119 seconds; the video is given up at 120, and
  // the remaining 1.5 seconds end within the next three.
  battle.runSeconds(waits - 1.1);
  expect(panel.isValid).toBe(true);
  for (const earned of answers ?? []) answer(earned);
  battle.runSeconds(3);
  expect([giveUp.mock.calls.length, panel.isValid]).toEqual([1, false]);
  // ends the video, so that it can't disturb the next test
  answer(true);
  battle.step();
  vi.unstubAllGlobals();
});

test('the countdown for the revival waits while the player makes a purchase', () => {
  const { battle, panel } = openRevive(used);
  GFunc.showPayShield();
  battle.runSeconds(4);
  // At most a few ticks may pass before the purchase stops the countdown; without the stop it
  // would have ended after three seconds.
  expect([panel.isValid, Math.round(panel.s_time.fill.range * 180) > 170]).toEqual([true, true]);
  GFunc.hidePayShield();
  battle.runSeconds(4);
  expect(panel.isValid).toBe(false);
});

test('the countdown for the revival continues after a video is closed early, and a video that ends too late revives nobody', () => {
  let missed = () => {};
  let watched = () => {};
  vi.spyOn(ADShareMgr, 'adShare').mockImplementation((_kind, _point, _shared, seen, early) => {
    watched = seen!;
    missed = early!;
  });

  const { battle, panel, giveUp, revive } = openRevive(used);
  // The fill of the ring is the share of the 180 ticks that is left.
  const ticksLeft = () => Math.round(panel.s_time.fill.range * 180);
  battle.step(90);
  const ticksAtPress = ticksLeft();
  panel.onBtnRecoverClicked();
  battle.runSeconds(20);
  expect(ticksLeft()).toBe(ticksAtPress);

  missed();
  battle.step(10);
  // Closing the video early takes the shield away, and the countdown goes on from where it stood:
  // ten steps cost exactly ten ticks.
  expect([ticksLeft(), panel.node_shield.active]).toEqual([ticksAtPress - 10, false]);

  battle.runSeconds(3);
  // The countdown has run out by now and giveUp has been called, so the reward must not call
  // revive as well.
  watched();
  battle.runSeconds(1);
  expect([giveUp.mock.calls.length, revive.mock.calls.length]).toEqual([1, 0]);
});

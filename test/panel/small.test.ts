/*
 * Opens small popups over a home screen built from one fixed record, taps their nodes as a player
 * would, and compares the saved values afterwards. The seasonal gift depends on TData.timeStamp,
 * which stands for the current day, and on a rewarded video that runs until the shell ends it.
 * Game time passes only through runSeconds and step, so delays and callbacks have to be run before
 * their effect can be checked.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { GValue } from '../../src/common/GValue';
import { engine, Node } from '../../src/engine';
import { onClickBtnSetting } from '../../src/home/buttons';
import { popupPanelYearGift } from '../../src/home/popupChain';
import { PanelAddProgram } from '../../src/panel/PanelAddProgram';
import { PanelSetting } from '../../src/panel/PanelSetting';
import { PanelYearGift } from '../../src/panel/PanelYearGift';
import { GSDK } from '../../src/platform/GSDK';
import { TData } from '../../src/save/TData';
import { GAudio } from '../../src/services/GAudio';
import { GFunc } from '../../src/services/GFunc';
import { POPUP_TAP_DELAY } from '../support/run';
import { isShown, openHome, popup, startShell, stored, textOf } from './home';

// PanelCount and timeStamp are static and outlive a test. Without the reset, a February date or an
// open popup would carry over into the next one.
afterEach(() => {
  vi.unstubAllGlobals();
  GValue.PanelCount = 0;
  TData.timeStamp = 0;
});

const record = { stage: 20, gold: 100, power: 10, isLoginRewardCollected: 1 };
/**
 * Months count from zero here, so this is 5 February, inside the period from 1/20 to 2/26 that the
 * popup shows.
 */
const FEBRUARY = Date.UTC(2021, 1, 5, 12);

function openSeasonalGift() {
  const opened = openHome({ record });
  TData.timeStamp = FEBRUARY;
  popupPanelYearGift(opened.home);
  opened.runSeconds(POPUP_TAP_DELAY);
  return { ...opened, card: popup(PanelYearGift)! };
}

test.each([
  ['btn_get', 1],
  ['btn_get3', 3],
])('the seasonal gift can be claimed by %s once a day', (button, times) => {
  const { card, tap, runSeconds, home } = openSeasonalGift();
  expect(card.dateNodes.map((node) => textOf(node))).toEqual(['1', '20', '2', '26']);

  // The first number is power, the second gold. With btn_get3 the record grows to 100 + 3 * 1080 =
  // 3340 gold and 10 + 3 * 20 = 70 power.
  card.create(20, 1080);
  tap(card.showNode.child(button)!);
  expect([stored().gold, stored().power, card.isValid]).toEqual([100 + times * 1080, 10 + times * 20, false]);

  // Opens the popup again and tells which of its two parts is visible, then closes it so that the
  // next call starts without one.
  const shownParts = () => {
    popupPanelYearGift(home);
    runSeconds(POPUP_TAP_DELAY);
    const again = popup(PanelYearGift)!;
    const offered = [isShown(again.showNode), isShown(again.hideNode)];
    tap(again.btn_close);
    expect(again.isValid).toBe(false);
    return offered;
  };
  expect(shownParts()).toEqual([false, true]);

  TData.timeStamp = FEBRUARY + 24 * 3600 * 1000;
  expect(shownParts()).toEqual([true, false]);
});

test.each([
  ['in the same popup', false],
  ['in another popup', true],
])(
  'the seasonal gift, claimed %s while a video runs, is raised to three times the amount afterwards',
  (_where, reopened) => {
    const shell = startShell();
    const { card, home, tap, runSeconds } = openSeasonalGift();
    card.create(20, 1000);
    tap(card.showNode.child('btn_get3')!);
    runSeconds(1);
    // Here the popup that asked for the video is gone before the video ends, so the result has to
    // reach its successor.
    if (reopened) {
      card.close();
      popupPanelYearGift(home);
      runSeconds(POPUP_TAP_DELAY);
      popup(PanelYearGift)!.create(20, 1000);
    }
    // The plain button pays one share at once, 100 + 1000 = 1100. The end of the video adds the
    // two missing shares, which makes 3100 instead of 4100.
    tap(popup(PanelYearGift)!.showNode.child('btn_get')!);
    expect(TData.getGold()).toBe(1100);

    shell.end(true);
    runSeconds(0.1);
    expect([TData.getGold(), popup(PanelYearGift)]).toEqual([3100, undefined]);
  },
);

test.each([
  ['takes over the running video', true],
  ['closes without a video if the gift was already paid', false],
])('a second popup for the seasonal gift %s', (_what, isEarly) => {
  const shell = startShell();
  const { card, home, tap, runSeconds } = openSeasonalGift();
  const requestVideo = () => tap(popup(PanelYearGift)!.showNode.child('btn_get3')!);
  const end = () => {
    shell.end(true);
    runSeconds(0.1);
  };
  requestVideo();
  card.close();
  popupPanelYearGift(home);
  runSeconds(POPUP_TAP_DELAY);
  popup(PanelYearGift)!.create(20, 1000);
  // The order decides the case: a request before the end joins the running video, one after it
  // finds the gift paid. Both lead to 10 + 3 * 20 = 70 power and a single ad.
  for (const happens of isEarly ? [requestVideo, end] : [end, requestVideo]) happens();
  expect([stored().power, popup(PanelYearGift), shell.showRewardedAd.mock.calls.length]).toEqual([70, undefined, 1]);
});

test('the settings have one switch for music and sounds and one for vibration, and save both', () => {
  const { tap, runSeconds } = openHome({ record });
  GAudio.init();
  onClickBtnSetting();
  onClickBtnSetting();
  runSeconds(POPUP_TAP_DELAY);
  const card = popup(PanelSetting)!;
  expect(GValue.PanelCount).toBe(1);

  // Music and sound now differ, so toggling each by itself would switch the sound on. The second
  // tap comes after only 0.1 seconds and must be ignored, or both would be on again.
  GAudio.soundOn = false;
  tap(card.spr_sound);
  runSeconds(0.1);
  tap(card.spr_sound);
  expect([GAudio.musicOn, GAudio.soundOn]).toEqual([false, false]);

  runSeconds(0.3);
  tap(card.spr_vibrate);
  const settings = JSON.parse(engine.storage.get('SettingData')!);
  expect(settings).toMatchObject({ music: 0, sound: 0, shake: 0 });

  const vibrate = vi.spyOn(engine.app, 'vibrate');
  GSDK.virbrate();
  expect(vibrate).not.toHaveBeenCalled();

  runSeconds(0.3);
  tap(card.spr_sound);
  expect([GAudio.musicOn, GAudio.soundOn]).toEqual([true, true]);
});

test('the reward for the list of mini programs can be claimed once, and only after a start from that list', () => {
  const tips = vi.spyOn(GFunc, 'showFloatTips').mockImplementation(() => {});
  const { step, runSeconds, tap } = openHome({ record });
  const card = new Node('holder');
  GValue.PanelParent.add(card);
  engine.assets.load('prefab', 'prefab/ui/PanelAddProgram', (_error, prefab) => card.add(prefab!.instantiate()));
  step(3);
  const panel = popup(PanelAddProgram)!;
  panel.init();
  expect([panel.node_gold, panel.node_power].map((icon) => textOf(icon.child('count')!))).toEqual(['5k', '50']);
  expect([isShown(panel.btn_get), isShown(panel.btn_unfinish)]).toEqual([false, true]);

  // The test doesn't tell the panel about the start; the panel has to notice the stored value by
  // itself within about a second.
  TData.set_addProgram_enter(1);
  runSeconds(1.1);
  expect([isShown(panel.btn_get), isShown(panel.btn_unfinish)]).toEqual([true, false]);

  tap(panel.btn_get);
  // The second claim calls the handler directly. It may only show a tip, so the record stays at
  // 100 + 5000 gold and 10 + 50 power.
  panel.click_get();
  expect(tips.mock.calls).toEqual([['Claim successfully'], ['Cannot claim repeatedly']]);
  expect(stored()).toMatchObject({ gold: 5100, power: 60, addProgram_hasGet: 1 });

  tap(panel.btn_close);
  expect(popup(PanelAddProgram)).toBeUndefined();
});

/*
 * Opens the popups that give gold or stamina for a video or a share, the popup for offline gold
 * and the popup for passed stages, and checks what is paid, saved and shown. A test prepares a
 * record with openHome, opens a popup, waits POPUP_TAP_DELAY because new popups ignore taps, and
 * then presses a button. Where startShell is used, a video runs until the test calls end; without
 * it, the reward is paid at the tap itself. The tests share the game's global state, such as TData
 * and the counter of open panels, which is reset after each test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Enum_ADShare, Enum_AdShareType } from '../../src/common/CommonEnum';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { Sprite } from '../../src/engine';
import * as gifts from '../../src/home/gifts';
import { onClickBtnOffline } from '../../src/home/offline';
import { PanelGold } from '../../src/panel/PanelGold';
import { PanelOffline } from '../../src/panel/PanelOffline';
import { PanelPassStage } from '../../src/panel/PanelPassStage';
import { PanelPower } from '../../src/panel/PanelPower';
import { shellAds } from '../../src/platform/shellAds';
import { TData } from '../../src/save/TData';
import { POPUP_TAP_DELAY } from '../support/run';
import { openHome, popup, startShell, stored, textOf } from './home';

// startShell leaves a global adManager behind, and a popup still open at the end of a test leaves
// PanelCount above 0. Both would change how the next test behaves.
afterEach(() => {
  vi.unstubAllGlobals();
  GValue.PanelCount = 0;
});

/**
 * The login reward counts as collected, and the offline gold was last collected at noon, local
 * time. getTime returns milliseconds while the record holds seconds, hence the division.
 */
const calm = { isLoginRewardCollected: 1, time_offlineGoldGet: new Date(2024, 0, 1, 12).getTime() / 1000 };

test.each([
  ['by the bubble', true],
  ['when an upgrade is too expensive', false],
])('gold for a video, offered %s, is paid and saved, and the bubble disappears', (_how, hasBubble) => {
  const { tap, step, runSeconds, home } = openHome({
    record: { ...calm, stage: 20, gold: 100, hasGiftGold: Number(hasBubble) },
  });
  // The configured gift is replaced by a known amount, so the label must read 2.16k and the total
  // must be 100 + 2160 = 2260.
  GConfig.getLevelData(20)!.giftGold = 2160;
  // The callback returns the gold at the moment it is called. The check for 2260 below thus also
  // proves that the gold is paid before the callback runs.
  const collected = vi.fn(() => TData.getGold());
  step(2);
  if (hasBubble) gifts.onClickBtnGiftGold(collected);
  else home.goldLessPopupPanelGold(collected);
  step(2);
  const card = popup(PanelGold)!;
  expect([textOf(card.node_num), GValue.PanelCount]).toEqual(['2.16k', 1]);

  const button = card.node.child('node_ui/btn_get')!;
  // a popup that has just opened ignores touches
  tap(button);
  expect(collected).not.toHaveBeenCalled();

  runSeconds(POPUP_TAP_DELAY);
  tap(button);
  // a second tap, while the popup closes, must not pay again
  tap(button);
  expect(collected).toHaveReturnedWith(2260);
  expect([popup(PanelGold), GValue.PanelCount]).toEqual([undefined, 0]);

  // The gold and the used-up gift are read from the storage, so a payment that existed in memory
  // alone would fail here. The counter of gold videos must be 1 in spite of the two taps.
  const { gold, hasGiftGold } = stored();
  expect([gold, hasGiftGold, TData.adCountDict[Enum_ADShare.AS_Gold]]).toEqual([2260, 0, 1]);

  step(2);
  expect(home.gift_gold.active).toBe(false);
});

test('stamina for a video may exceed the maximum', () => {
  // The gift adds 30 to a stamina of 60. The result must be the full 90 and not be cut off at the
  // maximum.
  const { tap, runSeconds } = openHome({ record: { ...calm, stage: 20, power: 60, hasGiftPower: 1 } });
  gifts.onClickBtnGiftPower();
  runSeconds(POPUP_TAP_DELAY);
  tap(popup(PanelPower)!.node.child('node_ui/btn_get')!);
  const { power, hasGiftPower } = stored();
  expect([power, hasGiftPower, popup(PanelPower)]).toEqual([90, 0, undefined]);
});

test('a gift is paid once, only for a whole video, even if its popup has closed; a second video does not start', () => {
  const shell = startShell();
  const { tap, runSeconds } = openHome({ record: { ...calm, stage: 20, gold: 0, hasGiftGold: 1 } });
  const gift = GConfig.getLevelData(20)!.giftGold;
  gifts.onClickBtnGiftGold();
  runSeconds(POPUP_TAP_DELAY);
  const card = popup(PanelGold)!;
  const button = card.node.child('node_ui/btn_get')!;
  expect(shell.showBanner).toHaveBeenCalledTimes(1);

  // The first tap starts a video. The second comes while it is still running and must not start
  // another.
  tap(button);
  runSeconds(1);
  tap(button);
  expect(shell.showRewardedAd).toHaveBeenCalledTimes(1);

  // false means that the video was not watched to its end: nothing is paid, and the popup stays
  // open for another try.
  shell.end(false);
  runSeconds(0.5);
  expect([TData.getGold(), card.isValid]).toEqual([0, true]);

  // A second video starts, and the popup is closed while it runs. Closing shows one interstitial
  // and hides the banner, but the reward must not depend on this popup any more.
  tap(button);
  tap(card.btn_close);
  expect([card.isValid, shell.showInterstitial.mock.calls.length, shell.hideBanner.mock.calls.length > 0]).toEqual([
    false,
    1,
    true,
  ]);

  // A new popup is open when the video of the old one ends. The end is reported twice, yet the
  // gift must be paid once.
  gifts.onClickBtnGiftGold();
  shell.end(true);
  shell.end(true);
  runSeconds(POPUP_TAP_DELAY);
  expect(stored().gold).toBe(gift);

  const again = popup(PanelGold)!;
  // The gift is already paid, so the button closes the popup without a video. The count of 2 comes
  // from the two videos started earlier.
  tap(again.node.child('node_ui/btn_get')!);
  expect([again.isValid, shell.showRewardedAd.mock.calls.length]).toEqual([false, 2]);
});

test('stamina can be offered for a share, and its popup closes without an ad', () => {
  const shell = startShell();
  const { tap, runSeconds } = openHome({
    record: { ...calm, stage: 20, hasGiftPower: 1 },
    offer: Enum_AdShareType.Share,
  });
  gifts.onClickBtnGiftPower();
  runSeconds(POPUP_TAP_DELAY);
  const card = popup(PanelPower)!;
  expect(card.adShare).toBe(Enum_AdShareType.Share);

  tap(card.btn_close);
  expect([card.isValid, shell.showInterstitial.mock.calls.length]).toEqual([false, 0]);
});

/** Opens the popup for offline gold, one hour after the gold was last collected. */
function openOffline() {
  // The last collection is moved back by 3600 seconds, and 400 gold are waiting. Player gold
  // starts at 0, so later totals show exactly what was paid.
  const record = {
    ...calm,
    stage: 20,
    gold: 0,
    offlineGold: 400,
    time_offlineGoldGet: calm.time_offlineGoldGet - 3600,
  };
  const opened = openHome({ record, result: { GameOverGold: 0 } });
  opened.runSeconds(1);
  onClickBtnOffline(opened.home);
  opened.runSeconds(POPUP_TAP_DELAY);
  return { ...opened, card: popup(PanelOffline)! };
}

test('offline gold can be tripled for a video; a button to collect it without a video appears after two seconds', () => {
  const { card, runSeconds, tap } = openOffline();
  expect(card.buttons.map(({ button }) => button.active)).toEqual([false, true]);

  // openOffline has already let POPUP_TAP_DELAY pass since the popup opened. Subtracting it makes
  // the popup 1.85 seconds old here, just before the button appears; 0.7 seconds later it must be
  // fully opaque.
  runSeconds(1.85 - POPUP_TAP_DELAY);
  expect(card.btn_normal.active).toBe(false);

  runSeconds(0.7);
  expect([card.btn_normal.active, card.btn_normal.opacity]).toEqual([true, 255]);

  // The amount changes while the popup is open. The label must follow, and the button must pay the
  // present 450 rather than the 400 from the opening.
  TData.setOfflineGold(450);
  runSeconds(1);
  expect(textOf(card.node_num)).toBe('450');

  tap(card.btn_normal);
  expect([TData.getGold(), TData.getOfflineGold(), card.isValid]).toEqual([450, 0, false]);
});

test('a video multiplies the offline gold that there is when the video ends', () => {
  const shell = startShell();
  const { card, step, tap } = openOffline();
  tap(card.buttons[1]!.button);
  // The amount rises from 400 to 500 during the video. The payment uses the later value: 3 × 500 =
  // 1500.
  TData.setOfflineGold(500);
  shell.end(true);
  step(2);
  expect([stored().gold, stored().offlineGold, card.isValid]).toEqual([1500, 0, false]);
});

test.each([
  ['the same popup', false],
  ['another popup', true],
])(
  'offline gold collected in %s while a video runs is raised to three times the amount afterwards',
  (_which, reopened) => {
    const shell = startShell();
    const { home, card, runSeconds, step, tap } = openOffline();
    tap(card.buttons[1]!.button);
    if (reopened) {
      tap(card.btn_close);
      onClickBtnOffline(home);
    }
    // The button for collecting without a video appears after two seconds, so the test waits
    // longer than that before tapping it.
    runSeconds(3);
    tap(popup(PanelOffline)!.btn_normal);
    expect(TData.getGold()).toBe(400);

    // 400 gold have been collected already, so the end of the video adds the missing 800 to reach
    // 1200. Paying three times the amount on top would give 1600.
    shell.end(true);
    step(2);
    expect([stored().gold, stored().offlineGold]).toEqual([1200, 0]);
  },
);

test.each(['btn_normal', 'btn_close'] as const)(
  'pressing %s pays the reward for a watched video whose end was not reported',
  (name) => {
    const shell = startShell();
    const { card, runSeconds, tap } = openOffline();
    tap(card.buttons[1]!.button);
    runSeconds(3);
    // The end of the video is reported from within hearPress, that is, during the press of a
    // button. The reward must then be 3 × 400 = 1200, and btn_normal must not pay its plain 400 in
    // addition.
    Object.assign(shellAds()!, { hearPress: () => shell.end(true) });
    tap(card[name]);
    expect([stored().gold, stored().offlineGold]).toEqual([1200, 0]);
  },
);

test('no second video starts if the video of another popup has already paid the offline gold', () => {
  const shell = startShell();
  const { home, card, runSeconds, tap } = openOffline();
  tap(card.buttons[1]!.button);
  tap(card.btn_close);
  onClickBtnOffline(home);
  // The video started by the first popup pays 3 × 400 = 1200 while the second popup is open.
  // Nothing is left to triple, so the second popup must close on a tap without starting a video.
  shell.end(true);
  runSeconds(POPUP_TAP_DELAY);
  const again = popup(PanelOffline)!;
  tap(again.buttons[1]!.button);
  expect([again.isValid, TData.getGold(), shell.showRewardedAd.mock.calls.length]).toEqual([false, 1200, 1]);
});

test('closing the popup for offline gold after a second leaves the gold as it was', () => {
  const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { card, runSeconds, tap } = openOffline();
  // Errors from building the home screen do not count; from here on there must be none.
  errors.mockClear();
  // The popup closes before its button for collecting without a video is due. The following three
  // seconds go past that moment, so a timer that still touched the destroyed popup would log an
  // error.
  runSeconds(0.9);
  tap(card.btn_close);
  runSeconds(3);
  expect([errors.mock.calls, card.isValid, TData.getOfflineGold() >= 400]).toEqual([[], false, true]);
});

test.each([
  [10, 1],
  [100, 0.8],
])('the popup for %i passed stages shows this number at scale %d', (passStage, scale) => {
  const record = { ...calm, stage: passStage + 1, passStage };
  const { runSeconds, tap } = openHome({ record, result: { GameOverGold: 0, popupPassStage: true } });
  runSeconds(1);
  const card = popup(PanelPassStage)!;
  // The number is made of sprites, one for a digit: 10 gives two at full size, 100 gives three at
  // scale 0.8.
  const glyphs = card.lab_stage.getAllInSubtree(Sprite);
  expect([glyphs.length, card.lab_stage.scaleX]).toEqual([`${passStage}`.length, scale]);

  // Closing must also clear popupPassStage, which asked for this popup.
  tap(card.node.child('ui/btn_close')!);
  expect([card.isValid, GValue.PanelCount, GValue.popupPassStage]).toEqual([false, 0, false]);
});

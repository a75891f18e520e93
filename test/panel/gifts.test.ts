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
import { REST } from '../support/run';
import { openHome, popup, startShell, stored, textOf } from './home';

afterEach(() => {
  vi.unstubAllGlobals();
  GValue.PanelCount = 0;
});

const calm = { isLoginRewardCollected: 1, time_offlineGoldGet: new Date(2024, 0, 1, 12).getTime() / 1000 };

test.each([
  ['from the bubble', true],
  ['after an upgrade that was too dear', false],
])('gold for a video, %s, is credited, counted and stored; the bubble goes', (_how, hasBubble) => {
  const { tap, step, seconds, home } = openHome({
    record: { ...calm, stage: 20, gold: 100, hasGiftGold: Number(hasBubble) },
  });
  GConfig.getLevelData(20)!.giftGold = 2160;
  const collected = vi.fn(() => TData.getGold());
  step(2);
  if (hasBubble) gifts.onClickBtnGiftGold(collected);
  else home.goldLessPopupPanelGold(collected);
  step(2);
  const card = popup(PanelGold)!;
  expect([textOf(card.node_num), GValue.PanelCount]).toEqual(['2.16k', 1]);
  const button = card.node.child('node_ui/btn_get')!;
  // the second tap of a double one
  tap(button);
  expect(collected).not.toHaveBeenCalled();
  seconds(REST);
  tap(button);
  // the card is on its way out
  tap(button);
  expect(collected).toHaveReturnedWith(2260);
  expect([popup(PanelGold), GValue.PanelCount]).toEqual([undefined, 0]);
  const { gold, hasGiftGold } = stored();
  expect([gold, hasGiftGold, TData.adCountDict[Enum_ADShare.AS_Gold]]).toEqual([2260, 0, 1]);
  step(2);
  expect(home.gift_gold.active).toBe(false);
});

test('stamina for a video may exceed the maximum', () => {
  const { tap, seconds } = openHome({ record: { ...calm, stage: 20, power: 60, hasGiftPower: 1 } });
  gifts.onClickBtnGiftPower();
  seconds(REST);
  tap(popup(PanelPower)!.node.child('node_ui/btn_get')!);
  const { power, hasGiftPower } = stored();
  expect([power, hasGiftPower, popup(PanelPower)]).toEqual([90, 0, undefined]);
});

test('a video pays once: also after its card has closed, not when it was left early, and no second one for the same gift', () => {
  const shell = startShell();
  const { tap, seconds } = openHome({ record: { ...calm, stage: 20, gold: 0, hasGiftGold: 1 } });
  const gift = GConfig.getLevelData(20)!.giftGold;
  gifts.onClickBtnGiftGold();
  seconds(REST);
  const card = popup(PanelGold)!;
  const button = card.node.child('node_ui/btn_get')!;
  expect(shell.showBanner).toHaveBeenCalledTimes(1);
  tap(button);
  seconds(1);
  tap(button);
  expect(shell.showRewardedAd).toHaveBeenCalledTimes(1);
  shell.end(false);
  seconds(0.5);
  expect([TData.getGold(), card.isValid]).toEqual([0, true]);
  tap(button);
  tap(card.btn_close);
  expect([card.isValid, shell.showInterstitial.mock.calls.length, shell.hideBanner.mock.calls.length > 0]).toEqual([
    false,
    1,
    true,
  ]);
  gifts.onClickBtnGiftGold();
  shell.end(true);
  shell.end(true);
  seconds(REST);
  expect(stored().gold).toBe(gift);
  const again = popup(PanelGold)!;
  tap(again.node.child('node_ui/btn_get')!);
  expect([again.isValid, shell.showRewardedAd.mock.calls.length]).toEqual([false, 2]);
});

test('a share shows its own sign; the stamina card closes without an advertisement', () => {
  const shell = startShell();
  const { tap, seconds } = openHome({
    record: { ...calm, stage: 20, hasGiftPower: 1 },
    offer: Enum_AdShareType.Share,
  });
  gifts.onClickBtnGiftPower();
  seconds(REST);
  const card = popup(PanelPower)!;
  expect(card.adShare).toBe(Enum_AdShareType.Share);
  tap(card.btn_close);
  expect([card.isValid, shell.showInterstitial.mock.calls.length]).toEqual([false, 0]);
});

/** The store's card, an hour after it was last emptied. */
function openOffline() {
  const record = {
    ...calm,
    stage: 20,
    gold: 0,
    offlineGold: 400,
    time_offlineGoldGet: calm.time_offlineGoldGet - 3600,
  };
  const opened = openHome({ record, result: { GameOverGold: 0 } });
  opened.seconds(1);
  onClickBtnOffline(opened.home);
  opened.seconds(REST);
  return { ...opened, card: popup(PanelOffline)! };
}

test('the store: three times for a video, plain after two seconds', () => {
  const { card, seconds, tap } = openOffline();
  expect(card.buttons.map(({ button }) => button.active)).toEqual([false, true]);
  seconds(1.85 - REST);
  expect(card.btn_normal.active).toBe(false);
  seconds(0.7);
  expect([card.btn_normal.active, card.btn_normal.opacity]).toEqual([true, 255]);
  TData.setOfflineGold(450);
  seconds(1);
  expect(textOf(card.node_num)).toBe('450');
  tap(card.btn_normal);
  expect([TData.getGold(), TData.getOfflineGold(), card.isValid]).toEqual([450, 0, false]);
});

test('the store is multiplied as it is when the video ends', () => {
  const shell = startShell();
  const { card, step, tap } = openOffline();
  tap(card.buttons[1]!.button);
  TData.setOfflineGold(500);
  shell.end(true);
  step(2);
  expect([stored().gold, stored().offlineGold, card.isValid]).toEqual([1500, 0, false]);
});

test.each([
  ['the same card', false],
  ['another card', true],
])('taken plain from %s, the store is made up to three times when the video ends', (_which, reopened) => {
  const shell = startShell();
  const { home, card, seconds, step, tap } = openOffline();
  tap(card.buttons[1]!.button);
  if (reopened) {
    tap(card.btn_close);
    onClickBtnOffline(home);
  }
  seconds(3);
  tap(popup(PanelOffline)!.btn_normal);
  expect(TData.getGold()).toBe(400);
  shell.end(true);
  step(2);
  expect([stored().gold, stored().offlineGold]).toEqual([1200, 0]);
});

test.each(['btn_normal', 'btn_close'] as const)('a press on %s brings what a watched video has not told', (name) => {
  const shell = startShell();
  const { card, seconds, tap } = openOffline();
  tap(card.buttons[1]!.button);
  seconds(3);
  Object.assign(shellAds()!, { hearPress: () => shell.end(true) });
  tap(card[name]);
  expect([stored().gold, stored().offlineGold]).toEqual([1200, 0]);
});

test('emptied by the video of another card, the store shows no second one', () => {
  const shell = startShell();
  const { home, card, seconds, tap } = openOffline();
  tap(card.buttons[1]!.button);
  tap(card.btn_close);
  onClickBtnOffline(home);
  shell.end(true);
  seconds(REST);
  const again = popup(PanelOffline)!;
  tap(again.buttons[1]!.button);
  expect([again.isValid, TData.getGold(), shell.showRewardedAd.mock.calls.length]).toEqual([false, 1200, 1]);
});

test('closed after a second, the store stays as it was', () => {
  const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
  const { card, seconds, tap } = openOffline();
  errors.mockClear();
  seconds(0.9);
  tap(card.btn_close);
  seconds(3);
  expect([errors.mock.calls, card.isValid, TData.getOfflineGold() >= 400]).toEqual([[], false, true]);
});

test.each([
  [10, 1],
  [100, 0.8],
])('stage %i passed: its number at scale %d', (passStage, scale) => {
  const record = { ...calm, stage: passStage + 1, passStage };
  const { seconds, tap } = openHome({ record, result: { GameOverGold: 0, popupPassStage: true } });
  seconds(1);
  const card = popup(PanelPassStage)!;
  const glyphs = card.lab_stage.getAllInSubtree(Sprite);
  expect([glyphs.length, card.lab_stage.scaleX]).toEqual([`${passStage}`.length, scale]);
  tap(card.node.child('ui/btn_close')!);
  expect([card.isValid, GValue.PanelCount, GValue.popupPassStage]).toEqual([false, 0, false]);
});

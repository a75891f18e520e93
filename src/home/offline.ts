/** Offline gold: a button fills with gold and pays it out. After some time the gold may be doubled or tripled. */
import { Enum_ADShare, Enum_AdShareType, Enum_Gb, Enum_Num } from '../common/CommonEnum';
import { actionFrameTime as frameTime } from '../common/clock';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { PfFrameAnim } from '../common/widgets/PfFrameAnim';
import { addNumber, setLook } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { act } from '../engine';
import { ADShareMgr } from '../platform/ADShareMgr';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import { playGoldEffect } from './counters';
import type { HomeUI } from './HomeUI';
import { openPopup } from './popups';

const SECONDS_BETWEEN_PULSES = 5;
const HOUR = 3600;

export function initOffline(home: HomeUI): void {
  home.com_offline_num = addNumber(home.node_offline_num, Enum_Num.Blood, {
    atlas: home.atlas_gameui,
    spacing: 2,
    scale: 0.5,
  });
  refreshOffline(home);
}

export function refreshOffline(home: HomeUI): void {
  home.com_offline_num?.setString(GFunc.getNumString(TData.getOfflineGold()));
  refreshOfflineRecover(home);
  refreshOfflineAnim(home);
}

/** Updates the button: how full it is, the time until more gold arrives, and its words. */
export function refreshOfflineRecover(home: HomeUI): void {
  const max = GConfig.getLevelData(TData.getStage())?.offlineGoldMax ?? 0;
  if (!(max > 0)) return;
  const filled = TData.getOfflineGold() / max;
  const isFull = filled >= 1;
  const { OfflineGoldTime: secondsUntilNextGold, OfflineGoldOnceRecoverTime: secondsPerGold } = GValue;

  home.sp_offline_full.fill.range = Math.min(1, filled);
  home.sp_offline_recover_full.fill.range = isFull ? 1 : 1 - secondsUntilNextGold / secondsPerGold;
  home.node_offline_font_full.opacity = isFull ? 255 : 0;
  home.node_offline_font_get.opacity = TData.getOfflineGold() > 0 ? 255 : 0;
}

function refreshOfflineAnim({ node_offline: button, atlas_homeui }: HomeUI): void {
  button.stop();
  setLook(button, { scale: 1 });

  const oldSparkle = button.child('anim');
  if (TData.getOfflineGold() <= 0) {
    oldSparkle?.destroy();
    return;
  }

  const sparkle = oldSparkle ?? GValue.pf_anim.instantiate();
  sparkle.name = 'anim';
  if (!oldSparkle) button.add(sparkle);

  const animation = sparkle.get(PfFrameAnim)!;
  const imageCount = 4;
  const secondsPerImage = 2 * frameTime;
  const stopAfterOnce = () => animation.stop();
  const sparkleOnce = () => animation.reset();
  animation.init(atlas_homeui, 'ol', imageCount, secondsPerImage, stopAfterOnce);

  button.run(
    act.forever(
      act.scaleTo(3 * frameTime, 1.15),
      act.scaleTo(3 * frameTime, 0.9),
      sparkleOnce,
      act.scaleTo(3 * frameTime, 1.05),
      act.scaleTo(4 * frameTime, 1),
      act.wait(SECONDS_BETWEEN_PULSES),
    ),
  );
}

/** Factor by which a video or share multiplies offline gold that has piled up for `seconds`; 1: there is no offer. */
function offeredFactor(seconds: number): 1 | 2 | 3 {
  const hours = KVTools.stringToNumber(GConfig.getGbData(Enum_Gb.OfflineTimes), '*');
  const [hoursForTwo = Number.NaN, hoursForThree = Number.NaN] = hours;
  if (seconds >= HOUR * hoursForThree) return 3;
  return seconds >= HOUR * hoursForTwo ? 2 : 1;
}

/** Whether the offline gold has piled up for so long that it can be multiplied. */
export const isOfflineGoldOld = () => offeredFactor(GFunc.getGoldOfflineCurTime()) > 1;

/** Pays the offline gold. If it has piled up for long enough, may open an offer to multiply it instead. */
export function onClickBtnOffline(home: HomeUI): void {
  const gold = TData.getOfflineGold();
  if (gold <= 0) {
    GFunc.showFloatTips('', home.atlas_homeui, 'tip_font_offline');
    return;
  }

  const payWithoutOffer = () => getOfflineGoldValue(home, gold);
  const method = ADShareMgr.getActualAdShare(Enum_ADShare.AS_Offline);
  KVTools.error('离线收益类型 = ', method);
  if (method === Enum_AdShareType.None || method === Enum_AdShareType.Free) {
    payWithoutOffer();
    return;
  }

  const seconds = GFunc.getGoldOfflineCurTime();
  const factor = offeredFactor(seconds);
  KVTools.error('离线收益间隔 = ', seconds, factor);

  if (factor === 1) payWithoutOffer();
  else popupPanelOffline(gold, factor, method);
}

/** Opens the offer to multiply the offline gold for a video, without a tap. Returns false if there is no such offer. */
export function checkAutoOffline(failed?: () => void): boolean {
  const gold = TData.getOfflineGold();
  if (gold <= 0 || ADShareMgr.getActualAdShare(Enum_ADShare.AS_Offline) !== Enum_AdShareType.Ad) return false;

  const seconds = GFunc.getGoldOfflineCurTime();
  const factor = offeredFactor(seconds);
  KVTools.warn('离线收益间隔 = ', seconds, factor);

  if (factor === 1) return false;
  popupPanelOffline(gold, factor, Enum_AdShareType.Ad, failed);
  return true;
}

function popupPanelOffline(gold: number, factor: 2 | 3, method: Enum_AdShareType, failed?: () => void): void {
  openPopup(
    'PanelOffline',
    (popup) => {
      popup.init(gold, factor, method);
      KVTools.log('弹出离线收益');
    },
    failed,
  );
}

/** Pays the amount and empties the offline gold, but doesn't save the record: the next save will include both. */
export function getOfflineGoldValue(home: HomeUI, amount: number): void {
  const now = GFunc.getCurTime();
  TData.setGold(TData.getGold() + amount);
  TData.setOfflineGold(0);
  TData.setTimeOfflineGold(now); // gold is counted again from now on
  GValue.OfflineGoldTime = GValue.OfflineGoldOnceRecoverTime;

  refreshOffline(home);
  playGoldEffect(home, amount);
  home.com_property.show(home.cur_sysBtn, { animate: false });
  TData.setTimeOfflineGoldGet(now); // the time of the last payout
}

/** The two bubbles that offer a gift of stamina or gold, and the popups that they open. */
import { Enum_ADShare, Enum_AdShareType, Enum_Gb, Enum_PropertyId } from '../common/CommonEnum';
import { GConfig } from '../config/GConfig';
import { ADShareMgr } from '../platform/ADShareMgr';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import type { HomeUI } from './HomeUI';
import { showButton } from './motions';
import { openPopup } from './popups';

const { AS_Power, AS_Gold } = Enum_ADShare;

/** Whether the reward point has a video or a share to offer now. */
function isOffered(point: Enum_ADShare): boolean {
  const method = ADShareMgr.getActualAdShare(point);
  return method === Enum_AdShareType.Ad || method === Enum_AdShareType.Share;
}
export const can_popup_panelPower = () => isOffered(AS_Power);
export const can_popup_panelGold = () => isOffered(AS_Gold);

/** May offer a gift of stamina when the player has little. The offer stays until it is collected or the day ends. */
export function updatePowerGiftOffer(home: HomeUI): void {
  const isLow = TData.getPower() <= (GConfig.getIntegerParameter(Enum_Gb.GiftPowerFallDown) || 0);
  if (!TData.getHasGiftPower() && isLow && ADShareMgr.getActualAdShare(AS_Power) > 0) {
    TData.setTodayGiftPowerCount(TData.getTodayGiftPowerCount() + 1);
    TData.setHasGiftPower(true);
  }
  showButton(home.gift_power, TData.getHasGiftPower() && can_popup_panelPower());
}

const isGoldGiftStage = () => TData.getStage() > GConfig.getIntegerParameter(Enum_Gb.GiftGoldStage);

export function updateGoldGiftOffer(home: HomeUI): void {
  const isPoor = () => !GFunc.canPropertyLvup(Enum_PropertyId.ArmsMain) && GFunc.getCanPropertyArmsSubLvupFun() === 0;
  if (!TData.getHasGiftGold() && isGoldGiftStage() && isPoor() && ADShareMgr.getActualAdShare(AS_Gold) > 0) {
    TData.setTodayGiftGoldCount(TData.getTodayGiftGoldCount() + 1);
    TData.setHasGiftGold(true);
  }
  showButton(home.gift_gold, TData.getHasGiftGold() && can_popup_panelGold());
}

export function onClickBtnGiftPower(): void {
  if (!can_popup_panelPower()) return;
  const stamina = GConfig.getIntegerParameter(Enum_Gb.GiftPowerRecover) || 0;
  openPopup('PanelPower', (popup) => popup.init(stamina, ADShareMgr.getActualAdShare(AS_Power)));
}

export function onClickBtnGiftGold(collected?: () => void): void {
  const gold = GConfig.getLevelData(TData.getStage())?.giftGold;
  if (gold === undefined || !can_popup_panelGold()) return;
  openPopup('PanelGold', (popup) => popup.init(gold, ADShareMgr.getActualAdShare(AS_Gold), collected));
}

/** Called when an upgrade is too expensive: offers a gift of gold. Returns false if there is nothing to offer. */
export function goldLessPopupPanelGold(home: HomeUI, collected: () => void): boolean {
  if (!can_popup_panelGold() || !(TData.getHasGiftGold() || isGoldGiftStage())) return false;
  TData.setHasGiftGold(true);
  showButton(home.gift_gold, true);
  onClickBtnGiftGold(collected);
  return true;
}

/** After the home screen has come in, at most one thing at a time asks for attention: the calendar, the seasonal gift,
 *  the passed stages, and on the first visit the store. */
import type { Gold, Stamina } from '../common/amounts';
import { Enum_Panel } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { GConfig } from '../config/GConfig';
import { PanelLoginReward } from '../panel/PanelLoginReward';
import { TData } from '../save/TData';
import type { HomeUI } from './HomeUI';
import { checkAutoOffline } from './offline';
import { type Failed, openByName, openHeld, whenFree } from './popups';

const { Offline, LoginReward, YearGift, PassStage } = Enum_Panel;
type Closed = (kind: number) => void;

/** The calendar begins once this stage is passed; it has four weeks. */
const FIRST_STAGE = 3;
const WEEKS = 4;
const YEAR_GIFT_STAMINA: Stamina = 20;

/** Day -1: not begun. Asking also begins the calendar, and its second week on the day when the first is done. */
function isLoginRewardDue(): boolean {
  if (TData.getLoginRewardDay() === -1 && TData.getMaxPassStage() >= FIRST_STAGE) TData.setLoginRewardDay(1);
  const isCollected = TData.getIsLoginRewardCollected() === 1;
  if (TData.getLoginRewardDay() === 7 && TData.getLoginRewardWeek() === 1 && isCollected) {
    TData.setLoginRewardWeek(2);
    TData.setLoginRewardDay(0);
  }
  return isCalendarOpen() && !isCollected;
}
export const isCalendarOpen = () =>
  TData.getLoginRewardDay() !== -1 && TData.getLoginRewardWeek() >= 1 && TData.getLoginRewardWeek() <= WEEKS;

export function checkPopupAble(home: HomeUI, kind: Enum_Panel): boolean {
  switch (kind) {
    case Offline:
      return !home.isAnotherGame;
    case LoginReward:
      return isLoginRewardDue();
    case YearGift:
      return home.yearGiftNode.active && TData.getTodayYearGiftAble();
    case PassStage:
      return GValue.popupPassStage;
    default:
      return false;
  }
}

const steps = [
  { kind: LoginReward, open: popup_loginReward },
  { kind: YearGift, open: popupPanelYearGift },
  { kind: PassStage, open: popup_passStage },
];

export function check_popup(home: HomeUI): void {
  if (!openNext(home, 0) && !home.isGameAgain()) offerStore(home);
  GValue.GameOverGold = -1;
}

/** A card of the chain has closed, or cannot open. */
export function checkPopupClose(home: HomeUI, kind: number): void {
  const at = steps.findIndex((step) => step.kind === kind);
  if (at >= 0) goOn(home, at + 1);
}

/** What is due from that step on; after the last one the store. */
function goOn(home: HomeUI, from: number): void {
  if (!home.isValid || GValue.IsInGame || openNext(home, from)) return;
  if (checkPopupAble(home, Offline)) offerStore(home);
  else GValue.isSubscribePoped = false;
}

function openNext(home: HomeUI, from: number): boolean {
  const at = steps.findIndex(({ kind }, i) => i >= from && checkPopupAble(home, kind));
  if (at < 0) return false;
  const { kind, open } = steps[at]!;
  const closed = () => checkPopupClose(home, kind);
  open(home, closed, (covered) => (covered ? whenFree(home, () => goOn(home, at)) : closed()));
  return true;
}

function offerStore(home: HomeUI): void {
  checkAutoOffline((covered) => covered && whenFree(home, () => offerStore(home)));
}

/** Opened by its button, a card has nobody to tell that it closed. */
export function popup_loginReward(home: HomeUI, closed?: Closed, failed?: Failed): void {
  PanelLoginReward.loadFigures();
  openByName('PanelLoginReward', home.node, (card) => card.init(closed), failed);
}

export function popupPanelYearGift(home: HomeUI, closed?: Closed, failed?: Failed): void {
  const gold: Gold = Math.floor((GConfig.getLevelData(TData.getStage())?.giftGold ?? 0) / 2);
  openByName('PanelYearGift', home.node, (card) => card.create(YEAR_GIFT_STAMINA, gold, closed), failed);
}

export function popup_passStage(_home: HomeUI, closed: Closed, failed: Failed): void {
  openHeld(
    'PanelPassStage',
    (card) => {
      card.create(closed);
      GValue.popupPassStage = false;
    },
    (covered) => {
      if (!covered) GValue.popupPassStage = false;
      failed(covered);
    },
  );
}

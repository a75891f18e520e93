/** If no tutorial step is due on a new home screen, due popups open one after the other: login calendar, seasonal gift,
 *  passed stages and, unless the home screen opened with the result of a stage, offline gold.
 *
 *  A new popup needs a class based on `PanelBase`, its entries in `services/popupTypes.ts` and `panel/register.ts`, a
 *  number in `Enum_Panel` that its close callback gets, and a step here. If it is due for a new player, it also opens
 *  in some tests, unless the saved record in `test/home/fixture.ts` prevents that. */
import type { Gold, Stamina } from '../common/amounts';
import { Enum_Panel } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { GConfig } from '../config/GConfig';
import { offlineUI } from '../panel/GiftCard';
import { loginRewardUI } from '../panel/LoginDay';
import { PanelLoginReward } from '../panel/PanelLoginReward';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import type { HomeUI } from './HomeUI';
import { hideBehind } from './motions';
import { checkAutoOffline, isOfflineGoldOld } from './offline';
import { isCovered, openPopup, openPopupIn, whenUncovered } from './popups';

const { Offline, LoginReward, YearGift, PassStage } = Enum_Panel;
type Closed = (kind: number) => void;

/** Stage that must have been passed before the login calendar starts, and number of weeks for which it has gifts. */
const CALENDAR_STAGE = 3;
const CALENDAR_WEEKS = 4;
const YEAR_GIFT_STAMINA: Stamina = 20;

/** Whether a login present can be collected. Also starts the login calendar, or its second week, if that is due. */
function advanceCalendarAndCheckGift(): boolean {
  if (TData.getLoginRewardDay() === -1 && TData.getMaxPassStage() >= CALENDAR_STAGE) TData.setLoginRewardDay(1);

  const isCollected = TData.getIsLoginRewardCollected() === 1;
  if (TData.getLoginRewardDay() === 7 && TData.getLoginRewardWeek() === 1 && isCollected) {
    TData.setLoginRewardWeek(2);
    TData.setLoginRewardDay(0);
  }
  return isCalendarRunning() && !isCollected;
}
export const isCalendarRunning = () =>
  TData.getLoginRewardDay() !== -1 && TData.getLoginRewardWeek() >= 1 && TData.getLoginRewardWeek() <= CALENDAR_WEEKS;

interface Step {
  kind: Enum_Panel;
  isDue(home: HomeUI): boolean;
  open(home: HomeUI, closed: Closed): void;
}
const steps: readonly Step[] = [
  { kind: LoginReward, isDue: advanceCalendarAndCheckGift, open: popup_loginReward },
  {
    kind: YearGift,
    isDue: (home) => home.yearGiftNode.active && TData.getTodayYearGiftAble(),
    open: popupPanelYearGift,
  },
  { kind: PassStage, isDue: () => GValue.popupPassStage, open: popup_passStage },
  {
    kind: Offline,
    isDue: (home) => !home.isAnotherGame,
    open: (_home, closed) => {
      const failed = () => closed(Offline);
      if (!checkAutoOffline(failed)) failed();
    },
  },
];
export const checkPopupAble = (home: HomeUI, kind: Enum_Panel): boolean =>
  steps.some((step) => step.kind === kind && step.isDue(home));

/** Called just before the game's first home screen opens: begins to load the images of the popup that it will open. */
export function loadImagesOfFirstPopup(): void {
  if (advanceCalendarAndCheckGift()) {
    GFunc.load_atlas(loginRewardUI.need.path);
    PanelLoginReward.preloadAnimations();
  } else if (isOfflineGoldOld()) GFunc.load_atlas(offlineUI.need.path);
}

export function check_popup(home: HomeUI): void {
  openNext(home, 0);
  GValue.GameOverGold = -1;
}

/** Called when a popup of the chain has closed (except `Offline`) or could not open. Opens the next due popup, unless a
 *  stage has started. If the home screen `isCovered`, waits, then tries this popup again if it is still due. */
export function checkPopupClose(home: HomeUI, kind: number): void {
  const stepIndex = steps.findIndex((step) => step.kind === kind);
  if (stepIndex < 0) return;

  const nextIndex = isCovered() ? stepIndex : stepIndex + 1;
  whenUncovered(home, () => {
    const hasOpened = openNext(home, nextIndex);
    if (!hasOpened) GValue.isSubscribePoped = false;
  });
}

function openNext(home: HomeUI, from: number): boolean {
  const step = steps.slice(from).find(({ isDue }) => isDue(home));
  step?.open(home, (kind) => checkPopupClose(home, kind));
  return step !== undefined;
}

/** `closed` is missing if the player opened the popup with its button. */
export function popup_loginReward(home: HomeUI, closed?: Closed): void {
  const failed = () => closed?.(LoginReward);
  PanelLoginReward.preloadAnimations();
  const setUp = (popup: PanelLoginReward) => {
    popup.init(closed);
    hideBehind(popup.node, home.node_logo, home.node_bottom);
  };
  openPopupIn('PanelLoginReward', home.node, setUp, failed);
}

export function popupPanelYearGift(home: HomeUI, closed?: Closed): void {
  const gold: Gold = Math.floor((GConfig.getLevelData(TData.getStage())?.giftGold ?? 0) / 2);
  const failed = () => closed?.(YearGift);
  openPopupIn('PanelYearGift', home.node, (popup) => popup.create(YEAR_GIFT_STAMINA, gold, closed), failed);
}

export function popup_passStage(_home: HomeUI, closed: Closed): void {
  openPopup(
    'PanelPassStage',
    (popup) => {
      popup.create(closed);
      GValue.popupPassStage = false;
    },
    () => closed(PassStage),
  );
}

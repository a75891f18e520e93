/** Small buttons of the home screen, such as those for the settings and the login calendar. */
import { Enum_Gb } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { addNode } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { Skeleton } from '../engine';
import { GSDK } from '../platform/GSDK';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import type { HomeUI } from './HomeUI';
import { showButton } from './motions';
import { isCalendarRunning } from './popupChain';
import { openPopup, openPopupIn, preloadPopups } from './popups';

const MENU_GAP = 10;

export function onClickBtnSetting(): void {
  openPopupIn('PanelSetting', GValue.PanelParent, (popup) => {
    popup.node.z = 101;
  });
}

export function setBtnLoginReward(home: HomeUI): void {
  const { node_loginReward: button } = home;
  showButton(button, isCalendarRunning());
  const hasAnimation = button.child('skel') !== null;
  if (!button.active || hasAnimation) return;

  preloadPopups(home, 'PanelLoginReward');
  const skeleton = addNode(button, 'skel').getOrAdd(Skeleton);
  KVTools.loadSkel('images/loginReward/skel_btn_checkin', skeleton, () => {
    if (skeleton.isValid) skeleton.loop('play');
  });
}

/** Shows the seasonal gift's button if the season includes today. `YearGift`: "year*month*day#year*month*day". */
export function refreshYearGift(home: HomeUI): void {
  // a missing number is NaN, so that the comparison below is false
  const midnightOf = (text: string) => {
    const [year = Number.NaN, month = Number.NaN, date = Number.NaN] = KVTools.stringToNumber(text, '*');
    return new Date(year, month - 1, date).getTime();
  };
  const days = GConfig.getGbData(Enum_Gb.YearGift).split('#').map(midnightOf);
  const [first = Number.NaN, last = Number.NaN] = days;

  const now = new Date(GFunc.getCurTimestamp());
  const today = new Date(now.getFullYear(), now.getMonth(), now.getDate()).getTime();

  const isOffered = first <= today && today <= last;
  if (!isOffered) return;
  home.yearGiftNode.active = true;
  preloadPopups(home, 'PanelYearGift');
}

/** Keeps the settings button clear of the menu that some platforms put over the game. */
export function keepSettingsClearOfMenu({ node_setting: button, btn_setting }: HomeUI): void {
  const menu = GSDK.getWxMenuButtonBoundingClientRect();
  if (menu.width > 0) button.x = Math.min(button.x, menu.x - MENU_GAP - (btn_setting.width / 2) * button.scaleX);
}

/** The button for adding the game to the favourites exists only on one platform, until its reward has been claimed. */
export function refresh_addprogram({ node_addprogram: button }: HomeUI): void {
  if (!button.isValid) return;
  if (!GConfig.isWx || TData.get_addProgram_hasGet()) {
    button.destroy();
    return;
  }

  const { x, y, width } = GSDK.getWxMenuButtonBoundingClientRect();
  Object.assign(button, { x: x + 0.25 * width + 48, y: y - 15, active: true });
}
export const click_addprogram = () => openPopup('PanelAddProgram', (popup) => popup.init());

export function onBtnRankClicked(home: HomeUI): void {
  TData.setIsRankClicked(true);
  home.rankRP.active = false;
  openPopupIn('PanelRank', GValue.PanelParent, (popup) => popup.create());
}

/** No button calls this yet. */
export const onBtnExportClicked = () => openPopupIn('PanelExport', GValue.PanelParent, () => {});

export function onBtnCheat(home: HomeUI): void {
  GFunc.load_prefab('prefab/ui/PanelCheat', (prefab) => {
    if (!home.isValid) return;
    const node = prefab.instantiate();
    GFunc.adjustScreen(node);
    home.node.add(node, { z: 111 });
  });
}

/** Downloads the widgets' settings and lists of promoted games. The game collection downloads its own lists. */
import { error } from '../../common/log';
import { settings } from '../../common/settings';
import { engine } from '../../engine';
import { host } from '../../platform/host/host';
import { requestNetWorkJson } from '../QuilloNetWorkUtil';
import { refreshBannerSwitch } from './banners';
import { _genTouTiaoData } from './jumps';
import { gamesForPlayer, readGames } from './lists';
import { BANNER_TYPE, PLAT_TYPE_CHANNELID } from './records';
import { type State, state } from './state';
import { asNumber, asObject, type Values } from './values';

const MORE_GAMES = 8;
/** Number of a list in the download -> the field of `State` that holds the list. */
const listFields: Readonly<Record<number, keyof State>> = {
  1: 'bannnerDatas',
  2: 'itemListDatas',
  3: 'hotListDatas',
  4: 'mainRecDatas',
  5: 'gameBannerDatas',
  7: 'buyListDatas',
  [MORE_GAMES]: 'moreDatas',
  9: 'matrixBannerDatas',
  10: 'fullMatrixScrennDatas',
  11: 'friendInviteGameDatas',
};

/** The address from which settings and lists are downloaded; "" if the gateway's address is not set. */
export function _url(test: boolean): string {
  const { gateway, gatewayTest } = settings.promotion;
  const server = test ? gatewayTest : gateway;
  return server && `${server}/mv-ms-mini-recommend/recommend/show`;
}

/** The first call downloads settings and lists, and calls `done` if that succeeds. Later calls don't try again. */
export function _loadData(done: () => void): void {
  if (state.channelId === PLAT_TYPE_CHANNELID.WeChat) _getWxUserInfo();
  const hasStartedBefore = state.quilloDataReqComplete !== null;
  if (hasStartedBefore) return;

  const { appid, channelId, _userinfo, resVersion: version } = state;
  const body = { appid, channelId, languageType: 1, uid: _userinfo.uid, version, dataType: 0 };
  const download = requestNetWorkJson('POST', _url(state.debug), body)
    .then((reply) => handleResponse(reply, done))
    .catch((fault) => {
      error('no recommended games:', fault);
      state._isLoadFinish = true;
      for (const onError of state._requestErrorCbs) onError();
    });
  state.quilloDataReqComplete = download;
}

/** Asks for the player's gender. Lists that arrive before the response contain only games for both genders. */
function _getWxUserInfo(): void {
  host('wx')?.getUserInfo?.({
    success({ userInfo }) {
      state._userinfo.gender = asNumber(userInfo?.gender) ?? 0;
    },
  });
}

function handleResponse(reply: unknown, done: () => void): void {
  const info = asObject(asObject(reply).info);
  if (!Array.isArray(info.recommendListBos)) throw new Error('中心化没有配置数据');
  const isSwitchedOn = asNumber(info.swith) === 1;
  if (isSwitchedOn) {
    applySettings(info);
    fillLists(info.recommendListBos);
  }

  state._isDataLoaded = true;
  state._isLoadFinish = true;
  done();
  for (const onLoaded of state._loadedCallBacks) onLoaded();

  const bannersTakeTurns = state._bannerType === BANNER_TYPE.SWITCH;
  if (!bannersTakeTurns) return;
  refreshBannerSwitch();
  engine.clock.every(state._banerShowSwitchInterval * 1000, refreshBannerSwitch);
}

/** Missing or unreadable numbers change nothing. Only `_mainPushScale` becomes 1.2 if its number is missing. */
function applySettings(info: Values): void {
  const number = (key: string, current: number) => asNumber(info[key]) ?? current;
  const seconds = (key: string, current: number) => {
    const value = number(key, 0);
    return value > 0 ? value : current;
  };
  /** A missing switch keeps its value. Texts count as true, unless they are empty or a 0. */
  const flag = (key: string, current: boolean) => (key in info ? Boolean(asNumber(info[key]) ?? info[key]) : current);

  state._pageOpen = number('status', state._pageOpen);
  state._bannerType = number('bannerSwith', state._bannerType);
  state._banerShowSwitchInterval = seconds('bannerAutoInterval', state._banerShowSwitchInterval);
  state._bannerCreateInterval = seconds('wxBannerRefresh', state._bannerCreateInterval);
  state._provinceAllow = number('provinceAllow', state._provinceAllow);
  state.mainRecAmount = number('mainRecAmount', state.mainRecAmount);
  state.screenType = number('screenType', state.screenType);
  state._bottomBannerScrollType = number('bottomBannerScrollType', state._bottomBannerScrollType);
  state._mainPushScale = 'mainPushScale' in info ? number('mainPushScale', state._mainPushScale) : 1.2;
  state._bottomBannerCloseBtnHide = flag('bottomBannerCloseBtnHide', state._bottomBannerCloseBtnHide);
  state._bottomBannerNameHide = flag('bottomBannerNameHide', state._bottomBannerNameHide);
  state._mainPushNameHide = flag('mainPushNameHide', state._mainPushNameHide);
}

function fillLists(entries: readonly unknown[]): void {
  const allGames = state.allBeRecommendGames;
  for (const entry of entries) {
    const { type, contentBos } = asObject(entry);
    const items = readGames(contentBos);
    for (const item of items) {
      if (!allGames.has(item.appid)) allGames.set(item.appid, { ...item }); // a copy, because taps set `locationIndex`
    }

    const field = listFields[Number(type)];
    if (!field) {
      error('中心化数据类型错误', type);
      continue;
    }

    const games = gamesForPlayer(items);
    Object.assign(state, { [field]: games });
    if (Number(type) === MORE_GAMES && state.channelId === PLAT_TYPE_CHANNELID.TouTiao)
      state._touTiaoGames.push(...games.map(_genTouTiaoData).filter((entry) => entry !== null));
  }

  // lists in `_nameList` that are still empty get the games of the list MORE_GAMES
  const { moreDatas: moreGames, _nameList: listsToFill } = state;
  if (moreGames.length === 0) return;
  for (const field of listsToFill) {
    if (state[field].length === 0) state[field] = [...moreGames];
  }
}

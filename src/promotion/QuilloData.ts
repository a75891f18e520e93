/** The promotion's data, and functions of the folder `core`, as one object. */
import { log } from '../common/log';
import { engine } from '../engine';
import * as banners from './core/banners';
import * as download from './core/download';
import * as invite from './core/invite';
import * as jumps from './core/jumps';
import * as launch from './core/launch';
import * as lists from './core/lists';
import * as logs from './core/logs';
import { PLAT_TYPE_CHANNELID } from './core/records';
import { PLATFORM, type State, state } from './core/state';
import * as view from './core/view';

export * from './core/records';

/** Starts the promotion, if it may run on this host. Calls after the first do nothing. */
function init(appid = '', resVersion = '', channelId = 0): void {
  if (state.isInit) return;
  log('promotion', state.SdkVersion, appid, resVersion, channelId);
  state.isInit = true;
  state.appid = appid;
  state.resVersion = resVersion || '1.00.00';
  state.channelId = channelId || PLAT_TYPE_CHANNELID.WeChat;
  state._platform = engine.app.os === 'android' ? PLATFORM.Android : PLATFORM.Other;
  launch._loadUid();

  const mayRun = launch.touTiaoChannelCheck();
  if (!mayRun) {
    state.quilloDataReqComplete = Promise.reject('非头条不进行请求，终止');
    // without this, the browser reports an unhandled rejection if no code waits for the promise
    state.quilloDataReqComplete.catch(() => {});
    return;
  }

  logs.startSendingSeenGames();
  download._loadData(banners._initBannerShow);
  launch.initLaunch();
  // after `initLaunch`, which finds out how the player came
  logs.openGameInitLog();
}

export const QuilloData = Object.assign(state, {
  ...lists,
  ...download,
  ...launch,
  ...logs,
  ...jumps,
  ...banners,
  ...view,
  ...invite,
  init,

  setPropertiesValue<K extends keyof State>(field: K, value: State[K]): void {
    state[field] = value;
  },
  getPropertiesValue: <K extends keyof State>(field: K): State[K] => state[field],
  jsonHasKey: (values: object, key: string) => Object.keys(values).includes(key),
  getBottomCloseBtnHide: () => state._bottomBannerCloseBtnHide,
  getBottomNameHide: () => state._bottomBannerNameHide,
  getMainNameHide: () => state._mainPushNameHide,
  getMainNameHideScale: () => state._mainPushScale,
});

Object.assign(globalThis, { QuilloData });

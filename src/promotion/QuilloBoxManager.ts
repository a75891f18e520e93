/** Used if our game serves as a box (an app that offers many games): notes which app has sent the player and which game
 *  the player wants, and opens games. */
import { error, log } from '../common/log';
import { host, type LaunchOptions } from '../platform/host/host';
import { firstGameArgument, jumpPath } from './core/jumps';
import { _loadUid } from './core/launch';
import { formattedNow, sendExposureLog, sendLog } from './core/logs';
import { BI_PAGE_TYPE, type RecommendItem } from './core/records';
import { state } from './core/state';
import { asObject, type Values } from './core/values';

/** The host's "scene" number if another app opened our game. */
const SCENE_FROM_APP = 1037;
const RECOMMEND_TYPE_OF_BOX_JUMPS = 3;

export type TargetGame = Partial<RecommendItem> & { readonly appid: string };
type OnResult = (how: 'success' | 'fail') => void;

const ensureUid = () => {
  if (state._userinfo.uid === '') _loadUid();
};

export const QuilloBoxManager = {
  /** Data that came with the player. It has the sending app's id (`appid`) only if a game is wanted (`togame`). */
  referrerInfo: {} as Values,

  wxLaunch({ referrerInfo, query }: LaunchOptions): void {
    const sender = asObject(referrerInfo);
    const extraData = asObject(sender.extraData);
    if (sender.appId && extraData.togame) this.referrerInfo = { ...extraData, appid: sender.appId };

    const queryValues = asObject(query);
    if (queryValues.appid && queryValues.togame) this.referrerInfo = queryValues;
    const { anChannelId, ioChannelId } = queryValues;
    if (anChannelId) this.referrerInfo = { ...this.referrerInfo, anChannelId, ioChannelId };
  },
  wxOnShow(options: LaunchOptions): void {
    if (options.scene === SCENE_FROM_APP) this.wxLaunch(options);
  },

  sendExposureLog: (item: RecommendItem, location: number): void => sendExposureLog(item, location),

  sendBox2Open(): void {
    ensureUid();
    const { appid, togame } = this.referrerInfo;
    sendLog('box2open', {
      orgAppid: appid || state.appid,
      jumpAppid: togame || state.appid,
      boxAppid: state.appid,
      locationIndex: BI_PAGE_TYPE.BUY_Screen,
      recommendType: 1,
    });
  },

  /** Opens the game, or another box that offers it. If the host can't be asked to do that, returns false, and never
   *  calls `onResult`. */
  navigateToOtherGame(item: TargetGame, onResult: OnResult): boolean {
    const wx = host('wx');
    if (!wx?.navigateToMiniProgram) return false;
    ensureUid();
    const timeOfRequest = formattedNow();

    const gameArgument = firstGameArgument(item as RecommendItem);
    const path = jumpPath(item);
    if (!gameArgument || path === null) return false;

    const sendingApp = this.referrerInfo;
    const wasSentByOtherApp = !!sendingApp.appid;
    const orgAppid = wasSentByOtherApp ? sendingApp.appid : state.appid;
    const userType = sendingApp.userType || 1;
    const otherBox = item.boxAppId && item.boxAppId !== state.appid ? item.boxAppId : null;
    const extraData = {
      togame: item.appid,
      boxAppid: otherBox ?? state.appid,
      orgAppid,
      QuilloFixUID: state._userinfo.uid,
      userType,
      ...gameArgument,
    };

    log('mimiProgramPath:', path);
    log('extraData', Object.keys(extraData));
    wx.navigateToMiniProgram({
      appId: otherBox ?? item.appid,
      ...(path === '' ? {} : { path }),
      extraData,
      success() {
        sendLog(wasSentByOtherApp ? 'jump2app' : 'box2app', {
          userType,
          orgAppid,
          jumpAppid: item.appid,
          boxAppid: sendingApp.boxAppid || state.appid, // without another box, our game is the box
          locationIndex: item.locationIndex ?? sendingApp.locationIndex,
          recommendType: RECOMMEND_TYPE_OF_BOX_JUMPS,
          dt: timeOfRequest,
        });
        onResult('success');
        log('box manager navigateToMiniProgram success');
      },
      fail(fault) {
        error('box manager navigateToMiniProgram fail', fault);
        onResult('fail');
      },
    });
    return true;
  },
};

Object.assign(globalThis, { QuilloBoxManager });

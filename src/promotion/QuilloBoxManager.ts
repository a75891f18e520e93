/** For players who come through a box (an app that offers many games): keeps which app sent them and which game they
 *  want, and opens that game. */
import { error, log } from '../common/log';
import { host, type LaunchOptions } from '../platform/host/host';
import { extraEntry, jumpPath } from './core/jumps';
import { _loadUid } from './core/launch';
import { now, sendExposureLog, sendLog } from './core/logs';
import { BI_PAGE_TYPE, type RecommendItem } from './core/records';
import { state } from './core/state';
import { type Values, valuesOf } from './core/values';

/** The host's "scene" number if another app opened our game. */
const FROM_GAME = 1037;

/** A game to open. If it is in none of the lists, only its app id is known. */
export type Target = Partial<RecommendItem> & { readonly appid: string };
type Told = (how: 'success' | 'fail') => void;

const knowPlayer = () => {
  if (state._userinfo.uid === '') _loadUid();
};

export const QuilloBoxManager = {
  /** What the last app passed on: `appid` is that app, `togame` the game that the player wants. */
  referrerInfo: {} as Values,

  wxLaunch({ referrerInfo, query }: LaunchOptions): void {
    const sender = valuesOf(referrerInfo);
    const extra = valuesOf(sender.extraData);
    const asked = valuesOf(query);
    if (sender.appId && extra.togame) this.referrerInfo = { ...extra, appid: sender.appId };
    if (asked.appid && asked.togame) this.referrerInfo = asked;
    const { anChannelId, ioChannelId } = asked;
    if (anChannelId) this.referrerInfo = { ...this.referrerInfo, anChannelId, ioChannelId };
  },
  wxOnShow(options: LaunchOptions): void {
    if (options.scene === FROM_GAME) this.wxLaunch(options);
  },

  sendExposureLog: (item: RecommendItem, location: number): void => sendExposureLog(item, location),

  sendBox2Open(): void {
    knowPlayer();
    const { appid, togame } = this.referrerInfo;
    sendLog('box2open', {
      orgAppid: appid || state.appid,
      jumpAppid: togame || state.appid,
      boxAppid: state.appid,
      locationIndex: BI_PAGE_TYPE.BUY_Screen,
      recommendType: 1,
    });
  },

  /** Returns false if the jump can't even be requested from the host. Then `told` is never called. */
  navigateToOtherGame(item: Target, told: Told): boolean {
    const wx = host('wx');
    if (!wx?.navigateToMiniProgram) return false;
    knowPlayer();
    const dt = now();
    const from = this.referrerInfo;
    const orgAppid = from.appid || state.appid;
    const userType = from.userType || 1;
    const more = extraEntry(item as RecommendItem);
    if (!more) return false;
    const other = item.boxAppId && item.boxAppId !== state.appid ? item.boxAppId : null;
    const extraData = {
      togame: item.appid,
      boxAppid: other ?? state.appid,
      orgAppid,
      QuilloFixUID: state._userinfo.uid,
      userType,
      ...more,
    };
    const path = jumpPath(item);
    if (path === null) return false;
    log('mimiProgramPath:', path);
    log('extraData', Object.keys(extraData));
    wx.navigateToMiniProgram({
      appId: other ?? item.appid,
      ...(path && { path }),
      extraData,
      success() {
        sendLog(from.appid ? 'jump2app' : 'box2app', {
          userType,
          orgAppid,
          jumpAppid: item.appid,
          boxAppid: from.boxAppid || state.appid,
          locationIndex: item.locationIndex ?? from.locationIndex,
          recommendType: 3,
          dt,
        });
        told('success');
        log('box manager navigateToMiniProgram success');
      },
      fail(fault) {
        error('box manager navigateToMiniProgram fail', fault);
        told('fail');
      },
    });
    return true;
  },
};

Object.assign(globalThis, { QuilloBoxManager });

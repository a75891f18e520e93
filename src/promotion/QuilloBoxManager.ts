/** For games that are opened through a box of games: who sent the player, to which game, and the way on to it. */
import { error, log } from '../common/log';
import { host, type LaunchOptions } from '../platform/host/host';
import { firstGameArgument, jumpPath } from './core/jumps';
import { _loadUid } from './core/launch';
import { formattedTime, sendExposureLog, sendLog } from './core/logs';
import { BI_PAGE_TYPE, type RecommendItem } from './core/records';
import { state } from './core/state';
import { asObject, type Values } from './core/values';

/** The scene of a game that was opened from another one. */
const FROM_GAME = 1037;

/** What is known of a game that is no record of the lists. */
export type Target = Partial<RecommendItem> & { readonly appid: string };
type Told = (how: 'success' | 'fail') => void;

const knowPlayer = () => {
  if (state._userinfo.uid === '') _loadUid();
};

export const QuilloBoxManager = {
  /** Of the game that sent the player, with the game that is wanted. */
  referrerInfo: {} as Values,

  wxLaunch({ referrerInfo, query }: LaunchOptions): void {
    const sender = asObject(referrerInfo);
    const extra = asObject(sender.extraData);
    const asked = asObject(query);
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

  /** Answers whether the host was asked; without that nobody is told. */
  navigateToOtherGame(item: Target, told: Told): boolean {
    const wx = host('wx');
    if (!wx?.navigateToMiniProgram) return false;
    knowPlayer();
    const dt = formattedTime();
    const from = this.referrerInfo;
    const orgAppid = from.appid || state.appid;
    const userType = from.userType || 1;
    const more = firstGameArgument(item as RecommendItem);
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

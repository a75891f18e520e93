/** Functions for videos, reports, vibration and so on. Some of them work only on mini-game platforms. */
import type { Accept, Content, Decline, Title } from '../common/answers';
import type { Enum_Channel, Enum_Loading } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { GConfig } from '../config/GConfig';
import { engine } from '../engine';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import type { LaunchQuery, PlatformAdapter, PlatformFunctions } from './adapter';
import { LMReport } from './LMReport';
import { shellAds } from './shellAds';

/** Platform adapters by channel. In the game only `registerWeChat` adds one. */
export const adapters = new Map<Enum_Channel, new () => PlatformAdapter>();

/** Greatest height, in screen points, of a status bar that doesn't reach into the game. */
export const USUAL_STATUS_BAR = 26;

const ifReporting =
  <A extends unknown[]>(send: (...args: A) => void) =>
  (...args: A): void => {
    if (GConfig.BiReport) send(...args);
  };

const adapter = (): PlatformAdapter | null => GSDK.gameSdk;

/** Functions that only mini-game platforms have. Without such a platform they do nothing, and never call a callback. */
const platformFunctions: PlatformFunctions = {
  initGame: () => adapter()?.initGame(),
  initLogin: (done) => adapter()?.initLogin(done),
  startGameInit: () => adapter()?.startGameInit(),
  checkAuthorize: () => adapter()?.checkAuthorize(),

  preLoadAdver: (point) => adapter()?.preLoadAdver(point),
  preloadCustomAd: () => adapter()?.preloadCustomAd(),
  showCustomAd: () => adapter()?.showCustomAd(),
  hideCustomAd: () => adapter()?.hideCustomAd(),
  preloadMatrixAd: () => adapter()?.preloadMatrixAd(),
  showMatrixAd: () => adapter()?.showMatrixAd(),
  hideMatrixAd: () => adapter()?.hideMatrixAd(),
  preloadGridAd: () => adapter()?.preloadGridAd(),
  showGridAd: () => adapter()?.showGridAd(),
  hideGridAd: () => adapter()?.hideGridAd(),

  setUserCloudStorage: () => adapter()?.setUserCloudStorage(),
  createRank: (view) => adapter()?.createRank(view),
  createNext: (view, galaxy, tier) => adapter()?.createNext(view, galaxy, tier),
  updaetSubDomainCanvas: () => adapter()?.updaetSubDomainCanvas(),
  postMessage: (type, data) => adapter()?.postMessage(type, data),
  checkRecieveGift: () => adapter()?.checkRecieveGift(),
  onRankPageBtnClick: (direction) => adapter()?.onRankPageBtnClick(direction),

  saveData: (key, text) => adapter()?.saveData(key, text),
  close_keyboard: () => adapter()?.close_keyboard(),
  requestSubscribeMessage: (slot) => adapter()?.requestSubscribeMessage(slot),
  OpenCustomerServices: () => adapter()?.OpenCustomerServices(),
  setGameClubShow: (on) => adapter()?.setGameClubShow(on),

  bi_login: ifReporting((name) => adapter()?.bi_login(name)),
  send_bi_appOnce: ifReporting((step) => adapter()?.send_bi_appOnce(step)),
  send_bi_shareOut: ifReporting((point) => adapter()?.send_bi_shareOut(point)),
  send_bi_shareIn: ifReporting((point) => adapter()?.send_bi_shareIn(point)),
  send_bi_adVideo: ifReporting((point, code) => adapter()?.send_bi_adVideo(point, code)),
  send_bi_action: ifReporting((type, value, more) => adapter()?.send_bi_action(type, value, more)),
  send_bi_stage: ifReporting((type, stage) => adapter()?.send_bi_stage(type, stage)),
};

export const GSDK = {
  ...platformFunctions,

  /** Adapter of the mini-game platform; null if `adapters` has none for the channel, and in development. */
  gameSdk: null as PlatformAdapter | null,
  /** Whether the mini-game platform has loaded a video. Its adapter sets this. */
  isAdverReady: false,

  /** Chooses the adapter. Call this at each start, before any other function here. */
  initSdk(): void {
    const Adapter = GConfig.isDevelop ? undefined : adapters.get(GConfig.channel);
    this.gameSdk = Adapter ? new Adapter() : null;
  },

  /** Gets the player's name, if the player agrees. Without a mini-game platform, only returns false. */
  authorize(done: () => void, failed?: () => void): boolean {
    adapter()?.authorize(done, failed);
    return adapter() !== null;
  },
  get authorized(): boolean {
    return adapter()?.authorized ?? false;
  },
  f_get_bInitSDK: () => adapter()?.bInitSDK ?? false,

  // --- The phone, its screen and the platform

  f_is_ios: () => adapter()?.isIOSPlatform ?? engine.app.os === 'ios',
  f_get_curPlatform: () => adapter()?.curPlatform ?? 2,
  get_platform: () => adapter()?.get_platform() ?? 'android',
  getIsIPhoneX: () => adapter()?.getIsIPhoneX() ?? false,
  get_myparam_support: () => adapter()?.myParamSupport ?? true,
  getSystemInfo: () => adapter()?.systemInfo,
  /** How far the phone's status bar reaches into the game, in screen points; 0 or less if it doesn't, or if unknown. */
  get getGameScreenTopOffsetY(): number {
    const info = adapter()?.systemInfo;
    return info ? (info.statusBarHeight ?? 0) - USUAL_STATUS_BAR : 0;
  },
  getWxMenuButtonBoundingClientRect: () =>
    adapter()?.getWxMenuButtonBoundingClientRect() ?? { x: 0, y: 0, width: 0, height: 0 },
  getBannerRealHeight: () => adapter()?.getBannerRealHeight() ?? 0,

  // --- Shares

  /** Opens the platform's dialog for sharing, if it has one. */
  on_share: (title: string, imageUrl: string, query: string, done?: () => void) =>
    adapter()?.onShareBtnClick(title, imageUrl, query, done),
  getShareQuery: () => adapter()?.shareQuery ?? null,
  setShareQuery(query: LaunchQuery | null): void {
    if (this.gameSdk) this.gameSdk.shareQuery = query;
  },

  // --- Videos

  preLoadAdver(point: number): void {
    if (!this.isAdverReady) platformFunctions.preLoadAdver(point);
  },

  /** Shows a video, and tells `closed` whether the reward was earned; true may follow after false. Without a shell,
   *  calls `closed(true)` at once. A shell without a loaded video never calls it: check `isRewardedAdReady` first. */
  showAdver(point: number, closed?: (watched: boolean) => void) {
    KVTools.log('显示广告', point);
    const ads = shellAds();
    if (!ads) return closed?.(true);

    // the shell may call back at any moment, even in a hidden page, so the game waits for its next tick
    const tell = (earned: boolean) => engine.clock.after(0, () => closed?.(earned));
    try {
      ads.showRewardedAd(tell);
    } catch (error) {
      KVTools.error('video error', error);
      tell(false);
    }
  },

  // --- Dialogs, stored files, web pages, buttons, vibration

  /** Shows a dialog. If it can't open, `onCancel` is called. Only mini-game platforms use the last two parameters. */
  show_model(
    title: Title,
    content: Content,
    onConfirm?: Accept,
    onCancel?: Decline,
    cancelText = 'Cancel',
    showCancel = true,
  ) {
    if (this.gameSdk) return this.gameSdk.show_model(title, content, onConfirm, onCancel, cancelText, showCancel);
    GFunc.createPrefabByName('PanelModal', GValue.Root_Canvas, (dialog) =>
      dialog ? dialog.create(title, content, onConfirm, onCancel) : onCancel?.(),
    );
  },

  /** Deletes files that the platform has stored for the game, if it allows that, and calls `done`. */
  clearStorage(done: () => void): void {
    if (this.gameSdk) this.gameSdk.clearStorage(done);
    else done();
  },

  openUrl(url: string): void {
    engine.app.openPage(url);
  },

  showFeedBack: (on: boolean) => adapter()?.showFeedBackBtn(on),
  setAuthorizeBtnShow(_on: boolean): void {},

  /** If the setting `shake` is on, the phone vibrates for a short time, but with `long` not at all. */
  virbrate(long = false): void {
    KVTools.log('振动');
    if (TData.SettingData.shake === 1) engine.app.vibrate(long ? 0 : 20);
  },

  // --- Reports

  /** A step counts as reported even if its report gets lost. */
  sendLoadingReport: ifReporting((step: Enum_Loading) => {
    if (TData.getLoadingReport(step)) return;
    LMReport.sendLoading(step);
    TData.setLoadingReport(step);
  }),
  reportStep(step: Enum_Loading): void {
    this.sendLoadingReport(step);
    this.send_bi_appOnce(step);
  },
  sendLoginReport: ifReporting(LMReport.sendLogin),
  sendGuideReport: ifReporting(LMReport.sendGuide),
  sendOnlineReport: ifReporting(LMReport.sendOnline),
  sendDieCount: ifReporting(LMReport.sendDieInfo),
  sendStageFail: ifReporting(LMReport.sendStageFail),
  sendWeaponLv: ifReporting(LMReport.sendWeaponLev),
  sendAdverCount: ifReporting(LMReport.sendAdverCount),
  sendVideoShow: ifReporting(LMReport.sendVideoShow),
  sendVideoFinish: ifReporting(LMReport.sendVideoFinish),
  sendShareOut: ifReporting(LMReport.sendShareOut),
  sendShareIn: ifReporting(LMReport.sendShareIn),
  sendSaveDataErr: ifReporting(LMReport.sendSaveDataErr),
  sendGameErr: ifReporting(LMReport.sendGameErr),
  sendMainLvup: (level: number) => platformFunctions.send_bi_action(3, 0, level),
  sendSubLvup: (weapon: number, level: number) => platformFunctions.send_bi_action(4, weapon, level),
};

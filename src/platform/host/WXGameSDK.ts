/** Adapter for the mini-game host WeChat: implements functions that `GSDK` calls. Players' ids, login codes and saved
 *  records must not be logged. */
import { Enum_Channel, Enum_Loading } from '../../common/CommonEnum';
import { KVTools } from '../../common/KVTools';
import { settings } from '../../common/settings';
import { engine, type Node, type Rect } from '../../engine';
import { TData } from '../../save/TData';
import type { LaunchQuery, PlatformAdapter } from '../adapter';
import { adapters, GSDK } from '../GSDK';
import { UserAccess } from './authorisation';
import { clearStorage } from './cleaning';
import { Device } from './device';
import { Friends } from './friends';
import { type Host, type HostName, host, inNextTick, type UserInfo } from './host';
import { Service } from './service';
import { TemplateAdShow, templateKinds } from './templateAds';
import { Banner, VideoAds } from './videoAds';

/** The host reports one of these numbers if the game was opened from the player's favourites. */
const FAVOURITES_SCENES = [1089, 1103, 1104];

/** Milliseconds until a failed login is repeated, if the dialog that reports the failure could not open. */
const RETRY_MS = 3000;

/** Differences between the hosts WeChat and QQ. */
export interface HostDifferences {
  readonly host: HostName;
  /** Height of the canvas with the ranking of friends. */
  readonly rankHeight: number;
  /** Version of the host's library that introduced videos and banners; null: the game doesn't check the version. */
  readonly adsSince: string | null;
  readonly loginLogs: readonly [noCode: string, failed: string, ended: string];
}
const WECHAT: HostDifferences = {
  host: 'wx',
  rankHeight: 700,
  adsSince: '2.0.4',
  loginLogs: ['登录失败0！', '登录失败！', '登录完成'],
};

export class WXGameSDK implements PlatformAdapter {
  protected readonly host: Host;
  protected readonly device: Device;
  protected readonly user: UserAccess;
  protected readonly friends: Friends;
  protected readonly service: Service;
  readonly videos: VideoAds;
  readonly banner: Banner;
  private readonly custom: TemplateAdShow;
  private readonly matrix: TemplateAdShow;
  private readonly grid: TemplateAdShow;

  shareQuery: LaunchQuery | null = null;
  private _login_call: ((code: string) => void) | null = null;
  private _userId = '';
  private wasLastFailureRetried = false;

  constructor(protected readonly differences = WECHAT) {
    const found = host(differences.host);
    if (!found) throw new Error(`this page has no host "${differences.host}"`);

    this.host = found;
    this.device = new Device(found);
    this.user = new UserAccess(found, this.device, (info) => this.send_authorize_info(info));
    this.friends = new Friends(found, differences.rankHeight);
    this.service = new Service(found, this.device);
    this.videos = new VideoAds(found, this.device, differences.adsSince);
    this.banner = new Banner(found, this.device, differences.adsSince, this.videos);
    this.custom = new TemplateAdShow(found, this.device, templateKinds.custom);
    this.matrix = new TemplateAdShow(found, this.device, templateKinds.matrix);
    this.grid = new TemplateAdShow(found, this.device, templateKinds.grid);
  }

  // --- Start and login

  initGame(): void {}
  startGameInit(): void {
    this.restartMusic();
    // the service that sends subscribe messages needs the player's id
    if (settings.host.subscribe) this.fetchAndKeepOpenId();
  }
  get bInitSDK(): boolean {
    return false;
  }
  /** A phone call or another app may have silenced the music. */
  protected restartMusic(): void {
    engine.audio.silenceMusic(true);
    engine.audio.silenceMusic(false);
  }

  protected reportLoginStep(step: Enum_Loading): void {
    GSDK.reportStep(step);
  }

  initLogin(done: (code: string) => void): void {
    this._login_call = done;
    this.reportLoginStep(Enum_Loading.WXLogin);
    this.login();
  }
  private login(): void {
    const [noCodeText, failedText, endedText] = this.differences.loginLogs;

    const inNextTickIfCurrent = (fn: () => void) =>
      inNextTick(() => {
        // if the game has restarted meanwhile, it logs in with a new adapter
        const isReplaced = GSDK.gameSdk !== null && GSDK.gameSdk !== this;
        if (!isReplaced) fn();
      });

    const askToRetry = (reason: string, message?: string) => {
      KVTools.error(reason, message);
      const retry = () => this.login();
      // the dialog has no cancel button: `retryLater` is for a dialog that can't open
      const retryLater = () => engine.clock.after(RETRY_MS, retry);

      const showCancel = false;
      GSDK.show_model('Hint', 'Login failed, please log in again', retry, retryLater, 'Cancel', showCancel);
    };

    this.host.login?.({
      success: ({ code, errMsg }) =>
        inNextTickIfCurrent(() => {
          if (!code) return askToRetry(noCodeText, errMsg);
          GSDK.startGameInit();
          this.reportLoginStep(Enum_Loading.WXLoginSuc);
          this._login_call?.(code);
        }),
      fail: (error) => inNextTickIfCurrent(() => askToRetry(failedText, (error as { errMsg?: string })?.errMsg)),
      complete: () => KVTools.warn(endedText),
    });
  }

  // --- The player's name

  get authorized(): boolean {
    return this.user.granted;
  }
  /** Stores the player's name and image; nothing is sent. */
  protected send_authorize_info({ nickName = '', avatarUrl = '' }: UserInfo): void {
    TData.setUserInfo(nickName, avatarUrl);
  }
  authorize(done: () => void, failed?: () => void): void {
    this.user.fetchNameIfAllowed(done, () => this.user.showFullScreenButton(done, failed));
  }
  checkAuthorize(): void {
    this.user.fetchNameIfAllowed(
      () => {},
      () => this.createAuthorizeBtn(),
    );
  }
  /** Overridden for QQ, where a small button asks for the player's name. */
  protected createAuthorizeBtn(): void {}
  setAuthorizeBtnShow(on: boolean): void {
    if (!on) return;
    this.createAuthorizeBtn();
    KVTools.error('authorizeBtn show');
  }

  // --- The phone: its data, storage, vibration, keyboard, dialogs

  get systemInfo() {
    return this.device.system;
  }
  get_platform(): string {
    return this.device.system.platform ?? '';
  }
  getIsIPhoneX(): boolean {
    return this.device.isIphoneX;
  }
  getWxMenuButtonBoundingClientRect(): Readonly<Rect> {
    return this.device.menuButtonRect();
  }
  get isIOSPlatform(): boolean {
    return this.device.isIos;
  }
  get curPlatform(): number {
    return this.isIOSPlatform ? 2 : 1;
  }
  get myParamSupport(): boolean {
    const version = this.device.system.version ?? '';
    return KVTools.version_compare(version, this.isIOSPlatform ? '6.7.1' : '6.7.2') >= 0;
  }

  /** Tries again after the first failure, the third, the fifth and so on. Only failures reported at once count. */
  saveData(key: string, text: string): void {
    KVTools.error(`${this.differences.host}.setStorage`, key);
    let hasFailed = false;
    const fail = () => {
      hasFailed = true;
    };
    this.host.setStorage?.({ key, data: text, fail });

    // a failure that the host reports only after `setStorage` has returned is ignored
    if (!hasFailed) return;

    const mayRetry = !this.wasLastFailureRetried;
    this.wasLastFailureRetried = mayRetry;
    if (mayRetry) this.saveData(key, text);
    KVTools.error('保存数据出错--', key);
    GSDK.sendSaveDataErr(`1-${key}`);
  }
  get_data(key: string): unknown {
    return this.host.getStorageSync?.(key) || '';
  }
  virbrate(long = false): void {
    if (long) this.host.vibrateLong?.({});
    else this.host.vibrateShort?.({});
  }
  close_keyboard(): void {
    this.host.hideKeyboard?.({ fail: (error) => KVTools.warn((error as { errMsg?: string })?.errMsg) });
  }
  copy_to_clipboard(text: string): void {
    this.host.setClipboardData?.({ data: text });
  }
  clearStorage(done: () => void): void {
    clearStorage(this.host, () => inNextTick(done));
  }

  show_model(
    title: string,
    content: string,
    onConfirm?: () => void,
    onCancel?: () => void,
    cancelText = 'Cancel',
    showCancel = true,
  ): void {
    const fail = () => inNextTick(() => onCancel?.());
    if (!this.host.showModal) fail();
    this.host.showModal?.({
      title,
      content,
      cancelText,
      showCancel,
      success: ({ confirm, cancel }) =>
        inNextTick(() => {
          if (confirm) onConfirm?.();
          else if (cancel) onCancel?.();
        }),
      fail,
    });
  }

  // --- Shares and favourites

  onShareBtnClick(title: string, imageUrl: string, query: string, done?: () => void): void {
    let waiting = done;
    const success = () =>
      inNextTick(() => {
        const shared = waiting;
        waiting = undefined;
        shared?.();
      });
    this.host.shareAppMessage?.({ title, imageUrl, query, success });
  }
  /** If the game was opened from the favourites, notes that for the reward in `PanelAddProgram`. */
  checkEnterType(scene: unknown): void {
    if (FAVOURITES_SCENES.includes(Number.parseInt(String(scene), 10))) TData.set_addProgram_enter(1);
  }

  // --- Ads

  preLoadAdver(slot: number): void {
    this.videos.preLoadAdver(slot);
  }
  getBannerRealHeight(): number {
    return this.banner.height;
  }
  preloadCustomAd(): void {
    this.custom.load();
  }
  showCustomAd(): void {
    this.custom.show();
  }
  hideCustomAd(): void {
    this.custom.hide();
  }
  preloadMatrixAd(): void {
    this.matrix.load();
  }
  showMatrixAd(): void {
    this.matrix.show();
  }
  hideMatrixAd(): void {
    this.matrix.hide();
  }
  preloadGridAd(): void {
    this.grid.load();
  }
  showGridAd(): void {
    this.grid.show();
  }
  hideGridAd(): void {
    this.grid.hide();
  }

  // --- Friends

  setUserCloudStorage(): void {
    this.friends.setUserCloudStorage();
  }
  createRank(view: Node): void {
    this.friends.prepareRank(view);
    this.fetchAndKeepOpenId((id) => this.friends.postMessage('rank', { value: id }));
    this.friends.startRewardingSentGifts();
  }
  private fetchAndKeepOpenId(known?: (id: string) => void): void {
    this.friends.askOpenId((id) => {
      this._userId = id;
      known?.(id);
    });
  }
  createNext(view: Node, galaxy: number, tier: number): void {
    this.friends.createNext(view, galaxy, tier);
  }
  updaetSubDomainCanvas(): void {
    this.friends.refresh();
  }
  postMessage(type: string, data: unknown): void {
    this.friends.postMessage(type, { data });
  }
  onRankPageBtnClick(direction: number): void {
    this.friends.turnPage(direction);
  }
  checkRecieveGift(): void {
    this.friends.checkRecieveGift();
  }

  // --- Subscribe messages, customer service, club, feedback

  requestSubscribeMessage(slot: number): void {
    this.service.requestSubscribeMessage(slot, this._userId);
  }
  OpenCustomerServices(): void {
    this.service.openCustomerServices('Tolvane.io');
  }
  setGameClubShow(on: boolean): void {
    this.service.setGameClubShow(on);
  }
  showFeedBackBtn(on: boolean): void {
    this.service.showFeedBackBtn(on);
  }

  // --- Events for the host's statistics: this adapter sends none

  bi_login(_name?: string): void {}
  send_bi_appOnce(): void {}
  send_bi_shareOut(): void {}
  send_bi_shareIn(): void {}
  send_bi_adVideo(): void {}
  send_bi_action(): void {}
  send_bi_stage(): void {}
}

export function registerWeChat(): void {
  if (host('wx')) adapters.set(Enum_Channel.WeiXin, WXGameSDK);
  else console.error('no host "wx" around this page');
}

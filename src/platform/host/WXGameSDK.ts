/** The game as a guest of the WeChat host: what the facade asks of a platform, put to the host's own calls. Its answers
 *  come between two ticks, so each is handed into the next one. Ids, codes and stored values are never logged. */
import { Enum_Channel, Enum_Loading } from '../../common/CommonEnum';
import { KVTools } from '../../common/KVTools';
import { settings } from '../../common/settings';
import { engine, type Node, type Rect } from '../../engine';
import { TData } from '../../save/TData';
import type { LaunchQuery, PlatformAdapter } from '../adapter';
import { adapters, GSDK } from '../GSDK';
import { clearStorage } from './cleaning';
import { Device } from './device';
import { Friends } from './friends';
import type { Authorisation, Host, HostButton, HostName, UserInfo } from './host';
import { host } from './host';
import { TemplateAdShow, templateKinds } from './templateAds';
import { Banner, VideoAds } from './videoAds';

/** Launches from the player's favourites. */
const FAVOURITES = [1089, 1103, 1104];
/** Places of the host's buttons were drawn for this screen. */
const DRAWN = { width: 720, height: 1280 };
const TRANSPARENT = '#00000000';

const later = (fn: () => void) => void engine.clock.after(0, fn);

export class WXGameSDK implements PlatformAdapter {
  protected readonly host: Host;
  protected readonly device: Device;
  protected readonly friends: Friends;
  readonly videos: VideoAds;
  readonly banner: Banner;
  private readonly custom: TemplateAdShow;
  private readonly matrix: TemplateAdShow;
  private readonly grid: TemplateAdShow;

  protected m_authorize = false;
  protected m_shareQuery: LaunchQuery | null = null;
  private _login_call: ((code: string) => void) | null = null;
  private _userId = '';
  private failedSaves = 0;
  private fullButton: HostButton<Authorisation> | null = null;
  private club: HostButton | null = null;
  private feedBackBtn: HostButton | null = null;

  constructor(name: HostName = 'wx', rankHeight = 700, adsSince: string | null = '2.0.4') {
    const found = host(name);
    if (!found) throw new Error(`this page has no host "${name}"`);
    this.host = found;
    this.device = new Device(found);
    this.friends = new Friends(found, rankHeight);
    this.videos = new VideoAds(found, this.device, adsSince);
    this.banner = new Banner(found, this.device, adsSince, this.videos);
    this.custom = new TemplateAdShow(found, this.device, templateKinds.custom);
    this.matrix = new TemplateAdShow(found, this.device, templateKinds.matrix);
    this.grid = new TemplateAdShow(found, this.device, templateKinds.grid);
  }

  // --- Start and login

  initGame(): void {}
  startGameInit(): void {
    this.wakeAudio();
  }
  /** After a call or another app the music may hang: it begins anew. */
  protected wakeAudio(): void {
    engine.audio.holdMusic(true);
    engine.audio.holdMusic(false);
  }

  protected report(step: Enum_Loading): void {
    GSDK.sendLoadingReport(step);
    GSDK.send_bi_appOnce(step);
  }

  initLogin(done: (code: string) => void): void {
    this._login_call = done;
    this.report(Enum_Loading.WXLogin);
    this.login();
  }
  /** Until it succeeds: the player can only try again. */
  private login(): void {
    const failed = (reason?: string) => {
      KVTools.error('login failed:', reason);
      GSDK.show_model('Hint', 'Login failed, please log in again', () => this.login(), undefined, 'Cancel', false);
    };
    this.host.login?.({
      success: ({ code, errMsg }) =>
        later(() => {
          if (!code) return failed(errMsg);
          GSDK.startGameInit();
          this.report(Enum_Loading.WXLoginSuc);
          this._login_call?.(code);
        }),
      fail: (error) => later(() => failed((error as { errMsg?: string })?.errMsg)),
    });
  }

  // --- The player's name

  get authorized(): boolean {
    return this.m_authorize;
  }
  protected send_authorize_info({ nickName = '', avatarUrl = '' }: UserInfo): void {
    TData.setUserInfo(nickName, avatarUrl);
  }
  private accept(info: UserInfo): void {
    this.m_authorize = true;
    this.send_authorize_info(info);
  }

  /** By what the player has allowed already, else by a tap anywhere on the screen. */
  authorize(done: () => void, failed?: () => void): boolean {
    this.readUser(
      (info) => {
        this.accept(info);
        done();
      },
      () => this.askForTap(done, failed),
    );
    return this.m_authorize;
  }
  checkAuthorize(): void {
    this.readUser(
      (info) => this.accept(info),
      () => this.createAuthorizeBtn(),
    );
  }
  /** Hosts with a small button for it show it. */
  protected createAuthorizeBtn(): void {}

  private readUser(known: (info: UserInfo) => void, unknown: () => void): void {
    const fail = () => later(unknown);
    const success = ({ userInfo }: { readonly userInfo?: UserInfo }) =>
      later(() => (userInfo ? known(userInfo) : unknown()));
    this.host.getSetting?.({
      fail,
      success: ({ authSetting }) => {
        if (authSetting['scope.userInfo']) this.host.getUserInfo?.({ success, fail });
        else fail();
      },
    });
  }

  private tapped: ((result: Authorisation) => void) | null = null;
  private askForTap(done: () => void, failed?: () => void): void {
    const { screenWidth: width, screenHeight: height } = this.device.system;
    this.fullButton ??= this.addUserButton({ left: 0, top: 0, width, height }, '#ffffff');
    const button = this.fullButton;
    if (!button) return;
    if (this.tapped) button.offTap?.(this.tapped);
    this.tapped = (result) =>
      later(() => {
        button.hide();
        if (!result.encryptedData) return failed?.();
        this.accept(result.userInfo ?? {});
        done();
      });
    button.show();
    button.onTap?.(this.tapped);
  }
  protected addUserButton(
    box: Readonly<Record<'left' | 'top' | 'width' | 'height', number>>,
    color: string,
  ): HostButton<Authorisation> | null {
    const look = { backgroundColor: TRANSPARENT, color, fontSize: 20, textAlign: 'center', lineHeight: box.height };
    return this.host.createUserInfoButton?.({ type: 'text', text: '', style: { ...box, ...look } }) ?? null;
  }

  // --- The device

  getSystemInfo() {
    return this.device.system;
  }
  getGameScreenTopOffsetY(): number {
    return (this.device.system.statusBarHeight ?? 0) - 26;
  }
  getWxMenuButtonBoundingClientRect(): Readonly<Rect> {
    return this.device.menuButton();
  }
  get isIOSPlatform(): boolean {
    return this.device.isIos;
  }
  get curPlatform(): number {
    return this.isIOSPlatform ? 2 : 1;
  }
  /** Whether the host hands on the parameters of a share. */
  get myParamSupport(): boolean {
    const version = this.device.system.version ?? '';
    return KVTools.version_compare(version, this.isIOSPlatform ? '6.7.1' : '6.7.2') >= 0;
  }

  /** Tried twice; each failure is told. */
  saveData(key: string, text: string): void {
    try {
      this.host.setStorage?.({ key, data: text });
    } catch (error) {
      this.failedSaves++;
      if (this.failedSaves > 1) this.failedSaves = 0;
      else this.saveData(key, text);
      KVTools.error('保存数据出错--', key, error instanceof Error ? error.name : '');
      GSDK.sendSaveDataErr(`1-${key}`);
    }
  }
  get_data(key: string): unknown {
    try {
      return this.host.getStorageSync?.(key) || '';
    } catch (error) {
      KVTools.error('getStorageSync', key, error instanceof Error ? error.name : '');
      return '';
    }
  }
  virbrate(long: boolean): void {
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
    clearStorage(this.host, () => later(done));
  }

  show_model(
    title: string,
    content: string,
    onConfirm?: () => void,
    onCancel?: () => void,
    cancelText = 'Cancel',
    showCancel = true,
  ): void {
    this.host.showModal?.({
      title,
      content,
      cancelText,
      showCancel,
      success: ({ confirm, cancel }) =>
        later(() => {
          if (confirm) onConfirm?.();
          else if (cancel) onCancel?.();
        }),
    });
  }

  // --- Shares

  on_share(title: string, imageUrl: string, query: string, done?: () => void): void {
    this.host.shareAppMessage?.({ title, imageUrl, query, success: () => later(() => done?.()) });
  }
  getShareQuery(): LaunchQuery | null {
    return this.m_shareQuery;
  }
  setShareQuery(query: LaunchQuery | null): void {
    this.m_shareQuery = query;
  }
  protected checkEnterType(scene: unknown): void {
    if (FAVOURITES.includes(Number.parseInt(String(scene), 10))) TData.set_addProgram_enter(1);
  }

  // --- Ads

  preLoadAdver(slot: number): void {
    this.videos.preLoadAdver(slot);
  }
  getBannerRealHeight(): number {
    return this.banner.height;
  }
  preloadCustomAd(): void {
    this.custom.create();
  }
  showCustomAd(): void {
    this.custom.show();
  }
  hideCustomAd(): void {
    this.custom.hide();
  }
  preloadMatrixAd(): void {
    this.matrix.create();
  }
  showMatrixAd(): void {
    this.matrix.show();
  }
  hideMatrixAd(): void {
    this.matrix.hide();
  }
  preloadGridAd(): void {
    this.grid.create();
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
    this.friends.showRank(view);
    this.friends.askOpenId((id) => {
      this._userId = id;
      this.friends.postMessage('rank', { value: id });
    });
    this.friends.rewardGiving();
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
  onRankPageBtnClick(page: number): void {
    this.friends.turnPage(page);
  }
  checkRecieveGift(): void {
    this.friends.checkRecieveGift();
  }

  // --- Service

  /** Asks whether the game may write to the player, and registers a yes. */
  requestSubscribeMessage(slot: number): void {
    const { subscribe, subscribeGame: gameId, templates } = settings.host;
    const template = templates[slot - 1];
    if (!this._userId) return;
    if (!template || !subscribe) {
      KVTools.log('no subscribe messages');
      return;
    }
    const data = { gameId, templateIds: [template], uid: this._userId };
    const url = `${subscribe}/mv-ms-pay/subscribe/receivemsg`;
    this.host.requestSubscribeMessage?.({
      tmplIds: [template],
      success: () => this.host.request?.({ url, method: 'POST', data }),
    });
  }
  OpenCustomerServices(): void {
    this.host.openCustomerServiceConversation?.({
      showMessageCard: true,
      sendMessageTitle: 'Tolvane.io',
      sendMessageImg: settings.host.servicePicture,
    });
  }

  setGameClubShow(on: boolean): void {
    const { screenWidth: width, screenHeight: height } = this.device.system;
    const size = 0.0614 * width;
    const [left, top] = [(670 / DRAWN.width) * width - size / 2, (285 / DRAWN.height) * height - size];
    if (this.device.knows('2.0.3'))
      this.club ??=
        this.host.createGameClubButton?.({ icon: 'green', style: { left, top, width: size, height: size } }) ?? null;
    if (on) this.club?.show();
    else this.club?.hide();
  }

  showFeedBackBtn(on: boolean): void {
    this.feedBackBtn ??= this.createFeedBackBtn();
    if (on) this.feedBackBtn?.show();
    else this.feedBackBtn?.hide();
  }
  private createFeedBackBtn(): HostButton | null {
    const { scale, system } = this.device;
    const style = {
      left: system.screenWidth / 2 + 60 * scale.x,
      top: system.screenHeight / 2 + 80 * scale.y,
      width: 80 * scale.y,
      height: 80 * scale.x,
      textAlign: 'center',
    };
    try {
      const image = settings.host.feedbackPicture;
      return this.host.createFeedbackButton?.({ type: 'image', image, style }) ?? null;
    } catch (error) {
      KVTools.error('feedBackBtn err', error);
      return null;
    }
  }

  // --- The maker's statistics hear nothing from here

  bi_login(_name?: string): void {}
  send_bi_appOnce(): void {}
  send_bi_shareOut(): void {}
  send_bi_shareIn(): void {}
  send_bi_adVideo(): void {}
  send_bi_action(): void {}
  send_bi_stage(): void {}
}

/** From now on the facade finds this host, if the page has it. */
export function beGuest(): void {
  if (host('wx')) adapters.set(Enum_Channel.WeiXin, WXGameSDK);
  else console.error('no host "wx" around this page');
}

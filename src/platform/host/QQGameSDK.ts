/** Adapter for the mini-game host QQ, based on the one for WeChat. No channel uses it yet. */
import { idFromLink } from '../../common/cells';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { settings } from '../../common/settings';
import type { Node } from '../../engine';
import { TData } from '../../save/TData';
import { ADShareMgr } from '../ADShareMgr';
import { USUAL_STATUS_BAR } from '../GSDK';
import { inNextTick, type LaunchOptions } from './host';
import { WXGameSDK } from './WXGameSDK';

/** Finds the value of the parameter "cid" in a query like "a=1&cid=x%26y". The value is still encoded. */
const CHANNEL_CODE = /(?:^|&)cid=([^&]*)/;

export class QQGameSDK extends WXGameSDK {
  m_qqSceneID: unknown = -1;
  private b_initQQSDK = false;

  constructor() {
    const login = ['QQ-登录失败0！', 'QQ-登录失败！', 'QQ-登录完成'] as const;
    super({ host: 'qq', rankHeight: 820, adsSince: null, loginLogs: login });
  }
  protected override reportLoginStep(): void {}

  // --- Start and shares

  /** Saves the code of the channel from which the player came: the parameter `cid` of the query, or of a second query,
   *  which is encoded in the parameter `scene`. */
  override initGame(): void {
    const launch = this.host.getLaunchOptionsSync?.();
    if (!launch) return;
    this.checkEnterType();

    const query = launch.query ?? {};
    // only the keys of the query, because some of its values may identify players
    KVTools.warn('scene:', launch.scene, Object.keys(query).join());

    const { scene: encodedQuery, cid } = query;
    const secondQuery = decodeLinkValue(encodedQuery) ?? '';
    const encodedCode = CHANNEL_CODE.exec(secondQuery)?.[1];
    if (encodedCode !== undefined) saveCid('enter-channel-code:', decodeLinkValue(encodedCode));
    else if (cid !== undefined) saveCid('enter-channel-cid:', String(cid));
  }
  override checkEnterType(): void {}

  override startGameInit(): void {
    if (this.b_initQQSDK) return;
    this.initLaunch();
    this.b_initQQSDK = true;

    const { statusBarHeight = 0 } = this.systemInfo;
    KVTools.error('top bar000,', statusBarHeight);
    GValue.Has_TopBar = statusBarHeight - USUAL_STATUS_BAR > 0;
    this.host.onAudioInterruptionEnd?.(() => inNextTick(() => this.restartMusic()));
  }
  override get bInitSDK(): boolean {
    return this.b_initQQSDK;
  }
  /** From now on, `shareBackGame` is called when the player returns from sharing. The host may report the return at any
   *  moment, so the call waits for the game's next tick. */
  private initLaunch(): void {
    this.host.onShow?.(({ scene }) => {
      KVTools.warn('切回游戏--', scene);
      this.m_qqSceneID = scene;
      this.checkEnterType();

      inNextTick(() => {
        // the host may report the player's return several times, but each share is decided only once
        const isDecided = ADShareMgr.ShareShowTime <= 0;
        if (isDecided) return;

        ADShareMgr.shareBackGame();
        ADShareMgr.ShareShowTime = 0;
      });
    });
    this.host.onHide?.(() => KVTools.warn('qq onHide'));
  }
  initShareMenu(): void {
    this.host.showShareMenu?.({ withShareTicket: false });
  }
  /** If the game was opened from a share, stores its parameters and, if they say so, who invited the player. */
  setShareJson({ query }: LaunchOptions): void {
    this.shareQuery = query?.shareID === undefined ? null : query;
    const invite = idFromLink(this.shareQuery?.inviteid);
    if (invite === null) return;
    GValue.inviteId = invite;
    KVTools.warn('invite id = ', 'known');
  }
  override onShareBtnClick(...share: Parameters<WXGameSDK['onShareBtnClick']>): void {
    KVTools.warn('share:qq');
    super.onShareBtnClick(...share);
  }

  // --- Other functions that work differently on QQ

  protected override send_authorize_info(): void {}
  protected override createAuthorizeBtn(): void {
    this.user.showSmallButton();
  }
  override get isIOSPlatform(): boolean {
    return this.device.system.platform === 'ios';
  }

  override createRank(view: Node): void {
    this.friends.prepareRank(view);
    this.friends.postMessage('rank', { openId: TData.getUserID() });
  }
  override bi_login(nickName = ''): void {
    this.host.tarnel?.login?.({ nickName });
  }
  override OpenCustomerServices(): void {
    this.service.openCustomerServices(settings.host.qqServiceTitle);
  }

  // --- Functions that do nothing on QQ, except that `clearStorage` calls `done`

  override checkRecieveGift(): void {}
  override requestSubscribeMessage(): void {}
  override showFeedBackBtn(): void {}
  override clearStorage(done: () => void): void {
    done();
  }
  override preloadCustomAd(): void {}
  override showCustomAd(): void {}
  override hideCustomAd(): void {}
  override preloadMatrixAd(): void {}
  override showMatrixAd(): void {}
  override hideMatrixAd(): void {}
  override preloadGridAd(): void {}
  override showGridAd(): void {}
  override hideGridAd(): void {}
}

/** Longer texts are no channel codes, and could fill the storage. */
const MAX_CODE_LENGTH = 64;

function saveCid(logText: string, code: string | null): void {
  if (code === null || code.length > MAX_CODE_LENGTH) return;
  KVTools.log(logText, code);
  // at startup the record hasn't been read yet, so saving the code would overwrite it with an empty record
  TData.readLastData();
  TData.saveCid(code);
}

/** Returns null if the value is undefined or can't be decoded. */
function decodeLinkValue(value: unknown): string | null {
  if (value === undefined) return null;
  try {
    return decodeURIComponent(String(value));
  } catch {
    return null;
  }
}

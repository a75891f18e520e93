/** The game as a guest of the QQ host: like WeChat, but for what stands here. No channel starts it yet. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import type { Node } from '../../engine';
import { TData } from '../../save/TData';
import { ADShareMgr } from '../ADShareMgr';
import type { Authorisation, HostButton, LaunchOptions } from './host';
import { WXGameSDK } from './WXGameSDK';

/** A value behind "cid=" at the start or after "&". */
const CHANNEL = /(?:^|&)cid=([^&]*)/;

export class QQGameSDK extends WXGameSDK {
  m_qqSceneID: unknown = -1;
  private b_initQQSDK = false;
  private smallButton: HostButton<Authorisation> | null = null;
  private small: ((result: Authorisation) => void) | null = null;

  constructor() {
    super('qq', 820, null);
  }
  protected override report(): void {}

  // --- Start

  /** The channel from which the player came. */
  override initGame(): void {
    const launch = this.host.getLaunchOptionsSync?.();
    const { scene, cid } = launch?.query ?? {};
    const code = CHANNEL.exec(unescaped(scene) ?? '')?.[1];
    if (code !== undefined) this.saveCid(unescaped(code));
    else if (cid !== undefined) this.saveCid(String(cid));
  }
  private saveCid(code: string | null): void {
    if (code !== null) TData.saveCid(code);
  }

  override startGameInit(): void {
    if (this.b_initQQSDK) return;
    this.b_initQQSDK = true;
    this.initLaunch();
    GValue.Has_TopBar = this.getGameScreenTopOffsetY() > 0;
    this.host.onAudioInterruptionEnd?.(() => this.wakeAudio());
  }
  private initLaunch(): void {
    this.host.onShow?.((options) => {
      this.m_qqSceneID = options.scene;
      if (ADShareMgr.ShareShowTime <= 0) return;
      ADShareMgr.shareBackGame();
      ADShareMgr.ShareShowTime = 0;
    });
    this.host.onHide?.(() => KVTools.warn('qq onHide'));
  }
  initShareMenu(): void {
    this.host.showShareMenu?.({ withShareTicket: false });
  }
  /** Who invited the player, when the game was opened from a share. */
  setShareJson({ query }: LaunchOptions): void {
    this.m_shareQuery = query?.shareID === undefined ? null : query;
    const invite = this.m_shareQuery?.inviteid;
    if (/^\d+$/.test(String(invite))) GValue.inviteId = Number(invite);
  }

  // --- The player

  protected override send_authorize_info(): void {}
  /** A small one beside the middle of the screen. */
  protected override createAuthorizeBtn(): void {
    const { scale, system } = this.device;
    const box = {
      left: 13 * scale.x,
      top: system.screenHeight / 2 + 4 * scale.y,
      width: 72 * scale.y,
      height: 72 * scale.x,
    };
    this.smallButton ??= this.addUserButton(box, '#000000');
    const button = this.smallButton;
    if (!button) return;
    if (this.small) button.offTap?.(this.small);
    this.small = ({ encryptedData }) => {
      if (!encryptedData) return;
      this.m_authorize = true;
      button.hide();
    };
    button.show();
    button.onTap?.(this.small);
  }
  setAuthorizeBtnShow(on: boolean): void {
    if (on) this.createAuthorizeBtn();
  }
  override get isIOSPlatform(): boolean {
    return this.device.system.platform === 'ios';
  }

  override createRank(view: Node): void {
    this.friends.showRank(view);
    this.friends.postMessage('rank', { openId: TData.getUserID() });
  }
  override bi_login(nickName = ''): void {
    this.host.tarnel?.login?.({ nickName });
  }

  // --- What this host does not have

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

/** A text from a link, or null when its escapes are broken. */
function unescaped(value: unknown): string | null {
  if (value === undefined) return null;
  try {
    return decodeURIComponent(String(value));
  } catch {
    return null;
  }
}

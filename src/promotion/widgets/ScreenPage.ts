/** A page with one game's picture: at the start of a game that was opened for another one, or before a jump, for which it
 *  stands over everything until the jump has ended. */
import { error, log } from '../../common/log';
import { addNode } from '../../common/widgets/parts';
import { Component, engine, type Node } from '../../engine';
import { host, type LaunchOptions } from '../../platform/host/host';
import { closeGamePage as closeLastPage } from '../core/jumps';
import { asObject } from '../core/values';
import { QuilloBoxManager, type Target } from '../QuilloBoxManager';
import { QuilloData, type RecommendItem } from '../QuilloData';
import { Landing } from './landing';
import type { Made } from './makeFactory';
import { defineWidget, fromMiddle, visible } from './ui';

/** Over everything that the game has. */
const TOP = 32_767;

export interface ScreenPageOptions extends Made {
  /** 1: at the start, 2: before a jump. */
  pageType?: number;
  gameSceneName?: string;
  launch?: LaunchOptions;
  /** In place of a scene. */
  customEnterGame?: () => void;
  gamePageData?: RecommendItem;
  /** Called once, whatever happens. */
  gamePageComplete?: ((shown?: number) => void) | undefined;
  /** Hears 1 when the page shows, and 0 when it closes. */
  gamePageUiState?: ((state: number) => void) | null;
}

export class QuilloUI_ScreenPage extends Component {
  readonly landing = new Landing(this.node);
  private options: ScreenPageOptions = {};
  private luodiInfo: Target | null = null;
  private entered = false;
  private closed = false;
  private readonly onShow = (options: LaunchOptions): void => {
    QuilloBoxManager.wxOnShow(options);
    this.find(options);
  };

  DIY(options: ScreenPageOptions): void {
    this.options = { ...options };
  }

  override start(): void {
    const { width, height } = visible();
    log(`sw:${width},sh:${height}`);
    if (this.options.pageType === 2) {
      Object.assign(this.node, fromMiddle(this.node.parent!));
      this.beforeJump();
    } else this.atStart();
  }

  // --- At the start of the game

  private atStart(): void {
    this.landing.onTap(() => this.tap(), this);
    const refused = () => this.withoutLists();
    (QuilloData.quilloDataReqComplete ?? Promise.reject()).then(() => this.isValid && this.look(), refused);
  }

  private look(): void {
    const wx = host('wx');
    const { launch = {} } = this.options;
    if (!wx) {
      this.enterGame();
      return;
    }
    // it listens first: who enters the game at once listens no more
    wx.onShow?.(this.onShow);
    QuilloBoxManager.wxLaunch(launch);
    this.find(launch);
  }

  private find({ query }: LaunchOptions): void {
    const { togame } = QuilloBoxManager.referrerInfo;
    const item = togame ? QuilloData.getDataFromAllGameObj(`${togame}`) : undefined;
    if (!item) {
      log(togame ? '没发现落地页data' : '没发现落地页appid', togame);
      this.enterGame();
      return;
    }
    const shown = () => {
      // not before: a tap opens the game that is seen
      this.luodiInfo = this.withChannels(item, query);
      QuilloBoxManager.sendBox2Open();
    };
    this.landing.show(item.newPush, item.iconImg, shown, () => this.close());
  }
  private withChannels(target: Target, query: unknown): Target {
    const { anChannelId, ioChannelId } = asObject(query) as Pick<Target, 'anChannelId' | 'ioChannelId'>;
    return anChannelId ? { ...target, anChannelId, ...(ioChannelId && { ioChannelId }) } : target;
  }

  /** The platform refused the download: the wanted game is known by its id alone. */
  private withoutLists(): void {
    if (!this.isValid) return;
    const { launch } = this.options;
    log('launch---', launch?.scene);
    const { togame } = asObject(asObject(launch?.referrerInfo).extraData);
    if (!togame) {
      this.enterGame();
      return;
    }
    this.luodiInfo = this.withChannels({ appid: `${togame}` }, launch?.query);
    this.landing.showPlain();
  }

  private tap(): void {
    if (!this.luodiInfo) return;
    log('点击落地页 即将跳转:', this.luodiInfo.appid);
    // without a jump nothing would lead on
    if (!QuilloBoxManager.navigateToOtherGame(this.luodiInfo, () => this.close())) this.close();
  }

  private close(): void {
    if (this.isValid) this.enterGame();
  }

  private enterGame(): void {
    this.landing.hide();
    host('wx')?.offShow?.(this.onShow);
    if (this.entered) return;
    this.entered = true;
    const { customEnterGame, gameSceneName } = this.options;
    if (customEnterGame) {
      customEnterGame();
      return;
    }
    if (!gameSceneName) return;
    log('盒子页完毕=>跳转到场景', gameSceneName);
    engine.scenes.load(gameSceneName);
  }

  override onDestroy(): void {
    host('wx')?.offShow?.(this.onShow);
  }

  // --- Before a jump

  private beforeJump(): void {
    const { gamePageData: item } = this.options;
    // the end of a jump closes only the page that is known then, and the player can close none
    closeLastPage();
    QuilloData.setPropertiesValue('gamePageCloseCall', this.closeGamePage);
    if (!item) return;
    const shown = () => {
      this.node.parent!.z = TOP;
      this.complete(1);
      this.options.gamePageUiState?.(1);
    };
    this.landing.show(item.newPush, undefined, shown, () => this.closeGamePage());
  }

  /** Once. */
  private complete(shown: number): void {
    const { gamePageComplete } = this.options;
    this.options.gamePageComplete = undefined;
    gamePageComplete?.(shown);
  }

  /** Also when its scene has gone: the jump waits for it, and the game for the end of the page. */
  readonly closeGamePage = (): void => {
    if (this.closed) return;
    this.closed = true;
    this.options.gamePageUiState?.(0);
    this.complete(0);
    if (QuilloData.gamePageCloseCall === this.closeGamePage) QuilloData.setPropertiesValue('gamePageCloseCall', null);
    if (this.isValid) this.node.parent?.destroy();
  };
}

defineWidget('QuilloUI_ScreenPage', QuilloUI_ScreenPage);

/** Before a jump the page stands beside its host, on a node of its own. */
export function QuilloCreateScreenPage(parent: Node, options: ScreenPageOptions = {}): void {
  engine.assets.load('prefab', 'quillo/prefabs/QuilloUI_ScreenPage', (fault, made) => {
    const before = options.pageType === 2;
    const place = before ? parent.parent : parent;
    try {
      if (!made || !place?.isValid) throw fault ?? new Error('its host has gone');
      const page = made.instantiate();
      page.get(QuilloUI_ScreenPage)!.DIY(options);
      (before ? addNode(place, 'gamePageParent') : place).add(page);
      options.callback?.(page);
    } catch (fault) {
      // the options hold what launched the game, and with it ids
      error('QuilloCreateScreenPage 生成错误', parent, options.pageType, fault);
      // the jump goes on without it
      if (before) options.gamePageComplete?.(0);
    }
  });
}

/** The landing page, which advertises one game. It can open before a jump to that game, or at the start of our game if
 *  the app or link that opened our game asks for the advertised one. */
import { error, log } from '../../common/log';
import { addNode } from '../../common/widgets/parts';
import { Component, engine, type Node } from '../../engine';
import { host, type LaunchOptions } from '../../platform/host/host';
import { closeGamePage as closeLastPage } from '../core/jumps';
import { asObject } from '../core/values';
import { QuilloBoxManager, type TargetGame } from '../QuilloBoxManager';
import { QuilloData, type RecommendItem } from '../QuilloData';
import { Landing } from './landing';
import type { WidgetOptions } from './makeFactory';
import { defineWidget, UI_STATE, viewMiddleIn, viewSize } from './ui';

/** Greater than every other `z` in the game. */
const TOP_Z = 32_767;

export interface ScreenPageOptions extends WidgetOptions {
  /** 1: page at the start of our game, 2: page before a jump. */
  pageType?: number;
  gameSceneName?: string;
  launch?: LaunchOptions;
  /** Called in place of loading the scene `gameSceneName`. */
  customEnterGame?: () => void;
  gamePageData?: RecommendItem;
  /** Only for a page before a jump: called once, with 1 if the page shows, otherwise with 0. */
  gamePageComplete?: ((shown?: number) => void) | undefined;
  /** Only for a page before a jump: called with 1 when it shows, and with 0 when it closes, even if it never showed. */
  gamePageUiState?: ((state: number) => void) | null;
}

export class QuilloUI_ScreenPage extends Component {
  readonly landing = new Landing(this.node);
  private options: ScreenPageOptions = {};
  private gameOpenedByTap: TargetGame | null = null;
  private entered = false;
  private closed = false;
  private readonly onShow = (options: LaunchOptions): void => {
    QuilloBoxManager.wxOnShow(options);
    this.showWantedOrOurGame(options);
  };

  DIY(options: ScreenPageOptions): void {
    this.options = { ...options };
  }

  override start(): void {
    const { width, height } = viewSize();
    log(`sw:${width},sh:${height}`);
    const isBeforeJump = this.options.pageType === 2;
    if (isBeforeJump) {
      Object.assign(this.node, viewMiddleIn(this.node.parent!));
      this.openBeforeJump();
    } else this.openAtStart();
  }

  // --- The page at the start of our game

  private openAtStart(): void {
    this.landing.onTap(() => this.jumpToGame(), this);
    const download = QuilloData.quilloDataReqComplete ?? Promise.reject();
    download.then(
      () => this.isValid && this.onDownloadEnd(),
      () => this.openWithoutLists(),
    );
  }

  private onDownloadEnd(): void {
    const wx = host('wx');
    const { launch = {} } = this.options;
    if (!wx) {
      this.startOurGame();
      return;
    }
    // must come before `showWantedOrOurGame`, which removes the callback if it starts our game at once
    wx.onShow?.(this.onShow);
    QuilloBoxManager.wxLaunch(launch);
    this.showWantedOrOurGame(launch);
  }

  private showWantedOrOurGame({ query }: LaunchOptions): void {
    const { togame: wantedAppId } = QuilloBoxManager.referrerInfo;
    const item = wantedAppId ? QuilloData.getDataFromAllGameObj(`${wantedAppId}`) : undefined;
    if (!item) {
      log(wantedAppId ? '没发现落地页data' : '没发现落地页appid', wantedAppId);
      this.startOurGame();
      return;
    }

    const shown = () => {
      this.gameOpenedByTap = this.withChannelIds(item, query);
      QuilloBoxManager.sendBox2Open(); // logs that the page has opened
    };
    const failed = () => this.startOurGameUnlessDestroyed();
    this.landing.show({ large: item.newPush, small: item.iconImg }, shown, failed);
  }
  /** Adds the channel ids of the link that opened our game, if it has any: they say where the player comes from. */
  private withChannelIds(target: TargetGame, query: unknown): TargetGame {
    const { anChannelId, ioChannelId } = asObject(query) as Pick<TargetGame, 'anChannelId' | 'ioChannelId'>;
    return anChannelId ? { ...target, anChannelId, ...(ioChannelId && { ioChannelId }) } : target;
  }

  /** Called if the promotion has not started or may not run on this host, so the wanted game's record is missing. */
  private openWithoutLists(): void {
    if (!this.isValid) return;
    const { launch } = this.options;
    log('launch---', launch?.scene);
    const { togame: wantedAppId } = asObject(asObject(launch?.referrerInfo).extraData);
    if (!wantedAppId) {
      this.startOurGame();
      return;
    }

    this.gameOpenedByTap = this.withChannelIds({ appid: `${wantedAppId}` }, launch?.query);
    this.landing.showWithoutImage();
  }

  private jumpToGame(): void {
    if (!this.gameOpenedByTap) return;
    log('点击落地页 即将跳转:', this.gameOpenedByTap.appid);
    const onJumpEnd = () => this.startOurGameUnlessDestroyed();
    const isRequested = QuilloBoxManager.navigateToOtherGame(this.gameOpenedByTap, onJumpEnd);
    if (!isRequested) onJumpEnd();
  }

  private startOurGameUnlessDestroyed(): void {
    if (this.isValid) this.startOurGame();
  }

  private startOurGame(): void {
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

  // --- The page before a jump

  /** Shows the large image of the game that the jump opens. The jump waits for `gamePageComplete`, and closes the page
   *  at its end. */
  private openBeforeJump(): void {
    const { gamePageData: item } = this.options;
    // the end of a jump closes only the page that was opened last, so close an older one now
    closeLastPage();
    QuilloData.setPropertiesValue('gamePageCloseCall', this.closeGamePage);

    if (!item) return; // never the case in a jump
    const shown = () => {
      this.node.parent!.z = TOP_Z;
      this.callGamePageCompleteOnce(UI_STATE.Open);
      this.options.gamePageUiState?.(UI_STATE.Open);
    };
    const failed = () => this.closeGamePage(); // also calls `gamePageComplete`
    this.landing.show({ large: item.newPush }, shown, failed);
  }

  private callGamePageCompleteOnce(shown: number): void {
    const { gamePageComplete } = this.options;
    this.options.gamePageComplete = undefined;
    gamePageComplete?.(shown);
  }

  /** Must be called even if the page was destroyed with its scene: the jump may wait for `gamePageComplete`. */
  readonly closeGamePage = (): void => {
    if (this.closed) return;
    this.closed = true;
    this.options.gamePageUiState?.(UI_STATE.Closed);
    this.callGamePageCompleteOnce(UI_STATE.Closed);
    const isRegistered = QuilloData.gamePageCloseCall === this.closeGamePage;
    if (isRegistered) QuilloData.setPropertiesValue('gamePageCloseCall', null);
    if (this.isValid) this.node.parent?.destroy();
  };
}

defineWidget('QuilloUI_ScreenPage', QuilloUI_ScreenPage);

/** Adds the page below `parent`. Before a jump it is added beside `parent` instead, on a node of its own. */
export function QuilloCreateScreenPage(parent: Node, options: ScreenPageOptions = {}): void {
  engine.assets.load('prefab', 'quillo/prefabs/QuilloUI_ScreenPage', (fault, loadedPrefab) => {
    const isBeforeJump = options.pageType === 2;
    const outerNode = isBeforeJump ? parent.parent : parent;
    try {
      if (!loadedPrefab || !outerNode?.isValid) throw fault ?? new Error('the parent of the page was destroyed');

      const page = loadedPrefab.instantiate();
      page.get(QuilloUI_ScreenPage)!.DIY(options);
      const pageParent = isBeforeJump ? addNode(outerNode, 'gamePageParent') : outerNode;
      pageParent.add(page);
      options.callback?.(page);
    } catch (fault) {
      // the other options are not logged, because `launch` may contain the player's id
      error('QuilloCreateScreenPage 生成错误', parent, options.pageType, fault);
      // the jump must not wait for the missing page
      if (isBeforeJump) options.gamePageComplete?.(UI_STATE.Closed);
    }
  });
}

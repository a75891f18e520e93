/** Shows the wide image of one game at a time. If there are several games, the image changes every few seconds. */
import { addNode } from '../../common/widgets/parts';
import { act, Button, Component, Mask, type Node } from '../../engine';
import { BANNER_TYPE, BI_PAGE_TYPE, QUILLO_UI_ID, QuilloData, type RecommendItem } from '../QuilloData';
import { makeFactory, type WidgetOptions } from './makeFactory';
import { addGameBanner } from './ui';

interface Options extends WidgetOptions {
  position?: { x: number; y: number };
  size?: { width: number; height: number };
  /** If true, the next image comes from below, otherwise from the right. */
  isVerticle?: boolean;
  /** If true, the banner shows at once, and doesn't take turns with other banners. */
  isOffSwitch?: boolean;
  /** Seconds from one change of the image to the next. */
  switchTime?: number;
  /** Seconds in which the next image pushes out the old one. */
  switchSpeed?: number;
  /** If true, the game with index `singlePageIndex` shows first. */
  isSinglePage?: boolean;
  singlePageIndex?: number;
}

export class QuilloUI_GameBanner extends Component {
  readonly bannerType = BANNER_TYPE.GAME;
  readonly ActionNode = addNode(this.node, 'ActionNode');
  private options: Options = {};
  private updateIndex = 0;
  private one: Node | null = null;
  private readonly logged = new Set<string>();

  constructor() {
    super();
    this.node.getOrAdd(Mask);
  }

  DIY(options: Options): void {
    this.options = options;
    Object.assign(this.node, options.size, options.position);
  }

  override start(): void {
    const { isOffSwitch, switchTime = 5 } = this.options;
    if (!isOffSwitch) {
      this.node.active = false;
      QuilloData.addBanner(this);
    }
    this.freshShow();
    this.every(switchTime, () => this.changeShow());
  }

  freshShow(): void {
    const { isSinglePage, singlePageIndex = 0 } = this.options;
    const first = QuilloData.gameBannerDatas[isSinglePage ? singlePageIndex : this.updateIndex];
    if (first) this.one = this.createBannerAtData(first);
  }

  createBannerAtData(item: RecommendItem): Node {
    const { width, height } = this.node;
    const banner = addGameBanner(this.ActionNode, item, { width, height });
    banner.getOrAdd(Button).onClick(() => this.touchBanner(item), this);
    return banner;
  }

  changeShow(): void {
    const games = QuilloData.gameBannerDatas;
    if (games.length === 0) return;
    this.updateIndex = (this.updateIndex + 1) % games.length;
    const game = games[this.updateIndex]!;
    if (games.length > 1) this.slideIn(this.createBannerAtData(game));

    if (this.logged.has(game.appid)) return;
    this.logged.add(game.appid);
    QuilloData.sendExposureLog(game, BI_PAGE_TYPE.GAME);
  }

  private slideIn(newImage: Node): void {
    const { isVerticle, switchSpeed: seconds = 0.3 } = this.options;
    const moveX = isVerticle ? 0 : -this.node.width;
    const moveY = isVerticle ? this.node.height : 0;
    const oldImage = this.one;

    Object.assign(newImage, { x: -moveX, y: -moveY });
    oldImage?.run(act.moveBy(seconds, moveX, moveY));
    const endChange = () => {
      oldImage?.destroy();
      this.one = newImage;
    };
    newImage.run(act.moveBy(seconds, moveX, moveY), endChange);
  }

  /** Uses a copy of `item`, because other widgets may store their own `locationIndex` in the same object. */
  touchBanner(item: RecommendItem): void {
    const copy = { ...item, locationIndex: BI_PAGE_TYPE.GAME };
    QuilloData.startOtherGame(copy, null, null, undefined, { QuilloUiId: QUILLO_UI_ID.Quillo_GameBanner });
  }

  // --- The functions of a `Banner`: see `core/banners.ts`

  showBanner(): void {
    this.node.active = true;
  }
  hideBanner(): void {
    this.node.active = false;
  }
  destroySelf(): void {
    this.node.destroy();
  }
}

export const QuilloCreateGameBanner = makeFactory({
  name: 'QuilloCreateGameBanner',
  prefab: 'QuilloUI_GameBanner',
  type: QuilloUI_GameBanner,
  look: { width: 740, height: 246 },
  addBeforeDIY: true,
});

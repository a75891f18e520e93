/** Three full-screen pages with promoted games: a grid of large icons, a list with one game in each row, and a grid
 *  below a strip of small icons. */
import { log } from '../../common/log';
import { addLabel, addNode, type NodeLook, setLook } from '../../common/widgets/parts';
import { Component, engine, type Node, type ScrollView } from '../../engine';
import { BI_PAGE_TYPE, QUILLO_UI_ID, QuilloData } from '../QuilloData';
import type { CellOptions } from './cells';
import { GameList, type GameListRules } from './GameList';
import { QuilloCreateMatrix } from './Matrix';
import { QuilloCreateFullScreenIcons, QuilloCreateStripIcon } from './makeCells';
import { addOpenFunction, makeFactory, type WidgetOptions } from './makeFactory';
import {
  addBlockingBackground,
  addLine,
  addList,
  addSmallButton,
  BLACK,
  promoUI,
  roughScaleForDesign,
  scaleForDesign,
  viewHeightPerWidth,
  viewMiddleIn,
  viewSize,
} from './ui';

interface Options extends WidgetOptions {
  /** If true, the page doesn't open by itself: `openWithAnim` must be called, after the page's icons were made. */
  isClose?: boolean;
  showEvent?: () => void;
  closeEvent?: () => void;
  /** Called with the id of the page that closes. */
  closeAfterCall?: ((widget: number) => void) | null;
}

/** Milliseconds from opening until the back button appears. */
const START_DELAY_MS = 3000;
const ICONS_PER_ROW = 3;
/** The list scrolls to its other end in so many seconds per row of icons. */
const SECONDS_PER_ROW = 1.5;
const ICON_SIZE = { width: 200, height: 200 };
const gridSpaces = { padding: { left: 28, right: 28, top: 18, bottom: 55 }, gap: { x: 32, y: 18 } };
/** In views taller than `LONG_RATIO` times their width, `QuilloUI_FullScreen3` moves up, its node `top` even more. */
const LONG_RATIO = 1.9;
const LONG_SHIFT = 50;
const isLongView = () => viewHeightPerWidth() > LONG_RATIO;
/** Height of the third page. The whole page must fit into the view, so that the player can reach the back button. */
const THIRD_PAGE_HEIGHT = 1136;

const GREY = { r: 150, g: 150, b: 150 };
const LINE = { r: 229, g: 223, b: 223 };

abstract class FullScreen extends Component {
  readonly layer = addNode(this.node, 'layer');
  readonly background = addBlockingBackground(this.layer, 'shield', this.backgroundImage);
  abstract readonly view: ScrollView;
  abstract readonly backButton: Node;
  /** Null until the page's icons are made. */
  private list: GameList | null = null;
  private options: Options = {};

  protected abstract readonly id: number;
  protected abstract readonly scale: number;
  /** With more icons than this the list scrolls by itself; if missing, it never does. */
  protected readonly scrollCount?: number;
  protected abstract uiAdapter(): void;

  protected get backgroundImage(): 'black' | 'paper' {
    return 'black';
  }
  protected addHiddenBackButton(parent: Node, look: NodeLook, frame: 'back' | 'arrow' = 'back'): Node {
    return addSmallButton(parent, frame, { ...look, active: false }, this.closeWithAnim, this);
  }

  DIY(options: Options): void {
    this.options = options;
    setLook(this.node, { scale: this.scale });
    this.layer.active = !this.hiddenUntilOpen;
    this.after(0, () => this.uiAdapter());
  }
  protected get hiddenUntilOpen(): boolean {
    return !!this.options.isClose;
  }

  override start(): void {
    this.freshShow();
  }

  freshShow(): void {
    const hidesNames = QuilloData._fullScrennNameHide;
    const look = { size: ICON_SIZE, nameClose: hidesNames, nameBgHide: hidesNames, quilloUiId: this.id };

    this.createCells(look, (cells) => {
      if (!this.isValid) return;

      const rules: GameListRules = {
        location: BI_PAGE_TYPE.FULL_MATRIX_SCRENN,
        scrollSeconds: SECONDS_PER_ROW * Math.ceil(cells.length / ICONS_PER_ROW),
      };
      if (this.scrollCount !== undefined) rules.maxGamesWithoutScrolling = this.scrollCount;
      this.list = new GameList(this.view, rules);

      for (const cell of cells) this.view.content.add(cell);
      const staysHidden = this.options.isClose;
      if (!staysHidden) this.openWithAnim();
    });
  }
  protected createCells(look: CellOptions, done: (cells: Node[]) => void): void {
    QuilloCreateFullScreenIcons(BI_PAGE_TYPE.FULL_MATRIX_SCRENN, look, done);
  }

  openWithAnim(): void {
    const { list } = this;
    if (!list) return;
    this.layer.active = true;
    list.startOver();
    this.adaptToViewOnOpen();

    engine.clock.after(START_DELAY_MS, () => {
      if (!this.isValid || !this.layer.active) return;
      list.startScrolling();
      list.logSeenAndHideRest();
      this.backButton.active = true;
    });

    // this may open another game, so the player must see the page: `isActive` is false if a parent is hidden
    if (this.layer.isActive) QuilloData.fullScreenRandomNavigate();
    this.options.showEvent?.();
  }
  protected adaptToViewOnOpen(): void {
    this.uiAdapter();
  }

  closeWithAnim(): void {
    this.closeAll();
  }
  closeAll(): void {
    this.view.scrollTo({ x: 0, y: 0 });
    this.layer.active = this.backButton.active = false;
    this.options.closeAfterCall?.(this.id);
    this.options.closeEvent?.();
  }
}

export class QuilloUI_FullScreen extends FullScreen {
  readonly view = addList(this.layer, 'grid', { width: 720, height: 955, ...gridSpaces });
  readonly title = promoUI.add(this.layer, 'fullTitle', { y: 506 });
  readonly backButton = this.addHiddenBackButton(this.layer, { x: -305, y: 506 });
  protected readonly id = QUILLO_UI_ID.Quillo_Full;
  protected override readonly scrollCount = 15;

  protected get scale(): number {
    const isTablet = viewHeightPerWidth() <= 1.4;
    log(isTablet ? 'ipad' : 'mobile phone');
    return isTablet ? viewSize().width / viewSize().height : roughScaleForDesign(720);
  }
  protected override get hiddenUntilOpen(): boolean {
    return true;
  }
  protected uiAdapter(): void {
    if (this.node.parent) Object.assign(this.node, viewMiddleIn(this.node.parent));
  }
}

export class QuilloUI_FullScreen2 extends FullScreen {
  readonly view = addList(this.layer, 'column', {
    width: 640,
    height: 1100,
    padding: { top: 10, bottom: 5 },
    gap: { y: 5 },
  });
  readonly title = addLabel(this.layer, 'title', '小程序', 30, { y: -70, color: BLACK });
  readonly recent = addLabel(this.layer, 'recent', 'Recently Used', 20, {
    anchorX: 0,
    x: -306,
    y: -120,
    color: GREY,
  });
  readonly line = addLine(this.layer, -136, -320, 320, 1, LINE);
  readonly backButton = this.addHiddenBackButton(this.layer, { x: -285, y: -69 }, 'arrow');
  protected readonly id = QUILLO_UI_ID.Quillo_Full_Two;

  protected override get backgroundImage() {
    return 'paper' as const;
  }

  protected get scale(): number {
    return scaleForDesign(640);
  }
  /** Moves the page to the upper edge of the view, and adapts the height of the list to the view. */
  protected uiAdapter(): void {
    const { node, view } = this;
    if (!node.parent) return;
    Object.assign(node, viewMiddleIn(node.parent, 0, viewSize().height / 2));
    view.node.height = viewSize().height / node.scaleY - 150;
    view.node.y = -139 - view.node.height / 2;
    view.content.y = view.node.height / 2;
  }
  protected override createCells(_look: CellOptions, done: (cells: Node[]) => void): void {
    QuilloCreateStripIcon(BI_PAGE_TYPE.FULL_MATRIX_SCRENN, { quilloUiId: this.id }, done);
  }
}

export class QuilloUI_FullScreen3 extends FullScreen {
  readonly view = addList(this.layer, 'grid', { width: 720, height: 800, y: -167, ...gridSpaces });
  readonly title = promoUI.add(this.layer, 'fullTitle', { y: 279 });
  readonly top = addNode(this.layer, 'top', { y: 469 });
  readonly strip = addNode(this.top, 'strip', { y: -57, width: 720, height: 170 });
  readonly backButton = this.addHiddenBackButton(this.top, { x: -274, y: 77 });
  protected readonly id = QUILLO_UI_ID.Quillo_Full_Three;
  protected override readonly scrollCount = 12;

  protected get scale(): number {
    const { width, height } = viewSize();
    const isTablet = viewHeightPerWidth() <= 1.3333;
    return isTablet ? width / height : Math.min(roughScaleForDesign(720), height / THIRD_PAGE_HEIGHT);
  }
  override start(): void {
    if (isLongView()) this.top.y += LONG_SHIFT;
    super.start();
  }
  override freshShow(): void {
    super.freshShow();

    // the strip scales itself to the view; with this scale it is as wide as the grid of games below it
    setLook(this.strip, { scale: 1 / scaleForDesign(720) });
    const createFromUI = BI_PAGE_TYPE.FULL_MATRIX_SCRENN;
    QuilloCreateMatrix(this.strip, { isOffSwitch: true, createFromUI, quilloUiId: this.id });
  }
  protected uiAdapter(): void {
    if (this.node.parent) Object.assign(this.node, viewMiddleIn(this.node.parent, 0, isLongView() ? LONG_SHIFT : 0));
  }
  /** This page keeps its position when it opens again. */
  protected override adaptToViewOnOpen(): void {}
}

const logAndReopen = (text: string) => (page: FullScreen) => {
  log(text);
  page.openWithAnim();
};

export const QuilloCreateFullScreen = makeFactory({
  name: 'QuilloCreateFullScreen',
  prefab: 'QuilloUI_FullScreen',
  type: QuilloUI_FullScreen,
  onExisting: logAndReopen('full screen node has exist! show now!'),
  onAdded: addOpenFunction,
});
export const QuilloCreateFullScreen2 = makeFactory({
  name: 'QuilloCreateFullScreen2',
  prefab: 'QuilloUI_FullScreen2',
  type: QuilloUI_FullScreen2,
  onExisting: logAndReopen('full screen 2 node has exist! show now!'),
});
export const QuilloCreateFullScreen3 = makeFactory({
  name: 'QuilloCreateFullScreen3',
  prefab: 'QuilloUI_FullScreen3',
  type: QuilloUI_FullScreen3,
  onExisting: logAndReopen('full screen node has exist! show now!'),
});

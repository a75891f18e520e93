/** A wide and a narrow drawer with games, which slide in from the left or right edge of the screen, and a button for
 *  opening them. The drawers' parent must be on that edge. */
import { log, warn } from '../../common/log';
import { addNode, setLook } from '../../common/widgets/parts';
import { act, Button, Component, type Node, type ScrollView } from '../../engine';
import { BI_PAGE_TYPE, NAME_HIDE_KEY, QUILLO_UI_ID, QuilloData, ScrollTween_Type } from '../QuilloData';
import { GameList } from './GameList';
import { QuilloCreateIcons } from './makeCells';
import { makeFactory, type WidgetOptions } from './makeFactory';
import {
  addHiddenOverlay,
  addList,
  fadeInOverlay,
  promoUI,
  scaleForDesign,
  usableCancelType,
  widenRowGaps,
} from './ui';

interface Options extends WidgetOptions {
  /** Only `y` is used. */
  position?: { x: number; y: number };
  /** If true, the drawer is at the right edge, otherwise at the left one. */
  isRight?: boolean;
  /** Node of the button that opens the drawer. */
  btnNode?: Node;
  /** Whether the drawer is on the main page, where the downloaded settings can switch it off. */
  isMainPage?: boolean;
  closeEvent?: () => void;
  /** What opens if WeChat refuses to open a game: 0 is the popup with more games, 1 to 3 are full-screen pages. */
  cancelType?: number;
}

const MOVE_SECONDS = 0.2;
const ICON_SIZE = { width: 120, height: 120 };
const HEIGHT = 590;
const DESIGN_WIDTH = 640;

abstract class Drawer extends Component {
  abstract readonly bg: Node;
  abstract readonly tab: Node;
  abstract readonly scr: ScrollView;
  protected options: Options = {};
  protected list!: GameList;

  protected abstract makeList(): GameList;
  protected abstract readonly nameClose: boolean;

  /** Adds the tab that closes the drawer. It must be added before the panel, which covers its edge. */
  protected addCloseTab(x: number): Node {
    const tab = promoUI.addStretched(this.bg, 'tab', { anchorX: 0, x }, 'close');
    tab.getOrAdd(Button).onClick(this.onBtnClose, this);
    return tab;
  }

  /** Sets up the new drawer; called once. */
  DIY(options: Options): void {
    this.options = options;
    // a tap on the button may open the drawer before `start` is called
    this.list = this.makeList();

    const { btnNode, position } = options;
    setLook(this.node, { scale: scaleForDesign(DESIGN_WIDTH) });
    if (position) Object.assign(this.node, position);

    const button = btnNode?.get(Button);
    if (button) button.onClick(this.openWithAnim, this);
    else warn(btnNode ? '抽屉的入口节点没有按钮' : '未设置抽屉的入口按钮');
  }

  override start(): void {
    const { tab } = this;
    if (this.options.isRight) {
      tab.x = -tab.x;
      tab.scaleX = -1;
    }
    this.node.x = this.closedX;
    this.freshShow();
  }
  /** Direction from the edge into the screen: 1 is to the right, -1 to the left. */
  private get inwardSign(): 1 | -1 {
    return this.options.isRight ? -1 : 1;
  }
  private get closedX(): number {
    const { node, tab } = this;
    return -this.inwardSign * (node.width / 2 + tab.width) * node.scaleX;
  }

  /** Returns whether the drawer may show. If not, hides the drawer and its button. */
  checkNeedCloseSome(): boolean {
    const { isMainPage, btnNode } = this.options;
    if (!isMainPage || QuilloData._pageOpen === 1) return true;
    this.node.active = false;
    if (btnNode) btnNode.active = false;
    log('关闭抽屉及入口显示', isMainPage);
    return false;
  }

  /** Fills the drawer with games, unless the drawer may not show. */
  freshShow(): void {
    if (!this.checkNeedCloseSome()) return;
    const { nameClose: hidesNames, scr: view } = this;
    if (hidesNames) widenRowGaps(view);

    const shownIfJumpRefused = usableCancelType(this.options.cancelType);
    const look = {
      size: ICON_SIZE,
      nameClose: hidesNames,
      cancelType: shownIfJumpRefused,
      quilloUiId: QUILLO_UI_ID.Quillo_SlideWindow,
    };
    QuilloCreateIcons(BI_PAGE_TYPE.FLOAT, look, (cells) => {
      if (this.isValid) for (const cell of cells) view.content.add(cell);
    });
  }

  openWithAnim(): void {
    const { node } = this;
    this.bg.active = true;
    const openX = (this.inwardSign * node.width * node.scaleX) / 2;
    this.moveTo(openX, () => this.list.startScrolling());
    this.list.startOver();
    this.after(0, () => this.list.logSeenAndHideRest());
  }
  closeWithAnim(): void {
    this.moveTo(this.closedX, () => {});
    this.options.closeEvent?.();
  }
  onBtnClose(): void {
    this.closeWithAnim();
  }

  private moveTo(x: number, done: () => void): void {
    this.node.stop();
    this.node.run(act.moveTo(MOVE_SECONDS, x, this.node.y), done);
  }
}

/** The wide drawer, with a dark overlay over the rest of the screen. */
export class QuilloUI_Float extends Drawer {
  readonly shadow = addHiddenOverlay(this.node);
  readonly bg = addNode(this.node, 'bg', { active: false });
  readonly tab = this.addCloseTab(245);
  readonly panel = promoUI.addStretched(this.bg, 'panel', { width: 494, height: 700 }, 'panel', 'sliced');
  readonly scr = addList(this.bg, 'grid', {
    width: 494,
    height: 684,
    padding: { left: 37, top: 12, bottom: 12 },
    gap: { x: 30, y: 10 },
  });

  protected get nameClose(): boolean {
    return QuilloData.getPropertiesValue(NAME_HIDE_KEY.SlideWindow_Name);
  }
  protected makeList(): GameList {
    return new GameList(this.scr, { location: BI_PAGE_TYPE.FLOAT, cutOffTopRowCountsAsSeen: true });
  }

  override openWithAnim(): void {
    fadeInOverlay(this.shadow);
    super.openWithAnim();
  }
  override closeWithAnim(): void {
    this.shadow.stop();
    this.shadow.run(act.fadeTo(MOVE_SECONDS, 1), () => this.closeShadow());
    super.closeWithAnim();
  }
  closeShadow(): void {
    this.shadow.active = this.bg.active = false;
  }
}

/** The narrow drawer: one column of games, which can scroll by itself. While it is open, its button is hidden. */
export class QuilloUI_FloatBanner extends Drawer {
  readonly bg = addNode(this.node, 'bg');
  readonly tab = this.addCloseTab(99.7);
  readonly panel = promoUI.addStretched(this.bg, 'panel', { width: 200, height: 700 }, 'panel', 'sliced');
  readonly scr = addList(this.bg, 'column', { width: 200, height: 670, padding: { top: 6 }, gap: { y: 10 } });
  protected readonly nameClose = false;

  protected makeList(): GameList {
    const jumpToStart = () => this.scr.scrollTo({ x: 0, y: 0 });
    this.scr.onScroll((event) => {
      const isAtEnd = event === 'bottom';
      if (isAtEnd) jumpToStart();
    }, this);

    const alwaysFromStartToEnd = ScrollTween_Type.Type_One;
    return new GameList(this.scr, {
      location: BI_PAGE_TYPE.FLOAT,
      cutOffTopRowCountsAsSeen: true,
      maxGamesWithoutScrolling: 5,
      secondsPerGame: 1.5,
      kind: alwaysFromStartToEnd,
    });
  }

  override openWithAnim(): void {
    this.setButtonVisible(false);
    super.openWithAnim();
  }
  override closeWithAnim(): void {
    this.setButtonVisible(true);
    super.closeWithAnim();
  }
  private setButtonVisible(on: boolean): void {
    const { btnNode } = this.options;
    if (btnNode?.isValid) btnNode.active = on;
  }
}

interface ButtonOptions extends WidgetOptions {
  position?: { x: number; y: number };
  /** If true, the button is mirrored, for the right edge of the screen. */
  isRight?: boolean;
  clickEvent?: () => void;
}

export class Quillo_FloatBtn extends Component {
  readonly image = promoUI.add(this.node, 'gift', { anchorX: 0 }, 'Image');
  private clickEvent: (() => void) | undefined;

  constructor() {
    super();
    this.node.getOrAdd(Button).onClick(this.btnClick, this);
  }

  DIY({ position, isRight = false, clickEvent }: ButtonOptions): void {
    this.node.scaleX = isRight ? -1 : 1;
    this.clickEvent = clickEvent;
    if (position) Object.assign(this.node, position);
  }
  override start(): void {
    this.btnAnim();
  }
  btnAnim(): void {
    this.image.run(act.forever(act.scaleTo(0.5, 1.1), act.scaleTo(0.5, 1)));
  }
  btnClick(): void {
    this.clickEvent?.();
  }
}

export const QuilloCreateFloat = makeFactory({
  name: 'QuilloCreateFloat',
  prefab: 'QuilloUI_Float',
  type: QuilloUI_Float,
  look: { width: 494, height: HEIGHT },
  addBeforeDIY: true,
});
export const QuilloCreateFloatBanner = makeFactory({
  name: 'QuilloCreateFloat',
  prefab: 'QuilloUI_FloatBanner',
  type: QuilloUI_FloatBanner,
  look: { width: 200, height: HEIGHT },
  addBeforeDIY: true,
});
export const QuilloCreateFloatBtn = makeFactory({
  name: 'QuilloCreateFloatBtn',
  prefab: 'Quillo_FloatBtn',
  type: Quillo_FloatBtn,
  look: { width: 80, height: 74, anchorX: 0 },
  addBeforeDIY: true,
});

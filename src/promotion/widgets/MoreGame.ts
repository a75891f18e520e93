/** A popup with many games, in portrait or landscape format, and a button that can open it. */
import { addNode, setLook } from '../../common/widgets/parts';
import { Button, Component, engine, type Node, Sprite } from '../../engine';
import { BI_PAGE_TYPE, NAME_HIDE_KEY, QUILLO_UI_ID, QuilloData } from '../QuilloData';
import { GameList } from './GameList';
import { QuilloCreateIcons } from './makeCells';
import { addOpenFunction, makeFactory, type WidgetOptions } from './makeFactory';
import {
  addHiddenOverlay,
  addList,
  addSmallButton,
  fadeInOverlay,
  promoUI,
  scaleForDesign,
  viewMiddleIn,
  viewSize,
  widenRowGaps,
} from './ui';

interface Options extends WidgetOptions {
  /** Whether the popup has portrait format; if missing, it has the format of the view. */
  isVerticle?: boolean;
  /** Node of the button that opens the popup. */
  btnNode?: Node;
  /** If true, the popup opens as soon as its icons are made. */
  isShowNow?: boolean;
  /** True if the popup opens because WeChat refused a jump. */
  cancelCallback?: boolean;
  closeEvent?: () => void;
  /** What opens if WeChat refuses to open a game: 1 to 3 are full-screen pages. */
  cancelType?: number;
}

/** Games in view are logged this many milliseconds after opening, or earlier if the list moves or is touched. */
const START_DELAY_MS = 200;
/** Seconds per row that the list takes to scroll to its other end. */
const SECONDS_PER_ROW = 0.6;
const portrait = { iconSize: 120, iconsPerRow: 3, maxGamesWithoutScrolling: 8 };
const landscape = { iconSize: 100, iconsPerRow: 5, maxGamesWithoutScrolling: 10 };
/** Scale of the landscape popup in a portrait view, so that it fits. */
const LANDSCAPE_SCALE = 0.88;
const CANCEL_TYPE_FULL_PAGE = 3;
const DESIGN_WIDTH = 640;

export class QuilloUI_MoreGame extends Component {
  readonly shadow = addHiddenOverlay(this.node);
  readonly variants = {
    V: this.addVariant(
      'V',
      { width: 510, height: 755 },
      349.9,
      { x: 251, y: 374 },
      { width: 500, height: 678, y: -27, padding: { left: 36, top: 8, bottom: 8 } },
    ),
    H: this.addVariant(
      'H',
      { width: 704, height: 540 },
      243,
      { x: 331, y: 247 },
      { width: 704, height: 460, y: -30, padding: { left: 34, top: 14, bottom: 14 } },
    ),
  };
  private isVerticle = true;
  private options: Options = {};
  private list: GameList | null = null;

  private addVariant(
    name: string,
    panelSize: { width: number; height: number },
    titleY: number,
    crossPosition: { x: number; y: number },
    listLook: Parameters<typeof addList>[2],
  ) {
    const node = addNode(this.node, name, { active: false });
    promoUI.addStretched(node, 'panel', panelSize, 'bg', 'sliced');
    const view = addList(node, 'grid', { ...listLook, gap: { x: 34, y: 10 } });
    promoUI.add(node, 'moreTitle', { y: titleY }, 'title');
    addSmallButton(node, 'cross', crossPosition, this.closeWithAnim, this);
    return { node, view };
  }

  /** Stores whether the popup has portrait format. */
  getUIVH({ isVerticle }: Options): void {
    this.isVerticle = isVerticle ?? viewSize().width < viewSize().height;
  }

  /** Sets up the new popup; called once. */
  DIY(options: Options): void {
    this.options = options;
    this.getUIVH(options); // sets `isVerticle`: whether the portrait or the landscape variant will open

    setLook(this.node, { scale: scaleForDesign(DESIGN_WIDTH) });
    // the options can ask for the landscape variant even in a portrait view, where it would be too wide
    const isPortraitView = viewSize().width < viewSize().height;
    const landscapeVariant = this.variants.H;
    if (isPortraitView) setLook(landscapeVariant.node, { scale: LANDSCAPE_SCALE });

    this.after(0, () => this.uiAdapter()); // moves the popup to the middle of the view
    options.btnNode?.get(Button)?.onClick(this.openWithAnim, this);
  }

  override start(): void {
    this.freshShow();
  }

  private get chosenVariant() {
    return this.isVerticle ? this.variants.V : this.variants.H;
  }

  freshShow(): void {
    const { cancelType: given } = this.options;
    // not 0, which would open this popup again
    const shownIfJumpRefused = given === undefined || given > 0 ? given : CANCEL_TYPE_FULL_PAGE;

    const { view } = this.chosenVariant;
    const { iconSize, iconsPerRow, maxGamesWithoutScrolling } = this.isVerticle ? portrait : landscape;
    const hidesNames = QuilloData.getPropertiesValue(NAME_HIDE_KEY.MoreGame_Name);
    if (hidesNames) widenRowGaps(view);

    const size = { width: iconSize, height: iconSize };
    const look = {
      size,
      nameClose: hidesNames,
      cancelType: shownIfJumpRefused,
      quilloUiId: QUILLO_UI_ID.Quillo_MoreGame,
    };
    QuilloCreateIcons(BI_PAGE_TYPE.MORE, look, (cells) => {
      if (!this.isValid) return;
      const scrollSeconds = SECONDS_PER_ROW * Math.ceil(cells.length / iconsPerRow);
      this.list = new GameList(view, {
        location: BI_PAGE_TYPE.MORE,
        maxGamesWithoutScrolling,
        scrollSeconds,
        ignoresTouch: true,
        cutOffTopRowCountsAsSeen: true,
      });

      for (const cell of cells) view.content.add(cell);
      if (this.options.isShowNow) this.openWithAnim();
    });
  }

  openWithAnim(): void {
    this.uiAdapter();
    this.chosenVariant.node.active = true;
    fadeInOverlay(this.shadow);
    this.list?.startOver();

    engine.clock.after(START_DELAY_MS, () => {
      if (!this.isValid) return;
      this.list?.startScrolling();
      this.list?.logSeenAndHideRest();
    });
  }

  uiAdapter(): void {
    Object.assign(this.node, viewMiddleIn(this.node.parent!));
  }

  closeWithAnim(): void {
    this.closeAll();
  }
  closeAll(): void {
    this.chosenVariant.view.scrollTo({ x: 0, y: 0 });
    this.shadow.active = this.chosenVariant.node.active = false;
    this.options.closeEvent?.();
  }
}

interface ButtonOptions extends WidgetOptions {
  position?: { x: number; y: number };
  size?: { width: number; height: number };
  clickEvent?: () => void;
}

export class Quillo_MoreGameBtn extends Component {
  private clickEvent: (() => void) | undefined;

  constructor() {
    super();
    this.node.getOrAdd(Sprite).sizeMode = 'fixed';
    promoUI.setImage(this.node, 'more');
    const button = this.node.getOrAdd(Button);
    button.pressedScale = 0.94;
    button.onClick(this.btnClick, this);
  }

  DIY({ position, size, clickEvent }: ButtonOptions): void {
    this.clickEvent = clickEvent;
    if (size) Object.assign(this.node, { width: size.width, height: size.height });
    if (position) Object.assign(this.node, position);
  }
  btnClick(): void {
    this.clickEvent?.();
  }
}

export const QuilloCreateMoreGame = makeFactory({
  name: 'QuilloCreateMoreGame',
  prefab: 'QuilloUI_MoreGame',
  type: QuilloUI_MoreGame,
  look: { width: 510, height: 608 },
  addBeforeDIY: true,
  onAdded: addOpenFunction,
});
export const QuilloCreateMoreGameBtn = makeFactory({
  name: 'QuilloCreateMoreGameBtn',
  prefab: 'Quillo_MoreGameBtn',
  type: Quillo_MoreGameBtn,
  look: { width: 119, height: 118 },
  addBeforeDIY: true,
});

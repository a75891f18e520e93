/** A strip of games that can scroll by itself. It may take turns with other banners at the lower edge of the screen. */
import { setLook } from '../../common/widgets/parts';
import { Component, Layout, type Node } from '../../engine';
import { BANNER_TYPE, BI_PAGE_TYPE, QUILLO_UI_ID, QuilloData, ScrollTween_Type } from '../QuilloData';
import { GameList, wrapCell } from './GameList';
import { QuilloCreateIcons } from './makeCells';
import { makeFactory, type WidgetOptions } from './makeFactory';
import { addList, addSmallButton, promoUI, scaleForDesign, usableCancelType } from './ui';

interface Options extends WidgetOptions {
  /** One of `QUILLO_UI_ID`: the widget that contains the strip. */
  quilloUiId?: number;
  /** One of `BI_PAGE_TYPE`: the widget that contains the strip. */
  createFromUI?: number;
  /** If true, the strip shows at once, and doesn't take turns with other banners. */
  isOffSwitch?: boolean;
  cancelType?: number;
  position?: { x: number; y: number };
}

/** The icons that show first are logged as seen after this many seconds, or earlier if the strip is touched. */
const START_DELAY = 3;
const ICON_SIZE = 105;
const MAX_GAMES_WITHOUT_SCROLLING = 5;
/** The strip scrolls to its end in so many seconds for each game after the first. */
const SECONDS_PER_GAME = 1.5;
/** Scale of icons without names, and the gap between them before scaling. */
const WITHOUT_NAMES = { scale: 1.2, gap: 38 };

const HEIGHT = 170;
/** Distance from the lower edge of the view to the middle of a strip at that edge. In a wide view it is larger. */
export const stripMiddleFromBottom = (): number => Math.max(100, (HEIGHT / 2) * scaleForDesign(640));

export class QuilloUI_Matrix extends Component {
  readonly bannerType = BANNER_TYPE.MATRIX;
  readonly bg = promoUI.addStretched(this.node, 'panel', { width: 640, height: HEIGHT }, 'bg', 'sliced');
  readonly title = promoUI.add(this.node, 'hotGames', { x: -290 }, 'txt');
  readonly view = addList(this.node, 'row', {
    width: 577,
    height: 160,
    x: 22.5,
    y: 10,
    padding: { left: 12, right: 4 },
    gap: { x: 24 },
  });
  /** The touch area is small, so that it covers little of the icon behind it. */
  readonly closeBtn = addSmallButton(
    this.node,
    'smallCross',
    { x: 293, y: 66, width: 32, height: 32 },
    this.hideBanner,
    this,
  );
  private options: Options = {};
  private list: GameList | null = null;

  DIY(options: Options): void {
    this.options = options;
    setLook(this.node, { scale: scaleForDesign(640) });
    if (options.position) Object.assign(this.node, options.position);
  }

  override start(): void {
    if (!this.options.isOffSwitch) {
      this.node.active = false;
      QuilloData.addBanner(this);
    }
    this.freshShow();
  }

  freshShow(): void {
    const { createFromUI = BI_PAGE_TYPE.MATRIX, quilloUiId = QUILLO_UI_ID.Quillo_BottomBanner } = this.options;
    const namesHidden = QuilloData.getBottomNameHide();
    if (namesHidden) {
      this.view.node.y = 0;
      this.view.content.get(Layout)!.gap.x = WITHOUT_NAMES.gap;
    }

    const isInFullScreen = createFromUI === BI_PAGE_TYPE.FULL_MATRIX_SCRENN;
    this.closeBtn.active = !QuilloData.getBottomCloseBtnHide() && !isInFullScreen;

    const look = {
      size: { width: ICON_SIZE, height: ICON_SIZE },
      nameClose: namesHidden,
      // an icon without a name is in the middle of the strip
      layoutPadding: { top: namesHidden ? 0 : 25 },
      quilloUiId,
      cancelType: usableCancelType(this.options.cancelType),
    };
    QuilloCreateIcons(BI_PAGE_TYPE.MATRIX, look, (cells) => {
      if (!this.isValid) return;
      this.fillStrip(cells, namesHidden ? WITHOUT_NAMES.scale : 1); // creates `list`
      this.after(START_DELAY, () => {
        this.list!.startScrolling();
        this.list!.logSeenAndHideRest();
      });
    });
  }

  private fillStrip(cells: readonly Node[], scale: number): void {
    const { content } = this.view;
    for (const cell of cells) content.add(wrapCell(cell, ICON_SIZE, scale));

    const kind = QuilloData.getPropertiesValue('_bottomBannerScrollType');
    const scrollSeconds = SECONDS_PER_GAME * (cells.length - 1); // from the first game to the last
    this.list = new GameList(this.view, {
      location: BI_PAGE_TYPE.MATRIX,
      maxGamesWithoutScrolling: MAX_GAMES_WITHOUT_SCROLLING,
      scrollSeconds,
      kind,
      hasWrappedCells: true, // so the list can hide cells outside its window
    });

    const scrollsOnlyToEnd = kind === ScrollTween_Type.Type_One;
    if (!scrollsOnlyToEnd) return;
    this.view.onScroll((event) => {
      const isAtEnd = event === 'right';
      if (isAtEnd) this.scrollToStart();
    }, this);
  }
  private scrollToStart(): void {
    this.view.scrollTo({ x: 0, y: 0 });
  }

  // --- The functions of a `Banner`: see `core/banners.ts`

  showBanner(): void {
    this.node.active = true;
    this.list?.startScrolling();
  }
  hideBanner(): void {
    this.scrollToStart();
    this.node.active = false;
  }
  destroySelf(): void {
    this.node.destroy();
  }
}

export const QuilloCreateMatrix = makeFactory({
  name: 'QuilloCreateMatrix',
  prefab: 'QuilloUI_Matrix',
  type: QuilloUI_Matrix,
  look: { width: 640, height: HEIGHT },
});

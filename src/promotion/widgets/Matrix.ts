/** The strip of games at the lower edge of the screen. It scrolls by itself, and may take turns with the other banners. */
import { setLook } from '../../common/widgets/parts';
import { Component, Layout, type Node } from '../../engine';
import { BANNER_TYPE, BI_PAGE_TYPE, QUILLO_UI_ID, QuilloData, ScrollTween_Type } from '../QuilloData';
import { GameList, wrapped } from './GameList';
import { QuilloCreateIcons } from './makeCells';
import { type Made, makeFactory } from './makeFactory';
import { addList, addSmallButton, cancelTypeOf, promoUI, scaleFor } from './ui';

interface Options extends Made {
  /** One of `QUILLO_UI_ID`, for jumps. */
  quilloUiId?: number;
  /** One of `BI_PAGE_TYPE`: the screen whose strip it is. */
  createFromUI?: number;
  /** It takes no turns and shows at once. */
  isOffSwitch?: boolean;
  cancelType?: number;
  position?: { x: number; y: number };
}

/** Seconds from its icons to its first sweep and count; they begin when it is seen. */
const SETTLE = 3;
const SIZE = 105;
/** More games scroll by themselves; of a sweep, for each game after the first. */
const MANY = 5;
const SECONDS = 1.5;
/** Without names the icons are larger and stand wider apart. */
const BARE = { scale: 1.2, gap: 38 };

const HEIGHT = 170;
/** From the lower edge of the screen to its middle; a wide screen draws it larger. */
export const matrixMiddle = (): number => Math.max(100, (HEIGHT / 2) * scaleFor(640));

export class QuilloUI_Matrix extends Component {
  readonly bannerType = BANNER_TYPE.MATRIX;
  readonly bg = promoUI.stretch(this.node, 'panel', { width: 640, height: HEIGHT }, 'bg', 'sliced');
  readonly title = promoUI.add(this.node, 'hotGames', { x: -290 }, 'txt');
  /** It ends at the panel's rim. */
  readonly view = addList(this.node, 'row', {
    width: 577,
    height: 160,
    x: 22.5,
    y: 10,
    padding: { left: 12, right: 4 },
    gap: { x: 24 },
  });
  /** A larger touch area would lie over the last icon. */
  readonly closeBtn = addSmallButton(
    this.node,
    'smallCross',
    { x: 293, y: 66, width: 32, height: 32 },
    this.hideBanner,
    this,
  );
  private options: Options = {};
  private cancelType: number | undefined;
  private list: GameList | null = null;

  DIY(options: Options): void {
    this.options = options;
    this.cancelType = cancelTypeOf(options.cancelType);
    setLook(this.node, { scale: scaleFor(640) });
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
    const bare = QuilloData.getBottomNameHide();
    if (bare) {
      this.view.node.y = 0;
      this.view.content.get(Layout)!.gap.x = BARE.gap;
    }
    this.closeBtn.active = !QuilloData.getBottomCloseBtnHide() && createFromUI !== BI_PAGE_TYPE.FULL_MATRIX_SCRENN;
    const look = {
      size: { width: SIZE, height: SIZE },
      nameClose: bare,
      // an icon alone stands in the middle
      layoutPadding: { top: bare ? 0 : 25 },
      quilloUiId,
      cancelType: this.cancelType,
    };
    QuilloCreateIcons(BI_PAGE_TYPE.MATRIX, look, (cells) => {
      if (!this.isValid) return;
      this.fill(cells, bare ? BARE.scale : 1);
      this.after(SETTLE, () => {
        this.list!.sweep();
        this.list!.count();
      });
    });
  }

  private fill(cells: readonly Node[], scale: number): void {
    const { content } = this.view;
    for (const cell of cells) content.add(wrapped(cell, SIZE, scale));
    const kind = QuilloData.getPropertiesValue('_bottomBannerScrollType');
    const seconds = SECONDS * (cells.length - 1);
    const rules = { location: BI_PAGE_TYPE.MATRIX, many: MANY, seconds, kind, wraps: true };
    this.list = new GameList(this.view, rules);
    if (kind !== ScrollTween_Type.Type_One) return;
    this.view.onScroll((event) => {
      if (event === 'right') this.toStart();
    }, this);
  }
  private toStart(): void {
    this.view.scrollTo({ x: 0, y: 0 });
  }

  // --- In turn with the other banners

  showBanner(): void {
    this.node.active = true;
    this.list?.sweep();
  }
  /** Also by its cross. */
  hideBanner(): void {
    this.toStart();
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

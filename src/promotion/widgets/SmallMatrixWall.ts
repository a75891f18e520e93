/** A framed grid of games inside a screen of our game. It has no close button. With many games it scrolls by itself. */
import { addNode, setLook } from '../../common/widgets/parts';
import { Component, type Node, type ScrollView } from '../../engine';
import { BI_PAGE_TYPE, QUILLO_UI_ID, QuilloData } from '../QuilloData';
import { GameList } from './GameList';
import { QuilloCreateIcons } from './makeCells';
import { makeFactory, type WidgetOptions } from './makeFactory';
import { addList, promoUI, scaleForDesign, widenRowGaps } from './ui';

interface Options extends WidgetOptions {
  /** If true, a full row has four icons, otherwise five. */
  isVerticle?: boolean;
}

/** Seconds until a timer logs the icons in view as seen. Automatic scrolling begins at least a second later. */
const START_DELAY = 0.5;
const ICON_SIZE = { width: 110, height: 110 };
const narrowScrolling = { maxGamesWithoutScrolling: 8, secondsPerRow: 1.4 };
const wideScrolling = { maxGamesWithoutScrolling: 10, secondsPerRow: 1.2 };
/** The wide wall has five icons in a row, but its speed is calculated with four, too. */
const ICONS_PER_ROW = 4;

function addWall(root: Node, name: string, width: number, titleY: number): Node {
  const wall = addNode(root, name);
  // the panel is taller than the list of icons, so that its frame surrounds them
  promoUI.addStretched(wall, 'panel', { width, height: 424, y: -5 }, 'bg', 'sliced');
  promoUI.add(wall, 'wallTitle', { y: titleY });
  return wall;
}
const addIconList = (wall: Node, width: number, side: number, gap: number): ScrollView =>
  addList(wall, 'grid', {
    width,
    height: 339,
    y: -34,
    padding: { left: side, right: side, top: 4, bottom: 45 },
    gap: { x: gap, y: 22 },
  });

export class QuilloUI_SmallMatrixWall extends Component {
  readonly narrow = addWall(this.node, 'narrow', 578, 175);
  readonly wide = addWall(this.node, 'wide', 746, 180);
  readonly views = {
    narrow: addIconList(this.narrow, 568, 28, 24),
    wide: addIconList(this.wide, 746, 42, 28),
  };
  private isNarrow = false;

  constructor() {
    super();
    this.views.wide.inertia = false;
  }

  DIY({ isVerticle = false }: Options): void {
    this.isNarrow = isVerticle;
    setLook(this.node, { scale: scaleForDesign(640) });
  }

  override start(): void {
    this.narrow.active = this.isNarrow;
    this.wide.active = !this.isNarrow;
    this.freshShow();
  }

  freshShow(): void {
    const view = this.isNarrow ? this.views.narrow : this.views.wide;
    const hidesNames = QuilloData._smallWallNameHide;
    if (hidesNames) widenRowGaps(view);

    const look = { size: ICON_SIZE, nameClose: hidesNames, quilloUiId: QUILLO_UI_ID.Quillo_SmallWall };
    QuilloCreateIcons(BI_PAGE_TYPE.SMALL_MATRIX_WALL, look, (cells) => {
      if (!this.isValid) return;
      const { maxGamesWithoutScrolling, secondsPerRow } = this.isNarrow ? narrowScrolling : wideScrolling;
      const scrollSeconds = secondsPerRow * Math.ceil(cells.length / ICONS_PER_ROW);
      const location = BI_PAGE_TYPE.SMALL_MATRIX_WALL;
      const list = new GameList(view, { location, maxGamesWithoutScrolling, scrollSeconds });
      for (const cell of cells) view.content.add(cell);

      this.after(START_DELAY, () => {
        list.startScrolling();
        list.logSeenAndHideRest();
      });
    });
  }
}

export const QuilloCreateSmallMatrixWall = makeFactory({
  name: 'QuilloCreateSmallMatrixWall',
  prefab: 'QuilloUI_SmallMatrixWall',
  type: QuilloUI_SmallMatrixWall,
});

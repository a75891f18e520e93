/** A framed grid of games inside a screen of our game. It scrolls up and down by itself, and can't be closed. */
import { addNode, setLook } from '../../common/widgets/parts';
import { Component, type Node, type ScrollView } from '../../engine';
import { BI_PAGE_TYPE, QUILLO_UI_ID, QuilloData } from '../QuilloData';
import { GameList } from './GameList';
import { QuilloCreateIcons } from './makeCells';
import { type Made, makeFactory } from './makeFactory';
import { addList, promoUI, scaleFor, spreadRows } from './ui';

interface Options extends Made {
  /** If true, there are four icons in a row, otherwise five. */
  isVerticle?: boolean;
}

/** Seconds until new icons begin to scroll and are logged as seen. The time stops while the widget is hidden. */
const SETTLE = 0.5;
const SIZE = { width: 110, height: 110 };
/** With more than `many` icons the wall scrolls by itself. To the other end it takes `seconds` for every four icons. */
const narrow = { many: 8, seconds: 1.4 };
const wide = { many: 10, seconds: 1.2 };

function addWall(root: Node, name: string, width: number, title: number): Node {
  const wall = addNode(root, name);
  // the panel is higher than the list, so that the icons end inside the frame
  promoUI.stretch(wall, 'panel', { width, height: 424, y: -5 }, 'bg', 'sliced');
  promoUI.add(wall, 'wallTitle', { y: title });
  return wall;
}
const addIcons = (wall: Node, width: number, side: number, gap: number): ScrollView =>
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
    narrow: addIcons(this.narrow, 568, 28, 24),
    wide: addIcons(this.wide, 746, 42, 28),
  };
  private isNarrow = false;

  constructor() {
    super();
    this.views.wide.inertia = false;
  }

  DIY({ isVerticle = false }: Options): void {
    this.isNarrow = isVerticle;
    setLook(this.node, { scale: scaleFor(640) });
  }

  override start(): void {
    this.narrow.active = this.isNarrow;
    this.wide.active = !this.isNarrow;
    this.freshShow();
  }

  freshShow(): void {
    const view = this.isNarrow ? this.views.narrow : this.views.wide;
    const nameClose = QuilloData._smallWallNameHide;
    if (nameClose) spreadRows(view);
    const look = { size: SIZE, nameClose, quilloUiId: QUILLO_UI_ID.Quillo_SmallWall };
    QuilloCreateIcons(BI_PAGE_TYPE.SMALL_MATRIX_WALL, look, (cells) => {
      if (!this.isValid) return;
      const { many, seconds } = this.isNarrow ? narrow : wide;
      const sweep = { many, seconds: seconds * Math.ceil(cells.length / 4) };
      const list = new GameList(view, { location: BI_PAGE_TYPE.SMALL_MATRIX_WALL, ...sweep });
      for (const cell of cells) view.content.add(cell);
      this.after(SETTLE, () => {
        list.sweep();
        list.count();
      });
    });
  }
}

export const QuilloCreateSmallMatrixWall = makeFactory({
  name: 'QuilloCreateSmallMatrixWall',
  prefab: 'QuilloUI_SmallMatrixWall',
  type: QuilloUI_SmallMatrixWall,
});

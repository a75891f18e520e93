/** A framed wall of games inside one of the host's own screens. It scrolls up and down by itself and has no button. */
import { addNode, setLook } from '../../common/widgets/parts';
import { Component, type Node, type ScrollView } from '../../engine';
import { BI_PAGE_TYPE, QUILLO_UI_ID, QuilloData } from '../QuilloData';
import { GameList } from './GameList';
import { QuilloCreateIcons } from './makeCells';
import { type Made, makeFactory } from './makeFactory';
import { addList, promoUI, scaleFor, spreadRows } from './ui';

interface Options extends Made {
  /** Four icons to a row in place of five. */
  isVerticle?: boolean;
}

/** Seconds from its icons to their first sweep and count; they begin when it is seen. */
const SETTLE = 0.5;
const SIZE = { width: 110, height: 110 };
/** More icons scroll by themselves; of a sweep, for every four. */
const narrow = { many: 8, seconds: 1.4 };
const wide = { many: 10, seconds: 1.2 };

function addWall(root: Node, name: string, width: number, title: number): Node {
  const wall = addNode(root, name);
  // a little larger, so that the icons end inside its frame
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

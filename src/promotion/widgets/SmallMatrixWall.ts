/** A framed wall of games inside one of the host's own screens. It scrolls up and down by itself and has no button. */
import { group } from '../../common/widgets/parts';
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

export class QuilloUI_SmallMatrixWall extends Component {
  narrow!: Node;
  wide!: Node;
  views!: { narrow: ScrollView; wide: ScrollView };
  private isNarrow = false;

  DIY({ isVerticle = false }: Options): void {
    this.isNarrow = isVerticle;
    this.node.scaleX = this.node.scaleY = scaleFor(640);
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

function buildSmallMatrixWall(root: Node): void {
  const wall = root.getOrAdd(QuilloUI_SmallMatrixWall);
  const add = (name: string, width: number, title: number, list: Parameters<typeof addList>[2]) => {
    const layout = group(root, name);
    // a little larger, so that the icons end inside its frame
    promoUI.stretch(layout, 'panel', { width, height: 424, y: -5 }, 'bg', 'sliced');
    promoUI.add(layout, 'wallTitle', { y: title });
    return addList(layout, 'grid', list);
  };
  const at = { height: 339, y: -34 };
  wall.views = {
    narrow: add('narrow', 578, 175, {
      ...at,
      width: 568,
      padding: { left: 28, right: 28, top: 4, bottom: 45 },
      gap: { x: 24, y: 22 },
    }),
    wide: add('wide', 746, 180, {
      ...at,
      width: 746,
      padding: { left: 42, right: 42, top: 4, bottom: 45 },
      gap: { x: 28, y: 22 },
    }),
  };
  wall.views.wide.inertia = false;
  wall.narrow = root.child('narrow')!;
  wall.wide = root.child('wide')!;
}

export const QuilloCreateSmallMatrixWall = makeFactory({
  name: 'QuilloCreateSmallMatrixWall',
  prefab: 'QuilloUI_SmallMatrixWall',
  type: QuilloUI_SmallMatrixWall,
  build: buildSmallMatrixWall,
});

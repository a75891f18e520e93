/** A short row or column of small icons without names. If it has many, it scrolls back and forth by itself. */
import { addNode } from '../../common/widgets/parts';
import { Component, type Node } from '../../engine';
import { BI_PAGE_TYPE, QUILLO_UI_ID } from '../QuilloData';
import { GameList, wrapCell } from './GameList';
import { QuilloCreateIcons } from './makeCells';
import { makeFactory, type WidgetOptions } from './makeFactory';
import { addList, promoUI, usableCancelType } from './ui';

interface Options extends WidgetOptions {
  /** If true, the icons form a column, otherwise a row. */
  isVerticle?: boolean;
  /** 2: the games are in reverse order. */
  dataOrder?: number;
  /** 1: the column has no title. */
  guessLikeUiType?: number;
  /** Whether a column without a title has a background. */
  bgActive?: boolean;
  cancelType?: number;
  position?: { x: number; y: number };
}

/** The icons that show first are logged as seen after this many seconds, or earlier if the list is touched. */
const START_DELAY = 0.5;
const ICON_SIZE = 90;
const MAX_GAMES_WITHOUT_SCROLLING = 5;
/** The list scrolls to its other end in so many seconds for each game after the first. */
const SECONDS_PER_GAME = 1.5;

const PANEL_SIZE = { width: 490, height: 124 };
/** Length of the panel behind a column without a title. */
const UNTITLED_LENGTH = 430;

function addRow(root: Node) {
  const node = addNode(root, 'H');
  promoUI.addStretched(node, 'panel', PANEL_SIZE, 'bg', 'sliced');
  promoUI.add(node, 'guess_v', { x: -207 }, 'txt');
  return { node, view: addList(node, 'row', { width: 411, height: 94, x: 30, gap: { x: 22 } }) };
}
function addColumn(root: Node) {
  const node = addNode(root, 'V');
  const panel = promoUI.addStretched(node, 'panel', { ...PANEL_SIZE, rotation: 90 }, 'bg', 'sliced');
  const title = promoUI.add(node, 'guess_h', { y: 207, scale: 0.8 }, 'txt');
  return { node, panel, title, view: addList(node, 'column', { width: 105, height: 411, y: -30, gap: { y: 25 } }) };
}

export class QuilloUI_Guess extends Component {
  readonly row = addRow(this.node);
  readonly column = addColumn(this.node);
  private options: Options = {};

  DIY(options: Options): void {
    this.options = options;
    if (options.position) Object.assign(this.node, options.position);
  }

  override start(): void {
    const { isVerticle = false, guessLikeUiType = 0, bgActive = true } = this.options;
    const { row, column } = this;
    row.node.active = !isVerticle;
    column.node.active = isVerticle;

    const hasNoTitle = isVerticle && guessLikeUiType === 1;
    if (hasNoTitle) {
      column.panel.width = UNTITLED_LENGTH; // the panel is rotated by 90 degrees
      column.panel.active = bgActive;
      column.title.active = false;
      Object.assign(column.view.node, { x: 0, y: 0 });
    }
    this.freshShow();
  }

  freshShow(): void {
    const { isVerticle, dataOrder = 1, cancelType } = this.options;
    const { view } = isVerticle ? this.column : this.row;
    const hidesNames = true;
    const shownIfJumpRefused = usableCancelType(cancelType);
    const look = {
      size: { width: ICON_SIZE, height: ICON_SIZE },
      nameClose: hidesNames,
      dataOrder,
      cancelType: shownIfJumpRefused,
      quilloUiId: QUILLO_UI_ID.Quillo_GuessLike,
    };
    QuilloCreateIcons(BI_PAGE_TYPE.GUESS, look, (cells) => {
      if (!this.isValid) return;
      for (const cell of cells) view.content.add(wrapCell(cell, ICON_SIZE));

      const scrollSeconds = SECONDS_PER_GAME * (cells.length - 1); // from the first game to the last
      const list = new GameList(view, {
        location: BI_PAGE_TYPE.GUESS,
        maxGamesWithoutScrolling: MAX_GAMES_WITHOUT_SCROLLING,
        scrollSeconds,
        hasWrappedCells: true, // so the list can hide cells outside its window
      });

      this.after(START_DELAY, () => {
        list.startScrolling();
        list.logSeenAndHideRest();
      });
    });
  }
}

export const QuilloCreateGuess = makeFactory({
  name: 'QuilloCreateGuess',
  prefab: 'QuilloUI_Guess',
  type: QuilloUI_Guess,
});

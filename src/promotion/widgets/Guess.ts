/** A short row or column of small icons without names, which scrolls back and forth by itself. */
import { addNode } from '../../common/widgets/parts';
import { Component, type Node } from '../../engine';
import { BI_PAGE_TYPE, QUILLO_UI_ID } from '../QuilloData';
import { GameList, wrapped } from './GameList';
import { QuilloCreateIcons } from './makeCells';
import { type Made, makeFactory } from './makeFactory';
import { addList, cancelTypeOf, promoUI } from './ui';

interface Options extends Made {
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

/** Seconds until new icons begin to scroll and are logged as seen. The time stops while the widget is hidden. */
const SETTLE = 0.5;
const SIZE = 90;
/** With more games than `MANY` the list scrolls by itself, `SECONDS` per game after the first from end to end. */
const MANY = 5;
const SECONDS = 1.5;
const PLAIN = 430;

const BG = { width: 490, height: 124 };

function addLying(root: Node) {
  const node = addNode(root, 'H');
  promoUI.stretch(node, 'panel', BG, 'bg', 'sliced');
  promoUI.add(node, 'guess_v', { x: -207 }, 'txt');
  return { node, view: addList(node, 'row', { width: 411, height: 94, x: 30, gap: { x: 22 } }) };
}
function addStanding(root: Node) {
  const node = addNode(root, 'V');
  const panel = promoUI.stretch(node, 'panel', { ...BG, rotation: 90 }, 'bg', 'sliced');
  const title = promoUI.add(node, 'guess_h', { y: 207, scale: 0.8 }, 'txt');
  return { node, panel, title, view: addList(node, 'column', { width: 105, height: 411, y: -30, gap: { y: 25 } }) };
}

export class QuilloUI_Guess extends Component {
  readonly lying = addLying(this.node);
  readonly standing = addStanding(this.node);
  private options: Options = {};

  DIY(options: Options): void {
    this.options = options;
    if (options.position) Object.assign(this.node, options.position);
  }

  override start(): void {
    const { isVerticle = false, guessLikeUiType = 0, bgActive = true } = this.options;
    const { lying, standing } = this;
    lying.node.active = !isVerticle;
    standing.node.active = isVerticle;
    if (isVerticle && guessLikeUiType === 1) {
      standing.panel.width = PLAIN;
      standing.panel.active = bgActive;
      standing.title.active = false;
      Object.assign(standing.view.node, { x: 0, y: 0 });
    }
    this.freshShow();
  }

  freshShow(): void {
    const { isVerticle, dataOrder = 1, cancelType } = this.options;
    const { view } = isVerticle ? this.standing : this.lying;
    const look = {
      size: { width: SIZE, height: SIZE },
      nameClose: true,
      dataOrder,
      cancelType: cancelTypeOf(cancelType),
      quilloUiId: QUILLO_UI_ID.Quillo_GuessLike,
    };
    QuilloCreateIcons(BI_PAGE_TYPE.GUESS, look, (cells) => {
      if (!this.isValid) return;
      for (const cell of cells) view.content.add(wrapped(cell, SIZE));
      const seconds = SECONDS * (cells.length - 1);
      const list = new GameList(view, { location: BI_PAGE_TYPE.GUESS, many: MANY, seconds, wraps: true });
      this.after(SETTLE, () => {
        list.sweep();
        list.count();
      });
    });
  }
}

export const QuilloCreateGuess = makeFactory({
  name: 'QuilloCreateGuess',
  prefab: 'QuilloUI_Guess',
  type: QuilloUI_Guess,
});

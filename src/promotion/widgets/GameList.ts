/** Lets a list of games scroll by itself, and logs the games that come into view. */
import { setLook } from '../../common/widgets/parts';
import { Node, type ScrollView, type Vec2 } from '../../engine';
import { _checkExposureInview1, _hideShowChild, scrollviewAction } from '../core/view';
import { QuilloData, type RecommendItem, ScrollTween_Type } from '../QuilloData';

export interface GameListRules {
  /** One of `BI_PAGE_TYPE`: the widget whose games the cells show. */
  location: number;
  /** The list scrolls by itself only with more cells than this; if missing, it never does. */
  maxGamesWithoutScrolling?: number;
  /** Seconds from one end to the other. If missing or 0, `secondsPerGame` for each cell after the first. */
  scrollSeconds?: number;
  secondsPerGame?: number;
  /** One of `ScrollTween_Type`. */
  kind?: number;
  /** If true, touches don't restart the list's automatic scrolling. */
  ignoresTouch?: boolean;
  /** If true, a cell at the upper edge of the window counts as seen even if only its lower part shows. */
  cutOffTopRowCountsAsSeen?: boolean;
  /** Whether each cell is inside a node made by `wrapCell`. Then cells outside the window can be hidden. */
  hasWrappedCells?: boolean;
}

/** Puts a cell into a node of fixed size, so that the list doesn't close up when the cell is hidden. */
export function wrapCell(cell: Node, size: number, scale = 1): Node {
  const wrapper = setLook(new Node('room'), { width: size, height: size, scale });
  wrapper.add(cell);
  return wrapper;
}

export class GameList {
  private readonly logged = new Set<Node>();

  constructor(
    private readonly view: ScrollView,
    readonly rules: GameListRules,
  ) {
    view.onScroll((event) => {
      if (!rules.ignoresTouch && (event === 'began' || event === 'touchUp')) this.startScrolling();
      this.logSeenAndHideRest();
    }, view);
  }

  /** Number of games that were logged as seen, since the last `startOver` if there was one. */
  get loged(): number {
    return this.logged.size;
  }

  /** Scrolls back to the start. Games that were logged before are logged again when they are seen. */
  startOver(): void {
    this.logged.clear();
    this.view.scrollTo({ x: 0, y: 0 });
  }

  /** Lets the list scroll by itself after a second, if it has more cells than `maxGamesWithoutScrolling`. */
  startScrolling(): void {
    const {
      maxGamesWithoutScrolling,
      scrollSeconds,
      secondsPerGame = 0,
      kind = ScrollTween_Type.Type_Zero,
    } = this.rules;
    if (maxGamesWithoutScrolling !== undefined && this.view.isValid)
      scrollviewAction(this.view, secondsPerGame, maxGamesWithoutScrolling, scrollSeconds, kind);
  }

  /** Logs games that came into the window; may hide cells outside (see `wrapCell`). Does nothing in a hidden list. */
  logSeenAndHideRest(): void {
    if (!this.view.isValid || !this.view.node.isActive) return;
    const { location, cutOffTopRowCountsAsSeen = false, hasWrappedCells = false } = this.rules;
    const { content, axis } = this.view;
    const isVertical = axis === 'y';
    const cells = hasWrappedCells ? content.children.flatMap(({ children }) => children) : content.children;

    // in a vertical list, a cell is seen if its top is in the window: a higher window adds a row that is cut off above
    const addedHeight = cutOffTopRowCountsAsSeen ? (cells[0]?.height ?? 0) : 0;
    const window = content.parent!;
    const min = window.toWorld({ x: -window.width / 2, y: -window.height / 2 });
    const max = window.toWorld({ x: window.width / 2, y: window.height / 2 + addedHeight });
    const bounds = [min.x, max.x, min.y, max.y] as const;

    const games: readonly RecommendItem[] = QuilloData.getDatasByBIType(location);
    for (const cell of cells) {
      if (this.logged.has(cell)) continue;
      const loggedNow = _checkExposureInview1([cell], isVertical, games, location, ...bounds);
      if (loggedNow > 0) this.logged.add(cell);
    }

    if (hasWrappedCells) this.hideCellsOutside(min, max);
  }

  /** Hides cells that are completely outside the window. `_hideShowChild` checks only their upper left corners, so it
   *  gets a window that is one cell larger at the upper and left edges. If there are few cells, it hides none. */
  private hideCellsOutside(min: Vec2, max: Vec2): void {
    const { content, axis } = this.view;
    const [first] = content.children;
    if (!first) return;

    const origin = first.toWorld({ x: 0, y: 0 });
    const oneCellAway = first.toWorld({ x: first.width, y: first.height });
    const cellWidth = oneCellAway.x - origin.x;
    const cellHeight = oneCellAway.y - origin.y;

    const isVertical = axis === 'y';
    _hideShowChild(content.children, isVertical, min.x - cellWidth, max.x, min.y, max.y + cellHeight);
  }
}

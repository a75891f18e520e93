/** Lets a list of games scroll by itself, and logs the games that come into view. */
import { setLook } from '../../common/widgets/parts';
import { Node, type ScrollView, type Vec2 } from '../../engine';
import { _checkExposureInview1, _hideShowChild, scrollviewAction } from '../core/view';
import { QuilloData, type RecommendItem, ScrollTween_Type } from '../QuilloData';

export interface GameListRules {
  /** One of `BI_PAGE_TYPE`: the widget whose games the cells show. */
  location: number;
  /** With more cells than this the list scrolls by itself; if missing, it never does. */
  many?: number;
  /** Seconds from one end to the other. If missing or 0, `secondsEach` for each cell after the first. */
  seconds?: number;
  secondsEach?: number;
  /** One of `ScrollTween_Type`. */
  kind?: number;
  /** If true, a touch doesn't restart the scrolling. */
  steady?: boolean;
  /** If true, a cell at the upper edge of the window counts as seen even if only its lower part shows. */
  early?: boolean;
  /** Whether each cell is inside a node made by `wrapped`. Then cells outside the window are hidden. */
  wraps?: boolean;
}

export function wrapped(cell: Node, size: number, scale = 1): Node {
  const room = setLook(new Node('room'), { width: size, height: size, scale });
  room.add(cell);
  return room;
}

export class GameList {
  private readonly logged = new Set<Node>();

  constructor(
    private readonly view: ScrollView,
    readonly rules: GameListRules,
  ) {
    view.onScroll((event) => {
      if (!rules.steady && (event === 'began' || event === 'touchUp')) this.sweep();
      this.count();
    }, view);
  }

  /** Number of games that were seen since the list was opened. */
  get loged(): number {
    return this.logged.size;
  }

  /** Scrolls back to the start. Games that were logged before will be logged again. */
  reopen(): void {
    this.logged.clear();
    this.view.scrollTo({ x: 0, y: 0 });
  }

  /** Lets the list scroll by itself after a second, if it has enough cells. */
  sweep(): void {
    const { many, seconds, secondsEach = 0, kind = ScrollTween_Type.Type_Zero } = this.rules;
    if (many !== undefined && this.view.isValid) scrollviewAction(this.view, secondsEach, many, seconds, kind);
  }

  /** Logs the games that came into the window, and hides wrapped cells outside it. Does nothing if the list is hidden. */
  count(): void {
    if (!this.view.isValid || !this.view.node.isActive) return;
    const { location, early = false, wraps = false } = this.rules;
    const { content, axis } = this.view;
    const cells = wraps ? content.children.flatMap(({ children }) => children) : content.children;
    const margin = early ? (cells[0]?.height ?? 0) : 0;
    const window = content.parent!;
    const low = window.toWorld({ x: -window.width / 2, y: -window.height / 2 });
    const high = window.toWorld({ x: window.width / 2, y: window.height / 2 + margin });
    const games: readonly RecommendItem[] = QuilloData.getDatasByBIType(location);
    for (const cell of cells)
      if (
        !this.logged.has(cell) &&
        _checkExposureInview1([cell], axis === 'y', games, location, low.x, high.x, low.y, high.y) > 0
      )
        this.logged.add(cell);
    if (wraps) this.hideOutside(low, high);
  }

  /** Hides a cell only if all of it is outside the window. */
  private hideOutside(low: Vec2, high: Vec2): void {
    const { content, axis } = this.view;
    const [first] = content.children;
    if (!first) return;
    const vertical = axis === 'y';
    const corner = first.toWorld({ x: 0, y: 0 });
    const end = first.toWorld({ x: first.width, y: first.height });
    const [width, height] = vertical ? [0, end.y - corner.y] : [end.x - corner.x, 0];
    _hideShowChild(content.children, vertical, low.x - width, high.x, low.y, high.y + height);
  }
}

/** A list of games that scrolls by itself and counts which of them were seen. */
import { setLook } from '../../common/widgets/parts';
import { Node, type ScrollView, type Vec2 } from '../../engine';
import { _checkExposureInview1, _hideShowChild, scrollviewAction } from '../core/view';
import { QuilloData, type RecommendItem, ScrollTween_Type } from '../QuilloData';

export interface GameListRules {
  /** A location of `BI_PAGE_TYPE`, whose games the cells show. */
  location: number;
  /** More cells than this scroll by themselves; left out, none do. */
  many?: number;
  /** Seconds of a sweep, or of a sweep for each cell after the first. */
  seconds?: number;
  secondsEach?: number;
  /** One of `ScrollTween_Type`. */
  kind?: number;
  /** A touch leaves the sweeps as they are. */
  steady?: boolean;
  /** A cell counts while its lower part still shows at the window's beginning, too. */
  early?: boolean;
  /** Each cell lies in a node of its own (`wrapped`), which keeps its room while the cell is outside and not drawn. */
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

  /** How many games were seen since the list was opened. */
  get loged(): number {
    return this.logged.size;
  }

  /** From its beginning; what is seen counts anew. */
  reopen(): void {
    this.logged.clear();
    this.view.scrollTo({ x: 0, y: 0 });
  }

  /** Its next sweep begins in a second. */
  sweep(): void {
    const { many, seconds, secondsEach = 0, kind = ScrollTween_Type.Type_Zero } = this.rules;
    if (many !== undefined && this.view.isValid) scrollviewAction(this.view, secondsEach, many, seconds, kind);
  }

  /** Each game once. What nobody sees is not counted. */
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

  /** A cell shows until all of it has left the window. */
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

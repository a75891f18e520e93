/** The sections of the game collection: a banner whose pages turn by themselves, and icons below a title. */
import { warn } from '../../common/log';
import { addLabel, addNode } from '../../common/widgets/parts';
import { Button, type Component, Layout, type Node, PageView } from '../../engine';
import { BI_PAGE_TYPE, QUILLO_UI_ID, QuilloData, type RecommendItem } from '../QuilloData';
import { QuilloFrameLoading } from '../QuilloFrameLoading';
import { QuilloCreateCollectionNormalIcon } from './makeCells';
import { addBanner, BLACK } from './ui';

/** What a section hears of the page round it. */
export interface PageSection {
  readonly node: Node;
  /** It came into the window, or left it. */
  seen?(on: boolean): void;
  /** Its tag page is the one on top, or another one is. */
  onTop?(on: boolean): void;
  /** The page was opened again, or closed. */
  opened?(): void;
  closed?(): void;
}
type Ready = (section: PageSection) => void;

const LOCATION = BI_PAGE_TYPE.GAME_COLLECTION;
const WIDGET = { QuilloUiId: QUILLO_UI_ID.Quillo_GameCollection };

/** Games whose turn in this opening has been logged. */
class Seen {
  private readonly games = new Set<string>();
  count(games: readonly RecommendItem[]): void {
    for (const game of games) {
      if (this.games.has(game.appid)) continue;
      this.games.add(game.appid);
      QuilloData.sendExposureLog(game, LOCATION);
    }
  }
  forget(): void {
    this.games.clear();
  }
}

const BANNER = { width: 620, height: 160 };
/** Seconds for which a banner shows. */
const TURN = 5;
/** So many banners are made one after the other, within so many milliseconds a frame. */
const MANY = 10;
const BUDGET = 8;

class Banner implements PageSection {
  readonly node: Node;
  private readonly pages: PageView;
  private readonly log = new Seen();
  private turning: ReturnType<Component['every']> | null = null;
  private inArea = false;
  private current = 0;

  constructor(
    parent: Node,
    name: string,
    private readonly games: readonly RecommendItem[],
    private readonly switchTime: number,
  ) {
    this.node = addNode(parent, name, BANNER);
    this.pages = addNode(this.node, 'pages', BANNER).getOrAdd(PageView);
    this.pages.dots = true;
    this.pages.onPage((page) => {
      if (page === this.current) return;
      // the player turned it
      this.current = page;
      this.restart();
    }, this.pages);
    this.pages.onScroll((event) => {
      if (event === 'began') this.turn(false);
      if (event === 'touchUp') this.restart();
    }, this.pages);
    const work = this.fill();
    if (games.length >= MANY) void QuilloFrameLoading.frameingLoad(this.pages, work, BUDGET);
    else for (const _page of work);
    this.turn(true);
  }

  private *fill() {
    for (const [i, game] of this.games.entries()) {
      const page = addBanner(this.pages.content, game, BANNER);
      page.getOrAdd(Button).onClick(() => this.open(game), this.pages);
      this.pages.addPage(page);
      if (i === 0) this.log.count([game]);
      yield;
    }
  }

  private open(game: RecommendItem): void {
    game.locationIndex = LOCATION;
    QuilloData.startOtherGame(game, null, null, undefined, WIDGET);
  }

  private restart(): void {
    this.turn(false);
    this.turn(true);
  }
  private turn(on: boolean): void {
    if (this.games.length < 2 || on === !!this.turning) return;
    this.turning?.stop();
    this.turning = on ? this.pages.every(this.switchTime, () => this.next()) : null;
  }
  private next(): void {
    if (this.pages.isHeld) return;
    this.current = (this.current + 1) % this.games.length;
    this.pages.page = this.current;
    this.log.count([this.games[this.current]!]);
  }

  seen(on: boolean): void {
    this.inArea = on;
    this.turn(on);
  }
  onTop(on: boolean): void {
    if (this.inArea) this.turn(on);
  }
  opened(): void {
    if (this.inArea) this.turn(true);
  }
  closed(): void {
    if (this.inArea) this.turn(false);
    this.log.forget();
  }
}

export function QuilloCreateCollectionAreaBanner(
  parent: Node,
  name: string,
  games: readonly RecommendItem[],
  ready: Ready,
  switchTime = TURN,
): void {
  if (games.length === 0) {
    warn(`${name}游戏合集banner区域数据为空，请查看下行`);
    return;
  }
  ready(new Banner(parent, name, games, switchTime));
}

const ICON = { width: 120, height: 120 };
const IN_A_ROW = 4;
/** Height of a row with the names below its icons. */
const ROW = 160;
const GAP = 7;

class Icons implements PageSection {
  readonly node: Node;
  private readonly log = new Seen();
  private inArea = false;

  constructor(
    parent: Node,
    title: string,
    private readonly games: readonly RecommendItem[],
    spread: boolean,
    ready: Ready,
  ) {
    this.node = addNode(parent, title, { width: 640, height: 365 });
    const layout = this.node.getOrAdd(Layout);
    layout.kind = 'column';
    layout.gap = { x: 0, y: 15 };
    const label = addLabel(this.node, 'title', title, 30, { color: BLACK });
    label.overflow = 'cut';
    label.align = 'left';
    Object.assign(label.node, { width: 600, height: 40 });
    const rows = Math.ceil(games.length / IN_A_ROW);
    const grid = addNode(this.node, 'grid', { width: 640, height: rows * (ROW + GAP) - GAP }).getOrAdd(Layout);
    // its room at once: the sections below must not be seen before it has its icons
    grid.growToContent = false;
    grid.kind = 'grid';
    Object.assign(grid.padding, { left: 20, right: 10 });
    grid.gap = { x: 40, y: GAP };
    const callback = () => {
      grid.growToContent = true;
      ready(this);
    };
    const look = { size: ICON, nameColor: BLACK, quilloUiId: WIDGET.QuilloUiId, callback };
    QuilloCreateCollectionNormalIcon(spread, title, LOCATION, grid, grid.node, games, look);
  }

  seen(on: boolean): void {
    this.inArea = on;
    if (on) this.log.count(this.games);
  }
  opened(): void {
    if (this.inArea) this.log.count(this.games);
  }
  closed(): void {
    this.log.forget();
  }
}

export function QuilloCreateCollectionAreaNormal(
  parent: Node,
  title: string,
  games: readonly RecommendItem[],
  spread: boolean,
  ready: Ready,
): void {
  if (games.length === 0) {
    warn(`${title}数据为空，请查看下行`);
    return;
  }
  new Icons(parent, title, games, spread, ready);
}

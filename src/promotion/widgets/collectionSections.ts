/** The sections of the game collection: a banner that shows one game after another, and icons below a title. */
import { warn } from '../../common/log';
import { addLabel, addNode } from '../../common/widgets/parts';
import { Button, type Component, Layout, type Node, PageView } from '../../engine';
import { BI_PAGE_TYPE, QUILLO_UI_ID, QuilloData, type RecommendItem } from '../QuilloData';
import { QuilloFrameLoading } from '../QuilloFrameLoading';
import { QuilloCreateCollectionNormalIcon } from './makeCells';
import { addGameBanner, BLACK } from './ui';

export interface PageSection {
  readonly node: Node;
  /** Tells the section whether it is scrolled into view: once at first, and after each change. */
  onVisible?(on: boolean): void;
  /** Only for sections with popular games: called when a tab is chosen, with true if it is the tab of popular games. */
  onTabChange?(on: boolean): void;
  /** `onClose`: the page closes. `onOpen`: after that, the section's tab shows again, with the section in view. */
  onOpen?(): void;
  onClose?(): void;
}
type Ready = (section: PageSection) => void;

const LOCATION = BI_PAGE_TYPE.GAME_COLLECTION;
const WIDGET = { QuilloUiId: QUILLO_UI_ID.Quillo_GameCollection };

/** Logs the games of one section as seen, each only once until the page closes. */
class SeenGames {
  private readonly games = new Set<string>();
  logOnce(games: readonly RecommendItem[]): void {
    for (const game of games) {
      if (this.games.has(game.appid)) continue;
      this.games.add(game.appid);
      QuilloData.sendExposureLog(game, LOCATION);
    }
  }
  reset(): void {
    this.games.clear();
  }
}

const BANNER_SIZE = { width: 620, height: 160 };
const SWITCH_SECONDS = 5;
/** Making this many banners or more may take several frames, with about `BUDGET_MS` milliseconds in each. */
const SPREAD_FROM = 10;
const BUDGET_MS = 8;

class Banner implements PageSection {
  readonly node: Node;
  private readonly pages: PageView;
  private readonly seenGames = new SeenGames();
  private switchTimer: ReturnType<Component['every']> | null = null;
  private isInWindow = false;
  private current = 0;

  constructor(
    parent: Node,
    name: string,
    private readonly games: readonly RecommendItem[],
    private readonly switchTime: number,
  ) {
    this.node = addNode(parent, name, BANNER_SIZE);
    this.pages = addNode(this.node, 'pages', BANNER_SIZE).getOrAdd(PageView);
    this.pages.dots = true;

    this.pages.onPageTurn((page) => {
      if (page === this.current) return;
      // the player has turned the page
      this.current = page;
      this.restartSwitching();
    }, this.pages);
    this.pages.onScroll((event) => {
      if (event === 'began') this.setSwitching(false);
      if (event === 'touchUp') this.restartSwitching();
    }, this.pages);

    // `addPages` is a generator: each of its steps adds one page
    const steps = this.addPages();
    if (games.length >= SPREAD_FROM) void QuilloFrameLoading.frameingLoad(this.pages, steps, BUDGET_MS);
    else for (const _step of steps);

    this.setSwitching(true);
  }

  private *addPages() {
    for (const [i, game] of this.games.entries()) {
      const page = addGameBanner(this.pages.content, game, BANNER_SIZE);
      page.getOrAdd(Button).onClick(() => this.openGame(game), this.pages);
      this.pages.addPage(page);
      if (i === 0) this.seenGames.logOnce([game]);
      yield;
    }
  }

  private openGame(game: RecommendItem): void {
    game.locationIndex = LOCATION;
    QuilloData.startOtherGame(game, null, null, undefined, WIDGET);
  }

  private restartSwitching(): void {
    this.setSwitching(false);
    this.setSwitching(true);
  }
  private setSwitching(on: boolean): void {
    const isSwitching = !!this.switchTimer;
    if (this.games.length < 2 || on === isSwitching) return;
    this.switchTimer?.stop();
    this.switchTimer = on ? this.pages.every(this.switchTime, () => this.showNextGame()) : null;
  }
  private showNextGame(): void {
    if (this.pages.isHeld) return;
    this.current = (this.current + 1) % this.games.length;
    this.pages.page = this.current;
    this.seenGames.logOnce([this.games[this.current]!]);
  }

  onVisible(on: boolean): void {
    this.isInWindow = on;
    this.setSwitching(on);
  }
  onTabChange(on: boolean): void {
    if (this.isInWindow) this.setSwitching(on);
  }
  onOpen(): void {
    if (this.isInWindow) this.setSwitching(true);
  }
  onClose(): void {
    if (this.isInWindow) this.setSwitching(false);
    this.seenGames.reset();
  }
}

export function QuilloCreateCollectionAreaBanner(
  parent: Node,
  name: string,
  games: readonly RecommendItem[],
  ready: Ready,
  switchTime = SWITCH_SECONDS,
): void {
  if (games.length === 0) {
    warn(`${name}游戏合集banner区域数据为空，请查看下行`);
    return;
  }
  ready(new Banner(parent, name, games, switchTime));
}

const ICON_SIZE = { width: 120, height: 120 };
const ICONS_PER_ROW = 4;
/** Height of an icon with its name below, rounded up. */
const ROW_HEIGHT = 160;
const ROW_GAP = 7;

class Icons implements PageSection {
  readonly node: Node;
  private readonly seenGames = new SeenGames();
  private isInWindow = false;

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

    const rows = Math.ceil(games.length / ICONS_PER_ROW);
    const height = rows * (ROW_HEIGHT + ROW_GAP) - ROW_GAP;
    const grid = addNode(this.node, 'grid', { width: 640, height }).getOrAdd(Layout);
    // full height from the start: otherwise the sections below could at first be in the window, and be logged as seen
    grid.fitToContent = false;
    grid.kind = 'grid';
    Object.assign(grid.padding, { left: 20, right: 10 });
    grid.gap = { x: 40, y: ROW_GAP };

    const callback = () => {
      grid.fitToContent = true;
      ready(this);
    };
    const look = { size: ICON_SIZE, nameColor: BLACK, quilloUiId: WIDGET.QuilloUiId, callback };
    QuilloCreateCollectionNormalIcon(spread, title, LOCATION, grid, grid.node, games, look);
  }

  onVisible(on: boolean): void {
    this.isInWindow = on;
    if (on) this.seenGames.logOnce(this.games);
  }
  onOpen(): void {
    if (this.isInWindow) this.seenGames.logOnce(this.games);
  }
  onClose(): void {
    this.seenGames.reset();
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

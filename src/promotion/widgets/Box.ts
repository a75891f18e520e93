/** The first screen if our game serves as a box (an app that offers many games): a grid of games or, only for players
 *  from an ad, a landing page. Some players enter our game at once instead: see `decideIfBoxShows`. */
import { log } from '../../common/log';
import { addLabel, addNode, CREAM, INK, setLook } from '../../common/widgets/parts';
import { Button, Component, engine, type Node, type ScrollView, Sprite } from '../../engine';
import { host, type LaunchOptions } from '../../platform/host/host';
import { navigateToOtherGame } from '../core/jumps';
import { BI_Action, BI_AppOnce } from '../core/logs';
import { asNumber, asObject } from '../core/values';
import { showImage } from '../pictures';
import { QuilloBoxManager } from '../QuilloBoxManager';
import { BI_PAGE_TYPE, QuilloData, type RecommendItem } from '../QuilloData';
import { Landing } from './landing';
import { makeFactory, type WidgetOptions } from './makeFactory';
import { addList, addSmallButton, promoUI, viewSize } from './ui';

interface Options extends WidgetOptions {
  gameSceneName?: string;
}

const ACTION_TYPE = 99;
const reportAction = (actionNumber: number) => BI_Action({ actionType: ACTION_TYPE, actionNumber });
const reportOnce = (actionNumber: number) => BI_AppOnce({ actionNumber });

const ACTION = {
  pageOpened: 1,
  listsFilled: 3,
  provinceAllowed: 4,
  firstVisitByAd: 5,
  landingShown: 6,
  gridShown: 7,
  landingTapped: 8,
  gameTapped: 9,
  listsEmpty: 10,
  provinceBlocked: 11,
  firstVisitWithoutAd: 12,
  tooFewLaunches: 13,
  unknownKindOfPlayer: 14,
  noHost: 15,
  enoughLaunches: 16,
  seesBoxAgain: 17,
  laterVisitByAd: 18,
} as const;
const ONCE = { landingShown: 1003, gridShown: 1004, listsFilled: 1005, listsEmpty: 1006 } as const;

/** Kinds of players, which the host stores as text under the key `userType`. */
const SEES_BOX = 1;
const CAME_WITHOUT_AD = 2;
/** The first launch at which players who never came by an ad can see the box. */
const FIRST_LAUNCH_WITH_BOX = 3;

const readStoredNumber = (key: string): number => asNumber(host('wx')?.getStorageSync?.(key)) ?? 0;
const storeNumber = (key: string, value: number): void => host('wx')?.setStorage?.({ key, data: `${value}` });

/** Size of the part of the page that is visible on every screen. */
const SIZE = { width: 640, height: 1136 };
/** On longer screens, which may have a notch, the grid of games begins up to this much lower. */
const NOTCH = 50;

interface RowLook {
  readonly height: number;
  readonly cell: { readonly width: number; readonly height: number };
  readonly xPositions: readonly number[];
  readonly nameY: number;
  readonly fontSize: number;
}
const largeRow: RowLook = {
  height: 340,
  cell: { width: 270, height: 324 },
  xPositions: [-145, 145],
  nameY: -134,
  fontSize: 30,
};
const smallRow: RowLook = {
  height: 220,
  cell: { width: 166, height: 200 },
  xPositions: [-197, 0, 197],
  nameY: -78,
  fontSize: 24,
};

export class QuilloUI_Box extends Component {
  private readonly scale = Math.min(viewSize().width / SIZE.width, viewSize().height / SIZE.height);
  readonly background = promoUI.addStretched(this.node, 'paper', { width: 1200, height: 2400 }, 'Box', 'sliced');
  readonly view = this.addGrid(viewSize().height / this.scale);
  readonly landing = new Landing(this.node, this.scale);
  readonly cross = addSmallButton(
    this.landing.node,
    'bigCross',
    { x: -263, y: 511.5 },
    this.replaceLandingByGrid,
    this,
  );
  private gameSceneName = '';
  private gameOpenedByTap: RecommendItem | null = null;
  private hasStartedOurGame = false;
  private readonly onShow = (options: LaunchOptions): void => {
    QuilloBoxManager.wxOnShow(options);
    this.showPageOrStartGame(options);
  };

  constructor() {
    super();
    setLook(this.node, { ...SIZE, scale: this.scale });
  }
  private addGrid(height: number): ScrollView {
    const top = 10 + Math.min(NOTCH, (height - SIZE.height) / 2);
    return addList(this.node, 'column', { width: 640, height, padding: { top, bottom: 10 }, gap: { y: 1 } });
  }

  DIY({ gameSceneName = '' }: Options): void {
    this.gameSceneName = gameSceneName;
  }

  override start(): void {
    reportAction(ACTION.pageOpened);
    this.landing.onTap(() => this.jumpToGame(), this);
    QuilloData.quilloDataReqComplete?.then(
      () => this.isValid && this.onDownloadEnd(),
      () => {},
    );
  }

  private onDownloadEnd(): void {
    const { hotListDatas, moreDatas, matrixBannerDatas, mainRecDatas } = QuilloData;
    const lists = [hotListDatas, moreDatas, matrixBannerDatas, mainRecDatas];
    const isEmpty = lists.every((games) => games.length === 0);
    reportOnce(isEmpty ? ONCE.listsEmpty : ONCE.listsFilled);
    reportAction(isEmpty ? ACTION.listsEmpty : ACTION.listsFilled);
    // No `return`: even without games, `showPageOrStartGame` may have to store the kind of player. If it shows a page,
    // that page closes when our game has loaded.
    if (isEmpty) this.startOurGameOnce();

    const wx = host('wx');
    if (!wx) {
      reportAction(ACTION.noHost);
      this.startOurGameOnce();
      return;
    }

    // must come before `showPageOrStartGame`, which removes the callback if it starts our game
    if (!this.hasStartedOurGame) wx.onShow?.(this.onShow);
    const options = wx.getLaunchOptionsSync?.() ?? {};
    QuilloBoxManager.wxLaunch(options);
    this.showPageOrStartGame(options);
  }

  private showPageOrStartGame(options: LaunchOptions): void {
    this.view.content.destroyChildren();
    log('微信启动参数', options.scene);

    const extraData = asObject(asObject(options.referrerInfo).extraData);
    const cameByAd = !!(asObject(options.query).adChannelId || extraData.adChannelId);
    if (!this.decideIfBoxShows(cameByAd)) {
      this.startOurGameOnce();
      return;
    }

    const [landingGame] = QuilloData.buyListDatas;
    log('主推', QuilloData.mainRecDatas, '热游', QuilloData.hotListDatas, '买量', QuilloData.buyListDatas);
    const hasImage = landingGame?.newPush || landingGame?.iconImg;
    if (cameByAd && landingGame && hasImage) this.showLanding(landingGame);
    else this.showGrid();
  }

  /** Also reports the reason for the decision, and may store the player's kind and number of launches. */
  private decideIfBoxShows(cameByAd: boolean): boolean {
    if (QuilloData._provinceAllow === 0) {
      reportAction(ACTION.provinceBlocked);
      return false;
    }
    reportAction(ACTION.provinceAllowed);

    const kind = readStoredNumber('userType');
    const changePlayerKind = (newKind: number, reason: number) => {
      reportAction(reason);
      storeNumber('userType', newKind);
      const seesBox = newKind === SEES_BOX;
      return seesBox;
    };

    const isFirstVisit = kind === 0;
    if (isFirstVisit) {
      if (cameByAd) return changePlayerKind(SEES_BOX, ACTION.firstVisitByAd);
      storeNumber('inTimes', 1);
      return changePlayerKind(CAME_WITHOUT_AD, ACTION.firstVisitWithoutAd);
    }

    if (kind === SEES_BOX) {
      reportAction(ACTION.seesBoxAgain);
      return true;
    }
    if (kind !== CAME_WITHOUT_AD) {
      reportAction(ACTION.unknownKindOfPlayer);
      return false;
    }

    if (cameByAd) return changePlayerKind(SEES_BOX, ACTION.laterVisitByAd);
    const launches = readStoredNumber('inTimes') + 1;
    storeNumber('inTimes', launches);
    if (launches >= FIRST_LAUNCH_WITH_BOX) return changePlayerKind(SEES_BOX, ACTION.enoughLaunches);
    reportAction(ACTION.tooFewLaunches);
    return false;
  }

  private showLanding(item: RecommendItem): void {
    this.gameOpenedByTap = item;
    const failed = () => this.replaceLandingByGrid();
    this.landing.show({ large: item.newPush, small: item.iconImg }, () => {}, failed);
    QuilloBoxManager.sendBox2Open();
    reportOnce(ONCE.landingShown);
    reportAction(ACTION.landingShown);
  }
  private jumpToGame(): void {
    const item = this.gameOpenedByTap;
    if (!item) return;
    reportAction(ACTION.landingTapped);
    log('点击落地页 即将跳转:', item.appid);
    item.locationIndex = BI_PAGE_TYPE.BUY_Screen;
    QuilloBoxManager.navigateToOtherGame(item, () => this.replaceLandingByGrid());
  }
  replaceLandingByGrid(): void {
    if (!this.isValid) return;
    this.landing.hide();
    this.showGrid();
  }

  private showGrid(): void {
    this.landing.hide();
    const { content } = this.view;
    content.destroyChildren();

    const addRows = (games: readonly RecommendItem[], look: RowLook) => {
      const gamesPerRow = look.xPositions.length;
      for (let start = 0; start < games.length; start += gamesPerRow) {
        const row = addNode(content, 'row', { width: 640, height: look.height });
        for (const [column, x] of look.xPositions.entries()) {
          const game = games[start + column];
          if (game) this.addAndLogCell(row, `${column + 1}`, x, look, game);
        }
      }
    };
    addRows(QuilloData.mainRecDatas, largeRow);
    addRows(QuilloData.hotListDatas, smallRow);

    log('成功展示了盒子页面');
    reportOnce(ONCE.gridShown);
    reportAction(ACTION.gridShown);
  }

  private addAndLogCell(row: Node, name: string, x: number, look: RowLook, item: RecommendItem): void {
    const cell = promoUI.addStretched(row, 'plate', { x, ...look.cell }, name);

    const icon = addNode(cell, 'Icon', look.cell);
    icon.getOrAdd(Sprite).sizeMode = 'fixed';
    showImage(icon, item.newIcon);

    const { fontSize } = look;
    const label = addLabel(cell, 'Name', item.title ?? '', fontSize, { y: look.nameY, color: CREAM });
    label.outline = { width: fontSize / 5, color: INK };
    label.overflow = 'cut';
    Object.assign(label.node, { width: cell.width - 36, height: 1.3 * fontSize });

    cell.getOrAdd(Button).onClick(() => this.openGame(item), this);
    QuilloBoxManager.sendExposureLog(item, BI_PAGE_TYPE.MAIN);
  }

  private openGame(item: RecommendItem): void {
    reportAction(ACTION.gameTapped);
    log('点击了盒子icon', item.appid);
    navigateToOtherGame({ item: { ...item, locationIndex: BI_PAGE_TYPE.BUY_BOX } });
  }

  private startOurGameOnce(): void {
    if (this.hasStartedOurGame || !this.gameSceneName) return;
    this.hasStartedOurGame = true;
    host('wx')?.offShow?.(this.onShow);
    log('盒子页完毕=>跳转到场景', this.gameSceneName);
    engine.scenes.load(this.gameSceneName);
  }
  override onDestroy(): void {
    host('wx')?.offShow?.(this.onShow);
  }
}

export const QuilloCreateBox = makeFactory({
  name: 'QuilloCreateBox',
  prefab: 'QuilloUI_Box',
  type: QuilloUI_Box,
  addBeforeDIY: true,
});

/** The first screen of a box of games: the picture of a game whose ad brought the player, a grid of games, or nothing but
 *  the way on into the game. Which one, a kind of player decides that is kept with the host. */
import { log } from '../../common/log';
import { addLabel, addNode, INK, setLook } from '../../common/widgets/parts';
import { Button, Component, engine, type Node, type ScrollView, Sprite } from '../../engine';
import { host, type LaunchOptions } from '../../platform/host/host';
import { navigateToOtherGame } from '../core/jumps';
import { BI_Action, BI_AppOnce } from '../core/logs';
import { asNumber, asObject } from '../core/values';
import { showPicture } from '../pictures';
import { QuilloBoxManager } from '../QuilloBoxManager';
import { BI_PAGE_TYPE, QuilloData, type RecommendItem } from '../QuilloData';
import { Landing } from './landing';
import { type Made, makeFactory } from './makeFactory';
import { addList, addSmallButton, promoUI, visible } from './ui';

interface Options extends Made {
  gameSceneName?: string;
}

/** Of all reports of the page. */
const GROUP = 99;
const act = (actionNumber: number) => BI_Action({ actionType: GROUP, actionNumber });
const once = (actionNumber: number) => BI_AppOnce({ actionNumber });

/** Who sees the box, and who came by themselves, with the launches after which they see it, too. */
const BOX = 1;
const OWN = 2;
const LAUNCHES = 3;

const read = (key: string): number => asNumber(host('wx')?.getStorageSync?.(key)) ?? 0;
const write = (key: string, value: number): void => host('wx')?.setStorage?.({ key, data: `${value}` });

/** What always fits on the screen. */
const SIZE = { width: 640, height: 1136 };
/** Kept free on screens that are longer: they may have a notch. */
const NOTCH = 50;

interface RowLook {
  readonly height: number;
  readonly frame: 'box' | 'smallBox';
  readonly size: number;
  readonly places: readonly number[];
  readonly name: { readonly y: number; readonly size: number };
}
const large: RowLook = { height: 340, frame: 'box', size: 196, places: [-145, 145], name: { y: -134, size: 30 } };
const small: RowLook = {
  height: 220,
  frame: 'smallBox',
  size: 96,
  places: [-197, 0, 197],
  name: { y: -78, size: 24 },
};

export class QuilloUI_Box extends Component {
  private readonly scale = Math.min(visible().width / SIZE.width, visible().height / SIZE.height);
  readonly ground = promoUI.stretch(this.node, 'paper', { width: 1200, height: 2400 }, 'Box', 'sliced');
  readonly view = this.addGrid(visible().height / this.scale);
  readonly landing = new Landing(this.node, this.scale);
  readonly cross = addSmallButton(this.landing.node, 'bigCross', { x: -263, y: 511.5 }, this.close, this);
  private gameSceneName = '';
  private luodiInfo: RecommendItem | null = null;
  private entered = false;
  private readonly onShow = (options: LaunchOptions): void => {
    QuilloBoxManager.wxOnShow(options);
    this.prepare(options);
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
    act(1);
    this.landing.onTap(() => this.tap(), this);
    QuilloData.quilloDataReqComplete?.then(
      () => this.isValid && this.loaded(),
      () => {},
    );
  }

  private loaded(): void {
    const { hotListDatas, moreDatas, matrixBannerDatas, mainRecDatas } = QuilloData;
    const isEmpty = hotListDatas.length + moreDatas.length + matrixBannerDatas.length + mainRecDatas.length === 0;
    once(isEmpty ? 1006 : 1005);
    act(isEmpty ? 10 : 3);
    // what kind of player it is counts all the same
    if (isEmpty) this.enterGame();
    const wx = host('wx');
    if (!wx) {
      act(15);
      this.enterGame();
      return;
    }
    // it listens first: who enters the game at once listens no more
    if (!this.entered) wx.onShow?.(this.onShow);
    const options = wx.getLaunchOptionsSync?.() ?? {};
    QuilloBoxManager.wxLaunch(options);
    this.prepare(options);
  }

  private prepare(options: LaunchOptions): void {
    this.view.content.destroyChildren();
    log('微信启动参数', options.scene);
    const extra = asObject(asObject(options.referrerInfo).extraData);
    const byAd = !!(asObject(options.query).adChannelId || extra.adChannelId);
    if (!this.seesBox(byAd)) {
      this.enterGame();
      return;
    }
    const [first] = QuilloData.buyListDatas;
    log('主推', QuilloData.mainRecDatas, '热游', QuilloData.hotListDatas, '买量', QuilloData.buyListDatas);
    if (byAd && first && (first.newPush || first.iconImg)) this.showLanding(first);
    else this.showGrid();
  }

  /** Reports what it decides, and keeps it. */
  private seesBox(byAd: boolean): boolean {
    if (QuilloData._provinceAllow === 0) {
      act(11);
      return false;
    }
    act(4);
    const kind = read('userType');
    const becomes = (type: number, report: number) => {
      act(report);
      write('userType', type);
      return type === BOX;
    };
    if (kind === 0) {
      if (byAd) return becomes(BOX, 5);
      write('inTimes', 1);
      return becomes(OWN, 12);
    }
    if (kind === BOX) {
      act(17);
      return true;
    }
    if (kind !== OWN) {
      act(14);
      return false;
    }
    if (byAd) return becomes(BOX, 18);
    const times = read('inTimes') + 1;
    write('inTimes', times);
    if (times >= LAUNCHES) return becomes(BOX, 16);
    act(13);
    return false;
  }

  // --- The picture of a game

  private showLanding(item: RecommendItem): void {
    this.luodiInfo = item;
    const lost = () => this.close();
    this.landing.show(item.newPush, item.iconImg, () => {}, lost);
    QuilloBoxManager.sendBox2Open();
    once(1003);
    act(6);
  }
  private tap(): void {
    const item = this.luodiInfo;
    if (!item) return;
    act(8);
    log('点击落地页 即将跳转:', item.appid);
    item.locationIndex = BI_PAGE_TYPE.BUY_Screen;
    QuilloBoxManager.navigateToOtherGame(item, () => this.close());
  }
  close(): void {
    if (!this.isValid) return;
    this.landing.hide();
    this.showGrid();
  }

  // --- The grid

  private showGrid(): void {
    this.landing.hide();
    const { content } = this.view;
    content.destroyChildren();
    const add = (games: readonly RecommendItem[], look: RowLook) => {
      for (let i = 0; i < games.length; i += look.places.length) {
        const row = addNode(content, 'row', { width: 640, height: look.height });
        for (const [k, x] of look.places.entries())
          if (games[i + k]) this.addCell(row, `${k + 1}`, x, look, games[i + k]!);
      }
    };
    add(QuilloData.mainRecDatas, large);
    add(QuilloData.hotListDatas, small);
    log('成功展示了盒子页面');
    once(1004);
    act(7);
  }

  private addCell(row: Node, name: string, x: number, { frame, size, name: text }: RowLook, item: RecommendItem): void {
    const cell = promoUI.add(row, frame, { x }, name);
    const at = { width: size, height: size, y: 0.15 * size };
    promoUI.stretch(cell, 'plate', at);
    const icon = addNode(cell, 'Icon', at);
    icon.getOrAdd(Sprite).sizeMode = 'fixed';
    showPicture(icon, item.newIcon);
    const label = addLabel(cell, 'Name', item.title ?? '', text.size, { y: text.y, color: INK });
    label.overflow = 'cut';
    Object.assign(label.node, { width: cell.width - 36, height: 1.3 * text.size });
    cell.getOrAdd(Button).onClick(() => this.open(item), this);
    QuilloBoxManager.sendExposureLog(item, BI_PAGE_TYPE.MAIN);
  }

  /** The jump gets a record of its own. */
  private open(item: RecommendItem): void {
    act(9);
    log('点击了盒子icon', item.appid);
    navigateToOtherGame({ item: { ...item, locationIndex: BI_PAGE_TYPE.BUY_BOX } });
  }

  private enterGame(): void {
    // without a game behind it the page stays, and decides again at each return
    if (this.entered || !this.gameSceneName) return;
    this.entered = true;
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
  late: true,
});

/** Seasonal gift: stamina and gold once a day during the season, three times as much for a video. */
import type { Gold, Stamina } from '../common/amounts';
import { Enum_ADShare, Enum_Gb, Enum_Num, Enum_Panel } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { AtlasImages, addNode, addNumber } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { ADShareMgr } from '../platform/ADShareMgr';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import { PanelBase } from './PanelBase';
import { addDarkOverlay, addMainButton, giveStamina, makeButton } from './parts';

export const yearGiftUI = new AtlasImages('images/yearGift/package_yearGift', [
  'bg',
  'btn_get',
  'btn_get3',
  'hideNode',
  'btn_close',
]);

const YELLOW = { r: 255, g: 230, b: 102 };
const { AS_YearGift } = Enum_ADShare;

export class PanelYearGift extends PanelBase {
  static prefabPath = 'prefab/ui/Panel/PanelYearGift';
  override _panelType = Enum_Panel.YearGift;

  readonly layer = addDarkOverlay(this.node, 180);
  override readonly body = yearGiftUI.add(this.node, 'bg');
  readonly powerNode = addNode(this.body, 'powerNode', { x: -125, y: -24 });
  readonly goldNode = addNode(this.body, 'goldNode', { x: 125, y: -24 });
  /** Nodes for the digits of the season's first and last day: month and day of each. */
  readonly dateNodes = ['dateStartMon', 'dateStartDay', 'dateEndMon', 'dateEndDay'].map((name, i) =>
    addNode(this.body, name, { x: [-121, -55, 55, 121][i]!, y: 206 }),
  );
  readonly showNode = addNode(this.body, 'showNode', { y: -210, active: false });
  readonly btn_get = makeButton(yearGiftUI.add(this.showNode, 'btn_get', { x: -146 }), this.onBtnGetClicked, this);
  readonly btn_get3 = addMainButton(
    this.showNode,
    'btn_get3',
    yearGiftUI,
    'btn_get3',
    { x: 118 },
    this.onBtnGet3Clicked,
    this,
  );
  readonly hideNode = yearGiftUI.add(this.body, 'hideNode', { y: -210 });
  readonly btn_close = makeButton(
    yearGiftUI.add(this.body, 'btn_close', { x: 248, y: 300 }),
    this.onBtnCloseClicked,
    this,
  );

  protected override readonly isDue = () => TData.getTodayYearGiftAble();
  private readonly _powerNumCom = addNumber(this.powerNode, Enum_Num.Blood, {
    atlas: yearGiftUI.atlas,
    spacing: 5,
    scale: 0.7,
  });
  private readonly _goldNumCom = addNumber(this.goldNode, Enum_Num.Blood, {
    atlas: yearGiftUI.atlas,
    spacing: 4,
    scale: 0.7,
  });
  private _powerNum = 0;
  private _goldNum = 0;

  override onLoad(): void {
    const dates = GConfig.getGbData(Enum_Gb.YearGift).split('#');
    if (dates.length < 2) return;

    const monthsAndDays = dates.slice(0, 2).flatMap((date) => KVTools.stringToNumber(date, '*').slice(1, 3));
    for (const [i, holder] of this.dateNodes.entries()) {
      const number = addNumber(holder, Enum_Num.Blood, { atlas: yearGiftUI.atlas, spacing: 4, scale: 0.4 });
      number.color = YELLOW;
      number.setNum(monthsAndDays[i] ?? 0);
    }
  }

  create(stamina: Stamina, gold: Gold, closed?: (kind: number) => void): void {
    this.setCloseCall(closed);
    this._powerNum = stamina;
    this._goldNum = gold;
    this._powerNumCom.setString(GFunc.getNumString(stamina));
    this._goldNumCom.setString(GFunc.getNumString(gold));
    this.showNode.active = TData.getTodayYearGiftAble();
    this.hideNode.active = !this.showNode.active;
  }

  override start(): void {
    GFunc.adjustScreen(this.node);
  }

  onBtnCloseClicked(): void {
    if (this.btnClickAble()) this.close();
  }
  onBtnGetClicked(): void {
    if (this.btnClickAble()) this.claim(1);
  }
  onBtnGet3Clicked(): void {
    if (this.btnClickAble())
      this.playVideoOrClose(ADShareMgr.getActualAdShare(AS_YearGift), AS_YearGift, () => this.claim(3));
  }

  private claim(factor: number): void {
    // if the player claimed the plain gift during the video, only the rest of the tripled gift is still missing
    const dueFactor = TData.getTodayYearGiftAble() ? factor : factor - 1;
    if (dueFactor > 0) {
      const gold = dueFactor * this._goldNum;
      const save = true;
      TData.setGold(TData.getGold() + gold, save);
      GValue.HomeUI?.playGoldEffect(gold);
      giveStamina(dueFactor * this._powerNum);
      TData.setTodayYearGift(); // saves, too: in the same tick, so nobody can get the gold twice
    }
    this.close();
  }
}

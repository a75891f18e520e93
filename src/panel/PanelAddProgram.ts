/** One-time reward for starting the game from a host's favourites. The game doesn't record such starts yet. */
import { Enum_Gb } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { AtlasImages, addNode } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import type { Node } from '../engine';
import { GSDK } from '../platform/GSDK';
import { TData } from '../save/TData';
import { GFunc } from '../services/GFunc';
import { PanelBase } from './PanelBase';
import { addDarkOverlay, addDigits, readRewards } from './parts';

export const addprogramUI = new AtlasImages('images/addprogram/package_addprogram', [
  'bg',
  'node_gold',
  'node_power',
  'btn_get',
  'btn_unfinish',
  'node_arrow',
  'btn_close',
]);

export class PanelAddProgram extends PanelBase {
  readonly layer = addDarkOverlay(this.node, 180);
  override readonly body = addprogramUI.add(this.node, 'bg');
  readonly node_gold = addprogramUI.add(this.body, 'node_gold', { x: -107, y: 62 });
  readonly node_power = addprogramUI.add(this.body, 'node_power', { x: 107, y: 62 });
  readonly btn_get = addprogramUI.add(this.body, 'btn_get', { y: -160 });
  readonly btn_unfinish = addprogramUI.add(this.body, 'btn_unfinish', { y: -160 });
  readonly btn_close = addprogramUI.add(this.body, 'btn_close', { x: 240, y: 220 });
  readonly node_arrow = addprogramUI.add(this.node, 'node_arrow', { x: 200, y: 558, anchorY: 1 });

  private readonly rewards = readRewards(Enum_Gb.addMyProgram);

  override onLoad(): void {
    GFunc.adjustScreen(this.node);
    GFunc.set_click(this.btn_get, this.click_get, this);
    GFunc.set_click(this.btn_unfinish, this.click_unfinish, this);
    GFunc.set_click(this.btn_close, () => this.close(), this);
  }

  init(): void {
    this.refreshButtonsAndArrow();
    this.every(1, () => this.refreshButtonsAndArrow()); // in case the player comes back from the favourites

    showAmountOrHide(this.node_gold, this.rewards.gold);
    showAmountOrHide(this.node_power, this.rewards.power);
    // if there is only gold or only stamina, its icon is centred
    if (!this.node_gold.active) this.node_power.x = 0;
    if (!this.node_power.active) this.node_gold.x = 0;

    if (GConfig.isWx && this.node_arrow.active) this.pointArrowAtMenuButton();
  }

  private pointArrowAtMenuButton(): void {
    const { x, y, width } = GSDK.getWxMenuButtonBoundingClientRect();
    // the popup may be scaled to fit the screen, but the platform's menu button never is
    const { scaleX, scaleY } = this.node;
    Object.assign(this.node_arrow, { x: (x + 0.25 * width) / scaleX, y: (y - 10) / scaleY });
  }

  /** Shows the claim button if a start of the game from the favourites has been recorded, otherwise an arrow. */
  private refreshButtonsAndArrow(): void {
    const canClaim = TData.get_addProgram_enter();
    this.btn_get.active = canClaim;
    this.btn_unfinish.active = !canClaim;
    this.node_arrow.active = !canClaim;
  }

  click_get(): void {
    if (TData.get_addProgram_hasGet()) {
      GFunc.showFloatTips('Cannot claim repeatedly');
      return;
    }

    TData.setGold(TData.getGold() + this.rewards.gold);
    TData.setPower(TData.getPower() + this.rewards.power);
    // also saves the gold and stamina set above
    TData.set_addProgram_hasGet(1);

    GFunc.showFloatTips('Claim successfully');
    this.close();
    GValue.HomeUI?.refresh_addprogram();
    GValue.HomeUI?.refreshGold();
    GValue.HomeUI?.refreshPower();
  }
  click_unfinish(): void {
    GFunc.showFloatTips('从"我的小程序"进入后领取');
  }
}

function showAmountOrHide(icon: Node, amount: number): void {
  addDigits(addNode(icon, 'count', { y: -68 }), { scale: 0.5 }).setString(GFunc.getNumK(amount));
  icon.active = amount > 0;
}

/** Exchanges diamonds for gold or stamina. While this popup is open, it can contain the home screen's gold counter. */
import { Enum_Audio, Enum_Reward } from '../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { AtlasImages, addNode, addScreenPart, addTouchBlocker } from '../../common/widgets/parts';
import { GConfig } from '../../config/GConfig';
import type { DiamondExchangeData } from '../../config/records/upgrades';
import type { Node } from '../../engine';
import { TData } from '../../save/TData';
import { GAudio } from '../../services/GAudio';
import { GFunc } from '../../services/GFunc';
import { PanelBase } from '../PanelBase';
import { addDarkOverlay, makeButton } from '../parts';
import type { DiamondExItem } from './DiamondExItem';

export const exchangeUI = new AtlasImages('images/panel/diamondEx/package_diamondex', [
  'panel',
  'row',
  'g',
  'p',
  'diamond',
  'price',
  'close',
]);

/** Id of the table row with the offers for stamina. */
const STAMINA_ROW = 99_999;
const FIRST_Y = 140;
const ROW_STEP = 85;
/** Seconds within which the flying icons arrive. Touches are blocked for this time. */
const FLIGHT_SECONDS = 21 * frameTime;

export class PanelDiamondEx extends PanelBase {
  static prefabPath = 'prefab/ui/Panel/DiamondEx/PanelDiamondEx';

  readonly layer = addDarkOverlay(this.node, 180);
  readonly uiNode = exchangeUI.add(this.node, 'panel', { y: -30 }, 'uiNode');
  readonly goldNode = addNode(this.uiNode, 'goldNode', { y: 232 });
  readonly powerNode = addNode(this.uiNode, 'powerNode', { y: -272 });
  readonly btn_close = makeButton(exchangeUI.add(this.uiNode, 'close', { x: 294, y: 506 }), () => this.close(), this);
  readonly shieldNode = addTouchBlocker(this.node, 'shieldNode', { active: false });
  private coinNode: Node | null = null;

  override start(): void {
    GFunc.adjustScreen(this.uiNode);
  }

  /** `coinBar`: the home screen's gold counter, which moves into this popup. `close` returns it to the home screen. */
  create(coinBar: Node | null): void {
    this.coinNode = coinBar;
    if (coinBar) {
      GFunc.changeParent(coinBar, this.node);
      this.showExchangeButton(false);
    }
    this.showOffers(this.goldNode, GConfig.getDiamondExchangeGoldData(TData.getStage()), Enum_Reward.Gold);
    this.showOffers(this.powerNode, GConfig.getDiamondExchangeData(STAMINA_ROW), Enum_Reward.Power);
  }

  private showOffers(holder: Node, row: DiamondExchangeData | null | undefined, type: number): void {
    for (const child of [...holder.children]) child.destroy();
    for (const [i, offer] of (row?.list ?? []).entries()) {
      const item = addScreenPart(holder, 'Panel/DiamondEx/DiamondExItem') as DiamondExItem;
      item.node.y = FIRST_Y - ROW_STEP * i;
      item.create(offer, type, this);
    }
  }

  /** Shows or hides the button in the gold counter that opens this popup, if there is one. */
  private showExchangeButton(on: boolean): void {
    const button = this.coinNode?.child('btn_ex');
    if (button) button.active = on;
  }

  /** The player already has the gold, but the counter shows the old amount at first. */
  playGoldEffect(amount: number, count: number): void {
    GValue.HomeUI?.refreshGold(TData.getGold() - amount);
    this.flyIcons('icon_gold', GValue.HomeUI?.node_gold_icon, count, () => GValue.HomeUI?.refreshGold());
    GAudio.playSound(Enum_Audio.fly_gold);
  }
  playPowerEffect(_amount: number, count: number): void {
    this.flyIcons('icon_power', GValue.HomeUI?.node_power_icon, count, () => GValue.HomeUI?.refreshPower());
  }
  private flyIcons(icon: string, to: Node | undefined, count: number, arrived: () => void): void {
    this.shieldNode.active = true;
    this.after(FLIGHT_SECONDS, () => {
      this.shieldNode.active = false;
    });

    const frame = GValue.HomeUI?.atlas_homeui?.frame(icon) ?? null;
    if (!to) return;
    const target = this.node.toLocal(to.toWorld());
    GFunc.flyGold(this.node, frame, { x: 0, y: 0 }, target, count, null, arrived);
  }

  /** Returns the gold counter to the home screen, so that it isn't destroyed with this popup. */
  protected override onClose(): void {
    const { coinNode } = this;
    const home = GValue.HomeUI?.node;
    if (!coinNode?.isValid || !home) return;
    this.showExchangeButton(true);
    GFunc.changeParent(coinNode, home);
  }
}

/** One offer of the diamond exchange: gold or stamina, and its price in diamonds. */
import { Enum_Num, Enum_Reward } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { addLabel, addNode, addNumber } from '../../common/widgets/parts';
import { Component, type Vec2 } from '../../engine';
import { TData } from '../../save/TData';
import { GFunc } from '../../services/GFunc';
import { makeButton } from '../parts';
import { exchangeUI, type PanelDiamondEx } from './PanelDiamondEx';

/** How many icons fly to the counter: for a price below 10, below 100, and from 100 on. */
const FLYING_ICONS = { gold: [10, 30, 60], power: [5, 15, 30] };

export class DiamondExItem extends Component {
  readonly row = exchangeUI.add(this.node, 'row');
  readonly typeSpr = exchangeUI.add(this.row, 'g', { x: -218 }, 'typeSpr');
  readonly numNode = addNode(this.row, 'numNode', { x: -96 });
  readonly button = makeButton(exchangeUI.add(this.row, 'price', { x: 172 }), this.onBtnExClicked, this);
  readonly diamond = exchangeUI.add(this.button, 'diamond', { x: -38, y: 5, scale: 0.9 });
  readonly costLabel = addLabel(this.button, 'costLabel', '', 28, { x: 26, y: 5 });

  /** `x` is the price in diamonds, `y` the amount of gold or stamina. */
  private _data: Vec2 = { x: 0, y: 0 };
  private _type: number = Enum_Reward.Gold;
  private _panel!: PanelDiamondEx;

  create(offer: Vec2, type: number, panel: PanelDiamondEx): void {
    Object.assign(this, { _data: offer, _type: type, _panel: panel });
    const { x: price, y: amount } = offer;
    exchangeUI.setImage(this.typeSpr, type === Enum_Reward.Power ? 'p' : 'g');
    this.costLabel.text = `x${price}`;
    const number = addNumber(this.numNode, Enum_Num.Blood, { atlas: exchangeUI.atlas, spacing: 2, scale: 0.5 });
    number.setString(GFunc.getNumString(amount));
  }

  onBtnExClicked(): void {
    const { x: price, y: amount } = this._data;
    const diamonds = TData.getDiamond();
    if (diamonds < price) {
      GFunc.showFloatTips('Not enough Diamonds');
      return;
    }

    let priceClass = 0;
    if (price >= 10) priceClass = 1;
    if (price >= 100) priceClass = 2;

    if (this._type === Enum_Reward.Power) {
      TData.setPower(TData.getPower() + amount);
      GValue.HomeUI?.refreshPower();
      this._panel.playPowerEffect(amount, FLYING_ICONS.power[priceClass]!);
    } else {
      TData.setGold(TData.getGold() + amount);
      GValue.HomeUI?.refreshGold();
      this._panel.playGoldEffect(amount, FLYING_ICONS.gold[priceClass]!);
    }
    TData.setDiamond(diamonds - price);
    TData.saveLastData();
  }
}

/** One pack of gold or stamina in the shop. */
import { Enum_Num, Enum_Reward } from '../../common/CommonEnum';
import { addLabel, addNode, addNumber, INK } from '../../common/widgets/parts';
import type { ConfigRewardData, ConfigShopGoodsData } from '../../config/records/upgrades';
import { Component } from '../../engine';
import { GFunc } from '../../services/GFunc';
import type { PanelShop } from './PanelShop';
import { buy, Price, shopUI } from './pictures';

export class ShopItem extends Component {
  readonly node_ui = addNode(this.node, 'node_ui');
  readonly node_bg = shopUI.add(this.node_ui, 'shop_item_bg');
  readonly sp_reward_icon = shopUI.add(this.node_ui, 'shop_gold', { x: -264, y: -6, scale: 0.75 });
  readonly node_reward_count = addNode(this.node_ui, 'node_reward_count', { x: -160 });
  readonly label_extra = addLabel(this.node_ui, 'label_extra', '', 25, { x: 10, color: INK });
  readonly sp_mark = shopUI.add(this.node_ui, 'shop_item_mark_', { x: -262, y: 35 });
  readonly btn_buy = shopUI.add(this.node_ui, 'shop_btn_buy', { x: 216 });
  readonly node_price_icon = shopUI.add(this.btn_buy, 'shop_price_icon', { y: 6, scale: 0.8 });
  readonly node_price_count = addNode(this.btn_buy, 'node_price_count', { y: 6 });

  data!: ConfigShopGoodsData;
  private readonly price = new Price(this.node_price_icon, this.node_price_count, { gap: 5, scale: 0.8 });
  private readonly com_num_reward = addNumber(this.node_reward_count, Enum_Num.ShopReward, {
    atlas: shopUI.atlas,
    spacing: 2,
    scale: 0.6,
  });
  private com_shop!: PanelShop;

  override onLoad(): void {
    // the button reacts only when the finger is lifted, so that scrolling the list buys nothing
    GFunc.set_click(this.btn_buy, this.buy, this, { pressAnimation: true, onRelease: true });
  }

  init(data: ConfigShopGoodsData, shop: PanelShop): void {
    this.data = data;
    this.com_shop = shop;
    this.refreshUI();
  }

  refreshUI(): void {
    const { mark, price_now } = this.data;
    this.sp_mark.active = mark > 0;
    if (mark > 0) shopUI.setImage(this.sp_mark, `shop_item_mark_${mark}`);
    this.price.show(price_now);
    const [reward, extra] = [this.getRewardData(), this.getExtraData()];
    if (reward) {
      shopUI.setImage(this.sp_reward_icon, reward.type === Enum_Reward.Power ? 'shop_power' : 'shop_gold');
      this.com_num_reward.setString(GFunc.getNumK(reward.count));
    }
    this.label_extra.text = extra ? `+${GFunc.getNumK(extra.count)} Extra` : '';
  }

  getSize(): { width: number; height: number } {
    return this.node_bg;
  }
  getRewardData(): ConfigRewardData | undefined {
    return this.data.reward_list[0];
  }
  getExtraData(): ConfigRewardData | undefined {
    return this.data.extra_list[0];
  }

  private buy(): void {
    buy(this.data, () => {
      if (this.com_shop.isValid) this.com_shop.refresh_gp();
    });
  }
}

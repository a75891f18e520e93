/** One gift pack, large. */
import { addLabel, CREAM, group, Pictures } from '../../common/widgets/parts';
import type { ConfigShopGoodsData } from '../../config/records/upgrades';
import type { Label, Node } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { PanelBase } from '../PanelBase';
import { addVeil } from '../parts';
import { addOldPrice, buy, Price, shopUI, showArt, showOldPrice, showRewards } from './pictures';

export const giftUI = new Pictures('images/shop/package_shopgift', [
  'shopgift_bg_',
  'shopgift_title_',
  'shopgift_pic_',
  'shopgift_time',
  'shopgift_buy',
  'shopgift_close',
]);

export class PanelGift extends PanelBase {
  static prefabPath = 'prefab/ui/Shop/PanelGift';

  node_gray!: Node;
  node_ui!: Node;
  sp_bg_in!: Node;
  sp_title!: Node;
  sp_pic!: Node;
  node_close!: Node;
  node_time_bg!: Node;
  label_time!: Label;
  node_reward!: Node;
  node_extra_reward!: Node;
  node_btn_buy!: Node;
  node_price_icon!: Node;
  node_price_count!: Node;
  node_price_old!: Node;
  label_price_old!: Label;

  data!: ConfigShopGoodsData;
  private price!: Price;

  override onLoad(): void {
    GFunc.set_click(this.node_gray, null, this);
    GFunc.set_click(this.node_btn_buy, this.buy, this, true);
    GFunc.set_click(this.node_close, () => this.close(), this);
    GFunc.adjustScreen(this.node);
    this.every(1, () => this.refresh_time());
    this.price = new Price(this.node_price_icon, this.node_price_count, 5);
  }

  init(data: ConfigShopGoodsData): void {
    this.data = data;
    this.refreshUI();
  }

  refreshUI(): void {
    const { data } = this;
    showArt(data.gift, giftUI, {
      shopgift_bg_: this.sp_bg_in,
      shopgift_title_: this.sp_title,
      shopgift_pic_: this.sp_pic,
    });
    this.price.show(data.price_now);
    showOldPrice(this.node_price_old, this.label_price_old, data);
    this.refresh_time();
    showRewards(this.node_reward, data.reward_list);
    showRewards(this.node_extra_reward, data.extra_list, 0.5);
  }

  refresh_time(): void {
    const left = GFunc.getShopGiftLastTime(this.data.time);
    // it can still be bought
    if (left <= 0) this.node_time_bg.active = false;
    this.label_time.text = GFunc.getTimeSecondStr(left);
  }

  private buy(): void {
    buy(this.data, () => {
      if (this.isValid) this.close();
    });
  }
}

export function buildGiftOffer(root: Node): void {
  const offer = root.getOrAdd(PanelGift);
  offer.node_gray = addVeil(root, 150, 'node_gray');
  const ui = group(root, 'node_ui');
  offer.node_ui = ui;
  offer.body = ui;
  offer.sp_bg_in = giftUI.add(ui, 'shopgift_bg_');
  offer.sp_pic = giftUI.add(ui, 'shopgift_pic_', { y: 94, scale: 0.9 });
  offer.sp_title = giftUI.add(ui, 'shopgift_title_', { y: 350 });
  offer.node_time_bg = giftUI.add(ui, 'shopgift_time', { y: 272 });
  offer.label_time = addLabel(offer.node_time_bg, 'label_time', '', 30, { x: 20, color: CREAM });
  offer.node_reward = group(ui, 'node_reward', { y: -98 });
  offer.node_extra_reward = group(ui, 'node_extra_reward', { y: -166 });
  const old = addOldPrice(ui, { y: -214 });
  offer.node_price_old = old.node;
  offer.label_price_old = old.label;
  offer.node_btn_buy = giftUI.add(ui, 'shopgift_buy', { y: -296 });
  offer.node_price_icon = shopUI.add(offer.node_btn_buy, 'shop_price_icon', { y: 8 });
  offer.node_price_count = group(offer.node_btn_buy, 'node_price_count', { y: 8 });
  offer.node_close = giftUI.add(ui, 'shopgift_close', { x: 274, y: 352 });
}

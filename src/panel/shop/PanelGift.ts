/** Popup that offers a single gift pack. */
import { AtlasImages, addLabel, addNode, CREAM } from '../../common/widgets/parts';
import type { ConfigShopGoodsData } from '../../config/records/upgrades';
import { GFunc } from '../../services/GFunc';
import { PanelBase } from '../PanelBase';
import { addDarkOverlay } from '../parts';
import { addOldPriceLabel, buy, Price, shopUI, showOldPrice, showPackImages, showRewards } from './pictures';

export const giftUI = new AtlasImages('images/shop/package_shopgift', [
  'shopgift_bg_',
  'shopgift_title_',
  'shopgift_pic_',
  'shopgift_time',
  'shopgift_buy',
  'shopgift_close',
]);

export class PanelGift extends PanelBase {
  static prefabPath = 'prefab/ui/Shop/PanelGift';

  readonly node_gray = addDarkOverlay(this.node, 150, 'node_gray');
  readonly node_ui = addNode(this.node, 'node_ui');
  override readonly body = this.node_ui;
  readonly sp_bg_in = giftUI.add(this.node_ui, 'shopgift_bg_');
  readonly sp_pic = giftUI.add(this.node_ui, 'shopgift_pic_', { y: 94, scale: 0.9 });
  readonly sp_title = giftUI.add(this.node_ui, 'shopgift_title_', { y: 350 });
  readonly node_time_bg = giftUI.add(this.node_ui, 'shopgift_time', { y: 272 });
  readonly label_time = addLabel(this.node_time_bg, 'label_time', '', 30, { x: 20, color: CREAM });
  readonly node_reward = addNode(this.node_ui, 'node_reward', { y: -98 });
  readonly node_extra_reward = addNode(this.node_ui, 'node_extra_reward', { y: -166 });
  readonly node_price_old = addNode(this.node_ui, 'price_old', { y: -214 });
  readonly label_price_old = addOldPriceLabel(this.node_price_old);
  readonly node_btn_buy = giftUI.add(this.node_ui, 'shopgift_buy', { y: -296 });
  readonly node_price_icon = shopUI.add(this.node_btn_buy, 'shop_price_icon', { y: 8 });
  readonly node_price_count = addNode(this.node_btn_buy, 'node_price_count', { y: 8 });
  readonly node_close = giftUI.add(this.node_ui, 'shopgift_close', { x: 274, y: 352 });

  data!: ConfigShopGoodsData;
  private readonly price = new Price(this.node_price_icon, this.node_price_count, { gap: 5 });

  override onLoad(): void {
    GFunc.set_click(this.node_btn_buy, this.buy, this, { pressAnimation: true });
    GFunc.set_click(this.node_close, () => this.close(), this);
    GFunc.adjustScreen(this.node);
    this.every(1, () => this.refresh_time());
  }

  init(data: ConfigShopGoodsData): void {
    this.data = data;
    this.refreshUI();
  }

  refreshUI(): void {
    const { data } = this;
    // a pack whose `gift` is 2 has the images "shopgift_bg_2" and so on
    showPackImages(data.gift, giftUI, {
      shopgift_bg_: this.sp_bg_in,
      shopgift_title_: this.sp_title,
      shopgift_pic_: this.sp_pic,
    });

    this.price.show(data.price_now);
    showOldPrice(this.node_price_old, this.label_price_old, data);
    this.refresh_time();

    showRewards(this.node_reward, data.reward_list);
    showRewards(this.node_extra_reward, data.extra_list, { scale: 0.5 });
  }

  refresh_time(): void {
    const left = GFunc.getShopGiftLastTime(this.data.time);
    // after the offer's time is over, only the countdown disappears: the pack can still be bought
    if (left <= 0) this.node_time_bg.active = false;
    this.label_time.text = GFunc.getTimeSecondStr(left);
  }

  private buy(): void {
    buy(this.data, () => {
      if (this.isValid) this.close();
    });
  }
}

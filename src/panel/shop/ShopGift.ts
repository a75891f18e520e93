/** One gift pack in the shop. If it is sold out, its countdown runs until midnight. */
import { getCurTimestamp } from '../../common/clock';
import { KVTools } from '../../common/KVTools';
import { addLabel, addNode, CREAM } from '../../common/widgets/parts';
import type { ConfigShopGoodsData } from '../../config/records/upgrades';
import { Component } from '../../engine';
import { TData } from '../../save/TData';
import { GFunc } from '../../services/GFunc';
import type { PanelShop } from './PanelShop';
import { addOldPriceLabel, buy, Price, shopUI, showOldPrice, showPackImages, showRewards } from './pictures';

const WHITE = { r: 255, g: 255, b: 255 };
const GREY = { r: 100, g: 100, b: 100 };
const DAY_SECONDS = 86_400;
const TIME_X = { onOffer: 215, soldOut: 185 };

export class ShopGift extends Component {
  readonly node_ui = addNode(this.node, 'node_ui');
  readonly sp_bg = shopUI.add(this.node_ui, 'shop_gift_bg_');
  readonly sp_pic = shopUI.add(this.node_ui, 'shop_gift_pic_', { x: -196, y: -12 });
  readonly sp_title = shopUI.add(this.node_ui, 'shop_gift_title_', { x: -140, y: 124 });
  readonly sp_time_bg = shopUI.add(this.node_ui, 'shop_gift_time_bg', { y: 126 }, 'sp_time_bg');
  readonly label_time = addLabel(this.sp_time_bg, 'label_time', '', 26, { color: CREAM });
  readonly node_reward = addNode(this.node_ui, 'node_reward', { x: 120, y: 52 });
  readonly node_extra_reward = addNode(this.node_ui, 'node_extra_reward', { x: 120, y: -12 });
  readonly btn_buy = shopUI.add(this.node_ui, 'shop_btn_gift', { x: 170, y: -96 });
  readonly node_price_icon = shopUI.add(this.btn_buy, 'shop_price_icon', { y: 8 });
  readonly node_price_count = addNode(this.btn_buy, 'node_price_count', { y: 8 });
  readonly node_price_old = addNode(this.node_ui, 'price_old', { x: -14, y: -108 });
  readonly label_price_old = addOldPriceLabel(this.node_price_old);

  data!: ConfigShopGoodsData;
  private isSoldOut = false;
  private readonly price = new Price(this.node_price_icon, this.node_price_count, { gap: 5 });
  private com_shop!: PanelShop;

  override onLoad(): void {
    GFunc.set_click(this.btn_buy, this.buy, this, { pressAnimation: true, onRelease: true });
    this.every(1, () => this.refresh_time());
  }

  init(data: ConfigShopGoodsData, shop: PanelShop): void {
    this.data = data;
    this.com_shop = shop;
    this.refreshUI();
  }

  refreshUI(): void {
    const { data } = this;
    // a pack whose `gift` is 2 has the images "shop_gift_bg_2" and so on
    showPackImages(data.gift, shopUI, {
      shop_gift_bg_: this.sp_bg,
      shop_gift_title_: this.sp_title,
      shop_gift_pic_: this.sp_pic,
    });

    this.price.show(data.price_now);
    showOldPrice(this.node_price_old, this.label_price_old, data);
    this.refresh_time();

    showRewards(this.node_reward, data.reward_list);
    showRewards(this.node_extra_reward, data.extra_list, { scale: 0.5 });
  }

  getSize(): { width: number; height: number } {
    return this.sp_bg;
  }

  refresh_time(): void {
    const { sp_time_bg: countdown, label_time: time } = this;
    this.isSoldOut = TData.isShopGiftBuyFinish(this.data.id);

    if (this.isSoldOut) {
      this.btn_buy.color = GREY;
      shopUI.setImage(countdown, 'shop_gift_later_bg');
      time.node.x = TIME_X.soldOut;
      time.text = GFunc.getTimeSecondStr(this.countDownToMidnight()); // then the pack can be bought again
    } else {
      // counts down to the end of the offer, then hides the countdown; the pack can still be bought
      const offerSeconds = GFunc.getShopGiftLastTime(this.data.time);
      if (offerSeconds <= 0) countdown.active = false; // until the shop creates its entries again
      this.btn_buy.color = WHITE;
      shopUI.setImage(countdown, 'shop_gift_time_bg');
      time.node.x = TIME_X.onOffer;
      time.text = GFunc.getTimeSecondStr(offerSeconds);
    }
  }

  /** If the day has changed, calls `newDayRefresh` and returns 0. */
  private countDownToMidnight(): number {
    if (KVTools.isOtherDay(TData.getTodayShopGiftBeginTme())) {
      TData.newDayRefresh();
      return 0;
    }
    const now = new Date(getCurTimestamp());
    return DAY_SECONDS - (3600 * now.getHours() + 60 * now.getMinutes() + now.getSeconds());
  }

  private buy(): void {
    if (this.isSoldOut) {
      GFunc.showFloatTips('Sold out, come back later');
      return;
    }
    buy(this.data, () => {
      // the shop creates all its entries again, and destroys this one
      if (this.com_shop.isValid) this.com_shop.refresh_ui();
    });
  }
}

/** A gift pack as a small card on popups outside the shop. A touch on the card's background starts the purchase. */
import { actInFrames } from '../../common/beats';
import { AtlasImages, addLabel, addNode, CREAM } from '../../common/widgets/parts';
import type { ConfigShopGoodsData } from '../../config/records/upgrades';
import { act, Component, Skeleton } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { buy, Price, shopUI, showRewards } from './pictures';

export const giftShowUI = new AtlasImages('images/shop/package_shopgiftshow', [
  'shopgiftshow_bg',
  'shopgiftshow_icon_',
  'shopgiftshow_white_',
  'shopgiftshow_extra',
]);

const EXTRA_SCALE = 0.4;

export class ShopGiftShow extends Component {
  readonly node_ui = addNode(this.node, 'node_ui');
  readonly node_bg = giftShowUI.add(this.node_ui, 'shopgiftshow_bg');
  readonly skel_btn_shine = addNode(this.node_bg, 'btn_shine', { scaleX: 1.4, scaleY: 0.6 }).getOrAdd(Skeleton);
  readonly skel_gift_shine = addNode(this.node_ui, 'gift_shine', { x: -156, y: 6 }).getOrAdd(Skeleton);
  readonly sp_icon_gift = giftShowUI.add(this.node_ui, 'shopgiftshow_icon_1', { x: -156, y: 6 });
  readonly sp_icon_gift_white = giftShowUI.add(this.sp_icon_gift, 'shopgiftshow_white_1');
  readonly skel_gift_gold = addNode(this.node_ui, 'gift_gold', { x: -156, y: 6 }).getOrAdd(Skeleton);
  readonly price_holder = addNode(this.sp_icon_gift, 'price', { y: -36 });
  readonly node_price_icon = shopUI.add(this.price_holder, 'shop_price_icon', { scale: 0.6 });
  readonly node_price_count = addNode(this.price_holder, 'node_price_count');
  readonly node_reward = addNode(this.node_ui, 'node_reward', { x: 44, y: 18 });
  readonly node_extra_reward = addNode(this.node_ui, 'node_extra_reward', { x: 70, y: -17 });
  readonly node_time_bg = addNode(this.node_ui, 'node_time_bg', { y: -58 });
  readonly label_time = addLabel(this.node_time_bg, 'label_time', '', 22, { color: CREAM });

  data!: ConfigShopGoodsData;
  private readonly price = new Price(this.node_price_icon, this.node_price_count, { gap: 0, scale: 0.6 });

  override onLoad(): void {
    this.every(1, () => this.refresh_time());

    const { width, height } = this.node_bg;
    Object.assign(this.node_ui, { width, height }); // the area that reacts to touches
    GFunc.set_click(this.node_ui, this.buy, this, { pressAnimation: true });

    // invisible until `flash` and `burst` show them; `burst` also plays the animations that don't loop
    for (const node of [this.sp_icon_gift_white, this.skel_gift_gold.node, this.skel_btn_shine.node]) node.opacity = 0;
    GFunc.create_skel(this.skel_gift_gold.node, 'skel_gift_gold', 'idle');
    GFunc.create_skel(this.skel_gift_shine.node, 'skel_gift_shine', 'idle', { loop: true });
    GFunc.create_skel(this.skel_btn_shine.node, 'skel_btn_shine', 'play');

    this.startAnimation();
  }

  private startAnimation(): void {
    this.sp_icon_gift.run(
      act.forever(
        () => this.flash(),
        actInFrames.scaleTo(6, 1.05, 0.83),
        actInFrames.scaleTo(2, 0.93, 1.09),
        () => this.burst(),
        actInFrames.scaleTo(4, 1.08, 0.9),
        actInFrames.scaleTo(4, 1),
        actInFrames.wait(20),
      ),
    );
  }
  private flash(): void {
    const { fadeTo, wait } = actInFrames;
    this.sp_icon_gift_white.run(wait(6), fadeTo(2, 255), wait(1), fadeTo(3, 0));
  }
  /** Coins fly out of the gift, and the card pulses and shines. */
  private burst(): void {
    this.skel_gift_gold.node.opacity = 255;
    GFunc.play_skel(this.skel_gift_gold, 'idle');
    const { scaleTo } = actInFrames;
    this.node_bg.run(scaleTo(3, 0.9), scaleTo(4, 1.05), scaleTo(4, 0.95), scaleTo(4, 1));
    this.node_reward.run(scaleTo(3, 0.9), scaleTo(4, 1.35), scaleTo(4, 0.85), scaleTo(7, 1));
    this.skel_btn_shine.node.opacity = 255;
    GFunc.play_skel(this.skel_btn_shine, 'play');
  }

  init(data: ConfigShopGoodsData): void {
    this.data = data;
    this.refreshUI();
  }

  refreshUI(): void {
    const { gift, price_now, reward_list, extra_list } = this.data;
    const hasOwnImages = gift > 0; // otherwise the images of look 1 stay
    if (hasOwnImages) {
      giftShowUI.setImage(this.sp_icon_gift, `shopgiftshow_icon_${gift}`);
      giftShowUI.setImage(this.sp_icon_gift_white, `shopgiftshow_white_${gift}`);
    }
    this.price.show(price_now);
    this.refresh_time();

    showRewards(this.node_reward, reward_list, { scale: 0.7 });
    // replaces all that the holder contains, also the image that is added below
    const extras = showRewards(this.node_extra_reward, extra_list, { scale: EXTRA_SCALE });
    if (extras) {
      const extrasLeft = -(extras.width * EXTRA_SCALE) / 2;
      const look = { anchorX: 1, x: extrasLeft - 10, scale: 0.75 };
      giftShowUI.add(this.node_extra_reward, 'shopgiftshow_extra', look);
    }
  }

  refresh_time(): void {
    this.label_time.text = `Offer ends in ${GFunc.getTimeSecondStr(GFunc.getShopGiftLastTime(this.data.time))}`;
  }

  private buy(): void {
    buy(this.data, () => {
      if (this.isValid) this.node.destroy();
    });
  }
}

import { Enum_Num } from '../../common/CommonEnum';
import type { PfNum } from '../../common/widgets/PfNum';
import { AtlasImages, addLabel, addNode, addNumber, CREAM, INK, setLook } from '../../common/widgets/parts';
import type { ConfigShopGoodsData } from '../../config/records/upgrades';
import { type Label, type Node, Stroke } from '../../engine';
import { GFunc } from '../../services/GFunc';

export const shopUI = new AtlasImages('images/shop/package_shop', [
  'shop_title',
  'shop_close',
  'shop_counter',
  'shop_line_shine',
  'shop_item_bg',
  'shop_item_mark_',
  'shop_btn_buy',
  'shop_btn_gift',
  'shop_price_icon',
  'shop_gift_bg_',
  'shop_gift_title_',
  'shop_gift_pic_',
  'shop_gift_time_bg',
  'shop_gift_later_bg',
  'shop_gold',
  'shop_power',
]);

/** The price of a pack: a currency sign, followed by a number. */
export class Price {
  readonly digits: PfNum;
  private readonly gap: number;

  constructor(
    private readonly sign: Node,
    private readonly holder: Node,
    { gap, scale = 1 }: { gap: number; scale?: number },
  ) {
    this.gap = gap;
    this.digits = addNumber(holder, Enum_Num.ShopPrice, { atlas: shopUI.atlas, spacing: 2, scale });
  }

  /** Sign and digits together are roughly centred. */
  show(price: number): void {
    const { sign, holder, digits, gap } = this;
    digits.setString(String(price));
    const digitsWidth = digits.size.width * digits.node.scaleX;
    const left = -(digitsWidth + sign.width) / 2;
    sign.x = left + sign.width / 2;
    holder.x = left + sign.width + digitsWidth / 2 + gap;
  }
}

export function addOldPriceLabel(node: Node): Label {
  const label = addLabel(node, 'label', '', 24, { color: CREAM });
  const strike = addNode(node, 'strike').getOrAdd(Stroke);
  Object.assign(strike, { width: 2.5, color: INK, points: [-60, 60].map((x) => ({ x, y: x / 8 })) });
  return label;
}
export function showOldPrice(node: Node, label: Label, { price_old }: ConfigShopGoodsData): void {
  node.active = price_old > 0;
  label.text = `Was:$${price_old}`;
}

/** Shows a pack's images, or none if `look` is 0. The name of each image is its key in `parts`, followed by `look`. */
export function showPackImages(look: number, images: AtlasImages<string>, parts: Readonly<Record<string, Node>>): void {
  for (const [name, node] of Object.entries(parts)) {
    node.active = look > 0;
    if (look > 0) images.setImage(node, `${name}${look}`);
  }
}

/** Empties `holder`, then adds a row of rewards and returns it; null if the shop's atlas isn't loaded. */
export function showRewards(
  holder: Node,
  rewards: ConfigShopGoodsData['reward_list'],
  { scale } = { scale: 1 },
): Node | null {
  for (const child of [...holder.children]) child.destroy();
  if (!shopUI.atlas) return null;
  const row = GFunc.getNodeReward(rewards, shopUI.atlas);
  setLook(row, { scale });
  holder.add(row);
  return row;
}

export const buy = (pack: ConfigShopGoodsData, bought: () => void): void =>
  GFunc.pay(pack.gId, bought, () => GFunc.showFloatTips('Purchase Failure'));

/** The shop: gift packs above, packs of gold and stamina below, and counters of the player's gold and stamina. */
import { hudImages } from '../../battle/hud/pictures';
import { Enum_Num } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import type { PfNum } from '../../common/widgets/PfNum';
import { addNode, addNumber, addScreenPart } from '../../common/widgets/parts';
import { GConfig } from '../../config/GConfig';
import type { ConfigShopGoodsData } from '../../config/records/upgrades';
import { Node, ScrollView, TouchBlocker } from '../../engine';
import { TData } from '../../save/TData';
import { GFunc } from '../../services/GFunc';
import { PanelBase } from '../PanelBase';
import { shopUI } from './pictures';
import type { ShopGift } from './ShopGift';
import type { ShopItem } from './ShopItem';

const WIDTH = 720;
const GAP = 10;
const GROUP_GAP = 30;
/** Height of the area for the shop's title, which is visible only if there is no gift pack. */
const TITLE_HEIGHT = 250;
/** Visible height of the list of goods: without a gift pack, with one, and with more. */
const GOODS_HEIGHTS = [800, 700, 450];
const VISIBLE_GIFTS = 2;

class List {
  /** y of the next entry's upper edge. */
  private nextY = -GAP;
  private readonly view: Node;
  readonly content = Object.assign(new Node('content'), { width: WIDTH, anchorY: 1 });

  constructor(host: Node) {
    this.view = addNode(host, 'list', { width: WIDTH, anchorY: 1 });
    const scroll = this.view.getOrAdd(ScrollView);
    scroll.axis = 'y';
    scroll.content = this.content;
  }

  set visibleHeight(height: number) {
    this.view.height = height;
  }
  get filledHeight(): number {
    return -this.nextY;
  }

  placeEntry(entry: ShopGift | ShopItem): void {
    const { height } = entry.getSize();
    entry.node.y = this.nextY - height / 2;
    this.nextY -= height + GAP;
    this.content.height = this.filledHeight;
  }
  leaveGap(height: number): void {
    this.nextY -= height;
  }
}

function addCounter(parent: Node, name: 'gold' | 'power'): Node {
  // this anchor moves the counter's background to the right, away from the close button
  const node = shopUI.add(parent, 'shop_counter', { anchorX: 0.34 }, `node_${name}`);
  shopUI.add(node, `shop_${name}`, { x: -32, scale: 0.7 });
  return node;
}

export class PanelShop extends PanelBase {
  static prefabPath = 'prefab/ui/Shop/PanelShop';

  /** Opaque, since the counters of the home screen behind the shop look like those of the shop. */
  readonly node_gray = hudImages.addStretched(this.node, 'black', { width: 3000, height: 3000 }, 'node_gray');
  readonly node_ui = addNode(this.node, 'node_ui');
  readonly node_title = shopUI.add(this.node_ui, 'shop_title', { anchorY: 1 });
  readonly node_gifts = addNode(this.node_ui, 'node_gifts');
  readonly node_goods = addNode(this.node_ui, 'node_goods');
  readonly node_close = shopUI.add(this.node_ui, 'shop_close', { anchorX: 0, anchorY: 0, x: -WIDTH / 2 });
  readonly node_gold = addCounter(this.node_ui, 'gold');
  readonly node_gold_count = addNode(this.node_gold, 'node_gold_count');
  readonly node_power = addCounter(this.node_ui, 'power');
  readonly node_power_count = addNode(this.node_power, 'node_power_count');

  private com_gold!: PfNum;
  private com_power!: PfNum;

  override onLoad(): void {
    this.node_gray.getOrAdd(TouchBlocker);
    GFunc.set_click(this.node_close, () => this.close(), this);
    GFunc.adjustScreen(this.node_ui);
    this.create_gp();
  }

  init(): void {
    this.refresh_ui();
  }

  /** Also called when the player has bought a gift pack in the shop. */
  refresh_ui(): void {
    const packs = GFunc.getShopGiftShowList();
    const giftHeight = this.create_gifts(packs);
    const goodsHeight = this.create_goods(packs.length);
    this.refresh_gp();
    this.set_gp_pos(giftHeight, goodsHeight);
  }

  /** Lists the gift packs. Without any, the shop's title takes their place. Returns the visible height. */
  private create_gifts(packs: readonly ConfigShopGoodsData[]): number {
    for (const child of [...this.node_gifts.children]) child.destroy();
    this.node_title.opacity = packs.length > 0 ? 0 : 255;
    if (packs.length === 0) return TITLE_HEIGHT;

    const list = new List(this.node_gifts);
    let visibleHeight = 0;
    for (const [i, pack] of packs.entries()) {
      const gift = addScreenPart(list.content, 'Shop/ShopGift') as ShopGift;
      // before `placeEntry`, which needs the size of the pack's background
      gift.init(pack, this);
      list.placeEntry(gift);
      if (i < VISIBLE_GIFTS) visibleHeight = list.filledHeight;
    }
    list.visibleHeight = visibleHeight;
    return visibleHeight;
  }

  /** Lists the packs of gold and stamina, in groups. Returns the visible height. */
  private create_goods(giftPackCount: number): number {
    for (const child of [...this.node_goods.children]) child.destroy();
    shopUI.add(this.node_goods, 'shop_line_shine', { anchorY: 0, y: -10, scaleY: 1.2 });

    const list = new List(this.node_goods);
    const visibleHeight = GOODS_HEIGHTS[Math.min(giftPackCount, VISIBLE_GIFTS)]!;
    list.visibleHeight = visibleHeight;
    for (const [i, { list_goods }] of Object.values(GConfig.ShopListDict).entries()) {
      if (i > 0) list.leaveGap(GROUP_GAP);
      for (const id of list_goods) {
        const goods = GConfig.getShopGoodsData(id);
        if (!goods) continue;
        const item = addScreenPart(list.content, 'Shop/ShopItem') as ShopItem;
        item.init(goods, this);
        list.placeEntry(item);
      }
    }
    return visibleHeight;
  }

  private create_gp(): void {
    const digits = (holder: Node) =>
      addNumber(holder, Enum_Num.ShopReward, { atlas: shopUI.atlas, spacing: 2, scale: 0.6, anchorX: 0 });
    this.com_gold = digits(this.node_gold_count);
    this.com_power = digits(this.node_power_count);
  }

  /** Updates the counters of gold and stamina, both here and on the home screen. */
  refresh_gp(): void {
    this.com_gold.setString(GFunc.getNumString(TData.getGold()));
    this.com_power.setString(GFunc.getNumString(TData.getPower()));
    GValue.HomeUI?.refreshGold();
    GValue.HomeUI?.refreshPower();
  }

  /** Places the lists, the title and the close button, and beside that button the counters of gold and stamina. */
  private set_gp_pos(giftHeight: number, goodsHeight: number): void {
    const top = (giftHeight + goodsHeight) / 2 - 30;
    this.node_gifts.y = top;
    this.node_goods.y = top - giftHeight - 20;
    const { node_close } = this;
    node_close.y = top + 5;
    Object.assign(this.node_gold, { x: node_close.x + 150, y: node_close.y + 30 });
    Object.assign(this.node_power, { x: node_close.x + 350, y: node_close.y + 30 });
    this.node_title.y = node_close.y - 20;
  }
}

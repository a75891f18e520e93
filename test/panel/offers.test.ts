/** The shop and the offers as the player sees them. */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { catalogue } from '../../data/shop';
import { StandInStore } from '../../sandbox/shared/store';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import { Label, Node } from '../../src/engine';
import { PanelGift } from '../../src/panel/shop/PanelGift';
import { PanelShop } from '../../src/panel/shop/PanelShop';
import { Price } from '../../src/panel/shop/pictures';
import { ShopGift } from '../../src/panel/shop/ShopGift';
import { ShopGiftShow } from '../../src/panel/shop/ShopGiftShow';
import { ShopItem } from '../../src/panel/shop/ShopItem';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { connectStore } from '../../src/services/store';
import { REST } from '../support/run';
import { openHome, popup, textOf } from './home';

let store: StandInStore;
beforeEach(() => {
  store = new StandInStore();
});
afterEach(() => {
  vi.restoreAllMocks();
  connectStore(null);
  GValue.PanelCount = 0;
});

/** The home screen with the game's catalogue; these packs are offered in every stage. */
function openStore(...packs: number[]) {
  const opened = openHome({ record: { gold: 500, power: 10, isLoginRewardCollected: 1 } });
  GConfig.setShopData({ ...catalogue, gifts: [{ group: 1, min: 1, max: 449, list: packs.join('*') }] });
  connectStore(store);
  GValue.PowerTime = 120;
  TData.newDayRefresh();
  return opened;
}
function openShop(...packs: number[]) {
  const opened = openStore(...packs);
  GFunc.createPrefabByName('PanelShop', GValue.PanelParent, (panel) => panel?.init());
  opened.step(3);
  return { ...opened, shop: popup(PanelShop)! };
}
const pack = (id: number) => GConfig.getShopGoodsData(id)!;

test.each([
  [[], 495, 225, 500, 255, 800],
  [[1], 491.5, 128.5, 496.5, 0, 700],
  [[1, 31], 533, -163, 538, 0, 450],
  [[1, 31, 2], 533, -163, 538, 0, 450],
])('the shop with the gift packs %j', (packs, gifts, goods, close, title, room) => {
  const { shop } = openShop(...packs);
  const { node_gifts, node_goods, node_close, node_title } = shop;
  expect([node_gifts.y, node_goods.y, node_close.y, node_title.opacity]).toEqual([gifts, goods, close, title]);
  const list = node_goods.child('list')!;
  expect([list.height, list.child('content')!.height]).toEqual([room, 784]);
  if (packs.length > 0) expect(node_gifts.child('list')!.height).toBe(packs.length > 1 ? 676 : 343);
});

test('a row shows price, badge, the first reward and what comes on top', () => {
  const { shop, tap, seconds } = openShop();
  const rows = shop.node_goods.getAllInSubtree(ShopItem);
  const seen = (item: ShopItem) => [
    textOf(item.node_price_count),
    textOf(item.node_reward_count),
    item.label_extra.text,
    item.sp_mark.active,
  ];
  expect([rows[0]!, rows[2]!, rows[6]!].map(seen)).toEqual([
    ['0.99', '20k', '', true],
    ['9.99', '200k', '+200k Extra', true],
    ['0.99', '15', '', false],
  ]);
  // between gold and stamina lies a gap
  expect(rows[5]!.node.y - rows[6]!.node.y).toBe(83 + 10 + 30);
  seconds(REST);
  tap(rows[0]!.btn_buy);
  seconds(2);
  expect(textOf(shop.node_gold_count)).toBe('20.5k');
  tap(shop.node_close);
  expect(popup(PanelShop)).toBeUndefined();
});

test('a gift pack is bought once a day; from then on it tells when the next day begins', () => {
  const tips = vi.spyOn(GFunc, 'showFloatTips').mockImplementation(() => {});
  const { shop, tap, seconds } = openShop(1, 31);
  const first = () => shop.node_gifts.getAllInSubtree(ShopGift)[0]!;
  expect([first().label_time.text, first().label_price_old.text]).toEqual(['01:00:00', 'Was:$13.99']);
  seconds(REST);
  tap(first().btn_buy);
  seconds(2);
  expect([textOf(shop.node_gold_count), textOf(shop.node_power_count)]).toEqual(['200k', '70']);
  const hours = 23 - new Date(GFunc.getCurTimestamp()).getHours();
  expect(first().label_time.text).toMatch(new RegExp(`^${String(hours).padStart(2, '0')}:59:5`));
  expect(first().btn_buy.color.r).toBe(100);
  tap(first().btn_buy);
  seconds(1);
  expect([tips.mock.calls, store.asked]).toEqual([[['Sold out, come back later']], ['super_bundle_1_499']]);
});

test('an offer whose time is over hides its countdown, and can still be bought', () => {
  const { shop, tap, seconds } = openShop(1);
  const [gift] = shop.node_gifts.getAllInSubtree(ShopGift) as [ShopGift];
  TData.LastData.shopGiftTime -= 3_600_000;
  seconds(1.1);
  expect(gift.sp_time_bg.active).toBe(false);
  tap(gift.btn_buy);
  seconds(1);
  expect(TData.getGold()).toBe(200_500);
});

test('the large offer closes when it is bought, and stays when that fails', () => {
  const tips = vi.spyOn(GFunc, 'showFloatTips').mockImplementation(() => {});
  const { home, tap, seconds } = openStore(31);
  store.mood = 'refuses';
  const open = () => {
    GFunc.createPrefabByName('PanelGift', GValue.PanelParent, (panel) => panel?.init(pack(31)));
    seconds(REST);
    return popup(PanelGift)!;
  };
  const offer = open();
  tap(offer.node_btn_buy);
  seconds(1);
  expect([tips.mock.calls, offer.isValid]).toEqual([[['Purchase Failure']], true]);
  store.mood = 'pays';
  tap(offer.node_btn_buy);
  seconds(1);
  expect([offer.isValid, GValue.PanelCount, textOf(home.node_gold_num)]).toEqual([false, 0, '440k']);
  tap(open().node_close);
  expect(popup(PanelGift)).toBeUndefined();
});

test('the small offer: coins burst out at frame 8 of 36, the white flash is over at 12', () => {
  const { seconds, frames, tap } = openStore(31);
  const holder = GFunc.getShopGiftShowNode()!;
  GValue.PanelParent.add(holder);
  seconds(1 / 60);
  const card = holder.getAllInSubtree(ShopGiftShow)[0]!;
  expect(card.node.getAllInSubtree(Label).map(({ text }) => text)).toContain('Offer ends in 01:00:00');
  const seen: unknown[] = [];
  for (let cycle = 0; cycle < 2; cycle++) {
    card.skel_gift_gold.node.opacity = 0;
    for (const count of [7, 2, 4, 23]) {
      frames(count);
      seen.push([card.skel_gift_gold.node.opacity, card.sp_icon_gift_white.opacity > 0]);
    }
  }
  const once = [
    [0, true],
    [255, true],
    [255, false],
    [255, false],
  ];
  expect(seen).toEqual([...once, ...once]);
  tap(card.node_ui);
  seconds(1);
  expect(store.asked).toEqual([card.data.gId]);
});

test.each([
  ['popup', 5, 1, -30, 15],
  ['card', 0, 0.6, -18, 10],
])('sign and digits stand together in the middle of the %s', (_where, gap, scale, sign, digits) => {
  openStore();
  const [icon, holder] = [Object.assign(new Node('sign'), { width: 20 }), new Node('digits')];
  const price = new Price(icon, holder, gap, scale);
  vi.spyOn(price.digits, 'size', 'get').mockReturnValue({ width: 60, height: 30 });
  price.show(4.99);
  expect([icon.x, holder.x]).toEqual([sign, digits]);
});

/** The shop and the offers as the player sees them. */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { catalogue } from '../../data/shop';
import { SimulatedStore } from '../../sandbox/shared/store';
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
import { POPUP_TAP_DELAY } from '../support/run';
import { openHome, popup, textOf } from './home';

let store: SimulatedStore;
// The store remembers charges, requests and its behaviour, so a test must not inherit the store of
// another.
beforeEach(() => {
  store = new SimulatedStore();
});
afterEach(() => {
  vi.restoreAllMocks();
  connectStore(null);
  GValue.PanelCount = 0;
});

/** Opens the home screen with a connected app store and the game's catalogue; the gift packs on offer are `packs`. */
function openStore(...packs: number[]) {
  const opened = openHome({ record: { gold: 500, power: 10, isLoginRewardCollected: 1 } });
  // The ids are joined with an asterisk, so openStore(1, 31) offers the list 1*31. The real
  // catalogue supplies everything else, and this line comes after openHome so that it replaces
  // whatever shop data is loaded by then.
  GConfig.setShopData({ ...catalogue, gifts: [{ group: 1, min: 1, max: 449, list: packs.join('*') }] });
  connectStore(store);
  GValue.PowerTime = 120;
  TData.newDayRefresh();
  return opened;
}
function openShop(...packs: number[]) {
  const opened = openStore(...packs);
  // The shop is filled by init, which must run on the created panel; the steps after it let the
  // layout settle before a test reads positions.
  GFunc.createPrefabByName('PanelShop', GValue.PanelParent, (panel) => panel?.init());
  opened.step(3);
  return { ...opened, shop: popup(PanelShop)! };
}
const pack = (id: number) => GConfig.getShopGoodsData(id)!;

// After the packs come the y of the gift list, the goods list and the close button, then the
// opacity of the title and the height left for the goods. The title shows only without packs. A
// third pack changes nothing, since the space for gifts ends at two.
test.each([
  [[], 495, 225, 500, 255, 800],
  [[1], 491.5, 128.5, 496.5, 0, 700],
  [[1, 31], 533, -163, 538, 0, 450],
  [[1, 31, 2], 533, -163, 538, 0, 450],
])('the shop places its lists correctly with the gift packs %j', (packs, gifts, goods, close, title, room) => {
  const { shop } = openShop(...packs);
  const { node_gifts, node_goods, node_close, node_title } = shop;
  expect([node_gifts.y, node_goods.y, node_close.y, node_title.opacity]).toEqual([gifts, goods, close, title]);
  const list = node_goods.child('list')!;
  // The visible height shrinks from 800 to 450 as packs are added, while the content keeps its
  // 784. The gift list is 343 high for one pack and 676 for two or more.
  expect([list.height, list.child('content')!.height]).toEqual([room, 784]);
  if (packs.length > 0) expect(node_gifts.child('list')!.height).toBe(packs.length > 1 ? 676 : 343);
});

test('a row of the shop shows price, badge, reward and extra reward, and can be bought', () => {
  const { shop, tap, runSeconds } = openShop();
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
  // the gap between packs of gold and packs of stamina is larger
  expect(rows[5]!.node.y - rows[6]!.node.y).toBe(83 + 10 + 30);

  runSeconds(POPUP_TAP_DELAY);
  // The pack adds 20,000 to the 500 gold in the record, so the counter of the open shop must show
  // 20.5k.
  tap(rows[0]!.btn_buy);
  runSeconds(2);
  expect(textOf(shop.node_gold_count)).toBe('20.5k');

  tap(shop.node_close);
  expect(popup(PanelShop)).toBeUndefined();
});

test('a gift pack can be bought once a day; then it shows the time until the next day', () => {
  const tips = vi.spyOn(GFunc, 'showFloatTips').mockImplementation(() => {});
  const { shop, tap, runSeconds } = openShop(1, 31);
  // The pack is looked up anew at each use, so a check after the purchase does not hold on to a
  // node that the shop may have replaced.
  const first = () => shop.node_gifts.getAllInSubtree(ShopGift)[0]!;
  expect([first().label_time.text, first().label_price_old.text]).toEqual(['01:00:00', 'Was:$13.99']);

  runSeconds(POPUP_TAP_DELAY);
  tap(first().btn_buy);
  runSeconds(2);
  // 500 + 200,000 gold appears shortened as 200k, and 10 + 60 stamina as 70.
  expect([textOf(shop.node_gold_count), textOf(shop.node_power_count)]).toEqual(['200k', '70']);

  // The time left until midnight is 23 minus the current hour, plus the rest of this hour. The
  // pattern expects 59 minutes and over 50 seconds, so the clock of the test must stand just after
  // a full hour: at 12:00:03 the label reads 11:59:57.
  const hours = 23 - new Date(GFunc.getCurTimestamp()).getHours();
  expect(first().label_time.text).toMatch(new RegExp(`^${String(hours).padStart(2, '0')}:59:5`));
  expect(first().btn_buy.color.r).toBe(100);

  // The dimmed button still reacts to a tap, but with a hint. The store must have received the one
  // request from before and no second.
  tap(first().btn_buy);
  runSeconds(1);
  expect([tips.mock.calls, store.requestedProducts]).toEqual([[['Sold out, come back later']], ['super_bundle_1_499']]);
});

test('a gift pack whose time is over hides its countdown, but can still be bought', () => {
  const { shop, tap, runSeconds } = openShop(1);
  const [gift] = shop.node_gifts.getAllInSubtree(ShopGift) as [ShopGift];
  // The offer lasts one hour, so moving its start back by 3,600,000 milliseconds ends it. The run
  // of more than a second gives the countdown time to notice.
  TData.LastData.shopGiftTime -= 3_600_000;
  runSeconds(1.1);
  expect(gift.sp_time_bg.active).toBe(false);

  tap(gift.btn_buy);
  runSeconds(1);
  expect(TData.getGold()).toBe(200_500);
});

test('the popup for a gift pack closes after the purchase, and stays open if the purchase fails', () => {
  const tips = vi.spyOn(GFunc, 'showFloatTips').mockImplementation(() => {});
  const { home, tap, runSeconds } = openStore(31);
  // The store refuses at first and pays later. This is switched on the connected object, so the
  // same open popup can fail and then succeed.
  store.behaviour = 'refuses';
  const open = () => {
    GFunc.createPrefabByName('PanelGift', GValue.PanelParent, (panel) => panel?.init(pack(31)));
    runSeconds(POPUP_TAP_DELAY);
    return popup(PanelGift)!;
  };
  const offer = open();
  tap(offer.node_btn_buy);
  runSeconds(1);
  expect([tips.mock.calls, offer.isValid]).toEqual([[['Purchase Failure']], true]);

  store.behaviour = 'pays';
  tap(offer.node_btn_buy);
  runSeconds(1);
  // The gold counter on the home screen behind the popup must be up to date as well, not just the
  // saved amount.
  expect([offer.isValid, GValue.PanelCount, textOf(home.node_gold_num)]).toEqual([false, 0, '440k']);

  tap(open().node_close);
  expect(popup(PanelGift)).toBeUndefined();
});

test('on the small card of a gift pack, coins burst out at animation frame 8 of 36, and a flash ends at frame 12', () => {
  const { runSeconds, frames, tap } = openStore(31);
  const holder = GFunc.getShopGiftShowNode()!;
  GValue.PanelParent.add(holder);
  runSeconds(1 / 60);
  const card = holder.getAllInSubtree(ShopGiftShow)[0]!;
  expect(card.node.getAllInSubtree(Label).map(({ text }) => text)).toContain('Offer ends in 01:00:00');

  const seen: unknown[] = [];
  for (let cycle = 0; cycle < 2; cycle++) {
    // The burst sets this opacity to 255, and it is still 255 at the end of the cycle. Without the
    // reset, a burst missing in the second cycle would go unnoticed.
    card.skel_gift_gold.node.opacity = 0;
    // The counts add up to frames 7, 9, 13 and 36: one step before and one after the burst at 8,
    // one after the flash has ended at 12, and the end of the cycle. The second cycle must
    // therefore give the same four pairs.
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

  // A tap on the card itself asks the store for the pack, without a popup in between.
  tap(card.node_ui);
  runSeconds(1);
  expect(store.requestedProducts).toEqual([card.data.gId]);
});

// The sign moves left by half the scaled width of the digits, the digits move right by half the
// sign plus the gap. With a sign 20 wide and digits 60 wide, the popup gives -60 / 2 = -30 and 10
// + 5 = 15; the card at scale 0.6 gives -36 / 2 = -18 and 10 + 0 = 10.
test.each([
  ['popup', 5, 1, -30, 15],
  ['card', 0, 0.6, -18, 10],
])('the currency sign and the digits of a price are centred together on the %s', (_where, gap, scale, sign, digits) => {
  openStore();
  const [icon, holder] = [Object.assign(new Node('sign'), { width: 20 }), new Node('digits')];
  const price = new Price(icon, holder, { gap, scale });
  // The size is fixed here, so the result does not depend on the pictures of the digits.
  vi.spyOn(price.digits, 'size', 'get').mockReturnValue({ width: 60, height: 30 });
  price.show(4.99);
  expect([icon.x, holder.x]).toEqual([sign, digits]);
});

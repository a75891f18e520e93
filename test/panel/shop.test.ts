/** Purchases: the player gets everything that was paid for, but only once. */
import { beforeEach, expect, test, vi } from 'vitest';
import { catalogue } from '../../data/shop';
import { SimulatedStore } from '../../sandbox/shared/store';
import { GValue } from '../../src/common/GValue';
import { GConfig } from '../../src/config/GConfig';
import type { Engine } from '../../src/engine';
import { TData } from '../../src/save/TData';
import { GFunc } from '../../src/services/GFunc';
import { connectStore } from '../../src/services/store';
import { runSeconds, startHeadlessGame } from '../support/run';
import { openHome, stored } from './home';

const DAY = 86_400_000;
let engine: Engine;
let store: SimulatedStore;

/** Starts the game. `stored`: what an earlier run has left in the storage. */
function startGame(stored: Record<string, string> = {}) {
  // A new engine with the given storage acts as a restart. The store is connected again but not
  // replaced, so purchases that were charged and not finished survive the restart, as they would
  // in a real store.
  engine = startHeadlessGame({ stored });
  TData.initData();
  TData.newDayRefresh();
  GConfig.setShopData(catalogue);
  connectStore(store);
  GValue.Root_Canvas = engine.scenes.root;
}
/**
 * Only the saved record passes from one run to the next; whatever was in memory alone is lost.
 */
const savedFiles = () => ({ LastData: engine.storage.get('LastData')! });
const goldAndStamina = () => [TData.getGold(), TData.getPower()];

beforeEach(() => {
  // The store must exist before startGame, which connects it.
  store = new SimulatedStore();
  startGame();
  // The totals below are therefore the content of a pack plus 500.
  TData.setGold(500, true);
  vi.spyOn(console, 'error').mockImplementation(() => {});
});

test('a purchase is credited completely, saved at once, counted for the day, and finished in the store', () => {
  // The spy starts after the setup, so it sees only what the purchase writes. Gold, stamina and
  // the record of the purchase must go out in a single write, or a crash between two writes could
  // leave half of it.
  const set = vi.spyOn(engine.storage, 'set');
  const [paid, failed] = [vi.fn(), vi.fn()];
  GFunc.pay('super_bundle_1_499', paid, failed);
  runSeconds(engine, 1);
  expect([goldAndStamina(), paid.mock.calls.length, failed.mock.calls.length]).toEqual([[200_500, 60], 1, 0]);
  expect(set.mock.calls.map(([key]) => key)).toEqual(['LastData']);
  // Pack 1 counts as bought today, pack 61 does not. An empty list of charges means that the store
  // was told to finish the purchase.
  expect([TData.isShopGiftBuyFinish(1), TData.isShopGiftBuyFinish(61), store.charged]).toEqual([true, false, []]);
});

test('a refused purchase changes nothing, and calls the failure callback once', () => {
  store.behaviour = 'refuses';
  const [paid, failed] = [vi.fn(), vi.fn()];
  GFunc.pay('coins_pile_99', paid, failed);
  runSeconds(engine, 1);
  expect([goldAndStamina(), paid.mock.calls.length, failed.mock.calls.length]).toEqual([[500, 0], 0, 1]);
});

test.each(['after the charge', 'after saving', 'after finishing'])(
  'a purchase is credited exactly once if the game is closed %s',
  (when) => {
    // A silent store charges the player but does not answer, so nothing is credited before the
    // restart.
    if (when === 'after the charge') store.behaviour = 'silent';
    // The first call to finish is swallowed. The gold is saved, yet the store still lists the
    // purchase and will offer it again.
    if (when === 'after saving') vi.spyOn(store, 'finish').mockImplementationOnce(() => {});
    GFunc.pay('coins_bucket_999');
    runSeconds(engine, 1);
    // The first restart must credit or finish what is open; the next two must add nothing. The
    // gold stays at 500 + 400,000 throughout.
    for (let run = 0; run < 3; run++) {
      startGame(savedFiles());
      GFunc.creditOpenPurchases();
      runSeconds(engine, 1);
      expect([TData.getGold(), store.charged.length]).toEqual([400_500, 0]);
    }
    // Once the store has finished a purchase, its entry is dropped, so the list of credited
    // purchases does not grow forever.
    expect(TData.getCreditedPurchases()).toEqual([]);
  },
);

test('a purchase that was charged but not credited is credited when the home screen opens', () => {
  store.behaviour = 'silent';
  GFunc.pay('coins_bucket_999');
  openHome().runSeconds(1);
  // The home screen begins with a record of its own and not with the 500 gold from the setup, so
  // the total is the pack's 400,000 alone.
  expect([stored().gold, store.charged.length]).toEqual([400_000, 0]);
});

test.each([0, 1, 2, 3])('a response of the store after %i more home screens credits no purchase twice', (homes) => {
  store.behaviour = 'silent';
  const buy = vi.spyOn(store, 'buy');
  GFunc.creditOpenPurchases();
  GFunc.pay('coins_bucket_999');
  // The purchase is kept here because the store drops it from its list once it is finished, and
  // the late answer below still needs it.
  const [charged] = store.charged;
  for (let home = 0; home < homes; home++) {
    GFunc.creditOpenPurchases();
    runSeconds(engine, 1);
  }
  // The second argument of buy is the callback for the result. With 0 more home screens it is what
  // credits the purchase; with 1 to 3 the purchase has been credited from the open list already,
  // and the callback must add nothing.
  buy.mock.calls[0]![1](charged!);
  runSeconds(engine, 1);
  expect([TData.getGold(), store.charged.length]).toEqual([400_500, 0]);
});

test('an outdated list of purchases that arrives after a newer one credits no purchase twice', () => {
  // finish does nothing during this whole test, so the credited purchase stays in the store's list
  // even after the restart.
  const finish = vi.spyOn(store, 'finish').mockImplementation(() => {});
  GFunc.pay('coins_bucket_999');
  runSeconds(engine, 1);
  startGame(savedFiles());
  // The requests for the list are caught without an answer, so the test can choose what the two
  // answers contain and when they arrive.
  const open = vi.spyOn(store, 'listUnfinished').mockImplementation(() => {});
  for (let home = 0; home < 2; home++) GFunc.creditOpenPurchases();
  const [first, second] = open.mock.calls.map(([answer]) => answer);
  // A copy, so that later changes in the store do not alter the old list.
  const before = [...store.charged];
  // An empty list says that nothing is open. Even so, the purchase named in the list that follows
  // must be recognised as credited: finish is called a second time, and the gold stays at 400,500.
  first!([]);
  runSeconds(engine, 1);
  second!(before);
  runSeconds(engine, 1);
  expect([before.length, finish.mock.calls.length, TData.getGold()]).toEqual([1, 2, 400_500]);
});

test('a purchase that could not be saved stays unfinished in the store, and is not credited twice', () => {
  const set = vi.spyOn(engine.storage, 'set').mockImplementation(() => {
    throw new Error('full');
  });
  GFunc.pay('energy_pile_99');
  runSeconds(engine, 1);
  // The 15 stamina are there in memory, but the purchase must not be finished while it is unsaved,
  // or a restart would lose it for good.
  expect([TData.getPower(), store.charged.length]).toEqual([15, 1]);

  set.mockRestore();
  // With the storage working again, the open purchase is saved and finished without adding another
  // 15.
  GFunc.creditOpenPurchases();
  runSeconds(engine, 1);
  expect([TData.getPower(), store.charged.length]).toEqual([15, 0]);
});

test('the purchase of an unknown product fails and stays unfinished in the store', () => {
  const failed = vi.fn();
  GFunc.pay('unknown', undefined, failed);
  runSeconds(engine, 1);
  // The store has charged for it, so the purchase must stay open instead of being finished with
  // nothing credited.
  expect([failed.mock.calls.length, store.charged.length, goldAndStamina()]).toEqual([1, 1, [500, 0]]);
});

test('the gift packs on offer depend on stage, day and time', () => {
  const ids = () => GFunc.getShopGiftShowList().map(({ id }) => id);
  expect([ids(), GFunc.getPopupShopGiftData()?.id]).toEqual([[1, 31], 1]);

  TData.LastData.stage = 200;
  expect(ids()).toEqual([5, 35]);

  TData.addShopGiftBuyCount(5);
  // With pack 5 bought, the popup offers the next one, 35. The remaining time is compared in tens
  // of seconds, so the few seconds the test takes do not matter: 3600 / 10 = 360.
  expect([GFunc.getPopupShopGiftData()?.id, Math.round(GFunc.getShopGiftLastTime(3600) / 10)]).toEqual([35, 360]);

  // 3700 seconds are more than the hour of the offer. The popup has nothing to offer then, and the
  // remaining time is 0, not negative.
  TData.LastData.shopGiftTime -= 3_700_000;
  expect([GFunc.getPopupShopGiftData(), GFunc.getShopGiftLastTime(3600)]).toEqual([null, 0]);

  // if the phone's date is set back, the day's purchases still count
  TData.LastData.shopGiftTime += 3 * DAY;
  TData.newDayRefresh();
  expect(TData.isShopGiftBuyFinish(5)).toBe(true);

  // With the stored time on an earlier day, the refresh clears the day's purchases and the hour of
  // the offer starts again, with more than 3590 of its 3600 seconds left.
  TData.LastData.shopGiftTime -= 3 * DAY;
  TData.newDayRefresh();
  expect([TData.isShopGiftBuyFinish(5), GFunc.getShopGiftLastTime(3600) > 3590]).toEqual([false, true]);
});

/** Purchases for money, and the gift packs on offer. */
import { Enum_Gb } from '../../common/CommonEnum';
import { getCurTimestamp } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { addImage, addNode, setLook } from '../../common/widgets/parts';
import { GConfig } from '../../config/GConfig';
import type { ConfigShopGoodsData } from '../../config/records/upgrades';
import { act, type Engine, engine, Node, Sprite, TouchBlocker } from '../../engine';
import type { ShopGiftShow } from '../../panel/shop/ShopGiftShow';
import { TData } from '../../save/TData';
import { showFloatTips } from '../popups';
import { appStore, type Purchase } from '../store';
import { create_skel, load_prefab } from './loading';
import { addRewards, showRewardsTip } from './rewards';

const SIZE = 2000;
const WAIT_SECONDS = 30;
let payShield: Node | null = null;

/** Buys a pack. When the app store has responded, calls `success` if the pack was credited, else `failure`. Without an
 *  app store neither is called, and `payShield` blocks touches for `WAIT_SECONDS`. */
export function pay(goodsId: string, success?: () => void, failure?: () => void): void {
  const shield = showPayShield();
  let hasResponded = false;
  appStore()?.buy(goodsId, (purchase) =>
    // the store may respond at any moment, even while the game is hidden, so the next tick handles the response
    engine.clock.after(0, () => {
      if (hasResponded) return;
      hasResponded = true;
      // the player may have begun another payment, which has its own `payShield`
      if (payShield === shield) hidePayShield();

      if (purchase && credit(purchase)) success?.();
      else failure?.();
    }),
  );
}

let engineOfLastCall: Engine | null = null;
let listRequests = 0;

/** Credits purchases that were charged but never finished. The ids of credited purchases are saved, so that none is
 *  credited twice. Ids that the store no longer lists are forgotten, but only ids of earlier runs: the response to a
 *  payment of this run may still come, and would then credit the purchase again. */
export function creditOpenPurchases(): void {
  const isFirstCallOfRun = engineOfLastCall !== engine; // each run creates an engine
  engineOfLastCall = engine;
  const forgettableIds = isFirstCallOfRun ? TData.getCreditedPurchases() : [];
  listRequests++;
  const request = listRequests;

  appStore()?.listUnfinished((purchases) =>
    engine.clock.after(0, () => {
      purchases.forEach(credit);

      const unfinished = purchases.map(({ id }) => id);
      const finished = forgettableIds.filter((id) => !unfinished.includes(id));
      // a list that is still to come may have these purchases: without their ids, they would be credited twice
      const isNewestRequest = request === listRequests;
      if (isNewestRequest) TData.removeCreditedPurchases(finished);
    }),
  );
}

/** Gives the player a purchased pack, but only once. The rewards and the purchase's id are saved together, so that a
 *  crash can neither lose nor double them. Returns false if the tables don't have the pack. */
function credit({ id, product }: Purchase): boolean {
  const pack = Object.values(GConfig.ShopGoodsDict).find(({ gId }) => gId === product);
  if (!pack) {
    KVTools.error('the table config/shop has no pack for the purchased product:', product);
    return false;
  }

  const isNew = !TData.getCreditedPurchases().includes(id);
  if (isNew) {
    addRewards([...pack.reward_list, ...pack.extra_list], { save: false });
    TData.addShopGiftBuyCount(pack.id);
    TData.addCreditedPurchase(id);
  }

  const isSaved = TData.saveLastData();
  if (isSaved) appStore()?.finish(id); // otherwise `creditOpenPurchases` tries again later
  if (isNew) showRewardsTip(pack.reward_list, pack.extra_list);
  return true;
}

/** Covers the screen until `hidePayShield` is called, at most for `WAIT_SECONDS`, without time in the background. */
export function showPayShield(): Node {
  hidePayShield();
  const shield = addNode(GValue.Root_Canvas, 'payShield', { width: SIZE, height: SIZE });
  shield.getOrAdd(TouchBlocker);
  payShield = shield;

  const overlay = addImage(shield, 'shield1', { name: 'veil', opacity: 0 });
  overlay.get(Sprite)!.sizeMode = 'fixed';
  setLook(overlay, { width: SIZE, height: SIZE }).run(act.fadeTo(0.5, 255));
  create_skel(addNode(overlay, 'skel'), 'skel_loading2', 'play', { loop: true });

  shield.run(
    act.wait(WAIT_SECONDS),
    () => {
      payShield = null;
      if (GConfig.isIOS) showFloatTips('please try again later');
    },
    act.destroySelf,
  );
  return shield;
}

/** Whether `pay` blocks touches. The countdown of `PanelRevive` stops meanwhile. */
export const isPaymentCoverShown = (): boolean => payShield?.isValid ?? false;

export function hidePayShield(): void {
  payShield?.destroy();
  payShield = null;
}

export function getShopGiftShowList(): ConfigShopGoodsData[] {
  const stage = TData.getStage();
  const row = Object.values(GConfig.ShopGiftsDict).find(({ min, max }) => min <= stage && stage <= max);
  return (row?.list_gifts ?? []).flatMap((id) => GConfig.getShopGoodsData(id) ?? []);
}
/** Seconds that are left of an offer that lasts `time` seconds. All offers of a day begin together. */
export const getShopGiftLastTime = (time: number): number =>
  Math.max(0, Math.floor((TData.getTodayShopGiftBeginTme() - getCurTimestamp()) / 1000) + time);
/** The gift pack that popups outside the shop offer: the first that is neither sold out nor expired, or null. */
export const getPopupShopGiftData = (): ConfigShopGoodsData | null =>
  getShopGiftShowList().find(({ id, time }) => !TData.isShopGiftBuyFinish(id) && getShopGiftLastTime(time) > 0) ?? null;

/** Returns a node that stays empty until the card of a gift pack has loaded, or null if no pack is on offer. */
export function getShopGiftShowNode(): Node | null {
  const pack = getPopupShopGiftData();
  if (!pack) return null;

  const holder = new Node('gift');
  load_prefab('prefab/ui/Shop/ShopGiftShow', (prefab) => {
    if (!holder.isValid) return;
    const card = prefab.instantiate();
    holder.add(card);
    (card.get('ShopGiftShow') as ShopGiftShow).init(pack);
  });

  return holder;
}
/** Would return a payment button for a popup; this game has none. */
export const getAdPayUI = (_panel: Node, _className: string, _handler: string): Node | null => null;
export const getUnlockShopStage = () => GConfig.getIntegerParameter(Enum_Gb.UnlockShop);

/** Purchases, and what the shop has on offer. Without a store paying shows a shield for a while and calls nobody. */
import { Enum_Gb } from '../../common/CommonEnum';
import { getCurTimestamp } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { addImage, addNode, setLook } from '../../common/widgets/parts';
import { GConfig } from '../../config/GConfig';
import type { ConfigShopGoodsData } from '../../config/records/upgrades';
import { act, type Engine, engine, Node, Sprite } from '../../engine';
import type { ShopGiftShow } from '../../panel/shop/ShopGiftShow';
import { TData } from '../../save/TData';
import { showFloatTips } from '../popups';
import { type Purchase, store } from '../store';
import { create_skel, load_prefab } from './loading';
import { addRewards, showRewardsTip } from './rewards';
import { set_click } from './touch';

const SIZE = 2000;
const WAIT_SECONDS = 30;
let payShield: Node | null = null;

/** One of the two callbacks comes, once: the first when the pack was charged and credited. */
export function pay(goodsId: string, success?: () => void, failure?: () => void): void {
  const shield = showPayShield();
  let open = true;
  store()?.buy(goodsId, (purchase) =>
    // between two ticks the world may be half built
    engine.clock.after(0, () => {
      if (!open) return;
      open = false;
      if (payShield === shield) hidePayShield();
      if (purchase && credit(purchase)) success?.();
      else failure?.();
    }),
  );
}

let run: Engine | null = null;
let listsAsked = 0;

/** What an earlier run was charged for and did not finish. Marks are forgotten only when a run begins: later one of its own
 *  purchases may still be answered. Once another list was asked for they stay, too: it may have been made before this one. */
export function creditOpenPurchases(): void {
  const known = run === engine ? [] : TData.getCreditedPurchases();
  run = engine;
  const list = ++listsAsked;
  store()?.open((purchases) =>
    engine.clock.after(0, () => {
      purchases.forEach(credit);
      const open = purchases.map(({ id }) => id);
      if (list === listsAsked) TData.forgetPurchases(known.filter((id) => !open.includes(id)));
    }),
  );
}

/** Once for each purchase, with its mark in the same write: a run that ends in between neither loses nor doubles it. */
function credit({ id, product }: Purchase): boolean {
  const pack = Object.values(GConfig.ShopGoodsDict).find(({ gId }) => gId === product);
  if (!pack) {
    KVTools.error('no pack for a purchase:', product);
    return false;
  }
  const isNew = !TData.getCreditedPurchases().includes(id);
  if (isNew) {
    addRewards([...pack.reward_list, ...pack.extra_list], false);
    TData.addShopGiftBuyCount(pack.id);
    TData.addCreditedPurchase(id);
  }
  if (TData.saveLastData()) store()?.finish(id);
  if (isNew) showRewardsTip(pack.reward_list, pack.extra_list);
  return true;
}

/** Keeps touches from what lies below, until the time is up or another shield comes. */
export function showPayShield(): Node {
  hidePayShield();
  const shield = addNode(GValue.Root_Canvas, 'payShield', { width: SIZE, height: SIZE });
  set_click(shield, null, shield);
  payShield = shield;

  const veil = addImage(shield, 'shield1', { name: 'veil', opacity: 0 });
  veil.get(Sprite)!.sizeMode = 'fixed';
  setLook(veil, { width: SIZE, height: SIZE }).run(act.fadeTo(0.5, 255));
  create_skel(addNode(veil, 'skel'), 'skel_loading2', 'play', true);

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

/** The player is paying: nothing may run out meanwhile. */
export const isPaying = (): boolean => payShield?.isValid ?? false;

export function hidePayShield(): void {
  payShield?.destroy();
  payShield = null;
}

// --- What is on offer

/** The packs for the player's stage. */
export function getShopGiftShowList(): ConfigShopGoodsData[] {
  const stage = TData.getStage();
  const row = Object.values(GConfig.ShopGiftsDict).find(({ min, max }) => min <= stage && stage <= max);
  return (row?.list_gifts ?? []).flatMap((id) => GConfig.getShopGoodsData(id) ?? []);
}
/** Seconds that are left of an offer of so many; offers begin with the gift day. */
export const getShopGiftLastTime = (time: number): number =>
  Math.max(0, Math.floor((TData.getTodayShopGiftBeginTme() - getCurTimestamp()) / 1000) + time);
/** The pack that popups offer. */
export const getPopupShopGiftData = (): ConfigShopGoodsData | null =>
  getShopGiftShowList().find(({ id, time }) => !TData.isShopGiftBuyFinish(id) && getShopGiftLastTime(time) > 0) ?? null;

/** The card with that pack comes a little later than its holder. */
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
/** A further button beside a panel's reward: there is none. */
export const getAdPayUI = (_panel: Node, _className: string, _handler: string): Node | null => null;
export const getUnlockShopStage = () => GConfig.getWhole(Enum_Gb.UnlockShop);

/** Interface to an app store, which sells packs for money. The game has none of its own. Connect one before the home
 *  screen opens, and pass the table `config/shop` to `GConfig.setShopData`, as `sandbox/shared/shop.ts` does: only
 *  packs in this table can be credited. */

export interface Purchase {
  /** Unique id of this purchase, given by the store. */
  readonly id: string;
  readonly product: string;
}

/** Each `answer` may be called late, but at most once. */
export interface Store {
  /** Sells the product. `answer` gets the purchase after it was charged, or null if it failed. */
  buy(product: string, answer: (purchase: Purchase | null) => void): void;
  /** Lists all purchases that were charged but not finished, also by earlier runs. If the list is not available, don't
   *  call `answer`: purchases missing from the list count as finished, and could be credited a second time later. */
  listUnfinished(answer: (purchases: readonly Purchase[]) => void): void;
  /** Called when the player has received the purchase, and this was saved. */
  finish(id: string): void;
}

let connected: Store | null = null;

export const appStore = (): Store | null => connected;
export function connectStore(store: Store | null): void {
  connected = store;
}

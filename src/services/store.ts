/** Where packs are bought for money. The game ships without a store: whoever has one connects it before the home screen
 *  opens, and hands `config/shop` to `GConfig.setShopData`, as `sandbox/shared/shop.ts` does: a purchase of what no table
 *  knows is credited to nobody. `pay` does the rest. */

export interface Purchase {
  /** The store's own mark of this one purchase. */
  readonly id: string;
  readonly product: string;
}

/** Every answer may come late, but comes once. */
export interface Store {
  /** Answers with the purchase once it is charged, or with nothing. */
  buy(product: string, answer: (purchase: Purchase | null) => void): void;
  /** All that was charged and not finished, also in earlier runs. A store that cannot tell must not answer: what is not on
   *  the list counts as finished, and would be given a second time. */
  open(answer: (purchases: readonly Purchase[]) => void): void;
  /** The player has what was paid for. */
  finish(id: string): void;
}

let connected: Store | null = null;

export const store = (): Store | null => connected;
export function connectStore(store: Store | null): void {
  connected = store;
}

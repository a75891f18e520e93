/** A simulated app store for sandbox pages and tests. It never calls a callback at once. */
import { engine } from '../../src/engine';
import type { Purchase, Store } from '../../src/services/store';

export class SimulatedStore implements Store {
  readonly charged: Purchase[] = [];
  readonly requestedProducts: string[] = [];

  /** `silent`: the store charges the player, but never replies to the purchase. */
  constructor(public behaviour: 'pays' | 'refuses' | 'silent' = 'pays') {}

  buy(product: string, onReply: (purchase: Purchase | null) => void): void {
    this.requestedProducts.push(product);
    const purchase = { id: `order-${this.requestedProducts.length}-${engine.clock.now()}`, product };
    if (this.behaviour !== 'refuses') this.charged.push(purchase);
    if (this.behaviour !== 'silent')
      engine.clock.after(500, () => onReply(this.behaviour === 'pays' ? purchase : null));
  }
  listUnfinished(onReply: (purchases: readonly Purchase[]) => void): void {
    engine.clock.after(100, () => onReply([...this.charged]));
  }
  finish(id: string): void {
    const index = this.charged.findIndex((purchase) => purchase.id === id);
    if (index >= 0) this.charged.splice(index, 1);
  }
}

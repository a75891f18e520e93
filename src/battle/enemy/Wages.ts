/** Pays gold for the blood that an enemy loses. While the enemy lives, a `Wages` sends at most one coin every 0.1 s:
 *  a saw, which hits on every tick, would otherwise fill the air with coins. */
import { wholeGold } from '../hud/gold';
import type { Life } from './Life';

const SECONDS_BETWEEN_COINS = 0.1;

interface WagesOptions {
  life: Life;
  /** If true, fractions of gold wait until they make up a whole piece. What is left at the end is never paid. */
  onlyWholeGold: boolean;
  sendCoin: (gold: number) => void;
}

export class Wages {
  private unpaid = 0;
  private isWaiting = false;

  constructor(private readonly options: WagesOptions) {
    options.life.whenEnded(() => this.payUnpaid());
  }

  earn(gold: number): void {
    this.unpaid += gold;
    if (!this.isWaiting) this.payUnpaid();
  }

  private payUnpaid(): void {
    const { life, onlyWholeGold, sendCoin } = this.options;
    const gold = onlyWholeGold ? wholeGold(this.unpaid) : this.unpaid;
    this.isWaiting = gold > 0;
    if (!this.isWaiting) return;
    this.unpaid -= gold;
    sendCoin(gold);
    life.after(SECONDS_BETWEEN_COINS, () => this.payUnpaid());
  }
}

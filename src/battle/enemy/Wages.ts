/** Pays gold for hits on an enemy. The first coin flies at once, all gold of the next 0.1 s follows as one coin: a saw,
 *  which hits on every tick, would otherwise fill the air with coins. */
import { wholeGold } from '../hud/gold';
import type { Life } from './Life';

/** Seconds between two coins. */
const COIN_PAUSE = 0.1;

export class Wages {
  private unpaid = 0;
  private isWaiting = false;

  /** `onlyWhole`: pays only whole numbers of gold, and keeps the rest for the next coin. */
  constructor(
    private readonly life: Life,
    private readonly onlyWhole: boolean,
    private readonly sendCoin: (gold: number) => void,
  ) {
    life.whenEnded(() => this.payUnpaid());
  }

  earn(gold: number): void {
    this.unpaid += gold;
    if (!this.isWaiting) this.payUnpaid();
  }

  private payUnpaid(): void {
    const gold = this.onlyWhole ? wholeGold(this.unpaid) : this.unpaid;
    this.isWaiting = gold > 0;
    if (!this.isWaiting) return;
    this.unpaid -= gold;
    this.sendCoin(gold);
    this.life.after(COIN_PAUSE, () => this.payUnpaid());
  }
}

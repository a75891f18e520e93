/** Pays gold for hits on an enemy. The first coin flies at once, all gold of the next 0.1 s follows as one coin: a saw,
 *  which hits on every tick, would otherwise fill the air with coins. */
import { wholeGold } from '../hud/gold';
import type { Life } from './Life';

/** Seconds between two coins. */
const PAUSE = 0.1;

export class Wages {
  private due = 0;
  private waits = false;

  /** `whole`: pays only whole numbers of gold, and keeps the rest for the next coin. */
  constructor(
    private readonly life: Life,
    private readonly whole: boolean,
    private readonly pay: (gold: number) => void,
  ) {
    life.whenEnded(() => this.send());
  }

  earn(gold: number): void {
    this.due += gold;
    if (!this.waits) this.send();
  }

  private send(): void {
    const gold = this.whole ? wholeGold(this.due) : this.due;
    this.waits = gold > 0;
    if (!this.waits) return;
    this.due -= gold;
    this.pay(gold);
    this.life.after(PAUSE, () => this.send());
  }
}

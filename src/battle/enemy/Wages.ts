/** What an enemy pays for its hits. One coin flies at once; whatever is earned in the next tenth of a second flies
 *  together, so that a saw, which cuts in every tick, does not fill the air with coins. */
import { wholeGold } from '../hud/gold';
import type { Life } from './Life';

/** Seconds between two coins. */
const PAUSE = 0.1;

export class Wages {
  private due = 0;
  private waits = false;

  /** `whole`: only whole pieces are paid, and what is left over waits for more. */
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

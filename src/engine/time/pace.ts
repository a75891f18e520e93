/** Picks the display callbacks that become ticks: 60 a second on average, also on faster screens. */
const PERIOD = 1000 / 60;
/** Callbacks of a 60-Hz screen come early or late by up to this many ms. */
const JITTER = 2;

export class Pace {
  private due = 0;
  private last: number | null = null;

  /** Seconds since the last tick, or null when this callback is surplus. */
  next(now: number): number | null {
    if (this.last === null) {
      this.last = this.due = now;
      this.due += PERIOD;
      return PERIOD / 1000;
    }
    if (now + JITTER < this.due) return null;
    const dt = (now - this.last) / 1000;
    this.last = now;
    this.due = Math.max(this.due + PERIOD, now);
    return dt;
  }

  /** After a pause the next tick counts as an ordinary one. */
  restart(): void {
    this.last = null;
  }
}

/** Makes ticks of the display's callbacks: 60 a second on average, also on faster screens and on those of 30 Hz. */
const PERIOD = 1000 / 60;
/** Callbacks of a 60-Hz screen come early or late by up to this many ms. */
const JITTER = 2;
/** Callbacks that are so many ms apart all count: a screen a little above 60 Hz has none to spare. */
const APART = 15;
/** Surplus callbacks so far apart get a picture of their own: at 90 Hz the ticks are uneven, at 120 Hz they are not. */
const UNEVEN = 9.5;
/** A longer frame time, in seconds, is a hitch and not time that passed in the game. */
export const LONGEST = 0.2;

/** How many ticks a picture brings that comes so long after the last one. Much in the game counts by the tick, so a
 *  phone that shows half as many pictures needs two for each. */
export const ticksIn = (seconds: number): number => (seconds > 0.025 && seconds <= LONGEST ? 2 : 1);

export class Pace {
  private due = 0;
  private last: number | null = null;
  /** The last callback, also a surplus one. */
  private called = 0;

  /** Seconds since the last tick, and how many ticks they make: with none it is a picture between two ticks. Null when
   *  this callback shows nothing new. */
  next(now: number): { seconds: number; ticks: number } | null {
    const wait = now - this.called;
    this.called = now;
    if (this.last === null) {
      this.last = now;
      this.due = now + PERIOD;
      return { seconds: PERIOD / 1000, ticks: 1 };
    }
    const seconds = (now - this.last) / 1000;
    if (now + JITTER < this.due) {
      if (wait < APART) return wait > UNEVEN ? { seconds, ticks: 0 } : null;
      this.due = now;
    }
    // with two for each picture of 26 ms the game would run too fast
    const ticks = now - this.due > PERIOD / 2 ? ticksIn(wait / 1000) : 1;
    this.last = now;
    this.due = Math.max(this.due + ticks * PERIOD, now);
    return { seconds, ticks };
  }

  /** After a pause the next tick counts as an ordinary one. */
  restart(): void {
    this.last = null;
  }
}

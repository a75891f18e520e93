/** Makes ticks and pictures of the display's callbacks: 60 ticks a second on average at every rate from 30 Hz on, and
 *  pictures that all last equally long. */
const TICK = 1 / 60;
/** A longer frame time, in seconds, is a hitch and not time that passed in the game. */
export const LONGEST = 0.2;

export class Pace {
  private last: number | null = null;
  /** Seconds from one callback to the next, on average; on a slow screen a tick. */
  private usual = TICK;
  /** Callbacks since the last picture. */
  private calls = 0;
  /** Seconds since the last tick. */
  private seconds = 0;
  /** Ticks whose time has come. What more than two of them are late is lost. */
  private due = 0;

  /** What the callback at `now`, in ms, brings: seconds since the last tick, and how many ticks they make. With none it
   *  is a picture between two ticks. Null when it shows nothing new. */
  next(now: number): { seconds: number; ticks: number } | null {
    const wait = this.last === null ? TICK : (now - this.last) / 1000;
    this.last = now;
    return this.pass(wait);
  }

  /** The same for a callback that comes so many seconds after the last one. */
  pass(wait: number): { seconds: number; ticks: number } | null {
    this.seconds += wait;
    this.due += wait / TICK;
    // a slow tick keeps callbacks away: they count, too
    const calls = Math.max(1, Math.floor(wait / this.usual + 0.2));
    this.calls += calls;
    this.usual += (Math.min(wait / calls, TICK) - this.usual) / 60;
    // a picture lasts for as many callbacks as fit into a tick, or all but do: two at 120 Hz, and also at 144 and 165
    if (this.calls < Math.floor(TICK / this.usual + 0.07)) return null;
    this.calls = 0;

    const { seconds } = this;
    if (seconds > LONGEST) this.due = 1;
    // a tick and a half lie between too early and too late, or callbacks 4 ms off would bring none and two by turns
    const ticks = this.due < 0.4 ? 0 : this.due < 1.9 ? 1 : 2;
    this.due = Math.min(this.due - ticks, 2);
    if (ticks > 0) this.seconds = 0;
    return { seconds, ticks };
  }

  /** After a pause the next tick counts as an ordinary one. */
  restart(): void {
    this.last = null;
  }
}

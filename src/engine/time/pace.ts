/** Makes ticks and pictures of the display's callbacks: 60 ticks a second on average at every rate from 30 Hz on, and
 *  pictures that all last equally long. */
const TICK = 1 / 60;
/** A longer frame time, in seconds, is a hitch and not time that passed in the game. */
export const LONGEST = 0.2;

export class Pace {
  private last: number | null = null;
  /** Seconds from one callback to the next when none is late. */
  private usual = TICK;
  /** What the last callbacks took, to learn that from. */
  private waits: number[] = [];
  /** Callbacks since the clock went on: some clocks tell a time twice. */
  private same = 0;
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
    this.learn(wait);
    // a slow tick keeps callbacks away: they count, too
    this.calls += Math.max(1, Math.floor(wait / this.usual + 0.2));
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

  /** Of every 120 waits those near the middle one tell the screen's rate: their mean, as 175 Hz must be known to half a
   *  percent. But while some still keep the known rate, the longer ones are late callbacks and no slower screen. */
  private learn(wait: number): void {
    this.same++;
    if (wait === 0) return;
    this.waits.push(wait / this.same);
    this.same = 0;
    if (this.waits.length < 120) return;
    const middle = this.waits.sort((a, b) => a - b)[60]!;
    const near = (usual: number) => this.waits.filter((one) => Math.abs(one - usual) < usual / 2);
    const known = near(Math.min(this.usual, middle));
    const onTime = known.length > 2 ? known : near(middle);
    this.usual = onTime.reduce((sum, one) => sum + one) / onTime.length;
    this.waits = [];
  }

  /** After a pause the next tick counts as an ordinary one. */
  restart(): void {
    this.last = null;
  }
}

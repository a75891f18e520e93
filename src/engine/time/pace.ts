/** Decides at each callback of `requestAnimationFrame` how many ticks to run and whether to render: if nothing holds up
 *  the page, 60 ticks per second on average, and frames at equal intervals, on all screens from 30 Hz up. */
const TICK = 1 / 60;
/** If a frame takes more seconds than this, something has held up the page: only a single tick runs then. */
export const MAX_FRAME_TIME = 0.2;
/** A frame runs one or two ticks if at least this many are due. If these limits were nearer to 1, callbacks that come
 *  4 ms early or late could make frames run 0 and 2 ticks in turn. */
const MIN_DUE_FOR_ONE = 0.4;
const MIN_DUE_FOR_TWO = 1.9;
const MAX_CARRIED_TICKS = 2;
const EARLY_SHARE = 0.2;
const FIT_TOLERANCE = 0.07;

const MEASURED_WAITS = 120;
const MIN_SHORT_WAITS = 3;

export class Pace {
  private lastCallbackAt: number | null = null;
  /** Seconds from one callback to the next if none is late, as measured so far. */
  private usualWait = TICK;
  /** Seconds between the last callbacks, to measure `usualWait`. */
  private waits: number[] = [];
  /** Callbacks since the last one with a new time: some browsers pass the same time to two callbacks in a row. */
  private callbacksSharingWait = 0;
  private callbacksSinceFrame = 0;
  private secondsSinceTick = 0;
  /** Number of ticks that are due. At most two are carried over to the next frame, the rest are dropped. */
  private dueTicks = 0;

  /** Called at each callback of `requestAnimationFrame`, with the time in ms. Returns null if no frame is due.
   *  Otherwise returns how many ticks to run first (0 to 2), and the seconds since the last tick. */
  planFrame(now: number): { seconds: number; ticks: number } | null {
    const wait = this.lastCallbackAt === null ? TICK : (now - this.lastCallbackAt) / 1000;
    this.lastCallbackAt = now;
    return this.planFrameAfter(wait);
  }

  /** Like `planFrame`, but gets the seconds since the last callback instead of the time. */
  planFrameAfter(wait: number): { seconds: number; ticks: number } | null {
    this.secondsSinceTick += wait;
    this.dueTicks += wait / TICK;
    this.measureUsualWait(wait);

    // 1, plus the callbacks that the browser has skipped; this one may come a little early
    const callbacksInWait = Math.max(1, Math.floor(wait / this.usualWait + EARLY_SHARE));
    this.callbacksSinceFrame += callbacksInWait;

    // as many as (nearly) fit into a tick: two at 120, 144 and 165 Hz
    const callbacksPerFrame = Math.floor(TICK / this.usualWait + FIT_TOLERANCE);
    const isFrameDue = this.callbacksSinceFrame >= callbacksPerFrame;
    if (!isFrameDue) return null;
    this.callbacksSinceFrame = 0;

    const { secondsSinceTick } = this;
    if (secondsSinceTick > MAX_FRAME_TIME) this.dueTicks = 1; // something has held up the page

    // At 90 Hz every third frame has no tick, and only shows moving nodes a little further on. At 30 Hz each has two.
    let ticks = 1;
    if (this.dueTicks < MIN_DUE_FOR_ONE) ticks = 0;
    else if (this.dueTicks >= MIN_DUE_FOR_TWO) ticks = 2;

    this.dueTicks = Math.min(this.dueTicks - ticks, MAX_CARRIED_TICKS);
    if (ticks > 0) this.secondsSinceTick = 0; // after a frame without ticks, the count goes on
    return { seconds: secondsSinceTick, ticks };
  }

  private measureUsualWait(wait: number): void {
    // Some browsers pass the same time to two callbacks in a row. The second one then has a `wait` of 0, and shares
    // that of the next callback.
    this.callbacksSharingWait++;
    if (wait === 0) return;
    this.waits.push(wait / this.callbacksSharingWait);
    this.callbacksSharingWait = 0;
    if (this.waits.length < MEASURED_WAITS) return;

    const median = this.waits.sort((a, b) => a - b)[MEASURED_WAITS / 2]!;
    const waitsNear = (expected: number) => this.waits.filter((one) => Math.abs(one - expected) < expected / 2);

    // If enough waits are still near the usual one, longer ones are late callbacks; if not, the screen is slower now.
    const shorterWait = Math.min(this.usualWait, median);
    const shortWaits = waitsNear(shorterWait);
    const hasShortWaits = shortWaits.length >= MIN_SHORT_WAITS;
    const punctualWaits = hasShortWaits ? shortWaits : waitsNear(median);
    this.usualWait = punctualWaits.reduce((sum, one) => sum + one) / punctualWaits.length;
    this.waits = [];
  }

  /** Called before a pause, so that its time isn't counted. */
  forgetLastCallback(): void {
    this.lastCallbackAt = null;
  }
}

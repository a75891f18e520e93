/** Time that slow motion doesn't slow down, and that also passes while the game is hidden. */
import { callSafely } from '../log';
import type { Timer } from '../types';
import { EPSILON } from './timers';

interface WallTimer extends Timer {
  dueAt: number;
  /** Milliseconds from one due time to the next; 0: the timer calls `fn` only once. */
  period: number;
  fn: () => void;
  isRunning: boolean;
}

export class Clock {
  private timers: WallTimer[] = [];

  /** `elapsed`: milliseconds since some start. `now`: date and time in ms; on a phone, the player can change it. */
  constructor(
    readonly elapsed: () => number,
    readonly now: () => number,
  ) {}

  /** Calls `fn` in the first `callDueTimers` after `ms` milliseconds, so even with 0 it is not called at once. */
  after(ms: number, fn: () => void): Timer {
    return this.startTimer(ms, 0, fn);
  }

  every(ms: number, fn: () => void): Timer {
    return this.startTimer(ms, Math.max(1, ms), fn);
  }

  private startTimer(ms: number, period: number, fn: () => void): Timer {
    const timer: WallTimer = {
      dueAt: this.elapsed() + ms,
      period,
      fn,
      isRunning: true,
      stop: () => {
        timer.isRunning = false;
        this.timers = this.timers.filter((t) => t !== timer);
      },
    };
    this.timers.push(timer);
    return timer;
  }

  /** Called in each tick: calls the functions of timers that are due, each only once, however much time has passed. */
  callDueTimers(): void {
    const now = this.elapsed() + EPSILON * 1000;
    const due = this.timers.filter((timer) => timer.dueAt <= now).sort((a, b) => a.dueAt - b.dueAt);
    for (const timer of due) {
      if (!timer.isRunning) continue;
      if (timer.period > 0) {
        const periodsToNextCall = Math.floor((now - timer.dueAt) / timer.period + 1);
        timer.dueAt += timer.period * periodsToNextCall;
      } else timer.stop();
      callSafely('wall-clock timer', timer.fn);
    }
  }
}

/** Timers of components. Slow motion slows them down, and they pause while their component is inactive. */
import { guard } from '../log';
import type { Component } from '../node/Component';
import { life, type RunningTimer, STATE } from '../node/life';
import type { Timer } from '../types';

/** Seconds: rounding errors in sums of frame times are smaller than this. */
export const EPSILON = 1e-6;

let timersStarted = 0;

export function startTimer(
  owner: Component,
  firstDelay: number,
  period: number,
  callCount: number,
  fn: () => void,
): Timer {
  const state = owner[STATE];
  const timer: RunningTimer = {
    owner,
    fn,
    left: firstDelay,
    period,
    times: callCount,
    madeIn: life.tick,
    id: timersStarted++,
    live: !state.gone,
    stop: () => {
      timer.live = false;
      state.timers = state.timers.filter((t) => t !== timer);
      if (state.timers.length === 0) life.timed.delete(owner);
    },
  };
  if (timer.live) {
    state.timers.push(timer);
    if (state.on) life.timed.add(owner);
  }
  return timer;
}

export function stopTimers(owner: Component): void {
  for (const timer of [...owner[STATE].timers]) timer.stop();
}

const dueTimers: RunningTimer[] = [];
/** Sorts timers by due time. Timers that are due at the same time keep the order in which they were started. */
const byDueTime = (a: RunningTimer, b: RunningTimer) =>
  Math.round(a.left / EPSILON) - Math.round(b.left / EPSILON) || a.id - b.id;

export function runTimers(dt: number): void {
  for (const owner of life.timed)
    for (const timer of owner[STATE].timers) {
      if (timer.madeIn === life.tick) continue;
      timer.left -= dt;
      if (timer.left <= EPSILON) dueTimers.push(timer);
    }
  dueTimers.sort(byDueTime);

  for (const timer of dueTimers) {
    // An earlier timer may have stopped this one, or made its component inactive: then it waits until that is active.
    if (!timer.live || !timer.owner[STATE].on) continue;
    timer.times--;
    if (timer.times <= 0) timer.stop();
    else timer.left = timer.period > 0 ? timer.period - (-timer.left % timer.period) : 0;
    guard(`timer of ${timer.owner.constructor.name}`, timer.fn, timer.owner.node);
  }
  dueTimers.length = 0;
}

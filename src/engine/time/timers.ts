/** Timers of components: they run on the scheduler's time and rest while their component is not active. */
import { guard } from '../log';
import type { Component } from '../node/Component';
import { lifecycle, type RunningTimer, STATE } from '../node/life';
import type { Timer } from '../types';

/** Sums of frame times miss a round duration by less than this many seconds. */
export const EPSILON = 1e-6;

let made = 0;

export function startTimer(owner: Component, first: number, period: number, times: number, fn: () => void): Timer {
  const state = owner[STATE];
  const timer: RunningTimer = {
    owner,
    fn,
    secondsLeft: first,
    period,
    callsLeft: times,
    madeInTick: lifecycle.tick,
    id: made++,
    isRunning: !state.isDestroyed,
    stop: () => {
      timer.isRunning = false;
      state.timers = state.timers.filter((t) => t !== timer);
      if (state.timers.length === 0) lifecycle.componentsWithTimers.delete(owner);
    },
  };
  if (timer.isRunning) {
    state.timers.push(timer);
    if (state.isActive) lifecycle.componentsWithTimers.add(owner);
  }
  return timer;
}

export function stopTimers(owner: Component): void {
  for (const timer of [...owner[STATE].timers]) timer.stop();
}

const due: RunningTimer[] = [];
/** Earliest first; within the rounding of sums, in the order they were made. */
const byDueTime = (a: RunningTimer, b: RunningTimer) =>
  Math.round(a.secondsLeft / EPSILON) - Math.round(b.secondsLeft / EPSILON) || a.id - b.id;

export function runTimers(dt: number): void {
  for (const owner of lifecycle.componentsWithTimers)
    for (const timer of owner[STATE].timers) {
      if (timer.madeInTick === lifecycle.tick) continue;
      timer.secondsLeft -= dt;
      if (timer.secondsLeft <= EPSILON) due.push(timer);
    }
  due.sort(byDueTime);
  for (const timer of due) {
    // An earlier timer may have stopped this one or put its component to rest; then it is still due afterwards.
    if (!timer.isRunning || !timer.owner[STATE].isActive) continue;
    if (--timer.callsLeft <= 0) timer.stop();
    else timer.secondsLeft = timer.period > 0 ? timer.period - (-timer.secondsLeft % timer.period) : 0;
    guard(`timer of ${timer.owner.constructor.name}`, timer.fn, timer.owner.node);
  }
  due.length = 0;
}

/** Timers of components. Slow motion slows them down, and they pause while their component is inactive. */
import { callSafely } from '../log';
import type { Component } from '../node/Component';
import { lifecycle, type RunningTimer, STATE } from '../node/life';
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
    secondsLeft: firstDelay,
    period,
    callsLeft: callCount,
    madeInTick: lifecycle.tick,
    startOrder: timersStarted++,
    isRunning: !state.isDestroyed,
    stop: () => {
      timer.isRunning = false;
      state.timers = state.timers.filter((t) => t !== timer);
      if (state.timers.length === 0) lifecycle.activeComponentsWithTimers.delete(owner);
    },
  };
  if (timer.isRunning) {
    state.timers.push(timer);
    if (state.isActive) lifecycle.activeComponentsWithTimers.add(owner);
  }
  return timer;
}

export function stopTimers(owner: Component): void {
  for (const timer of [...owner[STATE].timers]) timer.stop();
}

const dueTimers: RunningTimer[] = [];
/** Timers that are due at the same time keep the order in which they were started. */
const byDueTime = (a: RunningTimer, b: RunningTimer) =>
  Math.round(a.secondsLeft / EPSILON) - Math.round(b.secondsLeft / EPSILON) || a.startOrder - b.startOrder;

export function runTimers(dt: number): void {
  for (const owner of lifecycle.activeComponentsWithTimers)
    for (const timer of owner[STATE].timers) {
      const isNew = timer.madeInTick === lifecycle.tick;
      if (isNew) continue;
      timer.secondsLeft -= dt;
      if (timer.secondsLeft <= EPSILON) dueTimers.push(timer);
    }
  dueTimers.sort(byDueTime);

  for (const timer of dueTimers) {
    // An earlier timer may have stopped this one, or made its component inactive: timers of inactive components wait.
    if (!timer.isRunning || !timer.owner[STATE].isActive) continue;
    timer.callsLeft--; // stays infinite for an endless timer
    const secondsLate = -timer.secondsLeft; // calls that were missed in this time are left out
    if (timer.callsLeft <= 0) timer.stop();
    else timer.secondsLeft = timer.period > 0 ? timer.period - (secondsLate % timer.period) : 0;
    callSafely(`timer of ${timer.owner.constructor.name}`, timer.fn, timer.owner.node);
  }
  dueTimers.length = 0;
}

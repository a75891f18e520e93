/** The game's time: the server's time if it is known, otherwise the phone's. */
import { engine } from '../engine';

/** Seconds of an animation frame; not exactly 1/30. */
export const actionFrameTime = 0.0333;

let serverMs = 0;
/** The phone's time at the last `setServerTime`, plus all the time passed to `advanceServerTime` since then. */
let countedMs = 0;

/** The server's time in ms; 0 if it is not known. */
export const serverTime = () => serverMs;

export function setServerTime(ms: number): void {
  serverMs = ms;
  countedMs = engine.clock.now();
}

/** Adds the time that has passed to the server's time, if that is known: it doesn't run by itself. */
export function advanceServerTime(ms: number): void {
  if (serverMs > 0) serverMs += ms;
  countedMs += ms;
}

/** Milliseconds not passed to `advanceServerTime` yet, for example while the page was hidden or in slow motion. */
export const missedTime = () => Math.max(0, engine.clock.now() - countedMs);

/** The phone's time in ms, rounded down to a whole second. */
export const getPhoneTimestamp = () => Math.floor(engine.clock.now() / 1000) * 1000;

/** The game's time in ms. */
export const getCurTimestamp = () => (serverMs > 0 ? Math.floor(serverMs) : getPhoneTimestamp());

/** The game's time in whole seconds. */
export const getCurTime = () => Math.floor(getCurTimestamp() / 1000);

/** The calendar day of a time in ms, as a number: 20210131 is 31 January 2021. */
export function dayOf(ms: number): number {
  const date = new Date(ms);
  return date.getFullYear() * 10_000 + (date.getMonth() + 1) * 100 + date.getDate();
}

/** The game's time: the server's time if it is known, otherwise the phone's. */
import { engine } from '../engine';

/** Seconds of an animation frame; not exactly 1/30. */
export const actionFrameTime = 0.0333;

let serverMs = 0;
/** The phone's time at the last `setServerTime`, plus what `advanceServerTime` has added since then. */
let countedMs = 0;

/** The server's time in ms; 0 if it is not known. */
export const serverTime = () => serverMs;

export function setServerTime(ms: number): void {
  serverMs = ms;
  countedMs = engine.clock.now();
}

/** The server's time, if it is known, doesn't run by itself: this moves it forward. */
export function advanceServerTime(ms: number): void {
  if (serverMs > 0) serverMs += ms;
  countedMs += ms;
}

/** Milliseconds that `advanceServerTime` hasn't added yet, for example those in slow motion or in a hidden page. */
export const uncountedTime = () => Math.max(0, engine.clock.now() - countedMs);

/** The phone's time in ms, rounded down to a whole second. */
export const getPhoneTimestamp = () => Math.floor(engine.clock.now() / 1000) * 1000;

/** The game's time in ms. */
export const getCurTimestamp = () => (serverMs > 0 ? Math.floor(serverMs) : getPhoneTimestamp());

/** The game's time in whole seconds. */
export const getCurTime = () => Math.floor(getCurTimestamp() / 1000);

/** The calendar day of a time in ms, as a number: 20210131 is 31 January 2021. */
export function calendarDay(ms: number): number {
  const date = new Date(ms);
  return date.getFullYear() * 10_000 + (date.getMonth() + 1) * 100 + date.getDate();
}

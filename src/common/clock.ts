/** The game's time. Its clock is the server's time while one is known, else the phone's. Neither answer is ever 0. */
import { engine } from '../engine';

/** One animation frame in seconds; it is not 1/30. Timed scenes count in whole multiples of it. */
export const actionFrameTime = 0.0333;

let serverMs = 0;
/** What the phone's clock would show if only counted time had passed since the server's was told. */
let countedMs = 0;

/** Milliseconds of the server clock, 0 while none is known. */
export const serverTime = () => serverMs;

export function setServerTime(ms: number): void {
  serverMs = ms;
  countedMs = engine.clock.now();
}

/** Moves a known server clock on; without one the phone's clock runs by itself. */
export function advanceServerTime(ms: number): void {
  if (serverMs > 0) serverMs += ms;
  countedMs += ms;
}

/** Milliseconds that nobody has counted: the page was hidden, the machine slept, or the battle was in slow motion. */
export const missedTime = () => Math.max(0, engine.clock.now() - countedMs);

/** The phone's clock in milliseconds, cut to whole seconds. */
export const getPhoneTimestamp = () => Math.floor(engine.clock.now() / 1000) * 1000;

/** Game time in milliseconds. */
export const getCurTimestamp = () => (serverMs > 0 ? Math.floor(serverMs) : getPhoneTimestamp());

/** Game time in whole seconds. */
export const getCurTime = () => Math.floor(getCurTimestamp() / 1000);

/** The calendar day of a time in milliseconds, as it is written in the saved record: 20210131. */
export function dayOf(ms: number): number {
  const date = new Date(ms);
  return date.getFullYear() * 10_000 + (date.getMonth() + 1) * 100 + date.getDate();
}

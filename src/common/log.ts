/** Messages for developers in the console. `log` writes only if `settings.log` is on, the other two always. */
import { settings } from './settings';

export function log(...parts: unknown[]): void {
  // biome-ignore lint/suspicious/noConsole: a setting turns this on
  if (settings.log) console.log(...parts);
}
export const warn = (...parts: unknown[]) => console.warn(...parts);
export const error = (...parts: unknown[]) => console.error(...parts);

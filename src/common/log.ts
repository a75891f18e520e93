/** Messages for developers in the console. `log` writes only in builds with `TOLVANE_LOG=1`, the other two always. */
import { settings } from './settings';

export function log(...parts: unknown[]): void {
  // biome-ignore lint/suspicious/noConsole: the one place that writes information
  if (settings.log) console.log(...parts);
}
export const warn = (...parts: unknown[]) => console.warn(...parts);
export const error = (...parts: unknown[]) => console.error(...parts);

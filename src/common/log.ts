/** Messages for developers. What goes wrong is always written; the rest only in builds with the log switch on. */
import { settings } from './settings';

export function log(...parts: unknown[]): void {
  // biome-ignore lint/suspicious/noConsole: the one place that writes information
  if (settings.log) console.log(...parts);
}
export const warn = (...parts: unknown[]) => console.warn(...parts);
export const error = (...parts: unknown[]) => console.error(...parts);

/** Two kinds of load errors: another attempt may succeed after a `retryableError`, but hardly after a `finalError`. */
import type { LoadError } from '../types';

export const retryableError = (path: string, why: unknown): LoadError => ({
  message: `${path}: ${why instanceof Error ? why.message : why}`,
  final: false,
});
export const finalError = (path: string, why: unknown): LoadError => ({ ...retryableError(path, why), final: true });

/** Two kinds of load errors: a `retryableError` is probably temporary, a `finalError` probably isn't. */
import type { LoadError } from '../types';

export const retryableError = (path: string, why: unknown): LoadError => ({
  message: `${path}: ${why instanceof Error ? why.message : why}`,
  final: false,
});
export const finalError = (path: string, why: unknown): LoadError => ({ ...retryableError(path, why), final: true });

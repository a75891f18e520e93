/** Two kinds of load errors: after a lost connection another attempt may succeed, after a useless response it won't. */
import type { LoadError } from '../types';

export const retryableError = (path: string, why: unknown): LoadError => ({
  message: `${path}: ${why instanceof Error ? why.message : why}`,
  final: false,
});
export const finalError = (path: string, why: unknown): LoadError => ({ ...retryableError(path, why), final: true });

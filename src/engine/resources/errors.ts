/** Why something did not load: it was lost on its way, or it came and is no use. */
import type { LoadError } from '../types';

export const lost = (path: string, why: unknown): LoadError => ({
  message: `${path}: ${why instanceof Error ? why.message : why}`,
  final: false,
});
export const useless = (path: string, why: unknown): LoadError => ({ ...lost(path, why), final: true });

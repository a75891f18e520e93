import type { Skeleton } from '../../../engine';

const FADE_SECONDS = 0.2;

/** When one of these animations follows another, the skeleton moves to the new pose instead of jumping there. */
export function fadeBetween(animations: readonly string[], skeleton: Skeleton): void {
  for (const from of animations) for (const to of animations) skeleton.setFadeSeconds(from, to, FADE_SECONDS);
}

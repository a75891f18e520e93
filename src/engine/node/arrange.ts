/** Layouts are worked out late, but before anybody reads a size or a place. */

export interface Arranger {
  arrange(): void;
}

const stale: Arranger[] = [];

export function rearrange(arranger: Arranger): void {
  if (!stale.includes(arranger)) stale.push(arranger);
}

/** Two layouts that push each other for ever end here. */
const ROUNDS = 10_000;

export function settle(): void {
  for (let i = 0; stale.length > 0 && i < ROUNDS; i++) stale.pop()?.arrange();
}

export const unsettled = (): boolean => stale.length > 0;

/** Layouts are computed as late as possible: when a size or position is read, or at the end of the tick. */
import { logMisuse } from '../log';
import type { Node } from './Node';

export interface Arranger {
  arrange(): void;
}

const stale: Arranger[] = [];

/** Has `arrange()` of the arranger called once, and again after each change of the node's size or children. */
export function attend(node: Node, arranger: Arranger): void {
  node.arrangers = [...(node.arrangers ?? []), arranger];
  rearrange(arranger);
}

export function leave(node: Node, arranger: Arranger): void {
  node.arrangers = node.arrangers?.filter((a) => a !== arranger) ?? null;
}

export function rearrange(arranger: Arranger): void {
  if (!stale.includes(arranger)) stale.push(arranger);
}

/** More calls than any screen needs: beyond that, two layouts must be changing each other endlessly. */
const ROUNDS = 10_000;

export function settle(): void {
  for (let i = 0; i < ROUNDS; i++) {
    const arranger = stale.pop();
    if (!arranger) return;
    arranger.arrange();
  }
  stale.length = 0;
  logMisuse('layouts that never come to rest');
}

export const unsettled = (): boolean => stale.length > 0;

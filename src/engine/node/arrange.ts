/** Layouts are computed late: when a size or position is read, at the end of a tick, or before a frame is rendered. */
import { logWarning } from '../log';
import type { Node } from './Node';

export interface Arranger {
  arrange(): void;
}

const queue: Arranger[] = [];

/** From now on, `arrange()` is called if the size of the node or of a child has changed, and once at the start. */
export function addArranger(node: Node, arranger: Arranger): void {
  node.arrangers = [...(node.arrangers ?? []), arranger];
  queueLayout(arranger);
}

export function removeArranger(node: Node, arranger: Arranger): void {
  node.arrangers = node.arrangers?.filter((a) => a !== arranger) ?? null;
}

export function queueLayout(arranger: Arranger): void {
  if (!queue.includes(arranger)) queue.push(arranger);
}

/** More calls than any screen needs: beyond that, some layouts must be changing each other endlessly. */
const MAX_CALLS = 10_000;

export function updateLayouts(): void {
  for (let i = 0; i < MAX_CALLS; i++) {
    const arranger = queue.pop();
    if (!arranger) return;
    arranger.arrange();
  }
  queue.length = 0;
  logWarning('some layouts change each other endlessly and were stopped');
}

export const hasQueuedLayouts = (): boolean => queue.length > 0;

/** Layouts are computed as late as possible: when a size or position is read, or at the end of the tick. */
import { logMisuse } from '../log';
import type { Node } from './Node';

/** Something that computes sizes or positions as late as possible, such as a layout or a label. */
export interface Arranger {
  arrange(): void;
}

const queue: Arranger[] = [];

/** From now on, `arrange()` is called after each change of the node's size or children, and once at the start. */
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

/** More calls than any screen needs: beyond that, two layouts must be changing each other endlessly. */
const MAX_CALLS = 10_000;

export function updateLayouts(): void {
  for (let i = 0; i < MAX_CALLS; i++) {
    const arranger = queue.pop();
    if (!arranger) return;
    arranger.arrange();
  }
  queue.length = 0;
  logMisuse('some layouts change each other endlessly and were stopped');
}

export const hasQueuedLayouts = (): boolean => queue.length > 0;

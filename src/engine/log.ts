/** Bad calls and failing callbacks: told once, with the node's path, and the frame goes on. */
import type { Node } from './node/Node';

const told = new Set<string>();
/** Messages may carry changing text; past this many the log says nothing new. */
const LIMIT = 500;

export function pathOf(node: Node): string {
  const names = [];
  for (let n: Node | null = node; n; n = n.parent) names.push(n.name || '(unnamed)');
  return names.reverse().join('/');
}

function once(key: string): boolean {
  if (told.has(key) || told.size >= LIMIT) return false;
  told.add(key);
  return true;
}

/** A call that makes no sense and was skipped. */
export function logMisuse(what: string, node?: Node | null): void {
  if (once(what)) console.warn(`engine: ${what}${node ? ` (${pathOf(node)})` : ''}`);
}

/** An exception in the game's code, caught so that the rest of the frame lives. */
export function logFailure(where: string, error: unknown, node?: Node | null): void {
  const message = error instanceof Error ? error.message : String(error);
  if (once(`${where}: ${message}`)) console.error(`engine: ${where} failed${node ? ` (${pathOf(node)})` : ''}:`, error);
}

/** Calls the game's code; what it throws is logged. */
export function guard(where: string, fn: () => void, node?: Node | null): void {
  try {
    fn();
  } catch (error) {
    logFailure(where, error, node);
  }
}

export function forgetLog(): void {
  told.clear();
}

/** Logs wrong calls and exceptions in the game's code, each only once and with the node's path. The game goes on. */
import type { Node } from './node/Node';

const told = new Set<string>();
/** Maximum number of messages, as some contain texts that change and would fill the log. */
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

/** Logs a wrong call that was ignored. */
export function logMisuse(what: string, node?: Node | null): void {
  if (once(what)) console.warn(`engine: ${what}${node ? ` (${pathOf(node)})` : ''}`);
}

/** Logs an exception that was caught so that the rest of the tick still runs. */
export function logFailure(where: string, error: unknown, node?: Node | null): void {
  const message = error instanceof Error ? error.message : String(error);
  if (once(`${where}: ${message}`)) console.error(`engine: ${where} failed${node ? ` (${pathOf(node)})` : ''}:`, error);
}

/** Calls a function and logs its exception, if any. */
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

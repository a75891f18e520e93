/** Logs wrong calls, exceptions and other problems, each at most once until `forgetLoggedMessages` is called. */
import type { Node } from './node/Node';

const loggedKeys = new Set<string>();
/** Maximum number of messages, as some contain texts that change and would fill the log. */
const MAX_MESSAGES = 500;

export function pathOf(node: Node): string {
  const names = [];
  for (let n: Node | null = node; n; n = n.parent) names.push(n.name || '(unnamed)');
  return names.reverse().join('/');
}

function recordIfNew(key: string): boolean {
  if (loggedKeys.has(key) || loggedKeys.size >= MAX_MESSAGES) return false;
  loggedKeys.add(key);
  return true;
}

export function logWarning(message: string, node?: Node | null): void {
  if (recordIfNew(message)) console.warn(`engine: ${message}${node ? ` (${pathOf(node)})` : ''}`);
}

export function logFailure(where: string, error: unknown, node?: Node | null): void {
  const message = error instanceof Error ? error.message : String(error);
  if (recordIfNew(`${where}: ${message}`))
    console.error(`engine: ${where} failed${node ? ` (${pathOf(node)})` : ''}:`, error);
}

export function callSafely(where: string, fn: () => void, node?: Node | null): void {
  try {
    fn();
  } catch (error) {
    logFailure(where, error, node);
  }
}

export function forgetLoggedMessages(): void {
  loggedKeys.clear();
}

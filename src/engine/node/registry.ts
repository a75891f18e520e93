/** Component classes by name, for code that doesn't import them. */
import { logWarning } from '../log';
import type { Class } from '../types';
import type { Component } from './Component';

const byName = new Map<string, Class<Component>>();

export function registerComponent(name: string, type: Class<Component>): void {
  const known = byName.get(name);
  if (known && known !== type) logWarning(`two component classes are registered as "${name}"`);
  byName.set(name, type);
}

export function classNamed(name: string): Class<Component> | null {
  return byName.get(name) ?? null;
}

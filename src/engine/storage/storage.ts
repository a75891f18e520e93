/** Stores texts: in the browser's `localStorage`, or in memory. */
import type { Engine } from '../types';

/** `set` throws an exception if the browser refuses to store the text. `get` returns null if reading fails. */
export const pageStorage: Engine['storage'] = {
  get(key) {
    try {
      return localStorage.getItem(key);
    } catch {
      return null;
    }
  },
  set: (key, text) => localStorage.setItem(key, text),
  remove(key) {
    try {
      localStorage.removeItem(key);
    } catch {
      // Without storage there is nothing to remove.
    }
  },
};

export function memoryStorage(texts = new Map<string, string>()): Engine['storage'] {
  return {
    get: (key) => texts.get(key) ?? null,
    set: (key, text) => void texts.set(key, text),
    remove: (key) => void texts.delete(key),
  };
}

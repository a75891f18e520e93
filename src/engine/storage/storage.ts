/** Texts that outlive the page. */
import type { Engine } from '../types';

/** `set` may throw when the device refuses; a failed read is an absent key. */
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

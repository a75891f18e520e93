/** Adds array functions that the oldest supported system, iOS 15.0, doesn't have. The compiler refuses other newer
 *  array functions, because of `lib` in tsconfig.json. */

declare global {
  interface ReadonlyArray<T> {
    findLast(isWanted: (item: T, index: number) => unknown): T | undefined;
  }
  interface Array<T> {
    findLast(isWanted: (item: T, index: number) => unknown): T | undefined;
  }
}

/** The functions must not be enumerable, because the renderer uses `for…in` on arrays. */
function addIfMissing(name: string, value: (...args: never[]) => unknown): void {
  if (!(name in Array.prototype))
    Object.defineProperty(Array.prototype, name, { value, configurable: true, writable: true });
}

addIfMissing('at', function (this: unknown[], index: number) {
  return this[index < 0 ? this.length + index : index];
});
addIfMissing('findLast', function (this: unknown[], isWanted: (item: unknown, index: number) => unknown) {
  for (let i = this.length - 1; i >= 0; i--) if (isWanted(this[i], i)) return this[i];
  return undefined;
});

export {};

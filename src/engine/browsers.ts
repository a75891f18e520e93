/** What the game uses and the oldest phones that it is for, those with iOS 15.0, do not know. `lib` in tsconfig.json
 *  refuses whatever else is newer. */

declare global {
  interface ReadonlyArray<T> {
    findLast(isWanted: (item: T, index: number) => unknown): T | undefined;
  }
  interface Array<T> {
    findLast(isWanted: (item: T, index: number) => unknown): T | undefined;
  }
}

/** Not enumerable: the renderer walks arrays with `for…in`. */
function define(name: string, value: (...args: never[]) => unknown): void {
  if (!(name in Array.prototype))
    Object.defineProperty(Array.prototype, name, { value, configurable: true, writable: true });
}

define('at', function (this: unknown[], index: number) {
  return this[index < 0 ? this.length + index : index];
});
define('findLast', function (this: unknown[], isWanted: (item: unknown, index: number) => unknown) {
  for (let i = this.length - 1; i >= 0; i--) if (isWanted(this[i], i)) return this[i];
  return undefined;
});

export {};

/** Makes classes for table rows. Each field is described by its key in the row, a function that converts the cell, and
 *  a default for rows that lack the key. */

/** Loops visit the keys in ascending order; negative keys come last, in the order in which they were added. */
export type Dictionary<T> = Record<number, T>;
export type Row = Readonly<Record<string, unknown>>;
type Column<T> = readonly [key: string, read: (cell: string) => T, missing: NoInfer<T>];

export const isCell = (value: unknown): value is string | number =>
  typeof value === 'string' || typeof value === 'number';

/** Copies a default value, so that records don't share lists and points. */
function copyOf<T>(value: T): T {
  if (Array.isArray(value)) return [...value] as T;
  return typeof value === 'object' ? { ...value } : value;
}

export function recordClass<F extends object>(columns: { readonly [K in keyof F]: Column<F[K]> }) {
  const fields = Object.entries<Column<unknown>>(columns);
  class Record {
    [field: string]: unknown;
    constructor() {
      for (const [field, [, , missing]] of fields) this[field] = copyOf(missing);
    }
    /** Converts the cells of the row, also empty ones. If a key is missing, its field keeps its value. */
    loadData(row: Row): void {
      for (const [field, [key, read]] of fields) {
        const cell = row[key];
        if (isCell(cell)) this[field] = read(String(cell));
      }
    }
  }
  return Record as unknown as new () => F & { loadData(row: Row): void };
}

/** Makes record classes from tables of columns: field -> key in the row, conversion, value of a row without the key. */

/** Walked in ascending order of its keys; those below 0 come last, as they were written. */
export type Dictionary<T> = Record<number, T>;
export type Row = Readonly<Record<string, unknown>>;
type Column<T> = readonly [key: string, read: (cell: string) => T, missing: NoInfer<T>];

/** Only texts and numbers are cells. */
export const isCell = (value: unknown): value is string | number =>
  typeof value === 'string' || typeof value === 'number';

/** Each record gets lists and points of its own. */
function fresh<T>(value: T): T {
  if (Array.isArray(value)) return [...value] as T;
  return typeof value === 'object' ? { ...value } : value;
}

export function record<F extends object>(columns: { readonly [K in keyof F]: Column<F[K]> }) {
  const rows = Object.entries<Column<unknown>>(columns);
  class Record {
    [field: string]: unknown;
    constructor() {
      for (const [field, [, , missing]] of rows) this[field] = fresh(missing);
    }
    /** A cell that is there is converted even when it is empty; only a missing one keeps the field as it is. */
    loadData(row: Row): void {
      for (const [field, [key, read]] of rows) {
        const cell = row[key];
        if (isCell(cell)) this[field] = read(String(cell));
      }
    }
  }
  return Record as unknown as new () => F & { loadData(row: Row): void };
}

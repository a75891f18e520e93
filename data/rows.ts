/** Rows of tables. In the source code cells may be numbers; in the built files all cells are texts. */
import type { Row } from '../src/config/records/table';

export type Cells = Readonly<Record<string, string | number>>;

export const row = (cells: Cells): Row =>
  Object.fromEntries(Object.entries(cells).map(([key, cell]) => [key, String(cell)]));

/** Replaces the last digits of large numbers by zeros, so that gzipped tables are smaller. If `count` is 3, 18345 becomes
 *  18300, and numbers below 1000 stay as they are. Never rounds up: some enemies would then take one more hit. */
export function keepDigits(value: number, count: number): number {
  const unit = 10 ** (String(Math.floor(value)).length - count);
  return unit > 1 ? Math.floor(value / unit) * unit : value;
}

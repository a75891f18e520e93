/** Rows of tables. In the source code cells may be numbers; in the built files all cells are texts. */
import type { Row } from '../src/config/records/table';

export type Cells = Readonly<Record<string, string | number>>;

export const row = (cells: Cells): Row =>
  Object.fromEntries(Object.entries(cells).map(([key, cell]) => [key, String(cell)]));

/** Rows as we write them, with numbers as numbers; in the files every cell is a text. */
import type { Row } from '../src/config/records/table';

export type Cells = Readonly<Record<string, string | number>>;

export const row = (cells: Cells): Row =>
  Object.fromEntries(Object.entries(cells).map(([key, cell]) => [key, String(cell)]));

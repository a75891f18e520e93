/** How a cell of a table turns into a value. Every cell is a text; "#" parts groups, "*" the numbers of a group.
 *  int, real and number read "12.7", "1.5*4" and "" differently, and what does not read is not a number, never 0. */
import type { Vec2 } from '../engine';
import { GValue } from './GValue';

export const text = (cell: string) => cell;
/** The whole number at the cell's start: "12.7" is 12, "" is not a number. */
export const int = (cell: string) => Number.parseInt(cell, 10);
/** The decimal number at the cell's start: "1.5*4" is 1.5, "" is not a number. */
export const real = (cell: string) => Number.parseFloat(cell);
/** The whole cell: "1e3" is 1000, "" is 0, "1.5*4" is not a number. */
export const number = (cell: string) => Number(cell);
export const flag = (cell: string) => int(cell) === 1;
export const texts = (separator: string) => (cell: string) => cell.split(separator);

/** Empty pieces are dropped, so that later numbers move up; what is no number stays in the list as such. */
export function stringToNumber(cell: string, separator: string): number[] {
  return cell
    .split(separator)
    .filter((piece) => piece !== '')
    .map(Number);
}
export const numbers = (separator: string) => (cell: string) => stringToNumber(cell, separator);

type Numbers<Count extends number, Found extends number[] = []> = Found['length'] extends Count
  ? Found
  : Numbers<Count, [...Found, number]>;
/** The numbers of a group that has exactly so many; null for any other group. */
export function exactNumbers<Count extends number>(group: string, count: Count): Numbers<Count> | null {
  const numbers = group.split('*').map((piece) => (piece.trim() === '' ? Number.NaN : Number(piece)));
  return numbers.length === count && numbers.every(Number.isFinite) ? (numbers as Numbers<Count>) : null;
}

/** The first two pieces; what is no number counts as 0, and a text without separator is (0, 0). */
export function stringToPoint(cell: string, separator: string): Vec2 {
  const [x, y] = cell.split(separator);
  return y === undefined ? { x: 0, y: 0 } : { x: Number(x) || 0, y: Number(y) || 0 };
}
export const point = (separator: string) => (cell: string) => stringToPoint(cell, separator);

/** Fractions of the visible view, which counts as it is when the cell is read. */
export function viewPoint(cell: string): Vec2 {
  const { x, y } = stringToPoint(cell, '*');
  return { x: x * GValue.Size_View.width, y: y * GValue.Size_View.height };
}
/** Fractions of the design view, which is never narrower than 720 and always 1280 high. */
export function designPoint(cell: string): Vec2 {
  const { x, y } = stringToPoint(cell, '*');
  return { x: x * Math.max(GValue.Size_View.width, 720), y: y * 1280 };
}

/** A number from a link that anybody may have written, or null. */
export const wholeId = (value: unknown): number | null => (/^\d{1,15}$/.test(String(value)) ? Number(value) : null);

/** Functions that read table cells like "1*2", which contains two numbers, and ids that shared links contain. */
import type { Vec2 } from '../engine';
import { GValue } from './GValue';

export const text = (cell: string) => cell;
/** The whole number at the cell's start: "12.7" is 12, "" is NaN. */
export const int = (cell: string) => Number.parseInt(cell, 10);
/** The decimal number at the cell's start: "1.5*4" is 1.5, "" is NaN. */
export const real = (cell: string) => Number.parseFloat(cell);
/** The cell as one number: "1e3" is 1000, "" is 0, "1.5*4" is NaN. */
export const number = (cell: string) => Number(cell);
export const flag = (cell: string) => int(cell) === 1;
export const texts = (separator: string) => (cell: string) => cell.split(separator);

/** The numbers between the separators. Empty pieces are left out, other texts become NaN: "1**x" is [1, NaN]. */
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
/** The numbers of a group like "1*2", or null if the group doesn't consist of exactly `count` numbers. */
export function exactNumbers<Count extends number>(group: string, count: Count): Numbers<Count> | null {
  const numbers = group.split('*').map((piece) => (piece.trim() === '' ? Number.NaN : Number(piece)));
  return numbers.length === count && numbers.every(Number.isFinite) ? (numbers as Numbers<Count>) : null;
}

/** The first two numbers as x and y. Other texts count as 0, and a cell without the separator is the point (0, 0). */
export function stringToPoint(cell: string, separator: string): Vec2 {
  const [x, y] = cell.split(separator);
  return y === undefined ? { x: 0, y: 0 } : { x: Number(x) || 0, y: Number(y) || 0 };
}
export const point = (separator: string) => (cell: string) => stringToPoint(cell, separator);

/** Reads a point given in fractions of the view, whose size must be known already. */
export function pointInView(cell: string): Vec2 {
  const { x, y } = stringToPoint(cell, '*');
  return { x: x * GValue.Size_View.width, y: y * GValue.Size_View.height };
}
/** Reads a point given in fractions of an area that is 1280 high, and as wide as the view, but at least 720. */
export function pointInDesignArea(cell: string): Vec2 {
  const { x, y } = stringToPoint(cell, '*');
  return { x: x * Math.max(GValue.Size_View.width, 720), y: y * 1280 };
}

/** Reads an id from a link. Anybody can write a link, so this returns null unless the id is 1 to 15 digits. */
export const idFromLink = (value: unknown): number | null => (/^\d{1,15}$/.test(String(value)) ? Number(value) : null);

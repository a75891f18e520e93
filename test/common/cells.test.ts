/*
 * Checks the functions that turn the text of a table cell into a value. Some read a cell directly,
 * while `numbers`, `point` and `texts` take a separator first and return the reading function. The
 * two functions for points in the view also depend on `GValue.Size_View`.
 */
import { expect, test } from 'vitest';
import {
  flag,
  int,
  number,
  numbers,
  point,
  pointInDesignArea,
  pointInView,
  real,
  stringToNumber,
  text,
  texts,
} from '../../src/common/cells';
import { GValue } from '../../src/common/GValue';

const none = Number.NaN;
const stars = numbers('*');
const at = point('*');

// `int` and `real` read as far as the number goes, so `1.5*4` works, while `number` needs the
// whole cell to be numeric. `numbers` drops empty parts but keeps unreadable ones as NaN, and
// `point` replaces both with 0.
test.each<[conversion: string, read: (cell: string) => unknown, cell: string, value: unknown]>([
  ['text', text, '', ''],
  ['int', int, '12.7', 12],
  ['int', int, ' 7', 7],
  ['int', int, '1.5*4', 1],
  ['int', int, '', none],
  ['real', real, '.5', 0.5],
  ['real', real, '1.5*400*6*347', 1.5],
  ['real', real, 'x', none],
  ['number', number, '1e3', 1000],
  ['number', number, '', 0],
  ['number', number, '1.5*4', none],
  ['flag', flag, '1.9', true],
  ['flag', flag, '2', false],
  ['numbers', stars, '', []],
  ['numbers', stars, ' ', [0]],
  ['numbers', stars, '0', [0]],
  ['numbers', stars, '1**2*', [1, 2]],
  ['numbers', stars, '1*x*3', [1, none, 3]],
  ['point', at, '', { x: 0, y: 0 }],
  ['point', at, '7', { x: 0, y: 0 }],
  ['point', at, '5*', { x: 5, y: 0 }],
  ['point', at, '*5', { x: 0, y: 5 }],
  ['point', at, 'x*400', { x: 0, y: 400 }],
  ['point', at, '1*2*3', { x: 1, y: 2 }],
  ['texts', texts('#'), '', ['']],
  ['texts', texts('#'), 'a##b', ['a', '', 'b']],
])('the function for cells of the type "%s" reads "%s" as %j', (_name, read, cell, value) => {
  // `toEqual` treats NaN as equal to NaN, so unreadable cells can be compared like the others.
  expect(read(cell)).toEqual(value);
});

test('a point in a cell is given in fractions of the view, or of an area 1280 high and 720 or more wide', () => {
  GValue.Size_View = { width: 800, height: 1400 };
  // The height is fixed at 1280, so y is 0.3 * 1280 = 384 although the view is 1400 high.
  expect(pointInDesignArea('0.5*0.3')).toEqual({ x: 400, y: 384 });
  expect(pointInView('0.5*1.5')).toEqual({ x: 400, y: 2100 });
  GValue.Size_View = { width: 640, height: 1280 };
  // The view is narrower than 720, so x is 0.5 * 720 = 360.
  expect(pointInDesignArea('0.5*0.3')).toEqual({ x: 360, y: 384 });
});

test('stringToNumber accepts any separator', () => {
  expect(stringToNumber('1-2-4', '-')).toEqual([1, 2, 4]);
});

/** All stages by level. */
import { first } from './first';
import type { Stage } from './stage';

export const stages: Readonly<Record<number, Stage>> = { ...first };

/** Skills that any stage may name: what split-off and spat-out enemies carry, and plain ways to move. */
export const commonSkills = [
  { id: 0, fun: 10001, ver: '' },
  { id: 100, fun: 1, ver: '' },
  { id: 400, fun: 4, ver: '3*6' },
];

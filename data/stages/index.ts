/** All stages by level. */
import type { Cells } from '../rows';
import { first } from './first';
import { flightSkills } from './flights';
import { composeGold } from './gold';
import { readLine } from './line';
import { allPostSkills } from './posts';
import { compose } from './rules';
import { score } from './score';
import type { Stage } from './stage';

/** The rows of a stage with the cells that its line sets. */
function withCells(stage: Stage, cells: Readonly<Record<string, string>>): Stage {
  for (const [key, cell] of Object.entries(cells)) {
    const [id, name] = key.split('.') as [string, string];
    const rows = [...stage.monsters, ...stage.waves, ...stage.pauses, ...(stage.skills ?? [])];
    const row = rows.find((cells) => String(cells.id) === id && name in cells);
    if (!row) throw new Error(`no row ${id} has a cell "${name}"`);
    Object.assign(row, { [name]: cell });
  }
  return stage;
}

export const stages: Readonly<Record<number, Stage>> = {
  ...first,
  ...Object.fromEntries(
    Object.entries(score).map(([level, text]) => {
      const line = readLine(text);
      const make = line.flights.length > 0 ? composeGold : compose;
      return [level, withCells(make(Number(level), line), line.cells)];
    }),
  ),
};

/** Skills that any stage may name: what split-off and spat-out enemies carry, and plain ways to move. */
export const commonSkills: readonly Cells[] = [
  { id: 0, fun: 10001, ver: '' },
  { id: 1, fun: 10002, ver: '' },
  { id: 100, fun: 1, ver: '' },
  { id: 400, fun: 4, ver: '3*6' },
  { id: 500, fun: 5, ver: '2*2*66*100' },
  { id: 501, fun: 5, ver: '3*3*66*120' },
  { id: 600, fun: 6, ver: '5' },
  { id: 700, fun: 7, ver: '350*2*3*2*6' },
  { id: 900, fun: 9, ver: '3*0.4*1.3' },
  { id: 901, fun: 9, ver: '5*0.3*1.3' },
  { id: 1000, fun: 10, ver: '3*5*0.15*1.2*200' },
  ...flightSkills,
  ...allPostSkills,
];

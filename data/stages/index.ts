import { Slip } from '../slip';
import { first } from './first';
import { composeGoldStage } from './gold';
import { readLine } from './line';
import { composeStage } from './rules';
import { score } from './score';
import type { Stage } from './stage';

/** Puts the cells that the stage's line sets, by "id.cell", into the stage's rows. */
function withCells(stage: Stage, cells: Readonly<Record<string, string>>): Stage {
  for (const [key, cell] of Object.entries(cells)) {
    const [id, name] = key.split('.') as [string, string];
    const rows = [...stage.monsters, ...stage.waves, ...stage.pauses, ...(stage.skills ?? [])];
    const row = rows.find((cells) => String(cells.id) === id && name in cells);
    if (!row) throw new Slip(`"${key}": no row ${id} has a cell "${name}"`);
    Object.assign(row, { [name]: cell });
  }
  return stage;
}

function stageOf(level: number, text: string): Stage {
  try {
    const line = readLine(text);
    const make = line.dance.length > 0 ? composeGoldStage : composeStage;
    return withCells(make(level, line), line.cells);
  } catch (error) {
    throw error instanceof Slip ? new Slip(`Stage ${level}, "${text}":\n${error.message}`) : error;
  }
}

export const stages: Readonly<Record<number, Stage>> = {
  ...first,
  ...Object.fromEntries(Object.entries(score).map(([level, text]) => [level, stageOf(Number(level), text)])),
};

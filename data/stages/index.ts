/*
 * Builds the table of stages by number while the module loads: it takes those in `first` as they
 * are and composes the others from the text lines in `score`. Each line is parsed, composed, then
 * patched with its own cells, so one bad line makes the import fail.
 */
import { MessageError } from '../slip';
import { first } from './first';
import { composeGoldStage } from './gold';
import { readLine } from './line';
import { composeStage } from './rules';
import { score } from './score';
import type { Stage } from './stage';

/** Changes cells of enemies, waves and skills as the stage's line says: "14302.spd 200*220" sets `spd` of row 14302. */
function setCells(stage: Stage, cells: Readonly<Record<string, string>>): void {
  const rows = [...stage.monsters, ...stage.waves, ...stage.pauses, ...(stage.skills ?? [])];
  for (const [key, cell] of Object.entries(cells)) {
    const [id, name] = key.split('.') as [string, string];
    // The cell must already exist, so a misspelt name fails instead of adding a cell; if ids
    // repeat across tables, the first row with that cell wins.
    const row = rows.find((cells) => String(cells.id) === id && name in cells);
    if (!row) throw new MessageError(`"${key}": the stage has no row ${id} with a cell "${name}"`);
    Object.assign(row, { [name]: cell });
  }
}

function stageFromLine(level: number, text: string): Stage {
  try {
    const line = readLine(text);
    const isGoldStage = line.figures.length > 0;
    const stage = isGoldStage ? composeGoldStage(level, line) : composeStage(level, line);
    setCells(stage, line.cells);
    return stage;
  } catch (error) {
    throw error instanceof MessageError ? new MessageError(`Stage ${level}, "${text}":\n${error.message}`) : error;
  }
}

/**
 * A number in both sources gets the stage from `score`, because it is spread last.
 */
export const stages: Readonly<Record<number, Stage>> = {
  ...first,
  ...Object.fromEntries(Object.entries(score).map(([level, text]) => [level, stageFromLine(Number(level), text)])),
};

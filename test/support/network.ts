/** Real requests from a headless run: its clock goes on while the answers are on their way. */
import { setTimeout } from 'node:timers/promises';
import type { Engine } from '../../src/engine';

/** Steps until the condition holds; a run that never gets there fails after `seconds` of its own time. */
export async function stepUntil(engine: Engine, holds: () => boolean, seconds = 30): Promise<void> {
  for (let tick = 0; !holds(); tick++) {
    if (tick > seconds * 60) throw new Error(`nothing came within ${seconds} s: ${holds}`);
    engine.step(1 / 60);
    await setTimeout(2);
  }
}

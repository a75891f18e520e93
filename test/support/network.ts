/** For tests with real requests: the game's clock goes on while the responses are on their way. */
import { setTimeout } from 'node:timers/promises';
import type { Engine } from '../../src/engine';

/** Steps the engine until the condition holds; throws after `seconds` of game time. */
export async function stepUntil(engine: Engine, holds: () => boolean, seconds = 30): Promise<void> {
  for (let tick = 0; !holds(); tick++) {
    if (tick > seconds * 60) throw new Error(`nothing came within ${seconds} s: ${holds}`);
    engine.step(1 / 60);
    await setTimeout(2);
  }
}

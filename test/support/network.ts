/** For tests with real requests: the game's clock goes on while the responses are on their way. */
import { setTimeout } from 'node:timers/promises';
import type { Engine } from '../../src/engine';

/** Like `stepUntil`, but gives responses time to arrive; throws after `seconds` of game time. */
export async function waitUntil(engine: Engine, condition: () => boolean, seconds = 30): Promise<void> {
  for (let tick = 0; !condition(); tick++) {
    if (tick > seconds * 60) throw new Error(`after ${seconds} s of game time, this is still false: ${condition}`);
    engine.step(1 / 60);
    await setTimeout(2);
  }
}

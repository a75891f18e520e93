/** An engine that runs without a screen, with files that the test provides. */
import { createEngine, type Engine, engine } from '../../src/engine';
import type { EngineOptions, Headless } from '../../src/engine/types';

interface Setup extends Partial<Omit<EngineOptions, 'headless'>>, Partial<Headless> {
  /** Contents of files by path, like 'resources/config/level.json'. */
  files?: Record<string, unknown>;
}

export function createHeadlessEngine({
  files = {},
  groups = ['default'],
  pairs = [],
  seed = 7,
  ...rest
}: Setup = {}): Engine {
  const read = (path: string) => {
    const content = files[path];
    if (content === undefined) return null;
    return new TextEncoder().encode(typeof content === 'string' ? content : JSON.stringify(content));
  };
  return createEngine({
    groups,
    pairs,
    seed,
    headless: { windowSize: { x: 390, y: 844 }, read, answer: () => null, ...rest },
  });
}

export function stepTicks(engine: Engine, count: number, dt = 1 / 60): void {
  for (let i = 0; i < count; i++) engine.step(dt);
}

const MAX_STEPS = 60 * 60; // a minute of game time
/** Steps the engine, or calls `step`, until the condition holds. Returns the number of steps; throws after `MAX_STEPS`. */
export function stepUntil(condition: () => boolean, step: () => void = () => engine.step(1 / 60)): number {
  for (let steps = 0; steps <= MAX_STEPS; steps++) {
    if (condition()) return steps;
    step();
  }
  throw new Error(`after ${MAX_STEPS} steps, this is still false: ${condition}`);
}

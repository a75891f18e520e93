/** An engine that runs without a screen, with files that the test provides. */
import { createEngine, type Engine } from '../../src/engine';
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

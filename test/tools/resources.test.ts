import { expect, test } from 'vitest';
import { steps } from '../../tools/steps';

/** Files from which a step makes something, though it does not name them itself. */
test.each([
  ['animations', 'art/battle/hero.ts'],
  ['animations', 'art/kit/outline.ts'],
  ['package_mainmapui', 'art/battle/hero.ts'],
  ['tables', 'data/stages/score.ts'],
  ['tables', 'data/given/merged.json'],
])('%s is built again when %s changes', (name, source) => {
  expect(steps.find((step) => step.name === name)!.sources).toContain(source);
});

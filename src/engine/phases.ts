/** Where the engine's parts join the tick. */
import { guard } from './log';

/** `input`, `contacts` and `draw` are phases of the tick, see `engine.ts`. `scene`: the old scene is about to go.
 *  `hide` and `show`: at once when the page is hidden or shown, before the game hears of it. */
export type Phase = 'input' | 'contacts' | 'draw' | 'scene' | 'hide' | 'show';

let hooks: { phase: Phase; fn: (dt: number) => void }[] = [];

/** For the engine that is being made; the next one starts without. */
export function onPhase(phase: Phase, fn: (dt: number) => void): void {
  hooks.push({ phase, fn });
}

export function runPhase(phase: Phase, dt = 0): void {
  for (const hook of hooks) if (hook.phase === phase) guard(`phase "${phase}"`, () => hook.fn(dt));
}

export function clearPhases(): void {
  hooks = [];
}

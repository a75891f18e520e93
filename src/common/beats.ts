/** Timed scenes as lists: at which frame which node takes on a look and what it does from then on.
 *
 *  Where a whole scene counts in frames, take `frames`; for a step or two, beside times in seconds, and for what `frames`
 *  lacks, `act` with `f`. Both are the same: `frames.wait(3)` is `act.wait(3 * f)`. */
import { act, type Component, type Node, type Step } from '../engine';
import { actionFrameTime as frameTime } from './clock';
import { type NodeLook, setLook } from './widgets/parts';

export type TimelineEntry =
  readonly [frame: number, call: () => void] | readonly [frame: number, node: Node, look: NodeLook, ...steps: Step[]];

/** The frames count from now, in scheduler time of the component. */
export function playTimeline(owner: Component, beats: readonly TimelineEntry[]): void {
  for (const beat of beats) {
    const start = () => begin(beat);
    if (beat[0] === 0) start();
    else owner.after(beat[0] * frameTime, start);
  }
}

function begin([, who, look, ...steps]: TimelineEntry): void {
  if (typeof who === 'function') who();
  else if (who.isValid) {
    setLook(who, look!);
    if (steps.length > 0) who.run(...(steps as Step[]));
  }
}

/** The usual actions, with their time in frames. */
export const actInFrames = {
  scaleTo: (n: number, x: number, y = x) => act.scaleTo(n * frameTime, x, y),
  fadeTo: (n: number, opacity: number) => act.fadeTo(n * frameTime, opacity),
  moveTo: (n: number, x: number, y: number) => act.moveTo(n * frameTime, x, y),
  moveBy: (n: number, x: number, y: number) => act.moveBy(n * frameTime, x, y),
  wait: (n: number) => act.wait(n * frameTime),
};

/** Animations of several nodes as lists: at which animation frame a node gets which position, size … and actions. */
import { act, type Component, type Node, type Step } from '../engine';
import { actionFrameTime as frameTime } from './clock';
import { type NodeLook, setLook } from './widgets/parts';

export type TimelineEntry =
  readonly [frame: number, call: () => void] | readonly [frame: number, node: Node, look: NodeLook, ...steps: Step[]];

/** Runs each entry at its animation frame, counted while `owner` is active. Skips entries whose node is destroyed. */
export function playTimeline(owner: Component, entries: readonly TimelineEntry[]): void {
  for (const entry of entries) {
    const start = () => startEntry(entry);
    if (entry[0] === 0) start();
    else owner.after(entry[0] * frameTime, start);
  }
}

function startEntry([, target, look, ...steps]: TimelineEntry): void {
  if (typeof target === 'function') target();
  else if (target.isValid) {
    setLook(target, look!);
    if (steps.length > 0) target.run(...(steps as Step[]));
  }
}

/** Some actions, with times in animation frames: `actInFrames.wait(3)` is `act.wait(3 * frameTime)`. */
export const actInFrames = {
  scaleTo: (frames: number, x: number, y = x) => act.scaleTo(frames * frameTime, x, y),
  fadeTo: (frames: number, opacity: number) => act.fadeTo(frames * frameTime, opacity),
  moveTo: (frames: number, x: number, y: number) => act.moveTo(frames * frameTime, x, y),
  moveBy: (frames: number, x: number, y: number) => act.moveBy(frames * frameTime, x, y),
  wait: (frames: number) => act.wait(frames * frameTime),
};

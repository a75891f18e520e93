/** Extra frames between two ticks. A 90 Hz screen shows three frames for two ticks: in the extra one, nodes that
 *  move, turn or grow steadily are drawn a little further on, so that they don't jerk. The nodes' own values stay. */
import type { Node } from '../../node/Node';

/** x, y, scaleX, scaleY, rotation and skewX of a node. */
export type Values = [number, number, number, number, number, number];

interface MovableView {
  readonly node: Node;
  movement: Movement | null;
  /** Gives the node's display object the node's position, scale, rotation and skew, or the given ones. */
  updateMatrix(values?: Values): void;
}

/** Movements are recorded only for this many frames after an extra frame. At 60.3 Hz, one frame in 200 is extra. */
const RECORDING_FRAMES = 600;
const nextValues: Values = [0, 0, 0, 0, 0, 0];

/** The lower of two speeds; 0 if they go in opposite directions, or if one of them is 0. */
function steadySpeed(a: number, b: number): number {
  if (a * b <= 0) return 0;
  return Math.abs(a) < Math.abs(b) ? a : b;
}

export class Movement {
  private parent: Node | null = null;
  private values: Values = [0, 0, 0, 0, 0, 0];
  /** Change of each value per second: as measured last, and as assumed in extra frames between two ticks. */
  private readonly measuredSpeeds: Values = [0, 0, 0, 0, 0, 0];
  private readonly speedsInExtraFrames: Values = [0, 0, 0, 0, 0, 0];

  /** Measures the speeds of a node that has moved, so that extra frames between two ticks can show it further on.
   *  `isNew` is true if it has just become active, `wasStill` if it didn't move in the previous frame with ticks. */
  record(node: Node, seconds: number, isNew: boolean, wasStill: boolean): void {
    const { x, y, scaleX, scaleY, rotation, skewX, parent } = node;
    const { values: lastValues, measuredSpeeds, speedsInExtraFrames } = this;
    const hasOldPosition = !isNew && parent === this.parent;
    this.parent = parent;
    this.values = [x, y, scaleX, scaleY, rotation, skewX];

    for (let i = 0; i < lastValues.length; i++) {
      const speed = hasOldPosition ? (this.values[i]! - lastValues[i]!) / seconds : 0;
      const lastSpeed = measuredSpeeds[i]!;
      // Extra frames don't continue a movement that has just begun, or (see `steadySpeed`) has just turned round.
      speedsInExtraFrames[i] = wasStill ? 0 : steadySpeed(speed, lastSpeed);
      measuredSpeeds[i] = speed;
    }
  }

  /** The node's values `seconds` after the last tick if it moves on like this; null if it doesn't move steadily. */
  valuesAfter(seconds: number): Values | null {
    const { values, speedsInExtraFrames } = this;
    let isMoving = false;
    for (let i = 0; i < values.length; i++) {
      nextValues[i] = values[i]! + speedsInExtraFrames[i]! * seconds;
      if (speedsInExtraFrames[i] !== 0) isMoving = true;
    }
    return isMoving ? nextValues : null;
  }
}

export class Glide {
  private movedBefore = new Set<MovableView>();
  private movedNow = new Set<MovableView>();
  private framesSinceExtraFrame = RECORDING_FRAMES;
  private seconds = 0;

  /** Called before `recordMove` in each frame with ticks. `passedSeconds`: how long these ticks lasted in all. */
  beginRecording(passedSeconds: number): void {
    this.framesSinceExtraFrame++;
    this.seconds = passedSeconds;
    [this.movedBefore, this.movedNow] = [this.movedNow, this.movedBefore];
    this.movedNow.clear();
  }

  recordMove(view: MovableView, isNew: boolean): void {
    if (this.framesSinceExtraFrame > RECORDING_FRAMES) return;
    view.movement ??= new Movement();
    view.movement.record(view.node, this.seconds, isNew, !this.movedBefore.has(view));
    this.movedNow.add(view);
  }

  /** An extra frame may have shown nodes too far on: those that have stopped are now shown where they really are. */
  putStoppedNodesBack(): void {
    for (const view of this.movedBefore)
      if (!this.movedNow.has(view) && view.node.nodeView === view) view.updateMatrix();
  }

  /** For an extra frame, `seconds` after the last tick: moves display objects further on, but not their nodes. */
  prepareExtraFrame(seconds: number): void {
    this.framesSinceExtraFrame = 0;
    for (const view of this.movedNow) {
      const values = view.movement!.valuesAfter(seconds);
      if (values) view.updateMatrix(values);
    }
  }
}

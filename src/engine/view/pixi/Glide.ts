/** Extra frames between two ticks. A 90 Hz screen shows three frames for two ticks: in the third, nodes that move, turn
 *  or grow steadily are drawn a little further on, or they would jerk. The nodes' own values don't change. */
import type { Node } from '../../node/Node';

/** x, y, scaleX, scaleY, rotation and skewX of a node. */
export type Values = [number, number, number, number, number, number];

interface Shown {
  readonly node: Node;
  /** How the node moves; null until it moves for the first time. */
  course: Course | null;
  /** Draws the node where it is, or where it would be with other values. */
  place(values?: Values): void;
}

/** After this many ticks without an extra frame, movements are not recorded. A 60.3 Hz screen has one in 200 ticks. */
const PATIENCE = 600;
const ahead: Values = [0, 0, 0, 0, 0, 0];

/** The lower of two speeds; 0 if they go in opposite directions, or if one of them is 0. */
const lesser = (a: number, b: number) => (a * b <= 0 ? 0 : Math.abs(a) < Math.abs(b) ? a : b);

/** How a node moved in the last tick in which it moved. */
export class Course {
  private parent: Node | null = null;
  private at: Values = [0, 0, 0, 0, 0, 0];
  /** Change of each value per second: in the last movement (`speeds`), and as used for extra frames (`steady`). */
  private readonly speeds: Values = [0, 0, 0, 0, 0, 0];
  private readonly steady: Values = [0, 0, 0, 0, 0, 0];

  /** Records a movement. `isNew`: the node was not shown before. `rested`: it didn't move in the tick before. */
  follow(node: Node, seconds: number, isNew: boolean, rested: boolean): void {
    const { x, y, scaleX, scaleY, rotation, skewX, parent } = node;
    const { at: was, speeds, steady } = this;
    const isKnown = !isNew && parent === this.parent;
    this.parent = parent;
    this.at = [x, y, scaleX, scaleY, rotation, skewX];
    for (let i = 0; i < was.length; i++) {
      const speed = isKnown ? (this.at[i]! - was[i]!) / seconds : 0;
      steady[i] = rested ? 0 : lesser(speed, speeds[i]!);
      speeds[i] = speed;
    }
  }

  /** The node's values `seconds` from now if it moves on like this; null if it doesn't move steadily. */
  after(seconds: number): Values | null {
    const { at, steady } = this;
    let goesOn = false;
    for (let i = 0; i < at.length; i++) {
      ahead[i] = at[i]! + steady[i]! * seconds;
      goesOn ||= steady[i] !== 0;
    }
    return goesOn ? ahead : null;
  }
}

export class Glide {
  /** What moved in the tick before, and in the current one. */
  private before = new Set<Shown>();
  private moving = new Set<Shown>();
  private ticks = PATIENCE;
  private seconds = 0;

  /** Starts recording the movements of one tick, which lasts `seconds`. */
  begin(seconds: number): void {
    this.ticks++;
    this.seconds = seconds;
    [this.before, this.moving] = [this.moving, this.before];
    this.moving.clear();
  }

  note(shown: Shown, isNew: boolean): void {
    if (this.ticks > PATIENCE) return;
    shown.course ??= new Course();
    shown.course.follow(shown.node, this.seconds, isNew, !this.before.has(shown));
    this.moving.add(shown);
  }

  /** Ends the recording: nodes that have stopped are drawn where they really are. */
  end(): void {
    for (const shown of this.before) if (!this.moving.has(shown) && shown.node.drawn === shown) shown.place();
  }

  /** Moves everything on for an extra frame, `seconds` after the last tick. */
  show(seconds: number): void {
    this.ticks = 0;
    for (const shown of this.moving) {
      const values = shown.course!.after(seconds);
      if (values) shown.place(values);
    }
  }
}

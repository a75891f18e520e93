/** Pictures between two ticks. A screen of 90 Hz shows three for two ticks: in the third all that moves, turns or grows
 *  steadily has gone on, or it would jerk. The nodes stay where they are. */
import type { Node } from '../../node/Node';

/** x, y, scaleX, scaleY, rotation and skewX of a node. */
export type Values = [number, number, number, number, number, number];

interface Shown {
  readonly node: Node;
  /** Made when it first moves. */
  course: Course | null;
  /** Where its node is, or where it would be with other values. */
  place(values?: Values): void;
}

/** After so many ticks in a row the screen has no pictures between them any more; one of 60.3 Hz has one in 200. */
const PATIENCE = 600;
const ahead: Values = [0, 0, 0, 0, 0, 0];

/** What has just begun, jumped or turned back does not go on; what changes its speed goes on by the lesser one. */
const lesser = (a: number, b: number) => (a * b <= 0 ? 0 : Math.abs(a) < Math.abs(b) ? a : b);

/** How a node moved when it moved last. */
export class Course {
  private parent: Node | null = null;
  private at: Values = [0, 0, 0, 0, 0, 0];
  /** Of each value, a second: in that tick, and as it is shown gone on. */
  private readonly speeds: Values = [0, 0, 0, 0, 0, 0];
  private readonly steady: Values = [0, 0, 0, 0, 0, 0];

  /** `isNew`: nobody has seen where it was. `rested`: in the tick before. */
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

  /** Where it will be after so many seconds; null: where it is. */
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
  /** What moved in the last tick, and in the running one. */
  private before = new Set<Shown>();
  private moving = new Set<Shown>();
  private ticks = PATIENCE;
  private seconds = 0;

  /** Begins a tick of so many seconds. */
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

  /** Ends the tick: what has stopped is shown where it stands. */
  end(): void {
    for (const shown of this.before) if (!this.moving.has(shown) && shown.node.drawn === shown) shown.place();
  }

  /** So many seconds after the tick. */
  show(seconds: number): void {
    this.ticks = 0;
    for (const shown of this.moving) {
      const values = shown.course!.after(seconds);
      if (values) shown.place(values);
    }
  }
}

/** The path of a snake's head as a list of points; every other segment follows it, `lag` points behind the head. */
import type { Vec2 } from '../../../engine';

/** Seconds from one point of the trail to the next, at the snake's usual speed. */
export const POINT = 1 / 600;

export interface Place extends Vec2 {
  /** Degrees clockwise from down, 0 to 360. */
  heading: number;
}

/** Brings an angle between -360 and 720 into the range from 0 to 360. */
export const wrap = (degrees: number): number =>
  degrees < 0 ? degrees + 360 : degrees >= 360 ? degrees - 360 : degrees;

export class Trail {
  private readonly points: Place[] = [];
  private newest = -1;

  /** `length`: number of points between the head and the last segment; older points are overwritten. */
  constructor(private readonly length: number) {}

  /** Adds one step of the head, split into about `points` points. `turn`: degrees by which the head turned. */
  lay(from: Place, to: Place, turn: number, points: number): void {
    for (let i = 1; i < points; i++) {
      const share = i / points;
      this.add({
        x: from.x + (to.x - from.x) * share,
        y: from.y + (to.y - from.y) * share,
        heading: wrap(from.heading + turn * share),
      });
    }
    this.add(to);
  }

  private add(point: Place): void {
    this.newest = (this.newest + 1) % (this.length + 1);
    this.points[this.newest] = point;
  }

  /** Where the head was that many points ago, or null if the trail is still shorter. */
  behind(points: number): Place | null {
    const size = this.length + 1;
    return this.points[(this.newest - points + size) % size] ?? null;
  }
}

/** The way that a snake's head has gone, in points close together. The other segments stand on it, each its own number
 *  of points behind the head. */
import type { Vec2 } from '../../../engine';

/** Seconds that the head takes from one point to the next at its usual speed. */
export const POINT = 1 / 600;

export interface Place extends Vec2 {
  /** Degrees, from 0 up to 360. */
  heading: number;
}

/** Brings an angle that is at most one turn off into 0 to 360. */
export const wrap = (degrees: number): number =>
  degrees < 0 ? degrees + 360 : degrees >= 360 ? degrees - 360 : degrees;

export class Trail {
  private readonly points: Place[] = [];
  private newest = -1;

  /** `length`: how many points the last segment lies behind the head. Older ones are forgotten. */
  constructor(private readonly length: number) {}

  /** The head went from one place to another, turning by so many degrees; `points` of them cover the way. */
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

  /** Where the head was so many points ago; null before it has gone that far. */
  behind(points: number): Place | null {
    const size = this.length + 1;
    return this.points[(this.newest - points + size) % size] ?? null;
  }
}

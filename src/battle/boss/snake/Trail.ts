/** The path of a snake's head as a list of points. Each other segment is `pointsBehindHead` points behind the head. */
import type { Vec2 } from '../../../engine';

/** Approximate seconds from one point of the trail to the next, at the snake's usual speed. */
export const POINT_SECONDS = 1 / 600;

export interface Pose extends Vec2 {
  /** Degrees clockwise from down, 0 to 360. */
  heading: number;
}

/** Brings an angle between -360 and 720 into the range from 0 to 360. */
export function wrapDegrees(degrees: number): number {
  if (degrees < 0) return degrees + 360;
  return degrees >= 360 ? degrees - 360 : degrees;
}

export class Trail {
  /** A ring buffer: new points overwrite the oldest ones. */
  private readonly points: Pose[] = [];
  private newestIndex = -1;

  /** `length`: how many points the last segment is behind the head. */
  constructor(private readonly length: number) {}

  /** Adds one step of the head, split into about `points` points. `turn`: degrees by which the head turned. */
  addStep(from: Pose, to: Pose, turn: number, points: number): void {
    for (let i = 1; i < points; i++) {
      const share = i / points;
      this.add({
        x: from.x + (to.x - from.x) * share,
        y: from.y + (to.y - from.y) * share,
        heading: wrapDegrees(from.heading + turn * share),
      });
    }
    this.add(to);
  }

  private add(point: Pose): void {
    this.newestIndex = (this.newestIndex + 1) % (this.length + 1);
    this.points[this.newestIndex] = point;
  }

  /** Where the head was that many points ago, or null if the trail is still shorter. */
  pointBehindHead(points: number): Pose | null {
    const size = this.length + 1;
    return this.points[(this.newestIndex - points + size) % size] ?? null;
  }
}

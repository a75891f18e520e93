/** A line through points, round at its ends and corners. */
import type { Color, Vec2 } from '../types';
import { Drawn } from './Drawn';

export class Stroke extends Drawn {
  private ownPoints: readonly Vec2[] = [];
  private ownWidth = 4;
  private ownColor: Color = { r: 255, g: 255, b: 255 };

  /** Positions relative to the node's anchor. A single point gives a dot. */
  get points(): readonly Vec2[] {
    return this.ownPoints;
  }
  set points(points: readonly Vec2[]) {
    this.ownPoints = points;
    this.requestRedraw();
  }

  get width(): number {
    return this.ownWidth;
  }
  set width(width: number) {
    this.ownWidth = width;
    this.requestRedraw();
  }

  get color(): Color {
    return this.ownColor;
  }
  set color(color: Color) {
    this.ownColor = color;
    this.requestRedraw();
  }
}

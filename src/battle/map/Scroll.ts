/** Scrolls the map so that the view follows the map's path. A leg is a straight part of the path. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import type { Node, Vec2 } from '../../engine';
import { subtract, unitVector } from '../motion/headings';
import { Direction, directionSigns, eightWayDirection, isDiagonal } from './path';

/** How much speed a tick can add, or take away when the map stops, in map units per second. */
const ACCELERATION = 5;

export class Scroll {
  /** Index of the straight part of the path on which the view travels; at the end, the number of these parts. */
  leg = 0;
  direction = Direction.None;
  /** Direction in which the view travels, as a unit vector; zero at the end of the path. */
  heading: Vec2 = { x: 0, y: 0 };
  /** Map units scrolled so far. */
  distance = 0;

  /** Current speed in map units per second. */
  private speed = 0;

  /** The path starts in the middle of an edge of the view: the lower edge if it leads up, the right edge if left. */
  constructor(
    private readonly layers: readonly Node[],
    private readonly path: readonly Vec2[],
    halfView: Vec2,
    private readonly speeds: { vertical: number; horizontal: number },
  ) {
    const start = path[0]!;
    this.beginLeg();

    const ahead = directionSigns[this.direction]!;
    const startInView = isDiagonal(this.direction)
      ? { x: 0, y: 0 }
      : { x: halfView.x * (1 - ahead.x), y: halfView.y * (1 - ahead.y) };
    this.setLayerPositions(startInView.x - start.x, startInView.y - start.y);
  }

  get isLastLeg(): boolean {
    return this.leg === this.path.length - 2;
  }
  get isOver(): boolean {
    return this.leg === this.path.length - 1;
  }
  /** Map units per second. */
  get velocity(): Vec2 {
    return { x: this.heading.x * this.speed, y: this.heading.y * this.speed };
  }

  private pointInViewUnits(index: number): Vec2 {
    const { x, y } = this.path[index]!;
    return { x: x * GValue.MapScale, y: y * GValue.MapScale };
  }

  private beginLeg(): void {
    if (this.isOver) {
      this.heading = { x: 0, y: 0 };
      return;
    }

    const way = subtract(this.pointInViewUnits(this.leg + 1), this.pointInViewUnits(this.leg));
    this.heading = unitVector(way);
    this.direction = eightWayDirection(way);
    if (isDiagonal(this.direction)) KVTools.error('地图方向错误', this.heading);
  }

  /** The normal speed on this part of the path. */
  private get legSpeed(): number {
    const isHorizontal = this.direction === Direction.Left || this.direction === Direction.Right;
    return isHorizontal ? this.speeds.horizontal : this.speeds.vertical;
  }

  /** Returns true when a straight part of the path has ended. The speed changes per tick, not per second. */
  update(dt: number, stop: boolean): boolean {
    if (this.isOver) return false;
    const slowedDown = Math.max(0, this.speed - ACCELERATION);
    const spedUp = Math.min(this.legSpeed, this.speed + ACCELERATION);
    this.speed = stop ? slowedDown : spedUp;
    if (this.speed === 0) return false;

    const overshoot = this.overshootAtNextPoint();
    if (!overshoot) {
      this.moveView(this.heading.x * this.speed * dt, this.heading.y * this.speed * dt);
      return false;
    }

    // oddly, the view doesn't go back to the point, but on by as much again: too little for players to notice
    this.moveView(overshoot.x, overshoot.y);
    this.leg++;
    this.beginLeg();
    return true;
  }

  /** Moves the view over the map: on the screen, the map's layers move the opposite way. */
  private moveView(x: number, y: number): void {
    const { x: layerX, y: layerY } = this.layers[0]!;
    this.setLayerPositions(layerX - x, layerY - y);
    this.distance += Math.hypot(x, y);
  }
  private setLayerPositions(x: number, y: number): void {
    for (const layer of this.layers) Object.assign(layer, { x, y });
  }

  /** How far the view's centre is past the next point of the path, or null if the view has not reached that point. */
  private overshootAtNextPoint(): Vec2 | null {
    const origin = this.layers[0]!.toWorld();
    const { ViewCenter: centre } = GValue;
    const point = this.pointInViewUnits(this.leg + 1);
    const pastPoint = { x: centre.x - (origin.x + point.x), y: centre.y - (origin.y + point.y) };
    const ahead = directionSigns[this.direction]!;
    const hasReached = pastPoint.x * ahead.x >= 0 && pastPoint.y * ahead.y >= 0;
    return hasReached ? pastPoint : null;
  }
}

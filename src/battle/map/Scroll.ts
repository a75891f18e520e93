/** Scrolls the map so that the view follows the map's path. A leg is the part of the path between two points. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import type { Node, Vec2 } from '../../engine';
import { Direction, directionOf, directionSigns } from './path';

/** The speed changes by this much in each tick, in map units per second. */
const ACCELERATION = 5;

export class Scroll {
  /** Index of the leg on which the view travels; after the last leg, the number of legs. */
  leg = 0;
  direction = Direction.None;
  /** Direction in which the view travels, as a unit vector; zero at the end of the path. */
  heading: Vec2 = { x: 0, y: 0 };
  /** Map units scrolled so far. */
  distance = 0;

  /** Map units per second: the current speed, and the highest speed on this leg. */
  private speed = 0;
  private legSpeed = 0;
  /** Points of the path still ahead, in map units, and the next of them in view units. */
  private readonly pointsAhead: Vec2[];
  private nextPoint: Vec2;

  /** A path that leads up starts in the middle of the view's lower edge, one to the left in that of the right edge. */
  constructor(
    private readonly layers: readonly Node[],
    path: readonly Vec2[],
    halfView: Vec2,
    private readonly speeds: { vertical: number; horizontal: number },
  ) {
    const [start, ...rest] = path as [Vec2, ...Vec2[]];
    this.pointsAhead = rest;
    this.nextPoint = scaled(start);
    this.beginLeg();

    const ahead = directionSigns[this.direction]!;
    const isDiagonal = this.direction > Direction.Right;
    const startInView = isDiagonal ? { x: 0, y: 0 } : { x: halfView.x * (1 - ahead.x), y: halfView.y * (1 - ahead.y) };
    this.setLayerPositions(startInView.x - start.x, startInView.y - start.y);
  }

  /** Whether the view travels to the last point of the path. */
  get isLastLeg(): boolean {
    return this.pointsAhead.length === 1;
  }
  get isOver(): boolean {
    return this.pointsAhead.length === 0;
  }

  private beginLeg(): void {
    const pointAhead = this.pointsAhead[0];
    if (!pointAhead) {
      this.heading = { x: 0, y: 0 };
      return;
    }

    const from = this.nextPoint;
    const to = scaled(pointAhead);
    const leg = { x: to.x - from.x, y: to.y - from.y };
    const length = Math.hypot(leg.x, leg.y);
    this.nextPoint = to;
    this.heading = { x: leg.x / length, y: leg.y / length };
    this.direction = directionOf(leg);
  }

  updateLegSpeed(): void {
    const isHorizontal = this.direction === Direction.Left || this.direction === Direction.Right;
    this.legSpeed = isHorizontal ? this.speeds.horizontal : this.speeds.vertical;
    if (this.direction > Direction.Right) KVTools.error('地图方向错误', this.heading);
  }

  /** Scrolls for one tick; returns true if a leg has ended. The speed changes by a fixed step, however long `dt` is. */
  update(dt: number, stop: boolean): boolean {
    if (this.isOver) return false;
    this.speed = stop ? Math.max(0, this.speed - ACCELERATION) : Math.min(this.legSpeed, this.speed + ACCELERATION);
    if (this.speed === 0) return false;

    const overshoot = this.overshoot();
    if (!overshoot) {
      this.moveLayers(-this.heading.x * this.speed * dt, -this.heading.y * this.speed * dt);
      return false;
    }

    // the layers move on by as much as they are past the point already, in view units
    this.moveLayers(overshoot.x, overshoot.y);
    this.pointsAhead.shift();
    this.leg++;
    this.beginLeg();
    this.updateLegSpeed();
    return true;
  }

  private moveLayers(x: number, y: number): void {
    const { x: fromX, y: fromY } = this.layers[0]!;
    this.setLayerPositions(fromX + x, fromY + y);
    this.distance += Math.hypot(x, y);
  }
  private setLayerPositions(x: number, y: number): void {
    for (const layer of this.layers) Object.assign(layer, { x, y });
  }

  /** The next point of the path, relative to the view's centre, if the view has reached that point; otherwise null. */
  private overshoot(): Vec2 | null {
    const origin = this.layers[0]!.toWorld();
    const { ViewCenter: centre } = GValue;
    const fromCentre = { x: origin.x + this.nextPoint.x - centre.x, y: origin.y + this.nextPoint.y - centre.y };
    const ahead = directionSigns[this.direction]!;
    const hasReached = fromCentre.x * ahead.x <= 0 && fromCentre.y * ahead.y <= 0;
    return hasReached ? fromCentre : null;
  }
}

const scaled = ({ x, y }: Vec2): Vec2 => ({ x: x * GValue.MapScale, y: y * GValue.MapScale });

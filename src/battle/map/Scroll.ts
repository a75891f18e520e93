/** Carries the map along its way points under the view, which stands still. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import type { Node, Vec2 } from '../../engine';
import { Direction, directionOf, headings } from './path';

/** By how much the speed changes in a tick, in map units a second. */
const ACCELERATION = 5;

export class Scroll {
  /** Number of the leg on which the view travels; behind the last one the way is over. */
  leg = 0;
  direction = Direction.None;
  /** Unit vector of the view's travel; zero at the end of the way. */
  heading: Vec2 = { x: 0, y: 0 };
  /** Map units scrolled so far. */
  distance = 0;

  /** Map units a second: now, and the aim on this leg. */
  private speed = 0;
  private legSpeed = 0;
  /** Way points still to reach, and the one ahead in view units. */
  private readonly way: Vec2[];
  private goal: Vec2;

  /** `speeds`: upright and level. The first way point comes to the middle of the view's edge behind the direction of travel. */
  constructor(
    private readonly layers: readonly Node[],
    way: readonly Vec2[],
    half: Vec2,
    private readonly speeds: { upright: number; level: number },
  ) {
    const [start, ...rest] = way as [Vec2, ...Vec2[]];
    this.way = rest;
    this.goal = scaled(start);
    this.beginLeg();
    const ahead = headings[this.direction]!;
    const straight = this.direction <= Direction.Right;
    const edge = straight ? { x: half.x * (1 - ahead.x), y: half.y * (1 - ahead.y) } : { x: 0, y: 0 };
    this.put(edge.x - start.x, edge.y - start.y);
  }

  /** The way leads to its last point. */
  get isLastLeg(): boolean {
    return this.way.length === 1;
  }
  get isOver(): boolean {
    return this.way.length === 0;
  }

  private beginLeg(): void {
    const next = this.way[0];
    if (!next) {
      this.heading = { x: 0, y: 0 };
      return;
    }
    const goal = scaled(next);
    const way = { x: goal.x - this.goal.x, y: goal.y - this.goal.y };
    const length = Math.hypot(way.x, way.y);
    this.goal = goal;
    this.heading = { x: way.x / length, y: way.y / length };
    this.direction = directionOf(way);
  }

  setSpeed(): void {
    const level = this.direction === Direction.Left || this.direction === Direction.Right;
    this.legSpeed = level ? this.speeds.level : this.speeds.upright;
    if (this.direction > Direction.Right) KVTools.error('地图方向错误', this.heading);
  }

  /** One tick of `dt` battle seconds; true when a new leg began. The speed changes by the tick, whatever `dt` is. */
  update(dt: number, stop: boolean): boolean {
    if (this.isOver) return false;
    this.speed = stop ? Math.max(0, this.speed - ACCELERATION) : Math.min(this.legSpeed, this.speed + ACCELERATION);
    if (this.speed === 0) return false;
    const over = this.overshoot();
    if (!over) {
      this.move(-this.heading.x * this.speed * dt, -this.heading.y * this.speed * dt);
      return false;
    }
    // the layers carry on by as much as they went too far, in view units
    this.move(over.x, over.y);
    this.way.shift();
    this.leg++;
    this.beginLeg();
    this.setSpeed();
    return true;
  }

  private move(x: number, y: number): void {
    const { x: fromX, y: fromY } = this.layers[0]!;
    this.put(fromX + x, fromY + y);
    this.distance += Math.hypot(x, y);
  }
  private put(x: number, y: number): void {
    for (const layer of this.layers) Object.assign(layer, { x, y });
  }

  /** From the view's centre to the way point ahead once the view has reached it, else null. */
  private overshoot(): Vec2 | null {
    const origin = this.layers[0]!.toWorld();
    const { ViewCenter: centre } = GValue;
    const o = { x: origin.x + this.goal.x - centre.x, y: origin.y + this.goal.y - centre.y };
    const ahead = headings[this.direction]!;
    return o.x * ahead.x <= 0 && o.y * ahead.y <= 0 ? o : null;
  }
}

const scaled = ({ x, y }: Vec2): Vec2 => ({ x: x * GValue.MapScale, y: y * GValue.MapScale });

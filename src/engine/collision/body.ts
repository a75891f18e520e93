import type { Collider } from './Collider';

/** Turned shapes meet at edges that miss each other by a rounding error; touching edges count. */
const SLACK = 1 + 1e-9;

/** One stretch of a collider's life in the contact pass, with its shape in world space. */
export class Body {
  live = true;
  /** Contacts in which this body comes first. */
  readonly contacts: Contact[] = [];
  x = 0;
  y = 0;
  /** Half the extent of the bounding box. */
  extentX = 0;
  extentY = 0;
  /** 0 for a box. */
  radius = 0;
  /** Half edges of a box, a parallelogram once its node is skewed or unevenly scaled. */
  ux = 0;
  uy = 0;
  vx = 0;
  vy = 0;

  constructor(readonly collider: Collider) {}

  /** Reads the collider's shape through its node's full transform; false when it has no area. */
  place(): boolean {
    const { shape, node } = this.collider;
    const { x, y } = shape.offset;
    const m = node.matrix();
    const [a, b, c, d] = [m[0]!, m[1]!, m[2]!, m[3]!];
    this.x = a * x + c * y + m[4]!;
    this.y = b * x + d * y + m[5]!;
    if (shape.kind === 'circle') {
      this.radius = shape.radius * Math.sqrt(a * a + b * b);
      this.extentX = this.extentY = this.radius * SLACK;
      return this.radius > 0;
    }
    this.radius = 0;
    const w = shape.width / 2;
    const h = shape.height / 2;
    this.ux = a * w;
    this.uy = b * w;
    this.vx = c * h;
    this.vy = d * h;
    this.extentX = (Math.abs(this.ux) + Math.abs(this.vx)) * SLACK;
    this.extentY = (Math.abs(this.uy) + Math.abs(this.vy)) * SLACK;
    return this.ux * this.vy !== this.uy * this.vx;
  }
}

export interface Contact {
  a: Body;
  b: Body;
  /** The last pass that found them touching. */
  seen: number;
  /** Whether both sides have heard of its start. */
  entered: boolean;
}

export function touch(a: Body, b: Body): boolean {
  if (a.radius === 0) return b.radius === 0 ? !apart(a, b) && !apart(b, a) : circleOnBox(b, a);
  if (b.radius === 0) return circleOnBox(a, b);
  const x = a.x - b.x;
  const y = a.y - b.y;
  const reach = a.radius + b.radius;
  return x * x + y * y <= reach * reach * SLACK;
}

/** Whether a line along one of p's edges separates the two boxes. */
function apart(p: Body, q: Body): boolean {
  const x = q.x - p.x;
  const y = q.y - p.y;
  const area = Math.abs(p.ux * p.vy - p.uy * p.vx);
  const { ux, uy, vx, vy } = p;
  return (
    Math.abs(ux * y - uy * x) > (area + Math.abs(ux * q.uy - uy * q.ux) + Math.abs(ux * q.vy - uy * q.vx)) * SLACK ||
    Math.abs(vx * y - vy * x) > (area + Math.abs(vx * q.uy - vy * q.ux) + Math.abs(vx * q.vy - vy * q.vx)) * SLACK
  );
}

function circleOnBox(circle: Body, box: Body): boolean {
  const { ux, uy, vx, vy } = box;
  const x = circle.x - box.x;
  const y = circle.y - box.y;
  const area = ux * vy - uy * vx;
  // The centre in units of the half edges: beyond ±1 it looks at that side from outside.
  const s = (x * vy - y * vx) / area;
  const t = (ux * y - uy * x) / area;
  if (Math.abs(s) <= 1 && Math.abs(t) <= 1) return true;
  const reach = circle.radius * circle.radius * SLACK;
  return (
    (Math.abs(s) > 1 && toSide(x - Math.sign(s) * ux, y - Math.sign(s) * uy, vx, vy) <= reach) ||
    (Math.abs(t) > 1 && toSide(x - Math.sign(t) * vx, y - Math.sign(t) * vy, ux, uy) <= reach)
  );
}

/** Squared distance of a point from the side that runs from -e to +e. */
function toSide(x: number, y: number, ex: number, ey: number): number {
  const t = Math.max(-1, Math.min(1, (x * ex + y * ey) / (ex * ex + ey * ey)));
  return (x - ex * t) ** 2 + (y - ey * t) ** 2;
}

import type { Collider } from './Collider';

/** Shapes whose edges just touch count as touching. This factor makes up for rounding errors. */
const TOLERANCE = 1 + 1e-9;

/** A collider's shape in the world. A collider gets a new body each time it becomes active. */
export class Body {
  isActive = true;
  /** Contacts in which this body is the first of the two, `a`. */
  readonly contacts: Contact[] = [];
  x = 0;
  y = 0;
  boundsHalfWidth = 0;
  boundsHalfHeight = 0;
  /** Radius of a circle; 0 for a box. */
  radius = 0;
  /** Vectors from a box's centre to the middles of two neighbouring edges. In a skewed node they are not at 90°. */
  ux = 0;
  uy = 0;
  vx = 0;
  vy = 0;

  constructor(readonly collider: Collider) {}

  /** Computes the shape in the world. Returns false if the shape has no area. */
  updateShape(): boolean {
    const { shape, node } = this.collider;
    const { x, y } = shape.offset;
    const m = node.worldMatrix();
    // in the world, the node's x axis is (a, b), and its y axis is (c, d)
    const [a, b, c, d] = [m[0]!, m[1]!, m[2]!, m[3]!];
    this.x = a * x + c * y + m[4]!;
    this.y = b * x + d * y + m[5]!;

    if (shape.kind === 'circle') {
      const scale = Math.sqrt(a * a + b * b); // that of the node's x axis: a circle always stays a circle
      this.radius = shape.radius * scale;
      this.boundsHalfWidth = this.radius * TOLERANCE;
      this.boundsHalfHeight = this.radius * TOLERANCE;
      return this.radius > 0;
    }

    this.radius = 0;
    const halfWidth = shape.width / 2;
    const halfHeight = shape.height / 2;
    this.ux = a * halfWidth;
    this.uy = b * halfWidth;
    this.vx = c * halfHeight;
    this.vy = d * halfHeight;
    this.boundsHalfWidth = (Math.abs(this.ux) + Math.abs(this.vx)) * TOLERANCE;
    this.boundsHalfHeight = (Math.abs(this.uy) + Math.abs(this.vy)) * TOLERANCE;
    const hasArea = this.ux * this.vy !== this.uy * this.vx;
    return hasArea;
  }
}

export interface Contact {
  a: Body;
  b: Body;
  /** Number of the last `Contacts.update` in which the two bodies touched. */
  lastTouchPass: number;
  isStartReported: boolean;
}

export function areTouching(a: Body, b: Body): boolean {
  const isBoxA = a.radius === 0;
  const isBoxB = b.radius === 0;
  if (isBoxA && isBoxB) return !hasSeparatingEdge(a, b) && !hasSeparatingEdge(b, a);
  if (isBoxA) return circleTouchesBox(b, a);
  if (isBoxB) return circleTouchesBox(a, b);

  const x = a.x - b.x;
  const y = a.y - b.y;
  const reach = a.radius + b.radius;
  return x * x + y * y <= reach * reach * TOLERANCE;
}

/** Whether a line parallel to one of p's edges separates the two boxes. For q's edges, call it with (q, p). */
function hasSeparatingEdge(p: Body, q: Body): boolean {
  const { ux, uy, vx, vy } = p; // half edges: they lead from the centre to the middles of two edges
  const x = q.x - p.x;
  const y = q.y - p.y;

  // The boxes are apart if their centres, measured at right angles to u, are farther apart than both boxes reach
  // together; the same for v. All lengths are multiplied by that of u (or v), which saves a division.
  const reachP = Math.abs(ux * vy - uy * vx); // p's own reach, the same for u and v
  const distanceU = Math.abs(ux * y - uy * x);
  const reachU = reachP + Math.abs(ux * q.uy - uy * q.ux) + Math.abs(ux * q.vy - uy * q.vx);
  if (distanceU > reachU * TOLERANCE) return true;

  const distanceV = Math.abs(vx * y - vy * x);
  const reachV = reachP + Math.abs(vx * q.uy - vy * q.ux) + Math.abs(vx * q.vy - vy * q.vx);
  return distanceV > reachV * TOLERANCE;
}

function circleTouchesBox(circle: Body, box: Body): boolean {
  const { ux, uy, vx, vy } = box; // half edges: they lead from the centre to the middles of two edges
  const x = circle.x - box.x;
  const y = circle.y - box.y;
  const area = ux * vy - uy * vx;

  // Position of the circle's centre along the box's two directions: 0 is the box's centre, -1 and 1 are its edges.
  const s = (x * vy - y * vx) / area;
  const t = (ux * y - uy * x) / area;
  const isInside = Math.abs(s) <= 1 && Math.abs(t) <= 1;
  if (isInside) return true;

  // The box's nearest point is on an edge that faces the circle. The centre is passed relative to the edge's middle.
  const squaredReach = circle.radius * circle.radius * TOLERANCE;
  const [sideS, sideT] = [Math.sign(s), Math.sign(t)];
  return (
    (Math.abs(s) > 1 && squaredDistanceToEdge(x - sideS * ux, y - sideS * uy, vx, vy) <= squaredReach) ||
    (Math.abs(t) > 1 && squaredDistanceToEdge(x - sideT * vx, y - sideT * vy, ux, uy) <= squaredReach)
  );
}

/** Squared distance from the point (x, y) to the line segment from (-ex, -ey) to (ex, ey). */
function squaredDistanceToEdge(x: number, y: number, ex: number, ey: number): number {
  const t = Math.max(-1, Math.min(1, (x * ex + y * ey) / (ex * ex + ey * ey)));
  return (x - ex * t) ** 2 + (y - ey * t) ** 2;
}

/** A shot of the fourth ally. It flies out for some seconds, returns through all obstacles, and is then used again. */
import { GValue } from '../../../common/GValue';
import { addImage, setLook } from '../../../common/widgets/parts';
import { Node, type Vec2 } from '../../../engine';
import { pointAlong, pointAtRotation, rotationFromUp, subtract, unitVector } from '../../motion/headings';
import type { CEntityAlly } from '../CEntityAlly';
import { addCut, type Cutter } from '../Cut';
import { FriendBulletMoveFix } from './FriendBulletMoveFix';

const SIZE = 0.8;
const RADIUS = 40;
/** Distance from the ally at which a petal starts, and at which it counts as returned. */
const REACH = 100;

/** Seconds that a petal flies out, and its speeds out and back, in units per second. */
interface PetalRow {
  readonly lastTime: number;
  readonly speedBullet: number;
  readonly speedBulletBack: number;
}

export class Petal {
  private readonly node = setLook(new Node('petal'), { scale: SIZE });
  private readonly flight: FriendBulletMoveFix;
  private out = false;
  private time = 0;

  constructor(
    private readonly ally: CEntityAlly & Cutter,
    private readonly air: Node,
    private readonly row: PetalRow,
  ) {
    const { node } = this;
    addImage(node, 'friend4_bullet', { name: 'petal' }, GValue.Atlas_Enemy);
    addCut(node, 'iceGland', RADIUS, ally);
    this.flight = node.getOrAdd(FriendBulletMoveFix);
    this.flight.init(row.speedBullet);
    air.add(node);
  }

  get free(): boolean {
    return !this.node.active;
  }

  /** Throws the petal from near a point of the view. `angle`: direction in degrees, 0 is up, 90 is to the right. */
  launch({ x, y }: Vec2, angle: number): void {
    const way = pointAtRotation(angle, REACH);
    Object.assign(this.node, this.air.toLocal({ x: x + way.x, y: y + way.y }), { active: true });
    this.flight.setDir(unitVector(way));
    this.out = true;
    this.time = 0;
  }

  fly(dt: number): void {
    if (this.free) return;
    const { node, air, ally, row } = this;
    if (this.out) {
      this.time += dt;
      this.flight.updateGameLogic(dt);
      this.out = this.time < row.lastTime && ally.fighting;
      return;
    }
    const way = subtract(air.toLocal(ally.node.toWorld()), node);
    node.rotation = rotationFromUp(way);
    Object.assign(node, pointAlong(node, unitVector(way), row.speedBulletBack * dt));
    if (Math.hypot(way.x, way.y) < REACH || !ally.fighting) node.active = false;
  }
}

/** A shot of the fourth ally. It flies out for some seconds, returns through all obstacles, and can be thrown again. */
import { GValue } from '../../../common/GValue';
import { addImage, setLook } from '../../../common/widgets/parts';
import { Node, type Vec2 } from '../../../engine';
import { pointAlong, pointAtRotation, rotationFromUp, subtract, unitVector } from '../../motion/headings';
import type { CEntityAlly } from '../CEntityAlly';
import { addCuttingCollider, type ShotOwner } from '../Cut';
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
  private isFlyingOut = false;
  private secondsOut = 0;

  constructor(
    private readonly ally: CEntityAlly & ShotOwner,
    private readonly layer: Node,
    private readonly row: PetalRow,
  ) {
    const { node } = this;
    addImage(node, 'friend4_bullet', { name: 'petal' }, GValue.Atlas_Enemy);
    addCuttingCollider(node, 'iceGland', RADIUS, ally);
    this.flight = node.getOrAdd(FriendBulletMoveFix);
    this.flight.init(row.speedBullet);
    layer.add(node);
  }

  get isUnused(): boolean {
    return !this.node.active;
  }

  /** Throws the petal from near a point of the view. `angle`: direction in degrees, 0 is up, 90 is to the right. */
  launch({ x, y }: Vec2, angle: number): void {
    const offset = pointAtRotation(angle, REACH);
    Object.assign(this.node, this.layer.toLocal({ x: x + offset.x, y: y + offset.y }), { active: true });
    this.flight.setDir(unitVector(offset));
    this.isFlyingOut = true;
    this.secondsOut = 0;
  }

  flyOutThenBack(dt: number): void {
    if (this.isUnused) return;
    const { node, layer, ally, row } = this;
    if (this.isFlyingOut) {
      this.secondsOut += dt;
      this.flight.updateGameLogic(dt);
      const mayFlyOn = this.secondsOut < row.lastTime && ally.mayFight;
      this.isFlyingOut = mayFlyOn;
      return;
    }

    const toAlly = subtract(layer.toLocal(ally.node.toWorld()), node);
    node.rotation = rotationFromUp(toAlly);
    Object.assign(node, pointAlong(node, unitVector(toAlly), row.speedBulletBack * dt));
    const hasReturned = Math.hypot(toAlly.x, toAlly.y) < REACH;
    if (hasReturned || !ally.mayFight) node.active = false;
  }
}

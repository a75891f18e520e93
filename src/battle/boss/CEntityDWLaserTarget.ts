/** A part of a boss that weapons and allies can aim at. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EnemyType } from '../../common/Types';
import type { Vec2 } from '../../engine';
import { EnemyBase } from '../enemy/EnemyBase';
import type { Hit } from '../enemy/events';
import type { Target } from './kinds';

/** `angle`: direction of the beam in degrees, 0 up, 90 right. */
type HitListener = (damage: number, angle: number, part: number) => void;

/** Angle used for hits that have no direction. */
const FROM_ABOVE = 180;

export class CEntityDWLaserTarget extends EnemyBase {
  index = 0;
  radius = 0;
  /** A laser beam ends this far from the node. */
  reach = 0;
  /** True if the node is gone, or if nobody may aim at it for now. The part's death alone does not set this. */
  isDead = false;
  /** Only parts of type `Electr` have this method. Others get the event "hurt" from the laser weapon instead. */
  laserAttack?: (damage: number, angle: number) => void;
  private onHit: HitListener | null = null;

  init(index: number, type: EnemyType, radius: number, onHit: HitListener): void {
    this.index = index;
    this.type = type;
    this.radius = radius;
    this.reach = radius;
    this.onHit = onHit;
    if (type === EnemyType.Electr) this.laserAttack = (damage, angle) => onHit(damage, angle, index);
  }

  hurt(_kind: number, [damage]: Hit): void {
    if (!GValue.EntityWorld.player.isDead && !this.isDead) this.onHit?.(damage, FROM_ABOVE, this.index);
  }

  override onDestroy(): void {
    this.isDead = true;
  }
}

/** Returns the targets that are at most `range` plus their own radius away from a point of the view, on each axis. */
export const targetsNear = <T extends Target>(targets: readonly T[], world: Vec2, range: number): T[] =>
  targets.filter(({ node, radius }) => KVTools.isVec2DiffRange(node.toWorld(), world, range + radius));

/** A part of a boss that weapons and allies can aim at. What hits it goes on to the boss. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EnemyType } from '../../common/Types';
import type { Vec2 } from '../../engine';
import { EnemyBase } from '../enemy/EnemyBase';
import type { Hit } from '../enemy/events';
import type { Target } from './kinds';

/** `angle`: from where a beam comes, in degrees. */
type Struck = (damage: number, angle: number, part: number) => void;

/** Where a hit without a direction shows. */
const FROM_ABOVE = 180;

export class CEntityDWLaserTarget extends EnemyBase {
  /** Of the part in its boss. */
  index = 0;
  radius = 0;
  /** How far from its middle a beam ends. */
  reach = 0;
  /** Bosses take dead parts off their list instead; only one whose node is gone is dead. */
  isDead = false;
  /** Only parts of type `Electr` have it: the laser weapon strikes all others by the event "hurt" on their node. */
  laserAttack?: (damage: number, angle: number) => void;
  private struck: Struck | null = null;

  init(index: number, type: EnemyType, radius: number, struck: Struck): void {
    this.index = index;
    this.type = type;
    this.radius = radius;
    this.reach = radius;
    this.struck = struck;
    if (type === EnemyType.Electr) this.laserAttack = (damage, angle) => struck(damage, angle, index);
  }

  hurt(_kind: number, [damage]: Hit): void {
    if (!GValue.EntityWorld.player.isDead && !this.isDead) this.struck?.(damage, FROM_ABOVE, this.index);
  }

  override onDestroy(): void {
    this.isDead = true;
  }
}

/** Those within `range` plus their own radius of a point of the view, on both axes. */
export const near = <T extends Target>(targets: readonly T[], world: Vec2, range: number): T[] =>
  targets.filter(({ node, radius }) => KVTools.isVec2DiffRange(node.toWorld(), world, range + radius));

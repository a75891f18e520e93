/** The ring of knives around the knife boss. It turns. Each knife above six makes it wider. */
import type { ConfigKnifeBossData } from '../../../config/records/bosses';
import type { CarriedRing, EntityEnemy } from '../../enemy/EntityEnemy';
import { CEntityKnife } from '../../knife/CEntityKnife';
import { CMoveWithOwnerNode } from '../../knife/CMoveWithOwnerNode';
import { KnifeList } from '../../knife/KnifeList';
import { CEntityBase } from '../../world/CEntityBase';
import { CHRotate } from '../../world/CHRotate';
import { BossKnivesDropCtrl } from './BossKnivesDropCtrl';

/** Degrees per second; negative is counter-clockwise. */
const SPIN_SPEED = -300;
const OFFSET = { x: 0, y: -6 };

class BossKnivesComponent extends KnifeList {
  override onLoad(): void {
    this.listenToRingEvents();
  }
}

export class EntityFollowEnemy extends CEntityBase implements CarriedRing {
  knivesCmp!: BossKnivesComponent;
  private heroRotate!: CHRotate;
  private drops!: BossKnivesDropCtrl;

  init(bearer: EntityEnemy, row: ConfigKnifeBossData): void {
    const { node } = this;
    node.getOrAdd(CMoveWithOwnerNode).init(bearer.node, this, null, OFFSET);
    this.knivesCmp = node.getOrAdd(BossKnivesComponent);
    this.heroRotate = node.getOrAdd(CHRotate);
    this.heroRotate.setRotateSpeed(SPIN_SPEED);
    this.drops = new BossKnivesDropCtrl(this.knivesCmp.knives, bearer.data.blood, row);
  }

  override updateGameLogic(dt: number): void {
    if (this.knivesCmp.isDirty) {
      this.knivesCmp.emitAllKnivesCountChange();
      this.knivesCmp.resetDirty();
    }
    this.heroRotate.updateGameLogic(dt);
  }

  bloodChange(blood: number): void {
    this.drops.bloodChange(blood);
  }

  removeSelf(): void {
    for (const knife of [...this.knivesCmp.knives]) knife.get(CEntityKnife)!.removeSelf();
    this.node.destroy();
  }
}

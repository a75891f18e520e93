/** The ring of knives around the knife bearer: it turns, draws together as it grows smaller, and sheds its knives. */
import { KVTools } from '../../../common/KVTools';
import { EntityTag } from '../../../common/Types';
import type { ConfigKnifeBossData } from '../../../config/records/bosses';
import type { EntityEnemy, KnifeRing } from '../../enemy/EntityEnemy';
import { CEntityKnife } from '../../knife/CEntityKnife';
import { CMoveWithOwnerNode } from '../../knife/CMoveWithOwnerNode';
import type { KnifeEvents } from '../../knife/events';
import { KnifeList } from '../../knife/KnifeList';
import { CEntityBase } from '../../world/CEntityBase';
import { CHRotate } from '../../world/CHRotate';
import { drawLosses, type Loss, readLosses } from './losses';

/** Degrees a second, clockwise. */
const SPIN = -300;
const OFFSET = { x: 0, y: -6 };

class BossKnives extends KnifeList {
  override onLoad(): void {
    this.listen();
  }
}

export class EntityFollowEnemy extends CEntityBase implements KnifeRing {
  knivesCmp!: KnifeList;
  private spin!: CHRotate;
  /** Blood with which the bearer came. */
  private blood = 1;
  private steady: Loss[] = [];
  private drawn: Loss[] = [];

  /** Called once the ring stands on its layer. */
  init(bearer: EntityEnemy, row: ConfigKnifeBossData): void {
    const { node } = this;
    node.getOrAdd(CMoveWithOwnerNode).init(bearer.node, this, null, OFFSET);
    this.knivesCmp = node.getOrAdd(BossKnives);
    this.spin = node.getOrAdd(CHRotate);
    this.spin.setRotateSpeed(SPIN);
    this.blood = bearer.data.blood;
    this.steady = readLosses(row.dropParam1);
    this.drawn = drawLosses(row.dropParam2);
  }

  override updateGameLogic(dt: number): void {
    if (this.knivesCmp.isDirty) {
      this.knivesCmp.emitAllKnivesCountChange();
      this.knivesCmp.resetDirty();
    }
    this.spin.updateGameLogic(dt);
  }

  /** However hard the hit, at most the next loss of each kind follows. */
  bloodChange(blood: number): void {
    const share = blood / this.blood;
    if (this.steady[0] && share <= this.steady[0].share) this.lose(this.steady.shift()!);
    if (this.drawn[0] && share < this.drawn[0].share) this.lose(this.drawn.shift()!);
  }

  private lose({ thrown, discarded }: Loss): void {
    this.shed(thrown, false);
    this.shed(discarded, true);
  }

  /** Knives drawn by chance, as many as there are. */
  private shed(count: number, discarded: boolean): void {
    const { knives } = this.knivesCmp;
    for (let i = 0; i < count && knives.length > 0; i++) {
      const node = knives[KVTools.random_int(0, knives.length - 1)]!;
      const tail = node.child('tail');
      if (tail) tail.opacity = 0;
      if (discarded) node.get(CEntityKnife)!.bossDiscarded = true;
      // it leaves the list at once
      node.events<KnifeEvents>().emit('throwKnife', -EntityTag.Enemy);
    }
  }

  /** With all knives that are still on it. */
  removeSelf(): void {
    for (const knife of [...this.knivesCmp.knives]) knife.get(CEntityKnife)!.removeSelf();
    this.node.destroy();
  }
}

/** The knife ring of an ally. Its knives are of the same class as the hero's, but are fixed to the ring. */
import { actionFrameTime as frameTime } from '../../common/clock';
import { EntityTag } from '../../common/Types';
import { addImage } from '../../common/widgets/parts';
import { act, Node } from '../../engine';
import { GFunc } from '../../services/GFunc';
import type { KnifeEvents } from '../knife/events';
import { pointAtRotation } from '../motion/headings';

export interface KnifeRingRow {
  readonly id: number;
  readonly knifeCount: number;
  readonly knifeRadius: number;
  readonly speedRotate: number; // degrees per second, but more in the strong state
}

export class KnifeRing {
  readonly node: Node;
  readonly shadow = new Node('knivesShadow');

  constructor(
    private readonly row: KnifeRingRow,
    skin: string,
  ) {
    const { id, knifeCount, knifeRadius } = row;
    const { node, knives } = GFunc.createKnifeCircle(knifeCount, knifeRadius, skin);
    this.node = node;

    for (const [i, knife] of knives.entries()) {
      // the name is the id of the ally's row: `hitOfKnife` needs it to find out the knife's damage
      knife.changeColliderName(String(id));
      const events = knife.node.events<KnifeEvents>();
      events.emit('changeKnifeAttackGroup', 'knife');
      events.emit('changeTag', EntityTag.Friend);

      const rotation = (360 / knifeCount) * i;
      addImage(this.shadow, 'fks1', { ...pointAtRotation(rotation, knifeRadius), rotation });
    }
  }

  spin(dt: number): void {
    this.node.rotation += this.row.speedRotate * dt;
    this.shadow.rotation = this.node.rotation;
  }

  shrink(): void {
    this.node.scaleX = this.node.scaleY = 0.1;
    this.shadow.scaleX = this.shadow.scaleY = 0;
  }
  open(): void {
    this.node.run(act.scaleTo(5 * frameTime, 1));
    this.shadow.scaleX = this.shadow.scaleY = 1;
  }
  close(): void {
    for (const node of [this.node, this.shadow]) {
      node.stop();
      node.run(act.scaleTo(4 * frameTime, 0));
    }
  }
}

import { Component, type Node } from '../../engine';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import type { KnifeEvents, KnifeHolder, RingEvents } from './events';

export class CKnifeOwnerComponent extends Component {
  /** The turning node of the knife's ring; null while the knife is not on a ring of the hero or the knife boss. */
  owner: Node | null = null;
  player: CEntityPlayer | null = null;

  override onLoad(): void {
    const events = this.node.events<KnifeEvents>();
    events.on('updateOwner', this.updateOwner, this);
    events.on('noticeOwnerLeave', this.noticeOwnerLeave, this);
    events.on('addKnife', this.addKnife, this);
  }

  updateOwner(ring: KnifeHolder): void {
    this.owner = ring.node;
    this.player = ring.player ?? null;
  }

  noticeOwnerLeave(): void {
    this.owner?.events<RingEvents>().emit('reduceKnife', this.node);
    this.owner = null;
  }

  addKnife(knife: Node): void {
    this.owner?.events<RingEvents>().emit('addKnife', knife);
  }
}

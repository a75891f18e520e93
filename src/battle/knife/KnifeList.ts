/** The knives of a ring of the hero or of the knife boss. */
import { Component, type Node } from '../../engine';
import type { KnifeEvents, RingEvents } from './events';

export class KnifeList extends Component {
  /** In the order of their slots on the ring. */
  readonly knives: Node[] = [];
  /** Whether the knives must get new slots, because the list has changed. */
  isDirty = false;

  protected listenToRingEvents(): void {
    const events = this.node.events<RingEvents>();
    events.on('reduceKnife', this.reduceKnife, this);
    events.on('resetDirty', this.resetDirty, this);
  }

  override update(): void {
    for (const knife of this.knives) knife.events<KnifeEvents>().emit('startChangeToAttack');
  }

  addKnife(knife: Node): void {
    if (this.knives.includes(knife)) return;
    this.knives.push(knife);
    knife.events<KnifeEvents>().emit('updateOwner', this);
    this.isDirty = true;
  }

  reduceKnife(knife: Node): void {
    const index = this.knives.indexOf(knife);
    if (index >= 0) this.knives.splice(index, 1);
    this.isDirty = true;
  }

  /** Tells each knife its slot; returns the number of knives. */
  emitAllKnivesCountChange(): number {
    const { knives } = this;
    knives.forEach((knife, index) => {
      knife.events<KnifeEvents>().emit('updateCount', [index, knives.length]);
    });
    return knives.length;
  }

  resetDirty(): void {
    this.isDirty = false;
  }
}

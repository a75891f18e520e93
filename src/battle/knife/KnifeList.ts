/** The knives of a ring, in the order of their slots: the hero's rings and that of the knife bearer have one. */
import { Component, type Node } from '../../engine';
import type { KnifeEvents, RingEvents } from './events';

export class KnifeList extends Component {
  /** The knife at place i of n holds slot i. */
  readonly knives: Node[] = [];
  /** The list has changed since the ring was last laid out. */
  isDirty = false;

  /** Knives that leave tell the ring's node. */
  protected listen(): void {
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

  /** Tells each knife its slot; gives the number of knives. */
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

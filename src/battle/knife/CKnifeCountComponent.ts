/** The slot of a knife on its ring. */
import { Component } from '../../engine';
import type { KnifeEvents } from './events';

export class CKnifeCountComponent extends Component {
  index = 0;
  /** Knives of the ring; 0 until a ring has given the knife a slot. */
  maxCount = 0;
  isDirty = false;
  /** The ring grew when it was last laid out. */
  isMore = false;

  override onLoad(): void {
    const events = this.node.events<KnifeEvents>();
    events.on('updateCount', this.updateCount, this);
    events.on('resetDirty', this.resetDirty, this);
  }

  updateCount([index, count]: KnifeEvents['updateCount'][0]): void {
    this.index = index;
    this.isMore = this.maxCount < count;
    this.maxCount = count;
    this.isDirty = true;
  }

  resetDirty(): void {
    this.isDirty = false;
  }
}

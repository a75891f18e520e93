/** The slot of a knife on its ring, and the number of slots. */
import { Component } from '../../engine';
import type { KnifeEvents } from './events';

export class CKnifeCountComponent extends Component {
  index = 0;
  /** Number of slots on the ring; 0 until the knife has got one. */
  maxCount = 0;
  isDirty = false;
  /** Whether the last `updateCount` has raised `maxCount`. */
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

/** When knives have joined or left a ring, tells all its knives their slots, and sets the ring's new radius. */
import { Component } from '../../engine';
import type { RingEvents } from '../knife/events';
import type { CEntityPlayer } from './CEntityPlayer';
import type { HeroEvents } from './events';

export class CLogicPlayer extends Component {
  private entityPlayer!: CEntityPlayer;

  init(player: CEntityPlayer): void {
    this.entityPlayer = player;
  }

  updateLogic(): void {
    for (const { kind, holder } of this.entityPlayer.rings) {
      if (!holder?.knivesCmp.isDirty) continue;
      const knifeCount = holder.knivesCmp.emitAllKnivesCountChange();
      const radius = kind.radius(knifeCount);
      holder.node.events<RingEvents>().emit('radiusChange', radius);
      this.node.events<HeroEvents>().emit(kind.radiusEvent, radius);
      holder.knivesCmp.resetDirty();
    }
  }
}

/** Lays out every ring whose knives have changed, and lets it grow with their number. */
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
      const radius = kind.radius(holder.knivesCmp.emitAllKnivesCountChange());
      holder.node.events<RingEvents>().emit('radiusChange', radius);
      this.node.events<HeroEvents>().emit(kind.radiusChange, radius);
      holder.knivesCmp.resetDirty();
    }
  }
}

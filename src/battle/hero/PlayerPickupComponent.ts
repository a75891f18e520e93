/** Picks up knives on the ground when the hero comes near them. */
import { GValue } from '../../common/GValue';
import { KnifeState } from '../../common/Types';
import { Component } from '../../engine';
import { type CEntityKnife, fallingKnivesForHero } from '../knife/CEntityKnife';
import type { KnifeEvents } from '../knife/events';
import { type RingKind, ringKinds } from '../knife/rings';
import { distance } from '../motion/headings';
import type { CEntityPlayer } from './CEntityPlayer';
import type { HeroEvents } from './events';

/** The hero picks up knives that lie up to this far outside a knife ring; `updateGameLoginc` chooses the ring. */
const REACH = 40;

export class PlayerPickupComponent extends Component {
  private entity!: CEntityPlayer;

  init(player: CEntityPlayer): void {
    this.entity = player;
  }

  updateGameLoginc(): void {
    const { landKnifes, mapMgr } = GValue.EntityWorld;
    const { mapTop: mapPosition } = mapMgr;
    // the reach depends on the last ring in `ringKinds` that the hero owns, even if that is the small side ring
    const lastRing = ringKinds.findLast((kind) => kind.isOwned()) ?? ringKinds[0]!;
    const reach = REACH + this.entity.ring(lastRing.type).radius;

    for (const knife of [...landKnifes]) {
      const position = { x: knife.node.x + mapPosition.x, y: knife.node.y + mapPosition.y };
      if (distance(position, this.node) < reach) this.takeKnifeWithTwins(knife);
    }
  }

  /** Called when the hero leaves a won stage: picks up knives that lie in or near the view, or are still falling. */
  pickupAllKnives(): void {
    for (const knife of fallingKnivesForHero()) knife.dropOver();
    for (const knife of [...GValue.EntityWorld.landKnifes].reverse()) this.takeKnifeWithTwins(knife);
  }

  /** Picks up a knife, and its hidden copies for the other rings, which have the same index in those rings' lists. */
  private takeKnifeWithTwins(knife: CEntityKnife): void {
    const index = GValue.EntityWorld.landKnifes.indexOf(knife);
    for (const ring of ringKinds) {
      const [knifeForRing] = GValue.EntityWorld[ring.groundList].splice(index, 1);
      if (knifeForRing && ring.isOwned()) this.putOnRing(knifeForRing, ring);
    }
  }

  private putOnRing(knife: CEntityKnife, ring: RingKind): void {
    knife.node.opacity = 255;
    knife.removeDropUI();

    const events = knife.node.events<KnifeEvents>();
    events.emit('changeTag', ring.team);
    events.emit('updateState', KnifeState.Capture);
    events.emit('stopResetPos'); // nobody listens to this event
    events.emit('changeKnifeAttackGroup', 'knife');

    this.node.events<HeroEvents>().emit(ring.addEvent, knife.node);
    GValue.EntityWorld.addKnife(knife);
  }
}

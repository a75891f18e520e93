/** The second weapon Knife: a ring of blades. It can get more blades from the knife boss. */
import { GValue } from '../../../common/GValue';
import type { Node } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import { subtract } from '../../motion/headings';
import type { EntityDWKnife } from '../EntityDWKnife';
import { PlayerDWNormalBase } from '../PlayerDWNormalBase';

/** Speed at which a blade begins to fly to its slot, in units per second. */
const FLIGHT_SPEED = 500;
/** A flying blade gets faster: `extraUnitsPerTick`, which is added to each step, grows by this number per second. */
const EXTRA_UNITS_GROWTH = 30;

interface FlyingBlade {
  node: Node;
  extraUnitsPerTick: number;
}

export class PlayerDWKnifeComponent extends PlayerDWNormalBase {
  private flying: FlyingBlade[] = [];

  /** Adds a blade that the knife boss has lost. The blade flies towards its slot in the ring. */
  override addKnife({ node: newBlade }: EntityDWKnife): void {
    const { ring } = this;
    GFunc.changeParent(newBlade, this.followEntity.node);
    ring.knives.push(newBlade);
    this.flying.push({ node: newBlade, extraUnitsPerTick: 0 });

    // with one more blade, the slots of other blades change, too
    for (const { node } of this.flying) node.rotation = this.slotOf(node).rotation;

    // Blades that have arrived jump to their new slots; usually they are the first ones in `ring.knives`. A flaw: if a
    // newer blade has arrived before an older one, the older one jumps, although it is still flying.
    const arrivedCount = ring.knives.length - this.flying.length;
    ring.putInSlots(ring.knives.slice(0, arrivedCount));
  }

  private slotOf(blade: Node) {
    return this.ring.slotTransform(this.ring.knives.indexOf(blade));
  }

  override updateGameLogic(dt: number): void {
    super.updateGameLogic(dt);
    // `dt` is slowed already, so in slow motion flying blades are slowed twice
    if (this.flying.length > 0) this.moveFlyingBlades(dt * GValue.PauseSlowRatio);
  }

  private moveFlyingBlades(dt: number): void {
    this.flying = this.flying.filter((flight) => {
      const { node } = flight;
      const slot = this.slotOf(node);
      const toSlot = subtract(slot, node);
      const distance = Math.hypot(toSlot.x, toSlot.y);
      if (distance === 0) return false;

      flight.extraUnitsPerTick += EXTRA_UNITS_GROWTH * dt;
      const unitsInThisTick = FLIGHT_SPEED * dt + flight.extraUnitsPerTick;
      if (unitsInThisTick >= distance) {
        Object.assign(node, slot);
        return false;
      }

      node.x += (toSlot.x / distance) * unitsInThisTick;
      node.y += (toSlot.y / distance) * unitsInThisTick;
      return true;
    });
  }

  override enterDWStrong(on: boolean): void {
    super.enterDWStrong(on);
    this.applyBooster(on);
    this.showBoostImage(on, 'dws1_1', 'above');
  }
}

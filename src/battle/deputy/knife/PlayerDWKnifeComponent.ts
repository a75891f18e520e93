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

    // one more blade changes all slots: flying blades turn, and those that have arrived jump to their new slots
    for (const { node } of this.flying) node.rotation = this.slotOf(node).rotation;
    const arrivedCount = ring.knives.length - this.flying.length;
    const arrived = ring.knives.slice(0, arrivedCount); // a flaw: wrong if a newer blade arrived before an older one
    ring.putInSlots(arrived);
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

/** The second weapon Knife: a ring of blades. It grows by the blades that the knife boss loses. */
import { GValue } from '../../../common/GValue';
import type { Vec2 } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import type { EntityDWKnife } from '../EntityDWKnife';
import { PlayerDWNormalBase } from '../PlayerDWNormalBase';

/** Speed of a blade that flies to its slot, in units per second, and by how many units its steps grow per second. */
const SPEED = 500;
const GROWTH = 30;

/** A blade that flies to its slot in the ring. */
interface Landing {
  blade: EntityDWKnife;
  /** Units that are added to the blade's next step; they grow during the flight. */
  extra: number;
  slot: Vec2;
}

export class PlayerDWKnifeComponent extends PlayerDWNormalBase {
  private landing: Landing[] = [];

  override addKnife(blade: EntityDWKnife): void {
    const { ring } = this;
    ring.knives.push(blade.node);
    this.landing.push({ blade, extra: 0, slot: { x: 0, y: 0 } });
    for (const one of this.landing) {
      const { node } = one.blade;
      const { rotation, ...slot } = ring.slot(ring.knives.indexOf(node));
      one.slot = slot;
      GFunc.changeParent(node, this.followEntity.node);
      node.rotation = rotation;
    }
    // moves as many blades as have arrived: the first ones, even if one of them still flies
    ring.place(ring.knives.slice(0, ring.knives.length - this.landing.length));
  }

  override updateGameLogic(dt: number): void {
    super.updateGameLogic(dt);
    // `dt` is slowed already, so slow motion counts twice here
    if (this.landing.length > 0) this.fly(dt * GValue.PauseSlowRatio);
  }

  private fly(dt: number): void {
    this.landing = this.landing.filter((one) => {
      const { node } = one.blade;
      const [x, y] = [one.slot.x - node.x, one.slot.y - node.y];
      const way = Math.hypot(x, y);
      if (way === 0) return false;
      one.extra += GROWTH * dt;
      const step = SPEED * dt + one.extra;
      if (step >= way) {
        Object.assign(node, one.slot);
        return false;
      }
      node.x += (x / way) * step;
      node.y += (y / way) * step;
      return true;
    });
  }

  override enterDWStrong(on: boolean): void {
    super.enterDWStrong(on);
    this.boost(on, [1]);
    this.showBoost(on, 'dws1_1', 'above');
  }
}

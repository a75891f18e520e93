/** Weapons whose ring turns with the whole holder. Laser and electricity keep theirs on a node of its own. */
import { HeroRaduisIn } from '../../common/rings';
import { BladeRing } from './BladeRing';
import type { EntityPlayerDeputyFollow } from './EntityPlayerDeputyFollow';
import { PlayerDeputyWeaponBase } from './PlayerDeputyWeaponBase';

export class PlayerDWNormalBase extends PlayerDeputyWeaponBase {
  protected readonly radius: number = HeroRaduisIn;

  /** `empty`: the ring waits for blades that land. */
  override init(holder: EntityPlayerDeputyFollow, weapon: number, empty = false): void {
    super.init(holder, weapon);
    this.ring = new BladeRing(holder.node, this.radius);
    this.resetData();
    if (!empty) this.initKnives();
  }

  initKnives(): void {
    this.ring.fill(this.dwId);
  }
}

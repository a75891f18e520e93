/** Base class of weapons whose blade ring turns together with the holder: all except Laser and Electricity. */
import { HeroRaduisIn } from '../../common/rings';
import { BladeRing } from './BladeRing';
import type { EntityPlayerDeputyFollow } from './EntityPlayerDeputyFollow';
import { PlayerDeputyWeaponBase } from './PlayerDeputyWeaponBase';

export class PlayerDWNormalBase extends PlayerDeputyWeaponBase {
  protected readonly radius: number = HeroRaduisIn;

  /** `empty`: the ring begins without blades, and gets blades from the knife boss instead. */
  override init(holder: EntityPlayerDeputyFollow, weapon: number, { empty = false } = {}): void {
    super.init(holder, weapon);
    this.ring = new BladeRing(holder.node, this.radius);
    this.resetData();
    if (!empty) this.initKnives();
  }

  initKnives(): void {
    this.ring.addBlades(this.dwId);
  }
}

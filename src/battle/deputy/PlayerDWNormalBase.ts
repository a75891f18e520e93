/** The eight weapons whose ring turns with the whole holder. Laser and electricity keep theirs on a node of its own. */
import { HeroRaduisIn } from '../../common/rings';
import { BladeRing } from './BladeRing';
import type { EntityPlayerDeputyFollow } from './EntityPlayerDeputyFollow';
import { PlayerDeputyWeaponBase } from './PlayerDeputyWeaponBase';

export class PlayerDWNormalBase extends PlayerDeputyWeaponBase {
  protected readonly radius: number = HeroRaduisIn;

  override init(holder: EntityPlayerDeputyFollow, weapon: number): void {
    super.init(holder, weapon);
    this.ring = new BladeRing(holder.node, this.radius);
  }

  initKnives(): void {
    this.ring.fill(this.dwId);
  }
}

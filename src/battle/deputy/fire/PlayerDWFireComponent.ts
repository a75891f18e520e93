/** The second weapon Fire: its blades can set enemies on fire. EnemyBuffComponent.ts gets the burn damage from here. */
import { DWType } from '../../../common/Types';
import { GConfig } from '../../../config/GConfig';
import { NORMAL_DAMAGE_FACTOR } from '../PlayerDeputyWeaponBase';
import { PlayerDWNormalBase } from '../PlayerDWNormalBase';

/** Each burn does the damage of this many seconds. EnemyBuffComponent.ts decides how often an enemy burns. */
const SECONDS_PER_BURN = 0.1;
/** Burn damage per second if a number in the upgrade row is missing or invalid. */
const DEFAULT_DAMAGE = 20;

export class PlayerDWFireComponent extends PlayerDWNormalBase {
  /** Damage of one burn, without the booster's factor. */
  private _effectAtk = 0;

  override resetData(): void {
    // the saved upgrade level sets the burn damage, even while the weapon is on trial
    const saved = GConfig.getPropertyData_Sub(DWType.Fire);
    const [, perSecond] = this.upgradeRowNumbers(2, '火武器参数错误', saved) ?? [0, DEFAULT_DAMAGE];
    this._effectAtk = perSecond * SECONDS_PER_BURN;
  }

  override enterDWStrong(on: boolean): void {
    super.enterDWStrong(on);
    this.showBoostImage(on, 'dws3_0', 'behind');
    [this._dwStrongAtkRatio] = this.applyBooster(on, NORMAL_DAMAGE_FACTOR);
    this.logEffect(this._effectAtk, this._strongAtkRatio, this._dwStrongAtkRatio, this.getEffectAtk());
  }

  override getEffectAtk(): number {
    return this._effectAtk * this._dwStrongAtkRatio;
  }
}

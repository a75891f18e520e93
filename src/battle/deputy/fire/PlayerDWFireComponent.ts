/** The second weapon Fire: its blades set enemies on fire. EnemyBuffComponent.ts reads the burn damage from here. */
import { DWType } from '../../../common/Types';
import { GConfig } from '../../../config/GConfig';
import { PlayerDWNormalBase } from '../PlayerDWNormalBase';

/** Seconds between two burns of an enemy. */
const TICK = 0.1;
/** Burn damage per second if the upgrade row has no valid number. */
const FALLBACK = 20;

export class PlayerDWFireComponent extends PlayerDWNormalBase {
  /** Damage of one burn, before and after the boost. */
  private _effectAtk = 0;
  private _curEffectAtk = 0;

  override resetData(): void {
    // a weapon on trial burns as much as its saved level does
    const saved = GConfig.getPropertyData_Sub(DWType.Fire);
    const [, perSecond] = this.rowNumbers(2, '火武器参数错误', saved) ?? [0, FALLBACK];
    this._effectAtk = perSecond * TICK;
    this.refreshAttack();
  }

  protected override refreshAttack(): void {
    this._curEffectAtk = this._effectAtk * this._dwStrongAtkRatio;
  }

  override enterDWStrong(on: boolean): void {
    super.enterDWStrong(on);
    this.showBoost(on, 'dws3_0', 'behind');
    [, this._dwStrongAtkRatio] = this.boost(on, [1, 1]);
    this.refreshAttack();
    this.logEffect(this._effectAtk, this._strongAtkRatio, this._dwStrongAtkRatio, this._curEffectAtk);
  }

  override getEffectAtk(): number {
    return this._curEffectAtk;
  }
}

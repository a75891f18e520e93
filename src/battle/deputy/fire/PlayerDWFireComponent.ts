/** The Fire: a ring whose blades set on fire what they touch. The enemies burn by themselves; it says how much. */
import { KVTools } from '../../../common/KVTools';
import { DWType } from '../../../common/Types';
import { GConfig } from '../../../config/GConfig';
import { act } from '../../../engine';
import type { EntityPlayerDeputyFollow } from '../EntityPlayerDeputyFollow';
import { PlayerDWNormalBase } from '../PlayerDWNormalBase';

/** Seconds between two burns. */
const TICK = 0.1;
/** Damage of one burn when the weapon has no row. */
const FALLBACK = 2;

export class PlayerDWFireComponent extends PlayerDWNormalBase {
  /** Damage of one burn, before and after the boost. */
  private _effectAtk = FALLBACK;
  private _curEffectAtk = FALLBACK;

  override init(holder: EntityPlayerDeputyFollow, weapon: number): void {
    super.init(holder, weapon);
    this.initKnives();
    // a trial burns like the saved level
    const row = GConfig.getPropertyData_Sub(DWType.Fire);
    const [, perSecond = Number.NaN] = KVTools.stringToNumber(row?.var ?? '', GConfig.SeparatorII);
    if (Number.isNaN(perSecond)) KVTools.error('火武器参数错误', row);
    else this._effectAtk = perSecond * TICK;
    this.refreshAttack();
  }

  refreshAttack(): void {
    this._curEffectAtk = this._effectAtk * this._dwStrongAtkRatio;
  }

  override enterDWStrong(on: boolean): void {
    super.enterDWStrong(on);
    const holder = this.followEntity;
    const halo = this.showBoost(on, 'dws3_0', -1);
    halo?.stop();
    if (on) halo?.run(act.forever(act.rotateBy(0.5, -180)));
    this._dwStrongAtkRatio = on ? this.boostNumber(1, this._dwStrongAtkRatio, this.dwId) : 1;
    holder.setKnifeDWStrongRatio(on ? this.boostNumber(0, holder.knifeDWStrongRatio, this.dwId) : 1);
    this.refreshAttack();
    const numbers = [this._effectAtk, this._strongAtkRatio, this._dwStrongAtkRatio, this._curEffectAtk];
    KVTools.warn('\b新 特效加强:', ...numbers);
  }

  override getEffectAtk(): number {
    return this._curEffectAtk;
  }
}

/** The buffs of an enemy. Hits slow, freeze, burn or poison it for some time; the buff `Treat` lasts as long as another
 *  enemy heals it. The snake boss has this component, too. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { DWType, EnemyBuff } from '../../common/Types';
import { GConfig } from '../../config/GConfig';
import { Component } from '../../engine';
import { TData } from '../../save/TData';

/** Burning and poison do damage each time that more than these seconds have passed. */
const DAMAGE_PAUSE = 0.1;
const SLOW_SECONDS = 0.2;

/** Something that can have buffs. Burning and poison only hurt it if it has `buffHurt`. */
export interface BuffOwner {
  buffHurt?(damage: number): void;
}

interface TimedBuff {
  /** Seconds since the buff was last added, -1 while the buff is off. */
  time: number;
  duration: number;
  /** For burning and poison: seconds since the buff began or last did damage. */
  hurtTime: number;
}
const makeBuff = (duration: number): TimedBuff => ({ time: -1, duration, hurtTime: 0 });

export class EnemyBuffComponent extends Component {
  /** Whether the images that show the buffs may be out of date. */
  isDirty = false;
  private entity: BuffOwner | null = null;
  private readonly frozen = makeBuff(0);
  private readonly firing = makeBuff(2);
  private readonly poison = makeBuff(3);
  private readonly byKind = new Map<EnemyBuff, TimedBuff>([
    [EnemyBuff.SlowDown, makeBuff(SLOW_SECONDS)],
    [EnemyBuff.Frozen, this.frozen],
    [EnemyBuff.Firing, this.firing],
    [EnemyBuff.Poison, this.poison],
  ]);
  private healers = 0;

  /** Ends all buffs, and reads how long the buff of the equipped second weapon lasts. */
  init(entity: BuffOwner): void {
    this.entity = entity;
    this.reset();

    const weapon = TData.getCurSubFun();
    const row = GConfig.getPropertyData_Sub(weapon);
    if (!row) return;

    const numbers = KVTools.stringToNumber(row.var, '*');
    const isInvalid = numbers.some(Number.isNaN);
    if (isInvalid) {
      const fallbackSeconds = 2;
      KVTools.error('副武器参数错误', row.var);
      this.frozen.duration = fallbackSeconds;
      this.firing.duration = fallbackSeconds;
      return;
    }

    // for Fire and Ice the first number is the duration, for Tentacles the fourth
    const [first, , , fourth] = numbers;
    if (weapon === DWType.Fire) this.firing.duration = first ?? this.firing.duration;
    if (weapon === DWType.Tentacles) this.poison.duration = fourth ?? this.poison.duration;
    this.frozen.duration = first ?? this.frozen.duration; // needs no condition: only Ice freezes enemies
  }

  reset(): void {
    for (const buff of this.byKind.values()) buff.time = -1;
    this.healers = 0;
    this.isDirty = true;
  }

  addBuff(kind: EnemyBuff): void {
    if (kind === EnemyBuff.Treat) {
      this.healers++;
      this.isDirty = true;
      return;
    }

    const buff = this.byKind.get(kind);
    if (!buff) return;
    const wasOff = buff.time < 0;
    if (wasOff) {
      buff.hurtTime = 0;
      this.isDirty = true;
    }
    buff.time = 0; // from now on, the buff lasts its full duration
  }

  removeBuff(kind: EnemyBuff): void {
    if (kind === EnemyBuff.Treat) {
      this.healers--;
      this.isDirty = true;
      return;
    }

    const buff = this.byKind.get(kind);
    if (!buff || buff.time < 0) return;
    buff.time = -1;
    this.isDirty = true;
  }

  hasBuff(kind: EnemyBuff): boolean {
    return kind === EnemyBuff.Treat ? this.healers > 0 : (this.byKind.get(kind)?.time ?? -1) >= 0;
  }

  updateGameLogic(dt: number): void {
    for (const [kind, buff] of this.byKind) {
      if (buff.time < 0) continue;
      buff.time += dt;
      if (buff === this.firing || buff === this.poison) this.dealDamage(buff, dt);
      if (buff.time >= buff.duration) this.removeBuff(kind);
    }
  }

  /** Burning does its full damage each time; poison's damage is per second. */
  private dealDamage(buff: TimedBuff, dt: number): void {
    buff.hurtTime += dt;
    if (buff.hurtTime <= DAMAGE_PAUSE) return;
    const attack = GValue.EntityWorld.player.dwEffectAtk;
    const damage = buff === this.firing ? attack : attack * buff.hurtTime;
    buff.hurtTime = 0;
    this.entity?.buffHurt?.(damage);
  }
}

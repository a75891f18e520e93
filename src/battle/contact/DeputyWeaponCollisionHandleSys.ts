/** Lets the second weapon's blades hurt the enemies, bosses and cages that they touch. */
import { E_FriendBuff } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { DWType } from '../../common/Types';
import { TData } from '../../save/TData';
import { GFunc } from '../../services/GFunc';
import { CutKind, type Hit, HitKind } from '../enemy/events';
import { CBaseCollisionHandleSystem } from './CBaseCollisionHandleSystem';
import type { ContactEvent } from './CollisionEventManager';
import { hurtBossOrEnemy, sendHurtEvent } from './hits';

function hitOfBlade(): Hit {
  const { player } = GValue.EntityWorld;
  const damage = GFunc.getFriendBuffValue(E_FriendBuff.Attack_Sub, player.dWAtk);
  const weaponFactor = TData.getCurSubFun() === DWType.Wing ? player.getDWAtkRatio() : 1;
  return [damage * weaponFactor, null, 0];
}

export class DeputyWeaponCollisionHandleSys extends CBaseCollisionHandleSystem {
  protected readonly queue = 'deputyWeapon';

  protected handelCollisionEvent([other]: ContactEvent): void {
    const { group } = other.node;
    if (group === 'enemy') hurtBossOrEnemy(other, CutKind.blade, HitKind.blade, hitOfBlade());
    else if (group === 'cage') sendHurtEvent(other, HitKind.blade, hitOfBlade());
  }
}

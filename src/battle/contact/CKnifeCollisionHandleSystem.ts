/** Lets the knives of hero and allies hurt enemies, bosses and cages, and clash with enemy knives and some hazards. */
import { E_CTag, E_FriendBuff, Enum_Gb } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { EntityTag } from '../../common/Types';
import { GConfig } from '../../config/GConfig';
import type { Collider } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { CutKind, type Hit, HitKind } from '../enemy/events';
import type { WorldEvents } from '../world/CEntityWorld';
import { CBaseCollisionHandleSystem } from './CBaseCollisionHandleSystem';
import type { ContactEvent } from './CollisionEventManager';
import { hurtBossOrEnemy, sendHurtEvent } from './hits';

const hitKindOfRing: Readonly<Record<number, number>> = {
  [EntityTag.PlayerEdge]: HitKind.edge,
  [EntityTag.PlayerSide]: HitKind.side,
};

/** The hit that a knife deals. Allies in the strong state hit harder, except when the fourth ally hits a cage. */
function hitOfKnife(knife: Collider, target: 'enemy' | 'cage'): Hit {
  const world = GValue.EntityWorld;
  const { curAttack } = world.player;
  const isHeroKnife = knife.tag !== EntityTag.Friend;
  if (isHeroKnife) {
    const damageWithAllyBonus = GFunc.getFriendBuffValue(E_FriendBuff.Attack_Main, curAttack);
    return [damageWithAllyBonus, null, 0]; // without a `source`, the hit comes from the hero
  }

  const allyId = Number.parseInt(knife.name, 10);
  const firstAlly = world.Friends.get(allyId);
  const fourthAlly = target === 'enemy' ? world.Friend4s.get(allyId) : undefined;
  const attackFactor = GConfig.getFriendData(allyId)?.attackFactor ?? 1; // the first ally's, also for the fourth
  const damage = curAttack * attackFactor;
  const ally = fourthAlly ?? firstAlly; // at most one of them is in the battle
  if (!ally) return [damage, null, 0];

  const strongFactor = ally.stateStrong ? Number.parseFloat(GConfig.getGbData(Enum_Gb.StrongAtk)) : 1;
  return [damage * strongFactor, ally.node, ally.data.knifeRadius ?? 0];
}

export class CKnifeCollisionHandleSystem extends CBaseCollisionHandleSystem {
  protected readonly queue = 'knife';

  protected handelCollisionEvent([other, own]: ContactEvent): void {
    const { group } = other.node;
    // knives that fly to the ground (tags up to 0) don't hurt enemies
    if (group === 'enemy' && own.tag > 0)
      hurtBossOrEnemy(other, CutKind.knife, hitKindOfRing[own.tag] ?? HitKind.main, hitOfKnife(own, 'enemy'), own.node);
    else if (group === 'cage') sendHurtEvent(other, HitKind.main, hitOfKnife(own, 'cage'));
    else if (group === 'otherKnife') this.clash(other, own);
  }

  private clash(other: Collider, own: Collider): void {
    const isFlyingToGround = own.tag < 0 || other.tag < 0;
    const isSameSide = own.tag === other.tag;
    if (isFlyingToGround || isSameSide || other.tag === E_CTag.Enemy_FireLine) return;
    this.node.events<WorldEvents>().emit('knifeCol', [own.node, other.node]);
  }
}

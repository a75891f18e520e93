/** What a hit does to an enemy besides the damage: animation, sound, push and buffs. */
import { GValue } from '../../common/GValue';
import { EnemyAnim, EnemyBuff, EnemyHurtState } from '../../common/Types';
import type { Node } from '../../engine';
import { TData } from '../../save/TData';
import { GAudio } from '../../services/GAudio';
import { traitsOf } from '../deputy/traits';
import type { EntityEnemy } from './EntityEnemy';
import { type Hit, HitKind } from './events';
import { angleTo, pointOfHit } from './hitPoint';

export function applyHitEffects(enemy: EntityEnemy, kind: number, hit: Hit): void {
  const [_damage, source = null, sourceRadius = 0] = hit;
  const equippedWeapon = TData.getCurSubFun();
  const isRingHit = kind === HitKind.main || kind === HitKind.edge || kind === HitKind.side;

  if (isRingHit) {
    const hurtState = showRingHit(enemy, kind, source, sourceRadius);
    GAudio.playEnemyHurtSound();
    pushAndSlowOrBurn(enemy, hurtState);
  } else if (kind === HitKind.blade) {
    const centre = { x: 0, y: 0 };
    GAudio.playEnemyHurtSound();
    enemy._animCom.playDeputyHurtAnim(centre);
    pushAndSlowOrBurn(enemy, traitsOf(equippedWeapon).bladePush);
  } else if (kind === HitKind.effect) {
    const { effectOnEnemy } = traitsOf(equippedWeapon);
    effectOnEnemy?.(enemy, source ?? enemy.player!.node);
    enemy.addBuff(EnemyBuff.SlowDown);
  }
}

/** Shows a hit by a knife ring, unless the enemy still flinches from a ring or a saw. Returns the kind of push. */
function showRingHit(enemy: EntityEnemy, kind: number, ally: Node | null, allyRadius: number): EnemyHurtState {
  if (enemy._animCom.hasAnimAct(EnemyAnim.HurtSaw)) return EnemyHurtState.Normal;

  const hero = enemy.player!;
  const source = ally ?? hero.node;
  const ringRadius = ally ? allyRadius : hero.radius + GValue.EdgeEnemyHurtRadius;
  enemy._animCom.addAnimAct(EnemyAnim.HurtNormal, pointOfHit(enemy, source, ringRadius), angleTo(enemy, source));

  if (!ally && kind === HitKind.edge) return EnemyHurtState.Edge;
  if (!ally && kind === HitKind.side) return EnemyHurtState.KnifeSide;
  return EnemyHurtState.Normal;
}

/** Depending on the hurt state, the enemy may be pushed, and is slowed or burns. Nothing happens to enemies that speed
 *  up, or to members of the boss Circle, which only their boss moves. */
function pushAndSlowOrBurn(enemy: EntityEnemy, state: EnemyHurtState): void {
  if (!enemy.isItem) enemy.moveCom.hurt(state);
}

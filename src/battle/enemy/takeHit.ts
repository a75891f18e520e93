/** What a hit does to an enemy besides the damage: animation, sound, push and buffs. */
import { GValue } from '../../common/GValue';
import { DWType, EnemyAnim, EnemyBuff, EnemyHurtState } from '../../common/Types';
import type { Node, Vec2 } from '../../engine';
import { TData } from '../../save/TData';
import { GAudio } from '../../services/GAudio';
import { positionOnLayerOf } from '../contact/limits';
import { angleBetween, pointAlong, rotateVector, subtract, unitVector } from '../motion/headings';
import type { EntityEnemy } from './EntityEnemy';
import { type Hit, HitKind } from './events';
import { positionOnEnemyLayer } from './places';

/** Rough distance from a saw's centre at which its hits show. */
const SAW_REACH = 40;

/** For some second weapons: how their blades push an enemy. Blades of the others push like the main knife ring. */
const bladeHurtStates: Readonly<Record<number, EnemyHurtState>> = {
  [DWType.Knife]: EnemyHurtState.Knife,
  [DWType.Laser]: EnemyHurtState.Laser,
  [DWType.Fire]: EnemyHurtState.Fire,
  [DWType.Saw]: EnemyHurtState.Saw,
  [DWType.Wing]: EnemyHurtState.Wing,
};

/** `source`: the node that hits, or the hero's node. */
type HitEffect = (enemy: EntityEnemy, source: Node) => void;

/** For each second weapon: what a hit by its effect (a beam, ice …) does besides hurting and slowing the enemy. */
const weaponEffects: Readonly<Record<number, HitEffect | null>> = {
  [DWType.Knife]: null,
  [DWType.Laser]: (enemy, source) => {
    const towardsHero = unitVector(subtract(enemy.player!.getPositionForMap(), positionOnEnemyLayer(enemy.node)));
    enemy._animCom.addAnimAct(EnemyAnim.HurtLaser, towardsHero, angleTo(enemy, source));
  },
  [DWType.Fire]: null,
  [DWType.Electricity]: (enemy) => enemy._animCom.playElectricityAct(),
  [DWType.Ice]: (enemy) => enemy.addBuff(EnemyBuff.Frozen),
  [DWType.Saw]: (enemy, source) => {
    if (enemy._animCom.hasAnimAct(EnemyAnim.HurtSaw)) return;
    enemy._animCom.addAnimAct(EnemyAnim.HurtSaw, pointOfHit(enemy, source, SAW_REACH), angleTo(enemy, source));
    GAudio.playEnemyHurtSound();
  },
  [DWType.Wing]: null,
  [DWType.Tentacles]: (enemy) => enemy.addBuff(EnemyBuff.Poison),
  [DWType.Holy]: null,
  [DWType.Mecha]: null,
} satisfies Record<DWType, HitEffect | null>;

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
    pushAndSlowOrBurn(enemy, bladeHurtStates[equippedWeapon] ?? EnemyHurtState.Normal);
  } else if (kind === HitKind.effect) {
    const applyEffect = weaponEffects[equippedWeapon];
    applyEffect?.(enemy, source ?? enemy.player!.node);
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

/** Degrees counterclockwise from the enemy's heading to the direction of `source`. */
const angleTo = (enemy: EntityEnemy, source: Node): number =>
  angleBetween(enemy.moveCom.curDir, subtract(positionOnLayerOf(enemy.node, source), enemy.node));

/** The point `reach` away from `source` towards the enemy, relative to the enemy and its rotation. */
function pointOfHit({ node }: EntityEnemy, source: Node, reach: number): Vec2 {
  const from = positionOnLayerOf(node, source);
  const towardsEnemy = unitVector(subtract(node, from));
  const point = pointAlong(from, towardsEnemy, reach);
  return rotateVector(subtract(point, node), node.rotation);
}

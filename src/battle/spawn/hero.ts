import { GValue } from '../../common/GValue';
import type { Vec2 } from '../../engine';
import { TData } from '../../save/TData';
import type { EntityPlayerDeputyFollow } from '../deputy/EntityPlayerDeputyFollow';
import { CEntityPlayer } from '../hero/CEntityPlayer';
import { CEntityFollowPlayer } from '../knife/CEntityFollowPlayer';
import { CKnifeInit } from '../knife/CKnifeInit';
import { RingType, ringKind } from '../knife/rings';
import { ShadowMode } from '../world/ShadowOwnerComponent';
import type { EntityAddSys } from './EntityAddSys';
import { addShadow } from './enemies';

/** Adds the hero with the main ring, which has no knives yet, and with the holder of the second weapon. */
export function addHero(sys: EntityAddSys, at: Vec2): CEntityPlayer {
  const secondWeapon = TData.getCurSubFun();
  const node = sys.poolMgr.getPlayer()!;
  Object.assign(node, at);
  sys.playerNode.add(node);

  const hero = node.get(CEntityPlayer)!;
  const shadow = addShadow(sys.shadowNode, node, `sh_${secondWeapon}`, ShadowMode.Hero);
  const mainRing = addRing(sys, hero, RingType.main);

  const holderNode = sys.poolMgr.getPlayerDWFollow();
  if (holderNode) sys.weaponNode.add(holderNode);
  const weaponHolder = (holderNode?.get('EntityPlayerDeputyFollow') ?? null) as EntityPlayerDeputyFollow | null;

  hero.init(mainRing, weaponHolder, secondWeapon, shadow);
  weaponHolder?.init(hero); // creates the weapon, if one is equipped
  return hero;
}

function addRing(sys: EntityAddSys, hero: CEntityPlayer, type: RingType): CEntityFollowPlayer {
  const node = sys.poolMgr.getPlayerMainFollow()!;
  sys.weaponNode.add(node, { z: 1 });
  const ring = node.get(CEntityFollowPlayer)!;
  ring.init(hero, type);
  return ring;
}

/** Adds the knives for one of the hero's rings, also to the world's list. */
export function fillRing(sys: EntityAddSys, hero: CEntityPlayer, type: RingType): void {
  for (const knife of sys.AddKnife(TData.WeaponCount, ringKind(type).team, type)) {
    GValue.EntityWorld.addKnife(knife);
    knife.node.getOrAdd(CKnifeInit).init(hero, type);
  }
}

/** Adds the edge ring or the side ring with its knives, unless the hero already has that ring. */
export function addExtraRing(
  sys: EntityAddSys,
  hero: CEntityPlayer,
  type: Exclude<RingType, typeof RingType.main>,
): void {
  if (hero.ring(type).holder) return;

  const ring = addRing(sys, hero, type);
  if (type === RingType.edge) hero.addEdgeKnives(ring);
  else hero.addSideKnives(ring);
  fillRing(sys, hero, type);

  const kind = ringKind(type);
  hero[kind.radiusEvent](kind.radius(ring.knivesCmp.knives.length));
}

/** Checks whether a touch can kill the hero. For most bosses, `CEntityBoss.isPlayerDie` does that instead. */
import { EnemyAction } from '../../common/Types';
import { Collider, type Node } from '../../engine';
import type { EntityEnemy } from '../enemy/EntityEnemy';

export function isAliveAndAwake({ isDead, stateCom }: EntityEnemy): boolean {
  return !isDead && stateCom.state !== EnemyAction.Sleep && stateCom.state !== EnemyAction.Awaking;
}

/** Distance of two nodes in the units of `from`. */
const distanceBetween = (from: Node, to: Node) => {
  const { x, y } = from.toLocal(to.toWorld());
  return Math.hypot(x, y);
};

export function touchesSnakeBoss(
  hero: Node,
  radius: number,
  segments: readonly Node[],
  radii: readonly number[],
): boolean {
  return segments.some((segment, i) => distanceBetween(hero, segment) <= (radii[i] ?? 0) + radius);
}

/** Of the members that touch the hero, only the first in the list counts: if it is harmless, the others don't kill. */
export function touchesDeadlyMember(hero: Node, radius: number, members: readonly EntityEnemy[]): boolean {
  const touching = members.find((member) => distanceBetween(hero, member.node) <= member.radius + radius);
  return touching !== undefined && isAliveAndAwake(touching);
}

export function touchesFireBoss(
  hero: Node,
  radius: number,
  head: Node,
  headRadius: number,
  hands: readonly Node[],
): boolean {
  if (distanceBetween(hero, head) <= headRadius + radius) return true;
  return hands.some((hand) => {
    const shape = hand.get(Collider)?.shape;
    return shape?.kind === 'circle' && distanceBetween(hero, hand) <= shape.radius + radius;
  });
}

/** Measures the distance in units of the body, which may be scaled, not in those of the hero. */
export function touchesSiameseBoss(hero: Node, radius: number, body: Node, bodyRadius: number): boolean {
  return body.active && distanceBetween(body, hero) < bodyRadius + radius;
}

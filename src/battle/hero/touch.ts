/** Whether a touch kills the hero. Bosses that don't extend `CEntityBoss` use these functions in `isPlayerDie`. */
import { EnemyAction } from '../../common/Types';
import { Collider, type Node } from '../../engine';
import type { EntityEnemy } from '../enemy/EntityEnemy';

/** Enemies that sleep, wake up or are dead do no harm. */
export function isDeadly({ isDead, stateCom }: EntityEnemy): boolean {
  return !isDead && stateCom.state !== EnemyAction.Sleep && stateCom.state !== EnemyAction.Awaking;
}

/** Distance of two nodes in the units of `from`. */
const distanceBetween = (from: Node, to: Node) => {
  const { x, y } = from.toLocal(to.toWorld());
  return Math.hypot(x, y);
};

/** `radii`: one for each segment, in the same order. */
export function touchesSnakeBoss(
  hero: Node,
  radius: number,
  segments: readonly Node[],
  radii: readonly number[],
): boolean {
  return segments.some((segment, i) => distanceBetween(hero, segment) <= (radii[i] ?? 0) + radius);
}

/** Only the first member that touches the hero counts: if it is harmless, the others don't kill. */
export function touchesDeadlyMember(hero: Node, radius: number, members: readonly EntityEnemy[]): boolean {
  const touching = members.find((member) => distanceBetween(hero, member.node) <= member.radius + radius);
  return touching !== undefined && isDeadly(touching);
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

/** Measures the distance in units of the body, which may be scaled. The functions above use units of the hero. */
export function touchesSiameseBoss(hero: Node, radius: number, body: Node, bodyRadius: number): boolean {
  return body.active && distanceBetween(body, hero) < bodyRadius + radius;
}

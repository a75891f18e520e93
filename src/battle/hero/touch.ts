/** Whose touch kills the hero. Bosses that are not built on `CEntityBoss` ask here in their `isPlayerDie`. */
import { EnemyAction } from '../../common/Types';
import { Collider, type Node } from '../../engine';
import type { EntityEnemy } from '../enemy/EntityEnemy';

/** Enemies that sleep, wake up or are dead do no harm. */
export function isDeadly({ isDead, stateCom }: EntityEnemy): boolean {
  return !isDead && stateCom.state !== EnemyAction.Sleep && stateCom.state !== EnemyAction.Awaking;
}

/** From one node to another, in the first one's units. */
const away = (from: Node, to: Node) => {
  const { x, y } = from.toLocal(to.toWorld());
  return Math.hypot(x, y);
};

/** `radii` of the segments, head first. */
export function touchesSnake(hero: Node, radius: number, segments: readonly Node[], radii: readonly number[]): boolean {
  return segments.some((segment, i) => away(hero, segment) <= (radii[i] ?? 0) + radius);
}

/** The first member in touch counts, even if it is harmless. */
export function touchesCircle(hero: Node, radius: number, members: readonly EntityEnemy[]): boolean {
  const touching = members.find((member) => away(hero, member.node) <= member.radius + radius);
  return touching !== undefined && isDeadly(touching);
}

export function touchesFire(
  hero: Node,
  radius: number,
  head: Node,
  headRadius: number,
  hands: readonly Node[],
): boolean {
  if (away(hero, head) <= headRadius + radius) return true;
  return hands.some((hand) => {
    const shape = hand.get(Collider)?.shape;
    return shape?.kind === 'circle' && away(hero, hand) <= shape.radius + radius;
  });
}

/** Unlike the others it measures as its body is scaled, and does no harm at exactly that distance, nor while the body is
 *  hidden. */
export function touchesSiamese(hero: Node, radius: number, body: Node, bodyRadius: number): boolean {
  return body.active && away(body, hero) < bodyRadius + radius;
}

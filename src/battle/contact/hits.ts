/** Who is hurt when a weapon touches a collider: bosses by their part's tag, all others through their own collider. */
import { E_CTag } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import type { Collider, Node } from '../../engine';
import { CEntityDWLaserTarget } from '../boss/CEntityDWLaserTarget';
import { type Boss, bossKinds } from '../boss/kinds';
import { findBoss } from '../boss/live';
import type { CutKind, Hit } from '../enemy/events';
import type { ColliderEvents } from './CNodeCollider';

/** The boss whose part takes cuts there, if it is one. Boss parts carry the key of their boss as name. */
export function bossAt({ tag, name }: Collider): Boss | undefined {
  if (GValue.DicBossEnemy.size === 0) return undefined;
  const kind = bossKinds.find(({ tags }) => tags && tag >= tags[0] && tag < tags[1]);
  return kind && findBoss(kind.type, Number.parseInt(name, 10));
}

/** `cut` is what bosses feel, `hurtKind` all others: boss parts have no bridge, so nobody is hurt twice. `knife`: the
 *  cutting one. */
export function strike(other: Collider, cut: CutKind, hurtKind: number, hit: Hit, knife: Node | null = null): void {
  bossAt(other)?.attack(cut, hit[0], other.tag, knife);
  hurt(other, hurtKind, hit);
}

export function hurt(other: Collider, kind: number, hit: Hit): void {
  other.node.events<ColliderEvents>().emit('emitEvent', ['hurt', kind, hit]);
}

/** Steps from a snake's piece up to the snake. */
const SNAKE = 2;

/** What a gland or a saw goes on hurting while it touches a boss's collider of such a tag (first and last), as steps up
 *  from the collider's node; null for armour, which takes nothing. Parts made by `BossPart` need no line. */
const lasting: readonly [first: number, last: number, up: number | null][] = [
  [E_CTag.Boss_SnakeDie, E_CTag.Boss_SnakeDie, null],
  [E_CTag.Boss_SnakeHead, E_CTag.Boss_SnakeTail - 1, null],
  [E_CTag.Boss_SnakeTail, E_CTag.Boss_SnakeTail, SNAKE],
  [E_CTag.Boss_IceHand, E_CTag.Boss_IceStab, null],
  [E_CTag.Boss_Fire, E_CTag.Boss_Fire, 0],
  [E_CTag.Boss_FireHand, E_CTag.Boss_FireHand, null],
  [E_CTag.Boss_BirdHand, E_CTag.Boss_BirdHand, null],
  [E_CTag.Boss_OctopusTrunk, E_CTag.Boss_OctopusTrunk, null],
  [E_CTag.Boss_FlowerVine, E_CTag.Boss_FlowerVine, null],
];

/** The node that takes lasting damage while a collider is touched: a boss's part itself, of others the one that carries
 *  the collider. */
export function lastingTarget({ node, tag }: Collider): Node | null {
  if (node.get(CEntityDWLaserTarget)) return node;
  const [, , up = 1] = lasting.find(([first, last]) => tag >= first && tag <= last) ?? [];
  return up === null ? null : above(node, up);
}

/** The same when the touch ends. A piece of a snake that has broken off meanwhile was its tail. */
export function lastingLeft(other: Collider): Node | null {
  return other.tag === E_CTag.Boss_SnakeDie ? above(other.node, SNAKE) : lastingTarget(other);
}

function above(node: Node, steps: number): Node | null {
  let target: Node | null = node;
  for (let i = 0; i < steps; i++) target = target?.parent ?? null;
  return target;
}

/** Finds what to hurt when a weapon touches a collider. Knives and blades find most bosses by the collider's tag. */
import { E_CTag } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import type { Collider, Node } from '../../engine';
import { CEntityDWLaserTarget } from '../boss/CEntityDWLaserTarget';
import { type Boss, bossKinds } from '../boss/kinds';
import { findBoss } from '../boss/live';
import type { CutKind, Hit } from '../enemy/events';
import type { ColliderEvents } from './CNodeCollider';

/** The boss whose `attack` is called when a collider is cut, if there is one. The collider's name is the boss's key. */
export function bossOfCollider({ tag, name }: Collider): Boss | undefined {
  if (GValue.DicBossEnemy.size === 0) return undefined;
  const kind = bossKinds.find(({ tags }) => tags && tag >= tags[0] && tag < tags[1]);
  return kind && findBoss(kind.type, Number.parseInt(name, 10));
}

/** Hits the boss or enemy that a collider belongs to. The boss's `attack` gets `cut` as the kind of the hit, the event
 *  "hurt" gets `hurtKind`. `knife`: node of the knife or shot; null for a blade. */
export function hurtBossOrEnemy(
  other: Collider,
  cut: CutKind,
  hurtKind: number,
  hit: Hit,
  knife: Node | null = null,
): void {
  bossOfCollider(other)?.attack(cut, hit[0], other.tag, knife);
  sendHurtEvent(other, hurtKind, hit); // a boss found by `bossOfCollider` ignores this event
}

export function sendHurtEvent(other: Collider, kind: number, hit: Hit): void {
  other.node.events<ColliderEvents>().emit('emitEvent', ['hurt', kind, hit]);
}

/** The snake boss's node is this many parents above the collider of each of its segments. */
const STEPS_TO_SNAKE = 2;

/** Which node is hurt while an ice column or saw wheel touches a boss's collider with a tag from `first` to `last`:
 *  the node `up` parents above the collider, or none if `up` is null. Parts made by `BossPart` need no row. */
const lastingDamage: readonly [first: number, last: number, up: number | null][] = [
  [E_CTag.Boss_SnakeDie, E_CTag.Boss_SnakeDie, null],
  [E_CTag.Boss_SnakeHead, E_CTag.Boss_SnakeTail - 1, null],
  [E_CTag.Boss_SnakeTail, E_CTag.Boss_SnakeTail, STEPS_TO_SNAKE],
  [E_CTag.Boss_IceHand, E_CTag.Boss_IceStab, null],
  [E_CTag.Boss_Fire, E_CTag.Boss_Fire, 0],
  [E_CTag.Boss_FireHand, E_CTag.Boss_FireHand, null],
  [E_CTag.Boss_BirdHand, E_CTag.Boss_BirdHand, null],
  [E_CTag.Boss_OctopusTrunk, E_CTag.Boss_OctopusTrunk, null],
  [E_CTag.Boss_FlowerVine, E_CTag.Boss_FlowerVine, null],
];

/** The node to hurt while an ice column or a saw wheel touches a collider; null for some parts of bosses. */
export function lastingDamageTarget({ node, tag }: Collider): Node | null {
  if (node.get(CEntityDWLaserTarget)) return node;
  const row = lastingDamage.find(([first, last]) => tag >= first && tag <= last);
  if (!row) return node.parent;
  const [, , up] = row;
  return up === null ? null : parentAbove(node, up);
}

/** Like `lastingDamageTarget`, for the end of a contact: also finds the snake boss if its tail has died meanwhile. */
export function targetOfEndedContact(other: Collider): Node | null {
  return other.tag === E_CTag.Boss_SnakeDie ? parentAbove(other.node, STEPS_TO_SNAKE) : lastingDamageTarget(other);
}

function parentAbove(node: Node, steps: number): Node | null {
  let target: Node | null = node;
  for (let i = 0; i < steps; i++) target = target?.parent ?? null;
  return target;
}

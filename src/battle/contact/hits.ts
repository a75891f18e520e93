/** Who is hurt when a weapon touches a collider: bosses by their part's tag, all others through their own collider. */
import { GValue } from '../../common/GValue';
import type { Collider, Node } from '../../engine';
import type { Boss } from '../boss/kinds';
import { bossKinds } from '../boss/kinds';
import { findBoss } from '../boss/live';
import type { Hit } from '../enemy/events';
import type { ColliderEvents } from './CNodeCollider';

/** The boss whose part takes cuts there, if it is one. Boss parts carry the key of their boss as name. */
export function bossAt({ tag, name }: Collider): Boss | undefined {
  if (GValue.DicBossEnemy.size === 0) return undefined;
  const kind = bossKinds.find(({ tags }) => tags && tag >= tags[0] && tag < tags[1]);
  return kind && findBoss(kind.type, Number.parseInt(name, 10));
}

/** `kind`: 0 a knife, 1 a blade. `knife`: the cutting one. Boss parts have no bridge, so nobody is hurt twice. */
export function strike(other: Collider, kind: 0 | 1, hurtKind: number, hit: Hit, knife: Node | null = null): void {
  bossAt(other)?.attack(kind, hit[0], other.tag, knife);
  hurt(other, hurtKind, hit);
}

export function hurt(other: Collider, kind: number, hit: Hit): void {
  other.node.events<ColliderEvents>().emit('emitEvent', ['hurt', kind, hit]);
}

import type { EnemyAction, Values } from '../../common/Types';
import type { Collider, Node, Vec2 } from '../../engine';

/** Damage, who dealt it (none: the hero's own ring) and how far out an ally's ring cuts. */
export type Hit = readonly [damage: number, source?: Node | null, sourceRadius?: number];

/** Who hits: `main`, `edge` and `side` are knife rings, `blade` a second weapon's body, `effect` what it radiates. */
export const HitKind = { plain: -1, main: 0, blade: 1, effect: 2, edge: 4, side: 5 } as const;

/** What cuts a boss. An ally's petals and double blades count as knives there, and as blades for all others. */
export const CutKind = { knife: 0, blade: 1 } as const;
export type CutKind = Values<typeof CutKind>;

/** What an enemy's node listens to. */
export interface EnemyEvents {
  hurt: [kind: number, hit: Hit];
  updateState: [state: EnemyAction];
  changeDir: [heading: Vec2];
  wallCollision: [wall: Collider];
  wallLeave: [wall: Collider];
  blockCollision: [block: Collider];
  blockLeave: [block: Collider];
}

import type { EnemyAction, Values } from '../../common/Types';
import type { Collider, Node, Vec2 } from '../../engine';

/** `source`: node of the ally whose knife ring hits, or of the saw that hits. `sourceRadius`: radius of that ring. */
export type Hit = readonly [damage: number, source?: Node | null, sourceRadius?: number];

/** Knife rings: `main`, `edge`, `side`. Blades and some shots of allies: `blade`. Beams, ice, saws …: `effect`. */
export const HitKind = { plain: -1, main: 0, blade: 1, effect: 2, edge: 4, side: 5 } as const;

/** Whether a knife or a blade cuts a boss. Shots of allies that count as blades for other enemies are knives here. */
export const CutKind = { knife: 0, blade: 1 } as const;
export type CutKind = Values<typeof CutKind>;

export interface EnemyEvents {
  hurt: [kind: number, hit: Hit];
  updateState: [state: EnemyAction];
  changeDir: [heading: Vec2];
  wallCollision: [wall: Collider];
  wallLeave: [wall: Collider];
  blockCollision: [block: Collider];
  blockLeave: [block: Collider];
}

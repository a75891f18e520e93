import type { EnemyAction, Values } from '../../common/Types';
import type { Collider, Node, Vec2 } from '../../engine';

/** `source`: node of the ally whose knife ring hits, or of the saw that hits. `sourceRadius`: radius of that ring. */
export type Hit = readonly [damage: number, source?: Node | null, sourceRadius?: number];

/** Knife rings: `main`, `edge`, `side`. Blades and some shots of allies: `blade`. Beams, ice, saws …: `effect`. */
export const HitKind = { plain: -1, main: 0, blade: 1, effect: 2, edge: 4, side: 5 } as const;

/** What cuts a boss: `knife` also stands for shots of allies, `blade` only for the blades of second weapons. */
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

import type { KnifeState } from '../../common/Types';
import type { Node, Vec2 } from '../../engine';
import type { WallEvents } from '../contact/CHeroCollisionWallListener';
import type { CEntityPlayer } from '../hero/CEntityPlayer';

/** A list of knives that turn around an owner: a ring of the hero or of the knife boss. */
export interface KnifeHolder {
  /** The ring holder; its knives are its children. */
  readonly node: Node;
  /** The hero, when the ring is his. */
  readonly player?: CEntityPlayer | null;
}

/** What a knife's node listens to; of walls only while it flies. */
export interface KnifeEvents extends WallEvents {
  updateState: [state: KnifeState];
  updateCount: [slot: readonly [index: number, count: number]];
  updateOwner: [ring: KnifeHolder];
  noticeOwnerLeave: [];
  resetDirty: [];
  startChangeToAttack: [];
  logicTargetPos: [slot: readonly [place: Vec2, angle: number, radius: number]];
  stopResetPos: [];
  changeTag: [team: number];
  changeKnifeAttackGroup: [group: string];
  /** Another knife, handed on to the ring. */
  addKnife: [knife: Node];
  /** Out of the ring; carries the negated team of the thrower. */
  throwKnife: [team: number];
  dropOver: [];
}

/** What the knife's skin node listens to. */
export interface SkinEvents {
  changeSkin: [frame: string];
}

/** What a ring holder's node listens to; the holder of the deputy weapon takes the first two as well. */
export interface RingEvents {
  startGame: [];
  enterStrong: [on: 0 | 1];
  addKnife: [knife: Node];
  reduceKnife: [knife: Node];
  resetDirty: [];
  radiusChange: [radius: number];
}

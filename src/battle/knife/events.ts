import type { KnifeState } from '../../common/Types';
import type { Node, Vec2 } from '../../engine';
import type { WallEvents } from '../contact/CHeroCollisionWallListener';
import type { CEntityPlayer } from '../hero/CEntityPlayer';

/** A knife ring of the hero or of the knife boss. */
export interface KnifeHolder {
  /** The node that turns; the knives are its children. */
  readonly node: Node;
  /** The hero, if the ring is one of the hero's. */
  readonly player?: CEntityPlayer | null;
}

/** Events of a knife's node. Nobody listens to `logicTargetPos` and `stopResetPos`. */
export interface KnifeEvents extends WallEvents {
  updateState: [state: KnifeState];
  updateCount: [slot: readonly [index: number, count: number]];
  updateOwner: [ring: KnifeHolder];
  noticeOwnerLeave: [];
  resetDirty: [];
  startChangeToAttack: [];
  logicTargetPos: [slot: readonly [position: Vec2, angle: number, radius: number]];
  stopResetPos: [];
  changeTag: [team: number];
  changeKnifeAttackGroup: [group: string];
  /** Adds another knife to the hero's ring on which this knife is. */
  addKnife: [knife: Node];
  /** Throws the knife out of its ring. `team`: the knife's team with a minus sign, which marks thrown knives. */
  throwKnife: [team: number];
  dropOver: [];
}

/** Events that the node of a knife's image receives. */
export interface SkinEvents {
  changeSkin: [frame: string];
}

/** Events for the node of a knife ring. Nobody listens to `radiusChange`. The second weapon gets only the first two. */
export interface RingEvents {
  startGame: [];
  enterStrong: [on: 0 | 1];
  addKnife: [knife: Node];
  reduceKnife: [knife: Node];
  resetDirty: [];
  radiusChange: [radius: number];
}

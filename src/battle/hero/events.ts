import type { HeroState } from '../../common/Types';
import type { Collider, Node } from '../../engine';
import type { WallEvents } from '../contact/CHeroCollisionWallListener';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import type { EntityProp } from '../map/EntityProp';

export interface HeroEvents extends WallEvents {
  addKnife: [knife: Node];
  addKnifeEdge: [knife: Node];
  addKnifeSide: [knife: Node];
  die: [enemy: EntityEnemy];
  dieByKnife: [touching: Collider];
  radiusChange: [radius: number];
  edgeRadiusChange: [radius: number];
  sideRadiusChange: [radius: number];
  updateState: [state: HeroState];
  /** The hero has reached a prop, and takes it. */
  prop: [prop: EntityProp];
  heroMoveStart: [];
  onStopMoving: [];
}

import type { HeroState } from '../../common/Types';
import type { Collider, Node } from '../../engine';
import type { WallEvents } from '../contact/CHeroCollisionWallListener';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import type { EntityProp } from '../map/EntityProp';

/** What the hero's node listens to; each knife event carries the knife's node. */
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
  /** A prop lies within reach; sent every frame until it is taken. */
  prop: [prop: EntityProp];
  heroMoveStart: [];
  onStopMoving: [];
}

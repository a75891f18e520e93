/** A block on the map, one of six sizes. */
import type { MapBlockData } from '../../config/mapRecords';
import type { Collider, Node } from '../../engine';
import { CEntityBase } from '../world/CEntityBase';

export class EntityBlock extends CEntityBase {
  colNode!: Node;
  colCollider!: Collider;
  /** Of the collider, in map units, before any rotation. */
  width = 0;
  height = 0;

  init(_data: MapBlockData, _bgId: number): void {}
}

/** A block on the map, one of six sizes. */
import { GValue } from '../../common/GValue';
import { blocks } from '../../config/blocks';
import type { MapBlockData } from '../../config/mapRecords';
import { Sprite } from '../../engine';
import { addBody, box } from '../contact/addCollider';
import { BLOCK_TAG } from '../contact/limits';
import { CEntityBase } from '../world/CEntityBase';

export const BLOCK_PREFAB = 'prefab/battle/block/Block';

export class EntityBlock extends CEntityBase {
  private readonly skinSpr = this.node.getOrAdd(Sprite);
  readonly colCollider = addBody(this.node, 'col', 'block', box(0, 0));
  readonly colNode = this.colCollider.node;
  /** Size of the collider, without the rotation and scale of the block. */
  width = 0;
  height = 0;

  init(data: MapBlockData, bgId: number): void {
    const { node, skinSpr, colNode, colCollider } = this;
    Object.assign(node, { scaleX: data.sx, scaleY: data.sy, rotation: data.rt });
    skinSpr.frame = GValue.Atlas_Wall?.frame(`b${bgId}_${data.id}`) ?? null;
    const { width, height, x, y } = blocks[data.id] ?? { width: 0, height: 0, x: 0, y: 0 };
    Object.assign(this, { width, height });
    Object.assign(colNode, { x, y });
    colCollider.tag = BLOCK_TAG;
    colCollider.shape = box(width, height);
  }
}

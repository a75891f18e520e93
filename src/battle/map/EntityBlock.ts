/** A block on the map, one of six sizes. */
import { GValue } from '../../common/GValue';
import type { MapBlockData } from '../../config/mapRecords';
import { Collider, definePrefab, Node, Sprite } from '../../engine';
import { BLOCK_TAG } from '../contact/limits';
import { CEntityBase } from '../world/CEntityBase';

export const BLOCK_PREFAB = 'prefab/battle/block/Block';

/** By id: width and height of the collider, and its place in the block. */
const sizes: Readonly<Record<number, readonly [width: number, height: number, x: number, y: number]>> = {
  1: [386, 106, -7, 7],
  2: [256, 106, -7, 7],
  3: [126, 106, -7, 7],
  4: [63, 436, -8, 10],
  5: [63, 302, -8, 10],
  6: [63, 172, -8, 10],
};

export class EntityBlock extends CEntityBase {
  colNode!: Node;
  colCollider!: Collider;
  /** Of the collider, in map units, before any rotation. */
  width = 0;
  height = 0;

  init(data: MapBlockData, bgId: number): void {
    const { node, colNode, colCollider } = this;
    Object.assign(node, { scaleX: data.sx, scaleY: data.sy, rotation: data.rt });
    node.get(Sprite)!.frame = GValue.Atlas_Wall?.frame(`b${bgId}_${data.id}`) ?? null;
    const [width, height, x, y] = sizes[data.id] ?? [0, 0, 0, 0];
    Object.assign(this, { width, height });
    Object.assign(colNode, { x, y });
    colCollider.tag = BLOCK_TAG;
    colCollider.shape = { kind: 'box', width, height, offset: { x: 0, y: 0 } };
  }
}

export function defineBlock(): void {
  definePrefab(BLOCK_PREFAB, [], () => {
    const root = new Node('Block');
    root.getOrAdd(Sprite);
    const block = root.getOrAdd(EntityBlock);
    block.colNode = new Node('col');
    block.colNode.group = 'block';
    block.colCollider = block.colNode.getOrAdd(Collider);
    root.add(block.colNode);
    return root;
  });
}

/** One wall of the map: its images, and a collider whose tag is a `WallTag`. */
import { GValue } from '../../common/GValue';
import { addNode } from '../../common/widgets/parts';
import type { MapWallData } from '../../config/mapRecords';
import { straightWalls, type WallForm, wallForms } from '../../config/walls';
import { type Collider, Component, definePrefab, type Node, Sprite } from '../../engine';
import { addBody, box, circle } from '../contact/addCollider';
import { CNodeCollider } from '../contact/CNodeCollider';
import { isStraightWall, WallTag } from '../contact/limits';

/** Value of `ty` in the map's record of the end stone, the wall that closes the end of the map. */
export const END_STONE = 2;

interface WallLook {
  size: readonly [width: number, height: number];
  anchor: readonly [x: number, y: number];
  tiled?: true;
  imageCount?: number;
}
const wallLooks: Readonly<Record<keyof typeof wallForms, WallLook>> = {
  Wall: { size: [119, 500], anchor: [0, 0.5], tiled: true },
  WallD: { size: [709, 323], anchor: [0, 0.5] },
  WallS: { size: [398, 289], anchor: [0.5, 0.5] },
  Wall1: { size: [275, 272], anchor: [1, 0] },
  WallC: { size: [369, 444], anchor: [0.5, 0.5], imageCount: 2 },
  Wall2: { size: [500, 500], anchor: [0.5, 0.5] },
};
const kinds = Object.keys(wallLooks) as (keyof typeof wallLooks)[];
const prefabPath = (name: string) => `prefab/battle/wall/${name}`;
export const wallPrefabPaths = kinds.map(prefabPath);

/** Path of the wall's prefab, or null if there is no such kind of wall. */
export function wallPrefabPath({ dr, ty }: MapWallData): string | null {
  const otherWalls = { [WallTag.Circle]: 'Wall1', [WallTag.WideCircle]: 'WallC', [WallTag.RoundBox]: 'Wall2' };
  const name = isStraightWall(dr) ? straightWalls[ty] : otherWalls[dr as keyof typeof otherWalls];
  return name ? prefabPath(name) : null;
}

export function defineWalls(): void {
  for (const kind of kinds) definePrefab(prefabPath(kind), [], (root) => buildWall(root, kind));
}

function buildWall(root: Node, kind: keyof typeof wallForms): void {
  const wall = root.getOrAdd(CEntityWall);
  const { size, anchor, tiled, imageCount = 1 } = wallLooks[kind];
  const [width, height] = size;
  const [anchorX, anchorY] = anchor;

  // if there are several images, all are hidden here, and `init` shows those that the wall's record lists
  const isShown = imageCount === 1;
  for (let i = 0; i < imageCount; i++) {
    const skin = addNode(root, 'skin', { width, height, anchorX, anchorY, active: isShown });
    Object.assign(skin.getOrAdd(Sprite), { sizeMode: 'fixed', drawMode: tiled ? 'tiled' : 'simple' });
    wall.skins.push(skin);
  }

  const form: WallForm = wallForms[kind];
  const [x, y, rotation] = form.at ?? [0, 0, 0];
  const radius = form.circle ?? 0;
  const shape = form.box ? box(form.box.width, form.box.height, { x: 0, y: form.box.up }) : circle(radius);
  wall.collider = addBody(root, 'nCollider', 'wall', shape, { x, y, rotation });
}

export class CEntityWall extends Component {
  skins: Node[] = [];
  collider!: Collider;

  init(data: MapWallData, bgId: number): void {
    const { node, skins, collider } = this;
    const { dr: wallTag, ty: type, x, y, rt: rotation, sx: scaleX, sy: scaleY } = data;
    const isStraight = isStraightWall(wallTag);

    // the atlas has the images 1, 101 and 201 for the types of straight walls, and one image for each other wall tag
    const imageNumber = isStraight ? 100 * type + 1 : wallTag;
    const frame = GValue.Atlas_Wall?.frame(`w${bgId}_${imageNumber}`) ?? null;
    for (const skin of skins) skin.get(Sprite)!.frame = frame;

    Object.assign(node, { x, y, rotation });
    const isWideCircle = wallTag === WallTag.WideCircle; // the only wall whose images are scaled, not the wall itself
    if (isWideCircle) this.shapeWideCircle(data);
    else Object.assign(node, { scaleX, scaleY });
    if (isStraight) this.shapeStraightWall(data);

    collider.tag = wallTag;
    collider.node.getOrAdd(CNodeCollider).init(node);
  }

  private shapeWideCircle({ wt: radius, cL: images }: MapWallData): void {
    this.collider.shape = circle(radius);
    images.slice(0, this.skins.length).forEach((image, i) => {
      const { x, y, sx: scaleX, sy: scaleY, wt: width, ht: height } = image;
      Object.assign(this.skins[i]!, { active: true, x, y, scaleX, scaleY, width, height });
    });
  }

  private shapeStraightWall({ ty: type, ax: anchorX, ay: anchorY, wt: length, ht: thickness }: MapWallData): void {
    Object.assign(this.skins[0]!, { anchorX, anchorY, width: length, height: thickness });

    const { node, shape } = this.collider;
    const keepsCollider = type === END_STONE; // the collider of its prefab fits
    if (keepsCollider || shape.kind !== 'box') return;
    this.collider.shape = { ...shape, width: length };

    // from the wall's anchor to the middle of its image
    node.x += (0.5 - anchorX) * length;
    node.y += (0.5 - anchorY) * thickness;
  }
}

/** One wall of the map: its skin from the stage's pictures, and a collider whose tag says what it holds back. */
import { GValue } from '../../common/GValue';
import type { MapWallData } from '../../config/mapRecords';
import { Collider, Component, definePrefab, Node, Sprite } from '../../engine';
import { CNodeCollider } from '../contact/CNodeCollider';

interface WallShape {
  /** Skin in map units: width, height, anchor; the round rock has two. */
  skin: readonly [width: number, height: number, anchorX: number, anchorY: number];
  skins?: number;
  tiled?: true;
  box?: readonly [width: number, height: number, offsetY: number];
  circle?: number;
  /** Place and turn of the collider's node. */
  at?: readonly [x: number, y: number, rotation: number];
}
const shapes: Record<string, WallShape> = {
  Wall: { skin: [119, 500, 0, 0.5], tiled: true, box: [119, 500, -36] },
  WallD: { skin: [709, 323, 0, 0.5], box: [709, 500, -130] },
  WallS: { skin: [398, 289, 0.5, 0.5], box: [400, 500, -130] },
  Wall1: { skin: [275, 272, 1, 0], circle: 240 },
  WallC: { skin: [369, 444, 0.5, 0.5], skins: 2, circle: 500 },
  Wall2: { skin: [500, 500, 0.5, 0.5], box: [100, 100, 0], at: [197, -197, 45] },
};
const path = (name: string) => `prefab/battle/wall/${name}`;
export const wallPrefabs = Object.keys(shapes).map(path);

const straight = ['Wall', 'WallD', 'WallS'];
/** The prefab of a wall, null for a kind that there is not. */
export function wallPrefab({ dr, ty }: MapWallData): string | null {
  const name = dr >= 0 && dr <= 3 ? straight[ty] : { 4: 'Wall1', 5: 'WallC', 6: 'Wall2' }[dr];
  return name ? path(name) : null;
}

export function defineWalls(): void {
  for (const [name, shape] of Object.entries(shapes)) definePrefab(path(name), [], () => build(name, shape));
}

function build(name: string, { skin, skins = 1, tiled, box, circle, at = [0, 0, 0] }: WallShape): Node {
  const root = new Node(name);
  const wall = root.getOrAdd(CEntityWall);
  for (let i = 0; i < skins; i++) {
    const node = new Node('skin');
    const [width, height, anchorX, anchorY] = skin;
    const sprite = node.getOrAdd(Sprite);
    sprite.sizeMode = 'fixed';
    if (tiled) sprite.draw = 'tiled';
    Object.assign(node, { width, height, anchorX, anchorY, active: skins === 1 });
    root.add(node);
    wall.skins.push(node);
  }
  const node = new Node('nCollider');
  node.group = 'wall';
  [node.x, node.y, node.rotation] = at;
  wall.collider = node.getOrAdd(Collider);
  if (box) wall.collider.shape = { kind: 'box', width: box[0], height: box[1], offset: { x: 0, y: box[2] } };
  else wall.collider.shape = { kind: 'circle', radius: circle ?? 0, offset: { x: 0, y: 0 } };
  root.add(node);
  return root;
}

export class CEntityWall extends Component {
  skins: Node[] = [];
  collider!: Collider;

  init(data: MapWallData, bgId: number): void {
    const { node, skins, collider } = this;
    const isStraight = data.dr <= 3;
    Object.assign(node, { x: data.x, y: data.y, rotation: data.rt });
    const frame = GValue.Atlas_Wall?.frame(`w${bgId}_${isStraight ? 100 * data.ty + 1 : data.dr}`) ?? null;
    for (const skin of skins) skin.get(Sprite)!.frame = frame;

    if (data.dr === 5) {
      data.cL.slice(0, skins.length).forEach((piece, i) => {
        const { x, y, sx: scaleX, sy: scaleY, wt: width, ht: height } = piece;
        Object.assign(skins[i]!, { active: true, x, y, scaleX, scaleY, width, height });
      });
      collider.shape = { kind: 'circle', radius: data.wt, offset: { x: 0, y: 0 } };
    } else Object.assign(node, { scaleX: data.sx, scaleY: data.sy });

    if (isStraight) {
      Object.assign(skins[0]!, { anchorX: data.ax, anchorY: data.ay, width: data.wt, height: data.ht });
      // the end stone keeps its own box
      if (data.ty !== 2 && collider.shape.kind === 'box') {
        collider.shape = { ...collider.shape, width: data.wt };
        collider.node.x += (0.5 - data.ax) * data.wt;
        collider.node.y += (0.5 - data.ay) * data.ht;
      }
    }
    collider.tag = data.dr;
    collider.node.getOrAdd(CNodeCollider).init(node, true);
  }
}

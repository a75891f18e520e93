/** Ordinary enemies: how strong one comes, where the groups of a stage appear, and the parked nodes that they live on. */
import { Enum_Gb } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EnemyAttr, EnemyType } from '../../common/Types';
import { addImage } from '../../common/widgets/parts';
import { OUT_OF_PLAY } from '../../config/collision';
import { GConfig } from '../../config/GConfig';
import { type ConfigEnemyData, EnemyData } from '../../config/records/stages';
import { skinOf } from '../../config/skins';
import { type Node, type Rect, Sprite, type Vec2 } from '../../engine';
import { TData } from '../../save/TData';
import { SEEN } from '../boss/warning';
import { EntityEnemy } from '../enemy/EntityEnemy';
import { Direction } from '../map/path';
import { ShadowMode, ShadowOwnerComponent } from '../world/ShadowOwnerComponent';
import type { EntityAddSys } from './EntityAddSys';

/** How far outside the view groups appear at least. */
const OUTSIDE = 150;
/** For enemies without an area of their own, which nobody asks for today: above the view, or beside its upper half. */
const zones: readonly Rect[] = [
  { x: -80, y: 1480, width: 800, height: 470 },
  { x: -500, y: 640, width: 300, height: 640 },
  { x: 840, y: 640, width: 300, height: 640 },
];

const draw = (range: Vec2) => KVTools.random_int(range.x, range.y);
const drawPoint = ({ x, y, width, height }: Rect): Vec2 =>
  KVTools.getRandomVec2({ x, y: x + width }, { x: y, y: y + height });

/** What one enemy drew from its row. `factor`: on its blood. */
export function drawRecord(row: ConfigEnemyData, factor = GValue.EdgeKnifeEnemyBloodFactor): EnemyData {
  return Object.assign(new EnemyData(), {
    id: row.id,
    blood: draw(row.blood) * factor,
    moveSpeed: draw(row.speed),
    scale: draw(row.size) / 100,
    adjustDuration: draw(row.adjustDuration) / 10,
    cData: row,
  });
}

function enemyType(row: ConfigEnemyData): EnemyType {
  const attributes = row.attr.map((id) => GConfig.getAttrData(id)?.attr);
  if (attributes.includes(EnemyAttr.Connect)) return EnemyType.Connect;
  return attributes.includes(EnemyAttr.TenTimes) ? EnemyType.TenTimes : EnemyType.Normal;
}

/** Nothing carries out `Connect`: whoever has it stays away. Ten-times enemies come only while the offer is on, and only
 *  beyond the stage whose result last showed it: stages played again would pay ten times each time. */
function mayAppear(row: ConfigEnemyData): boolean {
  const type = enemyType(row);
  if (type === EnemyType.Connect) return false;
  if (type !== EnemyType.TenTimes) return true;
  return GConfig.getWhole(Enum_Gb.TimesTen) === 1 && TData.getTenTimesStage() < GValue.EntityWorld.curLevel;
}

/** A place outside that edge of the view, in the enemy layer: `x` and `y` are drawn from ranges along and away from it. */
function beyondEdge(sys: EntityAddSys, side: number, x: Vec2, y: Vec2): Vec2 {
  const { ViewCenter: centre, Size_View: view } = GValue;
  const { x: dx, y: dy } = KVTools.getRandomVec2(x, y);
  if (side === Direction.Up) return sys.enemyNode.toLocal({ x: centre.x + dx, y: view.height + OUTSIDE + dy });
  if (side === Direction.Down) return sys.enemyNode.toLocal({ x: centre.x + dx, y: -OUTSIDE - dy });
  if (side === Direction.Left) return sys.enemyNode.toLocal({ x: -OUTSIDE - dx, y: centre.y + dy });
  if (side === Direction.Right) return sys.enemyNode.toLocal({ x: view.width + OUTSIDE + dx, y: centre.y + dy });
  return { x: 0, y: 0 };
}

export class EnemySpawner {
  private readonly parked: Node[] = [];

  constructor(private readonly sys: EntityAddSys) {}

  /** Makes nodes for coming enemies until so many are parked, no more than `most` at once. False when all are there. */
  fill(count: number, most: number): boolean {
    const missing = Math.min(most, count - this.parked.length);
    for (let i = 0; i < missing; i++) this.park(this.make());
    return missing > 0;
  }

  private make(): Node {
    const node = this.sys.poolMgr.getEnemy()!;
    node.get(EntityEnemy)!.preLoad();
    return node;
  }

  /** Keeps a node for the next enemy. Members of a ring boss come back from a ring that is about to go. */
  park(node: Node): void {
    if (this.parked.includes(node)) return;
    if (node.parent !== this.sys.enemyNode) this.sys.enemyNode.add(node);
    Object.assign(node, { ...OUT_OF_PLAY, active: false });
    this.parked.push(node);
  }

  /** Null for one that must not appear in this stage. */
  place(data: EnemyData, at: Vec2, mode: ShadowMode): EntityEnemy | null {
    const row = data.cData!;
    if (GValue.StageFailFinish) data.blood *= GValue.FailRatio;
    if (!mayAppear(row)) return null;
    let node = this.parked.pop();
    if (!node) {
      KVTools.error('缓存怪不足');
      node = this.make();
    }
    // turned before it is set up: some skills face the way in
    Object.assign(node, { x: at.x, y: at.y, z: 0, rotation: KVTools.random_int(0, 360), active: true });
    if (node.parent !== this.sys.enemyNode) this.sys.enemyNode.add(node);
    const enemy = node.get(EntityEnemy)!;
    // what the ring boss hung on its members
    enemy.shine.destroyChildren();
    enemy.init(data, this.sys.player, this.shadowOf(enemy, row.imageId, mode));
    return enemy;
  }

  /** A node keeps its shadow from life to life. */
  private shadowOf(enemy: EntityEnemy, imageId: number, mode: ShadowMode): Node {
    const { shadow } = enemy;
    if (!shadow) return this.createShadow(enemy.node, imageId, mode);
    if (!shadow.parent) this.sys.shadowNode.add(shadow);
    shadow.get(ShadowOwnerComponent)?.init(enemy.node, shadow, mode);
    Object.assign(shadow, { active: true, x: -1000, y: -1000 });
    shadow.getOrAdd(Sprite).frame = GValue.Atlas_Shadow.frame(shadowFrame(imageId));
    return shadow;
  }

  createShadow(owner: Node, imageId: number, mode: ShadowMode): Node {
    return addShadow(this.sys.shadowNode, owner, shadowFrame(imageId), mode);
  }

  /** In the area, or in one of the three zones around the upper half of the view. */
  addInArea(row: ConfigEnemyData, count: number, area?: Rect): EntityEnemy[] {
    return this.add(row, count, () => drawPoint(area ?? zones[KVTools.random_int(0, zones.length - 1)]!));
  }

  /** "monster,count*monster,count…", from beyond the edge to which the map travels. */
  addContinuous(group: string, area: Rect): EntityEnemy[] {
    const side = GValue.EntityWorld.mapMgr.curDirTag;
    const upright = side === Direction.Up || side === Direction.Down;
    const along = { x: area.x, y: area.x + area.width };
    const across = { x: area.y, y: area.y + area.height };
    const out = { x: 5, y: 30 };
    const place = () =>
      side > Direction.Right
        ? drawPoint(area)
        : beyondEdge(this.sys, side, upright ? along : out, upright ? out : across);
    return group.split('*').flatMap((entry) => {
      const { x: id, y: count } = KVTools.stringToPoint(entry, ',');
      const row = GConfig.getEnemyData(id);
      return row ? this.add(row, count, place, (enemy) => enemy.startGame()) : [];
    });
  }

  /** From beyond one edge of the view: 1 top, 2 bottom, 3 left, 4 right. */
  addPause(id: number, count: number, side: number, [x, y]: readonly Vec2[]): EntityEnemy[] {
    const row = this.row(id);
    if (!row || !x || !y) return [];
    return this.add(
      row,
      count,
      () => beyondEdge(this.sys, side, x, y),
      (enemy) => enemy.startGame(),
    );
  }

  addSleeping(id: number, at: Vec2, rotation: number): EntityEnemy | null {
    const row = this.row(id);
    const enemy = row ? this.place(drawRecord(row), at, ShadowMode.Enemy) : null;
    if (enemy) enemy.node.rotation = rotation;
    return enemy;
  }

  addThrown(id: number, heading: Vec2, at: Vec2): EntityEnemy | null {
    const row = this.row(id);
    const enemy = row ? this.place(drawRecord(row), at, ShadowMode.Enemy) : null;
    if (!enemy) return null;
    enemy.startGame();
    enemy.setCurDir(heading);
    enemy.isFresh = true;
    enemy.alive.after(SEEN, () => {
      enemy.isFresh = false;
    });
    GValue.EntityWorld.addEnemy(enemy);
    return enemy;
  }

  private row(id: number): ConfigEnemyData | undefined {
    const row = GConfig.getEnemyData(id);
    if (!row) KVTools.error('no monster row', id);
    return row;
  }

  private add(
    row: ConfigEnemyData,
    count: number,
    place: () => Vec2,
    finish?: (enemy: EntityEnemy) => void,
  ): EntityEnemy[] {
    const enemies: EntityEnemy[] = [];
    for (let i = 0; i < count; i++) {
      const enemy = this.place(drawRecord(row), place(), ShadowMode.Enemy);
      if (!enemy) continue;
      finish?.(enemy);
      enemies.push(enemy);
    }
    return enemies;
  }
}

export const shadowFrame = (skin: number): string => `se_${skinOf(skin).shadow}`;

/** A flat shadow that follows its owner. */
export function addShadow(layer: Node, owner: Node, frame: string, mode: ShadowMode): Node {
  const shadow = addImage(layer, frame, { name: 'shadow' }, GValue.Atlas_Shadow);
  shadow.getOrAdd(ShadowOwnerComponent).init(owner, shadow, mode);
  return shadow;
}

/** Adds enemies: picks their strength at random, places their groups, and keeps a pool of nodes. */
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
import { EntityEnemy } from '../enemy/EntityEnemy';
import { Direction, isDiagonal } from '../map/path';
import { ShadowMode, ShadowOwnerComponent } from '../world/ShadowOwnerComponent';
import type { EntityAddSys } from './EntityAddSys';

/** Distance from the view in `pickPointOutside`, before a random distance is added. */
const DISTANCE_OUTSIDE = 150;
/** Areas on the enemy layer. If `createInArea` gets no area, it picks one of these at random for each enemy. */
const zones: readonly Rect[] = [
  { x: -80, y: 1480, width: 800, height: 470 },
  { x: -500, y: 640, width: 300, height: 640 },
  { x: 840, y: 640, width: 300, height: 640 },
];

const makeRange = (least: number, most: number): Vec2 => ({ x: least, y: most });
const pickInRange = (range: Vec2) => KVTools.random_int(range.x, range.y);
const pickPoint = ({ x, y, width, height }: Rect): Vec2 =>
  KVTools.getRandomVec2(makeRange(x, x + width), makeRange(y, y + height));

/** Picks the values of one enemy at random from the ranges in its row. */
export function randomEnemyData(
  row: ConfigEnemyData,
  { bloodFactor = GValue.EdgeKnifeEnemyBloodFactor } = {},
): EnemyData {
  return Object.assign(new EnemyData(), {
    id: row.id,
    blood: pickInRange(row.blood) * bloodFactor,
    moveSpeed: pickInRange(row.speed),
    scale: pickInRange(row.size) / 100,
    adjustDuration: pickInRange(row.adjustDuration) / 10,
    cData: row,
  });
}

function specialTypeOf(row: ConfigEnemyData): EnemyType {
  const attributes = row.attr.map((id) => GConfig.getAttrData(id)?.attr);
  if (attributes.includes(EnemyAttr.Connect)) return EnemyType.Connect;
  return attributes.includes(EnemyAttr.TenTimes) ? EnemyType.TenTimes : EnemyType.Normal;
}

/** No code implements `Connect`, so enemies with it never appear. A ten-times enemy lets the player win ten times the
 *  gold, but does not appear in a stage that has offered this before, nor in an earlier stage. */
function mayAppear(row: ConfigEnemyData): boolean {
  const type = specialTypeOf(row);
  if (type === EnemyType.Connect) return false;
  if (type !== EnemyType.TenTimes) return true;
  return GConfig.getIntegerParameter(Enum_Gb.TimesTen) === 1 && TData.getTenTimesStage() < GValue.EntityWorld.curLevel;
}

/** A random position outside one edge of the view, on the enemy layer. `edge`: the direction in which this edge lies;
 *  `x`, `y`: ranges for the random part. */
function pickPointOutside(sys: EntityAddSys, edge: number, x: Vec2, y: Vec2): Vec2 {
  const { ViewCenter: centre, Size_View: view } = GValue;
  const { x: dx, y: dy } = KVTools.getRandomVec2(x, y);
  if (edge === Direction.Up) return sys.enemyNode.toLocal({ x: centre.x + dx, y: view.height + DISTANCE_OUTSIDE + dy });
  if (edge === Direction.Down) return sys.enemyNode.toLocal({ x: centre.x + dx, y: -DISTANCE_OUTSIDE - dy });
  if (edge === Direction.Left) return sys.enemyNode.toLocal({ x: -DISTANCE_OUTSIDE - dx, y: centre.y + dy });
  if (edge === Direction.Right)
    return sys.enemyNode.toLocal({ x: view.width + DISTANCE_OUTSIDE + dx, y: centre.y + dy });
  return { x: 0, y: 0 };
}

export class EnemySpawner {
  private readonly parked: Node[] = [];

  constructor(private readonly sys: EntityAddSys) {}

  /** Creates at most `most` nodes, until `count` are parked. False if none were missing. */
  addMissingToStock(count: number, most: number): boolean {
    const missing = Math.min(most, count - this.parked.length);
    for (let i = 0; i < missing; i++) this.park(this.createNode());
    return missing > 0;
  }

  private createNode(): Node {
    const node = this.sys.poolMgr.getEnemy()!;
    node.get(EntityEnemy)!.preLoad();
    return node;
  }

  /** Keeps a node for the next enemy. A member of the boss Circle returns from its ring to the enemy layer. */
  park(node: Node): void {
    if (this.parked.includes(node)) return;
    if (node.parent !== this.sys.enemyNode) this.sys.enemyNode.add(node);
    Object.assign(node, { ...OUT_OF_PLAY, active: false });
    this.parked.push(node);
  }

  /** `data` must be new, because its `blood` may be changed here. */
  createEnemy(data: EnemyData, at: Vec2, shadowMode: ShadowMode): EntityEnemy | null {
    const row = data.cData!;
    const isEasier = GValue.StageFailFinish; // after repeated losses
    if (isEasier) data.blood *= GValue.FailRatio;
    if (!mayAppear(row)) return null;

    let node = this.parked.pop();
    if (!node) {
      KVTools.error('缓存怪不足'); // "too few enemies in stock"
      node = this.createNode();
    }

    const { z } = skinOf(row.imageId);
    // this must come before `init`, in which some skills move the enemy to the start of its path and turn it
    Object.assign(node, { x: at.x, y: at.y, z, rotation: KVTools.random_int(0, 360), active: true });
    if (node.parent !== this.sys.enemyNode) this.sys.enemyNode.add(node);

    const enemy = node.get(EntityEnemy)!;
    enemy.weakestMark.destroyChildren(); // the mark of the boss Circle's weakest member
    enemy.init(data, this.sys.player, this.prepareShadow(enemy, row.imageId, shadowMode));
    return enemy;
  }

  /** Reuses the shadow that this node had for its last enemy, if there is one. */
  private prepareShadow(enemy: EntityEnemy, imageId: number, mode: ShadowMode): Node {
    const { shadow } = enemy;
    if (!shadow) return this.createShadow(enemy.node, imageId, mode);

    if (!shadow.parent) this.sys.shadowNode.add(shadow);
    shadow.get(ShadowOwnerComponent)?.init(enemy.node, shadow, mode);
    Object.assign(shadow, { active: true, x: -1000, y: -1000 }); // out of the view until it follows the enemy
    shadow.getOrAdd(Sprite).frame = GValue.Atlas_Shadow.frame(shadowFrame(imageId));
    return shadow;
  }

  createShadow(owner: Node, imageId: number, mode: ShadowMode): Node {
    return addShadow(this.sys.shadowNode, owner, shadowFrame(imageId), mode);
  }

  createInArea(row: ConfigEnemyData, count: number, area?: Rect): EntityEnemy[] {
    return this.addGroup(row, count, () => pickPoint(area ?? zones[KVTools.random_int(0, zones.length - 1)]!));
  }

  /** `group`: "id,count*id,count…". Enemies with a path appear on it, not at the position that is picked here. */
  addStreamGroup(group: string, area: Rect): EntityEnemy[] {
    const direction = GValue.EntityWorld.mapMgr.curDirTag;
    const pickPosition = () => {
      if (isDiagonal(direction)) return pickPoint(area);

      // enemies appear outside the edge towards which the view moves: the area only limits where along this edge
      const distanceFromEdge = makeRange(5, 30);
      const isTopOrBottom = direction === Direction.Up || direction === Direction.Down;
      const x = isTopOrBottom ? makeRange(area.x, area.x + area.width) : distanceFromEdge;
      const y = isTopOrBottom ? distanceFromEdge : makeRange(area.y, area.y + area.height);
      return pickPointOutside(this.sys, direction, x, y);
    };

    return group.split('*').flatMap((entry) => {
      const { x: id, y: count } = KVTools.stringToPoint(entry, ',');
      const row = GConfig.getEnemyData(id);
      return row ? this.addGroup(row, count, pickPosition, (enemy) => enemy.startGame()) : [];
    });
  }

  /** `edge`: the edge of the view behind which enemies without a path appear (1 top, 2 bottom, 3 left, 4 right). */
  addWaveGroup(id: number, count: number, edge: number, [x, y]: readonly Vec2[]): EntityEnemy[] {
    const row = this.findRow(id);
    if (!row || !x || !y) return [];
    return this.addGroup(
      row,
      count,
      () => pickPointOutside(this.sys, edge, x, y),
      (enemy) => enemy.startGame(),
    );
  }

  addSleeping(id: number, at: Vec2, rotation: number): EntityEnemy | null {
    const row = this.findRow(id);
    const enemy = row ? this.createEnemy(randomEnemyData(row), at, ShadowMode.Enemy) : null;
    if (enemy) enemy.node.rotation = rotation;
    return enemy;
  }

  /** Adds an enemy that a boss throws out. */
  addThrown(id: number, heading: Vec2, at: Vec2): EntityEnemy | null {
    const row = this.findRow(id);
    const enemy = row ? this.createEnemy(randomEnemyData(row), at, ShadowMode.Enemy) : null;
    if (!enemy) return null;

    enemy.startGame();
    enemy.setCurDir(heading);
    enemy.beHarmlessAtFirst();
    GValue.EntityWorld.addEnemy(enemy);
    return enemy;
  }

  private findRow(id: number): ConfigEnemyData | undefined {
    const row = GConfig.getEnemyData(id);
    if (!row) KVTools.error('no monster row', id);
    return row;
  }

  private addGroup(
    row: ConfigEnemyData,
    count: number,
    pickPosition: () => Vec2,
    onAdded?: (enemy: EntityEnemy) => void,
  ): EntityEnemy[] {
    const enemies: EntityEnemy[] = [];
    for (let i = 0; i < count; i++) {
      const enemy = this.createEnemy(randomEnemyData(row), pickPosition(), ShadowMode.Enemy);
      if (!enemy) continue;
      onAdded?.(enemy);
      enemies.push(enemy);
    }
    return enemies;
  }
}

export const shadowFrame = (skin: number): string => `se_${skinOf(skin).shadow}`;

export function addShadow(layer: Node, owner: Node, frame: string, mode: ShadowMode): Node {
  const shadow = addImage(layer, frame, { name: 'shadow' }, GValue.Atlas_Shadow);
  shadow.getOrAdd(ShadowOwnerComponent).init(owner, shadow, mode);
  return shadow;
}

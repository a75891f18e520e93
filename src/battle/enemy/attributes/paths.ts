import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import type { ConfigAttrData } from '../../../config/records/stages';
import type { Vec2 } from '../../../engine';
import { pointAlong, rotationFromDown, subtract, unitVector } from '../../motion/headings';
import { EnemyAttrBaseCom } from '../EnemyAttrBaseCom';
import type { EntityEnemy } from '../EntityEnemy';

/** Converts a path's points from fractions of the view to points on the map. From then on they scroll with the map. */
export function pathOnMap({ param }: ConfigAttrData, { node }: EntityEnemy): Vec2[] {
  const { width, height } = GValue.Size_View;
  // a minus may have an apostrophe in front of it
  const cells = param.replace(/['‘’]/g, '').split('#');
  return cells.map((cell) => {
    const { x, y } = KVTools.stringToPoint(cell, '*');
    return node.parent!.toLocal({ x: x * width, y: y * height });
  });
}

/** Base class of behaviours that move an enemy from point to point. Neither buffs nor the slow prop slow this down. */
export abstract class EnemyPathCom extends EnemyAttrBaseCom {
  protected trackArr: Vec2[] = [];
  /** Index of the point to which the enemy moves. It comes from the point before. */
  protected endIndex = 1;
  private curDir: Vec2 = { x: 0, y: 0 };

  override init(enemy: EntityEnemy, row: ConfigAttrData): void {
    super.init(enemy, row);
    this.trackArr = pathOnMap(row, enemy);
    if (this.trackArr.length < 2) KVTools.error(`轨迹移动点缺少${JSON.stringify(this.trackArr)}`);
  }

  /** Puts the enemy on the first point, and turns it to the second. */
  protected jumpToFirstPoint(): void {
    this.endIndex = 1;
    this.setPosition(this.trackArr[0]!);
    this.refreshDir();
  }

  protected refreshDir(): void {
    const from = this.trackArr.at(this.endIndex - 1); // -1 is the last point
    const to = this.trackArr[this.endIndex];
    if (!from || !to || this.trackArr.length < 2) return;
    this.curDir = unitVector(subtract(to, from));
    this.enemyEntity.moveCom.setCurDir(this.curDir, { atOnce: true });
    this.node.rotation = rotationFromDown(this.curDir); // the mover for `SpeedUp` would only turn gradually
  }

  /** Moves the enemy for one tick. True if it has reached the next point of the path. */
  protected walk(dt: number): boolean {
    const end = this.trackArr[this.endIndex]!;
    const { x: dirX, y: dirY } = this.curDir;
    const step = this.enemyEntity.data.moveSpeed * dt;
    const next = pointAlong(this.node, this.curDir, step);
    const hasReachedEnd =
      (dirX > 0 && next.x >= end.x) ||
      (dirX < 0 && next.x <= end.x) ||
      (dirY > 0 && next.y >= end.y) ||
      (dirY < 0 && next.y <= end.y);
    const cannotMove = step === 0 || (dirX === 0 && dirY === 0); // it then jumps to the next point
    const hasArrived = hasReachedEnd || cannotMove;

    this.node.rotation = rotationFromDown(this.curDir);
    this.setPosition(hasArrived ? end : next);
    return hasArrived;
  }

  private setPosition({ x, y }: Vec2): void {
    this.node.x = x;
    this.node.y = y;
  }
}

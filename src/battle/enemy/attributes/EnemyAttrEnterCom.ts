/** Moves the enemy into the view on a straight line. At the end of the line, this behaviour has nothing more to do. */
import { KVTools } from '../../../common/KVTools';
import type { ConfigAttrData } from '../../../config/records/stages';
import type { Vec2 } from '../../../engine';
import { pointAlong, rotationFromDown, subtract, unitVector } from '../../motion/headings';
import { EnemyAttrBaseCom } from '../EnemyAttrBaseCom';
import type { EntityEnemy } from '../EntityEnemy';
import { pathOnMap } from './paths';

export class EnemyAttrEnterCom extends EnemyAttrBaseCom {
  /** Where the line ends; null once the enemy is there. */
  private endPos: Vec2 | null = null;
  private curDir: Vec2 = { x: 0, y: 0 };

  override init(enemy: EntityEnemy, row: ConfigAttrData): void {
    super.init(enemy, row);
    const [start, end] = pathOnMap(row, enemy);
    this.endPos = end ?? null;
    if (!start || !end) {
      KVTools.error('入场属性错误', row.param);
      return;
    }

    this.curDir = unitVector(subtract(end, start));
    this.node.x = start.x;
    this.node.y = start.y;
    enemy.moveCom.setCurDir(this.curDir, { atOnce: true });
    this.node.rotation = rotationFromDown(this.curDir); // the mover for `SpeedUp` ignores `atOnce`
  }

  override updateGameLogic(dt: number): void {
    if (!this.endPos || !this.enemyEntity.moveAble) return;
    const step = this.enemyEntity.data.moveSpeed * dt;
    const toEnd = subtract(this.endPos, this.node);
    const arrives = step >= Math.hypot(toEnd.x, toEnd.y);

    const { x, y } = arrives ? this.endPos : pointAlong(this.node, this.curDir, step);
    this.node.x = x;
    this.node.y = y;
    if (arrives) this.endPos = null;
  }
}

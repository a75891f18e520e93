/** Moves the enemy into the view on a straight line. At the end of the line, this behaviour has nothing more to do. */
import { KVTools } from '../../../common/KVTools';
import type { ConfigAttrData } from '../../../config/records/stages';
import type { Vec2 } from '../../../engine';
import { pointAlong, rotationFromDown, subtract, unitVector } from '../../motion/headings';
import { EnemyAttrBaseCom } from '../EnemyAttrBaseCom';
import type { EntityEnemy } from '../EntityEnemy';
import { pathOnMap } from './paths';

export class EnemyAttrEnterCom extends EnemyAttrBaseCom {
  private endPos: Vec2 = { x: 0, y: 0 };
  private curDir: Vec2 = { x: 0, y: 0 };
  private moveAble = false;

  override init(enemy: EntityEnemy, row: ConfigAttrData): void {
    super.init(enemy, row);
    const [start, end] = pathOnMap(row, enemy);
    this.moveAble = !!start && !!end;
    if (!start || !end) {
      KVTools.error('入场属性错误', row.param);
      return;
    }

    this.endPos = end;
    this.curDir = unitVector(subtract(end, start));
    this.node.x = start.x;
    this.node.y = start.y;
    enemy.moveCom.setCurDir(this.curDir, { atOnce: true });
    this.node.rotation = rotationFromDown(this.curDir); // the mover for `SpeedUp` ignores `atOnce`
  }

  override updateGameLogic(dt: number): void {
    if (!this.moveAble || !this.enemyEntity.moveAble) return;
    const step = this.enemyEntity.data.moveSpeed * dt;
    const toEnd = subtract(this.endPos, this.node);
    this.moveAble = step < Math.hypot(toEnd.x, toEnd.y);

    const { x, y } = this.moveAble ? pointAlong(this.node, this.curDir, step) : this.endPos;
    this.node.x = x;
    this.node.y = y;
  }
}

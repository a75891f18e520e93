/** Rows of enemies, and cages, that are on the map of a rescue stage from the start. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { GConfig } from '../../config/GConfig';
import type { Vec2 } from '../../engine';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import type { Life } from '../enemy/Life';
import type { EntityAddSys } from '../spawn/EntityAddSys';
import { randomEnemyData } from '../spawn/enemies';

/** Width of a row of enemies in map units. The middle of the row has the same x as the first point of the path. */
const WIDTH = 540;
/** A row is removed only when it is farther than this below the view. */
const PASSED = 50;

export class RescueWave {
  private readonly rows: { y: number; enemies: { enemy: EntityEnemy; life: Life }[] }[] = [];

  constructor(id: number, start: Vec2, addSys: EntityAddSys) {
    const row = GConfig.getWaveEnemyData(id);
    if (!row) {
      KVTools.error('没有对应的波怪', id);
      return;
    }

    const left = start.x - WIDTH / 2;
    const columnWidth = WIDTH / Math.max(1, row.enemyCount - 1);
    const [firstKind, secondKind] = row.enemyId.map(GConfig.getEnemyData);
    row.place.forEach((columnsOfFirstKind, rowIndex) => {
      const y = row.startY + row.waveY * rowIndex;
      const enemies: { enemy: EntityEnemy; life: Life }[] = [];
      for (let column = 0; column < row.enemyCount; column++) {
        const columnInTable = column + 1;
        const kind = columnsOfFirstKind.includes(columnInTable) ? firstKind : secondKind;
        if (!kind) continue;
        const at = { x: left + columnWidth * column, y };
        const enemy = addSys._addEntityEnemy(randomEnemyData(kind, { bloodFactor: 1 }), at);
        if (!enemy) continue;
        GValue.EntityWorld.addEnemy(enemy);
        enemies.push({ enemy, life: enemy.untilDeath });
      }
      this.rows.push({ y, enemies });
    });

    for (const cage of row.cage) {
      const rowY = row.startY + row.waveY * (cage.wave - 1);
      addSys.addEntityCage(cage, { x: left + cage.x, y: rowY + cage.y });
    }
  }

  /** Removes the first row of enemies when the view has left it behind. These enemies drop nothing. */
  removePassedRow(mapY: number): void {
    const row = this.rows[0];
    if (!row || (mapY + row.y) * GValue.MapScale >= -PASSED / GValue.MapScale) return;

    this.rows.shift();
    for (const { enemy, life } of row.enemies) if (!life.ended) enemy.removeSelf();
  }
}

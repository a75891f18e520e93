/** Groups of enemies that sleep on the map until their wake points come into view, one group after the other. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { GConfig } from '../../config/GConfig';
import type { MapAreaEnemyData } from '../../config/mapRecords';
import type { Node, Vec2 } from '../../engine';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import type { Life } from '../enemy/Life';
import type { EntityAddSys } from '../spawn/EntityAddSys';

interface Sleeper {
  enemy: EntityEnemy;
  /** Ended if the enemy was killed before it was woken: the node may then belong to another enemy. */
  life: Life;
  wakeAt: Vec2;
}

export class Sleepers {
  private readonly groups: Sleeper[][] = [];

  add(group: MapAreaEnemyData, addSys: EntityAddSys): void {
    const row = GConfig.getMapAreaEnemyData(group.oId);
    if (!row) {
      KVTools.error(`地图区域怪无该配置:${group.id}`, group.oId);
      return;
    }

    const sleepers: Sleeper[] = [];
    for (const { id, pos, rotate, awakePos } of row.enemys) {
      const enemy = addSys.addSleepEnemys(id, { x: group.x + pos.x, y: group.y + pos.y }, rotate);
      const wakeAt = { x: group.x + awakePos.x, y: group.y + awakePos.y };
      if (enemy) sleepers.push({ enemy, life: enemy.untilDeath, wakeAt });
    }
    this.groups.push(sleepers);
  }

  /** Wakes enemies whose wake points are in view. A group must wait until nobody sleeps in the groups before it. */
  wakeInView(map: Node): void {
    const group = this.groups[0];
    if (!group) return;

    const origin = map.toWorld();
    // wake points are not scaled with the map
    const isDue = ({ wakeAt }: Sleeper) => KVTools.isInSreen({ x: origin.x + wakeAt.x, y: origin.y + wakeAt.y });
    const living = group.filter(({ life }) => !life.ended);
    const stillAsleep = living.filter((sleeper) => !isDue(sleeper));

    const world = GValue.EntityWorld;
    for (const { enemy } of living.filter(isDue)) {
      enemy.awake(world.player);
      world.addEnemy(enemy);
    }

    if (stillAsleep.length > 0) this.groups[0] = stillAsleep;
    else this.groups.shift();
  }
}

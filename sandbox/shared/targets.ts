/** Keeps up to `count` enemies in the view. They move about, and dead ones are replaced. */
import type { CEntityWorld } from '../../src/battle/world/CEntityWorld';
import { GValue } from '../../src/common/GValue';
import { EnemyMoveType } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import { ConfigEnemyData } from '../../src/config/records/stages';
import { engine } from '../../src/engine';

const ENEMY_ID = 999_998;

/**
 * The player's attack is read once, when this is called, so a later change to it leaves the
 * enemies' blood as it was. With an attack of 50 and 12 hits, `blood` is 600 and the row gets the
 * pair 300 and 600.
 */
export function keepEnemiesComing(world: CEntityWorld, count: number, hitsToKill = 12): void {
  const blood = hitsToKill * world.player.curAttack;
  const row = {
    id: ENEMY_ID,
    size: { x: 80, y: 110 },
    speed: { x: 60, y: 120 },
    adjustDuration: { x: 1, y: 1 },
    imageId: 104,
    moveType: EnemyMoveType.Elastic,
    blood: { x: blood / 2, y: blood },
  };
  GConfig.addEnemyData(Object.assign(new ConfigEnemyData(), row));

  const { addEntitySys } = world;
  world.every(0.4, () => {
    // Each run adds at most one enemy, so the view fills up gradually, and several deaths at once
    // take several runs to replace.
    if (world.Enemys.length >= count) return;

    const { width, height } = GValue.Size_View;
    // From 15% to 85% of the width and from 35% to 85% of the height, which keeps new enemies away
    // from the edges.
    const at = { x: width * (0.15 + 0.7 * engine.random()), y: height * (0.35 + 0.5 * engine.random()) };
    const angle = 2 * Math.PI * engine.random();
    const heading = { x: Math.cos(angle), y: Math.sin(angle) };
    addEntitySys.addBossFireEnemys(ENEMY_ID, heading, addEntitySys.enemyNode.toLocal(at));
  });
}

/** A stage without enemies, in which a test brings in its spiders. */
import type { CEntityBossSpider } from '../../../src/battle/boss/spider/CEntityBossSpider';
import { BossType } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { ConfigMapBossSpiderData } from '../../../src/config/records/bosses';
import { addLevel, type Battle, openWorld } from '../../support/battle';

export function addSpider(id: number, row: Partial<ConfigMapBossSpiderData> = {}): void {
  const usual = { type: BossType.Spider, hp: 1000, in_time: 0.5, in_pos: { x: 0, y: 900 } };
  GConfig.addMapBossSpiderData(Object.assign(new ConfigMapBossSpiderData(), usual, { id }, row));
}

export interface Arena extends Battle {
  /** Comes in and begins. */
  spider(id: number): CEntityBossSpider;
}

export function openArena(): Arena {
  addLevel({ level: 2, bossList: [BossType.Spider] });
  const battle = openWorld();
  battle.start();
  const { world } = battle;
  world.mapStop = true;
  Object.assign(world.player, { invincible: true, invincibleTime: 1000 });
  return {
    ...battle,
    spider(id) {
      const boss = world.addEntitySys.addBoss(BossType.Spider, id) as CEntityBossSpider;
      battle.seconds(2);
      boss.setBossBegin();
      return boss;
    },
  };
}

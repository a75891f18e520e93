/** Upgrade rows of second weapons for tests, and a stage in which the hero fights only with a second weapon. */
import { vi } from 'vitest';
import type { EntityEnemy } from '../../../src/battle/enemy/EntityEnemy';
import { Enum_Gb } from '../../../src/common/CommonEnum';
import { DWType } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { ConfigPropertyArmsSubData } from '../../../src/config/records/upgrades';
import { addLevel, addMonster, type Battle, openWorld } from '../../support/battle';

export function addUpgradeRow(fun: DWType, row: Partial<ConfigPropertyArmsSubData>): void {
  GConfig.addPropertyArmsSubData(Object.assign(new ConfigPropertyArmsSubData(), { fun, lv: 1 }, row));
}

export function addKnifeAndFireRows(): void {
  addUpgradeRow(DWType.Knife, { atk: 100 });
  addUpgradeRow(DWType.Fire, { atk: 33, var: '3.5*166' });
  GConfig.addGbData(Enum_Gb.PropDWParam + DWType.Knife - 1, '2');
  GConfig.addGbData(Enum_Gb.PropDWParam + DWType.Fire - 1, '2*2');
}

/** An enemy that stands still, and each amount of blood that it has lost. */
export interface Victim {
  enemy: EntityEnemy;
  lost: number[];
}
export interface Duel extends Battle {
  /** Adds an enemy at a position relative to the hero. */
  addEnemy(x: number, y: number, radius?: number, blood?: number): Victim;
}

/** Starts a stage in which the hero stands still, is invincible at first, and has only the second weapon. */
export function openDuel(weapon: DWType): Duel {
  addLevel({ level: 2 });
  const battle = openWorld({ record: { cur_sub: weapon } });
  battle.start();
  const { world } = battle;
  world.mapStop = true;
  Object.assign(world.player, { invincible: true, invincibleTime: 1000 });
  world.player.followPlayerOut.node.active = false;
  return {
    ...battle,
    addEnemy(x, y, radius = 20, blood = 100_000) {
      addMonster(900, { moveType: 4, blood: { x: blood, y: blood } });
      const hero = world.player.getPositionForMap();
      const enemy = world.addEntitySys.addBossFireEnemys(900, { x: 0, y: -1 }, { x: hero.x + x, y: hero.y + y })!;
      enemy.setRadius(radius);
      const lost: number[] = [];
      const change = enemy.bloodChange.bind(enemy);
      vi.spyOn(enemy, 'bloodChange').mockImplementation((by) => {
        lost.push(-by);
        change(by);
      });
      return { enemy, lost };
    },
  };
}

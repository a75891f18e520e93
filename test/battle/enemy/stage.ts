/** Opens a battle without enemies, which tests add. The view stands still unless `viewSpeed` is given. The hero has no
 *  knives and can't die. */
import type { EntityEnemy } from '../../../src/battle/enemy/EntityEnemy';
import type { DWType } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { ConfigAttrData, ConfigEnemyData } from '../../../src/config/records/stages';
import type { Vec2 } from '../../../src/engine';
import { addLevel, type Battle, openWorld } from '../../support/battle';
import { addUpgradeRow } from '../deputy/weapons';

export { frameTime, TICK } from '../../support/battle';

interface Options {
  /** The equipped second weapon, and the field `var` of its upgrade row. */
  weapon?: DWType | 0;
  weaponRow?: string;
  /** Fields of the map, such as its walls and blocks. */
  map?: object;
  /** How fast the view moves up, in map units per second. */
  viewSpeed?: number;
}

export interface Stage extends Battle {
  /** Adds an enemy with the given values at a position on the map, and starts it unless `start` is false. */
  add(
    row: Partial<ConfigEnemyData> & { skills?: [kind: number, param: string][] },
    at: Vec2,
    options?: { start: boolean },
  ): EntityEnemy;
}

/** The hero is at (360, 400). Positions on the map and in the view are the same until a test moves the map. */
export function openStage({ weapon = 0, weaponRow = '', map = {}, viewSpeed = 0 }: Options = {}): Stage {
  if (weapon) addUpgradeRow(weapon, { var: weaponRow });
  const path = [
    { x: 360, y: 0 },
    { x: 360, y: 2240 },
  ];
  addLevel({ level: 2, mapSpeedV: viewSpeed }, { vL: path, ...map });
  const battle = openWorld({ record: { cur_sub: weapon } });
  battle.start();

  const { world } = battle;
  const { player } = world;
  Object.assign(player, { invincible: true, invincibleTime: 1000 });
  player.followPlayerOut.node.active = false;
  player.node.y = 400;

  return {
    ...battle,
    add({ skills = [], ...row }, { x, y }, { start } = { start: true }) {
      const attr = skills.map(([kind, param], i) => {
        GConfig.addAttrData(Object.assign(new ConfigAttrData(), { id: 9000 + i, attr: kind, param }));
        return 9000 + i;
      });
      const usual = {
        size: { x: 100, y: 100 },
        blood: { x: 100, y: 100 },
        speed: { x: 60, y: 60 },
        hurtSpeed: 0.5,
        playerInSpeed: 1,
        imageId: 101,
      };
      const data = Object.assign(new ConfigEnemyData(), usual, { attr }, row);
      const [enemy] = world.addEntitySys.AddEnemy(data, 1, { x, y, width: 0, height: 0 });
      if (start) {
        world.addEnemy(enemy!);
        enemy!.startGame();
      }
      return enemy!;
    },
  };
}

/** Opens a stage without enemies, in which a test adds its bosses. The hero is invincible at first. */
import { vi } from 'vitest';
import type { Boss } from '../../../src/battle/boss/kinds';
import { BossType } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import { type BossRowOf, bossSections } from '../../../src/config/records/bosses';
import type { Node } from '../../../src/engine';
import { addLevel, openWorld } from '../../support/battle';

/** Adds a row to the table of a kind of boss. Its id is 1 unless `fields` has another. */
export function addRow<K extends BossType>(kind: K, ...fields: Partial<BossRowOf<K>>[]): void {
  const Row = bossSections[kind][1] as new () => BossRowOf<K>;
  const row = Object.assign(new Row(), { id: 1, type: kind }, ...fields);
  GConfig.bossTables[kind][row.id] = row;
}
export const addSpider = (id: number, row: Partial<BossRowOf<typeof BossType.Spider>> = {}) =>
  addRow(BossType.Spider, { id, hp: 1000, in_time: 0.5, in_pos: { x: 0, y: 900 } }, row);

export function openArena(kind: BossType, options?: Parameters<typeof openWorld>[0]) {
  addLevel({ level: 2, bossList: [kind] });
  const battle = openWorld(options);
  battle.start();
  const { engine, world } = battle;
  world.mapStop = true;
  Object.assign(world.player, { invincible: true, invincibleTime: 1000 });
  const ready = vi.fn();
  return {
    ...battle,
    /** The callback `onReady` of the bosses that `enter` adds. */
    ready,
    /** Adds the boss from the row `id`. */
    enter: <T extends Boss>(id = 1) => world.addEntitySys.addBoss(kind, id, ready) as T,
    nodesNamed(name: string): Node[] {
      const found: Node[] = [];
      engine.scenes.root.forEachInSubtree((node) => void (node.name === name && found.push(node)));
      return found;
    },
  };
}

/** A stage with nothing but snakes, of the rows and with the pictures of the game: heights set how far apart pieces are. */
import { existsSync, readFileSync } from 'node:fs';
import { vi } from 'vitest';
import type { CEntitySnake } from '../../../../src/battle/boss/snake/CEntitySnake';
import { BossType } from '../../../../src/common/Types';
import { Collider, type Node } from '../../../../src/engine';
import { tables } from '../../../../src/launcher/tables';
import { addLevel, openWorld } from '../../../support/battle';

const read = (path: string) => (existsSync(path) ? readFileSync(path) : null);
const rows = tables.find(({ path }) => path.endsWith('boss_merge'))!;

export function openPit(record = {}, css = { x: 720, y: 1280 }) {
  const battle = openWorld({ read, record, css });
  rows.fill(JSON.parse(readFileSync(`resources/${rows.path}.json`, 'utf8')));
  addLevel({ level: 2, bossList: [BossType.Snake] });
  battle.start();
  const { world } = battle;
  world.mapStop = true;
  Object.assign(world.player, { invincible: true, invincibleTime: 1000 });
  const ready = vi.fn();
  return {
    ...battle,
    ready,
    snake: (id: number) => world.addEntitySys.addBoss(BossType.Snake, id, ready) as unknown as CEntitySnake,
  };
}

/** Pieces that can touch, head first. */
export const pieces = (snake: CEntitySnake): Node[] =>
  snake.node
    .getAllBelow(Collider)
    .filter(({ tag }) => tag > 0)
    .sort((a, b) => a.tag - b.tag)
    .map(({ node }) => node);

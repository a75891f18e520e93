/** A stage for snakes, with the game's own table rows and images: the images set the distance between segments. */
import { existsSync, readFileSync } from 'node:fs';
import type { CEntitySnake } from '../../../../src/battle/boss/snake/CEntitySnake';
import { BossType } from '../../../../src/common/Types';
import { Collider, type Node } from '../../../../src/engine';
import { tables } from '../../../../src/launcher/tables';
import { openArena } from '../arena';

const read = (path: string) => (existsSync(path) ? readFileSync(path) : null);
const rows = tables.find(({ path }) => path.endsWith('boss_merge'))!;

export function openSnakeStage(record = {}, css = { x: 720, y: 1280 }) {
  rows.fill(JSON.parse(readFileSync(`resources/${rows.path}.json`, 'utf8')));
  const arena = openArena(BossType.Snake, { read, record, css });
  return { ...arena, snake: (id: number) => arena.enter<CEntitySnake>(id) };
}

/** Nodes of the living segments, head first. */
export const segmentNodes = (snake: CEntitySnake): Node[] =>
  snake.node
    .getAllInSubtree(Collider)
    .filter(({ tag }) => tag > 0)
    .sort((a, b) => a.tag - b.tag)
    .map(({ node }) => node);

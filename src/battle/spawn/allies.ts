import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { addNode } from '../../common/widgets/parts';
import type { Vec2 } from '../../engine';
import { type Ally, allyKinds } from '../ally/allies';
import type { EntityAddSys } from './EntityAddSys';

/** `comesToMerge` is only for the first ally, and `at` only for the fourth; the others fly in. */
type AllyOptions = { comesToMerge?: boolean; at?: Vec2 };

export function addAlly(
  sys: EntityAddSys,
  number: 1 | 2 | 3 | 4,
  id: number,
  { comesToMerge = false, at = { x: 0, y: 0 } }: AllyOptions = {},
): Ally | null {
  const kind = allyKinds[number];
  const row = kind.row(id);
  if (!row) {
    KVTools.error(`ally ${number} has no row ${id} in its table`);
    return null;
  }

  const node = addNode(sys[kind.layer], 'ally', { z: 1 });
  const ally = node.getOrAdd(kind.component);
  ally.init(row, comesToMerge, at);
  GValue.EntityWorld[kind.list].set(row.id, ally);
  return ally;
}

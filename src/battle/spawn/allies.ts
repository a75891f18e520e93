/** Allies that join the hero. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { classOf, Node, type Vec2 } from '../../engine';
import { type Ally, allyKinds } from '../ally/allies';
import type { EntityAddSys } from './EntityAddSys';

/** Null without a row, or for an ally that has not been built yet. */
export function addAlly(sys: EntityAddSys, number: 1 | 2 | 3 | 4, id: number, merge: boolean, at: Vec2): Ally | null {
  const kind = allyKinds[number];
  const row = kind?.row(id);
  if (!kind || !row || !classOf(kind.component)) {
    KVTools.error('no such ally', number, id);
    return null;
  }
  const node = new Node(kind.component);
  sys[kind.layer].add(node, 1);
  const ally = node.getOrAdd(kind.component) as Ally;
  ally.init(row, merge, at);
  GValue.EntityWorld[kind.list].set(row.id, ally);
  return ally;
}

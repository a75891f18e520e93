import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { BossType } from '../../common/Types';
import { addNode } from '../../common/widgets/parts';
import { GConfig } from '../../config/GConfig';
import type { Vec2 } from '../../engine';
import { bosses } from '../boss/bosses';
import { type Boss, type BossCallback, type BossRow, bossKindOf } from '../boss/kinds';
import { addKnifeBoss } from '../boss/knife/knifeBearer';
import type { EntityAddSys } from './EntityAddSys';

/** If the boss has no row, calls `onReady` at once, without a boss. A knife boss is added, but not returned. */
export function addBoss(
  sys: EntityAddSys,
  type: BossType,
  id: number,
  onReady: BossCallback,
  onCreated: BossCallback,
  thrown: { rotation: number; at: Vec2 } | null,
): Boss | null {
  const continueWithoutBoss = () => {
    onReady();
    return null;
  };
  if (type === BossType.Knife) return addKnifeBoss(sys, id, onReady, onCreated) ? null : continueWithoutBoss();
  const row = GConfig.getConfigBossData(type, id) as BossRow | null | undefined;
  if (!row) {
    KVTools.error(`boss type ${type} has no row ${id} in data/bosses/`);
    return continueWithoutBoss();
  }

  const kind = bossKindOf(type)!;
  const layer = sys[kind.layer];
  const node = addNode(layer, kind.name ?? '', { z: kind.z });
  const moveTo = (fromViewCentre: Vec2) => {
    const { ViewCenter: centre } = GValue;
    Object.assign(node, layer.toLocal({ x: centre.x + fromViewCentre.x, y: centre.y + fromViewCentre.y }));
  };
  if (kind.centred) moveTo({ x: 0, y: 0 });

  const boss = node.getOrAdd(bosses[type]);
  const movesIn = !thrown;
  boss.init(movesIn, row, onReady, onCreated);
  if (thrown) Object.assign(node, thrown.at, { rotation: thrown.rotation });
  else if (kind.place) moveTo(row[kind.place]!);
  return boss;
}

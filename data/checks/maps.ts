/** Checks that the hero can walk through each map, that the ground covers the view, and that images fit the stage. */
import { stringToNumber, stringToPoint } from '../../src/common/cells';
import { EnemyAttr, EnemyMoveType } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import type { MapData } from '../../src/config/mapRecords';
import type { ConfigEnemyData } from '../../src/config/records/stages';
import { hasOwnColor, skins } from '../../src/config/skins';
import { views } from '../stages/course';
import { catches } from '../stages/rules';
import { Ground, uncovered } from './ground';
import type { Fault, Rules } from './index';

/** Many maps have the same layout, so its slow check is made only once. */
const grounds = new Map<string, { ground: Ground; faults: readonly Fault[] }>();
function groundOf(map: MapData) {
  const key = JSON.stringify([map.bgW, map.bgH, map.vL, map.wL, map.bL]);
  let known = grounds.get(key);
  if (!known) {
    const ground = new Ground(map);
    known = { ground, faults: [...ground.faults()] };
    grounds.set(key, known);
  }
  return known;
}

/** Kinds of enemies that must look special, and the skins that they may have. */
const wearers: readonly (readonly [kind: number, skins: readonly number[]])[] = [
  [EnemyAttr.Vomit, [5]],
  [EnemyAttr.Thron, [10, 12, 102, 110, 111, 112]],
  [EnemyAttr.Gold, [101]],
  [EnemyAttr.TenTimes, [103]],
];

/** Yields all monsters with their stage, which is part of the id: 10701 and 10751 belong to stage 7. */
function* monsters(): Generator<[level: number, monster: ConfigEnemyData]> {
  for (const monster of Object.values(GConfig.EnemyDict)) {
    const { id } = monster;
    yield [id > 100_000 ? Math.floor(id / 1000) - 100 : Math.floor(id / 100) - 100, monster];
  }
}
const thresholds = (level: number) => stringToNumber(GConfig.getLevelData(level)?.enemyColor ?? '', '*');

export const mapRules: Rules = {
  *'the way leads up, right or left to one stone at its end'({ maps }): Generator<Fault> {
    for (const [level, { vL, wL, bL }] of maps) {
      const legs = vL.slice(1).map((to, i) => ({ x: to.x - vL[i]!.x, y: to.y - vL[i]!.y }));
      if (legs.length === 0 || legs.some(({ x, y }) => (x === 0) === (y === 0))) yield `map_${level} vL: no way`;
      else if (legs[0]!.y < 0) yield `map_${level} vL: it begins downwards`;
      const [end, last] = [vL.at(-1)!, legs.at(-1)!];
      const stones = wL.filter(({ ty }) => ty === 2);
      const [stone] = stones;
      if (!stone || stones.length > 1) yield `map_${level} wL: ${stones.length} end stones`;
      else {
        const kind = last.x === 0 ? 0 : last.x > 0 ? 3 : 2;
        const off = Math.abs(stone.x - end.x) + Math.abs(stone.y - end.y);
        if (stone.dr !== kind || Math.abs(off - (kind === 0 ? 700 : 400)) > 50)
          yield `map_${level} wL: its end stone is not ahead`;
      }
      for (const { dr, cL } of wL)
        if (dr === 5 && (cL.length < 1 || cL.length > 2)) yield `map_${level} wL: a rock of ${cL.length}`;
      for (const { id } of bL) if (id < 1 || id > 6) yield `map_${level} bL: no block ${id}`;
    }
  },

  *'the ground covers all that a view can show'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) if (uncovered(map)) yield `map_${level}: bare ground in view`;
  },

  *'a hero can walk from start to end and is never caught'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) for (const fault of groundOf(map).faults) yield `map_${level}: ${fault}`;
  },

  *'no block holds the hero where the view stands'({ maps }): Generator<Fault> {
    for (const [level, map] of maps)
      for (const halt of map.pL)
        for (const block of map.bL)
          if (catches(map, block, halt)) yield `map_${level} pL ${halt.id}: a block at ${block.x}*${block.y} holds him`;
  },

  *'guards have open ground, and stand within reach'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) {
      const { ground } = groundOf(map);
      for (const { x, y, oId } of map.pL) {
        const ids = oId.flatMap(
          (id) =>
            GConfig.getPauseData(id)
              ?.enemyArr.flat()
              .map((entry) => entry.x) ?? [],
        );
        for (const id of new Set(ids)) {
          const skills = GConfig.getEnemyData(id)?.attr.map((skill) => GConfig.getAttrData(skill)) ?? [];
          const onPath = skills.some((skill) => skill?.attr === EnemyAttr.Enter || skill?.attr === EnemyAttr.TrackOnce);
          if (onPath && map.bL.length > 0) yield `map_${level}: moster ${id} may stand in a block`;
          const enter = skills.find((skill) => skill?.attr === EnemyAttr.Enter);
          if (!enter) continue;
          const end = stringToPoint(enter.param.split('#')[1] ?? '', '*');
          const at = { x: x + (end.x - 0.5) * 2 * views.most.x, y: y + (end.y - 0.5) * 2 * views.most.y };
          if (!ground.near(at, 150)) yield `map_${level}: moster ${id} out of reach`;
        }
      }
    }
  },

  *'round rocks stand in the way only of a crowd that bounces off them'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) {
      const free = map.wL.filter(({ dr, wt }) => dr === 5 && wt < 200);
      const crowd = map.cL.map(({ oId }) => GConfig.getEnemyConData(oId)?.enemy.split(',')[0] ?? '');
      const chasing = crowd.filter((id) => GConfig.getEnemyData(Number(id))?.moveType !== EnemyMoveType.Elastic);
      if (free.length > 0 && chasing.length > 0) yield `map_${level}: moster ${chasing[0]} would walk under a rock`;
    }
  },

  *'a level looks like its kind'({ maps }): Generator<Fault> {
    for (const [level, { wL, bL, iL }] of maps) {
      const row = GConfig.getLevelData(level);
      if (!row) continue;
      const gold = row.gold === 1;
      if ((row.bgId === 5) !== gold) yield `level ${level}, bId: ${row.bgId}`;
      if (gold && (bL.length > 0 || wL.some(({ dr }) => dr > 3)))
        yield `map_${level}: the vault has only straight walls`;
      const vault = iL.length === 4 && iL.every(({ id, sx }) => id === 1 && sx === 2);
      if (iL.length > 0 && !(gold && vault)) yield `map_${level} iL: no such decoration`;
      if (row.type === 1 && row.bossIcon !== level) yield `level ${level}, bossI: ${row.bossIcon}`;
    }
  },

  *'monsters wear their skins'(): Generator<Fault> {
    for (const [, { id, imageId, attr }] of monsters()) {
      const kinds = attr.map((skill) => GConfig.getAttrData(skill)?.attr);
      if (skins[imageId]?.child !== false) yield `moster ${id}, img: ${imageId}`;
      for (const [kind, worn] of wearers)
        if (kinds.includes(kind) && !worn.includes(imageId)) yield `moster ${id}, img: ${imageId} with kind ${kind}`;
    }
  },

  *'all six tints show in every ten levels, and none ends'(): Generator<Fault> {
    const shown = new Map<number, Set<number>>();
    for (const [level, { id, imageId, blood }] of monsters()) {
      if (hasOwnColor(imageId)) continue;
      const steps = thresholds(level);
      if (blood.y > steps.at(-1)!) yield `moster ${id}, bld: ${blood.y} is beyond the last tint`;
      const ten = Math.ceil(level / 10);
      const tint = (value: number) => steps.findIndex((step) => value <= step);
      const tints = shown.get(ten) ?? new Set();
      for (let i = tint(blood.x); i <= tint(blood.y); i++) tints.add(i);
      shown.set(ten, tints);
    }
    for (const [ten, tints] of shown)
      if (ten > 1 && tints.size < 6) yield `levels ${10 * ten - 9} to ${10 * ten}: only ${tints.size} tints`;
  },
};

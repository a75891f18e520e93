/** Checks that every stage can be finished: enemies come, can be reached and leave, and the view gets to every stop. */
import { stringToNumber } from '../../src/common/cells';
import { EnemyAttr, EnemyMoveType, StageType } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import type { MapData } from '../../src/config/mapRecords';
import type { ConfigEnemyData } from '../../src/config/records/stages';
import type { Vec2 } from '../../src/engine';
import { expected, hitsPerSecond } from '../balance';
import { views } from '../stages/course';
import { alongWay, apart, longestAlone, mostAtOnce, path, seenAt, skill, stepsOf } from './crowd';
import type { Data, Fault, Rules } from './index';

const kindsOf = ({ attr }: ConfigEnemyData) => attr.map((id) => GConfig.getAttrData(id)?.attr ?? 0);

const { Enter, Track, TrackOnce, Connect, TenTimes, bulScreen, Split, Doctor, RanDir } = EnemyAttr;
const paths: readonly number[] = [Enter, Track, TrackOnce];

/** The second point of the path and the first stop must be this far from the first point: there the first view ends. */
const begin = { up: 870, side: 500 };

const pausesOf = (map: MapData) => [...map.pL.flatMap(({ oId }) => oId), ...(map.bP?.oId ?? [])];
export const endings: Rules = {
  *'a pause row has a wait for each group, two ranges, and an enemy in its last group'(): Generator<Fault> {
    for (const { id, enemyArr, duration, size } of Object.values(GConfig.PauseDict)) {
      if (duration.length !== enemyArr.length)
        yield `pause ${id}, in: ${duration.length} waits, ${enemyArr.length} groups`;
      if (size.length !== 2) yield `pause ${id}, are: ${size.length} ranges`;
      const last = enemyArr.at(-1)!.filter(({ x, y }) => {
        const monster = GConfig.getEnemyData(x);
        return y > 0 && monster && !kindsOf(monster).some((kind) => kind === TenTimes || kind === Connect);
      });
      if (last.length === 0) yield `pause ${id}, mo: its last group may bring nobody`;
    }
    for (const monster of Object.values(GConfig.EnemyDict))
      if (kindsOf(monster).includes(Connect)) yield `moster ${monster.id}, fun: kind ${Connect} never comes`;
  },

  *'every enemy moves: by itself, or along a path'(): Generator<Fault> {
    for (const monster of Object.values(GConfig.EnemyDict)) {
      const { id, moveType, speed } = monster;
      const kinds = kindsOf(monster);
      const onPath = kinds.some((kind) => paths.includes(kind));
      if (speed.x <= 0) yield `moster ${id}, spd: it stands`;
      // an enemy that speeds up never turns by itself, so it leaves the view only along a path
      const needsPath = moveType === 0 || moveType === EnemyMoveType.SpeedUp;
      const leaves = kinds.includes(TrackOnce) || (moveType === 0 && kinds.includes(Enter));
      if (needsPath ? !leaves : onPath) yield `moster ${id}, mov: ${moveType} with kinds ${kinds.join()}`;
      if (moveType > EnemyMoveType.SpeedUp) yield `moster ${id}, mov: ${moveType}`;
    }
    for (const { id, attr, param } of Object.values(GConfig.AttrDict))
      if (attr === RanDir && stringToNumber(param, '*').length !== 2) yield `skill ${id}, ver: not two numbers`;
  },

  *'who holds a place comes only while the view stands'(): Generator<Fault> {
    for (const { id, enemy } of Object.values(GConfig.EnemyConDict))
      for (const [monster] of stepsOf(enemy).flat()) {
        const kinds = kindsOf(GConfig.getEnemyData(monster) ?? ({ attr: [] } as never));
        if (kinds.includes(Enter) || kinds.includes(Track)) yield `suc ${id}, com: ${monster} stays behind`;
      }
  },

  *'paths end where they should'(): Generator<Fault> {
    const outside = ({ x, y }: Vec2) => x <= 0 || x >= 1 || y <= 0 || y >= 1;
    for (const { id, attr, param } of Object.values(GConfig.AttrDict)) {
      if (!paths.includes(attr)) continue;
      const points = path(param);
      if (points.length < 2 || (attr === Enter && points.length > 2)) yield `skill ${id}, ver: ${points.length} points`;
      if (attr === Enter && outside(points[1] ?? { x: 0, y: 0 })) yield `skill ${id}, ver: it ends outside the view`;
      if (attr === TrackOnce && !outside(points.at(-1)!)) yield `skill ${id}, ver: it vanishes inside the view`;
    }
    for (const monster of Object.values(GConfig.EnemyDict)) {
      const track = skill(monster, Track);
      if (!track) continue;
      const enter = skill(monster, Enter);
      const [end, start] = [path(enter?.param ?? '')[1], path(track.param)[0]!];
      if (!end || Math.abs(end.x - start.x) * views.least.x > 2.5 || Math.abs(end.y - start.y) * views.least.y > 2.5)
        yield `moster ${monster.id}, fun: its round does not begin where it comes in`;
    }
  },

  *'who cannot be cut leaves by bouncing, and the young of who splits can move'(): Generator<Fault> {
    for (const monster of Object.values(GConfig.EnemyDict)) {
      const kinds = kindsOf(monster);
      if (kinds.includes(bulScreen) && monster.moveType !== EnemyMoveType.Elastic)
        yield `moster ${monster.id}, mov: ${monster.moveType} never leaves`;
      if (kinds.includes(Split) && monster.moveType === 0)
        yield `moster ${monster.id}, mov: 0 splits into standing ones`;
    }
  },

  *'a healer gives back less than half of what the player deals'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) {
      const ids = pausesOf(map).flatMap(
        (id) =>
          GConfig.getPauseData(id)
            ?.enemyArr.flat()
            .map(({ x }) => x) ?? [],
      );
      const streams = map.cL.flatMap(({ oId }) => stepsOf(GConfig.getEnemyConData(oId)?.enemy ?? '').flat());
      const monsters = [...new Set([...ids, ...streams.map(([id]) => id)])].map((id) => GConfig.getEnemyData(id)!);
      for (const healer of monsters) {
        const row = healer && skill(healer, Doctor);
        if (!row) continue;
        const [, count, time, rest, percent] = stringToNumber(row.param, '*') as [
          number,
          number,
          number,
          number,
          number,
        ];
        const fullest = Math.max(...monsters.filter((other) => other !== healer).map(({ blood }) => blood.y));
        const given = (count * percent * fullest * time) / 100 / (time + rest);
        if (given >= (expected(level).attack * hitsPerSecond(9)) / 2)
          yield `moster ${healer.id}, fun: it heals too much`;
      }
    }
  },

  *'stops lie on the way in their order, and every stream begins before the last'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) {
      const at = map.pL.map((point) => alongWay(map, point));
      for (const [i, distance] of at.entries()) {
        if (distance === null) yield `map_${level} pL ${map.pL[i]!.id}: beside the way`;
        else if (distance < (at[i - 1] ?? 0)) yield `map_${level} pL ${map.pL[i]!.id}: before the one in front of it`;
      }
      const end = map.boss ? alongWay(map, map.boss) : at.at(-1);
      for (const area of map.cL)
        if ((seenAt(map, area, views.least) ?? Number.POSITIVE_INFINITY) >= (end ?? 0))
          yield `map_${level} cL ${area.id}: seen only after the last stop`;
    }
  },

  *'nothing lies behind the first view'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) {
      const [start, second] = map.vL as [Vec2, Vec2];
      const least = start.x === second.x ? begin.up : begin.side;
      if (apart(start, second) < least) yield `map_${level} vL: the second point lies behind the first view`;
      const first = map.pL[0] ?? map.boss;
      if (!first) yield `map_${level}: neither a stop nor a boss`;
      else if ((alongWay(map, first) ?? 0) < least) yield `map_${level}: its first stop lies behind the first view`;
    }
  },

  *'a boss waits at the end, with no stop before it'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) {
      if (map.bP && (!map.boss || map.bP.oId.length === 0 || !GConfig.getMapBossData(map.boss.oId)?.pause))
        yield `map_${level} bP: there is nothing to wait for`;
      if ((GConfig.getLevelData(level)?.type === StageType.Boss) !== (map.boss !== null))
        yield `map_${level} boss: not like its level`;
      if (!map.boss) continue;
      if (map.pL.length > 0) yield `map_${level} pL: a stop before the boss`;
      const off = apart(map.vL.at(-1)!, map.boss);
      if (off < 1 || off > 3) yield `map_${level} boss: ${off} from the end of the way`;
    }
  },

  *'no more enemies at once than are kept ready'({ maps }: Data): Generator<Fault> {
    for (const [level, map] of maps) {
      const [most, ready] = [mostAtOnce(level, map), map.boss ? 10 : 60];
      if (most > ready) yield `map_${level}: ${most} enemies at once`;
    }
  },

  *'somebody always comes within eight seconds'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) {
      const alone = longestAlone(level, map);
      if (alone >= 8) yield `map_${level}: nobody for ${alone.toFixed(1)} seconds`;
    }
  },
};

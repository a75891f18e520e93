/** Checks that stages can come to their end: for example, that every enemy moves, and that stops lie on the path. */
import { stocks } from '../../src/battle/spawn/EntityAddSys';
import { exactNumbers, stringToNumber } from '../../src/common/cells';
import { EnemyAttr, EnemyMoveType, StageType } from '../../src/common/Types';
import { GConfig } from '../../src/config/GConfig';
import type { MapData } from '../../src/config/mapRecords';
import type { ConfigAttrData, ConfigEnemyData } from '../../src/config/records/stages';
import { skinOf } from '../../src/config/skins';
import type { Vec2 } from '../../src/engine';
import { hitsPerSecond, planFor } from '../balance';
import { halfViews, manhattanDistance } from '../stages/course';
import { LEAST_AFTER_FIRST_BEND } from '../stages/rules';
import {
  distanceOnPath,
  distanceWhenSeen,
  longestTimeWithoutEnemies,
  mostEnemiesAtOnce,
  readGroups,
  readPoints,
  skillOfKind,
} from './crowd';
import type { Data, Fault, Rules } from './index';

/**
 * An id whose row is missing counts as kind 0, so the result has one entry for each id in `attr`.
 */
const skillKindsOf = ({ attr }: ConfigEnemyData) => attr.map((id) => GConfig.getAttrData(id)?.attr ?? 0);

/**
 * The kinds that rules below test by name; the table of number counts spells them out in full
 * instead.
 */
const { Enter, Track, TrackOnce, Connect, TenTimes, bulScreen, Split, Doctor } = EnemyAttr;
/**
 * For these kinds `param` is a list of points with # between them, each point being two numbers
 * with * between them. Typed as plain numbers, so that `includes` accepts the `attr` of a row.
 */
const pathSkills: readonly number[] = [Enter, Track, TrackOnce];

/** How many numbers the game reads for a skill of each kind. A path has this many for each of its points. */
const numberCounts: Readonly<Record<EnemyAttr, number>> = {
  [EnemyAttr.Normal]: 0,
  [EnemyAttr.Sleep]: 2,
  [EnemyAttr.Gold]: 1,
  [EnemyAttr.RanDir]: 2,
  [EnemyAttr.Thron]: 4,
  [EnemyAttr.bulScreen]: 1,
  [EnemyAttr.Doctor]: 5,
  [EnemyAttr.Connect]: 0,
  [EnemyAttr.Split]: 3,
  [EnemyAttr.Vomit]: 5,
  [EnemyAttr.Enter]: 2,
  [EnemyAttr.Track]: 2,
  [EnemyAttr.InitDir]: 0,
  [EnemyAttr.TrackOnce]: 2,
  [EnemyAttr.SplitMin]: 0,
  [EnemyAttr.TenTimes]: 0,
};

/** If both points of the skill `Enter` are equal, it is no path: it only says where the enemy starts. */
const isStart = ({ attr, param }: ConfigAttrData) => {
  // The points are compared as text: "0.5*1.2#0.5*1.2" is a start, but "0.5*1.2#0.50*1.2" counts
  // as a path. With a single point `to` is undefined, so that isn't a start either, and the rule
  // on paths reports it.
  const [from, to, ...others] = param.split('#');
  return attr === Enter && from === to && others.length === 0;
};
/**
 * Returns the path kinds of an enemy, without skills that only say where it starts. Rules that use
 * this therefore treat an enemy with just a start as one without a path.
 */
const pathKindsOf = ({ attr }: ConfigEnemyData) =>
  attr.flatMap((id) => {
    const skill = GConfig.getAttrData(id);
    return skill && pathSkills.includes(skill.attr) && !isStart(skill) ? [skill.attr] : [];
  });

/** Least distance from the start of the path to the first bend and to the first stop: both must lie beyond the middle
 *  of the first view, even of the largest one. */
const leastDistance = { up: 870, side: 500 };

const USUAL_KNIFE_COUNT = 9;
/**
 * In seconds; a gap of exactly 8 is already reported. The title of the last rule names the number
 * in words, so change both together.
 */
const LONGEST_EMPTY_VIEW = 8;

/**
 * Rows of `pause` for the stops, then those for the waves of the boss fight. An id may occur
 * twice; `monstersOf` drops such repeats with its set.
 */
const pauseIdsOf = (map: MapData) => [...map.pL.flatMap(({ oId }) => oId), ...(map.bP?.oId ?? [])];

/**
 * Collects the enemies that stops, boss waves and streams of a map bring. Each one is listed once,
 * however many groups name it, and the counts in the groups play no part.
 */
function monstersOf(map: MapData): ConfigEnemyData[] {
  const pauses = pauseIdsOf(map).map((id) => GConfig.getPauseData(id));
  const idsAtStops = pauses.flatMap((pause) => pause?.enemyArr.flat().map(({ x: id }) => id) ?? []);
  const groups = map.cL.flatMap(({ oId }) => readGroups(GConfig.getEnemyConData(oId)?.enemy ?? '').flat());
  const ids = new Set([...idsAtStops, ...groups.map(([id]) => id)]);
  return [...ids].map((id) => GConfig.getEnemyData(id)!);
}

/**
 * Each key states a rule in words, and its generator yields one fault for each breach it finds, so
 * nothing is checked until a caller iterates it. Rules without a parameter go through whole tables
 * of `GConfig`, even rows that no map uses; the others go through the maps.
 */
export const endings: Rules = {
  *'a row of pause has a time for each group, two ranges, and an enemy that always comes in its last group'(): Generator<Fault> {
    for (const { id, enemyArr, duration, size } of Object.values(GConfig.PauseDict)) {
      // Time i belongs to group i. The simulation in `crowd` takes a missing time as 0, so a list
      // that is too short would pass unnoticed there.
      if (duration.length !== enemyArr.length)
        yield `pause ${id}, in: the number of times is ${duration.length}, but mo has ${enemyArr.length} groups`;
      if (size.length !== 2) yield `pause ${id}, are: there must be two ranges, not ${size.length}`;

      // A count of 0, an id without a row, or a skill of kind `TenTimes` or `Connect` each mean
      // that the group can't rely on this enemy.
      const alwaysComes = ({ x: monsterId, y: count }: Vec2) => {
        const monster = GConfig.getEnemyData(monsterId);
        return count > 0 && monster && !skillKindsOf(monster).some((kind) => kind === TenTimes || kind === Connect);
      };
      // One such enemy is enough, whatever else is in the group. Earlier groups aren't tested.
      if (!enemyArr.at(-1)!.some(alwaysComes))
        yield `pause ${id}, mo: its last group could end up empty; add an enemy that always comes`;
    }

    for (const monster of Object.values(GConfig.EnemyDict))
      if (skillKindsOf(monster).includes(Connect))
        yield `moster ${monster.id}, fun: the game never brings enemies with a skill of kind ${Connect}`;
  },

  *'every enemy moves: by itself, or along a path'(): Generator<Fault> {
    for (const monster of Object.values(GConfig.EnemyDict)) {
      const { id, moveType, speed } = monster;
      if (speed.x <= 0) yield `moster ${id}, spd: the speed must be above 0`;

      const kinds = pathKindsOf(monster);
      const hasPath = kinds.length > 0;
      // `TrackOnce` suffices for both move types that need a path, but `Enter` only for 0: an
      // enemy that speeds up and has just `Enter` is reported. `Track` alone never suffices, as it
      // needs an entrance before it.
      const hasNeededPath = kinds.includes(TrackOnce) || (moveType === 0 && kinds.includes(Enter));
      // an enemy that speeds up never turns by itself, so it needs a path
      const needsPath = moveType === 0 || moveType === EnemyMoveType.SpeedUp;
      if (needsPath && !hasNeededPath) yield `moster ${id}, mov: ${moveType} needs a skill with a path`;
      // A start with two equal points isn't in `kinds`, so enemies that move by themselves may
      // have one.
      if (!needsPath && hasPath) yield `moster ${id}, mov: with a path it must be 0 or 3, not ${moveType}`;
      if (moveType > EnemyMoveType.SpeedUp) yield `moster ${id}, mov: must be from 0 to 3, not ${moveType}`;
    }
  },

  *'a skill has all numbers that the game reads'(): Generator<Fault> {
    for (const { id, attr, param } of Object.values(GConfig.AttrDict)) {
      const count = numberCounts[attr as EnemyAttr];
      // Skips kinds that need no numbers as well as kinds that the table doesn't know.
      if (!count) continue;

      // A path is checked point by point: "0.5*1.2#0.5" gives two groups, and only the second is
      // reported because it has one number instead of two. Other skills are checked as one text.
      const groups = pathSkills.includes(attr) ? param.split('#') : [param];
      const wanted = count === 1 ? 'a number' : `${count} numbers with * between them`;
      for (const group of groups)
        if (!exactNumbers(group, count)) yield `skill ${id}, ver: "${group}" must be ${wanted}`;
    }
  },

  *'enemies that take a position in the view come only while the view stands still'(): Generator<Fault> {
    for (const { id, enemy } of Object.values(GConfig.EnemyConDict))
      for (const [monster] of readGroups(enemy).flat()) {
        // An id without a row gets an empty list of skills, so it has no path kinds and causes no
        // fault here.
        const kinds = pathKindsOf(GConfig.getEnemyData(monster) ?? ({ attr: [] } as never));
        // `TrackOnce` is allowed in streams, because such a path leads out of the view anyway. An
        // `Enter` that is only a start passes too, since `pathKindsOf` leaves it out.
        if (kinds.includes(Enter) || kinds.includes(Track))
          yield `suc ${id}, com: ${monster} would stay behind when the view moves on; let it come in a row of pause`;
      }
  },

  *'the path of an enemy has two points or more, and ends where it should'(): Generator<Fault> {
    // Points are fractions of the view, from 0 to 1 on both axes. The edge itself counts as
    // outside, so x = 1 is a valid end for `TrackOnce` but not for `Enter`.
    const isOutside = ({ x, y }: Vec2) => x <= 0 || x >= 1 || y <= 0 || y >= 1;
    for (const skill of Object.values(GConfig.AttrDict)) {
      const { id, attr, param } = skill;
      if (!pathSkills.includes(attr) || isStart(skill)) continue;
      const points = readPoints(param);
      if (points.length < 2 || (attr === Enter && points.length > 2))
        yield `skill ${id}, ver: there must be ${attr === Enter ? 'two' : 'at least two'} points, not ${points.length}`;
      // If the second point is missing, the fallback lies on the edge and so counts as outside: an
      // `Enter` with one point gets this fault besides the one about the number of points.
      if (attr === Enter && isOutside(points[1] ?? { x: 0, y: 0 }))
        yield `skill ${id}, ver: the path must end inside the view (both numbers between 0 and 1)`;
      // Only the last point matters; the points before it may lie anywhere.
      if (attr === TrackOnce && !isOutside(points.at(-1)!))
        yield `skill ${id}, ver: the path must end outside the view, because the enemy disappears there`;
    }

    for (const monster of Object.values(GConfig.EnemyDict)) {
      const round = skillOfKind(monster, Track);
      if (!round) continue;
      const entrance = skillOfKind(monster, Enter);
      // Undefined if the enemy has no `Enter`. Then `isNear` is falsy on both axes, so a `Track`
      // without an entrance is reported as well.
      const entranceEnd = readPoints(entrance?.param ?? '')[1];
      const roundStart = readPoints(round.param)[0]!;
      // The difference is a fraction of the whole view but is multiplied by half of it, so the
      // product is half the gap in map units: gaps of up to 5 units on each axis pass.
      const isNear = (axis: 'x' | 'y') =>
        entranceEnd && Math.abs(entranceEnd[axis] - roundStart[axis]) * halfViews.least[axis] <= 2.5;
      if (!isNear('x') || !isNear('y'))
        yield `moster ${monster.id}, fun: the path of kind ${Track} must begin where that of kind ${Enter} ends`;
    }
  },

  *'enemies with a path or a start of their own come from outside the view'(): Generator<Fault> {
    for (const { id, attr, imageId, size } of Object.values(GConfig.EnemyDict))
      for (const skill of attr.map((skillId) => GConfig.getAttrData(skillId)!)) {
        if (skill.attr !== Enter && skill.attr !== TrackOnce) continue;

        // in larger views the enemy starts further outside, because the point is a fraction of the view
        const { x, y } = readPoints(skill.param)[0]!;
        const [width, height] = [2 * halfViews.least.x, 2 * halfViews.least.y];
        // Each term is how far the point lies beyond one side, and negative if it is on the inner
        // side. With a width of 600, x = 1.1 is 60 outside on the right. Beyond a corner the
        // larger of the two distances counts, not the diagonal.
        const distanceOutside = Math.max(-x * width, (x - 1) * width, -y * height, (y - 1) * height);

        // on a path the enemy flies in at once, so half of its radius may show at first
        const radius = (skinOf(imageId).body * size.y) / 100;
        // At a full radius outside, the body just touches the edge of the view. For example, a
        // body of 50 with `size.y` 120 has the radius 60, so a start needs 60 and a path 30.
        const neededDistance = Math.ceil(isStart(skill) ? radius : radius / 2);
        if (distanceOutside < neededDistance)
          yield `moster ${id}, fun: players would see this enemy appear; skill ${skill.id} must start at least ${neededDistance} outside the smallest view`;
      }
  },

  *'enemies that nothing can hurt leave by bouncing, and enemies that come out of others can move'(): Generator<Fault> {
    for (const monster of Object.values(GConfig.EnemyDict)) {
      const { id, moveType } = monster;
      const kinds = skillKindsOf(monster);
      if (kinds.includes(bulScreen) && moveType !== EnemyMoveType.Elastic)
        yield `moster ${id}, mov: must be ${EnemyMoveType.Elastic}, not ${moveType}, or this enemy never leaves the view`;
      // A path is no excuse here: move type 0 with `TrackOnce` passes the rule that every enemy
      // moves, but is still reported if the enemy splits.
      if (kinds.includes(Split) && moveType === 0)
        yield `moster ${id}, mov: must not be 0, or the enemies that come out of this one stand still`;
    }
  },

  *'a healer heals less than half of the damage that the player does'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) {
      // Blood per second, like `healed` below. Each healer is compared with this limit on its own;
      // several healers in one map aren't added up.
      const mostHealed = (planFor(level).attack * hitsPerSecond(USUAL_KNIFE_COUNT)) / 2;
      const monsters = monstersOf(map);
      for (const healer of monsters) {
        const skill = healer && skillOfKind(healer, Doctor);
        if (!skill) continue;

        const [, patients = 0, seconds = 0, pause = 0, percent = 0] = stringToNumber(skill.param, '*');
        // Assumes that all patients are of the toughest other kind. If the healer is the only kind
        // in the map, the maximum of nothing is -Infinity, and no fault follows.
        const mostBlood = Math.max(...monsters.filter((other) => other !== healer).map(({ blood }) => blood.y));
        // Averages the healing over a whole cycle of healing and pause. For 3 patients, 10
        // percent, 200 blood, 2 seconds of healing and 3 of pause: 3 * 10 * 200 * 2 / 100 / 5 = 24
        // blood a second.
        const healed = (patients * percent * mostBlood * seconds) / 100 / (seconds + pause);
        if (healed >= mostHealed)
          yield `moster ${healer.id}, fun: it heals ${Math.round(healed)} blood a second; the limit is ${Math.round(mostHealed)}`;
      }
    }
  },

  *'stops lie on the path in their order, and every stream begins before the last stop'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) {
      // Stops off the path stay in the list as null, so that an index fits both `distances` and
      // `map.pL`. The order test takes a missing or null predecessor as 0, and two stops at the
      // same distance pass.
      const distances = map.pL.map((stop) => distanceOnPath(map, stop));
      for (const [i, distance] of distances.entries()) {
        const at = `map_${level} pL ${map.pL[i]!.id}`;
        if (distance === null) yield `${at}: the stop must lie on the path`;
        else if (distance < (distances[i - 1] ?? 0)) yield `${at}: nearer to the start than the stop listed before it`;
      }

      // With a first straight part of 1000, a stop at exactly 1000 passes, while one above 1000
      // and up to 1000 + `LEAST_AFTER_FIRST_BEND` is reported.
      const firstBend = manhattanDistance(map.vL[0]!, map.vL[1]!);
      for (const [i, distance] of distances.entries())
        if (distance !== null && distance > firstBend && distance <= firstBend + LEAST_AFTER_FIRST_BEND)
          yield `map_${level} pL ${map.pL[i]!.id}: move it to the first bend, or its mark on the progress bar is wrong`;

      const lastStop = map.boss ? distanceOnPath(map, map.boss) : distances.at(-1);
      for (const area of map.cL) {
        // The smallest view is the strictest case, since a larger one sees the same point at the
        // same time or earlier. A point that never comes into view gets Infinity and is reported.
        const seenAt = distanceWhenSeen(map, area, halfViews.least) ?? Number.POSITIVE_INFINITY;
        // Without a last stop on the path the limit is 0, so every stream of the map is reported.
        if (seenAt >= (lastStop ?? 0))
          yield `map_${level} cL ${area.id}: it must come into view before the last stop, or its enemies never come`;
      }
    }
  },

  *'the first stream begins with the stage, on every screen'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) {
      const [start, second] = map.vL as [Vec2, Vec2];
      const axis = start.x === second.x ? 'y' : 'x';
      const [firstArea] = map.cL;
      // The middle of the view starts half a view along the path, so a stream seen at or before
      // that distance begins at once. With a half height of 600 on a vertical path, a point 1100
      // along is seen at 500 and passes; one at 1300 is seen at 700 and fails. A map without
      // streams fails too.
      const isSeenAtStart = (halfView: Vec2) => {
        const seenAt = firstArea && distanceWhenSeen(map, firstArea, halfView);
        return typeof seenAt === 'number' && seenAt <= halfView[axis];
      };
      if (!Object.values(halfViews).every(isSeenAtStart))
        yield `map_${level} cL: the first stream begins too late; its point must be in view from the start`;
    }
  },

  *'the first bend and the first stop lie beyond the middle of the first view'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) {
      const [start, second] = map.vL as [Vec2, Vec2];
      // The first straight part decides which limit applies, also to the first stop. A distance
      // exactly equal to the limit passes.
      const least = start.x === second.x ? leastDistance.up : leastDistance.side;
      if (manhattanDistance(start, second) < least)
        yield `map_${level} vL: the second point must be at least ${least} from the first one`;

      const firstStop = map.pL[0] ?? map.boss;
      // A stop that isn't on the path counts as distance 0, so it is reported here too.
      if (!firstStop) yield `map_${level}: there must be a stop (pL) or a boss`;
      else if ((distanceOnPath(map, firstStop) ?? 0) < least)
        yield `map_${level}: the first stop must be at least ${least} from the start of the path`;
    }
  },

  *'a boss waits at the end of the path, with no stop before it'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) {
      if (map.bP && (!map.boss || map.bP.oId.length === 0 || !GConfig.getMapBossData(map.boss.oId)?.pause))
        yield `map_${level} bP: waves need a boss that is introduced by a card (st 1), and at least one row in oId`;

      const isBossStage = GConfig.getLevelData(level)?.type === StageType.Boss;
      // Works both ways: a boss stage needs a boss, and any other stage must not have one.
      if (isBossStage !== (map.boss !== null))
        yield `map_${level} boss: ${isBossStage ? 'missing' : 'not allowed'}, because of the cell tp of level ${level}`;
      if (!map.boss) continue;

      if (map.pL.length > 0) yield `map_${level} pL: a map with a boss must have no stops`;
      // `distanceOnPath` accepts points up to 4 beyond the end of the path, so a boss within this
      // range straight ahead still gets a distance there, which the simulation and the rule on
      // streams use.
      const distance = manhattanDistance(map.vL.at(-1)!, map.boss);
      if (distance < 1 || distance > 3)
        yield `map_${level} boss: ${distance} from the end of the path; it must be from 1 to 3`;
    }
  },

  *'the game has made enough enemies before a stage begins'({ maps }: Data): Generator<Fault> {
    for (const [level, map] of maps) {
      // This is an estimate from the simulated fight with the smallest view. It depends on the
      // plan for the level as well as on the map, so a change of balance can break this rule
      // without any change to the map.
      const most = mostEnemiesAtOnce(level, map);
      const [ready] = stocks[GConfig.getLevelData(level)!.type as StageType];
      if (most > ready) yield `map_${level}: ${most} enemies at once; the limit is ${ready}`;
    }
  },

  *'the view is never empty for eight seconds'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) {
      // The longest gap over all view sizes, including the wait for the first enemy and the time
      // from the last one until the simulated end.
      const seconds = longestTimeWithoutEnemies(level, map);
      if (seconds >= LONGEST_EMPTY_VIEW)
        yield `map_${level}: no enemy for ${seconds.toFixed(1)} seconds; let a stream or stop begin earlier`;
    }
  },
};

/** Checks that the hero can walk through each map, that the ground covers the view, and that images fit the stage. */
import { stringToNumber, stringToPoint } from '../../src/common/cells';
import { EnemyAttr, EnemyMoveType, StageType } from '../../src/common/Types';
import { blocks } from '../../src/config/blocks';
import { GConfig } from '../../src/config/GConfig';
import type { MapData } from '../../src/config/mapRecords';
import type { ConfigEnemyData } from '../../src/config/records/stages';
import { hasOwnColor, skins } from '../../src/config/skins';
import { halfViews, manhattanDistance } from '../stages/course';
import { mayTrapHero } from '../stages/rules';
import { END_STONE, Ground, LAST_STRAIGHT_WALL, ROUND_ROCK, viewLeavesGround } from './ground';
import type { Fault, Rules } from './index';

/** Some maps have the same ground, and its check is slow, so each ground is checked only once. */
const checkedGrounds = new Map<string, { ground: Ground; faults: readonly Fault[] }>();
/**
 * Maps with equal ground get the same `Ground` object and the same faults, so neither may hold
 * anything that belongs to one map, such as its level. The rules add the level when they yield a
 * message.
 */
function checkedGroundOf(map: MapData) {
  // The key must contain each field of the map that `Ground` reads. If one were left out, two maps
  // that differ only there would share the result of whichever was checked first.
  const key = JSON.stringify([map.bgW, map.bgH, map.vL, map.wL, map.bL]);
  let checked = checkedGrounds.get(key);
  if (!checked) {
    const ground = new Ground(map);
    // The faults are spread into an array because a generator runs only once, while these faults
    // are read again for each map with the same ground.
    checked = { ground, faults: [...ground.findFaults()] };
    checkedGrounds.set(key, checked);
  }
  return checked;
}

/** Kinds of skills that players must recognise, and the skins that show them. */
const skinsOfSkills: readonly (readonly [skillKind: number, skins: readonly number[]])[] = [
  [EnemyAttr.Vomit, [5, 14]],
  [EnemyAttr.Thron, [10, 12, 102, 110, 111, 112]],
  [EnemyAttr.Gold, [101]],
  [EnemyAttr.TenTimes, [103]],
];

/** Yields all monsters with their stage, which is part of the id: 10701 and 10751 belong to stage 7. */
function* monstersWithStage(): Generator<[level: number, monster: ConfigEnemyData]> {
  for (const monster of Object.values(GConfig.EnemyDict)) {
    const { id } = monster;
    // Long ids keep three digits for the monster, short ones two. So 10751 gives 107 - 100 = 7,
    // and 112003 gives 112 - 100 = 12.
    const level = id > 100_000 ? Math.floor(id / 1000) - 100 : Math.floor(id / 100) - 100;
    yield [level, monster];
  }
}

/**
 * The limits must ascend: the rule about tints takes the first limit that is not below the blood
 * as the tint, and the last limit as the highest blood allowed.
 */
const tintLimits = (level: number) => stringToNumber(GConfig.getLevelData(level)?.enemyColor ?? '', '*');

const GOLD_ATLAS = 5;
const TINT_COUNT = 6;

export const mapRules: Rules = {
  *'the path begins upwards or sideways, and one stone stands at its end'({ maps }): Generator<Fault> {
    for (const [level, { vL, wL, bL }] of maps) {
      // `slice(1)` shifts the index by one, so `vL[i]` is the point before `to`. The points 360*0
      // and 360*900 give one leg, with x 0 and y 900.
      const legs = vL.slice(1).map((to, i) => ({ x: to.x - vL[i]!.x, y: to.y - vL[i]!.y }));
      // Exactly one of the two numbers must be 0. A leg of 300 and 900 counts as slanted, and so
      // does a leg of 0 and 0, which comes from a point that is written twice in a row.
      const isSlanted = ({ x, y }: { x: number; y: number }) => (x === 0) === (y === 0);
      // The test for an empty list must come first, because the next branch reads `legs[0]`
      // without a check.
      if (legs.length === 0 || legs.some(isSlanted))
        yield `map_${level} vL: each part of the path must be vertical or horizontal`;
      else if (legs[0]!.y < 0) yield `map_${level} vL: the path must not begin downwards`;

      // This relies on the rule in `references` that a path has at least two points. That group
      // runs earlier, and a fault there stops the check before this line could meet a path without
      // legs.
      const end = vL.at(-1)!;
      const lastLeg = legs.at(-1)!;
      const stones = wL.filter(({ ty }) => ty === END_STONE);
      const [stone] = stones;
      if (!stone || stones.length > 1)
        yield `map_${level} wL: ${stones.length} stones at the end (ty ${END_STONE}) instead of one`;
      else {
        // The last leg decides where the stone belongs: 0 after a vertical leg, 3 after one to the
        // right, 2 after one to the left. A last leg of x 500 and y 0 gives side 3 and the
        // distance 400, so anything from 350 to 450 passes.
        const side = lastLeg.x === 0 ? 0 : lastLeg.x > 0 ? 3 : 2;
        const wantedDistance = side === 0 ? 700 : 400;
        const distance = manhattanDistance(stone, end);
        if (stone.dr !== side || Math.abs(distance - wantedDistance) > 50)
          yield `map_${level} wL: the stone must have dr ${side}, and stand ${wantedDistance} ahead of the path's end`;
      }

      for (const { dr, cL: images } of wL)
        if (dr === ROUND_ROCK && (images.length < 1 || images.length > 2))
          yield `map_${level} wL: a round rock has ${images.length} images; it must have one or two`;
      for (const { id } of bL)
        if (!blocks[id]) yield `map_${level} bL: there is no block ${id} in src/config/blocks.ts`;
    }
  },

  *'every straight wall has a length above 0'({ maps }): Generator<Fault> {
    // For a round rock `wt` is the radius, not a length, so the test of `dr` has to come with it.
    for (const [level, { wL }] of maps)
      for (const { dr, wt: length } of wL)
        if (dr <= LAST_STRAIGHT_WALL && length <= 0) yield `map_${level} wL: a straight wall has the length ${length}`;
  },

  *'the ground covers all that a view can show'({ maps }): Generator<Fault> {
    for (const [level, map] of maps)
      if (viewLeavesGround(map)) yield `map_${level}: the view gets beyond the ground; make bgW or bgH larger`;
  },

  *'the hero can walk from start to end, and is never caught'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) for (const fault of checkedGroundOf(map).faults) yield `map_${level}: ${fault}`;
  },

  *'no block traps the hero at the edge of a view that stands still'({ maps }): Generator<Fault> {
    for (const [level, map] of maps)
      for (const stop of map.pL)
        for (const block of map.bL)
          if (mayTrapHero(map, block, stop))
            yield `map_${level} pL ${stop.id}: move the stop, or the block at ${block.x}*${block.y}, which traps the hero`;
  },

  *'enemies on a path meet no blocks, and guards stand where the hero can reach them'({ maps }): Generator<Fault> {
    for (const [level, map] of maps) {
      const { ground } = checkedGroundOf(map);
      for (const { x, y, oId } of map.pL) {
        // The ids in `oId` are rows of pauses, and `x` in their entries is the id of a monster. A
        // pause that doesn't exist adds nothing here, as `references` reports it.
        const groups = oId.flatMap((id) => GConfig.getPauseData(id)?.enemyArr.flat() ?? []);
        // The set drops repeated monsters of one stop, but the same monster is checked again at
        // the next stop, because its post depends on where the stop is.
        for (const id of new Set(groups.map((group) => group.x))) {
          const skills = GConfig.getEnemyData(id)?.attr.map((skill) => GConfig.getAttrData(skill)) ?? [];
          const entrance = skills.find((skill) => skill?.attr === EnemyAttr.Enter);
          const hasPath = entrance || skills.some((skill) => skill?.attr === EnemyAttr.TrackOnce);
          if (hasPath && map.bL.length > 0)
            yield `map_${level}: moster ${id} moves on a path, so the map must have no blocks`;
          // Both kinds of skills forbid blocks, but only the entrance is read for a place where
          // the monster ends up, so only that place is tested for the hero.
          if (!entrance) continue;

          const end = stringToPoint(entrance.param.split('#')[1] ?? '', '*');
          // The end is a fraction of the view, whose middle is the stop: 0.5 stays at the stop, 1
          // lies half a view further, and 0.75 a quarter of a view. Doubling turns the range from
          // -0.5 to 0.5 into -1 to 1, to fit the half view.
          const post = { x: x + (end.x - 0.5) * 2 * halfViews.most.x, y: y + (end.y - 0.5) * 2 * halfViews.most.y };
          if (!ground.canStandNear(post, 150))
            yield `map_${level}: the hero can't reach moster ${id}; take another layout or enemy`;
        }
      }
    }
  },

  *'in maps with small round rocks, each stream begins with an enemy that bounces off them'({
    maps,
  }): Generator<Fault> {
    for (const [level, map] of maps) {
      const smallRocks = map.wL.filter(({ dr, wt: radius }) => dr === ROUND_ROCK && radius < 200);
      // Takes the id before the first comma, which is the first enemy of the first group:
      // "10701,5*10702,3" gives "10701". A missing row gives an empty string.
      const firstEnemies = map.cL.map(({ oId }) => GConfig.getEnemyConData(oId)?.enemy.split(',')[0] ?? '');
      const bounces = (id: string) => GConfig.getEnemyData(Number(id))?.moveType === EnemyMoveType.Elastic;
      const wrong = firstEnemies.find((id) => !bounces(id));
      // `wrong` may be an empty string, which is falsy, so it is compared with `undefined`.
      if (smallRocks.length > 0 && wrong !== undefined)
        yield `map_${level}: moster ${wrong} would walk under a rock; take an enemy with mov ${EnemyMoveType.Elastic}`;
    }
  },

  *'gold stages look like a vault, other stages do not, and boss stages show their own boss'({
    maps,
  }): Generator<Fault> {
    for (const [level, { wL, bL, iL }] of maps) {
      const row = GConfig.getLevelData(level);
      if (!row) continue;

      const isGold = row.gold === 1;
      // Comparing the two conditions catches both directions: a gold stage with another atlas, and
      // another stage with the atlas for gold.
      if ((row.bgId === GOLD_ATLAS) !== isGold)
        yield `level ${level}, bId: must ${isGold ? '' : 'not '}be ${GOLD_ATLAS}, but it is ${row.bgId}`;
      if (isGold && (bL.length > 0 || wL.some(({ dr }) => dr > LAST_STRAIGHT_WALL)))
        yield `map_${level}: a gold stage must have only straight walls, and no blocks`;

      const hasVault = iL.length === 4 && iL.every(({ id, sx }) => id === 1 && sx === 2);
      // A gold stage may leave `iL` empty, but if there are images, they must be exactly the
      // vault. In other stages even a complete vault is a fault.
      if (iL.length > 0 && !(isGold && hasVault))
        yield `map_${level} iL: must be empty, or contain the four images of the vault in a gold stage`;
      if (row.type === StageType.Boss && row.bossIcon !== level)
        yield `level ${level}, bossI: must be ${level}, not ${row.bossIcon}`;
    }
  },

  *'each enemy has a skin that exists and shows its skills'(): Generator<Fault> {
    for (const { id, imageId, attr } of Object.values(GConfig.EnemyDict)) {
      // `child` must be exactly `false`: this rejects a skin that doesn't exist, where the value
      // is `undefined`, as well as one that is marked as a child.
      if (skins[imageId]?.child !== false) yield `moster ${id}, img: src/config/skins.ts has no skin ${imageId} for it`;
      const skillKinds = attr.map((skill) => GConfig.getAttrData(skill)?.attr);
      // The lists have no skin in common, so a monster with skills of two of these kinds breaks
      // the rule whatever its skin is.
      for (const [kind, allowed] of skinsOfSkills)
        if (skillKinds.includes(kind) && !allowed.includes(imageId))
          yield `moster ${id}, img: ${imageId} must be ${allowed.join(' or ')}, because of its skill of kind ${kind}`;
    }
  },

  *'enemies show all six tints within ten stages, and none has too much blood for the last tint'(): Generator<Fault> {
    const tintsByTen = new Map<number, Set<number>>();
    for (const [level, { id, imageId, blood }] of monstersWithStage()) {
      if (hasOwnColor(imageId)) continue;

      const limits = tintLimits(level);
      if (blood.y > limits.at(-1)!)
        yield `moster ${id}, bld: ${blood.y} is above ${limits.at(-1)}, the last limit in col of level ${level}`;

      // Rounding up puts stages 1 to 10 into group 1, and 11 to 20 into group 2. Group 1 is
      // collected too, but the count below leaves it out.
      const ten = Math.ceil(level / 10);
      const tints = tintsByTen.get(ten) ?? new Set();
      const tintFor = (value: number) => limits.findIndex((limit) => value <= limit);
      // A monster's blood ranges from x to y, and it can show each tint between. With limits of
      // 10, 20 and 30, blood from 12 to 25 adds the tints 1 and 2.
      for (let tint = tintFor(blood.x); tint <= tintFor(blood.y); tint++) tints.add(tint);
      tintsByTen.set(ten, tints);
    }

    for (const [ten, tints] of tintsByTen)
      if (ten > 1 && tints.size < TINT_COUNT)
        yield `stages ${10 * ten - 9} to ${10 * ten}: only ${tints.size} tints; use enemies with more or less blood`;
  },
};

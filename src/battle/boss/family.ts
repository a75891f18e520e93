/** The bosses that extend `CEntityBoss`, and the bosses and enemies that they throw out when they die, are one family:
 *  when its last member has died, the stage's new weapon may appear. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { type BossType, EnemyMoveType } from '../../common/Types';
import type { Vec2 } from '../../engine';
import { GFunc } from '../../services/GFunc';
import { prepareLeap } from './leap';

/** The flight's direction differs from "away from the hero" by up to this many degrees. */
const MAX_TURN = 90;
/** Bosses and enemies are thrown out from a random point near the thrower: least and greatest offset on each axis. */
const START_OFFSET = { x: -50, y: 50 };

/** Removes a member that died at `deathPoint` from the family's count. Returns true if it was the last one.
 *  Further calls do nothing and return false. */
export type LeaveFamily = (deathPoint: Vec2) => boolean;

/** Counts a new member of the family in `GValue.BossSpiderEnemyCount`. Call the returned function when it has died. */
export function joinFamily(): LeaveFamily {
  GValue.BossSpiderEnemyCount++;
  let isCountedOut = false;
  return (deathPoint) => {
    if (isCountedOut) return false;
    isCountedOut = true;

    GValue.BossSpiderEnemyCount--;
    if (GValue.BossSpiderEnemyCount > 0) return false;
    GValue.EntityWorld.bossDropDW(deathPoint); // may win the stage, if the stage unlocks a weapon
    return true;
  };
}

interface Flight {
  start: Vec2;
  /** Direction of the flight in degrees, 0 is down. */
  flightAngle: number;
  /** Direction in which the boss or enemy looks during the flight. */
  facing: number;
}
function pickRandomFlight(awayFromHero: number, from: Vec2): Flight {
  const turn = KVTools.random_int(-MAX_TURN, MAX_TURN);
  const offset = KVTools.getRandomVec2(START_OFFSET, START_OFFSET);
  return {
    start: { x: from.x + offset.x, y: from.y + offset.y },
    flightAngle: awayFromHero + turn,
    facing: awayFromHero + turn / 2 + 180,
  };
}

/** Whether a boss's row names any boss or enemy to throw out. */
export const hasAnyToThrowOut = (entries: readonly string[]) => readPairs(entries).some(([, count]) => count > 0);

/** Throws out bosses, given as "kind*row". */
export function throwBosses(entries: readonly string[], awayFromHero: number, from: Vec2): void {
  const { addEntitySys } = GValue.EntityWorld;
  const noCallback = undefined;
  const moveIn = false;
  for (const [kind, id] of readPairs(entries)) {
    if (id <= 0) continue;
    const { start, flightAngle, facing } = pickRandomFlight(awayFromHero, from);
    const child = addEntitySys.addBoss(kind as BossType, id, noCallback, noCallback, moveIn, facing, start);
    child?.leapIntoFight?.(flightAngle);
  }
}

/** `inFamily`: whether the enemies become members of the family. */
type ThrowOptions = { inFamily?: boolean; distanceFactor?: number };

/** Throws out enemies, given as "monster*count". */
export function throwEnemies(
  entries: readonly string[],
  awayFromHero: number,
  from: Vec2,
  options: ThrowOptions,
): void {
  for (const [id, count] of readPairs(entries)) {
    for (let i = 0; i < count; i++) throwEnemy(id, pickRandomFlight(awayFromHero, from), options);
  }
}

/** Adds an enemy that flies in the direction `flightAngle`, and begins to act when it has landed. */
function throwEnemy(
  id: number,
  { start, flightAngle, facing }: Flight,
  { inFamily = false, distanceFactor = 1 }: ThrowOptions,
): void {
  const { addEntitySys } = GValue.EntityWorld;
  const facingVector = GFunc.get_speedXY_by_rotate(facing, 1);
  const enemy = addEntitySys.addBossFireEnemys(id, facingVector, start);
  if (!enemy) return;

  enemy.actionAble = false;
  if (inFamily) {
    const leaveFamily = joinFamily();
    enemy.untilDeath.whenEnded(() => leaveFamily(enemy.node.toWorld()));
  }

  const onLanded = () => {
    enemy.actionAble = true;
  };
  // a static enemy that lands outside the view would never come back
  const isStatic = enemy.getMoveType() === EnemyMoveType.Static;
  const options = { size: enemy.data.scale, distanceFactor, keepInsideRadius: isStatic ? enemy.radius : null };
  enemy.untilDeath.run(enemy.node, prepareLeap(enemy.node, flightAngle, options, onLanded));
}

/** Reads entries like "7*2"; entries with fewer or more parts are left out. */
const readPairs = (entries: readonly string[]) =>
  entries
    .map((entry) => entry.split('*').map((cell) => Number.parseInt(cell, 10)))
    .filter((entry): entry is [number, number] => entry.length === 2);

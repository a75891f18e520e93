/** Helpers of the battle, mostly about allies, enemies and bosses. */
import type { Boss } from '../../battle/boss/kinds';
import { E_FriendBuff, Enum_Gb } from '../../common/CommonEnum';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import type { BossType } from '../../common/Types';
import { GConfig } from '../../config/GConfig';
import type { Node, Vec2 } from '../../engine';
import { TData } from '../../save/TData';

const buffFields = {
  [E_FriendBuff.Attack_Main]: 'buffOut',
  [E_FriendBuff.Attack_Sub]: 'buffIn',
  [E_FriendBuff.Reward]: 'buffReward',
} as const;

/** Sum of the bonuses that allies of kind 1 give while they are in the battle; 0.2 means 20% more. */
export function getFriendBuffFactor(kind: E_FriendBuff): number {
  const ids = [...(GValue.EntityWorld?.Friends.keys() ?? [])];
  return ids.reduce((sum, id) => sum + (GConfig.getFriendData(id)?.[buffFields[kind]] ?? 0), 0);
}
export const getFriendBuffValue = (kind: E_FriendBuff, value: number) =>
  value * (1 + Math.max(0, getFriendBuffFactor(kind)));

const makeStrongStateSwitch = (kind: 'Friends' | 'Friend2s' | 'Friend3s' | 'Friend4s') => (level: number) => {
  for (const ally of GValue.EntityWorld?.[kind].values() ?? []) ally.enterStrong(level);
};
/** Each of these switches the strong state on (1) or off (0) for all allies of one kind. */
export const enterStrongFriend = makeStrongStateSwitch('Friends');
export const enterStrongFriend2 = makeStrongStateSwitch('Friend2s');
export const enterStrongFriend3 = makeStrongStateSwitch('Friend3s');
export const enterStrongFriend4 = makeStrongStateSwitch('Friend4s');

export const getBossCom = (type: BossType, id: number): Boss | null => GValue.DicBossEnemy.get(type)?.get(id) ?? null;

/** Direction from the node to a random point of the view. Where the point can be depends on the movement of the map. */
export function getEnemyRandomDir(node: Node): Vec2 {
  const { x: centreX, y: centreY } = GValue.ViewCenter;
  const { curDirTag: direction, mapStop: isMapStopped } = GValue.EntityWorld.mapMgr;
  // 0 to 2: no direction, up, down
  const isVertical = direction <= 2;

  // borders of the target area, as multiples of the view's centre: 0 is the left or lower edge, 2 the opposite one
  let area = { left: 0.2, right: 1.8, bottom: 0.2, top: 1.8 };
  if (isVertical && isMapStopped) area = { left: 0.4, right: 1.6, bottom: 0.4, top: 1.6 };
  else if (isVertical) area = { left: 0.8, right: 1.2, bottom: 1, top: 1.8 };

  const from = node.toWorld();
  const x = KVTools.random_int(area.left * centreX, area.right * centreX) - from.x;
  const y = KVTools.random_int(area.bottom * centreY, area.top * centreY) - from.y;
  const length = Math.hypot(x, y) || 1;
  return { x: x / length, y: y / length };
}

/** Sets the factor on the enemies' blood from the parameter "edgeWait*edgeFactor*sideWait*sideFactor", whose last two
 *  numbers may be missing. Each wait is a number of stages after getting the ring. With the side ring, `edgeFactor`
 *  applies even before `edgeWait` is over. */
export function initEdgeKnifeEnemyBloodFactor(): void {
  const hasEdge = TData.hasEdgeKnife();
  const hasSide = TData.hasSideKnife();
  if (hasSide && !hasEdge) KVTools.error('三圈刀错误-没有二圈刀');

  const parameter = GConfig.getGbData(Enum_Gb.EdgeKnifeEnemyBlood);
  const missing = Number.NaN; // a missing wait is never over, and a missing factor changes nothing
  const [edgeWait = missing, edgeFactor = missing, sideWait = missing, sideFactor = missing] = KVTools.stringToNumber(
    parameter,
    GConfig.SeparatorII,
  );
  const isEdgeWaitOver = TData.getStage() - TData.getEdgeKnifeStage() >= edgeWait;
  const isSideWaitOver = TData.getStage() - TData.getSideKnifeStage() >= sideWait;

  let newFactor = missing;
  if (hasEdge && hasSide && isSideWaitOver) newFactor = sideFactor;
  else if (hasSide) newFactor = edgeFactor;
  else if (hasEdge && isEdgeWaitOver) newFactor = edgeFactor;

  if (!Number.isNaN(newFactor)) GValue.EdgeKnifeEnemyBloodFactor = newFactor;
}

/** Below this rate, `check_performance` sets `performance_level` to 0. Nothing else uses the level. */
const LEAST_TICK_RATE = 35;
const WINDOW_SECONDS = 5;
let performance_level = 50;
let ticks = 0;
let seconds = 0;

export function check_performance(dt: number): void {
  if (performance_level <= 0) return;
  ticks++;
  seconds += dt;
  if (seconds < WINDOW_SECONDS) return;
  if (ticks / seconds < LEAST_TICK_RATE) performance_level = 0;
  ticks = 0;
  seconds = 0;
}

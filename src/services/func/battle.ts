/** Helpers of the battle: bonuses of allies, lookup of bosses, directions of enemies, their blood, and the frame rate. */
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

/** Total bonus of all allies of kind 1 that are in the battle; 0.2 means 20% more. */
export function getFriendBuffFactor(kind: E_FriendBuff): number {
  const ids = [...(GValue.EntityWorld?.Friends.keys() ?? [])];
  return ids.reduce((sum, id) => sum + (GConfig.getFriendData(id)?.[buffFields[kind]] ?? 0), 0);
}
export const getFriendBuffValue = (kind: E_FriendBuff, value: number) =>
  value * (1 + Math.max(0, getFriendBuffFactor(kind)));

const enterStrong = (kind: 'Friends' | 'Friend2s' | 'Friend3s' | 'Friend4s') => (level: number) => {
  for (const ally of GValue.EntityWorld?.[kind].values() ?? []) ally.enterStrong(level);
};
/** Each of these switches the strong state on (1) or off (0) for all allies of one kind. */
export const enterStrongFriend = enterStrong('Friends');
export const enterStrongFriend2 = enterStrong('Friend2s');
export const enterStrongFriend3 = enterStrong('Friend3s');
export const enterStrongFriend4 = enterStrong('Friend4s');

export const getBossCom = (type: BossType, id: number): Boss | null => GValue.DicBossEnemy.get(type)?.get(id) ?? null;

/** Unit vector from the node to a random point of the view; while a vertical map scrolls, to one in the upper middle. */
export function getEnemyRandomDir(node: Node): Vec2 {
  const { x: cx, y: cy } = GValue.ViewCenter;
  const { curDirTag, mapStop } = GValue.EntityWorld.mapMgr;
  const [left, right, bottom, top] =
    curDirTag > 2 ? [0.2, 1.8, 0.2, 1.8] : mapStop ? [0.4, 1.6, 0.4, 1.6] : [0.8, 1.2, 1, 1.8];
  const from = node.toWorld();
  const x = KVTools.random_int(left! * cx, right! * cx) - from.x;
  const y = KVTools.random_int(bottom! * cy, top! * cy) - from.y;
  const length = Math.hypot(x, y) || 1;
  return { x: x / length, y: y / length };
}

/** Sets the factor on all enemies' blood. Its parameter is `wait*factor*wait2*factor2`: `factor` applies from `wait` stages
 *  after the player got the edge ring, or with the side ring at once; `factor2` from `wait2` stages after the side ring. */
export function initEdgeKnifeEnemyBloodFactor(): void {
  const edge = TData.hasEdgeKnife();
  const side = TData.hasSideKnife();
  if (side && !edge) KVTools.error('三圈刀错误-没有二圈刀');
  const [wait, factor, wait2, factor2] = KVTools.stringToNumber(
    GConfig.getGbData(Enum_Gb.EdgeKnifeEnemyBlood),
    GConfig.SeparatorII,
  ).map((piece) => (Number.isNaN(piece) ? undefined : piece));
  const stagesSince = (got: number) => TData.getStage() - got;
  let next: number | undefined;
  if (side) next = edge && wait2 !== undefined && stagesSince(TData.getSideKnifeStage()) >= wait2 ? factor2 : factor;
  else if (edge && wait !== undefined && stagesSince(TData.getEdgeKnifeStage()) >= wait) next = factor;
  if (next !== undefined) GValue.EdgeKnifeEnemyBloodFactor = next;
}

/** Frames per second, and the seconds over which they are counted. One window below this rate sets `performance_level` to 0
 *  until the game is restarted. */
const SLOW_RATE = 35;
const WINDOW = 5;
let performance_level = 50;
let frames = 0;
let seconds = 0;

export function check_performance(dt: number): void {
  if (performance_level <= 0) return;
  frames++;
  seconds += dt;
  if (seconds < WINDOW) return;
  if (frames / seconds < SLOW_RATE) performance_level = 0;
  frames = 0;
  seconds = 0;
}

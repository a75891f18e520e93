/** What the battle asks about allies, bosses, enemies' headings and the stage's blood, and the watch on the frame rate. */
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

/** Bonus, as a fraction, of all allies of kind 1 in the battle. */
export function getFriendBuffFactor(kind: E_FriendBuff): number {
  const ids = [...(GValue.EntityWorld?.Friends.keys() ?? [])];
  return ids.reduce((sum, id) => sum + (GConfig.getFriendData(id)?.[buffFields[kind]] ?? 0), 0);
}
export const getFriendBuffValue = (kind: E_FriendBuff, value: number) =>
  value * (1 + Math.max(0, getFriendBuffFactor(kind)));

const enterStrong = (kind: 'Friends' | 'Friend2s' | 'Friend3s' | 'Friend4s') => (level: number) => {
  for (const ally of GValue.EntityWorld?.[kind].values() ?? []) ally.enterStrong(level);
};
/** The hero's strong state (1 on, 0 off) for all allies of a kind. */
export const enterStrongFriend = enterStrong('Friends');
export const enterStrongFriend2 = enterStrong('Friend2s');
export const enterStrongFriend3 = enterStrong('Friend3s');
export const enterStrongFriend4 = enterStrong('Friend4s');

export const getBossCom = (type: BossType, id: number): Boss | null => GValue.DicBossEnemy.get(type)?.get(id) ?? null;

/** Unit vector from the node towards a random point of the view, narrower while a vertical map scrolls. */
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

/** Sets the factor on all blood of the coming stage: the parameter says, for the second ring and then for the third,
 *  how many stages after getting it the factor counts. With two numbers both rings together count at once. */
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

/** Below this rate over one window, in seconds, the level drops to 0 for the rest of the run. */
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

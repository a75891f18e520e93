/** The videos and shares that reward points offer, and how many of them were taken today. */
import { Enum_AdShareType, Enum_Gb } from '../common/CommonEnum';
import { getCurTimestamp } from '../common/clock';
import { KVTools } from '../common/KVTools';
import { GConfig } from '../config/GConfig';
import type { Dictionary } from '../config/records/table';
import type { ADShareData, ShareData } from '../config/records/upgrades';
import type { Counts } from '../save/record';
import { TData } from '../save/TData';

const { None, Ad, Share } = Enum_AdShareType;

const offers: Dictionary<ADShareData> = {};
const shares: Dictionary<ShareData> = {};

export function addAdShareData(row: ADShareData): void {
  offers[row.id] = row;
}
export const getAdShareData = (point: number): ADShareData | undefined => offers[point];
export function addShareData(row: ShareData): void {
  shares[row.id] = row;
}

/** Number of counted shares in a day, at all reward points together, after which only videos are offered. */
let maxSharesPerDay = 0;
/** If the player returns from sharing after fewer seconds than this, the share doesn't count. */
let minShareSeconds = 0;
/** Chance in percent that a share counts, by the number of the attempt. A chance that is missing or 0 means 100. */
const shareChances: Dictionary<number> = {};

/** Reads the parameters for shares, at the start and after the server has sent some. */
export function initParam(): void {
  minShareSeconds = Number(GConfig.getGbData(Enum_Gb.shareTime));
  maxSharesPerDay = Number(GConfig.getGbData(Enum_Gb.shareCount));
  for (const group of GConfig.getGbData(Enum_Gb.shareProb).split(GConfig.SeparatorI)) {
    const { x: attempt, y: percent } = KVTools.stringToPoint(group, GConfig.SeparatorII);
    shareChances[attempt] = percent;
  }
}
export const isShareLongEnough = (secondsAway: number): boolean => secondsAway >= minShareSeconds;
export const shareChanceInPercent = (attempt: number): number => shareChances[attempt] || 100;

// --- Today's numbers of videos and shares

/** Resets today's numbers if a new day has begun. Each call notes the time, even if the clock was set back: a time
 *  in the future would prevent the next resets. */
export function initAdShareCount(): void {
  const clear = (counts: Counts) => {
    for (const point in counts) counts[point] = 0;
  };

  if (KVTools.isLaterDay(TData.adCountTime)) clear(TData.adCountDict);
  if (KVTools.isLaterDay(TData.shareCountTime)) {
    clear(TData.shareCountDict);
    TData.shareTotalCount = 0;
  }

  TData.adCountTime = getCurTimestamp();
  TData.shareCountTime = getCurTimestamp();

  const videoCounts = JSON.stringify(TData.adCountDict);
  const shareCounts = JSON.stringify(TData.shareCountDict);
  KVTools.warn(`&&&${videoCounts},## ${shareCounts},** ${TData.shareTotalCount}`);
}

function getOrAddCount(counts: Counts, point: number): number {
  counts[point] ??= 0;
  return counts[point];
}
export const getAdCount = (point: number) => getOrAddCount(TData.adCountDict, point);
export const getShareCount = (point: number) => getOrAddCount(TData.shareCountDict, point);
export const getAdTotalCount = () => Object.values(TData.adCountDict).reduce((sum, count) => sum + count, 0);

export function adCountChange(point: number, by: number): void {
  TData.adCountDict[point] = getAdCount(point) + by;
  TData.saveLastData();
  KVTools.warn(`广告次数--${point} = ${getAdCount(point)}`);
}
export function shareCountChange(point: number, by: number): void {
  TData.shareCountDict[point] = getShareCount(point) + by;
  TData.shareTotalCount += by;
  TData.saveLastData();
  KVTools.warn(`分享次数--${point} = ${getShareCount(point)}`);
}

// --- What is offered now

export const isShareAllowed = () => TData.shareTotalCount < maxSharesPerDay;

/** The next video or share in the reward point's sequence, or `None`. Skips shares when the day's limit is reached. */
export function getAdShare(point: number): Enum_AdShareType {
  const row = getAdShareData(point);
  const watched = getAdCount(point);
  const shared = getShareCount(point);
  const hasSequence = row?.type === 1;
  if (!hasSequence || watched + shared >= row.value.length) return None;

  let videosSoFar = 0;
  let sharesSoFar = 0;
  for (const entry of row.value) {
    if (entry === Ad) {
      videosSoFar++;
      if (videosSoFar > watched) return Ad;
    } else if (isShareAllowed()) {
      sharesSoFar++;
      if (sharesSoFar > shared) return Share;
    }
  }
  return None;
}

/** Whether the reward point's sequence of videos and shares has more shares than were taken there today. */
export const hasShareLeft = (point: number): boolean =>
  (getAdShareData(point)?.value.filter((entry) => entry === Share).length ?? 0) > getShareCount(point);

/** A random one of the rows that the reward point names; if that row doesn't exist, a random one of all rows. */
export function getShareData(point: number): ShareData | undefined {
  const ids = getAdShareData(point)?.shareId ?? [];
  const id = ids[KVTools.random_int(0, ids.length - 1)];
  const ownShare = shares[id ?? Number.NaN];
  if (ownShare) return ownShare;

  KVTools.error(`没有对应的分享数据:${point}`);
  const all = Object.values(shares);
  return all[KVTools.random_int(0, all.length - 1)];
}

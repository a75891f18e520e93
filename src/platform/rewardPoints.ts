/** What each reward point offers today: its sequence of videos and shares, against the counts in the saved record. */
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

/** Shares that count in a day, over all points. */
let shareMaxCount = 0;
/** Seconds that the player must stay away for a share to be judged. */
let shareTime = 0;
/** Per cent of success by the number of the attempt; later attempts always succeed. */
const chances: Dictionary<number> = {};

/** Reads the parameters of shares; runs again whenever the server has sent some. */
export function initParam(): void {
  shareTime = Number(GConfig.getGbData(Enum_Gb.shareTime));
  shareMaxCount = Number(GConfig.getGbData(Enum_Gb.shareCount));
  for (const group of GConfig.getGbData(Enum_Gb.shareProb).split(GConfig.SeparatorI)) {
    const { x: attempt, y: percent } = KVTools.stringToPoint(group, GConfig.SeparatorII);
    chances[attempt] = percent;
  }
}
export const isLongEnough = (secondsAway: number): boolean => secondsAway >= shareTime;
export const shareChance = (attempt: number): number => chances[attempt] || 100;

// --- Counts of today

/** Videos and shares begin anew on each later day, at a start or in an open page. A clock that was ahead once holds
 *  nothing up: its day is overwritten each time. */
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
  const [videos, shared] = [TData.adCountDict, TData.shareCountDict].map((counts) => JSON.stringify(counts));
  KVTools.warn(`&&&${videos},## ${shared},** ${TData.shareTotalCount}`);
}

function countOf(counts: Counts, point: number): number {
  counts[point] ??= 0;
  return counts[point];
}
export const getAdCount = (point: number) => countOf(TData.adCountDict, point);
export const getShareCount = (point: number) => countOf(TData.shareCountDict, point);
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

// --- Decisions

export const isShareAllowed = () => TData.shareTotalCount < shareMaxCount;

/** The first entry of the sequence that is not used up. Once no share counts any more today, shares are passed over. */
export function getAdShare(point: number): Enum_AdShareType {
  const row = getAdShareData(point);
  const [watched, shared] = [getAdCount(point), getShareCount(point)];
  if (row?.type !== 1 || watched + shared >= row.value.length) return None;
  let videos = 0;
  let shareEntries = 0;
  for (const entry of row.value) {
    if (entry === 1) {
      videos++;
      if (videos > watched) return Ad;
    } else if (isShareAllowed()) {
      shareEntries++;
      if (shareEntries > shared) return Share;
    }
  }
  return None;
}

/** Whether the point's sequence has a share left. */
export const hasShareLeft = (point: number): boolean =>
  (getAdShareData(point)?.value.filter((entry) => entry === 2).length ?? 0) > getShareCount(point);

/** One of the point's texts and pictures by chance; when it has none, any. */
export function getShareData(point: number): ShareData | undefined {
  const ids = getAdShareData(point)?.shareId ?? [];
  const own = shares[ids[KVTools.random_int(0, ids.length - 1)] ?? Number.NaN];
  if (own) return own;
  KVTools.error(`没有对应的分享数据:${point}`);
  const all = Object.values(shares);
  return all[KVTools.random_int(0, all.length - 1)];
}

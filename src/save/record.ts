/** The player's saved record and the settings, as they are stored.
 *  The stored text has the fields in this order: add new ones at the end, and rename none. */

/** Whole numbers by id, for example upgrade levels. The ids are always in ascending order, also in the stored text. */
export type Counts = Record<number, number>;

/** Numbers are whole numbers when they are read from storage. Fields that mean yes or no are 1 or 0. */
export class LastData {
  /** Game time in ms of the last `newDayRefresh`; 0 before the first one, which always begins a new day. */
  loginTime = 0;
  version = 0;
  nick = '';
  avatar = '';
  splash = 0;
  privacy = 0;
  /** The highest stage that the player may play. */
  stage = 1;
  gold = 0;
  power = 0;
  diamond = 0;
  /** Game time in seconds at which recovered stamina was last added, or the recovery began. */
  time_power = 0;
  offlineGold = 0;
  /** Game time in seconds until which offline gold has been counted; 0: not set. */
  time_offlineGold = 0;
  /** Game time in seconds since which no offline gold has been collected; 0: not set. */
  time_offlineGoldGet = 0;
  /** Upgrade levels by `Enum_PropertyId`. A missing level and 0 count as 1. */
  propertys: Counts = {};
  /** Upgrade levels of the second weapons, by `DWType`. */
  propertys_sub: Counts = {};
  /** Second weapons that the player owns, in ascending order, and those of them that are marked as new. */
  list_sub: number[] = [];
  list_newsub: number[] = [];
  /** The equipped second weapon; 0: none. */
  cur_sub = 0;
  list_guide: number[] = [];
  passStage = 0;
  hasGiftGold = 0;
  hasGiftPower = 0;
  todayGiftGoldCount = 0;
  todayGiftPowerCount = 0;
  todayArmsSubTryCount = 0;
  todayFriendCount = 0;
  todayFailShareCount = 0;
  addProgram_hasGet = 0;
  addProgram_enter = 0;
  official_timestamp = 0;
  friendHelpCount = 0;
  friendMergeCount = 0;
  userId = '';
  registerTime = 0;
  guideStep = 0;
  /** 1 after the first revive, which is free. */
  firstRevive = 0;
  cidCode = '';
  /** The last stage after which the player was offered ten times the gold. */
  tenTimes = 0;
  /** Numbers of today's rewarded videos and shares, by reward point. */
  adCountDict: Counts = {};
  shareCountDict: Counts = {};
  shareTotalCount = 0;
  /** Times in ms at which the numbers of videos and shares were last checked for a new day. */
  adCountTime = 0;
  shareCountTime = 0;
  /** Number of allies declined in a row, free ones included. An offer for a share resets it to 0 and isn't counted. */
  friendAdSkipTime = 0;
  /** Whether the player has the second and the third knife ring, and the player's stage when each was got. */
  edgeKnife = 0;
  edgeKnifeStage = 0;
  sideKnife = 0;
  sideKnifeStage = 0;
  friend = 0;
  friend3 = 0;
  /** 1 on the player's first day. Goes up by 1 on each later calendar day on which the player sees the game. */
  loginDay = 0;
  /** Day 1 to 7 of the login reward; -1 before it starts, 0 between the end of a week and the next day. */
  loginRewardDay = -1;
  loginRewardWeek = 1;
  isLoginRewardCollected = 0;
  /** 1 for each day on which the seasonal gift was claimed. The keys are dates: 20210131. */
  yearGift: Counts = {};
  isRankClicked = 0;
  /** Game time in ms when the current gift pack offers began, and how many purchases count for each pack's limit. */
  shopGiftTime = 0;
  shopGiftCounts: Counts = {};
  /** Ids of purchases that the player has received, but that the app store may still list as open; one on each line. */
  purchases = '';
}

export class SettingData {
  shake = 1;
  sound = 1;
  music = 1;
}

/** Fields that are not read from storage. A mini-game host can supply them again. */
const neverRestored = ['nick', 'avatar'];

/** Copies the stored values into the record, except `neverRestored`. A missing or invalid value leaves the old one. */
export function copyStored(record: LastData | SettingData, stored: object): void {
  const storedValues = new Map<string, unknown>(Object.entries(stored));
  for (const [name, old] of Object.entries(record)) {
    if (neverRestored.includes(name)) continue;
    const value = convertLike(storedValues.get(name), old);
    if (value !== undefined) Object.assign(record, { [name]: value });
  }
}

/** Converts a stored value to the type of `example`, without invalid entries; undefined if it is unusable. */
function convertLike(value: unknown, example: unknown): unknown {
  if (typeof example === 'number') return toWholeNumber(value);
  if (typeof example === 'string') return typeof value === 'string' ? value : undefined;
  if (Array.isArray(example)) {
    if (!Array.isArray(value)) return undefined;
    return value.map(toWholeNumber).filter((n) => n !== undefined);
  }

  if (typeof value !== 'object' || value === null || Array.isArray(value)) return undefined;
  const entries = Object.entries(value).map(([key, n]) => [toWholeNumber(key), toWholeNumber(n)]);
  return Object.fromEntries(entries.filter(([key, n]) => key !== undefined && n !== undefined));
}

/** Converts a number or a text to a whole number: 12.7 and "12.7" become 12, "x" becomes undefined. */
function toWholeNumber(value: unknown): number | undefined {
  let n = Number.NaN;
  if (typeof value === 'number') n = Math.trunc(value);
  else if (typeof value === 'string') n = Number.parseInt(value, 10);
  return Number.isFinite(n) ? n : undefined;
}

/** The player's saved record and the settings, as they stand in storage.
 *  The order of the members is the order in the stored text: add new ones at the end and rename none. */

/** A map from whole number to whole number. Plain objects keep such keys ascending, in memory and in the text. */
export type Counts = Record<number, number>;

/** Unless said otherwise a number is a whole number, and a 0/1 field says yes with 1. */
export class LastData {
  /** Game clock (ms) of the last daily refresh; 0 makes the first start a new day. */
  loginTime = 0;
  version = 0;
  nick = '';
  avatar = '';
  splash = 0;
  privacy = 0;
  /** The highest level open to play. */
  stage = 1;
  gold = 0;
  power = 0;
  diamond = 0;
  /** Game clock (s) of the last stamina point, or of the moment recovery started again. */
  time_power = 0;
  offlineGold = 0;
  /** Game clock (s) of the last grant and of the last collection of offline gold; 0 for never. */
  time_offlineGold = 0;
  time_offlineGoldGet = 0;
  /** Upgrade level by kind; an absent entry and 0 count as level 1. */
  propertys: Counts = {};
  /** The same by deputy weapon. */
  propertys_sub: Counts = {};
  /** Owned deputy weapons, ascending, and those the player has not looked at yet. */
  list_sub: number[] = [];
  list_newsub: number[] = [];
  /** The equipped deputy weapon, 0 for none. */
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
  /** 1 once the free first revive was used. */
  firstRevive = 0;
  cidCode = '';
  /** Level on which the ten-times reward was last taken. */
  tenTimes = 0;
  /** Videos and shares of today by reward point, and the game clock (ms) of their last daily reset. */
  adCountDict: Counts = {};
  shareCountDict: Counts = {};
  shareTotalCount = 0;
  adCountTime = 0;
  shareCountTime = 0;
  friendAdSkipTime = 0;
  /** The second and the third knife ring, each with the stage on which it was got. */
  edgeKnife = 0;
  edgeKnifeStage = 0;
  sideKnife = 0;
  sideKnifeStage = 0;
  friend = 0;
  friend3 = 0;
  /** Number of calendar days on which the game was started. */
  loginDay = 0;
  /** Day 1 to 7 of the login reward; -1 before it starts, 0 between the end of a week and the next day. */
  loginRewardDay = -1;
  loginRewardWeek = 1;
  isLoginRewardCollected = 0;
  /** Festival gifts taken, by date number (20210131). */
  yearGift: Counts = {};
  isRankClicked = 0;
  /** Game clock (ms) at which the day of the gift packs began, and how often each was bought since. */
  shopGiftTime = 0;
  shopGiftCounts: Counts = {};
  /** Purchases that are credited and may still be open in the store: their marks, each on a line. */
  purchases = '';
}

export class SettingData {
  shake = 1;
  sound = 1;
  music = 1;
}

/** Written by the platform's login and asked for anew at every login. */
const neverRestored = ['nick', 'avatar'];

/** Takes over what the stored object holds. A member that does not convert keeps its value. */
export function restore(record: LastData | SettingData, stored: object): void {
  const given = new Map<string, unknown>(Object.entries(stored));
  for (const [name, old] of Object.entries(record)) {
    if (neverRestored.includes(name)) continue;
    const value = converted(given.get(name), old);
    if (value !== undefined) Object.assign(record, { [name]: value });
  }
}

/** The stored value in the form of the field's own value, or nothing when it has no such form. */
function converted(value: unknown, like: unknown): unknown {
  if (typeof like === 'number') return whole(value);
  if (typeof like === 'string') return typeof value === 'string' ? value : undefined;
  if (Array.isArray(like)) return Array.isArray(value) ? value.map(whole).filter((n) => n !== undefined) : undefined;
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return undefined;
  const entries = Object.entries(value).map(([key, n]) => [whole(key), whole(n)]);
  return Object.fromEntries(entries.filter(([key, n]) => key !== undefined && n !== undefined));
}

/** The whole number that a number or a text begins with. */
function whole(value: unknown): number | undefined {
  const n =
    typeof value === 'number' ? Math.trunc(value) : typeof value === 'string' ? Number.parseInt(value, 10) : NaN;
  return Number.isFinite(n) ? n : undefined;
}

/** Reads and changes the record of the player's progress. If a function's parameter `save` is false, the change is
 *  stored with the next save, for example when the app is hidden. */
import { Enum_Gb, Enum_PropertyId } from '../common/CommonEnum';
import {
  advanceServerTime,
  calendarDay,
  getCurTime,
  getCurTimestamp,
  serverTime,
  setServerTime,
} from '../common/clock';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import * as rings from '../common/rings';
import { GConfig } from '../config/GConfig';
import type { Counts } from './record';
import { StoredRecord } from './StoredRecord';

class GameData extends StoredRecord {
  /** Time in ms at which the player's account on the platform was created; 0: unknown. No code sets it yet. */
  createTime = 0;
  /** Stage chosen by testers in `services/Test.ts`. */
  ThemeId = 1;

  readonly WeaponCount = rings.WeaponCount;
  readonly HeroRaduis = rings.HeroRaduis;
  readonly HeroRotateSpeed = rings.HeroRotateSpeed;
  readonly EdgeRaduis = rings.EdgeRaduis;
  readonly EdgeRotateSpeed = rings.EdgeRotateSpeed;
  readonly SideRaduis = rings.SideRaduis;
  readonly SideRotateSpeed = rings.SideRotateSpeed;
  readonly HeroRaduisIn = rings.HeroRaduisIn;
  readonly HRotateSpeedIn = rings.HRotateSpeedIn;
  readonly HWeaponCountIn = rings.HWeaponCountIn;
  readonly EnemyOffset = rings.EnemyOffset;
  readonly EnemyOffsetDegree = rings.EnemyOffsetDegree;

  constructor() {
    super();
    GConfig.saved = this;
  }

  /** The server's time in ms; 0 if it is not known. */
  get timeStamp() {
    return serverTime();
  }
  set timeStamp(ms: number) {
    setServerTime(ms);
  }
  advanceServerTime(ms: number) {
    advanceServerTime(ms);
  }

  // --- Gold, diamonds, stamina, offline gold

  getGold() {
    return this.LastData.gold;
  }
  setGold(value: number, save = false, redraw = false) {
    if (!this.setNumber('gold', Math.max(0, value), { save })) return;
    GValue.HomeUI?.refresh_gift_gold();
    if (redraw) GValue.HomeUI?.refreshGold();
  }
  getDiamond() {
    return this.LastData.diamond;
  }
  setDiamond(value: number, save = false) {
    this.setNumber('diamond', Math.max(0, value), { save });
  }
  getPower() {
    return this.LastData.power;
  }
  /** Gifts may raise stamina above its maximum, so the value is not limited. */
  setPower(value: number, save = false, redraw = false) {
    if (!this.setNumber('power', value, { save })) return;
    GValue.HomeUI?.refresh_gift_power();
    if (redraw) GValue.HomeUI?.refreshPower();
  }
  isPowerFull() {
    return this.LastData.power >= GConfig.getIntegerParameter(Enum_Gb.PowerMax);
  }
  /** Spends stamina, or returns false if there is too little. If it falls below its maximum, its recovery starts. */
  usePower(count: number, save = true): boolean {
    const enough = this.LastData.power >= count;
    if (enough) {
      const wasFull = this.isPowerFull();
      this.LastData.power -= count;
      if (wasFull && !this.isPowerFull()) {
        const secondsPerPoint = GConfig.getIntegerParameter(Enum_Gb.PowerRecoverTime) || 0;
        GValue.PowerTime = secondsPerPoint;
        this.LastData.time_power = getCurTime();
      }
      if (save) this.saveLastData();
    }

    GValue.HomeUI?.refresh_gift_power(); // if stamina is low, the home screen may offer some as a gift
    return enough;
  }
  getTimePower() {
    return this.LastData.time_power;
  }
  setTimePower(seconds: number, save = false) {
    this.setNumber('time_power', seconds, { save });
  }
  getOfflineGold() {
    return this.LastData.offlineGold;
  }
  setOfflineGold(value: number, save = false) {
    this.setNumber('offlineGold', value, { save });
  }
  getTimeOfflineGold() {
    return this.LastData.time_offlineGold;
  }
  setTimeOfflineGold(seconds: number, save = false) {
    this.setNumber('time_offlineGold', seconds, { save });
  }
  getTimeOfflineGoldGet() {
    return this.LastData.time_offlineGoldGet;
  }
  setTimeOfflineGoldGet(seconds: number, save = false) {
    this.setNumber('time_offlineGoldGet', seconds, { save });
  }

  // --- Stages and the first revive

  /** Corrects the player's stage if it doesn't exist. Call this after the tables have been read. */
  correctStage() {
    const last = Math.max(1, ...Object.keys(GConfig.LevelDict).map(Number));
    this.LastData.stage = Math.min(Math.max(1, this.LastData.stage), last);
  }
  getStage() {
    return this.LastData.stage;
  }
  /** Returns whether the stage has changed; a level without a table row is ignored. With `save`, saves in any case. */
  setStage(level: number, save = false): boolean {
    const changes = level !== this.LastData.stage && !!GConfig.getLevelData(level);
    if (changes) this.LastData.stage = level;
    if (save) this.saveLastData();
    return changes;
  }
  getMaxPassStage() {
    return this.LastData.passStage;
  }
  setMaxPassStage(level: number) {
    this.setNumber('passStage', level);
  }
  getTenTimesStage() {
    return this.LastData.tenTimes;
  }
  setTenTimesStage(level: number) {
    this.setNumber('tenTimes', level, { save: true });
  }
  /** Whether the next revive is the player's first one, which is free. */
  isFirstRevive() {
    return this.LastData.firstRevive === 0;
  }
  setFirstRevive() {
    this.setNumber('firstRevive', 1, { save: true });
  }

  // --- Upgrades

  /** The upgrade level, at least 1. If the knives' level is above the last one in the table, it is lowered to that. */
  getPropertyLv(id: number): number {
    const level = Math.max(1, this.LastData.propertys[id] ?? 1);
    const max = GConfig.MaxMainLevel;
    if (id !== Enum_PropertyId.ArmsMain || max <= 0 || level <= max) return level;
    this.LastData.propertys[id] = max;
    return max;
  }
  setPropertyLv(id: number, level: number, save = false) {
    this.setUpgradeLevel('propertys', id, level, save);
  }
  getPropertyLv_Sub(weapon: number): number {
    const level = Math.max(1, this.LastData.propertys_sub[weapon] ?? 1);
    const max = GConfig.MaxSubLevel[weapon];
    if (!max || level <= max) return level;
    this.setPropertyLv_Sub(weapon, max, true);
    return max;
  }
  setPropertyLv_Sub(weapon: number, level: number, save = false) {
    this.setUpgradeLevel('propertys_sub', weapon, level, save);
  }

  // --- Second weapons

  getListSub() {
    return this.LastData.list_sub;
  }
  getListNewSub() {
    return this.LastData.list_newsub;
  }
  hasListSub(weapon: number) {
    return this.LastData.list_sub.includes(weapon);
  }
  clearListNewSub(save = false) {
    this.LastData.list_newsub = [];
    if (save) this.saveLastData();
  }
  getSubFunByIndex(index: number): number {
    return this.LastData.list_sub[index] ?? -1;
  }
  getCurSubFun() {
    return this.LastData.cur_sub;
  }
  /** Equips a second weapon. It is then no longer marked as new. */
  setCurSubFun(weapon: number, save = true) {
    if (!this.setNumber('cur_sub', weapon)) return;
    KVTools.arrRemove(this.LastData.list_newsub, weapon);
    if (save) this.saveLastData();
  }
  /** Gives the player a second weapon. The first one is equipped at once, later ones are marked as new. */
  addListSub(weapon: number, save = false) {
    const { list_sub, list_newsub } = this.LastData;
    if (list_sub.includes(weapon)) return;

    const nextHigher = list_sub.findIndex((owned) => owned > weapon);
    const index = nextHigher < 0 ? list_sub.length : nextHigher;
    list_sub.splice(index, 0, weapon);

    const isFirst = list_sub.length === 1;
    if (isFirst) {
      this.LastData.cur_sub = weapon;
      GValue.FirstGetSub = true;
    } else if (!list_newsub.includes(weapon)) {
      list_newsub.push(weapon);
    }

    if (save) this.saveLastData();
  }
  /** Whether the other second weapons that this one requires have reached the required levels. */
  meetsPrerequisites(weapon: number): boolean {
    const needs = Object.entries(GConfig.UnlockSub?.dic_funsLv[weapon] ?? {});
    return needs.every(([other, level]) => this.getPropertyLv_Sub(Number(other)) >= level);
  }
  /** Gives the player all second weapons that should be unlocked by now. A weapon whose `level` is negative needs
   *  no won stage, only other weapons. */
  dwAdjustStage() {
    for (const [level, weapon] of Object.entries(GConfig.UnlockSub?.dic_level_fun ?? {}))
      if (this.LastData.stage > Number(level) && this.meetsPrerequisites(weapon)) this.addListSub(weapon);
  }

  // --- Extra rings and allies

  hasEdgeKnife() {
    return this.LastData.edgeKnife === 1;
  }
  getEdgeKnifeStage() {
    return this.LastData.edgeKnifeStage;
  }
  addEdgeKnife() {
    if (this.hasEdgeKnife()) return;
    this.LastData.edgeKnifeStage = this.LastData.stage;
    this.setNumber('edgeKnife', 1, { save: true });
  }
  hasSideKnife() {
    return this.LastData.sideKnife === 1;
  }
  getSideKnifeStage() {
    return this.LastData.sideKnifeStage;
  }
  addSideKnife() {
    if (this.hasSideKnife()) return;
    this.LastData.sideKnifeStage = this.LastData.stage;
    this.setNumber('sideKnife', 1, { save: true });
  }
  getHasFriend() {
    return this.LastData.friend === 1;
  }
  addFriend() {
    if (!this.getHasFriend()) this.setNumber('friend', 1, { save: true });
  }
  getHasFriend3() {
    return this.LastData.friend3 === 1;
  }
  addFriend3() {
    if (!this.getHasFriend3()) this.setNumber('friend3', 1, { save: true });
  }
  getFriendHelpCount() {
    return this.LastData.friendHelpCount;
  }
  changeFriendHelpCount(delta: number) {
    this.setNumber('friendHelpCount', this.LastData.friendHelpCount + delta, { save: true });
  }
  getFriendMergeCount() {
    return this.LastData.friendMergeCount;
  }
  changeFriendMergeCount(delta: number) {
    this.setNumber('friendMergeCount', this.LastData.friendMergeCount + delta, { save: true });
  }

  // --- Gifts, today's counts, videos and shares

  getHasGiftGold() {
    return this.LastData.hasGiftGold !== 0;
  }
  setHasGiftGold(granted: boolean, save = false) {
    this.setNumber('hasGiftGold', granted ? 1 : 0, { save });
  }
  getHasGiftPower() {
    return this.LastData.hasGiftPower !== 0;
  }
  setHasGiftPower(granted: boolean, save = false) {
    this.setNumber('hasGiftPower', granted ? 1 : 0, { save });
  }
  getTodayGiftGoldCount() {
    return this.LastData.todayGiftGoldCount;
  }
  setTodayGiftGoldCount(count: number, save = false) {
    this.setNumber('todayGiftGoldCount', count, { save });
  }
  getTodayGiftPowerCount() {
    return this.LastData.todayGiftPowerCount;
  }
  setTodayGiftPowerCount(count: number, save = false) {
    this.setNumber('todayGiftPowerCount', count, { save });
  }
  getTodayArmsSubTryCount() {
    return this.LastData.todayArmsSubTryCount;
  }
  setTodayArmsSubTryCount(count: number, save = false) {
    this.setNumber('todayArmsSubTryCount', count, { save });
  }
  getTodayFriendCount() {
    return this.LastData.todayFriendCount;
  }
  setTodayFriendCount(count: number, save = false) {
    this.setNumber('todayFriendCount', count, { save });
  }
  getTodayFailShareCount() {
    return this.LastData.todayFailShareCount;
  }
  setTodayFailShareCount(count: number) {
    this.setNumber('todayFailShareCount', count, { save: true });
  }
  getIsRankClicked() {
    return this.LastData.isRankClicked === 1;
  }
  setIsRankClicked(clicked: boolean) {
    this.setNumber('isRankClicked', clicked ? 1 : 0, { save: true });
  }
  getTodayYearGiftAble() {
    return !this.LastData.yearGift[today()];
  }
  setTodayYearGift() {
    this.LastData.yearGift[today()] = 1;
    this.saveLastData();
  }
  get adCountDict() {
    return this.LastData.adCountDict;
  }
  set adCountDict(counts: Counts) {
    this.LastData.adCountDict = counts;
  }
  get shareCountDict() {
    return this.LastData.shareCountDict;
  }
  set shareCountDict(counts: Counts) {
    this.LastData.shareCountDict = counts;
  }
  get shareTotalCount() {
    return this.LastData.shareTotalCount;
  }
  set shareTotalCount(value: number) {
    this.setNumber('shareTotalCount', value);
  }
  get adCountTime() {
    return this.LastData.adCountTime;
  }
  set adCountTime(value: number) {
    this.setNumber('adCountTime', value);
  }
  get shareCountTime() {
    return this.LastData.shareCountTime;
  }
  set shareCountTime(value: number) {
    this.setNumber('shareCountTime', value);
  }
  get friendAdSkipTime() {
    return this.LastData.friendAdSkipTime;
  }
  set friendAdSkipTime(value: number) {
    KVTools.log(`friendAdSkipTime:${value}`);
    this.setNumber('friendAdSkipTime', value, { save: true });
  }

  // --- Start of a new day

  /** If a new day has begun, resets the day's counts, for example. Saves the record in any case. */
  newDayRefresh() {
    const data = this.LastData;
    const hasNewDayBegun = KVTools.isLaterDay(data.loginTime);
    if (hasNewDayBegun) {
      data.todayArmsSubTryCount = 0;
      data.todayFriendCount = 0;
      data.todayFailShareCount = 0;
      data.todayGiftGoldCount = 0;
      data.todayGiftPowerCount = 0;
      data.hasGiftGold = 0;
      data.hasGiftPower = 0;
      data.isRankClicked = 0;

      data.loginDay++;
      // the login calendar goes on only if its current gift was claimed
      if (data.isLoginRewardCollected === 1) {
        data.loginRewardDay++;
        if (data.loginRewardDay > 7) {
          data.loginRewardDay -= 7;
          data.loginRewardWeek++;
        }
        data.isLoginRewardCollected = 0;
      }
    }

    data.loginTime = getCurTimestamp();

    const startOfOffers = data.shopGiftTime;
    if (KVTools.isLaterDay(startOfOffers)) data.shopGiftCounts = {};
    // if the clock was set back to an earlier day, the offers start again, too, but sold-out packs stay sold out
    if (KVTools.isOtherDay(startOfOffers)) data.shopGiftTime = data.loginTime;

    this.platform.initAdShareCount();
    this.saveLastData();
  }

  // --- Purchases

  /** Game time in ms at which the current offers of gift packs began. */
  getTodayShopGiftBeginTme() {
    return this.LastData.shopGiftTime;
  }
  /** Whether a gift pack is sold out for today. A pack without a `count` never is. */
  isShopGiftBuyFinish(pack: number): boolean {
    const count = GConfig.getShopGoodsData(pack)?.count ?? 0;
    return count > 0 && (this.LastData.shopGiftCounts[pack] ?? 0) >= count;
  }
  addShopGiftBuyCount(pack: number) {
    const counts = this.LastData.shopGiftCounts;
    counts[pack] = (counts[pack] ?? 0) + 1;
  }
  getCreditedPurchases(): string[] {
    return this.LastData.purchases.split('\n').filter((id) => id !== '');
  }
  addCreditedPurchase(id: string) {
    this.LastData.purchases = [...this.getCreditedPurchases(), id].join('\n');
  }
  /** Forgets the credited purchases with these ids, which the app store no longer lists. */
  removeCreditedPurchases(ids: readonly string[]) {
    this.LastData.purchases = this.getCreditedPurchases()
      .filter((id) => !ids.includes(id))
      .join('\n');
  }

  // --- Days with play, and the login calendar

  get loginDay() {
    return this.LastData.loginDay;
  }
  getLoginRewardDay() {
    return this.LastData.loginRewardDay;
  }
  setLoginRewardDay(day: number) {
    this.setNumber('loginRewardDay', day);
  }
  getLoginRewardWeek() {
    return this.LastData.loginRewardWeek;
  }
  setLoginRewardWeek(week: number) {
    this.setNumber('loginRewardWeek', week);
  }
  getIsLoginRewardCollected() {
    return this.LastData.isLoginRewardCollected;
  }
  setIsLoginRewardCollected(collected: number) {
    this.setNumber('isLoginRewardCollected', collected);
  }

  // --- Tutorial

  isGuideFinish(id: number) {
    return this.LastData.list_guide.includes(id);
  }
  finishGuide(id: number, save = false) {
    if (!this.isGuideFinish(id)) this.LastData.list_guide.push(id);
    if (save) this.saveLastData();
  }
  getGuideStep() {
    return this.LastData.guideStep;
  }
  setGuideStep(step: number) {
    this.setNumber('guideStep', step, { save: true });
  }

  // --- Account and platform

  getUserID() {
    return this.LastData.userId;
  }
  saveUserID(id: string) {
    this.LastData.userId = id;
    this.saveLastData();
  }
  getRegisterTime() {
    return this.LastData.registerTime;
  }
  setUserInfo(nick: string, avatar: string) {
    this.LastData.nick = nick;
    this.LastData.avatar = avatar;
    this.saveLastData();
  }
  saveCid(code: string) {
    this.LastData.cidCode = code;
    this.saveLastData();
  }
  setPrivacy(accepted: boolean) {
    this.setNumber('privacy', accepted ? 1 : 0, { save: true });
  }
  get_addProgram_hasGet() {
    return this.LastData.addProgram_hasGet;
  }
  set_addProgram_hasGet(value: number) {
    this.setNumber('addProgram_hasGet', value, { save: true });
  }
  get_addProgram_enter() {
    return this.LastData.addProgram_enter === 1;
  }
  set_addProgram_enter(value: number) {
    this.setNumber('addProgram_enter', value);
  }
}

const today = (): number => calendarDay(getCurTimestamp());

export const TData = new GameData();

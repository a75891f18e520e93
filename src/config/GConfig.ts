/** `GConfig`: settings of the build, and the rows of most tables by key. */
import { Enum_Channel, Enum_EnvironmentType, Enum_PropertyId, Enum_Reward } from '../common/CommonEnum';
import { int } from '../common/cells';
import { actionFrameTime } from '../common/clock';
import { log } from '../common/log';
import { isBuilt, settings } from '../common/settings';
import { BossType } from '../common/Types';
import type { MapData } from './mapRecords';
import * as bosses from './records/bosses';
import type { GuideData } from './records/guide';
import type * as stages from './records/stages';
import type { Dictionary, Row } from './records/table';
import * as upgrades from './records/upgrades';

/** What `GConfig` needs of the saved record, which sets itself as `GConfig.saved`. */
export interface SavedLevels {
  getPropertyLv(id: number): number;
  setPropertyLv(id: number, level: number, save?: boolean): void;
  getPropertyLv_Sub(weapon: number): number;
  setPropertyLv_Sub(weapon: number, level: number, save?: boolean): void;
}

/** Upgrade level that counts while `GConfig.saved` is null. */
const LEVEL_WITHOUT_RECORD = 1;

const rowAdder =
  <T>(table: Dictionary<T>, key: keyof T) =>
  (row: T): void => {
    table[row[key] as number] = row;
  };
const rowAdderById =
  <T>(table: Dictionary<T>) =>
  (id: number, row: T): void => {
    table[id] = row;
  };
const rowGetter =
  <T>(table: Dictionary<T>) =>
  (key: number): T | undefined =>
    table[key];

function replaceRows<T extends { loadData(row: Row): void }>(
  rows: readonly Row[] | undefined,
  table: Dictionary<T>,
  type: new () => T,
  key: keyof T,
): void {
  if (!rows) return;
  for (const id of Object.keys(table)) delete table[Number(id)];

  for (const row of rows) {
    const record = new type();
    record.loadData(row);
    // an empty row has no key
    if (record[key]) table[record[key] as number] = record;
  }
}

/** The row of a saved level. If the level has none, the next lower multiple of 100 that has one is used and saved. */
function rowAtOrBelow<T>(level: number, rowOf: (level: number) => T | undefined, saveLevel: (level: number) => void) {
  const exact = rowOf(level);
  if (exact) return exact;

  for (let lower = 100 * Math.floor(level / 100); lower >= 0; lower -= 100) {
    const found = rowOf(lower);
    if (!found) continue;
    saveLevel(lower);
    return found;
  }
  return undefined;
}

class CommonConfig {
  // --- Settings of the build
  environment = settings.environment === 'publish' ? Enum_EnvironmentType.Publish : Enum_EnvironmentType.Develop;
  channel: Enum_Channel = Enum_Channel[settings.channel as keyof typeof Enum_Channel] ?? Enum_Channel.Local;
  /** If false, `GSDK` sends no reports. */
  BiReport = true;
  /** Whether the files of tables, and those of stage maps, are enciphered: only a build can do that. */
  ConfigEnCode = isBuilt && settings.configCipher;
  MapEnCode = isBuilt && settings.mapCipher;
  isCheat = settings.cheat;
  cheatShow = settings.cheatShow;
  isIOS = false;
  VersionCode = 10004;
  Version_Num = settings.version;
  Url_Login = settings.login;

  get isDevelop() {
    return this.environment === Enum_EnvironmentType.Develop;
  }
  get isWx() {
    return this.channel === Enum_Channel.WeiXin;
  }
  /** Whether `KVTools.log` writes to the console. */
  get hasLog() {
    return settings.log;
  }
  set hasLog(on: boolean) {
    settings.log = on;
  }

  // --- Separators in table cells, and the seconds of an animation frame
  readonly SeparatorI = '#';
  readonly SeparatorII = '*';
  readonly SeparatorIII = ',';
  readonly actionFrameTime = actionFrameTime;

  /** Number of stages. When the game starts, global parameter 8 replaces this first value. */
  MaxLevel = 19;
  /** Highest upgrade level in the tables: of the main weapon, and of each second weapon by its id. */
  MaxMainLevel = 0;
  MaxSubLevel: Dictionary<number> = {};

  saved: SavedLevels | null = null;

  // --- Stages
  readonly LevelDict: Dictionary<stages.ConfigLevelData> = {};
  addLevelData = rowAdder(this.LevelDict, 'level');
  getLevelData = rowGetter(this.LevelDict);

  readonly EnemyDict: Dictionary<stages.ConfigEnemyData> = {};
  addEnemyData = rowAdder(this.EnemyDict, 'id');
  getEnemyData = rowGetter(this.EnemyDict);

  readonly AttrDict: Dictionary<stages.ConfigAttrData> = {};
  addAttrData = rowAdder(this.AttrDict, 'id');
  getAttrData = rowGetter(this.AttrDict);

  readonly PauseDict: Dictionary<stages.ConfigPauseData> = {};
  addPauseData = rowAdder(this.PauseDict, 'id');
  getPauseData = rowGetter(this.PauseDict);

  readonly EnemyConDict: Dictionary<stages.ConfigEnemyConData> = {};
  addEnemyConData = rowAdder(this.EnemyConDict, 'id');
  getEnemyConData = rowGetter(this.EnemyConDict);

  readonly WaveEnemyDict: Dictionary<stages.ConfigWaveData> = {};
  addWaveEnemyData = rowAdder(this.WaveEnemyDict, 'id');
  getWaveEnemyData = rowGetter(this.WaveEnemyDict);

  readonly EnemyOutDict: Dictionary<stages.ConfigEnemyOutData> = {};
  addEnemyOutData = rowAdder(this.EnemyOutDict, 'id');
  getEnemyOutData = rowGetter(this.EnemyOutDict);

  readonly MapAreaEnemyDict: Dictionary<stages.ConfigMapEnemyAreaData> = {};
  addMapAreaEnemyData = rowAdder(this.MapAreaEnemyDict, 'id');
  getMapAreaEnemyData = rowGetter(this.MapAreaEnemyDict);

  /** Stage maps by stage number; each is added when it has been loaded. */
  readonly MapDict: Dictionary<MapData> = {};

  // --- Bosses
  readonly MapBossDict: Dictionary<bosses.ConfigMapBossData> = {};
  addMapBossData = rowAdder(this.MapBossDict, 'id');
  getMapBossData = rowGetter(this.MapBossDict);

  /** The table of each kind of boss; `getConfigBossData` reads it, so a new kind needs no fields like those below. */
  readonly bossTables = Object.fromEntries(Object.keys(bosses.bossSections).map((kind) => [kind, {}])) as {
    readonly [K in BossType]: Dictionary<bosses.BossRowOf<K>>;
  };

  readonly BossKnifeDict = this.bossTables[BossType.Knife];
  addKnifeBossData = rowAdder(this.BossKnifeDict, 'id');
  getKnifeBossData = rowGetter(this.BossKnifeDict);

  readonly MapBossSnakeDict = this.bossTables[BossType.Snake];
  addMapBossSnakeData = rowAdder(this.MapBossSnakeDict, 'id');
  getMapBossSnakeData = rowGetter(this.MapBossSnakeDict);

  readonly MapBossCircleDict = this.bossTables[BossType.Circle];
  addMapBossCircleData = rowAdder(this.MapBossCircleDict, 'id');
  getMapBossCircleData = rowGetter(this.MapBossCircleDict);

  readonly MapBossFireDict = this.bossTables[BossType.Fire];
  addMapBossFireData = rowAdder(this.MapBossFireDict, 'id');
  getMapBossFireData = rowGetter(this.MapBossFireDict);

  readonly MapBossElectrDict = this.bossTables[BossType.Electr];
  addMapBossElectrData = rowAdder(this.MapBossElectrDict, 'id');
  getMapBossElectrData = rowGetter(this.MapBossElectrDict);

  readonly MapBossIceDict = this.bossTables[BossType.Ice];
  addMapBossIceData = rowAdder(this.MapBossIceDict, 'id');
  getMapBossIceData = rowGetter(this.MapBossIceDict);

  readonly MapBossSpiderDict = this.bossTables[BossType.Spider];
  addMapBossSpiderData = rowAdder(this.MapBossSpiderDict, 'id');
  getMapBossSpiderData = rowGetter(this.MapBossSpiderDict);

  readonly MapBossScorpionDict = this.bossTables[BossType.Scorpion];
  addMapBossScorpionData = rowAdder(this.MapBossScorpionDict, 'id');
  getMapBossScorpionData = rowGetter(this.MapBossScorpionDict);

  readonly MapBossBirdDict = this.bossTables[BossType.Bird];
  addMapBossBirdData = rowAdder(this.MapBossBirdDict, 'id');
  getMapBossBirdData = rowGetter(this.MapBossBirdDict);

  readonly MapBossOctopusDict = this.bossTables[BossType.Octopus];
  addMapBossOctopusData = rowAdder(this.MapBossOctopusDict, 'id');
  getMapBossOctopusData = rowGetter(this.MapBossOctopusDict);

  readonly MapBossSiameseDict = this.bossTables[BossType.Siamese];
  addMapBossSiameseData = rowAdder(this.MapBossSiameseDict, 'id');
  getMapBossSiameseData = rowGetter(this.MapBossSiameseDict);

  readonly MapBossFlowerDict = this.bossTables[BossType.Flower];
  addMapBossFlowerData = rowAdder(this.MapBossFlowerDict, 'id');
  getMapBossFlowerData = rowGetter(this.MapBossFlowerDict);

  /** The row of a boss: undefined if its kind has no row with this id, null if there is no such kind. */
  getConfigBossData<K extends BossType>(kind: K, id: number): bosses.BossRowOf<K> | null | undefined {
    return kind in this.bossTables ? this.bossTables[kind][id] : null;
  }

  // --- Upgrades
  readonly PropertyArmsMainDict: Dictionary<upgrades.ConfigPropertyArmsMainData> = {};
  getPropertyArmsMainData = rowGetter(this.PropertyArmsMainDict);
  addPropertyArmsMainData(row: upgrades.ConfigPropertyArmsMainData): void {
    this.PropertyArmsMainDict[row.lv] = row;
    if (row.lv > this.MaxMainLevel) this.MaxMainLevel = row.lv;
  }

  readonly PropertyArmsSubDict: Dictionary<Dictionary<upgrades.ConfigPropertyArmsSubData>> = {};
  getPropertyArmsSubData(weapon: number, level: number): upgrades.ConfigPropertyArmsSubData | undefined {
    return this.PropertyArmsSubDict[weapon]?.[level];
  }
  addPropertyArmsSubData(row: upgrades.ConfigPropertyArmsSubData): void {
    this.PropertyArmsSubDict[row.fun] ??= {};
    this.PropertyArmsSubDict[row.fun]![row.lv] = row;
    if (row.lv > (this.MaxSubLevel[row.fun] ?? 0)) this.MaxSubLevel[row.fun] = row.lv;
  }

  readonly PropertyGoldKillDict: Dictionary<upgrades.ConfigPropertyGoldKillData> = {};
  addPropertyGoldKillData = rowAdder(this.PropertyGoldKillDict, 'lv');
  getPropertyGoldKillData = rowGetter(this.PropertyGoldKillDict);

  readonly PropertyGoldOfflineDict: Dictionary<upgrades.ConfigPropertyGoldOfflineData> = {};
  addPropertyGoldOfflineData = rowAdder(this.PropertyGoldOfflineDict, 'lv');
  getPropertyGoldOfflineData = rowGetter(this.PropertyGoldOfflineDict);

  /** The row of the main weapon at the player's upgrade level. If it is missing, see `rowAtOrBelow`. */
  getPropertyData_Main(): upgrades.ConfigPropertyArmsMainData | undefined {
    const id = Enum_PropertyId.ArmsMain;
    const level = this.saved?.getPropertyLv(id) ?? LEVEL_WITHOUT_RECORD;
    const save = true;
    return rowAtOrBelow(level, this.getPropertyArmsMainData, (lower) => this.saved?.setPropertyLv(id, lower, save));
  }
  /** The row of a second weapon at the player's upgrade level. If it is missing, see `rowAtOrBelow`. */
  getPropertyData_Sub(weapon: number): upgrades.ConfigPropertyArmsSubData | undefined {
    const level = this.saved?.getPropertyLv_Sub(weapon) ?? LEVEL_WITHOUT_RECORD;
    const rowOf = (lv: number) => this.getPropertyArmsSubData(weapon, lv);
    const isSecondWeapon = weapon > 0;
    if (!isSecondWeapon) return rowOf(level);

    const save = true;
    return rowAtOrBelow(level, rowOf, (lower) => this.saved?.setPropertyLv_Sub(weapon, lower, save));
  }
  getPropertyData_GoldKill = () =>
    this.getPropertyGoldKillData(this.saved?.getPropertyLv(Enum_PropertyId.GoldKill) ?? LEVEL_WITHOUT_RECORD);
  getPropertyData_GoldOffline = () =>
    this.getPropertyGoldOfflineData(this.saved?.getPropertyLv(Enum_PropertyId.GoldOffline) ?? LEVEL_WITHOUT_RECORD);

  UnlockSub: upgrades.ConfigUnlockArmsSub | null = null;

  // --- Rewards, allies, tutorial, shop
  readonly LoginRewardDic: Dictionary<upgrades.ConfigLoginRewardData> = {};
  addLoginRewardData = rowAdder(this.LoginRewardDic, 'sid');
  getLoginRewardData(day: number): upgrades.ConfigLoginRewardData | undefined {
    const row = this.LoginRewardDic[day];
    if (!row) log(`签到id = ${day}`, `rewardDic = ${JSON.stringify(this.LoginRewardDic)}`);
    return row;
  }

  readonly GuideDict: Dictionary<GuideData> = {};
  addGuideData = rowAdderById(this.GuideDict);
  getGuideData = rowGetter(this.GuideDict);

  readonly FriendDict: Dictionary<upgrades.ConfigFriendData> = {};
  addFriendData = rowAdderById(this.FriendDict);
  getFriendData = rowGetter(this.FriendDict);

  readonly Friend2Dict: Dictionary<upgrades.ConfigFriend2Data> = {};
  addFriend2Data = rowAdderById(this.Friend2Dict);
  getFriend2Data = rowGetter(this.Friend2Dict);

  readonly Friend3Dict: Dictionary<upgrades.ConfigFriend3Data> = {};
  addFriend3Data = rowAdderById(this.Friend3Dict);
  getFriend3Data = rowGetter(this.Friend3Dict);

  readonly Friend4Dict: Dictionary<upgrades.ConfigFriend4Data> = {};
  addFriend4Data = rowAdderById(this.Friend4Dict);
  getFriend4Data = rowGetter(this.Friend4Dict);

  readonly ExchangeDict: Dictionary<upgrades.DiamondExchangeData> = {};
  addDiamondExchangeData = rowAdderById(this.ExchangeDict);
  getDiamondExchangeData = rowGetter(this.ExchangeDict);
  /** The row that sells gold at the given stage, or null. If several rows include that stage, the lowest id wins. */
  getDiamondExchangeGoldData(stage: number): upgrades.DiamondExchangeData | null {
    const hasGoldForStage = (row: upgrades.DiamondExchangeData) =>
      row.type === Enum_Reward.Gold && row.stageMin <= stage && stage <= row.stateMax;
    return Object.values(this.ExchangeDict).find(hasGoldForStage) ?? null;
  }

  readonly ShopGoodsDict: Dictionary<upgrades.ConfigShopGoodsData> = {};
  addShopGoodsData = rowAdder(this.ShopGoodsDict, 'id');
  getShopGoodsData = rowGetter(this.ShopGoodsDict);

  readonly ShopGiftsDict: Dictionary<upgrades.ConfigShopGiftsData> = {};
  addShopGiftsData = rowAdder(this.ShopGiftsDict, 'group');
  getShopGiftsData = rowGetter(this.ShopGiftsDict);

  readonly ShopListDict: Dictionary<upgrades.ConfigShopListData> = {};
  addShopListData = rowAdder(this.ShopListDict, 'group');
  getShopListData = rowGetter(this.ShopListDict);

  /** Reads the content of "config/shop". Each table in it replaces the old one; a missing table changes nothing. */
  setShopData({ goods, gifts, shops }: Partial<Record<'goods' | 'gifts' | 'shops', readonly Row[]>>): void {
    replaceRows(goods, this.ShopGoodsDict, upgrades.ConfigShopGoodsData, 'id');
    replaceRows(gifts, this.ShopGiftsDict, upgrades.ConfigShopGiftsData, 'group');
    replaceRows(shops, this.ShopListDict, upgrades.ConfigShopListData, 'group');
  }

  // --- Global parameters, stored as texts
  readonly GbData: Dictionary<string> = {};
  addGbData = rowAdderById(this.GbData);
  /** The text of a parameter, "" if it is missing. */
  getGbData = (id: number): string => this.GbData[id] ?? '';
  /** The whole number at the start of a parameter, NaN if there is none. */
  getIntegerParameter = (id: number): number => int(this.getGbData(id));
}

export const GConfig = new CommonConfig();

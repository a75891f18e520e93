/** `GConfig`: the settings of the build, and all tables, each with its rows by key. */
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

/** Returns a function that stores a row under its key; a later row with the same key replaces the earlier one. */
const add =
  <T>(table: Dictionary<T>, key: keyof T) =>
  (row: T): void => {
    table[row[key] as number] = row;
  };
const addById =
  <T>(table: Dictionary<T>) =>
  (id: number, row: T): void => {
    table[id] = row;
  };
const get =
  <T>(table: Dictionary<T>) =>
  (key: number): T | undefined =>
    table[key];

function fill<T extends { loadData(row: Row): void }>(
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
    // a table may end with empty rows, which have no key
    if (record[key]) table[record[key] as number] = record;
  }
}

/** The row of a saved level. If it is missing: the row of the next lower multiple of 100, whose level is then saved. */
function rowAtOrBelow<T>(level: number, row: (level: number) => T | undefined, correct: (level: number) => void) {
  const exact = row(level);
  if (exact) return exact;
  for (let lower = 100 * Math.floor(level / 100); lower >= 0; lower -= 100) {
    const found = row(lower);
    if (!found) continue;
    correct(lower);
    return found;
  }
  return undefined;
}

class CommonConfig {
  // --- Settings of the build
  environment = settings.environment === 'publish' ? Enum_EnvironmentType.Publish : Enum_EnvironmentType.Develop;
  channel: Enum_Channel = Enum_Channel[settings.channel as keyof typeof Enum_Channel] ?? Enum_Channel.Local;
  /** Whether reports are sent. */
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

  // --- Limits
  /** Number of stages, until global parameter 8 replaces it at the start of the game. */
  MaxLevel = 19;
  /** Highest upgrade level in the tables: of the main weapon, and of each second weapon by its id. */
  MaxMainLevel = 0;
  MaxSubLevel: Dictionary<number> = {};

  saved: SavedLevels | null = null;

  // --- Stages
  readonly LevelDict: Dictionary<stages.ConfigLevelData> = {};
  addLevelData = add(this.LevelDict, 'level');
  getLevelData = get(this.LevelDict);

  readonly EnemyDict: Dictionary<stages.ConfigEnemyData> = {};
  addEnemyData = add(this.EnemyDict, 'id');
  getEnemyData = get(this.EnemyDict);

  readonly AttrDict: Dictionary<stages.ConfigAttrData> = {};
  addAttrData = add(this.AttrDict, 'id');
  getAttrData = get(this.AttrDict);

  readonly PauseDict: Dictionary<stages.ConfigPauseData> = {};
  addPauseData = add(this.PauseDict, 'id');
  getPauseData = get(this.PauseDict);

  readonly EnemyConDict: Dictionary<stages.ConfigEnemyConData> = {};
  addEnemyConData = add(this.EnemyConDict, 'id');
  getEnemyConData = get(this.EnemyConDict);

  readonly WaveEnemyDict: Dictionary<stages.ConfigWaveData> = {};
  addWaveEnemyData = add(this.WaveEnemyDict, 'id');
  getWaveEnemyData = get(this.WaveEnemyDict);

  readonly EnemyOutDict: Dictionary<stages.ConfigEnemyOutData> = {};
  addEnemyOutData = add(this.EnemyOutDict, 'id');
  getEnemyOutData = get(this.EnemyOutDict);

  readonly MapAreaEnemyDict: Dictionary<stages.ConfigMapEnemyAreaData> = {};
  addMapAreaEnemyData = add(this.MapAreaEnemyDict, 'id');
  getMapAreaEnemyData = get(this.MapAreaEnemyDict);

  /** Stage maps by stage number; each is added when it has been loaded. */
  readonly MapDict: Dictionary<MapData> = {};

  // --- Bosses
  readonly MapBossDict: Dictionary<bosses.ConfigMapBossData> = {};
  addMapBossData = add(this.MapBossDict, 'id');
  getMapBossData = get(this.MapBossDict);

  /** The table of each kind of boss; `getConfigBossData` reads it, so a new kind needs no fields like those below. */
  readonly bossTables = Object.fromEntries(Object.keys(bosses.bossSections).map((kind) => [kind, {}])) as {
    readonly [K in BossType]: Dictionary<bosses.BossRowOf<K>>;
  };

  readonly BossKnifeDict = this.bossTables[BossType.Knife];
  addKnifeBossData = add(this.BossKnifeDict, 'id');
  getKnifeBossData = get(this.BossKnifeDict);

  readonly MapBossSnakeDict = this.bossTables[BossType.Snake];
  addMapBossSnakeData = add(this.MapBossSnakeDict, 'id');
  getMapBossSnakeData = get(this.MapBossSnakeDict);

  readonly MapBossCircleDict = this.bossTables[BossType.Circle];
  addMapBossCircleData = add(this.MapBossCircleDict, 'id');
  getMapBossCircleData = get(this.MapBossCircleDict);

  readonly MapBossFireDict = this.bossTables[BossType.Fire];
  addMapBossFireData = add(this.MapBossFireDict, 'id');
  getMapBossFireData = get(this.MapBossFireDict);

  readonly MapBossElectrDict = this.bossTables[BossType.Electr];
  addMapBossElectrData = add(this.MapBossElectrDict, 'id');
  getMapBossElectrData = get(this.MapBossElectrDict);

  readonly MapBossIceDict = this.bossTables[BossType.Ice];
  addMapBossIceData = add(this.MapBossIceDict, 'id');
  getMapBossIceData = get(this.MapBossIceDict);

  readonly MapBossSpiderDict = this.bossTables[BossType.Spider];
  addMapBossSpiderData = add(this.MapBossSpiderDict, 'id');
  getMapBossSpiderData = get(this.MapBossSpiderDict);

  readonly MapBossScorpionDict = this.bossTables[BossType.Scorpion];
  addMapBossScorpionData = add(this.MapBossScorpionDict, 'id');
  getMapBossScorpionData = get(this.MapBossScorpionDict);

  readonly MapBossBirdDict = this.bossTables[BossType.Bird];
  addMapBossBirdData = add(this.MapBossBirdDict, 'id');
  getMapBossBirdData = get(this.MapBossBirdDict);

  readonly MapBossOctopusDict = this.bossTables[BossType.Octopus];
  addMapBossOctopusData = add(this.MapBossOctopusDict, 'id');
  getMapBossOctopusData = get(this.MapBossOctopusDict);

  readonly MapBossSiameseDict = this.bossTables[BossType.Siamese];
  addMapBossSiameseData = add(this.MapBossSiameseDict, 'id');
  getMapBossSiameseData = get(this.MapBossSiameseDict);

  readonly MapBossFlowerDict = this.bossTables[BossType.Flower];
  addMapBossFlowerData = add(this.MapBossFlowerDict, 'id');
  getMapBossFlowerData = get(this.MapBossFlowerDict);

  /** The row of a boss: undefined if its kind has no row with this id, null if there is no such kind. */
  getConfigBossData<K extends BossType>(kind: K, id: number): bosses.BossRowOf<K> | null | undefined {
    return kind in this.bossTables ? this.bossTables[kind][id] : null;
  }

  // --- Upgrades
  readonly PropertyArmsMainDict: Dictionary<upgrades.ConfigPropertyArmsMainData> = {};
  getPropertyArmsMainData = get(this.PropertyArmsMainDict);
  addPropertyArmsMainData(row: upgrades.ConfigPropertyArmsMainData): void {
    this.PropertyArmsMainDict[row.lv] = row;
    if (row.lv > this.MaxMainLevel) this.MaxMainLevel = row.lv;
  }

  /** Rows by weapon, then by upgrade level. */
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
  addPropertyGoldKillData = add(this.PropertyGoldKillDict, 'lv');
  getPropertyGoldKillData = get(this.PropertyGoldKillDict);

  readonly PropertyGoldOfflineDict: Dictionary<upgrades.ConfigPropertyGoldOfflineData> = {};
  addPropertyGoldOfflineData = add(this.PropertyGoldOfflineDict, 'lv');
  getPropertyGoldOfflineData = get(this.PropertyGoldOfflineDict);

  /** The row of the main weapon at the player's upgrade level. */
  getPropertyData_Main(): upgrades.ConfigPropertyArmsMainData | undefined {
    const id = Enum_PropertyId.ArmsMain;
    return rowAtOrBelow(this.saved?.getPropertyLv(id) ?? 1, this.getPropertyArmsMainData, (level) =>
      this.saved?.setPropertyLv(id, level, true),
    );
  }
  /** The row of a second weapon at the player's upgrade level. */
  getPropertyData_Sub(weapon: number): upgrades.ConfigPropertyArmsSubData | undefined {
    const level = this.saved?.getPropertyLv_Sub(weapon) ?? 1;
    if (!(weapon > 0)) return this.getPropertyArmsSubData(weapon, level);
    return rowAtOrBelow(
      level,
      (lv) => this.getPropertyArmsSubData(weapon, lv),
      (lv) => this.saved?.setPropertyLv_Sub(weapon, lv, true),
    );
  }
  getPropertyData_GoldKill = () =>
    this.getPropertyGoldKillData(this.saved?.getPropertyLv(Enum_PropertyId.GoldKill) ?? 1);
  getPropertyData_GoldOffline = () =>
    this.getPropertyGoldOfflineData(this.saved?.getPropertyLv(Enum_PropertyId.GoldOffline) ?? 1);

  /** The weapon tree: what must be reached before each second weapon unlocks. */
  UnlockSub: upgrades.ConfigUnlockArmsSub | null = null;

  // --- Rewards, allies, tutorial, shop
  readonly LoginRewardDic: Dictionary<upgrades.ConfigLoginRewardData> = {};
  addLoginRewardData = add(this.LoginRewardDic, 'sid');
  getLoginRewardData(day: number): upgrades.ConfigLoginRewardData | undefined {
    const row = this.LoginRewardDic[day];
    if (!row) log(`签到id = ${day}`, `rewardDic = ${JSON.stringify(this.LoginRewardDic)}`);
    return row;
  }

  readonly GuideDict: Dictionary<GuideData> = {};
  addGuideData = addById(this.GuideDict);
  getGuideData = get(this.GuideDict);

  readonly FriendDict: Dictionary<upgrades.ConfigFriendData> = {};
  addFriendData = addById(this.FriendDict);
  getFriendData = get(this.FriendDict);

  readonly Friend2Dict: Dictionary<upgrades.ConfigFriend2Data> = {};
  addFriend2Data = addById(this.Friend2Dict);
  getFriend2Data = get(this.Friend2Dict);

  readonly Friend3Dict: Dictionary<upgrades.ConfigFriend3Data> = {};
  addFriend3Data = addById(this.Friend3Dict);
  getFriend3Data = get(this.Friend3Dict);

  readonly Friend4Dict: Dictionary<upgrades.ConfigFriend4Data> = {};
  addFriend4Data = addById(this.Friend4Dict);
  getFriend4Data = get(this.Friend4Dict);

  readonly ExchangeDict: Dictionary<upgrades.DiamondExchangeData> = {};
  addDiamondExchangeData = addById(this.ExchangeDict);
  getDiamondExchangeData = get(this.ExchangeDict);
  /** The row that sells gold at the given stage. If several rows include that stage, the lowest id wins. */
  getDiamondExchangeGoldData(stage: number): upgrades.DiamondExchangeData | null {
    const holds = (row: upgrades.DiamondExchangeData) =>
      row.type === Enum_Reward.Gold && row.stageMin <= stage && stage <= row.stateMax;
    return Object.values(this.ExchangeDict).find(holds) ?? null;
  }

  readonly ShopGoodsDict: Dictionary<upgrades.ConfigShopGoodsData> = {};
  addShopGoodsData = add(this.ShopGoodsDict, 'id');
  getShopGoodsData = get(this.ShopGoodsDict);

  readonly ShopGiftsDict: Dictionary<upgrades.ConfigShopGiftsData> = {};
  addShopGiftsData = add(this.ShopGiftsDict, 'group');
  getShopGiftsData = get(this.ShopGiftsDict);

  readonly ShopListDict: Dictionary<upgrades.ConfigShopListData> = {};
  addShopListData = add(this.ShopListDict, 'group');
  getShopListData = get(this.ShopListDict);

  /** Reads the content of "config/shop". Each table in it replaces the old one; a missing table changes nothing. */
  setShopData({ goods, gifts, shops }: Partial<Record<'goods' | 'gifts' | 'shops', readonly Row[]>>): void {
    fill(goods, this.ShopGoodsDict, upgrades.ConfigShopGoodsData, 'id');
    fill(gifts, this.ShopGiftsDict, upgrades.ConfigShopGiftsData, 'group');
    fill(shops, this.ShopListDict, upgrades.ConfigShopListData, 'group');
  }

  // --- Global parameters, stored as texts
  readonly GbData: Dictionary<string> = {};
  addGbData = addById(this.GbData);
  /** The text of a parameter, "" if it is missing. */
  getGbData = (id: number): string => this.GbData[id] ?? '';
  /** A parameter as a whole number, NaN if it is missing. */
  getWhole = (id: number): number => int(this.getGbData(id));
}

export const GConfig = new CommonConfig();

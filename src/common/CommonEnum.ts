/** Enums, for example of channels, rewards, popups, upgrades, parameters and sounds; `Types.ts` has more.
 *  Tables, saved records, reports or image names contain many of these numbers, so change none. */
import type { Values } from './Types';

export const Enum_EnvironmentType = {
  Develop: 0,
  Publish: 1,
} as const;
export type Enum_EnvironmentType = Values<typeof Enum_EnvironmentType>;

export const Enum_Channel = {
  Local: 0,
  WeiXin: 1,
  Google: 2,
  TouTiao: 3,
  Tencent: 4,
  QQ: 5,
} as const;
export type Enum_Channel = Values<typeof Enum_Channel>;

export const Enum_Reward = {
  Gold: 1,
  Power: 2,
} as const;
export type Enum_Reward = Values<typeof Enum_Reward>;

/** Styles of numbers that are made of images. The style is part of the image names: "n_11_5" is a 5 in style 11. */
export const Enum_Num = {
  Blood: 1, // also for gold and other values
  Level: 2,
  PassStage: 3,
  Property: 11,
  SubLv: 12,
  ShopPrice: 20,
  ShopReward: 21,
} as const;
export type Enum_Num = Values<typeof Enum_Num>;

/** Kinds of popups. The function that is called when a popup closes gets the popup's `_panelType`: a kind, or 0. */
export const Enum_Panel = {
  Offline: 1,
  LoginReward: 2,
  YearGift: 3,
  PassStage: 4,
  Privacy: 100,
} as const;
export type Enum_Panel = Values<typeof Enum_Panel>;

/** Pages of upgrades on the home screen. `None` and `Shop` are no pages, and `Gold` has no button. */
export const Enum_PropertySys = {
  None: 0,
  ArmsMain: 1,
  ArmsSub: 2,
  Gold: 3,
  Shop: 4,
} as const;
export type Enum_PropertySys = Values<typeof Enum_PropertySys>;

/** Kinds of upgrades. The saved record has the level of each in `propertys`, second weapons in `propertys_sub`. */
export const Enum_PropertyId = {
  None: 0,
  ArmsMain: 1,
  ArmsSub: 2,
  GoldKill: 3,
  GoldOffline: 4,
} as const;
export type Enum_PropertyId = Values<typeof Enum_PropertyId>;

/** Bonuses by allies of the first kind: on the damage of the hero's knives and second weapon, and on a stage's gold. */
export const E_FriendBuff = {
  Attack_Main: 1,
  Attack_Sub: 2,
  Reward: 3,
} as const;
export type E_FriendBuff = Values<typeof E_FriendBuff>;

/** Ids of reward points, mostly offers for a video or a share. Their table and the daily counts use these ids. */
export const Enum_ADShare = {
  AS_Menu: 0,
  AS_Revive: 1,
  AS_Over: 2,
  AS_Offline: 3,
  AS_Power: 4,
  AS_Gold: 5,
  AS_TrySub: 6,
  AS_Friend: 7,
  AS_TenTimes: 8,
  AS_YearGift: 11,
  AS_Rank: 100,
  AS_Invite: 101,
  AS_New: 102,
  AS_PassStage: 103,
} as const;
export type Enum_ADShare = Values<typeof Enum_ADShare>;

/** What the player must do for a reward. `None`: there is no offer at the moment. */
export const Enum_AdShareType = {
  None: 0,
  Ad: 1,
  Share: 2,
  Free: 3,
} as const;
export type Enum_AdShareType = Values<typeof Enum_AdShareType>;

/** Steps of start-up and first play, each reported to the server only once (see `getLoadingReport`). `Launcher` and the
 *  steps from 200 on are only for the platform's statistics: so far no adapter sends them. Stage n (1 to 5) starts with
 *  `FstStageStart` + 2 × (n - 1) and ends with `FstStageOver` + 2 × (n - 1). */
export const Enum_Loading = {
  Launcher: 0,
  Start: 1,
  WXLogin: 2,
  WXLoginSuc: 3,
  Json: 4,
  JsonEnd: 5,
  Login: 6,
  LoginSuc: 7,
  Scene: 8,
  SceneSuc: 9,
  Main: 99,
  StartGame: 100,
  FlyOut: 101,
  AudioLoad: 102,
  AudioOver: 103,
  MapStart: 104,
  MapResStart: 105,
  MapEnd: 106,
  GameStart: 107,
  FstStageStart: 200,
  FstStageOver: 201,
  SecStageStart: 202,
  SecStageOver: 203,
} as const;
export type Enum_Loading = Values<typeof Enum_Loading>;

/** Steps of the tutorial. The saved record has the highest one reached. */
export const Enum_GuideStep = {
  StageStart: 1,
  Finger: 2,
  Flash: 3,
  StageOver: 4,
  MainUp: 5,
  SubUp: 6,
} as const;
export type Enum_GuideStep = Values<typeof Enum_GuideStep>;

export const Enum_ReportErr = {
  MainSceneLoad: 1,
} as const;
export type Enum_ReportErr = Values<typeof Enum_ReportErr>;

/** Collider tags of boss parts, hazards and allies. Some bosses number their parts: `Boss_Flower` + 0, + 1 … */
export const E_CTag = {
  Boss_SnakeDie: -1100,
  Boss_SnakeHead: 1000,
  Boss_SnakeTail: 1100,
  Boss_ElectrHead: 1200,
  Boss_ElectrLine: 1300,
  Boss_IceBody: 1400,
  Boss_IceHand: 1401,
  Boss_IceStab: 1402,
  Boss_SpiderBody: 1500,
  Boss_ScorpionBody: 1600,
  Boss_ScorpionHand: 1601,
  Boss_Circle: 2000,
  Boss_Fire: 3000,
  Boss_FireHand: 3001,
  Enemy_FireLine: 9999,
  Boss_Parent: 10000,
  Friend: 11000,
  Boss_BirdBody: 20000,
  Boss_BirdHand: 29999,
  Boss_OctopusBody: 30000,
  Boss_OctopusTrunk: 30001,
  Boss_Siamese: 31000,
  Boss_Flower: 32000,
  Boss_FlowerVine: 32999,
} as const;
export type E_CTag = Values<typeof E_CTag>;

/** Ids of the global parameters (see `config/parameters.ts`). Second weapon n (1 to 7) has `PropDWParam` + n - 1. */
export const Enum_Gb = {
  PowerMax: 1,
  PowerUse: 2,
  PowerRecoverTime: 3,
  EnemyColor: 4,
  PropStrong: 5,
  PropSlow: 6,
  StagePower: 7,
  MaxLevel: 8,
  StrongAtk: 9,
  ReviveAtk: 10,
  WeaponReport: 11,
  ReviveFree: 12,
  StageFail: 13,
  PropGold: 14,
  ReviveStrongTime: 15,
  InviteDiamond: 16,
  EdgeKnifeEnemyBlood: 17,
  UnlockMainmap: 50,
  MainmapBg: 51,
  PropDWStrong: 100,
  PropDWParam: 101,
  adShareSwitch: 1000,
  shareCount: 1001,
  shareTime: 1002,
  shareProb: 1003,
  addMyProgram: 1004,
  GiftPowerFallDown: 1005,
  GiftPowerRecover: 1006,
  GiftGoldStage: 1007,
  OfflineTimes: 1008,
  SubTryStage: 1009,
  SubTryDie: 1010,
  SubTryMaxCount: 1011,
  officialEnter: 1012,
  tessarSwitch: 1013,
  tessarArea: 1014,
  InAdLevel: 1015,
  tessarSDK: 1016,
  friendLevel: 1017,
  friendFailCount: 1018,
  friendTodayCount: 1019,
  TimesTen: 1020,
  lumet: 1021,
  InterstitialTime: 1022,
  UnlockShop: 1023,
  InAdAppOpenCount: 1024,
  UpdateStage: 1025,
  adPayStage: 1026,
  newPowerAdd: 1027,
  ScoreStage: 1028,
  PushMinute: 1029,
  LoginReward: 1030,
  YearGift: 1031,
  MatrixAdProb: 1032,
  RankPower: 1033,
  FriendAdSkipTimes: 1034,
  PassStage: 1035,
  FailShareCount: 1036,
  Splash: 1100,
  Banner: 1101,
  Interitial: 1102,
  Privacy: 1103,
  Email: 1104,
  UpdateTxt: 9998,
  Update: 9999,
} as const;
export type Enum_Gb = Values<typeof Enum_Gb>;

/** Sound clips. `rival` stands for eight clips, "audio/rival_1" to "audio/rival_8". Add new clips at the end, because a
 *  stage may wait for all clips up to a certain one (see `Audio_Load`). */
export const Enum_Audio = {
  playerFly: 'audio/playerFly',
  playerFly_1: 'audio/playerFly_1',
  enemyDie: 'audio/eDie',
  hurt: 'audio/hurt',
  pick_knife: 'audio/pick_knife',
  fly_gold: 'audio/fly_gold',
  revive: 'audio/revive',
  warning: 'audio/warning',
  stoneBomb: 'audio/stoneBomb',
  bgm_main: 'audio/bgm_main',
  friend_merge: 'audio/friend_merge',
  bgm: 'audio/bgm',
  overSuccess: 'audio/overSuccess',
  overFailed: 'audio/overFailed',
  overWGold: 'audio/overWGold',
  overLevelChange: 'audio/overLevelChange',
  overGoldChange: 'audio/overGoldChange',
  goldLess: 'audio/goldLess',
  lvup_arms: 'audio/lvup_arms',
  lvup_gold: 'audio/lvup_gold',
  lvup_open_close: 'audio/lvup_open_close',
  strong: 'audio/strong',
  bossSpiderIn: 'audio/bossSpiderIn',
  bossSpiderDie: 'audio/bossSpiderDie',
  bgm_gold: '/audio/bgm_gold',
  bgm_boss: 'audio/bgm_boss',
  newDW: 'audio/newDW',
  BossDropKnife: 'audio/BossDropKnife',
  rival: 'audio/rival_',
  tenTimes: 'audio/tenTimes',
  dwMechaOff: 'audio/dwMechaOff',
  dwMechaOn: 'audio/dwMechaOn',
  laserAtk: 'audio/laserAtk',
  bossFireIn: 'audio/bossFireIn',
  bossFireCharge: 'audio/bossFireCharge',
  bossFireAttack: 'audio/bossFireAttack',
  bossFireStep: 'audio/bossFireStep',
  bossFireFoot: 'audio/bossFireFoot',
  bossFireDie: 'audio/bossFireDie',
  bossFireBomb: 'audio/bossFireBomb',
  bossElectrIn: 'audio/bossElectrIn',
  bossElectrLaunch: 'audio/bossElectrLaunch',
  bossElectrGun: 'audio/bossElectrGun',
  bossElectrDie: 'audio/bossElectrDie',
  dwEle: 'audio/ele',
  bossIceIn: 'audio/bossIceIn',
  bossIceShake: 'audio/bossIceShake',
  bossIceBellow: 'audio/bossIceBellow',
  bossIceDie: 'audio/bossIceDie',
  iceGlandShow: 'audio/iceGlandShow',
  iceGlandHide: 'audio/iceGlandHide',
  bossScorpionIn: 'audio/bossScorpionIn',
  bossScorpionChange: 'audio/bossScorpionChange',
  bossScorpionCharge: 'audio/bossScorpionCharge',
  bossScorpionBomb: 'audio/bossScorpionBomb',
  bossScorpionDie: 'audio/bossScorpionDie',
  bossScorpionSpurtReady: 'audio/bossScorpionSpurtReady',
  bossScorpionSpurting: 'audio/bossScorpionSpurting',
  bossBirdIn: 'audio/bossBirdIn',
  bossBirdSpurt: 'audio/bossBirdSpurt',
  bossBirdLaser: 'audio/bossBirdLaser',
  bossBirdGun: 'audio/bossBirdGun',
  SawWheel: 'audio/SawWheel',
  WingOpen: 'audio/WingOpen',
  TentaclesAtk: 'audio/TentaclesAtk',
  Holy: 'audio/holy',
  bossOctopusIn: 'audio/bossOctopusIn',
  bossOctopusLaser: 'audio/bossOctopusLaser',
  bossOctopusClap: 'audio/bossOctopusClap',
  bossSiameseSplit: 'audio/bossSiameseSplit',
  bossSiameseMerge: 'audio/bossSiameseMerge',
  bossSiameseRotate: 'audio/bossSiameseRotate',
  bossSiameseLine: 'audio/bossSiameseLine',
  bossSiameseEgg: 'audio/bossSiameseEgg',
  bossSiameseDie: 'audio/bossSiameseDie',
  bossSiameseClaw: 'audio/bossSiameseClaw',
  bossFlowerIn: 'audio/bossFlowerIn',
  bossFlowerWield: 'audio/bossFlowerWield',
  bossFlowerSeed: 'audio/bossFlowerSeed',
  bossFlowerLeaf: 'audio/bossFlowerLeaf',
  bossFlowerBite: 'audio/bossFlowerBite',
  bossFlowerMonster: 'audio/bossFlowerMonster',
  bossFlowerDie: 'audio/bossFlowerDie',
} as const;
export type Enum_Audio = Values<typeof Enum_Audio>;

/** Groups of clips that load together. Each consists of the named clip and all clips before it in `Enum_Audio`. */
export const Audio_Load = {
  One: Enum_Audio.bgm,
  PanelOver: Enum_Audio.overGoldChange,
  OneMain: Enum_Audio.lvup_open_close,
  Two: Enum_Audio.strong,
  Four: Enum_Audio.bossSpiderIn,
  Five: Enum_Audio.rival,
  Eleven: Enum_Audio.laserAtk,
  Thirty: Enum_Audio.bossFireBomb,
  Sixty: Enum_Audio.dwEle,
  NineTy: Enum_Audio.iceGlandHide,
  HFifty: Enum_Audio.bossBirdGun,
  TwoH: Enum_Audio.Holy,
  THFifty: Enum_Audio.bossSiameseClaw,
  TrHFifty: Enum_Audio.bossFlowerDie,
} as const;
export type Audio_Load = Values<typeof Audio_Load>;

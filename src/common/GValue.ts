/** Global values, for example of the view, the hero, the battle and the home screen. */
import type { Boss } from '../battle/boss/kinds';
import type { EffectUI } from '../battle/hud/EffectUI';
import type { GameUI } from '../battle/hud/GameUI';
import type { GuideUI } from '../battle/hud/GuideUI';
import type { PropManager } from '../battle/map/PropManager';
import type { CEntityWorld } from '../battle/world/CEntityWorld';
import type { ConfigPropertyArmsMainData } from '../config/records/upgrades';
import type { Atlas, Node, Prefab, Rect, Vec2 } from '../engine';
import type { HomeUI } from '../home/HomeUI';
import { Enum_Gb } from './CommonEnum';
import type { BossType } from './Types';

/** What `initCommonValue` needs of `GConfig`. */
export interface ParameterTable {
  MaxLevel: number;
  getGbData(id: number): string;
}

class CommonValue {
  // --- The view and the hero
  Size_View = { width: 0, height: 0 };
  ViewCenter: Vec2 = { x: 0, y: 0 };
  WorldRect: Rect = { x: 0, y: 0, width: 0, height: 0 };
  /** If true, the HUD's rows, the counters and the settings button are 44 units lower, below the status bar. */
  Has_TopBar = false;
  /** Scale of the battle layer, 1 or less. Coordinates on that layer are view coordinates divided by this scale. */
  MapScale = 0;
  /** Where the hero is when the home screen opens, and after flying into a map: from below, and from the left. */
  PlayerMainPos: Vec2 = { x: 0, y: 0 };
  PlayerPosV: Vec2 = { x: 0, y: 0 };
  PlayerPosH: Vec2 = { x: 0, y: 0 };
  /** Normal scale of the hero, its knife rings and its second weapon. Testers can change it in `PanelCheat`. */
  playerScale = 1;
  /** Testers can set this in `PanelCheat`, but it has no effect. */
  adCheat = false;

  // --- Nodes, components and files. Each load of the scene "Game" sets all those that have no initial value here.
  /** Parent of tips, dialogs and the stage map. Before the scene "Game" opens, this is the node of the entry scene. */
  Root_Canvas!: Node;
  PanelParent!: Node;
  EntityWorld!: CEntityWorld;
  PropMgr!: PropManager;
  GameUI!: GameUI;
  GuideUI!: GuideUI;
  EffectUI!: EffectUI;
  /** Null while a home screen is being replaced, and before the first one: test before use. */
  HomeUI: HomeUI | null = null;

  Atlas_Game!: Atlas;
  Atlas_Enemy!: Atlas;
  Atlas_Shadow!: Atlas;
  Atlas_HomeUI: Atlas | null = null;
  Atlas_Wall: Atlas | null = null;
  // Atlases of bosses: loaded when a stage starts whose bosses need them, released after it. `Atlas_Test`: boss Fire.
  Atlas_Boss: Atlas | null = null;
  Atlas_Snake: Atlas | null = null;
  Atlas_Octopus: Atlas | null = null;
  Atlas_Siamese: Atlas | null = null;
  Atlas_Flower: Atlas | null = null;
  Atlas_Test: Atlas | null = null;
  /** Names of skeletons and paths of atlases to release after the stage, for example those of its bosses. */
  SkelArr: string[] = [];
  AtlasArr: string[] = [];
  pf_num!: Prefab;
  pf_anim!: Prefab;
  pf_enemy_effect: Prefab | null = null;
  pf_mainmapui: Prefab | null = null;

  // --- Values mostly taken from the global parameters; times in seconds
  AdShareSwitch = false;
  /** Factor on the rotation speed of knife rings and second weapons during a frenzy. */
  StrongRT = 0;
  StrongTime = 0;
  SlowTime = 0;
  /** Speed factor of most enemies and bosses while the slow prop lasts. */
  SlowRatio = 0;
  GoldTime = 0;
  /** Gold for each point of blood that enemies lose while the gold prop lasts. */
  GoldCount = 0;
  DWStrongTime = 0;
  /** How gradually the tint of enemies changes with their blood, from 0 (suddenly) to 1 (most gradually). */
  EnemyColorBloodPercent = 0;
  /** Factor on the blood of most enemies and bosses. The hero's additional knife rings can change it. */
  EdgeKnifeEnemyBloodFactor = 1;
  /** Added to the main ring's radius to find where hits by the hero's knives are shown; 0 without the edge ring. */
  EdgeEnemyHurtRadius = 0;

  // --- State of the game and the battle, and stages lost
  PlayerTouching = true;
  /** Speed of the game: 1, or 0.02 in slow motion. */
  PauseSlowRatio = 1;
  /** Seconds that the scene "Game" has run since the last online report. */
  OnlineTime = 0;
  PanelCount = 0;
  /** True from the start of a stage until the next home screen, or until its start fails. */
  IsInGame = false;
  /** The stage of the last loss, and how many losses in a row were in that stage. Wins in between don't matter.
   *  Unlike in `Level_FailCount`, the hero's death in a gold stage is a loss here. */
  StageFail = 0;
  StageFailCount = 0;
  /** Whether the stage is easier after several losses: then the enemies' blood is multiplied by `FailRatio`. */
  StageFailFinish = false;
  FailRatio = 0;
  /** Number of losses since the last win, in all stages together. Gold stages always count as won. */
  Level_FailCount = 0;
  /** Bosses of the battle, but no knife bosses, by kind and key; the key is mostly the id of the boss's row. */
  DicBossEnemy = new Map<BossType, Map<number, Boss>>();
  /** Bosses and enemies that `joinFamily` counts. When none is left, the stage's new second weapon may appear. */
  BossSpiderEnemyCount = 0;

  // --- Results of a stage for the next home screen, weapon trials and popups
  /** Gold that the player got for the stage. The home screen shows it, and sets -1 when it looks for popups to open. */
  GameOverGold = -1;
  GameOverTimes = false;
  GameOverTenTimes = false;
  /** Whether the stage won last was the game's last one; false again when the home screen has said so. */
  GameFinalStage = false;
  popupPassStage = false;
  ChangeStage = false;
  /** Whether the player has just got a second weapon for the first time. */
  FirstGetSub = false;
  /** The second weapon that is offered for a trial, and the one that is on trial for a stage; 0: none. */
  ArmsSub_TryWill = 0;
  ArmsSub_TryFinish = 0;
  /** If true, the popup for offline gold doesn't ask the player to subscribe, as the login reward has just asked. */
  isSubscribePoped = false;

  // --- Seconds until the next stamina point and the next offline gold, and between two amounts of offline gold
  PowerTime = 0;
  OfflineGoldTime = 0;
  readonly OfflineGoldOnceRecoverTime = 60;

  /** Falls when the player retries a slow start. At 0 or less, a retry may delete files stored by the platform. */
  Login_ErrorTimes = 1;
  /** Loading progress of the scene "Game", from 0 to 1. */
  LauncherScene = 0;
  /** Whether the home screen has been shown since the page was opened. */
  MainShow = false;
  FirstMain = true;
  inviteId = 0;

  /** For each look of the knives, the row of the lowest upgrade level with that look. Lower levels come first. */
  List_Main_Change: ConfigPropertyArmsMainData[] = [];

  /** Reads some global parameters; "2*5" is a pair. Invalid numbers change nothing; an invalid switch is off. */
  initCommonValue(table: ParameterTable): void {
    const readWholeNumber = (id: Enum_Gb, old: number) => finiteOrOld(Number.parseInt(table.getGbData(id), 10), old);
    const readPair = (id: Enum_Gb, oldFirst: number, oldSecond: number): [number, number] => {
      const [first, second] = table.getGbData(id).split('*').filter(Boolean).map(Number);
      return [finiteOrOld(first, oldFirst), finiteOrOld(second, oldSecond)];
    };

    table.MaxLevel = readWholeNumber(Enum_Gb.MaxLevel, table.MaxLevel);
    this.AdShareSwitch = readWholeNumber(Enum_Gb.adShareSwitch, 0) === 1;
    // each pair has a time in seconds, then a factor or an amount of gold; but `PropStrong` begins with the factor
    [this.StrongRT, this.StrongTime] = readPair(Enum_Gb.PropStrong, this.StrongRT, this.StrongTime);
    [this.SlowTime, this.SlowRatio] = readPair(Enum_Gb.PropSlow, this.SlowTime, this.SlowRatio);
    [this.GoldTime, this.GoldCount] = readPair(Enum_Gb.PropGold, this.GoldTime, this.GoldCount);

    const boosterSeconds = table.getGbData(Enum_Gb.PropDWStrong);
    const isMissing = boosterSeconds === ''; // `Number('')` would be 0
    if (!isMissing) this.DWStrongTime = finiteOrOld(Number(boosterSeconds), this.DWStrongTime);
  }
}

const finiteOrOld = (value: number | undefined, old: number) =>
  value !== undefined && Number.isFinite(value) ? value : old;

export const GValue = new CommonValue();

/** The run's blackboard: what screens, battle and services share. It outlives every scene and is never stored. */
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

/** The parameters that the derived values come from; `GConfig` is one. */
export interface ParameterTable {
  MaxLevel: number;
  getGbData(id: number): string;
}

class CommonValue {
  // --- View and places. The entry scene sets the first three, a host the status bar, the battle world the rest.
  Size_View = { width: 0, height: 0 };
  ViewCenter: Vec2 = { x: 0, y: 0 };
  WorldRect: Rect = { x: 0, y: 0, width: 0, height: 0 };
  /** The screen has a status bar: the widgets at the top stand 44 units lower. */
  Has_TopBar = false;
  /** Scale of the battle layer, 1 or less. Map coordinates are view coordinates divided by it. */
  MapScale = 0;
  /** In map coordinates: the hero's place at home, and where it enters a vertical and a horizontal map. */
  PlayerMainPos: Vec2 = { x: 0, y: 0 };
  PlayerPosV: Vec2 = { x: 0, y: 0 };
  PlayerPosH: Vec2 = { x: 0, y: 0 };
  /** Scale of the hero and its knife rings. Testers set it, and whether they want ads; nothing asks for the latter. */
  playerScale = 1;
  adCheat = false;

  // --- Live objects, replaced with every load of the scene "Game" and unset before the first one.
  /** Root of tips, shields and the stage map: first the entry scene's node, then the battle scene's canvas. */
  Root_Canvas!: Node;
  /** Layer under which popups open. */
  PanelParent!: Node;
  EntityWorld!: CEntityWorld;
  PropMgr!: PropManager;
  GameUI!: GameUI;
  GuideUI!: GuideUI;
  EffectUI!: EffectUI;
  /** Null outside the home screen's scene: test before use. */
  HomeUI: HomeUI | null = null;

  // --- Shared assets
  Atlas_Game!: Atlas;
  Atlas_Enemy!: Atlas;
  Atlas_Shadow!: Atlas;
  Atlas_HomeUI: Atlas | null = null;
  Atlas_Wall: Atlas | null = null;
  // Boss atlases, loaded at stage start for the level's bosses and released after the stage.
  Atlas_Boss: Atlas | null = null;
  Atlas_Snake: Atlas | null = null;
  Atlas_Octopus: Atlas | null = null;
  Atlas_Siamese: Atlas | null = null;
  Atlas_Flower: Atlas | null = null;
  Atlas_Test: Atlas | null = null;
  /** Released after the stage: skeletons by name and atlases by path. Its bosses loaded them; its ground is among them
   *  unless the next stage has the same. */
  SkelArr: string[] = [];
  AtlasArr: string[] = [];
  pf_num!: Prefab;
  pf_anim!: Prefab;
  pf_enemy_effect: Prefab | null = null;
  pf_mainmapui: Prefab | null = null;

  // --- Tuning derived from the parameters, times in seconds
  AdShareSwitch = false;
  /** Frenzy: factor on the spin of rings, allies' knives and deputy weapons. */
  StrongRT = 0;
  StrongTime = 0;
  SlowTime = 0;
  /** Speed factor of enemies and bosses while the slow prop lasts. */
  SlowRatio = 0;
  GoldTime = 0;
  /** Gold per point of blood while the gold prop lasts. */
  GoldCount = 0;
  DWStrongTime = 0;
  /** Share (0 to 1) of a colour step over which enemies blend into its tint. */
  EnemyColorBloodPercent = 0;
  /** Factor on enemy and boss blood once extra knife rings are owned; lives on from stage to stage. */
  EdgeKnifeEnemyBloodFactor = 1;
  /** Extra hit radius of the hero with the edge ring. */
  EdgeEnemyHurtRadius = 0;

  // --- Battle flow
  PlayerTouching = true;
  /** 1 while the finger is down, 0.02 once it is lifted: factor on the frame time of game logic. */
  PauseSlowRatio = 1;
  /** Seconds since the last online report. */
  OnlineTime = 0;
  /** Number of open popups. */
  PanelCount = 0;
  IsInGame = false;
  /** Level and length of the current losing streak; it stays until another level is lost. */
  StageFail = 0;
  StageFailCount = 0;
  /** Easing of this stage: while the flag is set, all blood is multiplied by the ratio. */
  StageFailFinish = false;
  FailRatio = 0;
  /** Losses in a row, whatever the level; a won stage sets 0. */
  Level_FailCount = 0;
  /** Live bosses by kind and row of their table. */
  DicBossEnemy = new Map<BossType, Map<number, Boss>>();
  /** Live bosses and the split-off enemies that still count as one; back at 0, the boss reward drops. */
  BossSpiderEnemyCount = 0;

  // --- Handed from the result screen to the next home screen, which clears most of them after reading
  /** Gold that was credited; -1 when home does not follow a stage. */
  GameOverGold = -1;
  GameOverTimes = false;
  GameOverTenTimes = false;
  /** The stage just won was the last level. */
  GameFinalStage = false;
  popupPassStage = false;
  ChangeStage = false;
  /** The first deputy weapon was just obtained. */
  FirstGetSub = false;
  /** Deputy weapon offered for a trial in the next stage, and the one whose trial was granted; 0 for none. The end of a
   *  stage clears both. */
  ArmsSub_TryWill = 0;
  ArmsSub_TryFinish = 0;
  /** Home's own: the login reward has asked for a subscription, and the store's card, which may follow, does not. */
  isSubscribePoped = false;

  // --- Countdowns of the home screen, in seconds
  PowerTime = 0;
  OfflineGoldTime = 0;
  readonly OfflineGoldOnceRecoverTime = 60;

  // --- Start-up
  /** Reloads of the entry scene left before its confirm button clears the cached storage first. */
  Login_ErrorTimes = 1;
  /** Highest loading fraction of the scene "Game" seen so far. */
  LauncherScene = 0;
  /** The home screen has been shown since launch. */
  MainShow = false;
  FirstMain = true;
  inviteId = 0;

  /** The main weapon's looks: the row of the lowest level that shows each, ascending. */
  List_Main_Change: ConfigPropertyArmsMainData[] = [];

  /** Derives the tuning above. Runs at start and after every reply with parameters; what does not convert
   *  keeps its last good value. */
  initCommonValue(table: ParameterTable): void {
    const whole = (id: Enum_Gb, old: number) => finiteOr(Number.parseInt(table.getGbData(id), 10), old);
    const pair = (id: Enum_Gb, a: number, b: number): [number, number] => {
      const [x, y] = table.getGbData(id).split('*').filter(Boolean).map(Number);
      return [finiteOr(x, a), finiteOr(y, b)];
    };
    table.MaxLevel = whole(Enum_Gb.MaxLevel, table.MaxLevel);
    this.AdShareSwitch = whole(Enum_Gb.adShareSwitch, 0) === 1;
    [this.StrongRT, this.StrongTime] = pair(Enum_Gb.PropStrong, this.StrongRT, this.StrongTime);
    [this.SlowTime, this.SlowRatio] = pair(Enum_Gb.PropSlow, this.SlowTime, this.SlowRatio);
    [this.GoldTime, this.GoldCount] = pair(Enum_Gb.PropGold, this.GoldTime, this.GoldCount);
    const boost = table.getGbData(Enum_Gb.PropDWStrong);
    if (boost !== '') this.DWStrongTime = finiteOr(Number(boost), this.DWStrongTime);
  }
}

const finiteOr = (value: number | undefined, old: number) =>
  value !== undefined && Number.isFinite(value) ? value : old;

export const GValue = new CommonValue();

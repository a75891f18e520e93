/** The entry scene: takes a fresh start through login, tables and saved record to the scene "Game". */
import { Enum_Audio, Enum_Channel, Enum_Gb, Enum_Loading, Enum_ReportErr } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { addNode } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { act, Component, engine, Sprite } from '../engine';
import { PanelModal } from '../panel/PanelModal';
import { PanelShare } from '../panel/PanelShare';
import { ADShareMgr } from '../platform/ADShareMgr';
import { GSDK } from '../platform/GSDK';
import { LMReport } from '../platform/LMReport';
import { TData } from '../save/TData';
import { GAudio } from '../services/GAudio';
import { GFunc } from '../services/GFunc';
import { hop, REST } from './hop';
import { addText, loading, showPictures } from './pictures';
import { loadTable, tables } from './tables';

/** Shares of the percentage, which stops at 100: with ten tables they make more. */
const LOGIN = 10;
const TABLE = 9;
const DATA = 10;
/** Seconds from a failed login to the next; after the last one the game goes on without the server. */
const LOGIN_PAUSES = [1, 2];
/** Seconds without a finished start until the player is asked. */
const PATIENCE = 40;
/** Seconds until a scene change that does not come is asked for again. */
const SWITCH = 8;
/** Milliseconds since the creation of an account that still counts as new. */
const NEW_ACCOUNT_MS = 60_000;

/** Atlases that the home screen needs and does not show, in the order in which they are wanted afterwards. */
const unseen = [
  'images/game/package_enemy',
  'images/gameUI/package_over',
  'images/propertyUI/package_armsubui',
  'images/MainMapUI/package_mainmapui',
];
/** On the first visit there is nothing to upgrade or to explain at home. */
const unseenAtFirst = ['images/guideUI/package_guideui', ...unseen, 'images/propertyUI/package_propertyui'];

export class Launcher extends Component {
  readonly bg = loading.stretch(this.node, 'bg', { width: 2000, height: 2000 });
  /** The view of the tables. */
  readonly node_data = addNode(this.node, 'data');
  readonly label_data = addText(this.node_data, 'label_tip', '资源载入0%', 30);
  /** The view of the scene's preload. */
  readonly node_scene = addNode(this.node, 'scene', { active: false });
  readonly label_load = addText(this.node_scene, 'label_load', '0%', 22, -448);
  readonly pro0 = loading.add(this.node_scene, 'pro0', { y: -470 });
  readonly pro1 = loading.add(this.node_scene, 'pro1', { y: -470 });
  readonly spr_pro = this.pro1.get(Sprite)!;
  readonly node_shadow = loading.add(this.node_scene, 'shadow');
  readonly node_hero = loading.add(this.node_scene, 'hero', REST);
  readonly node_tip = addText(this.node_scene, 'label_tip', 'Loading', 18, -500).node;

  // --- What has come, in any order. None is ever taken back
  private loginSuccess = false;
  private jsonOver = false;
  private prefabOver = false;
  private dataInit = false;
  private sceneReady = false;
  private loadScene = false;

  private _jsonCount = 0;
  private _loadingPercent = 0;
  /** Fraction of the preload that is shown; it never falls. */
  private scenePercenet = 0;
  /** Seconds since the start or the last question to the player. */
  private loadTime = 0;
  private isPopupError = false;

  constructor() {
    super();
    this.spr_pro.drawMode = 'filled';
    this.spr_pro.fill.range = 0;
    const { bg, pro0, pro1, node_shadow: shadow, node_hero: hero } = this;
    showPictures({ bg, pro0, pro1, shadow, hero });
  }

  override onLoad(): void {
    GSDK.initSdk();
    GSDK.initGame();
    GSDK.send_bi_appOnce(Enum_Loading.Launcher);
  }

  override start(): void {
    GValue.Root_Canvas = this.node;
    const { saveData, sendSaveDataErr } = GSDK;
    TData.platform = { saveData, sendSaveDataErr, initAdShareCount: ADShareMgr.initAdShareCount };
    TData.initData();
    // a new player meets no video yet
    if (TData.getStage() > 1) GSDK.preLoadAdver(0);
    GFunc.takeLent();
    // the home screen lets them come
    engine.assets.want('first', TData.getStage() <= 1 ? unseenAtFirst : unseen);
    // while login and tables come; whoever waits for it asks again
    engine.scenes.preload(
      'Game',
      () => {},
      () => {},
    );
    GAudio.init();
    GSDK.reachStep(Enum_Loading.Start);
    GValue.LauncherScene = 0;
    const { width, height } = engine.view;
    GValue.Size_View = { width, height };
    GValue.WorldRect = { x: 0, y: 0, width, height };
    GValue.ViewCenter = { x: 0.5 * width, y: 0.5 * height };
    if (!GConfig.isDevelop && GConfig.channel === Enum_Channel.WeiXin) this.wxLogin();
    else this.localLogin();
  }

  // --- Login

  private localLogin(): void {
    if (TData.getStage() < 2) TData.isNewPlayer = true;
    GSDK.reachStep(Enum_Loading.Login);
    this.enter(() => this.startOfflineGold());
  }

  private wxLogin(): void {
    GSDK.initLogin(() =>
      this.enter(() => {
        const age = TData.timeStamp - TData.createTime;
        KVTools.warn('time diff ', age, TData.isOldPlayer, TData.getStage());
        const isFresh = TData.createTime === 0 || Math.abs(age) <= NEW_ACCOUNT_MS;
        TData.isNewPlayer = TData.isOldPlayer === 0 && TData.getStage() <= 1 && isFresh;
        this.startOfflineGold();
        ADShareMgr.onShareIn();
        TData.saveOldPlayer();
      }),
    );
  }
  private startOfflineGold(): void {
    if (TData.isNewPlayer) TData.setTimeOfflineGoldGet(GFunc.getCurTime(), true);
  }

  /** Everything else loads while the server is being asked. */
  private enter(opened: () => void): void {
    this.askServer(opened);
    GSDK.sendLoginReport();
    GAudio.preLoad(Enum_Audio.bgm_main);
    this.loadConfig();
  }

  private askServer(opened: () => void, failures = 0): void {
    const open = () => {
      this.loginSuccess = true;
      this.refreshLoading(LOGIN);
      opened();
    };
    const answered = () => {
      if (!this.isValid) return;
      GSDK.reachStep(Enum_Loading.LoginSuc);
      open();
    };
    const failed = () => {
      if (!this.isValid) return;
      const pause = LOGIN_PAUSES[failures];
      if (pause === undefined) open();
      else this.after(pause, () => this.askServer(opened, failures + 1));
    };
    LMReport.initParam(false, answered, failed);
  }

  // --- Tables and the stage map

  private loadConfig(): void {
    // A dialog about a dead network must not need it.
    for (const { prefabPath } of [PanelShare, PanelModal]) GFunc.load_prefab(prefabPath);
    GSDK.reachStep(Enum_Loading.Json);
    for (const table of tables)
      loadTable(
        table,
        () => this.isValid,
        () => {
          this._jsonCount++;
          this.refreshLoading(TABLE);
        },
      );
    this.loadPrefab();
  }

  private loadPrefab(): void {
    const loaded = (prefab: typeof GValue.pf_mainmapui) => {
      GValue.pf_mainmapui = prefab;
    };
    GFunc.load_prefab('prefab/ui/MainMapUI', loaded, () => this.isValid && this.loadPrefab());
  }

  private refreshLoading(share: number): void {
    this._loadingPercent = Math.min(100, this._loadingPercent + share);
    this.label_data.text = `Resource Loading ${this._loadingPercent}%`;
  }

  // --- One tick: the only place that puts the answers together

  override update(dt: number) {
    GFunc.renew();
    if (!this.isPopupError) this.loadTime += dt;
    if (this.loginSuccess && this.jsonOver && this.prefabOver && !this.dataInit) this.initGameData();
    if (!this.jsonOver && this._jsonCount >= tables.length) {
      this.jsonOver = true;
      GSDK.reachStep(Enum_Loading.JsonEnd);
    }
    this.prefabOver = GValue.pf_mainmapui !== null;
    if (this.sceneReady) return this.openGame();
    if (this.loadTime > PATIENCE) {
      this.loadTime = 0;
      if (!GConfig.isDevelop) this.askPlayer();
    }
    if (this.node_scene.active && this.scenePercenet < GValue.LauncherScene) {
      this.scenePercenet = Math.min(GValue.LauncherScene, 0.95);
      this.refreshScene(Math.floor(100 * this.scenePercenet) + 5);
    }
  }

  /** Once, when login, tables and map are there. */
  private initGameData(): void {
    TData.mendStage();
    TData.newDayRefresh();
    ADShareMgr.initParam();
    GValue.initCommonValue(GConfig);
    LMReport.dealParam();
    this.refreshLoading(DATA);
    if (TData.isNewPlayer) {
      const gift = GConfig.getWhole(Enum_Gb.newPowerAdd) || 0;
      TData.setPower(GConfig.getWhole(Enum_Gb.PowerMax) + gift, true);
    }
    TData.dwAdjustStage();
    this.dataInit = true;
    this.preLoadScene();
  }

  // --- The scene "Game"

  private preLoadScene(): void {
    this.node_data.active = false;
    this.node_scene.active = true;
    this.node_tip.active = TData.getStage() <= 1;
    GSDK.reachStep(Enum_Loading.Scene);
    // the home screen stands on the ground of the coming stage
    const ground = GConfig.getLevelData(TData.getStage())?.wallAtlas;
    const opened = () => {
      if (!this.isValid) return;
      this.refreshScene(100);
      this.after(0.1, () => {
        GSDK.reachStep(Enum_Loading.SceneSuc);
        this.sceneReady = true;
      });
    };
    if (ground) GFunc.load_atlas(ground);
    const progress = (done: number, total: number) => {
      GValue.LauncherScene = Math.max(GValue.LauncherScene, done / total);
    };
    engine.scenes.preload('Game', progress, (error) => {
      if (!this.isValid) return;
      if (error) {
        KVTools.error('场景加载失败', error.message);
        return this.preLoadScene();
      }
      if (ground) GFunc.load_atlas(ground, opened, opened);
      else opened();
    });
    hop(this.node_hero, this.node_shadow);
  }

  private refreshScene(percent: number): void {
    this.label_load.text = `${percent}%`;
    this.spr_pro.fill.range = percent / 100;
  }

  private openGame(): void {
    if (this.loadScene) return;
    this.loadScene = true;
    const open = () => {
      KVTools.log('loading load Game');
      engine.scenes.load('Game');
    };
    this.node.run(act.forever(open, act.wait(SWITCH)));
  }

  // --- Nothing goes on

  private askPlayer(): void {
    this.isPopupError = true;
    GSDK.sendGameErr(Enum_ReportErr.MainSceneLoad);
    const text = 'There seems to be a problem with the network connection, please try again';
    GSDK.show_model(
      'Hint',
      text,
      () => {
        if (GValue.MainShow) return;
        // From the second question on the files stored by the platform are suspect.
        if (GValue.Login_ErrorTimes <= 0) GSDK.clearStorage(() => this.reload());
        else this.reload();
        GValue.Login_ErrorTimes--;
      },
      () => {
        if (!GValue.MainShow) this.reload();
        this.isPopupError = false;
        GValue.Login_ErrorTimes--;
      },
    );
  }

  private reload(): void {
    GValue.FirstMain = true;
    GValue.HomeUI = null;
    engine.scenes.load('Launcher');
    this.isPopupError = false;
  }
}

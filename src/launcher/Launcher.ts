/** First scene after a start: logs in, loads the tables and the saved record, then opens the scene "Game". */
import { Enum_Audio, Enum_Channel, Enum_Gb, Enum_Loading, Enum_ReportErr } from '../common/CommonEnum';
import { GValue } from '../common/GValue';
import { KVTools } from '../common/KVTools';
import { addNode } from '../common/widgets/parts';
import { GConfig } from '../config/GConfig';
import { E_GuideId } from '../config/records/guide';
import { act, Component, engine, Sprite } from '../engine';
import { loadImagesOfFirstPopup } from '../home/popupChain';
import { PanelModal } from '../panel/PanelModal';
import { PanelShare } from '../panel/PanelShare';
import { ADShareMgr } from '../platform/ADShareMgr';
import { GSDK } from '../platform/GSDK';
import { LMReport } from '../platform/LMReport';
import { removePageProgress, showStripesInPageProgress } from '../platform/page';
import { TData } from '../save/TData';
import { GAudio } from '../services/GAudio';
import { GFunc } from '../services/GFunc';
import { REST_POSITION, startHopping } from './hop';
import { addText, loadingImages, showImagesWhenLoaded } from './pictures';
import { loadTable, tables } from './tables';

/** Percent that the login, each of the ten tables and `initGameData` add to the loading percentage, up to 100. */
const LOGIN_PERCENT = 10;
const TABLE_PERCENT = 9;
const DATA_PERCENT = 10;
/** Seconds until a failed `requestLogin` is repeated. After the third failure, the game starts without the server. */
const LOGIN_PAUSES = [1, 2];
/** Seconds after which a dialog suggests another try if the scene "Game" can't open yet; never if `isDevelop`. */
const DIALOG_DELAY = 40;
/** Seconds after which the scene change is requested again if it has not happened. */
const SCENE_RETRY_DELAY = 8;
const FIRST_VIDEO_SLOT = 0;
/** An account whose creation time is known can count as new for this many milliseconds. */
const NEW_ACCOUNT_MS = 60_000;

/** Atlases that the scene "Game" doesn't show at once: their images are downloaded later, if possible in this order. */
function unseenAtlases(isNewPlayer: boolean): string[] {
  const guide = 'images/guideUI/package_guideui';
  const unseen = [
    'images/panel/modal/package_share',
    'images/game/package_enemy',
    'images/gameUI/package_over',
    'images/propertyUI/package_armsubui',
    'images/MainMapUI/package_mainmapui',
  ];
  if (isNewPlayer) return [guide, ...unseen, 'images/propertyUI/package_propertyui'];

  const isTutorialOver = TData.isGuideFinish(E_GuideId.ClickBtnLvupSub);
  return isTutorialOver ? [...unseen, guide] : unseen;
}

export class Launcher extends Component {
  readonly bg = loadingImages.addStretched(
    this.node,
    'bg',
    { width: 2000, height: 2000, anchorX: 0, anchorY: 0 },
    'bg',
    'tiled',
  );
  /** Shown until the login is finished, and the tables and the map of all stages are loaded. */
  readonly node_data = addNode(this.node, 'data');
  readonly label_data = addText(this.node_data, 'label_tip', '资源载入0%', 30, -430);
  /** Shown after `node_data`, until the scene "Game" opens. */
  readonly node_scene = addNode(this.node, 'scene', { active: false });
  readonly label_load = addText(this.node_scene, 'label_load', '0%', 22, -448);
  readonly pro0 = loadingImages.add(this.node_scene, 'pro0', { y: -470 });
  readonly pro1 = loadingImages.add(this.node_scene, 'pro1', { y: -470 });
  readonly spr_pro = this.pro1.get(Sprite)!;
  readonly node_shadow = loadingImages.add(this.node_scene, 'shadow');
  readonly node_hero = loadingImages.add(this.node_scene, 'hero', REST_POSITION);
  readonly node_tip = addText(this.node_scene, 'label_tip', 'Loading', 18, -500).node;

  // Whether these steps of the start are finished (`loadScene`: begun):
  private loginSuccess = false;
  private jsonOver = false;
  private prefabOver = false;
  private dataInit = false;
  private sceneReady = false;
  private loadScene = false;

  private _jsonCount = 0;
  private _loadingPercent = 0;
  /** How much of the scene "Game" is loaded, from 0 to 0.95, for the progress bar. It never decreases. */
  private scenePercenet = 0;
  /** Seconds counted towards `DIALOG_DELAY`. */
  private loadTime = 0;
  private isPopupError = false;

  constructor() {
    super();
    this.spr_pro.drawMode = 'filled';
    this.spr_pro.fill.range = 0;
    const { bg, pro0, pro1, node_shadow: shadow, node_hero: hero } = this;
    showImagesWhenLoaded({ bg, pro0, pro1, shadow, hero });
  }

  override onLoad(): void {
    GSDK.initSdk();
    GSDK.initGame();
    GSDK.send_bi_appOnce(Enum_Loading.Launcher);
  }

  override start(): void {
    GValue.Root_Canvas = this.node;
    const { saveData, sendSaveDataErr } = GSDK;
    // `initData` may already call some of these functions, so they are set first
    TData.platform = { saveData, sendSaveDataErr, initAdShareCount: ADShareMgr.initAdShareCount };
    TData.initData();

    // for new players, `showStageCard` loads a video in the first stage
    const isNew = TData.getStage() <= 1;
    if (!isNew) GSDK.preLoadAdver(FIRST_VIDEO_SLOT);
    GFunc.continueTrialAfterReload();

    // until the home screen has opened, only the images that are needed first are downloaded, and no sounds
    const isFirstVisit = TData.getData('LastData') === null;
    engine.assets.setNeededImages(isFirstVisit ? 'first' : 'home', { except: unseenAtlases(isNew) });

    // downloads the scene while login and tables are loading; `preLoadScene` waits for it later
    const ignore = () => {};
    engine.scenes.preload('Game', ignore, ignore);

    GAudio.init();
    GSDK.reportStep(Enum_Loading.Start);

    GValue.LauncherScene = 0; // the share of the scene "Game" that is loaded
    const { width, height } = engine.view;
    GValue.Size_View = { width, height };
    GValue.WorldRect = { x: 0, y: 0, width, height };
    GValue.ViewCenter = { x: 0.5 * width, y: 0.5 * height };

    // the ground lies where the home screen shows it, so that nothing moves when that screen opens
    Object.assign(this.bg, { x: -0.5 * width, y: -0.5 * height });
    GFunc.adjustScreen(this.bg);
    showStripesInPageProgress();

    if (!GConfig.isDevelop && GConfig.channel === Enum_Channel.WeiXin) this.wxLogin();
    else this.localLogin();
  }

  private localLogin(): void {
    if (TData.getStage() < 2) TData.isNewPlayer = true;
    GSDK.reportStep(Enum_Loading.Login);
    this.loginAndLoad(() => this.startOfflineGoldIfNew());
  }

  private wxLogin(): void {
    GSDK.initLogin(() =>
      this.loginAndLoad(() => {
        const accountAge = TData.timeStamp - TData.createTime;
        KVTools.warn('time diff ', accountAge, TData.isOldPlayer, TData.getStage());
        const isAgeUnknown = TData.createTime === 0;
        const isNewAccount = isAgeUnknown || Math.abs(accountAge) <= NEW_ACCOUNT_MS;
        const isFirstLogin = TData.isOldPlayer === 0;
        TData.isNewPlayer = isFirstLogin && TData.getStage() <= 1 && isNewAccount;

        this.startOfflineGoldIfNew();
        ADShareMgr.onShareIn(); // the player may have come through a shared link
        TData.saveOldPlayer(); // the next login is not the first one
      }),
    );
  }
  private startOfflineGoldIfNew(): void {
    if (!TData.isNewPlayer) return;
    TData.setTimeOfflineGoldGet(GFunc.getCurTime());
    TData.saveLastData();
  }

  private loginAndLoad(onLoginFinished: () => void): void {
    this.requestLogin(onLoginFinished);
    GSDK.sendLoginReport();
    GAudio.preLoad(Enum_Audio.bgm_main);
    this.loadConfig();
  }

  private requestLogin(onLoginFinished: () => void, failures = 0): void {
    const finish = () => {
      this.loginSuccess = true;
      this.refreshLoading(LOGIN_PERCENT);
      onLoginFinished();
    };
    const succeeded = () => {
      if (!this.isValid) return;
      GSDK.reportStep(Enum_Loading.LoginSuc);
      finish();
    };
    const failed = () => {
      if (!this.isValid) return;
      const pause = LOGIN_PAUSES[failures];
      const startsWithoutServer = pause === undefined;
      if (startsWithoutServer) finish();
      else this.after(pause, () => this.requestLogin(onLoginFinished, failures + 1));
    };
    // the login is a request for parameters. `dealParam` applies them later: see `tables.ts` and `initGameData`
    const applyAtOnce = false;
    LMReport.initParam(applyAtOnce, succeeded, failed);
  }

  private loadConfig(): void {
    // These dialogs must also open when the network fails, so they are loaded in advance.
    for (const { prefabPath } of [PanelShare, PanelModal]) GFunc.load_prefab(prefabPath);
    GSDK.reportStep(Enum_Loading.Json);

    const isWanted = () => this.isValid;
    const countTable = () => {
      this._jsonCount++;
      this.refreshLoading(TABLE_PERCENT);
    };
    for (const table of tables) loadTable(table, isWanted, countTable);
    this.loadPrefab();
  }

  private loadPrefab(): void {
    const loaded = (prefab: typeof GValue.pf_mainmapui) => {
      GValue.pf_mainmapui = prefab;
    };
    GFunc.load_prefab('prefab/ui/MainMapUI', loaded, () => this.isValid && this.loadPrefab());
  }

  private refreshLoading(addedPercent: number): void {
    this._loadingPercent = Math.min(100, this._loadingPercent + addedPercent);
    this.label_data.text = `Resource Loading ${this._loadingPercent}%`;
  }

  override update(dt: number) {
    GFunc.reloadIfOutdated();

    const isDataLoaded = this.loginSuccess && this.jsonOver && this.prefabOver;
    if (isDataLoaded && !this.dataInit) {
      this.initGameData(); // sets `dataInit`
      this.preLoadScene(); // later sets `sceneReady`
    }

    // set after the check above, which sees these two flags one tick later
    if (!this.jsonOver && this._jsonCount >= tables.length) {
      this.jsonOver = true;
      GSDK.reportStep(Enum_Loading.JsonEnd);
    }
    this.prefabOver = GValue.pf_mainmapui !== null;

    if (this.sceneReady) return this.openGameOnce();

    if (!this.isPopupError) this.loadTime += dt; // no time counts while the dialog is open
    if (this.loadTime > DIALOG_DELAY) {
      this.loadTime = 0;
      if (!GConfig.isDevelop) this.askToRetry();
    }

    this.showSceneProgress();
  }

  /** The progress bar starts at 5 %, so it is full when 95 % of the scene "Game" is loaded. */
  private showSceneProgress(): void {
    const loadedShare = Math.min(GValue.LauncherScene, 0.95);
    if (loadedShare <= this.scenePercenet) return;
    this.scenePercenet = loadedShare;
    this.refreshScene(5 + Math.floor(100 * loadedShare));
  }

  /** Called when the login is finished, and the tables and the map of all stages are loaded. */
  private initGameData(): void {
    TData.correctStage();
    TData.newDayRefresh();
    ADShareMgr.initParam();
    GValue.initCommonValue(GConfig);
    LMReport.dealParam(); // applies the parameters from the server
    this.refreshLoading(DATA_PERCENT);

    if (TData.isNewPlayer) {
      const fullStamina = GConfig.getIntegerParameter(Enum_Gb.PowerMax);
      const extraStamina = GConfig.getIntegerParameter(Enum_Gb.newPowerAdd) || 0;
      TData.setPower(fullStamina + extraStamina);
      TData.saveLastData();
    }
    // adds second weapons that the player should own by now
    TData.dwAdjustStage();

    this.dataInit = true;
  }

  /** Waits for the scene "Game", whose files `start` has begun to download, and for the ground of the next stage. */
  private preLoadScene(): void {
    removePageProgress();
    this.node_data.active = false;
    this.node_scene.active = true;
    this.node_tip.active = TData.getStage() <= 1;
    GSDK.reportStep(Enum_Loading.Scene);

    // the home screen shows this ground: its download begins here, and the last step waits for it
    const ground = GConfig.getLevelData(TData.getStage())?.wallAtlas;
    if (ground) GFunc.load_atlas(ground);

    const finish = () => {
      if (!this.isValid) return;
      loadImagesOfFirstPopup(); // not earlier, or the home screen would open later
      this.refreshScene(100);
      this.after(0.1, () => {
        GSDK.reportStep(Enum_Loading.SceneSuc);
        this.sceneReady = true;
      });
    };
    const progress = (done: number, total: number) => {
      GValue.LauncherScene = Math.max(GValue.LauncherScene, done / total);
    };
    engine.scenes.preload('Game', progress, (error) => {
      if (!this.isValid) return;
      if (error) {
        KVTools.error('场景加载失败', error.message);
        // repeats all steps, which does no harm, and without a pause: the loader itself limits how often it tries
        return this.preLoadScene();
      }
      if (ground) GFunc.load_atlas(ground, finish, finish);
      else finish();
    });

    startHopping(this.node_hero, this.node_shadow);
  }

  private refreshScene(percent: number): void {
    this.label_load.text = `${percent}%`;
    this.spr_pro.fill.range = percent / 100;
  }

  private openGameOnce(): void {
    if (this.loadScene) return;
    this.loadScene = true;
    const open = () => {
      KVTools.log('loading load Game');
      engine.scenes.load('Game');
    };
    this.node.run(act.forever(open, act.wait(SCENE_RETRY_DELAY)));
  }

  private askToRetry(): void {
    this.isPopupError = true;
    removePageProgress(); // it would cover the dialog
    GSDK.sendGameErr(Enum_ReportErr.MainSceneLoad);
    const text = 'There seems to be a problem with the network connection, please try again';
    const hasHomeScreenOpened = () => GValue.MainShow;

    const confirmed = () => {
      if (hasHomeScreenOpened()) return;
      const isFirstDialog = GValue.Login_ErrorTimes > 0; // it begins at 1 and falls
      // a later dialog first deletes the platform's stored files, if it allows that: they may cause the error
      if (isFirstDialog) this.restartLauncher();
      else GSDK.clearStorage(() => this.restartLauncher());
      GValue.Login_ErrorTimes--;
    };
    const cancelled = () => {
      if (!hasHomeScreenOpened()) this.restartLauncher();
      this.isPopupError = false; // even if the home screen has opened
      GValue.Login_ErrorTimes--;
    };
    GSDK.show_model('Hint', text, confirmed, cancelled);
  }

  private restartLauncher(): void {
    GValue.FirstMain = true;
    GValue.HomeUI = null;
    engine.scenes.load('Launcher');
    this.isPopupError = false;
  }
}

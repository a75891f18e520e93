/** Starts a stage: the hero leaves the home screen, the files load, and the battle is built and begins. */
import { Enum_Audio, Enum_GuideStep, Enum_Loading } from '../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EdgeRaduis, HeroRaduis } from '../../common/rings';
import { StageType } from '../../common/Types';
import { GConfig } from '../../config/GConfig';
import type { ConfigLevelData } from '../../config/records/stages';
import { tintColors } from '../../config/skins';
import { type AssetTypes, engine } from '../../engine';
import { ADShareMgr } from '../../platform/ADShareMgr';
import { GSDK } from '../../platform/GSDK';
import { QuilloMgr } from '../../promotion/QuilloMgr';
import { TData } from '../../save/TData';
import { GAudio } from '../../services/GAudio';
import { GFunc } from '../../services/GFunc';
import { HIT_SHINE } from '../boss/CEnemyEffect';
import { type BossFile, bossKinds } from '../boss/kinds';
import { CollisionEventManager } from '../contact/CollisionEventManager';
import { isAllyDue, ONLY_ALLY_ROW, offerAllyIfDue } from './allyOffer';
import type { CEntityWorld } from './CEntityWorld';
import { showLoadingCover } from './cover';
import { reachGuideStep, reportIfEarlyStage, StageReport } from './ending';
import { goHome } from './goHome';
import { loadWithRetries } from './insist';
import { makeTints } from './tint';
import { EFFECTS_ATLAS, replaceImagesOnGpu } from './warmUp';

const battleAtlases = [
  'images/game/package_game',
  'images/game/package_enemy',
  'images/gameUI/package_gameui',
  'images/guideUI/package_guideui',
  EFFECTS_ATLAS,
];
/** Seconds: so few that nearly every tick checks whether everything has loaded. */
const LOADING_CHECK_PAUSE = 0.01;
/** Seconds of battle time from the first touch in the first stage until a card explains the stage. */
const CARD_DELAY = 2;
const LEVEL_THAT_LOADS_ALLY_OFFER = 7;
const FIRST_VIDEO_SLOT = 0;

export function startStage(world: CEntityWorld, level: number): void {
  const row = GConfig.getLevelData(level);
  if (!row) {
    KVTools.error('no row for stage', level);
    undoStageStart();
    goHome();
    return;
  }

  const hasLeftHomeScreen = true;
  world.m_gameClick = hasLeftHomeScreen;
  const weaponOnTrial = GValue.ArmsSub_TryFinish; // 0 if there is none
  world.trial = weaponOnTrial;
  world.curLevel = level;
  world.levelData = row;
  world.levelType = row.type as StageType;
  world.isGoldLevel = row.gold === 1;

  weakenEnemiesAfterLosses(row);

  const colorThresholds = KVTools.stringToNumber(row.enemyColor, '*');
  world.tints = makeTints(colorThresholds, GValue.EnemyColorBloodPercent, tintColors);

  GFunc.initEdgeKnifeEnemyBloodFactor();
  // with the edge ring, the hits of the hero's knives are shown farther from the hero
  const ringGap = EdgeRaduis - HeroRaduis;
  GValue.EdgeEnemyHurtRadius = TData.hasEdgeKnife() ? ringGap / 2 : 0;

  loadAndBuildStage(world);
  GSDK.send_bi_stage(StageReport.started, level);
  hideOtherGames();
}

function hideOtherGames(): void {
  QuilloMgr.setMainNodeShow(false);
  QuilloMgr.setFloatBtnShow(false);
  QuilloMgr.setFullScreenShow(false);
  QuilloMgr.setFloatShow(false);
}

function undoStageStart(): void {
  GValue.IsInGame = false;
  TData.setPower(TData.getPower() + GFunc.stageStaminaCost(), true);
}

/** If the last loss was in this stage, enemies may have less blood. "2*3#0.8*0.7": 80% after 2 losses, then 70%. */
export function weakenEnemiesAfterLosses({ level, failParam }: ConfigLevelData): void {
  GValue.StageFailFinish = false;
  const wasLostLast = GValue.StageFail === level;
  if (!wasLostLast) return;

  const [neededLosses = [], bloodFactors = []] = failParam.split('#').map((list) => KVTools.stringToNumber(list, '*'));
  const firstNotReached = neededLosses.findIndex((losses) => losses > GValue.StageFailCount);
  const reachedCount = firstNotReached < 0 ? neededLosses.length : firstNotReached;
  const bloodFactor = bloodFactors[reachedCount - 1];
  if (bloodFactor === undefined) return;

  const isStageEasier = true;
  GValue.StageFailFinish = isStageEasier;
  GValue.FailRatio = bloodFactor;
  KVTools.warn('降低:', bloodFactor);
}

/** Loads only a few images for a new player's first stage, so that it begins soon on a slow connection, too. All other
 *  stages need all images, and so does the first one if the player has won it before. */
export function requestImages(stage: number): void {
  engine.assets.setNeededImages(stage === 1 && TData.getStage() === 1 ? 'second' : 'rest');
}

/** The hero leaves the home screen. The battle is built only after all that the stage waits for has loaded. */
function loadAndBuildStage(world: CEntityWorld): void {
  const { mapMgr, player } = world;
  requestImages(world.curLevel);
  const lacksSounds = !GAudio.hasLoadAudioGroup();
  GAudio.newPlayerInit();

  let isCancelled = false;
  const cancel = () => {
    isCancelled = true;
  };

  // if a newer build is known, and the server confirms that, the page reloads and the stage does not begin
  let isVersionChecked = false;
  engine.app.confirmNewerBuild((isNewer) => {
    isVersionChecked = true;
    if (isNewer) cancel();
  });

  mapMgr.init(world.levelData, world.addEntitySys, () => showBattle(world), cancel);
  player.playerOutUI(() => {
    GSDK.reportStep(Enum_Loading.FlyOut);
    if (lacksSounds) GSDK.reportStep(Enum_Loading.AudioLoad);
    if (world.isStageType(StageType.Rescue)) player.initRescue();
    if (world.isGoldLevel) mapMgr.addGoldRim();

    const areAssetsLoaded = loadAssets(world, cancel);
    const isReady = () => GAudio.loadOver && mapMgr.loadOver && player.getIsReady() && areAssetsLoaded();
    showLoadingCover(world, true);
    player.gameWillStart();

    const check = world.every(LOADING_CHECK_PAUSE, () => {
      const canContinue = isVersionChecked && (isCancelled || isReady());
      if (!canContinue) return;

      check.stop();
      if (isCancelled) {
        giveUpStage(world);
        return;
      }
      GSDK.reportStep(Enum_Loading.AudioOver);
      showLoadingCover(world, false);
      buildStageBehindBlackCover(world);
    });
  });
}

function giveUpStage(world: CEntityWorld): void {
  undoStageStart();
  // if the page reloads with a newer game, the loading cover stays until then
  if (GFunc.reloadIfOutdated()) return;
  GFunc.showModal('', 'This stage could not be loaded.', goHome, goHome);
  showLoadingCover(world, false);
}

/** Loads images, skeletons and prefabs for the stage, but not its map. `onFailed` is called if one of them can't be
 *  loaded, unless only a popup needs it. Returns a function that tells whether there is nothing left to wait for. */
function loadAssets(world: CEntityWorld, onFailed: () => void): () => boolean {
  const { curLevel, levelData } = world;

  let openRequests = 0;
  const endRequest = () => {
    openRequests--;
  };
  const request = <K extends keyof AssetTypes>(
    kind: K,
    path: string,
    onLoaded: (asset: AssetTypes[K]) => void = () => {},
    giveUp = onFailed,
  ) => {
    openRequests++;
    loadWithRetries(
      kind,
      path,
      (asset) => {
        onLoaded(asset);
        endRequest();
      },
      giveUp,
    );
  };
  const requestForPopup = (kind: keyof AssetTypes, path: string) => request(kind, path, () => {}, endRequest);
  const requestForBoss = (file: BossFile) => {
    if ('skeleton' in file) {
      GValue.SkelArr.push(file.skeleton);
      request('skeleton', `skel/${file.skeleton}/${file.skeleton}`);
    } else {
      GValue.AtlasArr.push(file.atlas);
      request('atlas', file.atlas, (atlas) => {
        GValue[file.into] = atlas;
      });
    }
  };

  // the home screen may have loaded these atlases without some of their images
  for (const path of battleAtlases) request('atlas', path);

  if (curLevel === LEVEL_THAT_LOADS_ALLY_OFFER || isAllyDue(world)) {
    requestForPopup('prefab', 'prefab/ui/PanelFriend');
    requestForPopup('skeleton', 'skel/skel_btn_shine/skel_btn_shine');
  }

  if (!GValue.pf_enemy_effect)
    request('prefab', 'prefab/battle/effect/EnemyEffect', (prefab) => {
      GValue.pf_enemy_effect = prefab;
    });
  // the list of a stage without a boss is [0], which is no kind of boss
  const bosses = bossKinds.filter(({ type }) => levelData.bossList.includes(type));
  if (bosses.length > 0) requestForBoss({ skeleton: HIT_SHINE });
  for (const { needs } of bosses) for (const file of needs) requestForBoss(file);

  return () => openRequests === 0;
}

function buildStageBehindBlackCover(world: CEntityWorld): void {
  if (world.curLevel === 1) loadStageCard();
  world.gameUINode.active = true;
  world.gameUI.playGameStartAct(() => {
    GSDK.reportStep(Enum_Loading.MapStart);
    replaceImagesOnGpu(world);
    world.addEntitySys.preLoadStart(() => {
      GSDK.reportStep(Enum_Loading.MapResStart);
      world.mapMgr.createMap();
    });
  });
}

/** Loads the card that explains the first stage, because it appears two seconds after the first touch. */
function loadStageCard(): void {
  GFunc.load_prefab('prefab/ui/PanelLevelGuide');
  GFunc.load_skel('skel/skel_levelguide/skel_levelguide');
}
/** Loads the images that the start of the first stage doesn't need, effects first. Called when the hero has entered:
 *  earlier, these downloads would delay him. */
function loadRestOfImages(): void {
  engine.assets.setNeededImages('rest');
  GFunc.load_atlas(EFFECTS_ATLAS);
}

/** Called when the map is built: HUD, hero and the player's allies 2 and 3 appear. Allies 1 and 4 can't join yet. */
function showBattle(world: CEntityWorld): void {
  const { gameUI, addEntitySys } = world;
  world.hasBoss = world.mapMgr.bossData !== null;
  GSDK.reportStep(Enum_Loading.MapEnd);
  GAudio.playBgm(Enum_Audio.bgm);
  reachGuideStep(Enum_GuideStep.StageStart);

  const progressBarMarks = world.mapMgr.pauseDis;
  gameUI.startGame(progressBarMarks);
  gameUI.playBlackHideAct(); // a black cover fades out; HUD, hero and map appear one after another

  world.after(3 * frameTime, () => gameUI.playProgressShowAct());
  world.after(4 * frameTime, () => {
    if (GFunc.isHaveFriend2()) addEntitySys.addFriend2(ONLY_ALLY_ROW);
    if (GFunc.isHaveFriend3()) addEntitySys.addFriend3(ONLY_ALLY_ROW);
    const onArrived = undefined;
    const onRingsShown = () => onHeroEntered(world);
    world.player.playerEnterGameAct(onArrived, onRingsShown);
  });
  world.after(8 * frameTime, () => world.mapMgr.playEnterAct());
}

/** Begins the battle. In the first stage, a hand shows how to drag, and the battle begins with the first touch. */
function onHeroEntered(world: CEntityWorld): void {
  const { curLevel, gameUI, player } = world;
  GSDK.sendLoadingReport(Enum_Loading.GameStart);
  reportIfEarlyStage(Enum_Loading.FstStageStart, curLevel);

  if (curLevel !== 1) {
    player.startGame();
    beginBattle(world);
    loadResultPopups(world);
    return;
  }

  loadRestOfImages();
  gameUI.showFingerGuide();
  reachGuideStep(Enum_GuideStep.Finger);
  const onFirstTouch = () => {
    gameUI.hideFingerGuide();
    beginBattle(world);
  };
  player.startGame(onFirstTouch);
}

function beginBattle(world: CEntityWorld): void {
  CollisionEventManager.init();
  world.mapMgr.startGame();
  for (const enemy of [...world.Enemys]) enemy.startGame();
  world.m_gameStart = true;
  if (world.curLevel === 1) world.after(CARD_DELAY, () => showStageCard(world));
  offerAllyIfDue(world);
}

/** If the hero is alive, pauses the first stage and shows a card that explains it, until the player closes the card. */
function showStageCard(world: CEntityWorld): void {
  if (world.player.isDead || world.m_gameOver) return;

  world.inGuide = true;
  GValue.GuideUI.set_shield_state(false); // in case a step of the tutorial still blocks touches
  world.player.stopMove();
  GValue.GuideUI.popup_panelLevelGuide(() => {
    world.inGuide = false;
    world.player.resumeMove();
  });
  world.setTouching(true); // ends slow motion, which would also slow down the card
  reachGuideStep(Enum_GuideStep.Flash);

  loadResultPopups(world);
  ADShareMgr.preLoadAdver(FIRST_VIDEO_SLOT);
  GSDK.preloadCustomAd();
  GSDK.preloadMatrixAd();
  GSDK.preloadGridAd();
}

/** Loads the popups that the end of the stage may need. Called when the battle has begun, so that it needn't wait. */
function loadResultPopups({ levelData }: CEntityWorld): void {
  const names = ['PanelRevive', 'PanelOver'];
  if (GFunc.getOverUnlockFun(levelData) !== 0) names.push('PanelNew');
  for (const name of names) GFunc.load_prefab(`prefab/ui/${name}`);
}

/** Starts a stage: all that happens from the tap on the home screen's start button to the first tick of the battle. */
import { Enum_Audio, Enum_GuideStep, Enum_Loading } from '../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EdgeRaduis, HeroRaduis } from '../../common/rings';
import { StageType } from '../../common/Types';
import { GConfig } from '../../config/GConfig';
import type { ConfigLevelData } from '../../config/records/stages';
import { tints } from '../../config/skins';
import { type AssetTypes, engine } from '../../engine';
import { ADShareMgr } from '../../platform/ADShareMgr';
import { GSDK } from '../../platform/GSDK';
import { QuilloMgr } from '../../promotion/QuilloMgr';
import { TData } from '../../save/TData';
import { GAudio } from '../../services/GAudio';
import { GFunc } from '../../services/GFunc';
import { SHINE } from '../boss/CEnemyEffect';
import { type BossFile, bossKinds } from '../boss/kinds';
import { CollisionEventManager } from '../contact/CollisionEventManager';
import { isAllyDue, offerAlly } from './allyOffer';
import type { CEntityWorld } from './CEntityWorld';
import { showLoading } from './cover';
import { guideStep } from './ending';
import { goHome } from './goHome';
import { loadWithRetries } from './insist';
import { makeTints } from './tint';
import { LIGHT, warmUp } from './warmUp';

/** Atlases that every battle needs, besides those of its map. */
const pictures = [
  'images/game/package_game',
  'images/game/package_enemy',
  'images/gameUI/package_gameui',
  'images/guideUI/package_guideui',
  LIGHT,
];
const RESULT = 'images/gameUI/package_over';
/** Seconds between two checks whether everything has loaded. */
const POLL = 0.01;
/** Seconds from the first touch in the first stage until a card explains the stage. */
const CARD = 2;

export function startStage(world: CEntityWorld, level: number): void {
  const row = GConfig.getLevelData(level);
  if (!row) {
    KVTools.error('no row for stage', level);
    giveBack();
    goHome();
    return;
  }
  world.m_gameClick = true;
  world.trial = GValue.ArmsSub_TryFinish;
  world.curLevel = level;
  world.levelData = row;
  world.levelType = row.type as StageType;
  world.isGoldLevel = row.gold === 1;
  ease(row);
  world.tints = makeTints(KVTools.stringToNumber(row.enemyColor, '*'), GValue.EnemyColorBloodPercent, tints);
  GFunc.initEdgeKnifeEnemyBloodFactor();
  GValue.EdgeEnemyHurtRadius = TData.hasEdgeKnife() ? (EdgeRaduis - HeroRaduis) / 2 : 0;
  takeOff(world);
  GSDK.send_bi_stage(1, level);
  QuilloMgr.setMainNodeShow(false);
  QuilloMgr.setFloatBtnShow(false);
  QuilloMgr.setFullScreenShow(false);
  QuilloMgr.setFloatShow(false);
}

/** Gives the stamina back that the player has paid for a stage that can't be played. */
function giveBack(): void {
  GValue.IsInGame = false;
  TData.setPower(TData.getPower() + GFunc.stageCost(), true);
}

/** After several losses of the same stage its enemies have less blood. */
export function ease({ level, failParam }: ConfigLevelData): void {
  GValue.StageFailFinish = false;
  if (GValue.StageFail !== level) return;
  const [losses = [], ratios = []] = failParam.split('#').map((list) => KVTools.stringToNumber(list, '*'));
  const above = losses.findIndex((count) => count > GValue.StageFailCount);
  const ratio = ratios[(above < 0 ? losses.length : above) - 1];
  if (ratio === undefined) return;
  GValue.StageFailFinish = true;
  GValue.FailRatio = ratio;
  KVTools.warn('降低:', ratio);
}

/** Loads only a few files for a new player's first stage, so that it begins soon on a slow connection, too. All other
 *  stages need all files, and so does the first one if it is played again later, with more weapons and allies. */
export function wantFiles(stage: number): void {
  engine.assets.want(stage === 1 && TData.getStage() === 1 ? 'second' : 'rest');
}

/** The hero leaves the home screen while sounds, map and images load. Then the battle is built. */
function takeOff(world: CEntityWorld): void {
  const { mapMgr, player } = world;
  wantFiles(world.curLevel);
  const lacksSounds = !GAudio.hasLoadAudioGroup();
  GAudio.newPlayerInit();
  let isLost = false;
  const lose = () => {
    isLost = true;
  };
  // if the server has a newer game, the page reloads and this stage is lost, so first ask whether it is still there
  let isSure = false;
  engine.app.makeSure((isNewer) => {
    isSure = true;
    if (isNewer) lose();
  });
  mapMgr.init(world.levelData, world.addEntitySys, () => enter(world), lose);
  player.playerOutUI(() => {
    GSDK.reachStep(Enum_Loading.FlyOut);
    if (lacksSounds) GSDK.reachStep(Enum_Loading.AudioLoad);
    if (world.isStageType(StageType.Rescue)) player.initRescue();
    if (world.isGoldLevel) mapMgr.addGoldRim();
    const assetsReady = loadAssets(world, lose);
    showLoading(world, true);
    player.gameWillStart();
    const poll = world.every(POLL, () => {
      if (!isSure || !(isLost || (GAudio.loadOver && mapMgr.loadOver && player.getIsReady() && assetsReady()))) return;
      poll.stop();
      if (isLost) {
        giveBack();
        // the page reloads with a newer game, and the loading cover stays until then
        if (GFunc.renew()) return;
        GFunc.showModal('', 'This stage could not be loaded.', goHome, goHome);
      } else GSDK.reachStep(Enum_Loading.AudioOver);
      showLoading(world, false);
      if (!isLost) buildBehindCover(world);
    });
  });
}

/** Loads all images, skeletons and popups of the stage, except for its map. `lose` is called if one of them can't be
 *  loaded, unless it is a popup. Returns a function that tells whether all requests have ended. */
function loadAssets(world: CEntityWorld, lose: () => void): () => boolean {
  const { curLevel, levelData } = world;
  let open = 0;
  const end = () => {
    open--;
  };
  const ask = <K extends keyof AssetTypes>(
    kind: K,
    path: string,
    done: (asset: AssetTypes[K]) => void = () => {},
    giveUp = lose,
  ) => {
    open++;
    loadWithRetries(
      kind,
      path,
      (asset) => {
        done(asset);
        end();
      },
      giveUp,
    );
  };
  const askForCard = (kind: keyof AssetTypes, path: string) => ask(kind, path, () => {}, end);
  const askFor = (file: BossFile) => {
    if ('skeleton' in file) {
      GValue.SkelArr.push(file.skeleton);
      ask('skeleton', `skel/${file.skeleton}/${file.skeleton}`);
    } else {
      GValue.AtlasArr.push(file.atlas);
      ask('atlas', file.atlas, (atlas) => {
        GValue[file.into] = atlas;
      });
    }
  };
  // the home screen may have loaded these atlases without some of their images
  for (const path of pictures) ask('atlas', path);
  // in the first stage, the images of the result load during the battle
  if (curLevel > 1) askForCard('atlas', RESULT);
  if (curLevel === 7 || isAllyDue(world)) {
    askForCard('prefab', 'prefab/ui/PanelFriend');
    askForCard('skeleton', 'skel/skel_btn_shine/skel_btn_shine');
  }
  if (GFunc.getOverUnlockFun(levelData) !== 0) askForCard('prefab', 'prefab/ui/PanelNew');
  // the list of a stage without a boss is [0], which is no kind of boss
  const kinds = bossKinds.filter(({ type }) => levelData.bossList.includes(type));
  if (!GValue.pf_enemy_effect)
    ask('prefab', 'prefab/battle/effect/EnemyEffect', (prefab) => {
      GValue.pf_enemy_effect = prefab;
    });
  if (kinds.length > 0) askFor({ skeleton: SHINE });
  for (const { needs } of kinds) for (const file of needs) askFor(file);
  return () => open === 0;
}

function buildBehindCover(world: CEntityWorld): void {
  if (world.curLevel === 1) bringNext();
  world.gameUINode.active = true;
  world.gameUI.playGameStartAct(() => {
    GSDK.reachStep(Enum_Loading.MapStart);
    warmUp(world);
    world.addEntitySys.preLoadStart(() => {
      GSDK.reachStep(Enum_Loading.MapResStart);
      world.mapMgr.createMap();
    });
  });
}

/** Loads during the first stage what it may need next: the card that explains it, the images of light effects, music,
 *  and the offer of a revive. */
function bringNext(): void {
  GFunc.load_prefab('prefab/ui/PanelLevelGuide');
  engine.assets.want('rest');
  GFunc.load_skel('skel/skel_levelguide/skel_levelguide');
  GFunc.load_atlas(LIGHT);
  engine.assets.load('sound', Enum_Audio.bgm, () => GFunc.load_prefab('prefab/ui/PanelRevive'));
}

/** Called when the map is built: HUD, allies and hero appear. */
function enter(world: CEntityWorld): void {
  const { gameUI, addEntitySys } = world;
  world.hasBoss = world.mapMgr.bossData !== null;
  GSDK.reachStep(Enum_Loading.MapEnd);
  GAudio.playBgm(Enum_Audio.bgm);
  guideStep(Enum_GuideStep.StageStart);
  gameUI.startGame(world.mapMgr.pauseDis);
  gameUI.playBlackHideAct();
  world.after(3 * frameTime, () => gameUI.playProgressShowAct());
  world.after(4 * frameTime, () => {
    if (GFunc.isHaveFriend2()) addEntitySys.addFriend2(1);
    if (GFunc.isHaveFriend3()) addEntitySys.addFriend3(1);
    world.player.playerEnterGameAct(undefined, () => entered(world));
  });
  world.after(8 * frameTime, () => world.mapMgr.playEnterAct());
}

function entered(world: CEntityWorld): void {
  const { curLevel, gameUI, player } = world;
  GSDK.sendLoadingReport(Enum_Loading.GameStart);
  if (curLevel <= 5) GSDK.send_bi_appOnce(Enum_Loading.FstStageStart + 2 * (curLevel - 1));
  if (curLevel !== 1) {
    player.startGame();
    begin(world);
    return;
  }
  gameUI.showFingerGuide();
  guideStep(Enum_GuideStep.Finger);
  player.startGame(() => {
    gameUI.hideFingerGuide();
    begin(world);
  });
}

function begin(world: CEntityWorld): void {
  CollisionEventManager.init();
  world.mapMgr.startGame();
  for (const enemy of [...world.Enemys]) enemy.startGame();
  world.m_gameStart = true;
  if (world.curLevel === 1) world.after(CARD, () => explain(world));
  offerAlly(world);
}

/** Pauses the first stage and shows a card that explains it. The battle goes on when the card is closed. */
function explain(world: CEntityWorld): void {
  if (world.player.isDead || world.m_gameOver) return;
  world.inGuide = true;
  GValue.GuideUI.set_shield_state(false);
  world.player.stopMove();
  GValue.GuideUI.popup_panelLevelGuide(() => {
    world.inGuide = false;
    world.player.resumeMove();
  });
  world.setTouching(true);
  guideStep(Enum_GuideStep.Flash);
  for (const path of ['prefab/ui/PanelRevive', 'prefab/ui/PanelOver']) GFunc.load_prefab(path);
  ADShareMgr.preLoadAdver(0);
  GSDK.preloadCustomAd();
  GSDK.preloadMatrixAd();
  GSDK.preloadGridAd();
}

/** The battle's main component: it has the lists of enemies, knives, allies and props, and updates them.
 *
 *  What happens from a press on START to the first kill (paths without `src/` begin in `src/battle/`):
 *  1. `onClickBtnStart` (`src/home/HomeUI.ts`) closes the home screen, and calls `gameStart` of this class.
 *  2. `startStage` (`world/stageStart.ts`) loads the stage's files, and then calls `createMap` (`map/MapManager.ts`).
 *  3. `createMap` builds the map and calls `onMapBuilt`, which is `showBattle` (`world/stageStart.ts`): HUD and hero
 *     appear. Then `beginBattle` sets `m_gameStart`.
 *  4. From then on, `update` of this class moves the map, and lets `Waves` (`world/waves.ts`) send enemies.
 *  5. When a knife touches an enemy, the knife's `CNodeCollider` adds the contact to a queue of `CollisionEventManager`.
 *     `update` lets `CKnifeCollisionHandleSystem` handle the contacts in this queue (all in `contact/`).
 *  6. For each contact, `sendHurtEvent` (`contact/hits.ts`) sends the event `emitEvent`, which contains the event `hurt`,
 *     to the enemy's collider. The `CNodeCollider` there sends `hurt` on to the enemy.
 *  7. `hurt` (`enemy/EntityEnemy.ts`) leads to `bloodChange`, which calls `die` if the enemy has no blood left.
 *
 *  How to add something new to `src/battle/` (for table rows and images, see the head of `data/files.ts`):
 *  - Enemy: usually only table rows. The code of a new skill is a class in `enemy/attributes/`, listed in
 *    `enemy/EnemyAttrComponent.ts`. New movements belong in `enemy/EnemyActionMoveComponent.ts` and its base class.
 *  - Boss: a folder in `boss/` with a class that extends `CEntityBoss`, and `BossPart`s for its parts that can be hit.
 *    `boss/spider/` is a small example; `boss/hazards/` has shots and other dangers. Add the boss to
 *    `BossType`: then `npm run lint` reports each list that needs an entry for it, and `npm test battle/boss` tests it.
 *  - Second weapon: a folder in `deputy/` with a class that extends `PlayerDWNormalBase`, and a file `traits.ts`. Add the
 *    weapon to `DWType`: then `npm run lint` reports each list that needs an entry for it, and `npm test art data deputy`
 *    reports missing table rows and images. To try the weapon "saw", open `/sandbox.html?weapon=saw`.
 *  - Ally: a folder in `ally/` with a class that extends `CEntityAlly`, and an entry in `ally/allies.ts`. A search for
 *    `friend4` (ignoring case) in `src/` shows what else an ally needs.
 *  - Prop: its duration in `map/PropManager.ts`, its effect on the hero in `hero/PlayerStateComponent.ts`. Other code
 *    checks `GValue.PropMgr.hasProp`. Its timer on the screen is in `hud/prefab.ts`.
 *  - Waves of enemies: `world/waves.ts` sends them, the data of each stage says when, and which enemies they have.
 *
 *  `src/common/Types.ts` lists all enemy skills, bosses, second weapons and props (`EnemyAttr`, `BossType`, `DWType`,
 *  `PropType`). Entities send events to each other's nodes: see `events.ts` in their folders. What can collide is in
 *  `src/config/collision.ts`; `contact/` handles most collisions. Tests open a battle with `openWorld`
 *  (`test/support/battle.ts`). */
import { Enum_Audio, Enum_Gb, Enum_Loading } from '../../common/CommonEnum';
import { uncountedTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { type PropType, StageType } from '../../common/Types';
import { preLoadMap } from '../../config/files';
import { GConfig } from '../../config/GConfig';
import type { MapBossData, MapPauseData } from '../../config/mapRecords';
import type { ConfigMapBossData } from '../../config/records/bosses';
import type { ConfigLevelData } from '../../config/records/stages';
import { type Color, Component, engine, type Node, type Vec2 } from '../../engine';
import { GSDK } from '../../platform/GSDK';
import { LMReport } from '../../platform/LMReport';
import { removePageLogo } from '../../platform/page';
import { QuilloMgr } from '../../promotion/QuilloMgr';
import { TData } from '../../save/TData';
import { CPoolMgr } from '../../services/CPoolMgr';
import { GAudio } from '../../services/GAudio';
import { GFunc } from '../../services/GFunc';
import type { Ally } from '../ally/allies';
import type { Target } from '../boss/kinds';
import { registeredBosses } from '../boss/live';
import type { CBaseCollisionHandleSystem } from '../contact/CBaseCollisionHandleSystem';
import { CHeroCollisionHandleSystem } from '../contact/CHeroCollisionHandleSystem';
import { CKnifeCollisionHandleSystem } from '../contact/CKnifeCollisionHandleSystem';
import { CollisionEventManager } from '../contact/CollisionEventManager';
import { DeputyWeaponCollisionHandleSys } from '../contact/DeputyWeaponCollisionHandleSys';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import type { HeroEvents } from '../hero/events';
import type { GameUI } from '../hud/GameUI';
import type { CEntityKnife } from '../knife/CEntityKnife';
import type { EntityProp } from '../map/EntityProp';
import type { MapManager } from '../map/MapManager';
import type { PropManager } from '../map/PropManager';
import type { EntityAddSys } from '../spawn/EntityAddSys';
import type { CEntityBase } from './CEntityBase';
import { buildLoadingCover } from './cover';
import { Encounter, type EncounterBoss } from './encounter';
import { Ending } from './ending';
import { type Outcome, saveNewGold } from './outcome';
import * as queries from './queries';
import { createScreens, createSystems, fitScreen, loadPlayer } from './setUp';
import { Shaker } from './shake';
import { requestImages, startStage } from './stageStart';
import { type Tints, tintOf } from './tint';
import { Walks } from './Walks';
import type { WorldEffectSystem } from './WorldEffectSystem';
import { Waves } from './waves';

/** Events that other code sends to the world's node. `knifeCol`: a knife clashes, for example with a boss's knife. */
export interface WorldEvents {
  knifeCol: [knives: readonly [Node, Node]];
}

/** A tick that took longer than this many seconds counts as 1/60 s, so that enemies don't jump after a hitch. */
const LONGEST_TICK = 0.2;
const NORMAL_TICK = 1 / 60;
/** Seconds between two reports to the server that the player is online, not counting time when the app is hidden. */
const ONLINE_REPORT_PAUSE = 30;
/** If the game's clock is late by more milliseconds than this, `creditMissedTime` is called. */
const LONGEST_UNCOUNTED_TIME = 60_000;
const isNewDay = () => KVTools.isLaterDay(TData.LastData.loginTime);
const SLOW_MOTION_SPEED = 0.02;
/** Opacity that the overlay of slow motion gains per tick, until it has 255. */
const OVERLAY_FADE = 255 / 39.2;
/** The hero picks up a prop that is nearer than this, in map units. */
const PICK_UP_DISTANCE = 90;
/** Knives on the ground that are farther than this outside the view can no longer be picked up. */
const LOST_DISTANCE = 200;
/** After at most this many seconds, a new player's home screen requests all other images and sounds, if still open. */
const LOAD_REST_AFTER = 3;
/** Images of the dialog that opens if a stage can't be loaded. They are loaded when the home screen has opened. */
const DIALOG_ATLAS = 'images/panel/modal/package_share';
const CLASH_SOUND_COUNT = 8;

export class CEntityWorld extends Component {
  static override order = -1000;

  // --- Nodes of the scene (created in scene.ts), state of the battle, and its parts
  canvas!: Node;
  gameNode!: Node;
  /** Dark overlay over the battle in slow motion, with the text "Touch to go on". Touches go through it. */
  touchShield!: Node;
  effectUINode!: Node;
  gameUINode!: Node;
  homeUINode!: Node;
  guideUINode!: Node;
  loadingNode!: Node;
  addEntityNode!: Node;
  poolMgr!: Node;
  mapMgrNode!: Node;
  /** Blocks touches while a boss is being introduced, at most until the boss card opens. */
  shieldNode!: Node;
  panel1!: Node;
  /** Holders for offers of other games: `quilloNode` is behind the popups in `panel1`, `bannerNode` in front. */
  quilloNode!: Node;
  bannerNode!: Node;

  /** Whether the app is hidden. */
  inBack = false;
  /** Whether the battle is paused by the card that explains the first stage, or by the offer of an ally. */
  inGuide = false;
  /** Whether the player has left the home screen to start a stage. */
  m_gameClick = false;
  m_gameStart = false;
  m_gameOver = false;
  /** If false, `setTouching` does nothing, so the battle keeps its speed: for example while a boss is introduced. */
  touchAvaliable = true;
  /** Whether the map stands still because allies merge. For waves and bosses, `MapManager.mapStop` stops it slowly. */
  mapStop = false;
  /** Whether a boss is being introduced: from `pauseFight` until `resumeFight`. */
  isIntroducingBoss = false;

  addEntitySys!: EntityAddSys;
  mapMgr!: MapManager;
  propMgr!: PropManager;
  effectSys!: WorldEffectSystem;
  gameUI!: GameUI;
  player!: CEntityPlayer;
  shaker!: Shaker;
  readonly waves = new Waves(this);
  readonly encounter = new Encounter(this);
  private readonly ending = new Ending(this);
  private readonly contactSys: CBaseCollisionHandleSystem[] = [];

  // --- Lists of enemies, knives, props and allies (never replaced by new lists), then other values of the stage
  readonly Enemys: EntityEnemy[] = [];
  /** Knives on the rings of hero and knife boss, in flight or on the ground; also blades that the boss has lost. */
  readonly knifes: CEntityBase[] = [];
  /** Knives on the ground. The next two lists have hidden copies of them for the hero's edge and side ring, if any. */
  readonly landKnifes: CEntityKnife[] = [];
  readonly landEdgeKnives: CEntityKnife[] = [];
  readonly landSideKnives: CEntityKnife[] = [];
  readonly Props: EntityProp[] = [];
  /** The four kinds of allies, by the id of their table row. An ally that merges with others removes its own entry. */
  readonly Friends = new Map<number, Ally>();
  readonly Friend2s = new Map<number, Ally>();
  readonly Friend3s = new Map<number, Ally>();
  readonly Friend4s = new Map<number, Ally>();
  readonly allies = [this.Friends, this.Friend2s, this.Friend3s, this.Friend4s] as const;

  curLevel = 0;
  levelData!: ConfigLevelData;
  levelType: StageType = StageType.Normal;
  isGoldLevel = false;
  hasBoss = false;
  tints: Tints = { colors: [], steps: [] };
  /** Counts for this stage: knives and props that enemies have dropped, deaths and revives of the hero. */
  enemyDropNumber = 0;
  enemyDropPropNumber = 0;
  dieCount = 0;
  reviveCount = 0;
  outcome: Outcome | null = null;
  /** The second weapon that is on trial in this stage: 0 if none, null before the stage starts. */
  trial: number | null = null;
  /** Factor on the distance that the hero moves when the player drags. */
  playerSpeedFactor = 1;

  /** Bosses now in the boss fight, also a siamese boss's forerunners, but none that a dying boss throws out. */
  get _bossArr(): EncounterBoss[] {
    return this.encounter.bosses;
  }
  get _bossConfigData(): ConfigMapBossData | null {
    return this.encounter.row;
  }
  /** If false, the countdown to later bosses is paused, and second weapons begin no attack, except some that charge. */
  get bossTimeAble(): boolean {
    return !this.isIntroducingBoss;
  }

  private readonly walks = new Walks();
  private clashCount = 0;

  // --- Start of the scene, clock, updates in each tick, slow motion, and changes to the lists above

  /** Called each time the home screen opens, also after a stage: each time, this component and all nodes are new. */
  override onLoad(): void {
    this.updateClockAndDay();
    this.requestTimeAndParameters();

    GValue.EntityWorld = this;
    GValue.PanelParent = this.panel1;
    fitScreen(this);
    buildLoadingCover(this.loadingNode);
    this.shaker = new Shaker(this.gameNode); // after `fitScreen`: the shaker remembers the node's position
    GValue.Root_Canvas = this.canvas;
    GValue.EnemyColorBloodPercent = GConfig.getIntegerParameter(Enum_Gb.EnemyColor) / 100;
    GValue.DicBossEnemy.clear();
    GValue.BossSpiderEnemyCount = 0;

    // in this order: `createSystems` fills the node pools that the hero needs, and the home screen shows the hero
    createSystems(this);
    for (const handler of [CHeroCollisionHandleSystem, CKnifeCollisionHandleSystem, DeputyWeaponCollisionHandleSys])
      this.contactSys.push(this.node.getOrAdd<CBaseCollisionHandleSystem>(handler));
    loadPlayer(this);
    createScreens(this);

    this.setTouching(true); // ends slow motion, in case the previous stage has ended in it
    this.listenToEvents();
    this.every(1, () => this.creditOneSecond());

    const pools = this.poolMgr.getOrAdd(CPoolMgr);
    pools.initGamePool(); // adds nodes for enemies, props and cages, which only a stage needs
    if (GConfig.isWx) QuilloMgr.init(this.quilloNode, this.bannerNode);
  }

  private listenToEvents(): void {
    engine.app.onHide(this.onHide, this);
    engine.app.onShow(this.onShow, this);
    this.node.events<WorldEvents>().on('knifeCol', this.playerKnifeColKniveEffect, this);
  }

  override onDestroy(): void {
    engine.app.off(this);
  }

  /** Called when the home screen has opened: begins to load and create what the player's next stage needs. */
  override start(): void {
    const stage = TData.getStage();
    const isNewPlayer = stage === 1;

    requestImages(stage); // all images, but only a few for a new player
    const requestAllImages = () => {
      const isStageStarted = this.m_gameClick; // then the stage has requested its images itself
      if (!isStageStarted) engine.assets.setNeededImages('rest');
    };
    if (isNewPlayer) this.after(LOAD_REST_AFTER, requestAllImages);
    this.after(0.1, () => GAudio.playBgm(Enum_Audio.bgm_main));
    preLoadMap(stage);
    if (isNewPlayer) GFunc.load_atlas('images/game/package_wall1');
    GFunc.load_atlas(DIALOG_ATLAS);

    const isFirstHomeScreen = GValue.FirstMain;
    if (isFirstHomeScreen) {
      GValue.FirstMain = false;
      GSDK.reportStep(Enum_Loading.Main);
    }
    GValue.MainShow = true;

    const row = GConfig.getLevelData(stage);
    if (row) this.addEntitySys.startFillingStock(row.type as StageType);

    removePageLogo();
    GSDK.bi_login();
  }

  /** Called every second while the app is visible, but in slow motion only every 50 seconds. */
  private creditOneSecond(): void {
    // Makes up for seconds that were not counted in slow motion or while a computer slept, and starts a new day. This
    // includes the second that is added below, which then counts twice.
    if (uncountedTime() > LONGEST_UNCOUNTED_TIME || isNewDay()) this.creditMissedTime();

    const seconds = 1;
    GFunc.checkPowerRecover(seconds);
    GFunc.checkGoldOffline(seconds);

    GValue.HomeUI?.refreshPowerRecover();
    GValue.HomeUI?.refreshOfflineRecover();
    GValue.HomeUI?.refresh_sys_lvuptip();

    TData.advanceServerTime(seconds * 1000);
  }

  private requestTimeAndParameters(): void {
    const timeBefore = GFunc.getCurTimestamp();
    const applyParameters = true;
    LMReport.initParam(applyParameters, () => {
      if (GFunc.getCurTimestamp() - timeBefore > LONGEST_UNCOUNTED_TIME) this.creditMissedTime();
    });
  }

  private updateClockAndDay(): void {
    TData.advanceServerTime(uncountedTime());
    if (isNewDay()) TData.newDayRefresh();
  }

  /** Adds stamina and offline gold for time that was not counted, for example while the app was hidden. */
  private creditMissedTime(): void {
    this.updateClockAndDay();
    GFunc.initPowerRecover();
    GFunc.initOfflineGoldRecover();
    GValue.HomeUI?.refreshOffline();
    GValue.HomeUI?.refreshPower();
    GValue.HomeUI?.refresh_gift_gold();
  }

  private onHide(): void {
    this.inBack = true;
    KVTools.error('进入后台');
    TData.saveLastData();
    TData.saveSettingData();
  }

  private onShow(): void {
    if (TData.reloadIfRecordOutdated()) return;
    this.inBack = false;
    KVTools.error('进入前台');
    this.creditMissedTime();
    this.requestTimeAndParameters();
    GAudio.playBgm(GAudio.curBgm);
  }

  override update(dt: number): void {
    if (this.inBack) return;
    const seconds = dt > LONGEST_TICK ? NORMAL_TICK : dt;
    this.reportOnlineIfDue(seconds);
    if (this.inGuide) return;

    GFunc.check_performance(seconds);
    const slowedSeconds = seconds * GValue.PauseSlowRatio;
    this.updateHeroAndAllies(slowedSeconds);
    if (this.outcome) saveNewGold(this.outcome);
    if (!this.m_gameStart || this.m_gameOver) return;

    // may differ from `slowedSeconds`: if an ally has just killed a boss, slow motion is over
    const battleSeconds = this.updateSlowMotion(seconds);
    this.updateMapAndBossFight(battleSeconds);
    this.waves.update(battleSeconds);
    this.updateEnemiesPropsAndContacts(battleSeconds);
    this.ending.winIfOver();
  }

  private reportOnlineIfDue(dt: number): void {
    GValue.OnlineTime += dt;
    if (GValue.OnlineTime < ONLINE_REPORT_PAUSE) return;
    GValue.OnlineTime = 0;
    GSDK.sendOnlineReport();
  }

  /** Updates the hero, knives and allies, also on the home screen and after the end of a stage. */
  private updateHeroAndAllies(dt: number): void {
    this.player.updateGameLogic(dt);
    this.walks.each(this.knifes, (knife) => knife.updateGameLogic(dt));
    for (const alliesOfKind of this.allies) {
      const byId = [...alliesOfKind].sort(([a], [b]) => a - b);
      for (const [, ally] of byId) ally.updateGameLogic(dt);
    }
  }

  /** Returns the seconds that pass in the battle: fewer in slow motion. Also fades in the overlay of slow motion. */
  private updateSlowMotion(dt: number): number {
    const isFullSpeed = GValue.PlayerTouching;
    if (isFullSpeed) return dt;

    const battleSeconds = dt * GValue.PauseSlowRatio;
    const overlay = this.touchShield;
    if (this.player.isDead) {
      // ends slow motion, so that the hero's death is shown at full speed
      overlay.active = false; // needed if the speed is locked: then `setTouching` does nothing
      this.setTouching(true);
    } else {
      overlay.opacity = Math.min(overlay.opacity + OVERLAY_FADE, 255);
    }
    return battleSeconds; // this tick is still slow, even if slow motion has just ended
  }

  /** Moves the map, starts the wave or boss fight whose point the view has reached, and updates the boss fight. */
  private updateMapAndBossFight(dt: number): void {
    const areAlliesMerging = this.mapStop;
    if (this.player.isDead || areAlliesMerging) return;

    this.mapMgr.updateMap(dt);
    // after a wave has begun, the map still moves a little: the next wave or boss must wait for the wave's end
    if (!this.waves.isWaveRunning) {
      const wavePoint = this.mapMgr.checkMapPause();
      if (wavePoint) {
        this.startWave(wavePoint);
        return;
      }
      const bossPoint = this.encounter.isRunning ? null : this.mapMgr.checkBoss();
      if (bossPoint) this.startBossFight(bossPoint);
    }
    this.encounter.update(dt);
  }

  private startWave(point: MapPauseData): void {
    this.mapMgr.setMapStop(true);
    const isLast = this.mapMgr.pauseArr.length === 0;
    this.waves.beginWave(point, { waitsForAnnouncement: isLast });
    if (isLast) this.gameUI.showEnemyCome(() => this.waves.endAnnouncement());
  }

  private startBossFight(point: MapBossData): void {
    this.mapMgr.setMapStop(true);
    this.encounter.begin(point);
    if (this.mapMgr.bossPause) this.waves.beginWave(this.mapMgr.bossPause, { waitsForAnnouncement: true });
  }

  private updateEnemiesPropsAndContacts(dt: number): void {
    if (this.player.isDead) {
      // drops contacts that wait to be handled: else they would count at once after a revive
      CollisionEventManager.clear();
      return;
    }

    for (const boss of registeredBosses()) boss.updateGameLogic(dt);
    this.walks.each(this.Enemys, (enemy) => enemy.updateGameLogic(dt));
    this.forgetKnivesLeftBehind();
    this.walks.each(this.Props, (prop) => this.updateProp(prop, dt));

    for (const handler of this.contactSys) handler.updateGameLogic();
    this.propMgr.updateGameLogic(dt);
  }

  private forgetKnivesLeftBehind(): void {
    const { width, height } = GValue.Size_View;
    for (let i = this.landKnifes.length - 1; i >= 0; i--) {
      const { x, y } = this.landKnifes[i]!.node.toWorld();
      const isNearInX = x >= -LOST_DISTANCE && x <= width + LOST_DISTANCE;
      const isNearInY = y >= -LOST_DISTANCE && y <= height + LOST_DISTANCE;
      if (isNearInX && isNearInY) continue;

      for (const list of [this.landKnifes, this.landEdgeKnives, this.landSideKnives]) list.splice(i, 1);
    }
  }

  private updateProp(prop: EntityProp, dt: number): void {
    prop.updateGameLogic(dt);
    const wasRemoved = !this.Props.includes(prop);
    if (wasRemoved) return;

    const hero = this.player.node;
    const [x, y] = [Math.abs(hero.x - prop.node.x), Math.abs(hero.y - prop.node.y)];
    if (x < PICK_UP_DISTANCE && y < PICK_UP_DISTANCE && x * x + y * y < PICK_UP_DISTANCE * PICK_UP_DISTANCE)
      hero.events<HeroEvents>().emit('prop', prop);
  }

  /** Ends slow motion (`isFullSpeed`) or begins it, if allowed: battle time and timers then run at 1/50 speed. */
  setTouching(isFullSpeed: boolean): void {
    const isSpeedLocked = !this.touchAvaliable;
    if (isSpeedLocked || GValue.PlayerTouching === isFullSpeed) return;
    const isBattlePaused = this.inGuide;
    if (!isFullSpeed && (this.m_gameOver || isBattlePaused)) return;

    GValue.PlayerTouching = isFullSpeed;
    GValue.PauseSlowRatio = isFullSpeed ? 1 : SLOW_MOTION_SPEED;
    engine.timeScale = GValue.PauseSlowRatio;

    const overlay = this.touchShield;
    overlay.active = !isFullSpeed;
    if (!isFullSpeed) overlay.opacity = 0; // then `updateSlowMotion` fades it in
  }

  addEnemy(enemy: EntityEnemy): void {
    if (!this.Enemys.includes(enemy)) this.Enemys.push(enemy);
  }
  addEnemys(enemies: readonly EntityEnemy[]): void {
    for (const enemy of enemies) this.addEnemy(enemy);
  }
  removeEnemy(enemy: EntityEnemy, isBoss = false): void {
    this.ending.lastDeathInView = enemy.node.toWorld();
    this.walks.remove(this.Enemys, enemy);
    this.waves.onEnemyRemoved(enemy);
    if (isBoss) this.bossDie(enemy.node);
  }

  addKnife(knife: CEntityBase): void {
    if (!this.knifes.includes(knife)) this.knifes.push(knife);
  }
  removeKnife(knife: CEntityBase): void {
    this.walks.remove(this.knifes, knife);
  }

  addProp(kind: PropType): EntityProp {
    const prop = this.addEntitySys.addProp(kind);
    this.Props.push(prop);
    return prop;
  }
  removeProp(prop: EntityProp): void {
    prop.willRemove();
    this.walks.remove(this.Props, prop);
    this.addEntitySys.removeProp(prop.node);
  }

  // --- Start of a stage, death of a boss, revive, and end of the stage

  isStageType(type: StageType): boolean {
    return this.levelType === type;
  }
  gameStart(level: number): void {
    startStage(this, level);
  }

  bossDie(boss: Node): void {
    this.ending.lastDeathInView = boss.toWorld();
    this.encounter.onBossDeath(boss);
  }
  /** Called when a boss dies or is removed, to show its death at full speed. After the last boss, slow motion stays
   *  off, unless `throwsOthers`: the boss throws out other bosses or enemies, so that the fight goes on. */
  endSlowMotionForBoss(throwsOthers = false): void {
    this.setTouching(true);
    const isLast = !throwsOthers && !this.encounter.hasBossLeft && registeredBosses().every(({ isDead }) => isDead);
    if (isLast) this.touchAvaliable = false;
  }
  /** Can win the stage if it unlocks a weapon. Most bosses call this when they, or their whole family, have died. */
  bossDropDW(world: Vec2): void {
    this.ending.winStageWithWeapon(world);
  }

  isReviveAble(): boolean {
    return this.ending.isReviveAble();
  }
  addPanelRevive(onGiveUp: () => void, onRevive?: () => void): void {
    this.ending.offerRevive(onGiveUp, onRevive);
  }
  /** Ends the stage and shows its result. Further calls do nothing. */
  addPanelOver(win: boolean): void {
    this.ending.endStage(win);
  }
  /** After a win: the end stone bursts, and the hero leaves the map. */
  gamePass(onLeaving: () => void): void {
    this.ending.leaveMap(onLeaving);
  }

  // --- Finding the targets of weapons, allies and healers; then shakes, colours, sparks, coins and kills

  /** Targets in a square around a point of the view, also most that only touch the square. `half`: half the side. */
  getRangeEnemys(world: Vec2, half: number): Target[] {
    return queries.findInSquare(this, world, half);
  }
  /** Up to `count` targets: enemies in the view, sorted by rounded-up blood (most first), then bosses except Circle. */
  getScreenHpMaxEnemys(count: number): Target[] {
    return queries.findStrongestEnemiesThenBosses(this, count);
  }
  getNeareastEnemys<T extends Target>(targets: readonly T[], world: Vec2, count: number): T[] {
    return queries.findNearest(targets, world, count);
  }
  getFarthestEnemys(world: Vec2): Target | null {
    return queries.findFarthest(this, world);
  }
  /** For healers: enemies in a square around `at`, a position on the enemy layer. */
  getRangeEnemysForMap(at: Vec2, half: number): EntityEnemy[] {
    return queries.findInSquareOnMap(this, at, half);
  }
  /** For healers: the nearest targets that have lost blood. */
  getNeareastEnemysForMap<T extends Target>(targets: readonly T[], at: Vec2, count: number): T[] {
    return queries.findNearestWounded(this.addEntitySys.enemyNode, targets, at, count);
  }

  /** Jolts the battle layer when an enemy dies, except in slow motion or during another jolt. */
  shake(): void {
    this.shaker.jolt();
  }
  shakeTimes(times: number): void {
    this.shaker.shakeForBossEvent(times);
  }
  getSkinColor(blood: number): Color {
    return tintOf(this.tints, blood);
  }

  /** Shows a spark halfway between a knife and what it clashes with. Only every second clash has a sound. */
  private playerKnifeColKniveEffect([own, other]: readonly [Node, Node]): void {
    this.clashCount++;
    if (this.clashCount % 2 === 1) GAudio.playSound(`${Enum_Audio.rival}${KVTools.random_int(1, CLASH_SOUND_COUNT)}`);

    const [a, b] = [own.toWorld(), other.toWorld()];
    this.addEntitySys.addCollisionEffect({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });
  }

  playGoldFlyEffect(coins: number, gold: number, world: Vec2, scale = 0.9): void {
    this.gameUI.playGoldFlyEffect(coins, gold, world, scale);
  }
  playGoldEnemyGoldFlyAct(coins: number, gold: number, world: Vec2): void {
    this.gameUI.playGoldEnemyGoldFlyAct(coins, gold, world);
  }
  addKillCount(): void {
    this.gameUI.addKillCount();
  }
}

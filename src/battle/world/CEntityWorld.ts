/** The heart of the battle scene: it holds every live thing and steps them all in one fixed order.
 *
 *  Where something new belongs in `src/battle/`. Its rows and pictures: see the head of `data/files.ts`.
 *  - Behaviour of an enemy: a class in `enemy/attributes/`, and its line in `enemy/EnemyAttrComponent.ts`.
 *  - Enemy: only rows. Another look is a row in `src/config/skins.ts`; another way to move belongs to
 *    `enemy/EnemyMoveFix.ts`.
 *  - Boss: a folder in `boss/` with a class on `CEntityBoss`, whose parts that can be hurt are `BossPart`s; `boss/spider/`
 *    is a small one to copy. Once it has its number in `BossType`, `npm run lint` names the lists that lack it:
 *    `boss/bosses.ts`, `boss/kinds.ts`, what its rows hold in `src/config/records/bosses.ts`, and then those of its rows
 *    and its portrait. What it throws may be there already, in `boss/hazards/`. `npm test battle/boss` takes in every kind
 *    and names what it forgot.
 *  - Second weapon: a folder in `deputy/` with a class on `PlayerDWNormalBase`. Once it has its number in `DWType`,
 *    `npm run lint` names the lists that lack it, also those of pictures and sounds; `npm test art data deputy` then names
 *    what is missing in tables and pictures. Only what makes it different has more places: `deputy/blade/looks.ts`,
 *    `hero/charges.ts`, `art/battle/game.ts` with the pictures of what it sends out and, for its ring when it is new,
 *    `src/result/PanelNew.ts`. `/sandbox.html?weapon=saw` tries one out.
 *  - Ally: a folder in `ally/` with a class on `CEntityAlly`, and its line in `ally/allies.ts`.
 *  - Prop: its seconds in `map/PropManager.ts`, what it does to the hero in `hero/PlayerStateComponent.ts`; others ask
 *    `GValue.PropMgr.hasProp`.
 *  - When waves come: `world/waves.ts`. How they come is written in the stages, not here.
 *
 *  Their numbers (`EnemyAttr`, `BossType`, `DWType`, `PropType`) stand in `src/common/Types.ts`. Things talk by events
 *  on nodes, listed in the `events.ts` of their folders. Who touches whom stands in `src/config/collision.ts`, and what
 *  follows from it in `contact/`. Tests open a battle by `openWorld` in `test/support/battle.ts`. */
import { Enum_Audio, Enum_Gb, Enum_Loading } from '../../common/CommonEnum';
import { missedTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { type PropType, StageType } from '../../common/Types';
import { preLoadMap } from '../../config/files';
import { GConfig } from '../../config/GConfig';
import type { ConfigMapBossData } from '../../config/records/bosses';
import type { ConfigLevelData } from '../../config/records/stages';
import { type Color, Component, engine, type Node, type Vec2 } from '../../engine';
import { GSDK } from '../../platform/GSDK';
import { LMReport } from '../../platform/LMReport';
import { giveLogoBack } from '../../platform/page';
import { QuilloMgr } from '../../promotion/QuilloMgr';
import { TData } from '../../save/TData';
import { CPoolMgr } from '../../services/CPoolMgr';
import { GAudio } from '../../services/GAudio';
import { GFunc } from '../../services/GFunc';
import type { Ally } from '../ally/allies';
import type { Target } from '../boss/kinds';
import { liveBosses } from '../boss/live';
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
import { Encounter, type EncounterBoss } from './encounter';
import { Ending } from './ending';
import { type Outcome, payLater } from './outcome';
import * as queries from './queries';
import { fitScreen, loadPlayer, loadScreens, loadSystems } from './setUp';
import { Shaker } from './shake';
import { startStage, wantFiles } from './stageStart';
import { type Tints, tintOf } from './tint';
import { Walks } from './Walks';
import type { WorldEffectSystem } from './WorldEffectSystem';
import { Waves } from './waves';

/** What the world's node listens to. */
export interface WorldEvents {
  /** Two knives clash. */
  knifeCol: [knives: readonly [Node, Node]];
}

/** A longer frame, in seconds, is a hitch and counts as one of 60 a second. */
const LONGEST = 0.2;
const TICK = 1 / 60;
/** Seconds between two reports that somebody plays. */
const ONLINE = 30;
/** In milliseconds: less than that is worth no second look at what time has brought. */
const MINUTE = 60_000;
/** A page may stay open for days. */
const isNewDay = () => KVTools.isLaterDay(TData.LastData.loginTime);
/** Speed of everything while the finger is up, and how fast its shield appears, by the tick. */
const SLOW = 0.02;
const FADE = 0.025;
/** How near a prop must be to be taken, in map units. */
const PICK_UP = 90;
/** Knives that lie farther outside the view are forgotten. */
const LOST = 200;
/** A new player who starts within so many seconds has the line for the first stage alone. */
const HASTE = 3;
/** Which of eight clips a clash of two knives makes. */
const CLASHES = { x: 1, y: 8 };

export class CEntityWorld extends Component {
  static override order = -1000;

  // --- Nodes of the scene
  canvas!: Node;
  gameNode!: Node;
  touchShield!: Node;
  effectUINode!: Node;
  gameUINode!: Node;
  homeUINode!: Node;
  guideUINode!: Node;
  loadingNode!: Node;
  addEntityNode!: Node;
  poolMgr!: Node;
  mapMgrNode!: Node;
  /** Takes all touches while a boss is introduced. */
  shieldNode!: Node;
  panel1!: Node;
  /** Where other games are offered: over everything but the popups, and the strip over these, too. */
  quilloNode!: Node;
  bannerNode!: Node;

  // --- What runs, and what holds it
  inBack = false;
  /** A card or the offer of an ally holds the whole battle. */
  inGuide = false;
  /** A stage was launched from this home screen. */
  m_gameClick = false;
  m_gameStart = false;
  m_gameOver = false;
  /** Gate of `setTouching`: closed while a boss is introduced or dies. */
  touchAvaliable = true;
  /** Holds map and triggers at once while allies merge. The map's own `mapStop` lets it glide to a stop for a wave. */
  mapStop = false;
  /** Bosses still to come count their seconds down. */
  bossTimeAble = true;
  /** A boss is introduced, and nobody can act. */
  introduces = false;

  // --- Parts of the battle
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

  // --- Everything alive. One array each for the whole stage, never replaced
  readonly Enemys: EntityEnemy[] = [];
  /** Knives, and blades that fly to the hero's ring. */
  readonly knifes: CEntityBase[] = [];
  /** Knives on the ground; the hidden twins for the edge and the side ring stand at the same index. */
  readonly landKnifes: CEntityKnife[] = [];
  readonly landEdgeKnives: CEntityKnife[] = [];
  readonly landSideKnives: CEntityKnife[] = [];
  readonly Props: EntityProp[] = [];
  /** Allies by the id of their row. An ally that leaves takes its own entry out. */
  readonly Friends = new Map<number, Ally>();
  readonly Friend2s = new Map<number, Ally>();
  readonly Friend3s = new Map<number, Ally>();
  readonly Friend4s = new Map<number, Ally>();
  readonly allies = [this.Friends, this.Friend2s, this.Friend3s, this.Friend4s] as const;

  // --- The stage
  curLevel = 0;
  levelData!: ConfigLevelData;
  levelType: StageType = StageType.Normal;
  isGoldLevel = false;
  /** Its map has a boss point. */
  hasBoss = false;
  tints: Tints = { colors: [], steps: [] };
  /** Knives and props that enemies have dropped, deaths and revives of the hero, all in this stage. */
  enemyDropNumber = 0;
  enemyDropPropNumber = 0;
  dieCount = 0;
  reviveCount = 0;
  /** What its end has changed for good, from then on. */
  outcome: Outcome | null = null;
  /** Second weapon on trial in this stage; 0 for none, null before its start. */
  trial: number | null = null;
  /** On the hero's drag. */
  playerSpeedFactor = 1;

  /** Bosses of the running encounter; they add parts of their own. */
  get _bossArr(): EncounterBoss[] {
    return this.encounter.live;
  }
  get _bossConfigData(): ConfigMapBossData | null {
    return this.encounter.row;
  }

  private readonly walks = new Walks();
  private shieldFades = false;
  private shieldRatio = 1;
  private clashes = 0;

  // --- Scene load

  override onLoad(): void {
    this.setClock();
    this.askServer();
    GValue.EntityWorld = this;
    GValue.PanelParent = this.panel1;
    fitScreen(this);
    this.shaker = new Shaker(this.gameNode);
    GValue.Root_Canvas = this.canvas;
    GValue.EnemyColorBloodPercent = GConfig.getWhole(Enum_Gb.EnemyColor) / 100;
    GValue.DicBossEnemy.clear();
    GValue.BossSpiderEnemyCount = 0;
    loadSystems(this);
    for (const handler of [CHeroCollisionHandleSystem, CKnifeCollisionHandleSystem, DeputyWeaponCollisionHandleSys])
      this.contactSys.push(this.node.getOrAdd<CBaseCollisionHandleSystem>(handler));
    loadPlayer(this);
    loadScreens(this);
    this.listen();
    this.poolMgr.getOrAdd(CPoolMgr).initGamePool();
    if (GConfig.isWx) QuilloMgr.init(this.quilloNode, this.bannerNode);
  }

  private listen(): void {
    // slow motion outlives the scene: one that the last stage left behind ends here
    this.setTouching(true);
    engine.app.onHide(this.onHide, this);
    engine.app.onShow(this.onShow, this);
    this.node.events<WorldEvents>().on('knifeCol', this.playerKnifeColKniveEffect, this);
    this.every(1, () => this.everySecond());
  }

  override onDestroy(): void {
    engine.app.off(this);
  }

  override start(): void {
    const stage = TData.getStage();
    wantFiles(stage);
    if (stage === 1) this.after(HASTE, () => this.m_gameClick || engine.assets.want('rest'));
    this.after(0.1, () => GAudio.playBgm(Enum_Audio.bgm_main));
    preLoadMap(stage);
    if (stage === 1) GFunc.load_atlas('images/game/package_wall1');
    if (GValue.FirstMain) {
      GValue.FirstMain = false;
      GSDK.reachStep(Enum_Loading.Main);
    }
    GValue.MainShow = true;
    const next = GConfig.getLevelData(stage);
    if (next) this.addEntitySys.makeAhead(next.type as StageType);
    giveLogoBack();
    GSDK.bi_login();
  }

  /** Slows down with the battle, like every timer. */
  private everySecond(): void {
    // a machine may sleep and wake without a word to the page; the next grant would be stamped with the new time
    if (missedTime() > MINUTE || isNewDay()) this.catchUp();
    GFunc.checkPowerRecover(1);
    GFunc.checkGoldOffline(1);
    GValue.HomeUI?.refreshPowerRecover();
    GValue.HomeUI?.refreshOfflineRecover();
    GValue.HomeUI?.refresh_sys_lvuptip(true);
    TData.advanceTime(1000);
  }

  /** The server's time may be far ahead of what the game believed. */
  private askServer(): void {
    const believed = GFunc.getCurTimestamp();
    LMReport.initParam(true, () => {
      if (GFunc.getCurTimestamp() - believed > MINUTE) this.catchUp();
    });
  }

  private setClock(): void {
    TData.advanceTime(missedTime());
    if (isNewDay()) TData.newDayRefresh();
  }

  private catchUp(): void {
    this.setClock();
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
    if (TData.giveWay()) return;
    this.inBack = false;
    KVTools.error('进入前台');
    this.catchUp();
    this.askServer();
    GAudio.playBgm(GAudio.curBgm);
  }

  // --- One tick

  override update(dt: number): void {
    if (this.inBack) return;
    const frame = dt > LONGEST ? TICK : dt;
    this.countOnline(frame);
    if (this.inGuide) return;
    GFunc.check_performance(frame);
    this.updatePlayer(frame * GValue.PauseSlowRatio);
    if (this.outcome) payLater(this.outcome);
    if (!this.m_gameStart || this.m_gameOver) return;
    const battle = this.updateTouching(frame);
    this.updateMap(battle);
    this.waves.update(battle);
    this.updateGameLogic(battle);
    this.ending.checkWin();
  }

  private countOnline(dt: number): void {
    GValue.OnlineTime += dt;
    if (GValue.OnlineTime < ONLINE) return;
    GValue.OnlineTime = 0;
    GSDK.sendOnlineReport();
  }

  /** Runs on the home screen and after the end of a stage, too. */
  private updatePlayer(dt: number): void {
    this.player.updateGameLogic(dt);
    this.walks.each(this.knifes, (knife) => knife.updateGameLogic(dt));
    for (const kind of this.allies)
      for (const [, ally] of [...kind].sort(([a], [b]) => a - b)) ally.updateGameLogic(dt);
  }

  /** Answers the battle's time, and lets the shield appear while the finger is up. */
  private updateTouching(dt: number): number {
    if (GValue.PlayerTouching) return dt;
    const battle = dt * GValue.PauseSlowRatio;
    if (this.player.isDead) {
      this.touchShield.active = false;
      this.setTouching(true);
    } else if (this.shieldFades) {
      this.shieldRatio = Math.max(this.shieldRatio - FADE, SLOW);
      this.shieldFades = this.shieldRatio > SLOW;
      this.touchShield.opacity = (255 * (1 - this.shieldRatio)) / (1 - SLOW);
    }
    return battle;
  }

  private updateMap(dt: number): void {
    if (this.player.isDead || this.mapStop) return;
    this.mapMgr.updateMap(dt);
    // the map glides on while it stops: what it reaches then waits for the end of the wave
    if (!this.waves.waiting) {
      const pause = this.mapMgr.checkMapPause();
      if (pause) {
        this.mapMgr.setMapStop(true);
        const last = this.mapMgr.pauseArr.length === 0;
        this.waves.begin(pause, !last);
        if (last) this.gameUI.showEnemyCome(() => this.waves.release());
        return;
      }
      const boss = this.encounter.running ? null : this.mapMgr.checkBoss();
      if (boss) {
        this.mapMgr.setMapStop(true);
        this.encounter.reach(boss);
        if (this.mapMgr.bossPause) this.waves.begin(this.mapMgr.bossPause, false);
      }
    }
    this.encounter.update(dt);
  }

  private updateGameLogic(dt: number): void {
    if (this.player.isDead) {
      // the allies' knives go on turning: while the player thinks about a revive, they must not save up hits
      CollisionEventManager.clear();
      return;
    }
    for (const boss of liveBosses()) boss.updateGameLogic(dt);
    this.walks.each(this.Enemys, (enemy) => enemy.updateGameLogic(dt));
    this.forgetLostKnives();
    this.walks.each(this.Props, (prop) => this.updateProp(prop, dt));
    for (const handler of this.contactSys) handler.updateGameLogic();
    this.propMgr.updateGameLogic(dt);
  }

  private forgetLostKnives(): void {
    const { width, height } = GValue.Size_View;
    for (let i = this.landKnifes.length - 1; i >= 0; i--) {
      const { x, y } = this.landKnifes[i]!.node.toWorld();
      if (x >= -LOST && x <= width + LOST && y >= -LOST && y <= height + LOST) continue;
      for (const list of [this.landKnifes, this.landEdgeKnives, this.landSideKnives]) list.splice(i, 1);
    }
  }

  private updateProp(prop: EntityProp, dt: number): void {
    prop.updateGameLogic(dt);
    if (!this.Props.includes(prop)) return;
    const hero = this.player.node;
    const [x, y] = [Math.abs(hero.x - prop.node.x), Math.abs(hero.y - prop.node.y)];
    if (x < PICK_UP && y < PICK_UP && x * x + y * y < PICK_UP * PICK_UP) hero.events<HeroEvents>().emit('prop', prop);
  }

  /** Finger down: full speed at once. Finger up: the battle and every timer run at 1/50. */
  setTouching(on: boolean): void {
    if (!this.touchAvaliable || GValue.PlayerTouching === on) return;
    if (!on && (this.m_gameOver || this.inGuide)) return;
    GValue.PlayerTouching = on;
    GValue.PauseSlowRatio = on ? 1 : SLOW;
    engine.timeScale = GValue.PauseSlowRatio;
    this.touchShield.active = !on;
    this.shieldFades = !on;
    if (on) return;
    this.shieldRatio = 1;
    this.touchShield.opacity = 0;
  }

  // --- Who is there

  addEnemy(enemy: EntityEnemy): void {
    if (!this.Enemys.includes(enemy)) this.Enemys.push(enemy);
  }
  addEnemys(enemies: readonly EntityEnemy[]): void {
    for (const enemy of enemies) this.addEnemy(enemy);
  }
  /** An enemy died or was taken away. */
  removeEnemy(enemy: EntityEnemy, isBoss = false): void {
    this.ending.lastDeath = enemy.node.toWorld();
    this.walks.leave(this.Enemys, enemy);
    this.waves.remove(enemy);
    if (isBoss) this.bossDie(enemy.node);
  }

  addKnife(knife: CEntityBase): void {
    if (!this.knifes.includes(knife)) this.knifes.push(knife);
  }
  removeKnife(knife: CEntityBase): void {
    this.walks.leave(this.knifes, knife);
  }

  addProp(kind: PropType): EntityProp {
    const prop = this.addEntitySys.addProp(kind);
    this.Props.push(prop);
    return prop;
  }
  removeProp(prop: EntityProp): void {
    prop.willRemove();
    this.walks.leave(this.Props, prop);
    this.addEntitySys.removeProp(prop.node);
  }

  // --- The way of a stage

  isStageType(type: StageType): boolean {
    return this.levelType === type;
  }
  gameStart(level: number): void {
    startStage(this, level);
  }

  bossDie(boss: Node): void {
    this.ending.lastDeath = boss.toWorld();
    this.encounter.die(boss);
  }
  /** Every boss that ends slow motion calls it at its death, which is seen at full speed. With the last one slow motion
   *  is over for good. `young`: it leaves some behind, to be fought like itself. */
  endSlowMotion(young = false): void {
    this.setTouching(true);
    if (!young && !this.encounter.undecided && liveBosses().every(({ isDead }) => isDead)) this.touchAvaliable = false;
  }
  /** A boss and all that it threw out are gone: the second weapon that the stage unlocks appears from that place. */
  bossDropDW(world: Vec2): void {
    this.ending.dropWeapon(world);
  }

  isReviveAble(): boolean {
    return this.ending.isReviveAble();
  }
  addPanelRevive(onGiveUp: () => void, onRevive?: () => void): void {
    this.ending.offerRevive(onGiveUp, onRevive);
  }
  /** Ends the stage with its result. */
  addPanelOver(win: boolean): void {
    this.ending.open(win);
  }
  /** What happens on the map while the result of a won stage shows. */
  gamePass(done: () => void): void {
    this.ending.pass(done);
  }

  // --- Whom to aim at

  /** All targets in the square of that half side around a point of the view. */
  getRangeEnemys(world: Vec2, half: number): Target[] {
    return queries.inRange(this, world, half);
  }
  /** Up to `count` targets on the screen, the one with the most blood first, bosses last. */
  getScreenHpMaxEnemys(count: number): Target[] {
    return queries.strongest(this, count);
  }
  /** The `count` nearest of the list, nearest first. */
  getNeareastEnemys<T extends Target>(targets: readonly T[], world: Vec2, count: number): T[] {
    return queries.nearestOf(targets, world, count);
  }
  getFarthestEnemys(world: Vec2): Target | null {
    return queries.farthest(this, world);
  }
  /** Those in range and the nearest for healers, with places of the enemy layer; the latter only of the wounded. */
  getRangeEnemysForMap(at: Vec2, half: number): EntityEnemy[] {
    return queries.inRangeOnMap(this, at, half);
  }
  getNeareastEnemysForMap<T extends Target>(targets: readonly T[], at: Vec2, count: number): T[] {
    return queries.nearestWounded(this.addEntitySys.enemyNode, targets, at, count);
  }

  // --- What is seen and heard of it

  /** A hit was felt. */
  shake(): void {
    this.shaker.hit();
  }
  /** A boss strikes. */
  shakeTimes(times: number): void {
    this.shaker.bossAttacks(times);
  }
  /** Tint of a plain enemy by its blood. */
  getSkinColor(blood: number): Color {
    return tintOf(this.tints, blood);
  }

  /** Every second clash is heard. */
  private playerKnifeColKniveEffect([own, other]: readonly [Node, Node]): void {
    this.clashes++;
    if (this.clashes % 2 === 1) GAudio.playSound(`${Enum_Audio.rival}${KVTools.random_int(CLASHES.x, CLASHES.y)}`);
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

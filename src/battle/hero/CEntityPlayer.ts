/** The hero, whom the player drags over the screen, with the knife rings that turn around the hero. */
import { Enum_Gb } from '../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { HRotateSpeedIn } from '../../common/rings';
import { DWType, EntityTag, HeroState } from '../../common/Types';
import { addImage, addNode } from '../../common/widgets/parts';
import { GConfig } from '../../config/GConfig';
import { act, Collider, type Node, Skeleton, Sprite, type Vec2 } from '../../engine';
import { TData } from '../../save/TData';
import { GFunc } from '../../services/GFunc';
import { addBody, circle } from '../contact/addCollider';
import { CHeroCollisionWallListener } from '../contact/CHeroCollisionWallListener';
import { CNodeCollider } from '../contact/CNodeCollider';
import type { EntityPlayerDeputyFollow } from '../deputy/EntityPlayerDeputyFollow';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import type { CEntityFollowPlayer } from '../knife/CEntityFollowPlayer';
import { CEntityKnife } from '../knife/CEntityKnife';
import type { RingEvents, SkinEvents } from '../knife/events';
import { knifeImageName, type RingKind, RingType, ringKinds } from '../knife/rings';
import { CEntityBase } from '../world/CEntityBase';
import { CHMoveFix } from './CHMoveFix';
import { CLogicPlayer } from './CLogicPlayer';
import { CMoveByTouch } from './CMoveByTouch';
import * as death from './death';
import type { HeroEvents } from './events';
import * as flights from './flights';
import { PlayerAnimComponent } from './PlayerAnimComponent';
import { PlayerCollisionEnemyComponent } from './PlayerCollisionEnemyComponent';
import { PlayerPickupComponent } from './PlayerPickupComponent';
import { PlayerStateComponent } from './PlayerStateComponent';
import { RescueComponent } from './RescueComponent';

/** In a gold stage the hero's rings turn faster by this factor. */
const GOLD_SPIN = 1.5;
const RESCUE_SLOTS = 10;
/** So large that a finger can drag the hero from far away, too. */
const TOUCH_AREA = { width: 2000, height: 4000 };

/** One of the hero's knife rings; `holder` is null if the hero does not have this ring. */
export interface HeroRing {
  kind: RingKind;
  holder: CEntityFollowPlayer | null;
  radius: number;
  /** Degrees per second at the ring's base radius. */
  speed: number;
}

export class CEntityPlayer extends CEntityBase {
  /** Radius of the part that enemies can touch. */
  readonly bodyRadius = 10;

  // parts of the hero, from back to front
  readonly uiNode = addNode(this.node, 'ui');
  readonly skinSpr = addNode(this.uiNode, 'skin').getOrAdd(Sprite);
  readonly colliderNode = addBody(this.node, 'nCollider', 'hero', circle(this.bodyRadius)).node;
  readonly touchNode = addNode(this.node, 'nTouch', TOUCH_AREA);
  readonly skel_die = addNode(this.node, 'die', { active: false }).getOrAdd(Skeleton);
  readonly skel_revive = addNode(this.node, 'revive', { active: false }).getOrAdd(Skeleton);

  readonly rings: readonly HeroRing[] = ringKinds.map((kind) => ({
    kind,
    holder: null,
    radius: 0,
    speed: 0,
  }));
  /** Follows the hero, and holds the second weapon. */
  followPlayerIn: EntityPlayerDeputyFollow | null = null;

  /** Number in the names of the main weapon's images. */
  mainWeaponSkinId = 1;
  /** Attack of one knife: `initAttack` in the normal state, `curAttack` now. */
  initAttack = 1;
  curAttack = 1;
  /** Normal speed of the second weapon's blade ring, in degrees per second counterclockwise. */
  initDWSpeed = 0;
  /** Numbers in field `var` of the second weapon's row for its saved upgrade level, read when a stage starts. */
  dwParam: number[] = [];

  isDead = false;
  /** Whether the hero cannot die because it was just revived. `invincibleTime`: seconds of battle time left. */
  invincible = false;
  invincibleTime = 0;
  /** Whether the hero cannot die because of the second weapon Mecha. */
  mechaInvicible = false;
  shadow: Node | null = null;
  /** `Direction` of the first part of the view's path, set when the hero flies into the stage. */
  inDirTag = 1;

  CMoveFix!: CHMoveFix;
  moveTouch: CMoveByTouch | null = null;
  animCom!: PlayerAnimComponent;
  logicPlayer!: CLogicPlayer;
  stateCom!: PlayerStateComponent;
  pickupCom!: PlayerPickupComponent;
  colEnemyCom!: PlayerCollisionEnemyComponent;
  private rescueCom: RescueComponent | null = null;

  override onLoad(): void {
    // if a file can't be loaded, its skeleton shows nothing, but still reports the end of each animation
    KVTools.loadSkel('images/skel/skel_player_die', this.skel_die);
    KVTools.loadSkel('images/skel/skel_player_revive', this.skel_revive);
    this.skel_die.onComplete(this.onDeathShown, this);
    this.skel_revive.onComplete(this.hideReviveAnim, this);
    this.animCom = this.node.getOrAdd(PlayerAnimComponent);
  }

  init(
    mainRing: CEntityFollowPlayer,
    weaponHolder: EntityPlayerDeputyFollow | null,
    weaponId: number,
    shadow: Node,
  ): void {
    const { node } = this;
    this.ring(RingType.main).holder = mainRing;
    this.followPlayerIn = weaponHolder;
    this.teamID = EntityTag.Player;
    this.shadow = shadow;
    const bodyImage = `h${weaponId}`;
    GFunc.changeAtlasSprite(GValue.Atlas_Game, this.skinSpr, bodyImage);

    this.pickupCom = node.getOrAdd(PlayerPickupComponent);
    this.pickupCom.init(this);
    this.colEnemyCom = node.getOrAdd(PlayerCollisionEnemyComponent);
    this.colEnemyCom.init(this);
    this.colliderNode.getOrAdd(CNodeCollider).init(node);
    this.colliderNode.getOrAdd(CHeroCollisionWallListener);
    this.logicPlayer = node.getOrAdd(CLogicPlayer);
    this.logicPlayer.init(this);
    this.stateCom = node.getOrAdd(PlayerStateComponent);
    this.CMoveFix = node.getOrAdd(CHMoveFix);

    this.startBreathing();
    // `resetAttr` needs `stateCom`, which is created above
    this.resetAttr();

    const events = node.events<HeroEvents>();
    events.on('addKnife', this.addKnife, this);
    events.on('addKnifeEdge', this.addKnifeEdge, this);
    events.on('addKnifeSide', this.addKnifeSide, this);
    events.on('die', this.dieByEnemy, this);
    events.on('dieByKnife', this.dieByKnife, this);
    events.on('radiusChange', this.radiusChange, this);
    events.on('edgeRadiusChange', this.edgeRadiusChange, this);
    events.on('sideRadiusChange', this.sideRadiusChange, this);
    events.on('updateState', this.updateState, this);
  }

  private startBreathing(): void {
    this.skinSpr.node.run(act.forever(act.scaleTo(7 * frameTime, 1.02, 0.96), act.scaleTo(8 * frameTime, 1, 1)));
  }

  /** Puts the hero into the normal state, and gives the knives the main weapon's attack and image. */
  resetAttr(): void {
    this.stateCom.init(this);

    const weapon = GConfig.getPropertyData_Main()!;
    this.initAttack = weapon.atk;
    this.mainWeaponSkinId = weapon.imageId;
    const usualBladeSpeed = HRotateSpeedIn;
    this.initDWSpeed = usualBladeSpeed * this.stageSpinFactor;
    for (const ring of this.rings) {
      const knives = ring.holder?.knivesCmp.knives;
      if (knives) ring.radius = ring.kind.radius(knives.length);
    }

    for (const collider of this.node.getAllInSubtree(Collider)) collider.tag = this.teamID;
    this.updateState(HeroState.Normal); // also sets the speed of each ring, which depends on its radius
  }

  /** Called when the hero has left the home screen to start a stage. */
  gameWillStart(): void {
    this.resetAttr();
    this.followPlayerIn?.resetData();
    const weapon = GConfig.getPropertyData_Sub(TData.getCurSubFun());
    if (weapon) this.dwParam = KVTools.stringToNumber(weapon.var, GConfig.SeparatorII);
    this.animCom.gameWillStart();
  }

  getIsReady(): boolean {
    return this.animCom.isReady;
  }

  /** Called when the hero has flown into the stage and the rings have opened. */
  startGame(onFirstTouch?: () => void): void {
    for (const { node } of this.ringHolders()) node.events<RingEvents>().emit('startGame');
    this.moveTouch = this.touchNode.getOrAdd(CMoveByTouch);
    this.moveTouch.init(this, onFirstTouch);
    this.CMoveFix.init(this.colliderNode.get(Collider));
    if (GValue.EntityWorld.isGoldLevel) addImage(this.uiNode, 'protect', { z: 101 });
    this.rescueCom?.gameStart();
  }

  /** Also runs on the home screen, while the hero is dead, and after the end of a stage. */
  override updateGameLogic(dt: number): void {
    const world = GValue.EntityWorld;
    const secondWeapon = this.followPlayerIn;
    const mainRing = this.followPlayerOut;

    // these two come first: the steps below use the rings' radius and the hero's position
    this.logicPlayer.updateLogic();
    this.CMoveFix.updateGameLogic();

    if (!this.isDead) secondWeapon?.updateGameLogic(dt);
    mainRing.updateGameLogic(dt); // the knife rings turn even while the hero is dead
    this.pickupCom.updateGameLoginc();
    this.followPlayerEdge?.updateGameLogic(dt);
    this.followPlayerSide?.updateGameLogic(dt);

    if (!world.isGoldLevel) this.colEnemyCom.updateGameLogic();
    this.stateCom.updateGameLogic();
    if (this.invincible) death.updateInvincibility(this, dt);
    if (world.m_gameOver) GValue.PropMgr.clear();
  }

  /** Called when a stage is won while the hero is alive. */
  gameOver(): void {
    this.touchAble = false;
    this.followPlayerIn?.gameOver();
  }

  // --- Knife rings

  ring(type: RingType): HeroRing {
    return this.rings.find(({ kind }) => kind.type === type)!;
  }
  get followPlayerOut(): CEntityFollowPlayer {
    return this.ring(RingType.main).holder!;
  }
  get followPlayerEdge(): CEntityFollowPlayer | null {
    return this.ring(RingType.edge).holder;
  }
  get followPlayerSide(): CEntityFollowPlayer | null {
    return this.ring(RingType.side).holder;
  }
  get radius(): number {
    return this.ring(RingType.main).radius;
  }
  get radiusEdge(): number {
    return this.ring(RingType.edge).radius;
  }
  get radiusSide(): number {
    return this.ring(RingType.side).radius;
  }

  /** The holders of the knife rings and of the second weapon. */
  ringHolders(): (CEntityFollowPlayer | EntityPlayerDeputyFollow)[] {
    const all = [this.followPlayerOut, this.followPlayerIn, this.followPlayerEdge, this.followPlayerSide];
    return all.filter((holder) => holder !== null);
  }

  addKnife(knife: Node): void {
    this.addKnifeToRing(RingType.main, knife);
  }
  addKnifeEdge(knife: Node): void {
    this.addKnifeToRing(RingType.edge, knife);
  }
  addKnifeSide(knife: Node): void {
    this.addKnifeToRing(RingType.side, knife);
  }
  private addKnifeToRing(type: RingType, knife: Node): void {
    const { holder } = this.ring(type);
    if (!holder) return;
    holder.knivesCmp.addKnife(knife);

    const shadow = GValue.EntityWorld.addEntitySys.createMainKnifeShadow(knife, this.mainWeaponSkinId);
    const isRingVisible = holder.node.active; // false while the hero is dead
    shadow.active = isRingVisible;
    knife.get(CEntityKnife)?.setShadow(shadow);
  }
  addKnifeIn(blade: Node): void {
    this.followPlayerIn?.addKnife(blade);
  }

  /** Gives the hero the edge ring, still without knives. `addSideKnives` does that for the side ring. */
  addEdgeKnives(holder: CEntityFollowPlayer): void {
    this.ring(RingType.edge).holder = holder;
  }
  addSideKnives(holder: CEntityFollowPlayer): void {
    this.ring(RingType.side).holder = holder;
  }

  radiusChange(radius: number): void {
    this.setRadius(this.ring(RingType.main), radius);
  }
  edgeRadiusChange(radius: number): void {
    this.setRadius(this.ring(RingType.edge), radius);
  }
  sideRadiusChange(radius: number): void {
    this.setRadius(this.ring(RingType.side), radius);
  }
  private setRadius(ring: HeroRing, radius: number): void {
    if (!ring.holder || ring.radius === radius) return;
    ring.radius = radius;
    this.setSpin(ring);
  }
  private get stageSpinFactor(): number {
    return GValue.EntityWorld.isGoldLevel ? GOLD_SPIN : 1;
  }
  /** A ring that grows turns more slowly, so that its knives do not become faster. */
  private setSpin({ kind, holder, radius, speed }: HeroRing): void {
    holder?.heroRotate.setRotateSpeed((kind.baseRadius * speed) / radius);
  }

  getKnivesCount(): number {
    return this.followPlayerOut.knivesCmp.knives.length;
  }
  pickupAllKnives(): void {
    this.pickupCom.pickupAllKnives();
  }

  /** Name of the atlas frame that all knives on the hero's rings show. */
  get knifeImage(): string {
    return knifeImageName(this.mainWeaponSkinId);
  }
  /** Gives the knives on all rings the image of the current main weapon. `force`: even if the weapon is the same,
   *  because its image also depends on whether the hero has the edge ring. */
  changeMainWeaponSkin(force = false): void {
    const { imageId } = GConfig.getPropertyData_Main()!;
    if (!force && imageId === this.mainWeaponSkinId) return;
    this.mainWeaponSkinId = imageId;
    const shadowImage = `sw_${imageId}`;

    for (const { holder } of this.rings) {
      for (const node of holder?.knivesCmp.knives ?? []) {
        const knife = node.get(CEntityKnife);
        knife?.skinNode.events<SkinEvents>().emit('changeSkin', this.knifeImage);
        knife?.changeShadowImage(shadowImage);
      }
    }
  }

  // --- Normal and strong state of the hero, boost of the second weapon

  /** Starts (`StrongIII`) or ends (`Normal`, `Dead`) the strong state. `Dead` keeps the knives' speed and attack. */
  updateState(state: HeroState): void {
    if (state === HeroState.DWStrong) return; // concerns only the second weapon

    const isStrong = state === HeroState.StrongIII;
    const strongOn = isStrong ? 1 : 0;
    for (const { node } of this.ringHolders()) node.events<RingEvents>().emit('enterStrong', strongOn);
    GFunc.enterStrongFriend(strongOn);
    GFunc.enterStrongFriend2(strongOn);
    GFunc.enterStrongFriend3(strongOn);
    GFunc.enterStrongFriend4(strongOn);

    if (state === HeroState.Dead) return;
    const attackFactor = isStrong ? Number(GConfig.getGbData(Enum_Gb.StrongAtk)) : 1;
    this.curAttack = this.initAttack * attackFactor;

    const speedFactor = isStrong ? GValue.StrongRT : 1;
    for (const ring of this.rings) {
      ring.holder?.knivesCmp.emitAllKnivesChangeSkin();
      ring.speed = ring.kind.baseSpin * this.stageSpinFactor * speedFactor;
      this.setSpin(ring);
    }
  }

  enterDWStrong(on: boolean): void {
    this.followPlayerIn?.enterDWStrong(on);
    GFunc.changeAtlasSprite(GValue.Atlas_Game, this.skinSpr, (on ? 'hs' : 'h') + TData.getCurSubFun());
  }

  // --- Dragging by finger: before `startGame` these functions have no effect

  get touchAble(): boolean {
    return this.moveTouch?.touchAble ?? false;
  }
  set touchAble(able: boolean) {
    if (this.moveTouch) this.moveTouch.touchAble = able;
  }
  set touching(on: boolean) {
    if (!this.moveTouch) return;
    this.moveTouch.touching = on;
    this.moveTouch.touchFalseTime = 0;
  }
  /** Ends the current drag, although the finger may still be down. Can start slow motion. */
  stopMove(): void {
    this.moveTouch?.touchEndEvent();
  }
  /** Lets a finger that is still down drag the hero again. */
  resumeMove(): void {
    this.moveTouch?.resume();
  }

  // --- Second weapon: attack, state and animations ("xuli" is the charging before an attack)

  /** Attack of the second weapon's blades. */
  get dWAtk(): number {
    return this.followPlayerIn?.knifeCurAtk ?? 0;
  }
  /** Attack of the second weapon's fire or poison; 0 if the weapon has neither. */
  get dwEffectAtk(): number {
    const weapon = TData.getCurSubFun();
    if (weapon !== DWType.Fire && weapon !== DWType.Tentacles) return 0;
    return this.followPlayerIn?.getEffectAtk() ?? 0;
  }
  /** Factor for the damage by the second weapon's blades: 1, except while the Wing is open or closing. */
  getDWAtkRatio(): number {
    const isSwooping = this.getDWState() > 1;
    return isSwooping ? (this.dwParam[2] ?? 1) : 1;
  }
  /** The Wing's state; 1 for all other second weapons. */
  getDWState(): number {
    return TData.getCurSubFun() === DWType.Wing ? (this.followPlayerIn?.getCurState() ?? -1) : 1;
  }
  setDWRotateAble(able: boolean): void {
    if (this.followPlayerIn) this.followPlayerIn.rotateAble = able;
  }
  playDwXuliAnim(callback?: () => void, weapon?: number): void {
    this.animCom.playXuliAnim(callback, weapon);
  }
  playDWOverAnim(callback?: () => void): void {
    this.animCom.playOverAnim(callback);
  }
  playWingShowAnim(): void {
    this.animCom.playWingShow();
  }
  showSawBackLight(): void {
    this.animCom.showSawBackLight();
  }
  /** Hides the charging animation. */
  playerEleAttack(): void {
    this.animCom.hideXuliAnim();
  }

  // --- Freed captives

  initRescue(): void {
    this.rescueCom = this.node.getOrAdd(RescueComponent);
    this.rescueCom.init(this.node, RESCUE_SLOTS);
  }
  addRescue(captive: Node): void {
    this.rescueCom?.addRescue(captive);
  }

  /** The hero's position on the layer of the enemies, which scrolls with the map. */
  getPositionForMap(): Vec2 {
    return GValue.EntityWorld.addEntitySys.enemyNode.toLocal(this.node.toWorld());
  }

  // --- Death and revive

  die(): void {
    death.die(this);
  }
  dieByEnemy(enemy: EntityEnemy): void {
    death.dieIfDeadly(this, enemy);
  }
  /** Also called for bosses other than the snake. */
  dieBySnake(): void {
    this.die();
  }
  dieByKnife(): void {
    this.die();
  }
  private onDeathShown(): void {
    death.offerReviveOrLose(this);
  }
  revive(): void {
    death.revive(this);
  }
  playReviveAnim(): void {
    this.skel_revive.node.active = true;
    this.skel_revive.play('play');
  }
  private hideReviveAnim(): void {
    this.skel_revive.node.active = false;
  }
  fickEnemys(): EntityEnemy[] {
    return death.pushEnemiesAway(this);
  }
  setInviceAble(on: boolean): void {
    this.mechaInvicible = on;
  }

  // --- Flights: off the home screen, into and out of a stage, onto the result screen

  playerOutUI(done?: () => void): void {
    flights.leaveHomeScreen(this, done);
  }
  playerEnterGameAct(arrived?: () => void, ringsShown?: () => void): void {
    // so a finger that goes down during the flight can start slow motion when it is lifted in battle
    this.touchNode.getOrAdd(CMoveByTouch);
    flights.enterStage(this, arrived, ringsShown);
  }
  playOutMapAct(done?: () => void): void {
    flights.leaveStage(this, done);
  }
  playMoveAct(from: Vec2, to: Vec2, done?: () => void): void {
    if (this.isDead) death.showAlive(this);
    flights.enterResultScreen(this, from, to, done);
  }
}

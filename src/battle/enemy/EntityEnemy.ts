/** Every pooled enemy of a stage: it comes, chases or bounces, is cut down and pays, and its node serves the next one. */
import { Enum_Audio } from '../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { EnemyAction, EnemyAnim, EnemyAttr, type EnemyBuff, EnemyMoveType, PropType } from '../../common/Types';
import { addNode } from '../../common/widgets/parts';
import type { ConfigAttrData, EnemyData } from '../../config/records/stages';
import { hasOwnColor, KNIFE_BOSS, skinOf } from '../../config/skins';
import { act, Collider, type Color, type Node, Sprite, type Vec2 } from '../../engine';
import { GSDK } from '../../platform/GSDK';
import { GAudio } from '../../services/GAudio';
import { addBody, circle } from '../contact/addCollider';
import { CNodeCollider } from '../contact/CNodeCollider';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import { unitVector } from '../motion/headings';
import { EnemyActionMoveComponent } from './EnemyActionMoveComponent';
import { EnemyAnimComponent } from './EnemyAnimComponent';
import { EnemyAttrComponent } from './EnemyAttrComponent';
import { EnemyBase } from './EnemyBase';
import { EnemyBuffComponent } from './EnemyBuffComponent';
import { EnemyCollisionBlockListener } from './EnemyCollisionBlockListener';
import { EnemyCollisionWallListener } from './EnemyCollisionWallListener';
import { EnemyDropComponent } from './EnemyDropComponent';
import type { EnemyMoveBaseComponent } from './EnemyMoveBaseComponent';
import { EnemyMoveFix } from './EnemyMoveFix';
import { EnemySpeedUpMoveComponent } from './EnemySpeedUpMoveComponent';
import { EnemyStateComponent } from './EnemyStateComponent';
import { EnemyUIComponent } from './EnemyUIComponent';
import type { EnemyEvents, Hit } from './events';
import { Life } from './Life';
import { addBurst, addSlashes } from './lights';
import { layerPlace, viewPlace } from './places';
import { takeHit } from './takeHit';
import { Wages } from './Wages';
import { goldWakeUp } from './wakeUp';

const DEATH_COINS = 3;

/** The ring of knives that the knife bearer carries. */
export interface CarriedRing {
  readonly node: Node;
  updateGameLogic(dt: number): void;
  /** It sheds knives as the blood falls. */
  bloodChange(blood: number): void;
}

export class EntityEnemy extends EnemyBase {
  // from back to front
  readonly colliderNode = addBody(this.node, 'nCollider', 'enemy', circle(66)).node;
  readonly uiNode = addNode(this.node, 'ui');
  readonly body = addNode(this.uiNode, 'role');
  readonly roleSpr = addNode(this.body, 'role').getOrAdd(Sprite);
  /** Where the ring boss marks its weakest member. */
  readonly shine = addNode(this.uiNode, 'role_shine');
  readonly bloodNum = addNode(this.uiNode, 'blood');
  readonly animNode = addNode(this.node, 'anim');
  readonly splashes = addNode(this.animNode, 'dbNode');
  readonly burst = addBurst(this.animNode);
  readonly hurtLightNode = addNode(this.animNode, 'hurt', { opacity: 0 });
  readonly cross = addSlashes(this.animNode, 'cross1');
  /** Of a second weapon's hit. */
  readonly deputyLight = addNode(this.animNode, 'hurt1', { opacity: 0 });

  player: CEntityPlayer | null = null;
  /** The node keeps it from life to life. */
  shadow!: Node;
  /** Hit radius in map units. */
  radius = 0;
  data!: EnemyData;
  isDead = false;
  /** False from death until its show has ended. */
  isDieOver = true;
  /** Of splashes and death; plain skins wear it, too. */
  skinColor: Color = { r: 255, g: 255, b: 255 };
  _curBlood = 0;

  uiCom!: EnemyUIComponent;
  moveCom!: EnemyMoveBaseComponent;
  stateCom!: EnemyStateComponent;
  attrCom!: EnemyAttrComponent;
  moveFixCom!: EnemyMoveFix;
  _animCom!: EnemyAnimComponent;
  _dropCom!: EnemyDropComponent;
  buffCom!: EnemyBuffComponent;

  /** Of the knife bearer only. */
  followWeapon: CarriedRing | null = null;

  /** False: neither moves nor animates nor runs buffs. */
  actionAble = true;
  /** False while it charges and spits: it stands still, and only hits push it. */
  moveAble = true;
  isBoss = false;
  /** It has just come out of a boss, and nobody could step aside: the hero does not feel it yet. */
  isFresh = false;
  callback_bossDie: (() => void) | null = null;
  /** A member of the ring boss. */
  isItem = false;

  /** From `init` to death or removal: whatever changes a rule. */
  alive = new Life(this);
  /** From `init` until the node is parked: whatever is only seen. */
  shown = new Life(this);
  /** For the hits on a gold enemy, and for those on anybody while the gold prop lasts. */
  private wages!: Wages;
  private propWages!: Wages;

  // --- Life

  /** Once per node. */
  preLoad(): void {
    this._animCom = this.node.getOrAdd(EnemyAnimComponent);
    this._animCom.preLoad(this);
    this.uiCom = this.node.getOrAdd(EnemyUIComponent);
    this.uiCom.preLoad(this);
    this.stateCom = this.node.getOrAdd(EnemyStateComponent);
    this.attrCom = this.node.getOrAdd(EnemyAttrComponent);
    this.moveFixCom = this.node.getOrAdd(EnemyMoveFix);
    this._dropCom = this.node.getOrAdd(EnemyDropComponent);
    this.buffCom = this.node.getOrAdd(EnemyBuffComponent);
    this.colliderNode.getOrAdd(CNodeCollider).init(this.node, true);
    this.colliderNode.getOrAdd(EnemyCollisionBlockListener);
    this.node.events<EnemyEvents>().on('hurt', this.hurt, this);
  }

  init(data: EnemyData, player: CEntityPlayer | null, shadow: Node): void {
    const { imageId, moveType } = data.cData!;
    this.alive.end();
    this.shown.end();
    this.alive = new Life(this);
    this.shown = new Life(this);
    this.wages = new Wages(this.alive, false, (gold) =>
      GValue.EntityWorld.playGoldEnemyGoldFlyAct(1, gold, this.node.toWorld()),
    );
    this.propWages = new Wages(this.alive, true, (gold) =>
      GValue.EntityWorld.playGoldFlyEffect(1, gold, this.node.toWorld()),
    );
    this.data = data;
    this.resetAttr();
    this.player = player;
    this.shadow = shadow;
    this._curBlood = data.blood;
    this.node.scaleX = this.node.scaleY = data.scale;
    this.setRadius(skinOf(imageId).body);
    this.moveCom =
      moveType === EnemyMoveType.SpeedUp
        ? this.node.getOrAdd(EnemySpeedUpMoveComponent)
        : this.node.getOrAdd(EnemyActionMoveComponent);
    this.moveCom.bind(this);
    // the state must listen before the attributes tell how the enemy starts
    this.stateCom.init(this);
    this.attrCom.init(this);
    this.uiCom.init(imageId);
    this.moveFixCom.init(this);
    this.listenToWalls(moveType === EnemyMoveType.Elastic);
    this._animCom.init();
    this._dropCom.init(data, player);
    this.buffCom.init(this);
    this.uiCom.refreshBloodDisplay(this._curBlood);
    this.refreshSkinColor();
  }

  /** Flags and roles that an earlier life may have left. */
  resetAttr(): void {
    const [r, g, b] = skinOf(this.data.cData!.imageId).color;
    this.skinColor = { r, g, b };
    this.isDead = false;
    this.isDieOver = true;
    this.actionAble = true;
    this.moveAble = true;
    this.isBoss = false;
    this.isFresh = false;
    this.isItem = false;
    this.callback_bossDie = null;
    this.followWeapon = null;
    this.node.opacity = 255;
    this.changeGroup('enemy');
    Object.assign(this.uiNode, { active: true, opacity: 255, x: 0, scaleX: 1, scaleY: 1 });
  }

  /** Only who bounces feels walls. */
  private listenToWalls(on: boolean): void {
    const listener = this.colliderNode.get(EnemyCollisionWallListener);
    if (on) this.colliderNode.getOrAdd(EnemyCollisionWallListener);
    else if (listener) this.colliderNode.remove(listener);
  }

  startGame(): void {
    this.moveCom.init(this.player, this, this.data);
  }

  /** Wakes a sleeper; one that has died meanwhile stays dead. */
  awake(player: CEntityPlayer | null = null): void {
    if (this.isDead) return;
    if (player) this.player = player;
    this._dropCom.init(this.data, this.player);
    this.startGame();
    this.node.events<EnemyEvents>().emit('updateState', EnemyAction.Awaking);
    if (this.hasAttribution(EnemyAttr.Gold)) goldWakeUp(this);
  }

  override updateGameLogic(dt: number): void {
    if (!this.isDieOver) {
      this._animCom.updateGameLogic(dt);
      return;
    }
    if (this.isDead) return;
    if (this.actionAble) {
      if (this.moveCom.moveType !== EnemyMoveType.Static) {
        this.moveCom.updateGameLogic(dt);
        this.attrCom.updateGameLogic(dt);
        if (!this.isDead) this.moveFixCom.updateGameLogic(dt);
        if (this.isDead) return; // it has left the view
      }
      this._animCom.updateGameLogic(dt);
      this.buffCom.updateGameLogic(dt);
    }
    this.followWeapon?.updateGameLogic(dt);
  }

  // --- Questions and small commands

  /** Of a beam that is aimed at it. */
  get reach(): number {
    return this.radius;
  }

  getHp(): number {
    return this._curBlood;
  }
  override isFullBlood(): boolean {
    return this._curBlood >= this.data.blood;
  }
  hasAttribution(kind: EnemyAttr): boolean {
    return this.attrCom.hasAttribution(kind);
  }
  getAttrParam(kind: EnemyAttr): ConfigAttrData | undefined {
    return this.attrCom.attrData.get(kind);
  }
  /** 0 until it has started. */
  getMoveType(): EnemyMoveType | 0 {
    return this.moveCom.moveType;
  }
  setCurDir(dir: Vec2): void {
    this.moveCom.setCurDir(unitVector(dir));
  }
  /** Of the collider, before the enemy's scale. */
  setRadius(radius: number): void {
    this.radius = radius * this.node.scaleX;
    this.colliderNode.get(Collider)!.shape = circle(radius);
  }
  changeGroup(group: string): void {
    this.colliderNode.group = group;
  }
  refreshSkinColor(): void {
    if (hasOwnColor(this.data.cData!.imageId)) return;
    this.skinColor = GValue.EntityWorld.getSkinColor(this._curBlood);
    this.uiCom.setSkinColor(this.skinColor);
  }
  showShadow(frame: string): void {
    const sprite = this.shadow.get(Sprite);
    if (sprite) sprite.frame = GValue.Atlas_Shadow?.frame(frame) ?? null;
  }
  hasBuff(buff: EnemyBuff): boolean {
    return this.buffCom.hasBuff(buff);
  }
  addBuff(buff: EnemyBuff): void {
    this.buffCom.addBuff(buff);
  }
  removeBuff(buff: EnemyBuff): void {
    this.buffCom.removeBuff(buff);
  }
  removeAnim(anim: EnemyAnim): void {
    this._animCom.removeAnimAct(anim);
  }

  // --- Hits

  hurt(kind: number, hit: Hit): void {
    const [damage] = hit;
    if (!this.player || this.player.isDead || !(damage > 0) || !this.canBeHurt()) return;
    takeHit(this, kind, hit);
    this.buffHurt(damage);
  }

  /** The hero's return hurts while the hero is still dead. */
  hurtByPlayerRevive(damage: number): void {
    if (this.canBeHurt()) this.buffHurt(damage);
  }

  private canBeHurt(): boolean {
    return !this.isDead && this.stateCom.state === EnemyAction.Action && !this.hasAttribution(EnemyAttr.bulScreen);
  }

  /** Burning and poison ask for nothing. */
  buffHurt(damage: number): void {
    this.checkHurtAffect(damage);
    this.bloodChange(-damage);
  }

  /** Gold enemies pay for every hit, and so do all while the gold prop lasts. */
  checkHurtAffect(damage: number): void {
    if (this.isDead) return;
    const paid = Math.min(damage, this._curBlood);
    const gold = this.getAttrParam(EnemyAttr.Gold);
    if (gold) this.wages.earn(paid * Number(gold.param));
    if (GValue.PropMgr.hasProp(PropType.Gold)) this.propWages.earn(paid * GValue.GoldCount);
  }

  bloodChange(delta: number): void {
    if (this.hasAttribution(EnemyAttr.bulScreen)) return;
    this._curBlood += delta;
    this.refreshSkinColor();
    this.uiCom.refreshBloodDisplay(this._curBlood);
    this.followWeapon?.bloodChange(this._curBlood);
    if (this._curBlood > 0) return;
    this.die();
    this._curBlood = 0;
  }

  // --- Ends

  die(drop = true): void {
    if (this.isDead) return;
    const world = GValue.EntityWorld;
    this.isDead = true;
    this.isDieOver = false;
    this.changeGroup('enemy');
    this.endAlive();
    world.addKillCount();
    // children join the world before their parent leaves it, or the stage could end between the two
    this.attrCom.die();
    this.attrCom.release();
    world.removeEnemy(this, this.isBoss);
    this.shown.run(this.uiNode, act.scaleTo(3 * frameTime, 0.4), () => this.payOut());
    this._animCom.addAnimAct(EnemyAnim.Die, undefined, undefined, () => {
      this.isDieOver = true;
      this.park();
    });
    world.shake();
    GAudio.playSound(Enum_Audio.enemyDie);
    if (drop) this._dropCom.die();
    this.dieAffect();
    GSDK.virbrate(false);
  }

  private payOut(): void {
    const { dropGold } = this.data.cData!;
    if (dropGold > 0 && !this.hasAttribution(EnemyAttr.Gold))
      GValue.EntityWorld.playGoldFlyEffect(DEATH_COINS, dropGold, viewPlace(layerPlace(this.node)));
    this.uiCom.die();
    this.uiNode.active = false;
  }

  /** What others wait for. */
  dieAffect(): void {
    this.callback_bossDie?.();
    if (this.isBoss && this.data.cData!.imageId === KNIFE_BOSS) GValue.EntityWorld.bossDropDW(this.node.toWorld());
    if (this.hasAttribution(EnemyAttr.TenTimes)) GValue.EntityWorld.gameUI.playTenTimesAct(this.node.toWorld());
  }

  /** Takes it off the stage without a death: no show, no coins, no drops, but a kill. */
  removeSelf(): void {
    if (this.isDead) return;
    const world = GValue.EntityWorld;
    this.isDead = true;
    this.endAlive();
    world.addKillCount();
    this.attrCom.release();
    world.removeEnemy(this, this.isBoss);
    this.uiNode.active = false;
    this.uiCom.die();
    this.park();
  }

  private endAlive(): void {
    this.alive.end();
    this.node.stop();
    this.moveCom.player = null;
    this.shadow.active = false;
  }

  /** Nothing of this life shows or acts any more; the node waits for the next one. */
  private park(): void {
    this.shown.end();
    this._animCom.rest();
    this.followWeapon?.node.detach();
    GValue.EntityWorld.addEntitySys.removeEnemy(this.node);
  }
}

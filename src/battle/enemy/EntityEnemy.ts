/** The knife boss, a member of the boss Circle, or an enemy that is no boss. Nodes of enemies are pooled and reused. */
import { Enum_Audio } from '../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EnemyAction, type EnemyAnim, EnemyAttr, type EnemyBuff, EnemyMoveType, PropType } from '../../common/Types';
import { addNode } from '../../common/widgets/parts';
import type { ConfigAttrData, EnemyData } from '../../config/records/stages';
import { HULK_SKIN, hasOwnColor, skinOf } from '../../config/skins';
import { act, Collider, type Color, type Node, Sprite, type Vec2 } from '../../engine';
import { GSDK } from '../../platform/GSDK';
import { GAudio } from '../../services/GAudio';
import { DEADLY_DELAY } from '../boss/warning';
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
import { addHiddenBurst, addHiddenSlashes } from './lights';
import { positionInView, positionOnEnemyLayer } from './places';
import { applyHitEffects } from './takeHit';
import { Wages } from './Wages';
import { wakeGoldEnemy } from './wakeUp';

const DEATH_COINS = 3;

/** The ring of knives that the knife boss has. */
export interface CarriedRing {
  readonly node: Node;
  updateGameLogic(dt: number): void;
  /** Called when the knife boss's blood changes: its ring loses knives as the blood falls. */
  bloodChange(blood: number): void;
}

export class EntityEnemy extends EnemyBase {
  // Parts of the enemy, from back to front.
  readonly colliderNode = addBody(this.node, 'nCollider', 'enemy', circle(66)).node;
  readonly uiNode = addNode(this.node, 'ui');
  readonly body = addNode(this.uiNode, 'role');
  readonly roleSpr = addNode(this.body, 'role').getOrAdd(Sprite);
  /** Holds the mark that the boss Circle puts on its weakest member. */
  readonly weakestMark = addNode(this.uiNode, 'role_shine');
  readonly bloodNum = addNode(this.uiNode, 'blood');
  readonly animNode = addNode(this.node, 'anim');
  readonly splashes = addNode(this.animNode, 'dbNode');
  readonly burst = addHiddenBurst(this.animNode);
  readonly hurtLightNode = addNode(this.animNode, 'hurt', { opacity: 0 });
  readonly cross = addHiddenSlashes(this.animNode, 'cross1');
  /** The flash of a hit by a second weapon's blade, or by an ally's shot that counts as one. */
  readonly deputyLight = addNode(this.animNode, 'hurt1', { opacity: 0 });

  player: CEntityPlayer | null = null;
  /** The shadow belongs to the node: the next enemy on this node uses it again. */
  shadow!: Node;
  /** Hit radius in map units. */
  radius = 0;
  data!: EnemyData;
  isDead = false;
  /** Colour of the splashes, unless the skin is `HULK_SKIN`. It also tints skins without a colour of their own. */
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

  followWeapon: CarriedRing | null = null;

  /** If false, `updateGameLogic` leaves out the enemy's movement, behaviours and buffs. */
  actionAble = true;
  /** False while the enemy stands still to spit out small enemies. This doesn't prevent pushes by hits. */
  moveAble = true;
  /** Whether this is the knife boss. */
  isBoss = false;
  /** True for a moment after a boss or another enemy has thrown out this one, see `beHarmlessAtFirst`. */
  isJustThrown = false;
  /** Seconds since a part of the enemy has come into the view; 0 while the enemy is outside. */
  secondsInView = 0;
  callback_bossDie: (() => void) | null = null;
  /** Whether this enemy is a member of the boss Circle. */
  isItem = false;

  /** Lasts from `init` until the enemy dies or is removed: for what only a living enemy does. */
  untilDeath = new Life(this);
  /** Lasts from `init` until the node goes back into the pool: for what may go on after the death. */
  untilGone = new Life(this);
  /** Gold for lost blood: `goldForHits` on gold enemies, `goldOfProp` on all enemies while the gold prop works. */
  private goldForHits!: Wages;
  private goldOfProp!: Wages;

  /** Called once for each pooled node. `init` prepares the components for each new enemy on it. */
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

    this.colliderNode.getOrAdd(CNodeCollider).init(this.node);
    this.colliderNode.getOrAdd(EnemyCollisionBlockListener); // `setWallCollisions` adds the one for walls
    this.node.events<EnemyEvents>().on('hurt', this.hurt, this);
  }

  /** Makes a new enemy of this pooled node. Its mover only starts when `startGame` or `awake` is called. */
  init(data: EnemyData, player: CEntityPlayer | null, shadow: Node): void {
    const { imageId, moveType } = data.cData!;
    this.startNewLife(); // ends what the last enemy on this node still did

    this.data = data;
    this.player = player;
    this.shadow = shadow;
    this._curBlood = data.blood;
    this.resetAttr(); // reads `data`
    this.node.scaleX = this.node.scaleY = data.scale;
    this.setRadius(skinOf(imageId).body); // after the scale, by which it is multiplied

    this.moveCom =
      moveType === EnemyMoveType.SpeedUp
        ? this.node.getOrAdd(EnemySpeedUpMoveComponent)
        : this.node.getOrAdd(EnemyActionMoveComponent);
    this.moveCom.bind(this);

    // these four must come in this order
    this.stateCom.init(this);
    this.attrCom.init(this); // sends the first state to `stateCom`
    this.uiCom.init(imageId); // reads the skills from `attrCom`
    this._animCom.init(); // reads the state from `stateCom`

    // these need those four, but could come in any order
    this.moveFixCom.init(this);
    this.setWallCollisions(moveType === EnemyMoveType.Elastic);
    this._dropCom.init(data, player);
    this.buffCom.init(this);
    this.uiCom.refreshBloodDisplay(this._curBlood);
    this.refreshSkinColor();
  }

  private startNewLife(): void {
    this.untilDeath.end();
    this.untilGone.end();
    this.untilDeath = new Life(this);
    this.untilGone = new Life(this);

    // the coins of `goldForHits` first fall almost to the lower edge of the screen, those of `goldOfProp` don't
    const oneCoin = 1;
    this.goldForHits = new Wages({
      life: this.untilDeath,
      onlyWholeGold: false,
      sendCoin: (gold) => GValue.EntityWorld.playGoldEnemyGoldFlyAct(oneCoin, gold, this.node.toWorld()),
    });
    this.goldOfProp = new Wages({
      life: this.untilDeath,
      onlyWholeGold: true,
      sendCoin: (gold) => GValue.EntityWorld.playGoldFlyEffect(oneCoin, gold, this.node.toWorld()),
    });
  }

  /** Resets fields and nodes that the last enemy on this node may have changed. */
  resetAttr(): void {
    const [r, g, b] = skinOf(this.data.cData!.imageId).color;
    this.skinColor = { r, g, b };

    this.isDead = false;
    this.actionAble = true;
    this.moveAble = true;
    this.isBoss = false;
    this.isJustThrown = false;
    this.secondsInView = 0;
    this.isItem = false;
    this.callback_bossDie = null;
    this.followWeapon = null;

    this.node.opacity = 255;
    this.changeGroup('enemy');
    Object.assign(this.uiNode, { active: true, opacity: 255, x: 0, scaleX: 1, scaleY: 1 }); // its y depends on the skin
  }

  /** Only enemies that bounce react to walls. */
  private setWallCollisions(on: boolean): void {
    const listener = this.colliderNode.get(EnemyCollisionWallListener);
    if (on) this.colliderNode.getOrAdd(EnemyCollisionWallListener);
    else if (listener) this.colliderNode.removeComponent(listener);
  }

  /** For an enemy that is thrown out: players must see it before it can kill the hero. */
  beHarmlessAtFirst(): void {
    this.isJustThrown = true;
    this.untilDeath.after(DEADLY_DELAY, () => {
      this.isJustThrown = false;
    });
  }

  startGame(): void {
    this.moveCom.init(this.player, this, this.data);
  }

  awake(player: CEntityPlayer | null = null): void {
    if (this.isDead) return;
    if (player) this.player = player;
    this._dropCom.init(this.data, this.player);
    this.startGame();
    this.node.events<EnemyEvents>().emit('updateState', EnemyAction.Awaking);
    if (this.hasAttribution(EnemyAttr.Gold)) wakeGoldEnemy(this);
  }

  override updateGameLogic(dt: number): void {
    if (this.isDead) {
      const isDeathAnimationRunning = !this.isDieOver;
      if (isDeathAnimationRunning) this._animCom.updateGameLogic(dt);
      return;
    }

    const isPartlyInView = KVTools.isInSreen(positionInView(this.node), -this.radius * GValue.MapScale);
    this.secondsInView = isPartlyInView ? this.secondsInView + dt : 0;

    if (this.actionAble) {
      const isStatic = this.moveCom.moveType === EnemyMoveType.Static;
      if (!isStatic) {
        this.moveCom.updateGameLogic(dt);
        this.attrCom.updateGameLogic(dt); // the skills: one of them moves enemies along a path
        if (this.isDead) return; // the path has ended, so the enemy was removed
        this.moveFixCom.updateGameLogic(dt); // keeps it out of walls and blocks
        if (this.isDead) return; // it has left the view for good, so it was removed
      }
      this._animCom.updateGameLogic(dt);
      this.buffCom.updateGameLogic(dt);
    }
    this.followWeapon?.updateGameLogic(dt);
  }

  /** False from the enemy's death until the death animation has ended. */
  get isDieOver(): boolean {
    return !this.isDead || this.untilGone.ended;
  }
  /** Distance from the enemy's centre at which a beam of the second weapon Laser ends. */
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
  /** 0 if the enemy has not started yet, or if only its skills move it. */
  getMoveType(): EnemyMoveType | 0 {
    return this.moveCom.moveType;
  }
  setCurDir(dir: Vec2): void {
    this.moveCom.setCurDir(unitVector(dir));
  }
  /** `radius`: of the collider, without the enemy's scale. */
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
  setShadowImage(frame: string): void {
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

  hurt(kind: number, hit: Hit): void {
    const [damage] = hit;
    if (!this.player || this.player.isDead || !(damage > 0) || !this.canBeHurt()) return;
    applyHitEffects(this, kind, hit);
    this.buffHurt(damage);
  }

  /** Damage when the hero revives: unlike `hurt`, this works while the hero still counts as dead. */
  hurtByPlayerRevive(damage: number): void {
    if (this.canBeHurt()) this.buffHurt(damage);
  }

  private canBeHurt(): boolean {
    return !this.isDead && this.stateCom.state === EnemyAction.Action && !this.hasAttribution(EnemyAttr.bulScreen);
  }

  /** Takes blood for `damage`, which can earn gold. Burning and poison call this directly. */
  buffHurt(damage: number): void {
    this.checkHurtAffect(damage);
    this.bloodChange(-damage);
  }

  /** Gold enemies pay gold for the blood that damage takes. While the gold prop lasts, every enemy does. */
  checkHurtAffect(damage: number): void {
    if (this.isDead) return;
    const lostBlood = Math.min(damage, this._curBlood);
    const goldSkill = this.getAttrParam(EnemyAttr.Gold);
    if (goldSkill) this.goldForHits.earn(lostBlood * Number(goldSkill.param));
    if (GValue.PropMgr.hasProp(PropType.Gold)) this.goldOfProp.earn(lostBlood * GValue.GoldCount);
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

  die(mayDropThings = true): void {
    if (this.isDead) return;
    const world = GValue.EntityWorld;
    this.isDead = true;
    this.changeGroup('enemy'); // it may still be in another group, if it was just thrown out of a killed enemy
    this.stopActivities();
    world.addKillCount();

    this.attrCom.die(); // may send out small enemies: they join in this tick, so that the stage can't end without them
    this.attrCom.release(); // removes the beams or lightning of its skills
    world.removeEnemy(this, this.isBoss);

    // the node stays until the death animation ends, behind the living enemies
    this.node.z = -1;
    this.untilGone.run(this.uiNode, act.scaleTo(3 * frameTime, 0.4), () => this.payAndHideBody());
    this._animCom.startDeathAnimation(() => this.returnToPool());
    world.shake();
    GAudio.playSound(Enum_Audio.enemyDie);

    if (mayDropThings) this._dropCom.die();
    this.dieAffect(); // what only the death of certain enemies causes
    GSDK.virbrate();
  }

  private payAndHideBody(): void {
    const { dropGold } = this.data.cData!;
    if (dropGold > 0 && !this.hasAttribution(EnemyAttr.Gold))
      GValue.EntityWorld.playGoldFlyEffect(DEATH_COINS, dropGold, positionInView(positionOnEnemyLayer(this.node)));
    this.uiCom.die();
    this.uiNode.active = false;
  }

  /** Further effects of the death of the knife boss, a Circle member, or an enemy that offers ten times the gold. */
  dieAffect(): void {
    this.callback_bossDie?.();
    if (this.isBoss && this.data.cData!.imageId === HULK_SKIN) GValue.EntityWorld.bossDropDW(this.node.toWorld());
    if (this.hasAttribution(EnemyAttr.TenTimes)) GValue.EntityWorld.gameUI.playTenTimesAct(this.node.toWorld());
  }

  /** Removes the enemy without the animation, coins and drops of a death. It still counts as a kill. */
  removeSelf(): void {
    if (this.isDead) return;
    const world = GValue.EntityWorld;
    this.isDead = true;
    this.stopActivities();
    world.addKillCount();
    this.attrCom.release();
    world.removeEnemy(this, this.isBoss);

    this.uiNode.active = false;
    this.uiCom.die(); // removes the tail or mouth
    this.returnToPool();
  }

  private stopActivities(): void {
    this.untilDeath.end();
    this.node.stop();
    this.moveCom.player = null;
    this.shadow.active = false;
  }

  private returnToPool(): void {
    this.untilGone.end();
    this._animCom.stopAll();
    this.followWeapon?.node.detach();
    GValue.EntityWorld.addEntitySys.removeEnemy(this.node);
  }
}

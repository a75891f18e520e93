/** Base class of most bosses: how they enter, fight, are hit and die. Subclasses implement `build` and `updateFunc`. */
import { E_CTag } from '../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../common/clock';
import { GValue } from '../../common/GValue';
import { type BossType, PropType } from '../../common/Types';
import { addNode, type NodeLook, setLook } from '../../common/widgets/parts';
import type { ConfigMapBossBaseData } from '../../config/records/bosses';
import { act, Collider, type Color, Component, type Node, type Vec2 } from '../../engine';
import { GAudio } from '../../services/GAudio';
import { GFunc } from '../../services/GFunc';
import { circle } from '../contact/addCollider';
import { BossPart, type HitCircle, type PartOwner, type PartRules } from './BossPart';
import { addEffect } from './CEnemyEffect';
import { type CEntityDWLaserTarget, targetsNear } from './CEntityDWLaserTarget';
import { Flashes } from './Flashes';
import { hasAnyToThrowOut, joinFamily, type LeaveFamily, throwBosses, throwEnemies } from './family';
import { type BossCallback, type BossComponent, type BossRow, bossKindOf, type DieCall, onlyFirstCall } from './kinds';
import { prepareLeap } from './leap';
import { registerBoss, unregisterBoss } from './live';
import { canReturnToView, createMove, type Move } from './moves/moves';
import { DEADLY_DELAY } from './warning';

const FLASH_INTERVAL = 0.1;
const READY_DELAY = 1;
const HIT_TINT: Color = { r: 197, g: 89, b: 189 };
/** Index of the body among a boss's parts. */
export const BODY_PART = 0;

export abstract class CEntityBoss<Row extends ConfigMapBossBaseData = ConfigMapBossBaseData>
  extends Component
  implements BossComponent, PartOwner
{
  pdata!: Row;
  /** Radius for bouncing off walls and the view's edges, and for landing in the view. `build` may set it. */
  protected radius_p = 100;
  protected readonly canPulse: boolean = true;

  /** Layer behind the boss; does not pulse, and does not move during the entry. */
  readonly layerBehind = addNode(this.node, 'under');
  /** Has the collider with radius `radius_p`. If `canPulse` is true, this node pulses when the body is cut. */
  readonly target = addNode(this.node, 'target');
  /** Holds images of the boss; the entry moves this node. */
  readonly parent = addNode(this.target, 'parent');
  /** Runs the steps of the death. The electric boss also has images here. */
  readonly show = addNode(this.parent, 'show');

  /** True until the boss begins to fight. */
  isInTarget = true;
  isDead = false;
  /** True during `leapIntoFight` and for a moment after it: players must see the boss before its touch can kill. */
  private isJustThrown = false;
  /** The boss's key in the registry (live.ts). Colliders that can be hurt have it as their name. */
  key = 0;
  tag = 0;

  /** Colliders that kill the hero by touch, see `isPlayerDie`. Beams and tentacles kill in another way. */
  readonly list_collider: Collider[] = [];
  /** Parts that weapons and allies can aim at. */
  readonly list_DWLaser: CEntityDWLaserTarget[] = [];
  readonly flashes = new Flashes();
  /** Tint of the splashes when the boss is hit or dies. */
  color_effect: Color = { r: 230, g: 30, b: 15 };

  /** The body, and the node that shows it. `createBodyPart` sets both; some bosses don't call it. */
  protected bodyPart!: BossPart;
  protected node_body!: Node;
  protected move: Move | null = null;
  protected dieCall: DieCall | null = null;
  private readonly parts: BossPart[] = [];
  private onReady!: BossCallback;
  private leaveFamily: LeaveFamily = () => false;

  // --- For subclasses

  /** Creates the parts and images that the boss has at first. `moveIn`: false if another boss throws this one out. */
  protected abstract build(moveIn: boolean): void;
  /** Called when the boss has moved in, even if it has died meanwhile, or just after `init` if it is thrown
   *  out. Must call `reportReady()` when the boss can fight. */
  protected enterFunc(): void {
    this.after(READY_DELAY, () => this.reportReady());
  }
  /** Called when the boss begins to fight. */
  protected beginFunc(): void {}
  /** Called in each tick while the boss fights, but not while the hero is dead. */
  protected abstract updateFunc(dt: number): void;

  protected addPart(index: number, blood: number, rules: PartRules): BossPart {
    const part = new BossPart(this, index, blood, rules);
    this.parts.push(part);
    return part;
  }

  protected createBodyPart(hitCircle: HitCircle, rules: PartRules): void {
    const { hp, hp_die } = this.pdata;
    this.flashes.litColor = HIT_TINT;
    this.node_body = addNode(this.parent, 'body');
    this.flashes.addNode(BODY_PART, this.node_body);
    this.bodyPart = this.addPart(BODY_PART, hp, { diesAt: hp_die, ...rules });
    this.bodyPart.addHitCircle(this.node_body, hitCircle);
  }

  /** Cuts the part whose collider has this tag. Returns the index of the part to light up, or -1. */
  protected attackFunc(_kind: number, damage: number, tag: number): number {
    return this.parts.find(({ collider }) => collider?.tag === tag)?.cut(damage) ?? -1;
  }

  // --- Entry

  init(moveIn: boolean, row: BossRow, onReady: BossCallback, onCreated: BossCallback): void {
    const { node: wholeBoss, target: pulsingNode, parent: enteringNode } = this;
    this.pdata = row as BossRow & Row;
    this.onReady = onlyFirstCall(onReady);
    pulsingNode.group = 'enemy';
    setLook(enteringNode, { ...(moveIn ? this.pdata.in_pos : null), scale: this.pdata.scale });

    // before `build`, whose parts need key and tag
    this.key = registerBoss(row.type, row.id, this);
    this.tag = bossKindOf(row.type)?.tags?.[0] ?? 0;
    this.leaveFamily = joinFamily();
    this.build(moveIn);
    // after `build`, which may set the radius
    const bouncingCollider = pulsingNode.getOrAdd(Collider);
    Object.assign(bouncingCollider, { shape: circle(this.radius_p), tag: E_CTag.Boss_Parent });

    const entrySeconds = moveIn ? this.pdata.in_time : 0;
    enteringNode.run(act.moveTo(entrySeconds, 0, 0), () => this.enterFunc());

    // paused, except while the body is lit after a hit
    const pulse = act.forever(act.scaleTo(2 * frameTime, 0.95), act.scaleTo(2 * frameTime, 1));
    pulsingNode.run(pulse);
    pulsingNode.pauseActions();

    this.move = createMove(wholeBoss, pulsingNode, this.pdata);
    onCreated(this);
  }

  /** Tells the code that requested the boss that the boss is ready, or gone; only the first call counts. */
  protected reportReady(): void {
    this.onReady(this);
  }

  setBossBegin(): void {
    this.isInTarget = false;
    this.beginFunc();
    this.every(FLASH_INTERVAL, () => this.updateFlashes());
  }

  leapIntoFight(angle: number): void {
    const keepInsideRadius = canReturnToView(this.pdata) ? null : this.radius_p;
    const makeDeadly = () => {
      this.isJustThrown = false;
    };
    const onLanded = () => {
      this.after(DEADLY_DELAY, makeDeadly);
      if (!this.isDead) this.setBossBegin();
    };

    this.isJustThrown = true;
    this.node.run(prepareLeap(this.node, angle, { size: 1, distanceFactor: 1, keepInsideRadius }, onLanded));
  }

  // --- Fight

  updateGameLogic(dt: number): void {
    if (this.isDead || this.isInTarget) return;
    this.updateFunc(GValue.PropMgr.hasProp(PropType.Slow) ? dt * GValue.SlowRatio : dt);
  }

  /** Keeps the blood number on the body upright when the boss turns. */
  override lateUpdate(): void {
    const number = this.parts[0]?.bloodNumber;
    if (number) number.node.rotation = -this.node.rotation;
  }

  attack(kind: number, damage: number, tag: number): void {
    if (this.isDead) return;
    GAudio.playEnemyHurtSound();
    const litPart = this.attackFunc(kind, damage, tag);
    if (litPart < 0) return;
    this.flashes.hit(litPart);
    if (litPart === BODY_PART && this.canPulse) this.target.resumeActions();
  }

  private updateFlashes(): void {
    const isBodyLit = this.flashes.tick().has(BODY_PART);
    if (isBodyLit) return;
    this.target.pauseActions();
    this.target.scaleX = this.target.scaleY = 1;
  }

  isPlayerDie(hero: Node, point: Vec2, radius: number): boolean {
    if (this.isDead || this.isJustThrown) return false;
    return this.list_collider.some((part) => part.enabled && this.touchesHero(part, hero, point, radius));
  }

  private touchesHero({ node, shape }: Collider, hero: Node, point: Vec2, radius: number): boolean {
    const { x, y } = hero.toLocal(node.toWorld(shape.offset));
    const partRadius = shape.kind === 'circle' ? shape.radius * this.pdata.scale : 0;
    return Math.hypot(x - point.x, y - point.y) <= partRadius + radius;
  }

  getListDWLasterTarget(world: Vec2, range: number): CEntityDWLaserTarget[] {
    if (this.isDead) return [];
    return targetsNear(this.list_DWLaser, world, range);
  }

  // --- Death, in this order: `startDying`, `throwChildren` (some bosses), `leaveFamilyOrEndFight`, `removeSelf`

  protected addSplash(look: NodeLook): void {
    const effect = addEffect(this.parent, this);
    setLook(effect.node, look);
    effect.showDeath(this.color_effect, { hasFlash: false });
  }

  /** Ends the fight with this boss and pays its gold. The death animation follows. */
  protected startDying(): void {
    const { gold, die_boss, die_enemys } = this.pdata;
    const world = GValue.EntityWorld;
    // `isDead` must be true before `endSlowMotionForBoss` below checks whether any boss is left
    this.isDead = true;
    world.bossDie(this.node);
    this.target.stop();
    // a dying body flashes as a whole
    this.flashes.isSlow = true;

    const coins = 2;
    if (gold > 0) world.playGoldFlyEffect(coins, gold, this.node.toWorld());

    // slow motion ends; after the last boss it stays off, unless this one throws out others
    const throwsOthers = hasAnyToThrowOut([...die_boss.split('#'), ...die_enemys.split('#')]);
    world.endSlowMotionForBoss(throwsOthers);
  }

  /** Makes the dying body blink. `seconds`: until the death animation covers the body with light, which must not blink. */
  protected blinkFor(seconds: number): void {
    this.flashes.startBlinking(BODY_PART);
    this.after(seconds, () => this.flashes.stopBlinking(BODY_PART));
  }

  setDieCall(call: DieCall): void {
    this.dieCall = call;
  }

  /** Throws out the bosses and enemies that the boss's row lists. */
  protected throwChildren(): void {
    const at = this.node.toWorld();
    const hero = GValue.EntityWorld.player.node.toWorld();
    const awayFromHero = GFunc.get_rotate_by_xy(at.x - hero.x, at.y - hero.y);
    throwBosses(this.pdata.die_boss.split('#'), awayFromHero, this.node);
    throwEnemies(this.pdata.die_enemys.split('#'), awayFromHero, this.node, { inFamily: true });
  }

  /** If the boss leaves as the last member (see family.ts), slow motion ends, and the stage's new weapon may appear. */
  protected leaveFamilyOrEndFight(): void {
    if (this.leaveFamily(this.node.toWorld())) GValue.EntityWorld.endSlowMotionForBoss();
  }

  /** Removes the boss. `Ending.winIfOver` does not end the stage before that. */
  protected removeSelf(): void {
    unregisterBoss(this.pdata.type as BossType, this.key);
    this.leaveFamilyOrEndFight();
    this.reportReady();
    this.node.destroy();
  }
}

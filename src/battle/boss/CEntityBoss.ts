/** What most bosses have in common: how they enter, begin, take hits, kill by touch, and leave their young behind.
 *  A kind adds its body with the parts that can be hurt, and says what happens in `updateFunc` and, where it differs, in
 *  `enterFunc` and `beginFunc`. */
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
import { type Body, BossPart, type PartOwner, type PartRules } from './BossPart';
import { addEffect } from './CEnemyEffect';
import { type CEntityDWLaserTarget, near } from './CEntityDWLaserTarget';
import { Flashes } from './Flashes';
import { joinFamily, type Leave, throwBosses, throwEnemies, throwsAny } from './family';
import { type BossCallback, type BossComponent, type BossRow, bossKindOf, callOnce, type DieCall } from './kinds';
import { leap } from './leap';
import { enterBoss, leaveBoss } from './live';
import { comesBack, type Move, moveOf } from './moves/moves';

/** Seconds between two ticks of the flash. */
const FLASH = 0.1;
/** Seconds from its arrival until it is ready. */
const ARRIVED = 1;
/** Tint of a body that is hit. */
const HIT: Color = { r: 197, g: 89, b: 189 };
/** The part whose hits make the whole boss pulse. */
export const BODY = 0;

export abstract class CEntityBoss extends Component implements BossComponent, PartOwner {
  pdata!: ConfigMapBossBaseData;
  /** Of the collider that walls and the edges of the view hold back. A kind may measure its body in `build`. */
  protected radius_p = 100;
  protected readonly canPulse: boolean = true;

  /** Behind the boss: neither pulses nor enters with it. */
  readonly under = addNode(this.node, 'under');
  /** Pulses under hits; carries that collider. */
  readonly target = addNode(this.node, 'target');
  /** All that is seen of the boss; the entry moves it in. */
  readonly parent = addNode(this.target, 'parent');
  /** Its actions time the death; the electric boss also hangs its body on it. */
  readonly show = addNode(this.parent, 'show');

  /** True until the fight begins. */
  isInTarget = true;
  isDead = false;
  /** Among the live bosses, and as the name of its colliders. */
  key = 0;
  tag = 0;

  /** Their touch kills the hero. */
  readonly list_collider: Collider[] = [];
  /** Parts that weapons and allies can aim at. */
  readonly list_DWLaser: CEntityDWLaserTarget[] = [];
  readonly flashes = new Flashes();
  /** Tint of its splashes. */
  color_effect: Color = { r: 230, g: 30, b: 15 };

  /** Of most kinds; `addBody` makes both. */
  protected body!: BossPart;
  protected node_body!: Node;
  protected move: Move | null = null;
  protected dieCall: DieCall | null = null;
  private readonly parts: BossPart[] = [];
  private onReady!: BossCallback;
  private leave: Leave = () => false;
  private pulses = false;

  // --- What a kind adds

  /** Hit points and everything below `parent`. */
  protected abstract build(moveIn: boolean): void;
  /** The entry has ended. It calls `entered()` as soon as the fight may begin. */
  protected enterFunc(): void {
    this.after(ARRIVED, () => this.entered());
  }
  /** The fight begins. */
  protected beginFunc(): void {}
  protected abstract updateFunc(dt: number): void;

  /** Its colliders find it by their tag. */
  protected addPart(index: number, blood: number, rules: PartRules): BossPart {
    const part = new BossPart(this, index, blood, rules);
    this.parts.push(part);
    return part;
  }

  /** A body that has the row's blood and lights up as a whole. */
  protected addBody(body: Body, rules: PartRules): Node {
    const { hp, hp_die } = this.pdata;
    this.flashes.color = HIT;
    this.node_body = addNode(this.parent, 'body');
    this.flashes.addNode(BODY, this.node_body);
    this.body = this.addPart(BODY, hp, { diesAt: hp_die, ...rules });
    return this.body.addBody(this.node_body, body);
  }

  /** Takes a cut and answers the part that lights up, -1 for none. */
  protected attackFunc(_kind: number, damage: number, tag: number): number {
    return this.parts.find(({ collider }) => collider?.tag === tag)?.cut(damage) ?? -1;
  }

  // --- Entry

  init(moveIn: boolean, row: BossRow, onReady: BossCallback, onCreated: BossCallback): void {
    this.pdata = row as ConfigMapBossBaseData;
    this.onReady = callOnce(onReady);
    this.create_parent(moveIn);
    this.key = enterBoss(row.type, row.id, this);
    this.tag = bossKindOf(row.type)?.tags?.[0] ?? 0;
    this.leave = joinFamily();
    this.build(moveIn);
    Object.assign(this.target.getOrAdd(Collider), { shape: circle(this.radius_p), tag: E_CTag.Boss_Parent });
    this.parent.run(act.moveTo(moveIn ? this.pdata.in_time : 0, 0, 0), () => this.enterFunc());
    this.target.run(act.forever(act.scaleTo(2 * frameTime, 0.95), act.scaleTo(2 * frameTime, 1)));
    this.target.pauseActions();
    this.move = moveOf(this.node, this.target, this.pdata);
    onCreated(this);
  }

  private create_parent(moveIn: boolean): void {
    const { in_pos, scale } = this.pdata;
    this.target.group = 'enemy';
    setLook(this.parent, { ...(moveIn ? in_pos : null), scale });
  }

  /** Answers who brought the boss in. */
  protected entered(): void {
    this.onReady(this);
  }

  setBossBegin(): void {
    this.isInTarget = false;
    this.beginFunc();
    this.every(FLASH, () => this.flash());
  }

  leap(angle: number): void {
    const inside = comesBack(this.pdata) ? null : this.radius_p;
    const land = () => {
      if (!this.isDead) this.setBossBegin();
    };
    this.node.run(leap(this.node, angle, { size: 1, far: 1, inside }, land));
  }

  // --- Fight

  updateGameLogic(dt: number): void {
    if (this.isDead || this.isInTarget) return;
    this.updateFunc(GValue.PropMgr.hasProp(PropType.Slow) ? dt * GValue.SlowRatio : dt);
  }

  /** The number on its body stays upright, wherever it runs or flies. */
  override lateUpdate(): void {
    const number = this.parts[0]?.number;
    if (number) number.node.rotation = -this.node.rotation;
  }

  attack(kind: number, damage: number, tag: number): void {
    if (this.isDead) return;
    GAudio.playEnemyHurtSound();
    const part = this.attackFunc(kind, damage, tag);
    if (part < 0) return;
    this.flashes.hit(part);
    if (part === BODY && this.canPulse) this.pulse(true);
  }

  private flash(): void {
    if (!this.flashes.tick().has(BODY)) this.pulse(false);
  }

  private pulse(on: boolean): void {
    if (on === this.pulses) return;
    this.pulses = on;
    if (on) this.target.resumeActions();
    else {
      this.target.pauseActions();
      this.target.scaleX = this.target.scaleY = 1;
    }
  }

  isPlayerDie(hero: Node, point: Vec2, radius: number): boolean {
    return !this.isDead && this.list_collider.some((part) => part.enabled && this.touches(part, hero, point, radius));
  }

  private touches({ node, shape }: Collider, hero: Node, point: Vec2, radius: number): boolean {
    const { x, y } = hero.toLocal(node.toWorld(shape.offset));
    const own = shape.kind === 'circle' ? shape.radius * this.pdata.scale : 0;
    return Math.hypot(x - point.x, y - point.y) <= own + radius;
  }

  getListDWLasterTarget(world: Vec2, range: number): CEntityDWLaserTarget[] {
    if (this.isDead) return [];
    return near(this.list_DWLaser, world, range);
  }

  // --- Death, in the order in which a kind calls it

  /** One more splash beside that of its body. */
  protected addSplash(look: NodeLook): void {
    const effect = addEffect(this.parent, this);
    setLook(effect.node, look);
    effect.die(0, this.color_effect, null, false);
  }

  /** The fight with it is over; its death is still to be seen. */
  protected startDying(): void {
    const { gold, die_boss, die_enemys } = this.pdata;
    const world = GValue.EntityWorld;
    this.isDead = true;
    world.bossDie(this.node);
    this.target.stop();
    if (gold > 0) world.playGoldFlyEffect(2, gold, this.node.toWorld());
    world.endSlowMotion(throwsAny([...die_boss.split('#'), ...die_enemys.split('#')]));
  }

  setDieCall(call: DieCall): void {
    this.dieCall = call;
  }

  /** Those of its row fly away from the hero. */
  protected throwChildren(): void {
    const at = this.node.toWorld();
    const hero = GValue.EntityWorld.player.node.toWorld();
    const angle = GFunc.get_rotate_by_xy(at.x - hero.x, at.y - hero.y);
    throwBosses(this.pdata.die_boss.split('#'), angle, this.node);
    throwEnemies(this.pdata.die_enemys.split('#'), angle, this.node, true);
  }

  /** With the last of the family the stage's new weapon may appear, at this place. */
  protected leaveFamily(): void {
    if (this.leave(this.node.toWorld())) GValue.EntityWorld.endSlowMotion();
  }

  /** Only now the stage can be won. */
  protected removeSelf(): void {
    leaveBoss(this.pdata.type as BossType, this.key);
    this.leaveFamily();
    this.entered();
    this.node.destroy();
  }
}

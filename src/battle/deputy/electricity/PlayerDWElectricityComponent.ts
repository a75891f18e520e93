/** The second weapon Electricity: after a charge, lightning jumps from the hero to an enemy, and on to others. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage, addNode } from '../../../common/widgets/parts';
import { act, type Node, Sprite } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import type { CEntityPlayer } from '../../hero/CEntityPlayer';
import { Aim } from '../../world/Aim';
import { BladeRing } from '../BladeRing';
import type { EntityPlayerDeputyFollow } from '../EntityPlayerDeputyFollow';
import { PlayerDeputyWeaponBase } from '../PlayerDeputyWeaponBase';
import { ElectricityLineComponent } from './ElectricityLineComponent';

/** Number of bolts, which are reused. A chain shows no more than three at once. */
const BOLTS = 10;
/** Seconds until the next search if no enemy is in reach. */
const AGAIN = 0.1;

const State = { Idle: 0, Charging: 1, Ready: 2 } as const;

export class PlayerDWElectricityComponent extends PlayerDeputyWeaponBase {
  private circle!: Node;
  private bolts: ElectricityLineComponent[] = [];

  // --- Numbers of the upgrade row
  /** Seconds from a discharge to the next charge. */
  private duration = 0;
  /** The next victim is searched in a square around the last one, or the hero. This is half the square's side. */
  private atkRadius = 0;
  private atkCount = 0;
  private atkHurt = 0;

  private curAtkCount = 0;
  private curAtkHurt = 0;

  private electricState: number = State.Idle;
  private time = 0;
  private readyTime = 0;
  /** True while a charge plays. If the hero dies meanwhile, the charge still makes the weapon ready. */
  private charges = false;

  /** Victims of the running chain, with the one that its last bolt is about to hit. */
  private struck: Aim[] = [];

  override init(holder: EntityPlayerDeputyFollow, weapon: number): void {
    super.init(holder, weapon);
    this.resetData();
    const ui = this.keep(addNode(holder.node, 'uiNode'));
    const around = this.keep(addNode(holder.node, 'circleNode', { z: -1 }));
    around.run(act.forever(act.rotateBy(1, -180)));
    this.circle = addImage(around, 'dw4_0', { name: 'circle' });
    const flicker = [act.set({ scaleY: 1 }), act.wait(2 * frameTime), act.set({ scaleY: -1 }), act.wait(frameTime)];
    this.circle.run(act.forever(...flicker));
    this.ring = new BladeRing(ui, undefined, -1);
    this.ring.fill(weapon);
    this.bolts = Array.from({ length: BOLTS }, () =>
      ElectricityLineComponent.create(holder.node, (bolt, passes) => this.onPass(bolt, passes)),
    );
    for (const { node } of this.bolts) this.keep(node);
  }

  override resetData(): void {
    const row = this.rowNumbers(4);
    if (row) [this.duration, this.atkRadius, this.atkCount, this.atkHurt] = row;
    this.curAtkCount = this.atkCount;
    this.refreshAttack();
  }

  protected override refreshAttack(): void {
    this.curAtkHurt = this.atkHurt * this._strongAtkRatio * this._dwStrongAtkRatio;
  }

  override updateGameLogic(dt: number): void {
    super.updateGameLogic(dt);
    const { player } = this.followEntity;
    if (!GValue.EntityWorld.m_gameStart || !player || player.isDead) return;
    if (this.mayAct) this.discharge(dt, player);
    // a chain that has begun goes on even when no new one may begin
    for (const bolt of this.bolts) {
      if (bolt.aim?.lost) this.stop(bolt);
      else if (bolt.aim) bolt.updateGameLogic(dt);
    }
  }

  private discharge(dt: number, player: CEntityPlayer): void {
    if (this.electricState === State.Idle) {
      this.time += dt;
      if (this.time > this.duration) this.charge();
    } else if (this.electricState === State.Ready) {
      this.readyTime -= dt;
      if (this.readyTime > 0 || !this.checkEleTarget(null)) return;
      this.electricState = State.Idle;
      player.playerEleAttack();
    }
  }

  private charge(): void {
    this.time = 0;
    this.electricState = State.Charging;
    this.charges = true;
    this.followEntity.player!.playDwXuliAnim(() => {
      if (!this.charges) return;
      this.charges = false;
      this.electricState = State.Ready;
      this.readyTime = 0;
    });
  }

  /** Sends a bolt from the last victim, or from the hero if `from` is null. Returns false if the chain can't go on. */
  private checkEleTarget(from: Aim | null): boolean {
    const { struck, curAtkCount } = this;
    const world = GValue.EntityWorld;
    const origin = from?.world ?? this.followEntity.node.toWorld();
    const near = world.getNeareastEnemys(world.getRangeEnemys(origin, this.atkRadius), origin, curAtkCount);
    const target = near.find((one) => struck.every((aim) => aim.target !== one));
    const bolt = this.bolts.find(({ aim }) => !aim);
    if (struck.length >= curAtkCount || !target || !bolt) {
      // not even a first victim was found: search again a little later
      if (struck.length === 0) this.readyTime = AGAIN;
      this.electricityOver();
      return false;
    }
    if (struck.length === 0) GAudio.playSound(Enum_Audio.dwEle);
    const aim = new Aim(target);
    struck.push(aim);
    bolt.send(from, aim);
    return true;
  }
  private jumpOn(): void {
    const last = this.struck.at(-1);
    if (last) this.checkEleTarget(last);
  }

  /** A bolt hits when its animation has played once; then the chain goes on. After the second time the bolt is hidden. */
  private onPass(bolt: ElectricityLineComponent, passes: number): void {
    if (passes > 1) {
      this.stop(bolt);
      return;
    }
    this.hurt(bolt.aim!.target.node, this.withAllies(this.curAtkHurt));
    this.jumpOn();
  }

  /** Hides a bolt. If its victim died before the hit, the chain goes on from there. */
  private stop(bolt: ElectricityLineComponent): void {
    const { hasHit } = bolt;
    bolt.stop();
    if (!hasHit) this.jumpOn();
  }

  private electricityOver(): void {
    this.struck = [];
  }

  override die(): void {
    super.die();
    this.time = 0;
    this.readyTime = 0;
    this.electricState = State.Idle;
    this.electricityOver();
    for (const bolt of this.bolts) bolt.stop();
  }

  override enterDWStrong(on: boolean): void {
    super.enterDWStrong(on);
    GFunc.changeAtlasSprite(GValue.Atlas_Game, this.circle.getOrAdd(Sprite), on ? 'dws4_0' : 'dw4_0');
    [, this.curAtkCount, this._dwStrongAtkRatio] = this.boost(on, [1, this.atkCount, 1]);
    for (const bolt of this.bolts) bolt.enterDWStrong(on);
    this.refreshAttack();
    const { atkHurt, curAtkHurt, curAtkCount } = this;
    this.logEffect(atkHurt, this._strongAtkRatio, this._dwStrongAtkRatio, curAtkHurt, curAtkCount);
  }
}

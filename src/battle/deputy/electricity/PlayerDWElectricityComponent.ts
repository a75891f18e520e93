/** The Electricity: it charges, then a bolt cracks from the hero to the next enemy, and on from each to another one. */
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

/** Enough for several chains: of each no more than three are seen at once. */
const BOLTS = 10;
/** Seconds until it searches again when nobody is near. */
const AGAIN = 0.1;

const State = { Idle: 0, Charging: 1, Ready: 2 } as const;

export class PlayerDWElectricityComponent extends PlayerDeputyWeaponBase {
  private circle!: Node;
  private bolts: ElectricityLineComponent[] = [];

  // --- Its upgrade row
  /** Seconds of rest between two discharges. */
  private duration = 0;
  /** Half side of the square that is searched round the end of the last bolt. */
  private atkRadius = 0;
  private atkCount = 0;
  private atkHurt = 0;

  private curAtkCount = 0;
  private curAtkHurt = 0;

  private electricState: number = State.Idle;
  private time = 0;
  private readyTime = 0;
  /** A charge plays. It goes on after the hero's death and still makes the weapon ready. */
  private charges = false;

  /** Whom the running chain has struck. */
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
    // a chain that has begun goes on to its end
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

  /** Sends the next bolt of the chain: from somebody who was struck, or from the hero. False when there is none. */
  private checkEleTarget(from: Aim | null): boolean {
    const { struck, curAtkCount } = this;
    const world = GValue.EntityWorld;
    const origin = from?.world ?? this.followEntity.node.toWorld();
    const near = world.getNeareastEnemys(world.getRangeEnemys(origin, this.atkRadius), origin, curAtkCount);
    const target = near.find((one) => struck.every((aim) => aim.target !== one));
    const bolt = this.bolts.find(({ aim }) => !aim);
    if (struck.length >= curAtkCount || !target || !bolt) {
      // after a chain that ended there, the next discharge begins anew at once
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

  /** After its first pass the bolt strikes, and the chain goes on; after the second it is gone. */
  private onPass(bolt: ElectricityLineComponent, passes: number): void {
    if (passes > 1) {
      this.stop(bolt);
      return;
    }
    this.hurt(bolt.aim!.target.node, this.withAllies(this.curAtkHurt));
    this.jumpOn();
  }

  /** One whose victim has fallen before it could strike jumps on. */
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

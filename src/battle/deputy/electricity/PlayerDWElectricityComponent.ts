/** The second weapon Electricity: after a charge, lightning jumps from the hero to an enemy, and on to others. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { HeroRaduisIn } from '../../../common/rings';
import { addImage, addNode } from '../../../common/widgets/parts';
import { act, type Node, Sprite } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { GFunc } from '../../../services/GFunc';
import type { Target } from '../../boss/kinds';
import type { CEntityPlayer } from '../../hero/CEntityPlayer';
import { Aim } from '../../world/Aim';
import { BladeRing } from '../BladeRing';
import type { EntityPlayerDeputyFollow } from '../EntityPlayerDeputyFollow';
import { PlayerDeputyWeaponBase } from '../PlayerDeputyWeaponBase';
import { ElectricityLineComponent } from './ElectricityLineComponent';

const BOLT_COUNT = 10;
const HALO_Z = -1;
/** Seconds until the next search if no enemy is in reach. */
const SEARCH_PAUSE = 0.1;

const State = { Idle: 0, Charging: 1, Ready: 2 } as const;

export class PlayerDWElectricityComponent extends PlayerDeputyWeaponBase {
  private circle!: Node;
  private bolts: ElectricityLineComponent[] = [];

  // --- Numbers from the upgrade table
  /** Pause before each charge, in seconds. */
  private duration = 0;
  /** Half the side of the square around the last victim, or around the hero, in which the next victim is searched. */
  private atkRadius = 0;
  private atkCount = 0;
  private atkHurt = 0;

  private curAtkCount = 0;
  private curAtkHurt = 0;

  private electricState: number = State.Idle;
  private time = 0;
  private readyTime = 0;
  /** True during a charge. If the hero dies meanwhile, the weapon still becomes ready. */
  private isCharging = false;

  /** Victims of the current chain, including the one that the last bolt has yet to hit. */
  private victims: Aim[] = [];

  override init(holder: EntityPlayerDeputyFollow, weapon: number): void {
    super.init(holder, weapon);
    this.resetData();

    const ringNode = this.takeOwnership(addNode(holder.node, 'uiNode'));
    this.addCircle(holder.node);
    this.ring = new BladeRing(ringNode, HeroRaduisIn, HALO_Z);
    this.ring.addBlades(weapon);
    this.addBolts(holder.node);
  }

  private addCircle(parent: Node): void {
    const turningNode = this.takeOwnership(addNode(parent, 'circleNode', { z: -1 }));
    turningNode.run(act.forever(act.rotateBy(1, -180)));

    this.circle = addImage(turningNode, 'dw4_0', { name: 'circle' });
    const flicker = [act.set({ scaleY: 1 }), act.wait(2 * frameTime), act.set({ scaleY: -1 }), act.wait(frameTime)];
    this.circle.run(act.forever(...flicker));
  }

  private addBolts(parent: Node): void {
    this.bolts = Array.from({ length: BOLT_COUNT }, () =>
      ElectricityLineComponent.create(parent, (bolt, loops) => this.onBoltLoop(bolt, loops)),
    );
    for (const { node } of this.bolts) this.takeOwnership(node);
  }

  override resetData(): void {
    const row = this.upgradeRowNumbers(4);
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
    if (this.mayAttack) this.chargeOrDischarge(dt, player);

    // a chain that has begun goes on, even after a win and while a boss is introduced
    for (const bolt of this.bolts) {
      if (bolt.aim?.isGoneOrDead) this.onVictimLost(bolt);
      else if (bolt.aim) bolt.updateGameLogic(dt);
    }
  }

  /** Idle: waits for the next charge. Ready: searches again and again, until it can send a bolt at a first victim. */
  private chargeOrDischarge(dt: number, player: CEntityPlayer): void {
    if (this.electricState === State.Idle) {
      this.time += dt;
      if (this.time > this.duration) this.charge();
    } else if (this.electricState === State.Ready) {
      this.readyTime -= dt; // seconds until the next search
      if (this.readyTime > 0) return;

      const hasChainBegun = this.checkEleTarget(); // sends the first bolt, or sets `readyTime` again
      if (!hasChainBegun) return;

      this.electricState = State.Idle;
      player.playerEleAttack(); // hides the animation of the charge
    }
  }

  private charge(): void {
    this.time = 0;
    this.electricState = State.Charging;
    this.isCharging = true;
    this.followEntity.player!.playDwXuliAnim(() => {
      if (!this.isCharging) return;
      this.isCharging = false;
      this.electricState = State.Ready;
      this.readyTime = 0;
    });
  }

  /** Sends a bolt to a new victim; returns false if that isn't possible. `from`: last victim, or null for the hero. */
  private checkEleTarget(from: Aim | null = null): boolean {
    const { victims, curAtkCount: maxVictims } = this;
    const isFirstBolt = victims.length === 0;
    const world = GValue.EntityWorld;
    const startInView = from?.positionInView ?? this.followEntity.node.toWorld();

    const inReach = world.getRangeEnemys(startInView, this.atkRadius);
    const nearest = world.getNeareastEnemys(inReach, startInView, maxVictims); // enough to find a new victim
    const isNewVictim = (enemy: Target) => victims.every(({ target }) => target !== enemy);
    const nextTarget = nearest.find(isNewVictim);
    const idleBolt = this.bolts.find(({ aim }) => !aim);
    const isChainComplete = victims.length >= maxVictims;

    if (isChainComplete || !nextTarget || !idleBolt) {
      // not even a first bolt could be sent: search again a little later
      if (isFirstBolt) this.readyTime = SEARCH_PAUSE;
      this.electricityOver(); // forgets the victims; bolts that still show end by themselves
      return false;
    }

    if (isFirstBolt) GAudio.playSound(Enum_Audio.dwEle);
    const victim = new Aim(nextTarget);
    victims.push(victim);
    idleBolt.send(from, victim); // when it has hit, `continueChain` looks for the next victim
    return true;
  }
  private continueChain(): void {
    const last = this.victims.at(-1);
    if (last) this.checkEleTarget(last);
  }

  /** After the animation's first loop, the bolt hits, and the next may follow. After the second, it is hidden. */
  private onBoltLoop(bolt: ElectricityLineComponent, loops: number): void {
    if (loops > 1) {
      bolt.stop();
      return;
    }
    this.hurt(bolt.aim!.target.node, this.withAllyBonus(this.curAtkHurt));
    this.continueChain();
  }

  /** Hides a bolt whose victim can't be hit now. If the bolt has not hit yet, the chain may go on from there. */
  private onVictimLost(bolt: ElectricityLineComponent): void {
    bolt.stop();
    if (!bolt.hasHit) this.continueChain();
  }

  private electricityOver(): void {
    this.victims = [];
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
    [, this.curAtkCount, this._dwStrongAtkRatio] = this.applyBooster(on, [1, this.atkCount, 1]);
    for (const bolt of this.bolts) bolt.enterDWStrong(on);
    this.refreshAttack();

    const { atkHurt, curAtkHurt, curAtkCount } = this;
    this.logEffect(atkHurt, this._strongAtkRatio, this._dwStrongAtkRatio, curAtkHurt, curAtkCount);
  }
}

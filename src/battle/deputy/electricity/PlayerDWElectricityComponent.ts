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
import { Aim } from '../../world/Aim';
import { Cycle, type Steps, wait } from '../../world/Cycle';
import { BladeRing } from '../BladeRing';
import type { EntityPlayerDeputyFollow } from '../EntityPlayerDeputyFollow';
import { PlayerDeputyWeaponBase } from '../PlayerDeputyWeaponBase';
import { ElectricityLineComponent } from './ElectricityLineComponent';

const BOLT_COUNT = 10;
const HALO_Z = -1;
/** Seconds until the next search if no enemy is in reach. */
const SEARCH_PAUSE = 0.1;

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

  private readonly cycle = new Cycle(this, this.steps);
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
    if (this.mayAttack) this.cycle.update(dt);

    // a chain that has begun goes on, even after a win and while a boss is introduced
    for (const bolt of this.bolts) {
      if (bolt.aim?.isGoneOrDead) this.onVictimLost(bolt);
      else if (bolt.aim) bolt.updateGameLogic(dt);
    }
  }

  private *steps(): Steps {
    yield* wait(this.duration);
    yield this.charge; // until the hero has charged up
    yield; // until the next tick in which the weapon may attack
    while (!this.checkEleTarget()) yield* wait(SEARCH_PAUSE); // until an enemy is in reach of the first bolt
    this.followEntity.player!.playerEleAttack(); // hides the animation of the charge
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

  /** A charge goes on, but a search for a first victim ends. */
  override die(): void {
    super.die();
    if (this.cycle.currentStep !== this.charge) this.cycle.restart();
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

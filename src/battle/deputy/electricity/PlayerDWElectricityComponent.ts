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
import { NORMAL_DAMAGE_FACTOR, PlayerDeputyWeaponBase } from '../PlayerDeputyWeaponBase';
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

  private readonly cycle = new Cycle(this, this.steps);
  /** Enemies to which the current chain, or else the last one, has sent a bolt. */
  private victims: Target[] = [];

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
  }

  override updateGameLogic(dt: number): void {
    super.updateGameLogic(dt);
    if (this.mayAttack) this.cycle.update(dt);

    // a chain that has begun goes on, even after a win and while a boss is introduced
    for (const bolt of this.bolts) {
      const { aim: victim } = bolt;
      if (!victim) continue; // the bolt is not in use
      if (!victim.isGoneOrDead) {
        bolt.updateGameLogic(dt); // when the bolt hits, it sends the next one
        continue;
      }

      const diedBeforeHit = !bolt.hasHit; // then the next bolt has not been sent yet
      bolt.stop();
      if (diedBeforeHit) this.sendBoltFrom(victim);
    }
  }

  private *steps(): Steps {
    yield* wait(this.duration);
    yield this.charge; // until the hero has charged up
    yield; // until the next tick in which the weapon may attack
    while (!this.sendBoltFrom('hero')) yield* wait(SEARCH_PAUSE); // until an enemy is in reach of the hero
    this.followEntity.player!.playerEleAttack(); // hides the animation of the charge
  }

  /** Sends a bolt to the nearest new victim: from the last victim, or from the hero, where a new chain begins. Returns
   *  false if the chain has all its victims, or if no other enemy is in reach. */
  private sendBoltFrom(start: Aim | 'hero'): boolean {
    const last = start === 'hero' ? null : start;
    if (!last) this.victims = [];
    if (this.victims.length >= this.curAtkCount) return false;

    const world = GValue.EntityWorld;
    const startInView = last?.positionInView ?? this.followEntity.node.toWorld();
    const inReach = world.getRangeEnemys(startInView, this.atkRadius);
    const newTargets = inReach.filter((target) => !this.victims.includes(target));
    const [nearest] = world.getNeareastEnemys(newTargets, startInView, 1);
    const idleBolt = this.bolts.find(({ aim }) => !aim);
    if (!nearest || !idleBolt) return false;

    if (!last) GAudio.playSound(Enum_Audio.dwEle);
    this.victims.push(nearest);
    idleBolt.send(last, new Aim(nearest));
    return true;
  }

  /** After the animation's first loop, the bolt hits, and the next may follow. After the second, it is hidden. */
  private onBoltLoop(bolt: ElectricityLineComponent, loops: number): void {
    if (loops > 1) {
      bolt.stop();
      return;
    }
    const victim = bolt.aim!;
    this.hurt(victim.target.node, this.withAllyBonus(this.withBoosts(this.atkHurt)));
    this.sendBoltFrom(victim);
  }

  /** A charge goes on. From anywhere else, even from a search for a victim, the cycle begins again with the pause. */
  override die(): void {
    super.die();
    const isCharging = this.cycle.currentStep === this.charge;
    if (!isCharging) this.cycle.restart();
    for (const bolt of this.bolts) bolt.stop();
  }

  override enterDWStrong(on: boolean): void {
    super.enterDWStrong(on);
    GFunc.changeAtlasSprite(GValue.Atlas_Game, this.circle.getOrAdd(Sprite), on ? 'dws4_0' : 'dw4_0');
    [this.curAtkCount, this._dwStrongAtkRatio] = this.applyBooster(on, this.atkCount, NORMAL_DAMAGE_FACTOR);
    for (const bolt of this.bolts) bolt.enterDWStrong(on);

    const { atkHurt, curAtkCount } = this;
    this.logEffect(atkHurt, this._strongAtkRatio, this._dwStrongAtkRatio, this.withBoosts(atkHurt), curAtkCount);
  }
}

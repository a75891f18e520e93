/** The second weapon Saw: every few seconds it throws saw wheels, which bounce around the view and then return. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { GValue } from '../../../common/GValue';
import { KVTools } from '../../../common/KVTools';
import { act, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { pointAlong, rotateVector, subtract, unitVector } from '../../motion/headings';
import { Cycle, type Steps, wait } from '../../world/Cycle';
import { NORMAL_DAMAGE_FACTOR } from '../PlayerDeputyWeaponBase';
import { PlayerDWNormalBase } from '../PlayerDWNormalBase';
import { SawWheel } from './SawWheel';

/** Distance from the hero at which a thrown wheel starts, and within which a returning wheel counts as arrived. */
const THROW_DISTANCE = 30;
const ARRIVAL_DISTANCE = 20;
const RIGHT: Vec2 = { x: 1, y: 0 };

export class PlayerDWSawComponent extends PlayerDWNormalBase {
  /** The wheels' layer does not scroll with the map. */
  private sawArr: SawWheel[] = [];

  // --- Numbers from the upgrade table
  private sawCount = 0;
  /** Seconds for which the wheels rest, and seconds after a throw at which they turn back. */
  private hideDuration = 0;
  private showDuration = 0;
  /** Speed that a thrown wheel reaches after a while, and its speed on the way back, in units per second. */
  private speed = 0;
  private backSpeed = 0;
  /** Basic damage per second by each wheel. */
  private atkHurt = 0;

  private readonly cycle = new Cycle(this, this.steps);

  override resetData(): void {
    const row = this.upgradeRowNumbers(6);
    if (row) [this.sawCount, this.hideDuration, this.showDuration, this.speed, this.backSpeed, this.atkHurt] = row;
    this.initUI();
  }

  /** Replaces all wheels by new ones. The preview of the hero in popups has none. */
  private initUI(): void {
    this.clearSawWheel();
    if (!this.followEntity.player) return;
    const { playerNode } = GValue.EntityWorld.addEntitySys;
    this.sawArr = Array.from({ length: this.sawCount }, () => SawWheel.create(playerNode));
  }
  private clearSawWheel(): void {
    for (const { node } of this.sawArr) node.destroy();
    this.sawArr = [];
  }

  override updateGameLogic(dt: number): void {
    super.updateGameLogic(dt);
    if (!this.mayAttack) return;

    const flyingWheels = this.thrownWheels; // those thrown in this tick move from the next tick on
    this.cycle.update(dt);
    for (const wheel of flyingWheels) wheel.updateGameLogic(dt, this.withBoosts(this.atkHurt));
  }

  private *steps(): Steps {
    yield* wait(this.hideDuration);
    yield this.charge; // until the hero has charged up
    this.throwWheels();

    let dt = yield* wait(this.showDuration); // seconds of the last tick
    while (this.thrownWheels.length > 0) {
      this.steerBack(dt);
      dt = yield; // until the next tick
    }
  }

  private throwWheels(): void {
    const degreesBetween = 360 / this.sawArr.length;
    const firstDegrees = KVTools.random_int(0, degreesBetween);
    for (const [i, wheel] of this.sawArr.entries()) {
      const heading = rotateVector(RIGHT, firstDegrees + degreesBetween * i);
      Object.assign(wheel.node, pointAlong(this.heroPosition, heading, THROW_DISTANCE));
      wheel.throwOut(this.speed, heading);
    }
    GAudio.playSound(Enum_Audio.SawWheel);
  }

  private get heroPosition(): Vec2 {
    return this.followEntity.player!.node;
  }
  private get thrownWheels(): SawWheel[] {
    return this.sawArr.filter((wheel) => wheel.isOut);
  }

  /** Steers the thrown wheels back to the hero, and hides those that have arrived. */
  private steerBack(dt: number): void {
    const { heroPosition, thrownWheels, backSpeed } = this;
    // a long tick must not carry a wheel past the hero
    const arrivalDistance = Math.max(ARRIVAL_DISTANCE, backSpeed * dt);
    for (const wheel of thrownWheels) {
      wheel.setWillHide(); // lets the wheel fly through walls
      const toHero = subtract(heroPosition, wheel.node);
      if (Math.hypot(toHero.x, toHero.y) < arrivalDistance) {
        this.finishReturn(wheel);
      } else {
        wheel.setSpeed(backSpeed);
        wheel.setDir(unitVector(toHero));
      }
    }
  }
  private finishReturn(wheel: SawWheel): void {
    wheel.hide();
    this.followEntity.player!.showSawBackLight();
  }

  /** The stage is won: `steerBack` is no longer called, so actions bring the wheels back. */
  override gameOver(): void {
    this.cycle.cancel(this.charge);
    const { x, y } = this.heroPosition;
    for (const wheel of this.thrownWheels) {
      wheel.setWillHide();
      const toHero = subtract({ x, y }, wheel.node);
      const seconds = Math.hypot(toHero.x, toHero.y) / this.backSpeed;
      wheel.node.run(act.moveTo(seconds, x, y), () => this.finishReturn(wheel));
    }
  }

  /** Stops a charge. Wheels that are out remain, and move on when the hero is revived. */
  override die(): void {
    super.die();
    this.cycle.cancel(this.charge);
  }

  override enterStrong(level: number): void {
    super.enterStrong(level);
    for (const wheel of this.sawArr) wheel.enterStrong(level === 1);
  }

  override enterDWStrong(on: boolean): void {
    super.enterDWStrong(on);
    this.showBoostImage(on, 'dws6_1', 'behind');
    [this._dwStrongAtkRatio] = this.applyBooster(on, NORMAL_DAMAGE_FACTOR);
    for (const wheel of this.sawArr) wheel.enterDWStrong(on);
    this.logEffect(this.atkHurt, this._strongAtkRatio, this._dwStrongAtkRatio, this.withBoosts(this.atkHurt));
  }

  override removeSelf(): void {
    this.clearSawWheel();
    super.removeSelf();
  }
}

/** The second weapon Tentacles: a dart flies to the enemy in view with most blood, or else to a boss except Circle. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage } from '../../../common/widgets/parts';
import { act, type Node, type Skeleton, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import { distance, pointAlong, rotationFromUp, subtract, unitVector } from '../../motion/headings';
import { Aim } from '../../world/Aim';
import { Cycle, type Steps, wait } from '../../world/Cycle';
import type { EntityPlayerDeputyFollow } from '../EntityPlayerDeputyFollow';
import { PlayerDWNormalBase } from '../PlayerDWNormalBase';

const TOP_Z = 9999;
const INK_RADIUS = 260;
/** Speed of the dart in units per second. */
const DART_SPEED = 1500;
/** The dart bursts when both its x and its y are nearer than this to the goal. */
const BURST_DISTANCE = 10;
/** Seconds until the next search if no victim was found. */
const SEARCH_PAUSE = 0.1;

export class PlayerDWTentaclesComponent extends PlayerDWNormalBase {
  // --- Numbers from the upgrade table. Enemies read one more there: how long the poison lasts
  private _bombAttack = 100;
  /** Seconds from finding a victim to the next search. */
  private _cdDuration = 5;
  /** Damage of the poison per second. */
  private _effectAttack = 100;

  private readonly cycle = new Cycle(this, this.steps);
  private isCharging = false;

  /** The dart and its burst of ink. Their layer does not scroll with the map. */
  private _bombNode!: Node;
  private _bombSkel!: Skeleton;
  private aim: Aim | null = null;
  /** Where the dart flies to, in coordinates of its layer. */
  private goal: Vec2 = { x: 0, y: 0 };

  override init(holder: EntityPlayerDeputyFollow, weapon: number): void {
    super.init(holder, weapon);
    if (holder.player) this.initUI();
  }

  override resetData(): void {
    const row = this.upgradeRowNumbers(3, '触手 数据错误');
    if (row) [this._bombAttack, this._cdDuration, this._effectAttack] = row;
  }

  private initUI(): void {
    const layer = GValue.EntityWorld.addEntitySys.effectNode;
    this._bombSkel = this.addHiddenSkeleton(layer, 'skel_dw_tentacles_bomb', { z: TOP_Z, name: 'burst' });
    this._bombSkel.onEvent((event) => {
      if (event === 'buff') this.hurtVictim();
    }, this);
    this._bombNode = this.takeOwnership(addImage(layer, 'dw8_1', { name: 'dart', anchorY: 0.82, opacity: 0 }));
  }

  override updateGameLogic(dt: number): void {
    super.updateGameLogic(dt);
    if (!this.mayAttack) return;
    this.cycle.update(dt);
    this.bombGuidance(dt);
  }

  private *steps(): Steps {
    yield* wait(this._cdDuration);
    yield; // until the next tick
    while (!this.chargeForVictim()) yield* wait(SEARCH_PAUSE);
    // the next pause begins at once, while the hero charges up
  }

  /** If there is a victim, lets the hero charge up, and then launches the dart. Returns false if there is none. */
  private chargeForVictim(): boolean {
    const [strongest] = GValue.EntityWorld.getScreenHpMaxEnemys(1);
    if (!strongest) return false;

    this.aim = new Aim(strongest);
    this.isCharging = true;
    this.charge(() => {
      if (this.isCharging) this.launchBomb();
    });
    return true;
  }

  private launchBomb(): void {
    this.isCharging = false;
    const dart = this._bombNode;
    const flicker = [act.set({ scaleX: 1 }), act.wait(2 * frameTime), act.set({ scaleX: -1 }), act.wait(2 * frameTime)];
    dart.run(act.forever(...flicker));
    Object.assign(dart, dart.parent!.toLocal(this.followEntity.player!.node.toWorld()), { opacity: 255 });
    this.bombGuidance(0); // only turns the dart, because no time has passed
  }

  /** Moves the dart to its goal, and lets it burst there. */
  private bombGuidance(dt: number): void {
    const { _bombNode: dart, aim } = this;
    const isFlying = dart.opacity !== 0;
    if (!isFlying) return;

    // if the victim is gone, `aim` returns the position that it read last
    if (aim) this.goal = aim.positionOn(dart.parent!);
    const toGoal = subtract(this.goal, dart);
    dart.rotation = rotationFromUp(toGoal);

    // a long tick must not carry the dart past its goal
    const step = Math.min(DART_SPEED * dt, Math.hypot(toGoal.x, toGoal.y));
    Object.assign(dart, pointAlong(dart, unitVector(toGoal), step));

    const remaining = subtract(this.goal, dart);
    const hasArrived = Math.abs(remaining.x) < BURST_DISTANCE && Math.abs(remaining.y) < BURST_DISTANCE;
    if (hasArrived) this.bombExplode(); // also hides the dart
  }

  private hideBomb(): void {
    this._bombNode.stop();
    this._bombNode.opacity = 0;
  }

  private bombExplode(): void {
    this.hideBomb();
    GAudio.playSound(Enum_Audio.TentaclesAtk);
    Object.assign(this._bombSkel.node, this.goal, { opacity: 255 });
    this._bombSkel.play('play');
    if (!this._bombSkel.data) this.hurtVictim();
  }

  /** Hurts and poisons the dart's victim, unless it has left the ink. The ink does nothing to others. */
  private hurtVictim(): void {
    const { aim, goal } = this;
    if (!aim || aim.isGoneOrDead) return;
    const isInInk = distance(aim.positionOn(this._bombNode.parent!), goal) <= INK_RADIUS;
    if (isInInk) this.hurt(aim.target.node, this._bombAttack);
  }

  override die(): void {
    super.die();
    this.isCharging = false;
  }
  /** The stage is won: a flying dart would stand still from now on, so it is hidden. */
  override gameOver(): void {
    this.isCharging = false;
    this.hideBomb();
  }

  override getEffectAtk(): number {
    return this._effectAttack;
  }
}

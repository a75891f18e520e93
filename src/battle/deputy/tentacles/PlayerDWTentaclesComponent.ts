/** The Tentacles: a dart flies to the strongest enemy on the screen, wherever it is, and poisons it in a burst of ink. */
import { Enum_Audio } from '../../../common/CommonEnum';
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage } from '../../../common/widgets/parts';
import { act, type Node, type Skeleton, type Vec2 } from '../../../engine';
import { GAudio } from '../../../services/GAudio';
import type { Target } from '../../boss/kinds';
import { pointAlong, rotationFromUp, subtract, unitVector } from '../../motion/headings';
import { Aim } from '../../world/Aim';
import type { EntityPlayerDeputyFollow } from '../EntityPlayerDeputyFollow';
import { PlayerDWNormalBase } from '../PlayerDWNormalBase';

/** In front of everything else in its layer. */
const TOP = 9999;
/** How far the burst reaches. */
const RADIUS = 260;
/** Units a second. */
const SPEED = 1500;
/** So near to its goal, across and up, the dart bursts. */
const NEAR = 10;
/** Seconds between two searches. */
const AGAIN = 0.1;

export class PlayerDWTentaclesComponent extends PlayerDWNormalBase {
  // --- Its upgrade row; the enemies read how long the poison lasts
  private _bombAttack = 100;
  /** Seconds of rest after a launch. */
  private _cdDuration = 5;
  /** Of the poison, a second. */
  private _effectAttack = 100;

  private searches = false;
  private time = 0;
  /** The hero charges for a dart. */
  private charges = false;

  /** Dart and burst, in one layer that does not scroll. */
  private _bombNode!: Node;
  private _bombSkel!: Skeleton;
  private aim: Aim | null = null;
  /** Where the dart flies, in its layer. */
  private goal: Vec2 = { x: 0, y: 0 };

  override init(holder: EntityPlayerDeputyFollow, weapon: number): void {
    super.init(holder, weapon);
    if (holder.player) this.initUI();
  }

  override resetData(): void {
    const row = this.rowNumbers(3, '触手 数据错误');
    if (row) [this._bombAttack, this._cdDuration, this._effectAttack] = row;
  }

  private initUI(): void {
    const layer = GValue.EntityWorld.addEntitySys.effectNode;
    this._bombSkel = this.keepSkeleton(layer, 'skel_dw_tentacles_bomb', TOP, 'burst');
    this._bombSkel.onEvent((event) => {
      if (event === 'buff') this.attackEnemys();
    }, this);
    this._bombNode = this.keep(addImage(layer, 'dw8_1', { name: 'dart', anchorY: 0.82, opacity: 0 }));
  }

  override updateGameLogic(dt: number): void {
    super.updateGameLogic(dt);
    if (!this.mayAct) return;
    this.checkSkill(dt);
    this.bombGuidance(dt);
  }

  private checkSkill(dt: number): void {
    this.time += dt;
    if (!this.searches) {
      if (this.time <= this._cdDuration) return;
      // the first search comes in the next tick
      this.time = AGAIN;
      this.searches = true;
    } else if (this.time > AGAIN) {
      this.time = 0;
      this.searches = !this.checkEnemys();
    }
  }

  private checkEnemys(): boolean {
    const [strongest] = GValue.EntityWorld.getScreenHpMaxEnemys(1);
    if (!strongest) return false;
    this.aim = new Aim(strongest);
    this.charges = true;
    this.followEntity.player!.playDwXuliAnim(() => {
      if (this.charges) this.launchBomb();
    });
    return true;
  }

  private launchBomb(): void {
    this.charges = false;
    const dart = this._bombNode;
    const flicker = [act.set({ scaleX: 1 }), act.wait(2 * frameTime), act.set({ scaleX: -1 }), act.wait(2 * frameTime)];
    dart.run(act.forever(...flicker));
    Object.assign(dart, dart.parent!.toLocal(this.followEntity.player!.node.toWorld()), { opacity: 255 });
    this.bombGuidance(0);
  }

  private bombGuidance(dt: number): void {
    const { _bombNode: dart, aim } = this;
    if (dart.opacity === 0) return;
    // whose victim has fallen flies on to where that was
    if (aim) this.goal = aim.place(dart.parent!);
    const way = subtract(this.goal, dart);
    dart.rotation = rotationFromUp(way);
    // a long tick must not carry it past its goal
    Object.assign(dart, pointAlong(dart, unitVector(way), Math.min(SPEED * dt, Math.hypot(way.x, way.y))));
    const left = subtract(this.goal, dart);
    if (Math.abs(left.x) < NEAR && Math.abs(left.y) < NEAR) this.bombExplode();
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
    if (!this._bombSkel.data) this.attackEnemys();
  }

  /** Of all in the ink only the victim is hurt and poisoned. */
  private attackEnemys(): void {
    const { aim, goal } = this;
    const layer = this._bombNode.parent!;
    const victim = aim?.lost ? null : aim?.target;
    const place = ({ node, aimNode }: Target) => layer.toLocal((aimNode ?? node).toWorld());
    for (const target of GValue.EntityWorld.getRangeEnemys(layer.toWorld(goal), RADIUS)) {
      const way = subtract(place(target), goal);
      if (target.isDead || Math.hypot(way.x, way.y) > RADIUS) continue;
      this.hurt(target.node, target === victim ? this._bombAttack : 0);
    }
  }

  override die(): void {
    super.die();
    this.charges = false;
  }
  /** The stage is won: nobody steers the dart any more. */
  override gameOver(): void {
    this.charges = false;
    this.hideBomb();
  }

  override getEffectAtk(): number {
    return this._effectAttack;
  }
}

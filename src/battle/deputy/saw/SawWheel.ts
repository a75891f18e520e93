/** A wheel of the second weapon Saw. After the throw it slows down until it stands still, then speeds up again.
 *  It hurts the enemies that it touches. */
import { actionFrameTime as frameTime } from '../../../common/clock';
import { GValue } from '../../../common/GValue';
import { addImage } from '../../../common/widgets/parts';
import type { Group } from '../../../config/collision';
import { act, Component, type Node, Sprite, type Vec2 } from '../../../engine';
import { GFunc } from '../../../services/GFunc';
import { addBody, circle } from '../../contact/addCollider';
import { type EnemyEvents, HitKind } from '../../enemy/events';
import { IceGlandColEnemyListener, type TouchListener } from '../IceGlandColEnemyListener';
import { SawWheelMoveFix } from './SawWheelMoveFix';

const RADIUS = 40;
/** Speed at the throw in units per second, and how much speed the wheel loses, and later gains, per second. */
const THROW_SPEED = 500;
const DECELERATION = 700;
const ACCELERATION = 400;
/** Seconds of a full turn: after a throw, and once the hero enters the strong state. */
const SECONDS_PER_TURN = 0.5;
const SECONDS_PER_STRONG_TURN = 0.25;

const Pace = { Braking: 0, Accelerating: 1, Cruising: 2 } as const;

export class SawWheel extends Component implements TouchListener {
  private readonly iconNode = addImage(this.node, 'dw6_0');
  private readonly whiteNode = addImage(this.node, 'dw6_light');
  private readonly moveCom = this.node.getOrAdd(SawWheelMoveFix);
  private readonly touched = new Set<Node>();
  private pace: number = Pace.Braking;
  private cruiseSpeed = 0;

  static create(layer: Node): SawWheel {
    const { node } = addBody(layer, 'sawWheel', 'default', circle(RADIUS), { opacity: 0 });
    const wheel = node.getOrAdd(SawWheel);
    node.getOrAdd(IceGlandColEnemyListener).owner = wheel;
    return wheel;
  }

  /** True from the throw until the wheel has returned to the hero. */
  get isOut(): boolean {
    return this.node.opacity > 0;
  }

  /** `cruiseSpeed`: the speed that the wheel reaches after a while, in units per second. */
  throwOut(cruiseSpeed: number, heading: Vec2): void {
    const { node, moveCom, whiteNode: flash } = this;
    const bouncesOffWalls = true;
    moveCom.setCheckCol(bouncesOffWalls);
    this.setDir(heading);
    this.setSpeed(THROW_SPEED);
    this.pace = Pace.Braking; // until it stands still; then it speeds up to `cruiseSpeed`
    this.cruiseSpeed = cruiseSpeed;

    const hurtingGroup: Group = 'iceGland'; // named after the ice columns, which hurt enemies in the same way
    Object.assign(node, { opacity: 255, group: hurtingGroup, scaleX: 0.7, scaleY: 0.7 });
    node.run(act.scaleTo(6 * frameTime, 1.2), act.scaleTo(20 * frameTime, 1));
    this.spin(SECONDS_PER_TURN);
    flash.opacity = 255;
    flash.run(act.fadeTo(0.2, 0));
  }
  hide(): void {
    Object.assign(this.node, { opacity: 0, group: 'default' });
    this.iconNode.stop();
  }

  /** Until the next throw, the wheel flies through walls and the view's edges, to return to the hero. */
  setWillHide(): void {
    this.moveCom.setCheckCol(false);
  }
  setDir(heading: Vec2): void {
    this.moveCom.setDir(heading);
  }
  setSpeed(speed: number): void {
    this.moveCom.speed = speed;
  }

  enterStrong(on: boolean): void {
    this.spin(on ? SECONDS_PER_STRONG_TURN : SECONDS_PER_TURN);
  }
  private spin(seconds: number): void {
    this.iconNode.stop();
    this.iconNode.run(act.forever(act.rotateBy(seconds, 360)));
  }
  enterDWStrong(on: boolean): void {
    GFunc.changeAtlasSprite(GValue.Atlas_Game, this.iconNode.getOrAdd(Sprite), on ? 'dws6_0' : 'dw6_0');
  }

  updateGameLogic(dt: number, damagePerSecond: number): void {
    if (!this.isOut) return;
    this.changeSpeed(dt);
    this.moveCom.updateGameLogic(dt);
    for (const node of this.touched)
      node.events<EnemyEvents>().emit('hurt', HitKind.effect, [damagePerSecond * dt, this.node]);
  }

  private changeSpeed(dt: number): void {
    const { moveCom } = this;
    if (this.pace === Pace.Braking) {
      moveCom.speed = Math.max(0, moveCom.speed - DECELERATION * dt);
      if (moveCom.speed === 0) this.pace = Pace.Accelerating;
    } else if (this.pace === Pace.Accelerating) {
      moveCom.speed = Math.min(this.cruiseSpeed, moveCom.speed + ACCELERATION * dt);
      if (moveCom.speed === this.cruiseSpeed) this.pace = Pace.Cruising;
    }
  }

  enemyCollision(node: Node): void {
    this.touched.add(node);
  }
  enemyLeave(node: Node): void {
    this.touched.delete(node);
  }
}

/** Moves enemies that speed up along a given heading, and brake once they have passed the hero. */
import { act, type Vec2 } from '../../engine';
import { rotationFromDown, subtract } from '../motion/headings';
import { EnemyMoveBaseComponent } from './EnemyMoveBaseComponent';
import type { EntityEnemy } from './EntityEnemy';

/** Map units per second: change of the speed on each tick, and the highest speed. */
const ACCELERATION = 10;
const MAX_SPEED = 200;
const TURN_SECONDS = 0.1;

const Run = { Start: 0, Turning: 1, Faster: 2, Cruising: 3, Braking: 4 } as const;

export class EnemySpeedUpMoveComponent extends EnemyMoveBaseComponent {
  moveState: (typeof Run)[keyof typeof Run] = Run.Start;

  override bind(enemy: EntityEnemy): void {
    super.bind(enemy);
    this.moveState = Run.Start;
  }

  override updateGameLogic(dt: number): void {
    this.updateMoveState();
    this.updatePosition(dt);
    if (!this.player || (this.moveState !== Run.Faster && this.moveState !== Run.Cruising)) return;
    const { x, y } = subtract(this.player.getPositionForMap(), this.node);
    if (x * this.curDir.x < 0 || y * this.curDir.y < 0) this.moveState = Run.Braking;
  }

  private updateMoveState(): void {
    if (this.moveState === Run.Start) this.moveState = Run.Turning;
    else if (this.moveState === Run.Faster) {
      this.curMoveSpeed += ACCELERATION;
      if (this.curMoveSpeed < MAX_SPEED) return;
      this.curMoveSpeed = MAX_SPEED;
      this.moveState = Run.Cruising;
    } else if (this.moveState === Run.Braking) {
      this.curMoveSpeed -= ACCELERATION;
      if (this.curMoveSpeed > 0) return;
      this.curMoveSpeed = 0;
      this.moveState = Run.Start;
    }
  }

  protected override setRotate(dir: Vec2): void {
    this.enemy.alive.run(this.node, act.rotateTo(TURN_SECONDS, rotationFromDown(dir)), () => {
      this.moveState = Run.Faster;
    });
  }

  /** Knives and blades neither push this enemy nor give it a buff. Other hits of second weapons still give it buffs. */
  override hurt(): void {}
}

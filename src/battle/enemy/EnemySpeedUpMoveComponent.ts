/** Moves enemies that speed up along a given heading, and brake once they have passed the hero in x or in y. */
import { act, type Vec2 } from '../../engine';
import { rotationFromDown, subtract } from '../motion/headings';
import { EnemyMoveBaseComponent } from './EnemyMoveBaseComponent';
import type { EntityEnemy } from './EntityEnemy';

/** Map units per second: change of the speed on each tick, and the speed at which the enemy stops speeding up. */
const SPEED_CHANGE_PER_TICK = 10;
const MAX_SPEED = 200;
const TURN_SECONDS = 0.1;

const MoveState = { Start: 0, Turning: 1, SpeedingUp: 2, Cruising: 3, Braking: 4 } as const;

export class EnemySpeedUpMoveComponent extends EnemyMoveBaseComponent {
  moveState: (typeof MoveState)[keyof typeof MoveState] = MoveState.Start;

  override bind(enemy: EntityEnemy): void {
    super.bind(enemy);
    this.moveState = MoveState.Start;
  }

  override updateGameLogic(dt: number): void {
    this.updateMoveState();
    this.updatePosition(dt);
    if (!this.player || (this.moveState !== MoveState.SpeedingUp && this.moveState !== MoveState.Cruising)) return;

    const toHero = subtract(this.player.getPositionForMap(), this.node);
    const hasPassedHero = toHero.x * this.curDir.x < 0 || toHero.y * this.curDir.y < 0;
    if (hasPassedHero) this.moveState = MoveState.Braking;
  }

  /** Changes speed and state. `SpeedingUp` begins in `setRotate`, when the enemy has turned, and `Braking` in
   *  `updateGameLogic`, when it has passed the hero. */
  private updateMoveState(): void {
    if (this.moveState === MoveState.Start) this.moveState = MoveState.Turning;
    else if (this.moveState === MoveState.SpeedingUp) {
      this.curMoveSpeed += SPEED_CHANGE_PER_TICK;
      if (this.curMoveSpeed < MAX_SPEED) return;
      this.curMoveSpeed = MAX_SPEED;
      this.moveState = MoveState.Cruising;
    } else if (this.moveState === MoveState.Braking) {
      this.curMoveSpeed -= SPEED_CHANGE_PER_TICK;
      if (this.curMoveSpeed > 0) return;
      this.curMoveSpeed = 0;
      this.moveState = MoveState.Start;
    }
  }

  protected override setRotate(dir: Vec2): void {
    this.enemy.untilDeath.run(this.node, act.rotateTo(TURN_SECONDS, rotationFromDown(dir)), () => {
      this.moveState = MoveState.SpeedingUp;
    });
  }

  /** Hits by knives and blades neither push this enemy, nor slow it down or set it on fire. */
  override hurt(): void {}
}

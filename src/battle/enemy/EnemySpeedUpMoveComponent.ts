/** Moves enemies that speed up along a given heading, and brake once they have passed the hero in x or in y. */
import { act, type Vec2 } from '../../engine';
import { rotationFromDown, subtract } from '../motion/headings';
import { EnemyMoveBaseComponent } from './EnemyMoveBaseComponent';
import type { EntityEnemy } from './EntityEnemy';

/** Map units per second: change of the speed on each tick, and the greatest speed. */
const SPEED_STEP = 10;
const MAX_SPEED = 200;
const TURN_SECONDS = 0.1;

export class EnemySpeedUpMoveComponent extends EnemyMoveBaseComponent {
  private moveState: 'turning' | 'speedingUp' | 'braking' = 'turning';

  override bind(enemy: EntityEnemy): void {
    super.bind(enemy);
    this.moveState = 'turning';
  }

  protected override setRotate(dir: Vec2): void {
    this.enemy.untilDeath.run(this.node, act.rotateTo(TURN_SECONDS, rotationFromDown(dir)), () => {
      this.moveState = 'speedingUp';
    });
  }

  override updateGameLogic(dt: number): void {
    if (this.moveState === 'speedingUp') this.curMoveSpeed = Math.min(MAX_SPEED, this.curMoveSpeed + SPEED_STEP);
    if (this.moveState === 'braking') this.curMoveSpeed = Math.max(0, this.curMoveSpeed - SPEED_STEP);
    this.updatePosition(dt);
    if (!this.player || this.moveState !== 'speedingUp') return;

    const toHero = subtract(this.player.getPositionForMap(), this.node);
    const hasPassedHero = toHero.x * this.curDir.x < 0 || toHero.y * this.curDir.y < 0;
    if (hasPassedHero) this.moveState = 'braking';
  }

  /** Hits by knives and blades neither push this enemy, nor slow it down or set it on fire. */
  override hurt(): void {}
}

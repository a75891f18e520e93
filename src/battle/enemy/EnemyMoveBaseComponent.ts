/** Base class of enemy movers: speed, heading, and the push of the last hit. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EnemyOffset, EnemyOffsetDegree } from '../../common/rings';
import { EnemyAttr, EnemyBuff, EnemyHurtState, type EnemyMoveType, PropType } from '../../common/Types';
import type { EnemyData } from '../../config/records/stages';
import { Component, type Vec2 } from '../../engine';
import { GFunc } from '../../services/GFunc';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import { pointAlong, rotateVector, subtract, unitVector } from '../motion/headings';
import type { EntityEnemy } from './EntityEnemy';

const PUSH_ANGLE = 90 + EnemyOffsetDegree;
/** Direction in which a hit pushes the enemy: 0 is away from the hero, 90 is counterclockwise around the hero. Knives
 *  of the main ring push clockwise, some blades push counterclockwise. Hits not listed don't push. */
const pushAngles: Partial<Record<EnemyHurtState, number>> = {
  [EnemyHurtState.Normal]: -PUSH_ANGLE,
  [EnemyHurtState.Knife]: PUSH_ANGLE,
  [EnemyHurtState.Laser]: PUSH_ANGLE,
  [EnemyHurtState.Frozen]: PUSH_ANGLE,
  [EnemyHurtState.Fire]: PUSH_ANGLE,
  [EnemyHurtState.Saw]: PUSH_ANGLE,
  [EnemyHurtState.Tentacles]: PUSH_ANGLE,
  [EnemyHurtState.Wing]: PUSH_ANGLE,
};
/** While the second weapon Wing is open or closing, it pushes enemies only this share of the usual distance. */
const WING_PUSH_SHARE = 1 / 3;

/** Buff that `hurt` puts on the enemy: `SlowDown` for hits that are not listed here. */
const buffsOfHits: Partial<Record<EnemyHurtState, EnemyBuff>> = {
  [EnemyHurtState.Frozen]: EnemyBuff.Frozen,
  [EnemyHurtState.Fire]: EnemyBuff.Firing,
  [EnemyHurtState.Tentacles]: EnemyBuff.Poison,
};

const NO_HIT = -1;
/** Seconds since the last turn that make the next one due for any enemy. */
const ENOUGH_FOR_A_TURN = 100_000;

export abstract class EnemyMoveBaseComponent extends Component {
  /** The hero, or null before the enemy has started and after it has died or was removed. */
  player: CEntityPlayer | null = null;
  enemy!: EntityEnemy;
  moveType: EnemyMoveType | 0 = 0;
  /** Map units per second. */
  curMoveSpeed = 100;
  /** Seconds since the last regular turn. When they exceed `adjustDuration` in the enemy's data, the next is due. */
  rotateTime = 0;
  /** Heading: a unit vector, or zero. */
  curDir: Vec2 = { x: 0, y: 0 };
  /** The last hit passed to `hurt`, which can push the enemy. `updatePosition` then clears it. */
  hurtType: EnemyHurtState | typeof NO_HIT = NO_HIT;
  /** Whether the enemy has been well inside the view since it started. Always false for enemies that speed up. */
  firstInScreen = false;
  /** Seconds for which the enemy still keeps a random heading, without regular turns to the hero. */
  randomDirTime = 0;

  /** Called for each new enemy that uses this mover. Until `init`, the mover does not move it. */
  bind(enemy: EntityEnemy): void {
    this.enemy = enemy;
    this.player = null;
    this.moveType = 0;
    this.curDir = { x: 0, y: 0 };
    this.hurtType = NO_HIT;
  }

  /** Called when the enemy starts or wakes up. Keeps the heading, which a path may have set, unless the enemy has the
   *  skill `RanDir`. */
  init(player: CEntityPlayer | null, enemy: EntityEnemy, data: EnemyData): void {
    this.player = player;
    this.moveType = data.cData!.moveType as EnemyMoveType | 0;
    this.curMoveSpeed = data.moveSpeed;
    this.hurtType = NO_HIT;
    this.firstInScreen = false; // it has not been in the view yet
    this.rotateTime = ENOUGH_FOR_A_TURN; // so the enemy turns to the hero at once
    this.randomDirTime = 0;
    this.checkInitDir(); // enemies with the skill `RanDir` start in a random direction, and turn to the hero later
    enemy.untilDeath.listen(this.node, 'changeDir', this.setCurDir, this); // sent at the enemy's first bounce
  }

  /** Turns an enemy with the skill `RanDir` to a random point, and delays its regular turns to the hero. */
  private checkInitDir(): void {
    const row = this.enemy.getAttrParam(EnemyAttr.RanDir);
    if (!row) return;
    this.setCurDir(GFunc.getEnemyRandomDir(this.node));

    const [minSeconds, maxSeconds] = KVTools.stringToNumber(row.param, '*');
    if (minSeconds === undefined) KVTools.error('1111');
    const hasTimeLimit = minSeconds !== undefined && maxSeconds !== undefined;
    this.randomDirTime = hasTimeLimit
      ? KVTools.random_int(100 * minSeconds, 100 * maxSeconds) / 100
      : Number.POSITIVE_INFINITY;
  }

  updateGameLogic(dt: number): void {
    if (this.randomDirTime > 0) this.randomDirTime -= dt;
    this.curMoveSpeed = this.enemy.data.moveSpeed * this.speedFactor();
  }

  /** Only the first of these effects that applies counts: their factors are not multiplied. */
  private speedFactor(): number {
    const { hurtSpeed: factorWhenHurt, playerInSpeed: factorInRing } = this.enemy.data.cData!;
    const upgradeRowOfIce = this.player?.dwParam ?? []; // only the second weapon Ice freezes enemies
    const [, factorWhenFrozen = 1] = upgradeRowOfIce;
    if (this.enemy.hasBuff(EnemyBuff.Frozen)) return factorWhenFrozen;
    if (this.enemy.hasBuff(EnemyBuff.SlowDown)) return factorWhenHurt;
    if (!this.player) return 1;

    const { x, y } = subtract(this.node, this.player.getPositionForMap());
    const { radius } = this.player;
    const isInRing = x * x + y * y < radius * radius;
    return isInRing ? factorInRing : 1;
  }

  setCurDir(dir: Vec2, { atOnce = false } = {}): void {
    this.curDir = dir;
    this.setRotate(dir, atOnce);
  }

  /** Override this for enemies that aim again and again, at the hero or the holy light. */
  adjustDir(): void {}

  protected abstract setRotate(dir: Vec2, atOnce: boolean): void;

  protected updatePosition(dt: number): void {
    const push = this.checkHurtDelta();
    this.hurtType = NO_HIT; // a hit pushes only once
    const step = this.ownStep(dt);
    this.node.x += push.x + step.x;
    this.node.y += push.y + step.y;
  }

  /** How far the enemy moves by itself in this tick. */
  private ownStep(dt: number): Vec2 {
    const isMoving = this.enemy.moveAble && this.moveType !== 0;
    if (!isMoving) return { x: 0, y: 0 }; // it stands still, or its skills move it

    const seconds = GValue.PropMgr.hasProp(PropType.Slow) ? dt * GValue.SlowRatio : dt;
    const distance = this.curMoveSpeed * seconds;
    return this.limitStep({ x: this.curDir.x * distance, y: this.curDir.y * distance }, dt);
  }

  /** Override this for enemies that are slower at times. */
  protected limitStep(step: Vec2, _dt: number): Vec2 {
    return step;
  }

  /** How far, and in which direction, the last hit pushes the enemy on this tick. */
  private checkHurtDelta(): Vec2 {
    const noPush = { x: 0, y: 0 };
    const degrees = this.hurtType === NO_HIT ? undefined : pushAngles[this.hurtType];
    const isSlowMotion = !GValue.PlayerTouching;
    const canBePushed = !this.enemy.isBoss && this.moveType !== 0;
    if (degrees === undefined || !this.player || isSlowMotion || !canBePushed) return noPush;

    const awayFromHero = unitVector(subtract(this.node, this.player.getPositionForMap()));
    const isSpreadWing = this.hurtType === EnemyHurtState.Wing && this.player.getDWState() > 1;
    const distance = isSpreadWing ? EnemyOffset * WING_PUSH_SHARE : EnemyOffset;
    return pointAlong({ x: 0, y: 0 }, rotateVector(awayFromHero, degrees), distance);
  }

  /** Remembers the hit for the push, and adds the hit's buff. Takes no blood. */
  hurt(state: EnemyHurtState): void {
    this.hurtType = state;
    this.enemy.addBuff(buffsOfHits[state] ?? EnemyBuff.SlowDown);
  }
}

/** What turns and moves an enemy: its speed, its heading, and the push of the last hit. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EnemyOffset, EnemyOffsetDegree } from '../../common/rings';
import { EnemyAttr, EnemyBuff, EnemyHurtState, EnemyMoveType, PropType } from '../../common/Types';
import type { EnemyData } from '../../config/records/stages';
import { Component, type Vec2 } from '../../engine';
import { GFunc } from '../../services/GFunc';
import type { CEntityPlayer } from '../hero/CEntityPlayer';
import { pointAlong, rotateVector, subtract, unitVector } from '../motion/headings';
import type { EntityEnemy } from './EntityEnemy';

/** Which way a hit pushes, in degrees from the line that leads away from the hero: the way the edge moves that hit. The
 *  main ring turns clockwise, the blades against it. Other hits do not push. */
const SIDE = 90 + EnemyOffsetDegree;
const pushes: Partial<Record<EnemyHurtState, number>> = {
  [EnemyHurtState.Normal]: -SIDE,
  [EnemyHurtState.Knife]: SIDE,
  [EnemyHurtState.Laser]: SIDE,
  [EnemyHurtState.Frozen]: SIDE,
  [EnemyHurtState.Fire]: SIDE,
  [EnemyHurtState.Saw]: SIDE,
  [EnemyHurtState.Tentacles]: SIDE,
  [EnemyHurtState.Wing]: SIDE,
};
/** A spread wing hits so often that each hit pushes a third of the way. */
const WING_SHARE = 1 / 3;

/** What a hit leaves behind; every other one slows down. */
const buffs: Partial<Record<EnemyHurtState, EnemyBuff>> = {
  [EnemyHurtState.Frozen]: EnemyBuff.Frozen,
  [EnemyHurtState.Fire]: EnemyBuff.Firing,
  [EnemyHurtState.Tentacles]: EnemyBuff.Poison,
};

const NO_HIT = -1;

export abstract class EnemyMoveBaseComponent extends Component {
  /** Null before the enemy has started and once it has died: nobody to go for. */
  player: CEntityPlayer | null = null;
  enemy!: EntityEnemy;
  moveType: EnemyMoveType | 0 = 0;
  // px/s
  initMoveSpeed = 100;
  curMoveSpeed = 100;
  /** Factors on the speed while slowed down, and inside the hero's ring. */
  speedSlowParam = 0.8;
  playerInSpeed = 1;
  /** Seconds since the heading was last set anew, and between two such times. */
  rotateTime = 0;
  adjustDuration = 0;
  /** Heading: a unit vector, or zero. */
  curDir: Vec2 = { x: 0, y: 0 };
  /** The hit that the next step answers. */
  hurtType: EnemyHurtState | typeof NO_HIT = NO_HIT;
  /** It has shown itself in the view. */
  firstInScreen = false;
  /** False while it keeps its random first heading, for the seconds that are left. */
  canChangeDir = true;
  randomDirTime = 0;

  /** A new life begins; until `init` it stands still and only remembers hits. */
  bind(enemy: EntityEnemy): void {
    this.enemy = enemy;
    this.player = null;
    this.moveType = 0;
    this.curDir = { x: 0, y: 0 };
    this.hurtType = NO_HIT;
  }

  /** The enemy starts, or wakes. The heading that a path gave it before still holds. */
  init(player: CEntityPlayer | null, enemy: EntityEnemy, data: EnemyData): void {
    this.player = player;
    this.enemy = enemy;
    this.initMoveSpeed = data.moveSpeed;
    this.curMoveSpeed = data.moveSpeed;
    this.adjustDuration = data.adjustDuration;
    this.rotateTime = 100_000;
    const row = data.cData!;
    this.moveType = row.moveType as EnemyMoveType | 0;
    this.speedSlowParam = row.hurtSpeed;
    this.playerInSpeed = row.playerInSpeed;
    this.hurtType = NO_HIT;
    this.firstInScreen = false;
    this.canChangeDir = true;
    this.randomDirTime = 0;
    this.checkInitDir();
    enemy.alive.listen(this.node, 'changeDir', this.setCurDir, this);
  }

  /** Some start towards a random point and keep to it for a while. */
  private checkInitDir(): void {
    const row = this.enemy.getAttrParam(EnemyAttr.RanDir);
    if (!row) return;
    this.setCurDir(GFunc.getEnemyRandomDir(this.node));
    this.canChangeDir = false;
    const [min, max] = KVTools.stringToNumber(row.param, '*');
    if (min === undefined) KVTools.error('1111');
    // without both numbers it never turns towards the hero
    this.randomDirTime =
      min === undefined || max === undefined
        ? Number.POSITIVE_INFINITY
        : KVTools.random_int(100 * min, 100 * max) / 100;
  }

  updateGameLogic(dt: number): void {
    if (this.randomDirTime > 0) {
      this.randomDirTime -= dt;
      if (this.randomDirTime <= 0) this.canChangeDir = true;
    }
    this.curMoveSpeed = this.initMoveSpeed * this.speedFactor();
  }

  /** The first that holds counts; factors do not multiply. */
  private speedFactor(): number {
    if (this.enemy.hasBuff(EnemyBuff.Frozen)) return this.player?.dwParam[1] ?? 1;
    if (this.enemy.hasBuff(EnemyBuff.SlowDown)) return this.speedSlowParam;
    if (!this.player) return 1;
    const { x, y } = subtract(this.node, this.player.getPositionForMap());
    const { radius } = this.player;
    return x * x + y * y < radius * radius ? this.playerInSpeed : 1;
  }

  setCurDir(dir: Vec2, atOnce = false): void {
    this.curDir = dir;
    this.setRotate(dir, atOnce);
  }

  /** Heads anew for the hero; for movers that steer by themselves. */
  adjustDir(): void {}

  protected abstract setRotate(dir: Vec2, atOnce: boolean): void;

  protected updatePosition(dt: number): void {
    const seconds = GValue.PropMgr.hasProp(PropType.Slow) ? dt * GValue.SlowRatio : dt;
    const moves =
      this.enemy.moveAble &&
      (this.moveType === EnemyMoveType.Follow ||
        this.moveType === EnemyMoveType.Elastic ||
        this.moveType === EnemyMoveType.SpeedUp);
    const push = this.checkHurtDelta();
    const { x, y } = pointAlong(push, this.curDir, moves ? this.curMoveSpeed * seconds : 0);
    this.node.x += x;
    this.node.y += y;
    this.hurtType = NO_HIT;
  }

  /** The push of the last hit, whole and once. */
  private checkHurtDelta(): Vec2 {
    const degrees = this.hurtType === NO_HIT ? undefined : pushes[this.hurtType];
    if (degrees === undefined || !this.player || !GValue.PlayerTouching || this.enemy.isBoss || this.moveType === 0)
      return { x: 0, y: 0 };
    const away = unitVector(subtract(this.node, this.player.getPositionForMap()));
    const spread = this.hurtType === EnemyHurtState.Wing && this.player.getDWState() > 1;
    return pointAlong({ x: 0, y: 0 }, rotateVector(away, degrees), spread ? EnemyOffset * WING_SHARE : EnemyOffset);
  }

  hurt(state: EnemyHurtState): void {
    this.hurtType = state;
    this.enemy.addBuff(buffs[state] ?? EnemyBuff.SlowDown);
  }
}

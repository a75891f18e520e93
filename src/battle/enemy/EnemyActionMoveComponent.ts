/** Moves enemies that chase the hero, and enemies that fly straight and bounce. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EnemyAction, EnemyAttr, EnemyMoveType, WorldEffect } from '../../common/Types';
import { act, type Vec2 } from '../../engine';
import { DOWN, rotateVector, rotationFromDown, subtract, unitVector } from '../motion/headings';
import { EnemyMoveBaseComponent } from './EnemyMoveBaseComponent';
import { viewPlace } from './places';
import { findWay } from './way';

/** Searching a path around blocks is slow: an enemy does it at most once in this many seconds. */
const SEARCH_PAUSE = 0.2;
/** If an enemy aims at the hero more often than once in these seconds, it turns at once, else within 0.1 s. */
const QUICK_AIM = 0.1;
/** An enemy has entered the view once its centre is this far inside, in view units. */
const SEEN_MARGIN = 40;
/** A bouncing enemy that misses the view and gets this far outside turns to the hero. Otherwise it would fly on
 *  forever, and the stage would not end. */
const MISSED_BY = 1280;

export class EnemyActionMoveComponent extends EnemyMoveBaseComponent {
  override updateGameLogic(dt: number): void {
    if (this.enemy.stateCom.state !== EnemyAction.Action) return;
    super.updateGameLogic(dt);
    if (!this.firstInScreen) this.firstInScreen = KVTools.isInSreen(viewPlace(this.node), SEEN_MARGIN);
    if (this.moveType === 0 || !this.player || this.player.isDead) return;
    if (this.enemy.moveAble) this.updateRotation(dt);
    this.updatePosition(dt);
  }

  protected override setRotate(dir: Vec2, atOnce: boolean): void {
    const rotation = rotationFromDown(dir);
    if (atOnce || this.adjustDuration < QUICK_AIM) {
      this.node.rotation = rotation;
      return;
    }
    this.node.stop();
    this.enemy.alive.run(this.node, act.rotateTo(KVTools.random_int(5, 10) / 100, rotation));
  }

  private updateRotation(dt: number): void {
    if (!this.canChangeDir) return;
    if (this.moveType !== EnemyMoveType.Elastic) {
      this.rotateTime += dt;
      if (this.rotateTime > this.adjustDuration) this.adjustDir();
      return;
    }
    const split = this.enemy.hasAttribution(EnemyAttr.SplitMin);
    if (this.firstInScreen && !split) return; // keeps flying straight and bouncing
    if (!this.firstInScreen && (split || this.enemy.hasAttribution(EnemyAttr.RanDir) || this.hasMissed())) {
      this.aimAtHero();
      return;
    }
    this.rotateTime += dt;
    if (this.rotateTime <= this.adjustDuration) return;
    this.rotateTime = 0;
    if (this.firstInScreen) this.setCurDir(randomHeading());
    else this.aimAtHero();
  }

  private hasMissed(): boolean {
    return !KVTools.isInSreen(viewPlace(this.node), -MISSED_BY);
  }

  private aimAtHero(): void {
    this.setCurDir(unitVector(subtract(this.player!.getPositionForMap(), this.node)));
  }

  /** Turns the enemy towards the hero, or towards the holy light if there is one, on a path around the blocks. */
  override adjustDir(): void {
    if (this.rotateTime < SEARCH_PAUSE || !this.player || !this.enemy.moveAble) return;
    this.rotateTime = 0;
    const { effectSys, mapMgr } = GValue.EntityWorld;
    const target = effectSys.getEffectParam(WorldEffect.Attract) ?? this.player.getPositionForMap();
    this.setCurDir(unitVector(findWay(this.node, target, this.enemy.radius, mapMgr.blockRectArr)));
  }
}

/** A random heading, 30 to 60 degrees from the vertical, but never down to the right. */
function randomHeading(): Vec2 {
  const radians = KVTools.random_int(52, 105) / 100;
  return rotateVector(DOWN, (radians * 180) / Math.PI + KVTools.random_int(1, 3) * 90);
}

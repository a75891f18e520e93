/** Moves enemies that chase the hero, and enemies that fly straight and bounce. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { EnemyAction, EnemyAttr, EnemyMoveType, WorldEffect } from '../../common/Types';
import { act, type Vec2 } from '../../engine';
import { DOWN, rotateVector, rotationFromDown, subtract, unitVector } from '../motion/headings';
import { EnemyMoveBaseComponent } from './EnemyMoveBaseComponent';
import { positionInView } from './places';
import { directionAroundBlocks } from './way';

/** An enemy searches for a path around blocks at most once in this many seconds: the search is slow. */
const PATH_SEARCH_PAUSE = 0.2;
/** Enemies with a smaller `adjustDuration` turn at once, not gradually. */
const QUICK_AIM_SECONDS = 0.1;
/** An enemy has entered the view once its centre is this far inside, in view units. */
const IN_VIEW_MARGIN = 40;
/** A bouncing enemy that misses the view and gets this far outside turns to the hero. Otherwise it could fly on
 *  forever, and the stage would not end. */
const MISSED_VIEW_BY = 1280;
/** Seconds that players need to notice an enemy that comes into the view beside the hero, and to get away. */
const NOTICE_SECONDS = 0.6;

export class EnemyActionMoveComponent extends EnemyMoveBaseComponent {
  override updateGameLogic(dt: number): void {
    if (this.enemy.stateCom.state !== EnemyAction.Action) return;
    super.updateGameLogic(dt);

    if (!this.firstInScreen) this.firstInScreen = KVTools.isInSreen(positionInView(this.node), IN_VIEW_MARGIN);
    if (this.moveType === 0 || !this.player || this.player.isDead) return;

    if (this.enemy.moveAble) this.updateRotation(dt);
    this.updatePosition(dt);
  }

  /** Slows down an enemy that comes into view near the hero, so that players can notice it before it touches the hero.
   *  This limits its speed on the screen, not on the map: otherwise it would miss a hero who moves with the view. */
  protected override limitStep(step: Vec2, dt: number): Vec2 {
    const { player: hero, enemy } = this;
    const { secondsInView, radius } = enemy;
    const isNewInView = secondsInView > 0 && secondsInView <= NOTICE_SECONDS;
    if (!isNewInView || !hero) return step;

    const toHero = subtract(hero.getPositionForMap(), this.node);
    const gap = Math.hypot(toHero.x, toHero.y) - radius - hero.bodyRadius;
    if (gap <= 0) return step; // it touches the hero already, for example because it was just thrown out there

    const { viewVelocity } = GValue.EntityWorld.mapMgr;
    const viewStep = { x: viewVelocity.x * dt, y: viewVelocity.y * dt };
    const stepOnScreen = subtract(step, viewStep);
    const { x, y } = unitVector(toHero);
    const approach = stepOnScreen.x * x + stepOnScreen.y * y; // how much nearer to the hero this step leads
    const secondsLeft = NOTICE_SECONDS - secondsInView + dt; // `secondsInView` already includes this tick
    const longestApproach = (gap / secondsLeft) * dt;
    if (approach <= longestApproach) return step;

    const share = longestApproach / approach;
    return { x: viewStep.x + stepOnScreen.x * share, y: viewStep.y + stepOnScreen.y * share };
  }

  protected override setRotate(dir: Vec2, atOnce: boolean): void {
    const rotation = rotationFromDown(dir);
    const turnsVeryOften = this.enemy.data.adjustDuration < QUICK_AIM_SECONDS;
    if (atOnce || turnsVeryOften) {
      this.node.rotation = rotation;
      return;
    }

    const turnSeconds = KVTools.random_int(5, 10) / 100;
    this.node.stop(); // ends a turn that is still running, and all other actions of this node
    this.enemy.untilDeath.run(this.node, act.rotateTo(turnSeconds, rotation));
  }

  private updateRotation(dt: number): void {
    const keepsRandomHeading = this.randomDirTime > 0;
    if (keepsRandomHeading) return;
    if (this.moveType === EnemyMoveType.Elastic) {
      this.aimBouncingEnemy(dt);
      return;
    }

    this.rotateTime += dt;
    if (this.rotateTime > this.enemy.data.adjustDuration) this.adjustDir();
  }

  /** Aims a bouncing enemy at the hero until the enemy has entered the view. In the view, a small enemy that came out
   *  of a splitting one turns once, to a random heading. */
  private aimBouncingEnemy(dt: number): void {
    const hasBeenInView = this.firstInScreen;
    const isSplitChild = this.enemy.hasAttribution(EnemyAttr.SplitMin);

    if (!hasBeenInView) {
      const aimsOnEachTick = isSplitChild || this.enemy.hasAttribution(EnemyAttr.RanDir) || this.hasMissedView();
      if (aimsOnEachTick || this.isRegularTurnDue(dt)) this.aimAtHero();
      return;
    }

    // the first turn is due at once. The `adjustDuration` of split children is hours, so they have no second turn
    if (isSplitChild && this.isRegularTurnDue(dt)) this.setCurDir(randomDiagonal());
  }

  /** Call this once per tick: it counts the seconds since the last turn, from 0 again when a turn is due. */
  private isRegularTurnDue(dt: number): boolean {
    this.rotateTime += dt;
    const isDue = this.rotateTime > this.enemy.data.adjustDuration;
    if (isDue) this.rotateTime = 0;
    return isDue;
  }

  private hasMissedView(): boolean {
    return !KVTools.isInSreen(positionInView(this.node), -MISSED_VIEW_BY);
  }

  private aimAtHero(): void {
    this.setCurDir(unitVector(subtract(this.player!.getPositionForMap(), this.node)));
  }

  /** Turns the enemy towards the hero, or towards the holy light if there is one, on a path around the blocks. */
  override adjustDir(): void {
    if (this.rotateTime < PATH_SEARCH_PAUSE || !this.player || !this.enemy.moveAble) return;
    this.rotateTime = 0;

    const { effectSys, mapMgr } = GValue.EntityWorld;
    const target = effectSys.getEffectParam(WorldEffect.Attract) ?? this.player.getPositionForMap();
    this.setCurDir(unitVector(directionAroundBlocks(this.node, target, this.enemy.radius, mapMgr.blockRectArr)));
  }
}

/** A random heading, about 30 to 60 degrees from the vertical, but never down to the right. */
function randomDiagonal(): Vec2 {
  const radians = KVTools.random_int(52, 105) / 100;
  const quarterTurns = KVTools.random_int(1, 3);
  return rotateVector(DOWN, (radians * 180) / Math.PI + quarterTurns * 90);
}

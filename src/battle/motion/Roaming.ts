/** Moves a boss or an ally across the view: the body flies straight, and bounces off walls, blocks and the view's edges
 *  at random angles. */
import { EnemyMoveType } from '../../common/Types';
import { engine, type Node, type Vec2 } from '../../engine';
import { EnemyCollisionBlockListener } from '../enemy/EnemyCollisionBlockListener';
import { EnemyCollisionWallListener } from '../enemy/EnemyCollisionWallListener';
import { EnemyMoveFix } from '../enemy/EnemyMoveFix';
import { pointAlong, unitVector } from './headings';

/** Like `Math.sign`, but 0 counts as negative. */
const sign = (part: number) => (part > 0 ? 1 : -1);

export class Roaming {
  private readonly moveFix: EnemyMoveFix;

  /** `collider`: node of the body's round collider, a child of `body`. `stretchAtBounce`: range of the random factor
   *  that decides at which angle the body bounces: see `reverse`. */
  constructor(
    private readonly body: Node,
    collider: Node,
    public heading: Vec2,
    private readonly stretchAtBounce: readonly [least: number, most: number] = [1, 2],
  ) {
    this.moveFix = body.getOrAdd(EnemyMoveFix);
    this.moveFix.initByMoveType(EnemyMoveType.Elastic, collider);
    collider.getOrAdd(EnemyCollisionWallListener);
    collider.getOrAdd(EnemyCollisionBlockListener);
  }

  /** Moves the body, and lets it bounce. `speed`: in units per second, if `heading` has length 1. */
  step(dt: number, speed: number): void {
    const { body, moveFix } = this;
    moveFix.curDir = this.heading;
    Object.assign(body, pointAlong(body, this.heading, speed * dt));

    // the `fix…` calls may move the body, and say whether the x or y of its heading must be reversed
    moveFix.resetRadius(); // the body's size may have changed
    moveFix.fixPositionByWall();
    moveFix.fixPositionByScreen();
    const { _dxDirty: mustReverseX, _dyDirty: mustReverseY } = moveFix;
    if (mustReverseX) this.reverse('x');
    if (mustReverseY) this.reverse('y');
    moveFix._dxDirty = false;
    moveFix._dyDirty = false;
  }

  private randomBounceFactor(): number {
    const [least, most] = this.stretchAtBounce;
    return most - (most - least) * engine.random();
  }

  /** Reverses the heading along `axis`. A random factor sets the angle to the axis: 45 degrees for 1, less above 1. */
  private reverse(axis: 'x' | 'y'): void {
    const heading = { x: sign(this.heading.x), y: sign(this.heading.y) };
    heading[axis] *= -this.randomBounceFactor();
    this.heading = unitVector(heading);
  }
}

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
  private readonly keeper: EnemyMoveFix;

  /** `collider`: node of the body's round collider, a child of `body`. `stretch`: after a bounce, the mirrored part of
   *  the heading is longer than the other part by a random factor in this range. */
  constructor(
    private readonly body: Node,
    collider: Node,
    public heading: Vec2,
    private readonly stretch: readonly [least: number, most: number] = [1, 2],
  ) {
    this.keeper = body.getOrAdd(EnemyMoveFix);
    this.keeper.initByMoveType(EnemyMoveType.Elastic, collider);
    collider.getOrAdd(EnemyCollisionWallListener);
    collider.getOrAdd(EnemyCollisionBlockListener);
  }

  /** `speed` in units per second. */
  step(dt: number, speed: number): void {
    const { body, keeper } = this;
    keeper.curDir = this.heading;
    Object.assign(body, pointAlong(body, this.heading, speed * dt));
    keeper.resetRadius();
    keeper.fixPositionByWall();
    keeper.fixPositionByScreen();
    if (keeper._dxDirty) this.bounce(-this.draw(), 1);
    if (keeper._dyDirty) this.bounce(1, -this.draw());
    keeper._dxDirty = false;
    keeper._dyDirty = false;
  }

  private draw(): number {
    const [least, most] = this.stretch;
    return most - (most - least) * engine.random();
  }

  private bounce(x: number, y: number): void {
    this.heading = unitVector({ x: sign(this.heading.x) * x, y: sign(this.heading.y) * y });
  }
}

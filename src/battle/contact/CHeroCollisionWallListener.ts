/** Tells the hero, or a flying knife that walls stop, at once when it touches or leaves a wall or a block. */
import { type Collider, Component } from '../../engine';

/** Events on a body that walls stop: it touches a wall or a block, or no longer touches it. */
export interface WallEvents {
  wallCollision: [wall: Collider];
  wallLeave: [wall: Collider];
}

const isObstacle = (other: Collider) => other.node.group === 'wall' || other.node.group === 'block';

export class CHeroCollisionWallListener extends Component {
  override onContactEnter(other: Collider): void {
    if (isObstacle(other)) this.node.parent?.events<WallEvents>().emit('wallCollision', other);
  }

  override onContactExit(other: Collider): void {
    if (isObstacle(other)) this.node.parent?.events<WallEvents>().emit('wallLeave', other);
  }
}

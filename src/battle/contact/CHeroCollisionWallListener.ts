/** Tells the hero, or a knife that bounces off walls, when it touches or leaves a wall or a block. */
import { type Collider, Component } from '../../engine';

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

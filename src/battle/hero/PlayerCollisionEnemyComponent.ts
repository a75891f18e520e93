/** The touch of an enemy or a boss is deadly: tested in every tick of the hero, but for gold stages. */
import { GValue } from '../../common/GValue';
import { Collider, Component } from '../../engine';
import { liveBosses } from '../boss/live';
import type { EntityEnemy } from '../enemy/EntityEnemy';
import type { CEntityPlayer } from './CEntityPlayer';
import type { HeroEvents } from './events';

export class PlayerCollisionEnemyComponent extends Component {
  private player!: CEntityPlayer;
  /** The world's list; it stays the same for the whole stage. */
  private enemys: readonly EntityEnemy[] = [];
  private radius = 0;

  init(player: CEntityPlayer): void {
    this.player = player;
    this.enemys = GValue.EntityWorld.Enemys;
    const shape = player.colliderNode.get(Collider)?.shape;
    this.radius = shape?.kind === 'circle' ? shape.radius : 0;
  }

  updateGameLogic(): void {
    const { player, radius } = this;
    if (player.isDead || player.invincible) return;
    const { x, y } = player.getPositionForMap();
    // the first one in reach ends the test, even when it is asleep and harmless
    const enemy = this.enemys.find(
      ({ isFresh, node, radius: own }) => !isFresh && Math.hypot(node.x - x, node.y - y) <= own + radius,
    );
    if (enemy) this.node.events<HeroEvents>().emit('die', enemy);
    else if (liveBosses().some((boss) => boss.isPlayerDie(this.node, { x: 0, y: 0 }, radius))) player.dieBySnake();
  }
}

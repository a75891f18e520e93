/** Checks whether an enemy or a boss kills the hero by touch. Not used in gold stages. */
import { GValue } from '../../common/GValue';
import { Collider, Component } from '../../engine';
import { registeredBosses } from '../boss/live';
import type { CEntityPlayer } from './CEntityPlayer';
import type { HeroEvents } from './events';

export class PlayerCollisionEnemyComponent extends Component {
  private player!: CEntityPlayer;
  private radius = 0;

  init(player: CEntityPlayer): void {
    this.player = player;
    const shape = player.colliderNode.get(Collider)?.shape;
    this.radius = shape?.kind === 'circle' ? shape.radius : 0;
  }

  updateGameLogic(): void {
    const { player, radius } = this;
    if (player.isDead || player.invincible) return;

    const { x, y } = player.getPositionForMap();
    const touchedEnemy = GValue.EntityWorld.Enemys.find(
      ({ isJustThrown, node, radius: enemyRadius }) =>
        !isJustThrown && Math.hypot(node.x - x, node.y - y) <= enemyRadius + radius,
    );
    if (touchedEnemy) {
      // kills the hero only if this enemy is awake; other enemies and bosses are not checked in this tick
      this.node.events<HeroEvents>().emit('die', touchedEnemy);
      return;
    }

    const heroCentre = { x: 0, y: 0 };
    const isKilledByBoss = registeredBosses().some((boss) => boss.isPlayerDie(this.node, heroCentre, radius));
    if (isKilledByBoss) player.dieBySnake(); // whatever boss it was
  }
}

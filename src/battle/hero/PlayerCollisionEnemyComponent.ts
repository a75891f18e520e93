/** Checks whether an enemy or a boss kills the hero by touch. Not used in gold stages. */
import { GValue } from '../../common/GValue';
import { Component } from '../../engine';
import { registeredBosses } from '../boss/live';
import type { CEntityPlayer } from './CEntityPlayer';
import type { HeroEvents } from './events';

export class PlayerCollisionEnemyComponent extends Component {
  private player!: CEntityPlayer;

  init(player: CEntityPlayer): void {
    this.player = player;
  }

  updateGameLogic(): void {
    const { player } = this;
    const { bodyRadius } = player;
    if (player.isDead || player.invincible) return;

    const { x, y } = player.getPositionForMap();
    const touchedEnemy = GValue.EntityWorld.Enemys.find(
      ({ isJustThrown, node, radius }) => !isJustThrown && Math.hypot(node.x - x, node.y - y) <= radius + bodyRadius,
    );
    if (touchedEnemy) {
      // kills the hero only if this enemy is awake; other enemies and bosses are not checked in this tick
      this.node.events<HeroEvents>().emit('die', touchedEnemy);
      return;
    }

    const heroCentre = { x: 0, y: 0 };
    const isKilledByBoss = registeredBosses().some((boss) => boss.isPlayerDie(this.node, heroCentre, bodyRadius));
    if (isKilledByBoss) player.dieBySnake(); // whatever boss it was
  }
}

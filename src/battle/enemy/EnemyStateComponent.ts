import { EnemyAction, EnemyAttr } from '../../common/Types';
import { act, Component } from '../../engine';
import type { EntityEnemy } from './EntityEnemy';
import type { EnemyEvents } from './events';

const WAKE_SECONDS = 0.5;
const SLEEP_OPACITY = 100;

/** Whether an enemy sleeps, is waking up or is active. Only active enemies can be hit. */
export class EnemyStateComponent extends Component {
  enemyEntity: EntityEnemy | null = null;
  state: EnemyAction = EnemyAction.None;

  init(entity: EntityEnemy | null): void {
    this.enemyEntity = entity;
    this.node.events<EnemyEvents>().on('updateState', this.updateState, this);
  }

  updateState(state: EnemyAction): void {
    this.state = state;
    const enemy = this.enemyEntity;
    if (!enemy) return;
    if (state === EnemyAction.Sleep) enemy.uiNode.opacity = SLEEP_OPACITY;
    // for gold enemies, `wakeGoldEnemy` sets the state `Action` at the end of its own animation
    if (state !== EnemyAction.Awaking || enemy.hasAttribution(EnemyAttr.Gold)) return;
    enemy.untilDeath.run(enemy.uiNode, act.fadeTo(WAKE_SECONDS, 255), () => this.updateState(EnemyAction.Action));
  }
}

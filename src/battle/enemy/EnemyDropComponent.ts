import type { EnemyData } from '../../config/records/enemy';
import { Component } from '../../engine';
import type { CEntityPlayer } from '../hero/CEntityPlayer';

/** What an enemy leaves behind when it is killed: knives and props. */
export class EnemyDropComponent extends Component {
  init(_data: EnemyData, _player: CEntityPlayer | null): void {}
  die(): void {}
}
